// The trial tower: a door a day, floors won one by one, and a quick climb through those reached before.
#include <algorithm>

#include "server/activities.h"
#include "server/battle.h"
#include "server/purse.h"

namespace server {
namespace {

// A floor id is the door times 100 plus the floor's number: 307 is the seventh floor of door 3,
// and 307 / 100 leads back to the door.
constexpr int kFloors = 100;  // numbers for each door

BonValue Tables(Call& call) {
  return call.world.Tables()["Furnace"];
}

// Gives an empty document when no row fits; callers test it with IsNone, and Rise relies on that
// to find the end of a door.
BonDocument RowOf(Call& call, const char* table, const char* id, int wanted) {
  for (const BonValue& row : Tables(call)[table].AsBonArray()) {
    if (row[id].AsInt() == wanted) return row.AsBonDocument();
  }
  return nullptr;
}

BonDocument FloorOf(Call& call, int floorId) {
  return RowOf(call, "furnace", "DunId", floorId);
}

void ChooseDoor(Call& call, BonDocument climb, int door) {
  BonDocument row = RowOf(call, "furnaceDoor", "AreaId", door);
  // A door must exist, be opened already by doorIdMax, and suit the player's level.
  if (row.IsNone() || door > climb.GetInt("doorIdMax") || call.me.GetInt("level") < row.GetInt("level"))
    throw Refusal(1, "这扇门还打不开");
  climb.Set("doorId", door);
  climb.Set("floorId", door * kFloors + 1);
}

// One floor up; beyond the last one the door is done and the next one opens.
void Rise(Call& call, BonDocument climb) {
  // floorId moves on in any case; reached is what will count for the highest floor.
  int floor = climb.GetInt("floorId") + 1, reached = floor, door = climb.GetInt("doorId");
  climb.Set("floorId", floor);
  // If door 1 ends at floor 110, then 111 has no row: doorId becomes -1, doorIdMax at least 2, and
  // reached 201.
  if (FloorOf(call, floor).IsNone()) {
    // A negative door means it is done for today. Climb refuses it, the loop in QuickClimb stops
    // on it, and PrepareTower sets it back to 0 on the next day.
    climb.Set("doorId", -door);
    if (!RowOf(call, "furnaceDoor", "AreaId", door + 1).IsNone()) {
      // The larger value is kept, because finishing an early door again must not close the later
      // ones.
      climb.Set("doorIdMax", std::max(climb.GetInt("doorIdMax"), door + 1));
      reached = (door + 1) * kFloors + 1;
    }
  }
  climb.Set("floorIdMax", std::max(climb.GetInt("floorIdMax"), reached));
}

// Pays one floor and returns its experience, which the caller needs for the purse in the reply.
int Reward(Call& call, const BonDocument& floor) {
  Gain(call.me, "money", floor.GetInt("Money"));
  Gain(call.me, "YueLi", floor.GetInt("YueLi"));
  Gain(call.me, "goodsNum", floor.GetInt("Food"));
  GainExperience(call, floor.GetInt("Exp"));
  return floor.GetInt("Exp");
}

BonDocument Climb(Call& call) {
  BonDocument climb = call.me["myFurnace"].AsBonDocument(), reply;
  int wanted = call.p.GetInt("floorId"), experience = 0;
  // Before a door is chosen, the floor sent only names the door: 200 to 299 all mean door 2, and
  // the climb starts at 201.
  if (climb.GetInt("doorId") == 0) {
    ChooseDoor(call, climb, wanted / kFloors);
  } else {
    BonDocument floor = FloorOf(call, wanted);
    // Floors can't be skipped or repeated: the one asked for must be the one the climb stands on.
    if (climb.GetInt("doorId") < 0 || wanted != climb.GetInt("floorId") || floor.IsNone())
      throw Refusal(1, "现在不能挑战这一层");
    LineUp mine = PlayersLineUp(call.world, call.me, call.p.GetString("formation", ""));
    if (mine.Count() == 0) throw Refusal(1, "请先布阵");
    BonDocument report =
        Fight(mine, EnemiesLineUp(call.world, "Furnace.furnaceEnemy", floor.GetString("Enemys")));
    reply.Set("report", report);
    // A lost fight leaves the climb as it was, so the same floor can be tried again; the report is
    // sent either way.
    if (IsWon(report)) {
      experience = Reward(call, floor);
      Rise(call, climb);
    }
  }
  reply.Set("myFurnace", climb);
  reply.Set("user", Purse(call.me, experience));
  return reply;
}

// Through all floors below the highest one reached.
BonDocument QuickClimb(Call& call) {
  BonDocument climb = call.me["myFurnace"].AsBonDocument();
  BonDocument sum{{"Money", 0}, {"Exp", 0}, {"YueLi", 0}};
  if (call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel")).GetInt("autoFurn") == 0)
    throw Refusal(1, "VIP等级不够");
  // Stops at the highest floor reached or at the end of the door, whichever comes first. With
  // floorIdMax at 201, door 1 is climbed to its last floor, and Rise then makes doorId negative.
  while (climb.GetInt("doorId") > 0 && climb.GetInt("floorId") < climb.GetInt("floorIdMax")) {
    // The row belongs to the tables shared by the whole world, so Food is cleared on a copy.
    BonDocument floor = CopyOf(FloorOf(call, climb.GetInt("floorId")));
    floor.Set("Food", 0);  // that is for those who fight
    Reward(call, floor);
    for (const char* part : {"Money", "Exp", "YueLi"}) sum.Set(part, sum.GetInt(part) + floor.GetInt(part));
    Rise(call, climb);
  }
  return BonDocument{{"myFurnace", climb}, {"reward", sum}, {"user", Purse(call.me, sum.GetInt("Exp"))}};
}

ROUTE_BY_NAME(furnace_update, "gs", "villagecp/furnace/update", Climb)
ROUTE_BY_NAME(furnace_autoFight, "gs", "villagecp/furnace/autoFight", QuickClimb)

}  // namespace

// Each day begins with the choice of a door.
void PrepareTower(Call& call) {
  // Works at most once a day: lastDateline is set at the end, and later calls return early.
  // doorIdMax and floorIdMax are left alone, so progress outlasts the day.
  BonDocument climb = call.me.EnsureBonDocument("myFurnace");
  if (!climb.Contains("doorIdMax")) {
    climb.Set("uId", call.uId());
    // A new player starts with the first door of the table open.
    climb.Set("doorIdMax", Tables(call)["furnaceDoor"][0]["AreaId"]);
  }
  if (climb.GetInt("lastDateline") >= call.world.StartOfToday()) return;
  climb.Set("doorId", 0);
  climb.Set("floorId", 0);
  climb.Set("lastDateline", Now());
}

}  // namespace server
