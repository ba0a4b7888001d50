// The magic space: pets take in experience, each place rests after that, and the magic changes.
#include "data/rules/magic_space.h"
#include "data/seeds/building_type.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

using MagicSpaceRules::kCells;

BonValue Rules(Call& call) {
  return call.world.Tables()["MagicSpace"];
}

// Refuses players without a space, so the requests below needn't check. PrepareMagicSpace is what
// creates it.
BonDocument SpaceOf(Call& call) {
  BonDocument space = call.me["myMagicSpace"].AsBonDocument();
  Need(!space.IsNone(), "还没有魔力空间");
  return space;
}

// Ids and weights are filled in step, so the place that is drawn among the weights is also the
// place of the id.
int DrawQuality(Call& call) {
  std::vector<int> ids, weights;
  for (const BonValue& row : Rules(call)["NPC"].AsBonArray()) {
    ids.push_back(row["Id"].AsInt());
    weights.push_back(row["probability"].AsInt());
  }
  return ids[size_t(Draw(weights))];
}

// The field with the end of the wait.
std::string WaitOf(const BonDocument& space, int cell) {
  // The number comes from the request and becomes part of a field's name, so its range is checked
  // first. An open cell 2 gives "cdEndTime2".
  Need(cell >= 1 && cell <= kCells && space.GetInt(Concat("cell", cell)) != 0, "法阵还没有解锁");
  return Concat("cdEndTime", cell);
}

int64_t ExperienceNow(Call& call, const BonDocument& space) {
  BonDocument row = call.world.Row("MagicSpace.Items", "level", space.GetInt("bLv"));
  // The columns count from the weakest magic: that one reads "exp1", the next better one "exp2".
  // The row is that of the building's level.
  return row[Concat("exp", space.GetInt("NPCId") - MagicSpaceRules::kWeakest + 1)].AsLong();
}

ROUTE([](Call& call, const UL_villagecp_magicspace2_addExpByMagic& asked) {
  BonDocument space = SpaceOf(call), pet = PetOf(call, asked.mypId);
  std::string wait = WaitOf(space, asked.cellIndex);
  Need(space.GetInt(wait) <= Now(), "法阵还在恢复");
  int level = pet.GetInt("pLevel");
  Need(PetExperience(call.world, level) > 0, "已经达到最高等级");
  int64_t held = pet.GetInt("pLevelExp") + ExperienceNow(call, space);
  // Pays for level after level. With 270 held and steps of 100 and 150, the pet rises twice and
  // keeps 20. A need of 0 marks the highest level and ends the loop.
  for (int need; (need = PetExperience(call.world, level)) > 0 && held >= need; ++level) held -= need;
  // This and the next call come before the new level is stored, so they still find the old one in
  // the pet.
  CheckPetLevel(call, pet, level);
  SettleHome(call, pet);
  pet.Set("pLevel", level);
  pet.Set("pLevelExp", int(held));
  space.Set(wait, Now() + Rules(call)["CDTime"].AsInt());
  // Changes only after ExperienceNow has read the old magic. The count of refreshes stays, so
  // their price doesn't fall.
  space.Set("NPCId", DrawQuality(call));
})

ROUTE([](Call& call, const UL_villagecp_magicspace2_buycell&) {
  BonDocument space = SpaceOf(call);
  int open = 0, next = 0;
  // Counts downwards, so `next` ends as the lowest locked cell. With cells 1 and 2 open, `open` is
  // 2 and `next` is 3, and the price is taken from row 2, counted from 0.
  for (int cell = kCells; cell > 0; --cell) space.GetInt(Concat("cell", cell)) == 1 ? ++open : next = cell;
  Need(next != 0, "法阵已经全部解锁");
  Pay(call, {.diamonds = Rules(call)["CellFBPrice"][open]["FBMoney"].AsInt()});
  space.Set(Concat("cell", next), 1);
})

ROUTE([](Call& call, const UL_villagecp_magicspace2_clearcd& asked) {
  BonDocument space = SpaceOf(call);
  std::string wait = WaitOf(space, asked.cellIndex);
  int price = HurryPrice(call.world, "magicspace", space.GetInt(wait) - Now());
  // A player who expects it to be free is refused when there is a price, instead of being charged
  // unasked.
  Need(price == 0 || !asked.isFree, "还要等一等");
  Pay(call, {.diamonds = price});
  space.Set(wait, 0);
})

// One step better, and no more: the player was asked whether his pet can take that in.
ROUTE([](Call& call, const UL_villagecp_magicspace2_refreshNPC&) {
  BonDocument space = SpaceOf(call);
  int now = space.GetInt("NPCId"), times = space.GetInt("refNPCTimes");
  Need(now < MagicSpaceRules::kPurest, "魔力已经是最好的了");
  BonValue rule = Rules(call)["RefreshNPC"];
  // Grows with each refresh of the day up to a limit: with a base of 10, a span of 5 and a maximum
  // of 18 it is 10, 15, 18, 18.
  int price = rule["FBPrice"].AsInt() + times * rule["FBPriceSpan"].AsInt();
  Pay(call, {.diamonds = std::min(price, rule["FBPriceMax"].AsInt())});
  space.Set("NPCId", now + 1);
  space.Set("refNPCTimes", times + 1);
})

EVERY_DAY([](Call& call) {
  // Comes first, as it may create the space that is reset below. Players without one leave at the
  // next line.
  PrepareMagicSpace(call);
  if (!call.me.Contains("myMagicSpace")) return;
  BonDocument space = call.me["myMagicSpace"].AsBonDocument();
  space.Set("refNPCTimes", 0);
  space.Set("lastDateline", Now());
})

}  // namespace

void PrepareMagicSpace(Call& call) {
  int level = LevelOfBuilding(call, Building_魔力空间);
  // Without the building nothing is created, and a space that exists is left as it is.
  if (level == 0) return;
  BonDocument space = call.me.EnsureBonDocument("myMagicSpace");
  // `NPCId` marks a space that has been set up. Later calls only bring the level up to date, and
  // neither draw new magic nor touch the cells.
  if (!space.Contains("NPCId")) {
    space.Set("uId", call.uId());
    space.Set("cell1", 1);
    space.Set("NPCId", DrawQuality(call));
  }
  space.Set("bLv", level);
}

}  // namespace server
