/*
 * Turns the formula text of a clone row into ids, counts and a gold price, and compares them with
 * what the player holds. The constructor cuts the text at '|' and Numbers reads each part; the
 * fields are filled only when every part has the expected size. The checks read MainData::role at
 * each call, so their answers follow the player's current state.
 */
#include "sky/clone/recipe.h"

#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/dragons.h"

namespace game {

REGISTER(SkyCloneData, "SkyCloneData")

// Of "gold:3" or "999:5"; a label means nothing.
static std::vector<int> Numbers(std::string_view part, bool hasLabel) {
  // "999:5" without a label gives {5}, then 999 goes in front: {999, 5}. With a label,
  // "pet:10202,10203" gives {10202, 10203}.
  auto sides = Split(part, ':');
  std::vector<int> numbers = SplitInts(sides.back(), ',');
  if (!hasLabel) numbers.insert(numbers.begin(), ParseInt(sides[0]).value_or(0));
  return numbers;
}

// "pet:10202,10203|999:5|20211:3|gold:3"
SkyCloneData::SkyCloneData(const SD_DragonClone& row) : pId(row.pId) {
  if (row.formula.IsEmpty()) return;
  auto parts = Split(row.formula.view(), '|');
  // Pads a short formula with empty parts, so that the indexes up to 3 exist below.
  parts.resize(std::max<size_t>(parts.size(), 4));
  auto parents = Numbers(parts[0], true), gold = Numbers(parts[3], true);
  auto first = Numbers(parts[1], false), second = Numbers(parts[2], false);
  // After a bad part only pId is set; the ids, counts and gold stay 0.
  if (parents.size() != 2 || first.size() != 2 || second.size() != 2 || gold.size() != 1) {
    ReportBadText("dragon_clone", row.pId, "formula", row.formula);
    return;
  }
  pId1 = parents[0], pId2 = parents[1];
  gId1 = first[0], gCount1 = first[1];
  gId2 = second[0], gCount2 = second[1];
  Gold = gold[0];
}

bool SkyCloneData::is有父兽() const {
  return MainData::role->getMyPetCountByPID(pId1) >= 0;
}
bool SkyCloneData::is有母兽() const {
  return MainData::role->getMyPetCountByPID(pId2) >= 0;
}
bool SkyCloneData::is有材料1() const {
  return MainData::role->GetStuffCount(gId1) >= gCount1;
}
bool SkyCloneData::is有材料2() const {
  return MainData::role->GetStuffCount(gId2) >= gCount2;
}
bool SkyCloneData::is有钱() const {
  return MainData::role->money >= Price();
}
bool SkyCloneData::isActivated() const {
  return is有父兽() && is有母兽() && is有材料1() && is有材料2() && is有钱();
}

}  // namespace game
