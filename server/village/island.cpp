/*
 * Finds building types in the tables and buildings in the player's record, and books what habitats
 * earn over time. Settle is the centre: it takes the hourly rate of the pets that live there now,
 * raises it by the percentage stored at the last booking, and stops at the cap. Because pets are
 * counted at the moment of the call, it has to run before one moves in or out. The percentage of
 * the decorations is stored, so RenewInfluence can run after they have changed.
 */
#include "server/village/island.h"

#include <algorithm>

#include "core/text/split.h"

namespace server {
namespace {

using game::Concat;
using game::ParseInt;
using game::Split;

// The sign of the id is ignored, so -7 finds row 7. The tables are searched in this order and the
// first match wins; without one the result is none.
BonDocument FindRow(const World& world, int bId) {
  for (const char* table : {"buildings", "habitats", "farms", "ornamental", "roadblock"}) {
    BonDocument row = world.Row(table, "bId", std::abs(bId));
    if (!row.IsNone()) return row;
  }
  return nullptr;
}

struct Ground {
  int x, y, width, height;
};

Ground GroundOf(const World& world, const BonDocument& building) {
  auto place = game::SplitInts(building.GetString("coordinate").view(), ',');
  auto size = game::SplitInts(FindRow(world, building.GetInt("bId")).GetString("cellNum").view(), '*');
  // Without a readable place or size the ground is empty and far off, so it touches nothing that
  // starts at 0 or beyond.
  if (place.size() < 2 || size.size() < 2) return {-9, -9, 0, 0};
  return {place[0], place[1], size[0], size[1]};
}

// Percent, from the decorations beside it.
int Influence(Call& call, const BonDocument& habitat) {
  Ground home = GroundOf(call.world, habitat);
  int sum = 0;
  for (const BonElement& element : call.me["mybuildings"].AsBonDocument()) {
    BonDocument row = FindRow(call.world, element.value["bId"].AsInt());
    int bonus = row.GetInt("influenceRatio");
    if (bonus == 0) continue;
    Ground other = GroundOf(call.world, element.value.AsBonDocument());
    // Shared edges and corners count: a decoration at x 4 with width 2 reaches a habitat at x 6,
    // one at x 3 does not.
    bool touches = other.x + other.width >= home.x && other.x <= home.x + home.width &&
                   other.y + other.height >= home.y && other.y <= home.y + home.height;
    if (touches) sum += bonus;
  }
  return sum;
}

int GoldAnHour(Call& call, const BonDocument& habitat) {
  int rate = 0, growth = call.world.Tables()["PetMoney"]["X"].AsInt();
  for (const BonElement& element : call.me["mypets"].AsBonDocument()) {
    const BonValue& pet = element.value;
    if (pet["mybId"].AsInt() != habitat.GetInt("mybId")) continue;
    int gold = call.world.Row("pet", "pId", pet["pId"].AsInt()).GetInt("outputMoneyH");
    int star = std::max(1, pet["starLevel"].AsInt());
    // Growth is a percentage for each level: 100 gold at level 10 with a growth of 5 gives 150,
    // and the bonus for the stars comes on top. Pets without stars count as having one.
    rate += gold * (pet["pLevel"].AsInt() * growth + 100) / 100 +
            call.world.Tables()["petUpStarAdd"][Concat(star)]["money"].AsInt();
  }
  return rate;
}

int Cap(Call& call, const BonDocument& habitat) {
  BonDocument row = BuildingRow(call.world, habitat.GetInt("bId"));
  int level = habitat.GetInt("bLevel");
  // At the first level the cap stands in the row itself, and expansions add nothing to it.
  if (level < 2) return row.GetInt("outputMoneyFull");
  auto step = StepNumbers(row, level - 1);
  return (step.size() > kStepCap ? step[kStepCap] : 0) + habitat.GetInt("exOutputMoney");
}

}  // namespace

BonDocument BuildingRow(const World& world, int bId) {
  BonDocument row = FindRow(world, bId);
  if (row.IsNone()) throw Refusal(1, "没有这种建筑");
  return row;
}

BonDocument BuildingOf(Call& call, int mybId) {
  BonDocument building = call.me["mybuildings"][Concat(mybId)].AsBonDocument();
  if (building.IsNone()) throw Refusal(1, "找不到这座建筑");
  return building;
}

int LevelOfBuilding(Call& call, int bId) {
  int level = 0;
  for (const BonElement& element : call.me["mybuildings"].AsBonDocument()) {
    if (element.value["bId"].AsInt() == bId) level = std::max(level, element.value["bLevel"].AsInt());
  }
  return level;
}

std::vector<int> StepNumbers(const BonDocument& row, int fromLevel) {
  std::vector<int> numbers;
  // Levels 0 and 1 both read upLevel2; level 4 reads upLevel5.
  game::String text = row.GetString(Concat("upLevel", std::max(1, fromLevel) + 1), "");
  if (text.IsEmpty()) return numbers;
  // An unreadable part becomes 0 instead of being dropped, so that the later numbers keep their
  // StepPlace.
  for (std::string_view part : Split(text.view(), ',')) numbers.push_back(ParseInt(part).value_or(0));
  return numbers;
}

void Settle(Call& call, BonDocument habitat) {
  int64_t rate = GoldAnHour(call, habitat), cap = Cap(call, habitat);
  rate += rate * habitat.GetInt("influenceRatio") / 100;
  // Negative when the booking lies ahead of the clock; that counts as no time at all, so nothing
  // is taken away. At a rate of 120, half an hour adds 60.
  int64_t seconds = Now() - habitat.GetInt("settlementDate");
  int64_t gold =
      std::min(cap, habitat.GetInt("settlementMoney") + rate * std::max<int64_t>(0, seconds) / 3600);
  habitat.Set("settlementMoney", int(gold));
  habitat.Set("settlementDate", Now());
  // Comes last, because the time just booked was earned under the old percentage.
  habitat.Set("influenceRatio", Influence(call, habitat));
}

void RenewInfluence(Call& call) {
  for (const BonElement& element : call.me["mybuildings"].AsBonDocument()) {
    BonDocument building = element.value.AsBonDocument();
    int kind = BuildingRow(call.world, building.GetInt("bId")).GetInt("bType");
    if (kind == kHabitat && building.GetInt("influenceRatio") != Influence(call, building))
      Settle(call, building);
  }
}

BonArray All(const BonDocument& byId) {
  BonArray values;
  for (const BonElement& element : byId) values.Add(element.value);
  return values;
}

}  // namespace server
