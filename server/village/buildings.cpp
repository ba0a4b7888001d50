// Buildings come, grow, move and go.
#include <algorithm>

#include "core/text/split.h"
#include "data/seeds/building_type.h"
#include "net/requests/manor.h"
#include "server/social/social.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

void NeedLevel(Call& call, int level) {
  Need(call.me.GetInt("level") >= level, "等级还不够");
}

// In the reply even if the request changes nothing: a repeated request means that the first answer was lost.
void TellBuilding(Call& call, const BonDocument& building) {
  call.reply.Set("mybuildings", BonArray{building});
}

// --- new ones ---

void TakeFromStore(Call& call, int bId) {
  BonArray store = call.me["mybuildingsStore"].AsBonArray();
  for (int i = 0; i < store.Count(); ++i) {
    // Just the first match goes, and returning at once keeps the loop off the shifted indexes.
    if (store.At(i)["bId"].AsInt() != bId) continue;
    call.clientBooks = {"mybuildingsStore"};
    return store.RemoveAt(i);
  }
  throw Refusal(1, "仓库里没有这座建筑");
}

ROUTE([](Call& call, const UL_manorcp_layout_create& asked) {
  BonDocument row = BuildingRow(call.world, asked.id);
  NeedLevel(call, row.GetInt("level"));
  if (asked.isStore == 1)
    TakeFromStore(call, asked.id);
  else
    Pay(call, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  int kind = row.GetInt("bType"), id = World::NextId(call.me, "building");
  // Obstacles and decorations stand at once, confirmed and at level 1. Others start unconfirmed at
  // level 0 and wait for growthCycle to pass, until Confirm lifts them to level 1.
  bool isReady = kind == kObstacle || kind == kDecoration;
  BonDocument building{{"mybId", id},
                       {"bId", asked.id},
                       {"bType", kind},
                       {"bLevel", isReady ? 1 : 0},
                       {"coordinate", asked.coordinate},
                       {"isConfirm", isReady ? 1 : 0},
                       {"finishDate", Now() + (isReady ? 0 : row.GetInt("growthCycle"))},
                       {"settlementDate", Now()},
                       {"settlementMoney", 0},
                       {"inputcId", 0}};
  if (kind == kHabitat) building.Set("exCost", kFirstExpansion);
  call.me.EnsureBonDocument("mybuildings").Set(Concat(id), building);
  RenewInfluence(call);
  if (kind == kDecoration)
    GainExperience(call, row.GetInt("experience"));  // of an obstacle: when it is cleared
  // A copy, so that tempbuilding goes into the reply without being kept in the player's record.
  BonDocument told = CopyOf(building);
  told.Set("tempbuilding", asked.tempbuilding);  // the client recognises the building by this
  TellBuilding(call, told);
})

// --- upgrades ---

void Upgrade(Call& call, int id, const String& coordinate) {
  BonDocument building = BuildingOf(call, id);
  auto step = StepNumbers(BuildingRow(call.world, building.GetInt("bId")), building.GetInt("bLevel"));
  // Too few numbers mean that this level has no upgrade. An unconfirmed building is still busy, so
  // a second upgrade cannot start on top of the first; bLevel itself rises later, in Confirm.
  Need(step.size() > kStepExperience && building.GetInt("isConfirm") == 1, "现在不能升级");
  NeedLevel(call, step[kStepLevel]);
  Pay(call, {.gold = step[kStepGold], .diamonds = step[kStepDiamonds]});
  building.Set("isConfirm", 0);
  building.Set("finishDate", Now() + step[kStepSeconds]);
  // Without a coordinate the building keeps its place, and its influence need not be renewed.
  if (coordinate.IsEmpty()) return;
  building.Set("coordinate", coordinate);
  RenewInfluence(call);
}

ROUTE([](Call& call, const UL_manorcp_layout_uplevel& asked) { Upgrade(call, asked.id, asked.coordinate); })
ROUTE([](Call& call, const UL_manorcp_layout_upLv& asked) { Upgrade(call, asked.id, ""); })

// A building, or its next level, begins to work when the player taps it.
void Confirm(Call& call, int id) {
  BonDocument building = BuildingOf(call, id), row = BuildingRow(call.world, building.GetInt("bId"));
  TellBuilding(call, building);
  Need(building.GetInt("finishDate") <= Now(), "还没有完成");
  // A second tap ends here, before experience and level are given again.
  if (building.GetInt("isConfirm") == 1) return;
  // The first confirmation, at level 0, brings the row's own experience. Later ones read the step
  // of the old level: going from 2 to 3 uses the numbers for 2, the same that Upgrade charged by.
  int level = building.GetInt("bLevel"), experience = row.GetInt("experience");
  if (level > 0) {
    auto step = StepNumbers(row, level);
    experience = step.size() > kStepExperience ? step[kStepExperience] : 0;
  }
  if (row.GetInt("bType") == kHabitat) Settle(call, building);  // it held less until now
  building.Set("isConfirm", 1);
  building.Set("bLevel", level + 1);
  GainExperience(call, experience);
  // Open copies bLevel for some buildings, so it has to come after the new level is set.
  Open(call, building);
}

ROUTE([](Call& call, const UL_manorcp_layout_createconfirm& asked) { Confirm(call, asked.id); })
ROUTE([](Call& call, const UL_manorcp_layout_uplevelconfirm& asked) { Confirm(call, asked.id); })
ROUTE([](Call& call, const UL_manorcp_layout_upLvConfirm& asked) { Confirm(call, asked.id); })

// A decoration turns into another one.
ROUTE([](Call& call, const UL_manorcp_layout_uplevelFence& asked) {
  BonDocument building = BuildingOf(call, asked.id);
  // An empty or unreadable upLevel2 gives no number and is refused. Otherwise the change happens
  // at once, with no finishDate to wait for, and mybId stays the same.
  auto next = ParseInt(BuildingRow(call.world, building.GetInt("bId")).GetString("upLevel2", "").view());
  Need(next.has_value(), "已经是最好的了");
  BonDocument row = BuildingRow(call.world, *next);
  NeedLevel(call, row.GetInt("level"));
  Pay(call, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  building.Set("bId", *next);
  building.Set("coordinate", asked.coordinate);
  RenewInfluence(call);
  GainExperience(call, row.GetInt("experience"));
})

// --- moving and clearing ---

ROUTE([](Call& call, const UL_manorcp_layout_move& asked) {
  BuildingOf(call, asked.id).Set("coordinate", asked.coordinate);
  RenewInfluence(call);
})

// "305:11:12,7|306:11:13,7"
ROUTE([](Call& call, const UL_manorcp_layout_moveRow& asked) {
  // The first part is the mybId, the third the new coordinate; the middle one is not read.
  // "305:11:12,7" moves building 305 to "12,7". A piece with fewer parts is passed over.
  for (std::string_view piece : SplitFilled(asked.fences.view(), '|')) {
    auto parts = Split(piece, ':');
    if (parts.size() > 2) BuildingOf(call, ParseInt(parts[0]).value_or(0)).Set("coordinate", parts[2]);
  }
  RenewInfluence(call);
})

void Remove(Call& call, const BonDocument& building) {
  // The key is the mybId as text, just as layout_create files a new building.
  call.me["mybuildings"].AsBonDocument().Remove(building["mybId"].AsString());
  RenewInfluence(call);
}

ROUTE([](Call& call, const UL_manorcp_layout_dismantle& asked) {
  BonDocument building = BuildingOf(call, asked.id), row = BuildingRow(call.world, building.GetInt("bId"));
  if (row.GetInt("bType") == kHabitat) {  // what is left in it; without workers nobody can collect that
    Settle(call, building);
    Gain(call.me, "money", building.GetInt("settlementMoney"));
  }
  // Everything but an obstacle goes at once. An obstacle is paid for and then takes growthCycle to
  // clear, until layout_dismantleconfirm removes it.
  if (row.GetInt("bType") != kObstacle) return Remove(call, building);
  TellBuilding(call, building);
  // Clearing has already begun, so a repeated request neither pays again nor starts the time anew.
  if (building.GetInt("isConfirm") == 0) return;
  Pay(call, {.gold = row.GetInt("price"), .diamonds = row.GetInt("FBPrice")});
  // A negative bId marks an obstacle that is being cleared, which layout_dismantleconfirm checks
  // for. Through std::abs the result is negative whatever the sign was before.
  building.Set("bId", -std::abs(building.GetInt("bId")));
  building.Set("isConfirm", 0);
  building.Set("finishDate", Now() + row.GetInt("growthCycle"));
})

ROUTE([](Call& call, const UL_manorcp_layout_dismantleconfirm& asked) {
  BonDocument building = BuildingOf(call, asked.id);
  Need(building.GetInt("bId") < 0 && building.GetInt("finishDate") <= Now(), "还没有清理完");
  GainExperience(call, BuildingRow(call.world, building.GetInt("bId")).GetInt("experience"));
  Remove(call, building);
})

// --- waiting ---

ROUTE([](Call& call, const UL_manorcp_layout_acceleration& asked) {
  BonDocument building = BuildingOf(call, asked.id);
  bool isCrop = asked.isCrop == 1;
  // A building has two clocks, one for its crop and one for its own growth; the request buys off
  // one and leaves the other running.
  const char* end = isCrop ? "settlementDate" : "finishDate";
  int left = building.GetInt(end) - Now();
  TellBuilding(call, building);
  if (left <= 0) return;
  Pay(call, {.diamonds = HurryPrice(call.world, "build", left, !isCrop)});
  // One second in the past, so the same request sent again finds left below 0 and costs nothing. A
  // building hurried this way still waits for its Confirm.
  building.Set(end, Now() - 1);
})

}  // namespace

// Confirm calls this at each new level, not just the first, so what is prepared here must bear
// being called again, as PrepareTower does by returning early. Buildings not listed need nothing
// more.
void Open(Call& call, const BonDocument& building) {
  switch (building.GetInt("bId")) {
    case Building_贸易站:
      return call.me.EnsureBonDocument("myTrade").Set("bLv", building["bLevel"]);
    case Building_繁殖中心:
      return call.me.EnsureBonDocument("myBreed").Set("bLv", building["bLevel"]);
    case Building_魔力空间:
      return PrepareMagicSpace(call);
    case Building_矿井:
      return PrepareMine(call);
    case Building_历练塔:
      return PrepareTower(call);
    case Building_兽神殿:
      return void(Statue(call.me));
  }
}

}  // namespace server
