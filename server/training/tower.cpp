// The trial tower: a door a day, floors won one by one, and a quick climb through those reached before.
#include <algorithm>

#include "data/rules/tower.h"
#include "data/seeds/building_type.h"
#include "net/requests/village_a_to_f.h"
#include "server/battle/battle.h"
#include "server/day.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

BonDocument FloorOf(Call& call, int id) {
  return call.world.Row("Furnace.furnace", "DunId", id);
}
BonDocument DoorOf(Call& call, int id) {
  return call.world.Row("Furnace.furnaceDoor", "AreaId", id);
}

BonDocument ClimbOf(Call& call) {
  BonDocument climb = call.me["myFurnace"].AsBonDocument();
  Need(!climb.IsNone(), "还没有历练塔");
  return climb;
}

// A doorId of 0 stands for no door chosen yet. doorIdMax and floorIdMax stay, so what was reached
// earlier still counts.
void BeginAnew(BonDocument climb) {
  climb.Set("doorId", 0);
  climb.Set("floorId", 0);
  climb.Set("lastDateline", Now());
}

// Each day begins with the choice of a door.
EVERY_DAY([](Call& call) {
  // This comes first, as it sets up the record of a tower that has none yet. Without any record
  // ClimbOf would refuse, hence the check below.
  PrepareTower(call);
  if (call.me.Contains("myFurnace")) BeginAnew(ClimbOf(call));
})

void ChooseDoor(Call& call, BonDocument climb, int door) {
  BonDocument row = DoorOf(call, door);
  Need(!row.IsNone() && door <= climb.GetInt("doorIdMax") && call.me.GetInt("level") >= row.GetInt("level"),
       "这扇门还打不开");
  climb.Set("doorId", door);
  climb.Set("floorId", TowerRules::FirstFloor(door));
}

// One floor up; beyond the last one the door is done and the next one opens.
void Rise(Call& call, BonDocument climb) {
  // After the last floor of door 2 no row is found: doorId becomes -2, doorIdMax at least 3, and
  // reached jumps to the first floor of door 3. With no further door, reached stays one past the
  // last floor, so the quick climb can take that last floor as well.
  int floor = climb.GetInt("floorId") + 1, reached = floor, door = climb.GetInt("doorId");
  climb.Set("floorId", floor);
  if (FloorOf(call, floor).IsNone()) {
    climb.Set("doorId", -door);
    if (!DoorOf(call, door + 1).IsNone()) {
      climb.Set("doorIdMax", std::max(climb.GetInt("doorIdMax"), door + 1));
      reached = TowerRules::FirstFloor(door + 1);
    }
  }
  climb.Set("floorIdMax", std::max(climb.GetInt("floorIdMax"), reached));
}

void Reward(Call& call, const BonDocument& floor) {
  Gain(call.me, "money", floor.GetInt("Money"));
  Gain(call.me, "YueLi", floor.GetInt("YueLi"));
  GainExperience(call, floor.GetInt("Exp"));
}

void Climb(Call& call, BonDocument climb, int id, const String& formation) {
  BonDocument floor = FloorOf(call, id);
  // The id must be the floor the player stands on, so a repeated request for a floor already won
  // is refused.
  Need(climb.GetInt("doorId") > 0 && id == climb.GetInt("floorId") && !floor.IsNone(), "现在不能挑战这一层");
  LineUp mine = PlayersLineUp(call.world, call.me, formation);
  Need(mine.Count() > 0, "请先布阵");
  BonDocument report =
      Fight(mine, EnemiesLineUp(call.world, "Furnace.furnaceEnemy", floor.GetString("Enemys")));
  call.reply.Set("report", report);
  // A lost fight still sends its report but moves nothing, and the floor can be tried again.
  if (!IsWon(report)) return;
  Gain(call.me, "goodsNum", floor.GetInt("Food"));
  Reward(call, floor);
  Rise(call, climb);
}

ROUTE([](Call& call, const UL_villagecp_furnace_update& asked) {
  BonDocument climb = ClimbOf(call);
  // The same request picks a door and fights: while doorId is 0, the floor asked for just tells
  // which door is meant. A finished door has a negative doorId, which Climb refuses.
  if (climb.GetInt("doorId") == 0)
    ChooseDoor(call, climb, TowerRules::DoorOf(asked.floorId));
  else
    Climb(call, climb, asked.floorId, asked.formation);
})

// Through all floors below the highest one reached. Only fights bring food.
ROUTE([](Call& call, const UL_villagecp_furnace_autoFight&) {
  BonDocument climb = ClimbOf(call), sum{{"Money", 0}, {"Exp", 0}, {"YueLi", 0}};
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  Need(vip.GetInt("autoFurn") != 0, "VIP等级不够");
  // From floor 3 with a floorIdMax of 6 this pays for 3, 4 and 5 and stops at 6. Rise also ends
  // the loop, by making doorId negative after a door's last floor.
  while (climb.GetInt("doorId") > 0 && climb.GetInt("floorId") < climb.GetInt("floorIdMax")) {
    BonDocument floor = FloorOf(call, climb.GetInt("floorId"));
    Reward(call, floor);
    for (const char* part : {"Money", "Exp", "YueLi"}) sum.Set(part, sum.GetInt(part) + floor.GetInt(part));
    Rise(call, climb);
  }
  call.reply.Set("reward", sum);
})

}  // namespace

void PrepareTower(Call& call) {
  if (LevelOfBuilding(call, Building_历练塔) == 0) return;
  BonDocument climb = call.me.EnsureBonDocument("myFurnace");
  // doorIdMax marks a record that is already set up. Without this return, a later call would put
  // the player back to the first door.
  if (climb.Contains("doorIdMax")) return;
  climb.Set("uId", call.uId());
  climb.Set("doorIdMax", call.world.Tables()["Furnace"]["furnaceDoor"][0]["AreaId"]);
  BeginAnew(climb);
}

}  // namespace server
