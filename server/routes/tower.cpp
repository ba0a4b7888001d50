// The trial tower: a door a day, floors won one by one, and a quick climb through those reached before.
#include <algorithm>

#include "server/activities.h"
#include "server/battle.h"
#include "server/purse.h"

namespace server {
namespace {

constexpr int kFloors = 100;  // numbers for each door

BonValue Tables(Request& ask) {
  return ask.world.Tables()["Furnace"];
}

BonDocument RowOf(Request& ask, const char* table, const char* id, int wanted) {
  for (const BonValue& row : Tables(ask)[table].AsBonArray()) {
    if (row[id].AsInt() == wanted) return row.AsBonDocument();
  }
  return nullptr;
}

BonDocument FloorOf(Request& ask, int floorId) {
  return RowOf(ask, "furnace", "DunId", floorId);
}

void ChooseDoor(Request& ask, BonDocument climb, int door) {
  BonDocument row = RowOf(ask, "furnaceDoor", "AreaId", door);
  if (row.IsNone() || door > climb.GetInt("doorIdMax") || ask.player.GetInt("level") < row.GetInt("level"))
    throw Refusal(1, "这扇门还打不开");
  climb.Set("doorId", door);
  climb.Set("floorId", door * kFloors + 1);
}

// One floor up; beyond the last one the door is done and the next one opens.
void Rise(Request& ask, BonDocument climb) {
  int floor = climb.GetInt("floorId") + 1, reached = floor, door = climb.GetInt("doorId");
  climb.Set("floorId", floor);
  if (FloorOf(ask, floor).IsNone()) {
    climb.Set("doorId", -door);
    if (!RowOf(ask, "furnaceDoor", "AreaId", door + 1).IsNone()) {
      climb.Set("doorIdMax", std::max(climb.GetInt("doorIdMax"), door + 1));
      reached = (door + 1) * kFloors + 1;
    }
  }
  climb.Set("floorIdMax", std::max(climb.GetInt("floorIdMax"), reached));
}

int Reward(Request& ask, const BonDocument& floor) {
  Gain(ask.player, "money", floor.GetInt("Money"));
  Gain(ask.player, "YueLi", floor.GetInt("YueLi"));
  Gain(ask.player, "goodsNum", floor.GetInt("Food"));
  GainExperience(ask, floor.GetInt("Exp"));
  return floor.GetInt("Exp");
}

BonDocument Climb(Request& ask) {
  BonDocument climb = ask.player["myFurnace"].AsBonDocument(), reply;
  int wanted = ask.p.GetInt("floorId"), experience = 0;
  if (climb.GetInt("doorId") == 0) {
    ChooseDoor(ask, climb, wanted / kFloors);
  } else {
    BonDocument floor = FloorOf(ask, wanted);
    if (climb.GetInt("doorId") < 0 || wanted != climb.GetInt("floorId") || floor.IsNone())
      throw Refusal(1, "现在不能挑战这一层");
    LineUp mine = PlayersLineUp(ask.world, ask.player, ask.p.GetString("formation", ""));
    if (mine.Count() == 0) throw Refusal(1, "请先布阵");
    BonDocument report =
        Fight(mine, EnemiesLineUp(ask.world, "Furnace.furnaceEnemy", floor.GetString("Enemys")));
    reply.Set("report", report);
    if (IsWon(report)) {
      experience = Reward(ask, floor);
      Rise(ask, climb);
    }
  }
  reply.Set("myFurnace", climb);
  reply.Set("user", Purse(ask.player, experience));
  return reply;
}

// Through all floors below the highest one reached.
BonDocument QuickClimb(Request& ask) {
  BonDocument climb = ask.player["myFurnace"].AsBonDocument();
  BonDocument sum{{"Money", 0}, {"Exp", 0}, {"YueLi", 0}};
  if (ask.world.Row("VipPrivilege", "vipLevel", ask.player.GetInt("vipLevel")).GetInt("autoFurn") == 0)
    throw Refusal(1, "VIP等级不够");
  while (climb.GetInt("doorId") > 0 && climb.GetInt("floorId") < climb.GetInt("floorIdMax")) {
    BonDocument floor = CopyOf(FloorOf(ask, climb.GetInt("floorId")));
    floor.Set("Food", 0);  // that is for those who fight
    Reward(ask, floor);
    for (const char* part : {"Money", "Exp", "YueLi"}) sum.Set(part, sum.GetInt(part) + floor.GetInt(part));
    Rise(ask, climb);
  }
  return BonDocument{{"myFurnace", climb}, {"reward", sum}, {"user", Purse(ask.player, sum.GetInt("Exp"))}};
}

ROUTE(furnace_update, "gs", "villagecp/furnace/update", Climb)
ROUTE(furnace_autoFight, "gs", "villagecp/furnace/autoFight", QuickClimb)

}  // namespace

// Each day begins with the choice of a door.
void PrepareTower(Request& ask) {
  BonDocument climb = ask.player.EnsureBonDocument("myFurnace");
  if (!climb.Contains("doorIdMax")) {
    climb.Set("uId", ask.uId());
    climb.Set("doorIdMax", Tables(ask)["furnaceDoor"][0]["AreaId"]);
  }
  if (climb.GetInt("lastDateline") >= ask.world.StartOfToday()) return;
  climb.Set("doorId", 0);
  climb.Set("floorId", 0);
  climb.Set("lastDateline", Now());
}

}  // namespace server
