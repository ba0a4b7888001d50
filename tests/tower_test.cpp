// The trial tower: the choice of a door, floors won one by one, and the quick climb.
#include "training/tower/tower.h"
#include "core/new_day.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "kit/calls.h"
#include "training/tower/doors.h"
#include "ui/screens.h"

namespace game {
namespace {

using server::BonDocument;

// Plays the tower screen against the local server, with a climb record written straight into the
// stored player. OpenTower stores that record, reloads so the client reads it, and opens the
// screen; a test then taps and compares the panel's texts with the client's own myFurnace. The
// record steers what appears: one without a doorId brings up the choice of doors, one with a
// doorId, even a negative one, the tower itself. Floor and door numbers are read again after a
// fight, a climb or a change of day, since these move them on.
class TowerTest : public kit::IslandTest {
 protected:
  void OpenTower(BonDocument climb, int level = 40, int vip = 0) {
    ChangePlayer([&](BonDocument player) {
      player.Set("level", level);
      player.Set("vipLevel", vip);
      // Stamped with the present so that the climb counts as today's; ANewDayBringsANewChoice
      // turns the clock on from here and finds the door reset.
      climb.Set("lastDateline", server::Now());
      player.Set("myFurnace", climb);
      for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", level);
    });
    Reload();
    OpenScreen("FurnaceUI");
    Wait(0.6f);
    // Which of the two panels opens depends on the climb, so either one ends the wait.
    WaitForAnswer([&] { return TryFind("Furnace") || TryFind("Furnace_SelectDoor"); });
    Wait(1);
  }
  Furnace* Tower() { return Find("Furnace")->Get<Furnace>(); }
  std::string Info() { return Tower()->层信息->GetText().str(); }
  // Which look each floor has, from the ground up.
  std::string Looks() {
    std::string looks;
    for (const auto& floor : Furnace::当前门()->Floors()) {
      Node* content = Tower()->层列表->GetItemByData(floor.Get())->content.Get();
      // Each active child adds its index as a digit, so "3212121210" means ten floors with one
      // look each, the lowest showing child 3.
      for (int i = 0; i < content->ChildCount(); ++i)
        if (content->Child(i)->IsActiveSelf()) looks += char('0' + i);
    }
    return looks;
  }
};

TEST_F(TowerTest, ADoorIsChosenAndItsFloorsAreWon) {
  OpenTower({{"doorIdMax", 401}}, 60);
  SavePicture("tower_doors");
  EXPECT_EQ(Reads("门列表"), "白银之门 20级 未开启|青铜之门 10级 ");
  ASSERT_EQ(Furnace_SelectDoor::GetDoors().Count(), 2) << "the open one and the next";
  auto* doors = Find("Furnace_SelectDoor")->Get<Furnace_SelectDoor>();
  // The list runs from the highest door down: item 0 is the locked second door, item 1 the open
  // first one.
  Tap(&doors->门列表->GetItem(0)->Owner());
  Wait(0.4f);
  EXPECT_EQ(TextOf("InfoBox"), "先通关青铜之门，才能打开白银之门");
  Wait(2);
  Tap(&doors->门列表->GetItem(1)->Owner());
  server.Misbehave("villagecp/furnace/update", server::LocalServer::Fault::Empty);  // a choice brings nothing
  Confirm();
  WaitForAnswer([&] { return TryFind("Furnace") != nullptr; });
  EXPECT_EQ(Asked("gs villagecp/furnace/update"), 1);
  Wait(1.2f);
  SavePicture("tower");
  EXPECT_FALSE(TryFind("Furnace_SelectDoor"));
  EXPECT_EQ(Looks(), "3212121210");
  EXPECT_EQ(Reads("Furnace/内容/右"),
            "青铜之门|第 1 层 守塔的是 "
            "小石龟|胜利后获得|300|120|900|170|自动挑战|挑战|达到VIP7后，以前登上过的楼层可以自动挑战");
  EXPECT_FALSE(Tower()->自动挑战->interactable) << "never been higher";
  int64_t gold = Me().money;
  server.Misbehave("villagecp/furnace/update", server::LocalServer::Fault::Empty);  // a fight, a report
  // The choice above got by with an empty answer, but a fight needs its report, so the error is
  // announced before the tap. The fight must still be shown and won.
  ExpectError("下行数据解析错误");
  Tap("Furnace/内容/右/挑战");
  WaitForServer();
  WatchFight();
  SavePicture("tower_won");
  EXPECT_EQ(Me().myFurnace->floorId, 40102);
  EXPECT_EQ(Me().money, gold + 900);
  EXPECT_EQ(Me().myFurnace->floorIdMax, 40102);
  Reload();
  EXPECT_EQ(Me().myFurnace->floorId, 40102) << "the server remembers";
  LeaveFight();
  Wait(1.5f);
  SavePicture("tower_next");
  EXPECT_TRUE(TryFind("Furnace")->IsActive());
  EXPECT_EQ(Info().find("第 2 层"), 0u);
  EXPECT_FALSE(Tower()->自动挑战->interactable) << "never been higher";
  kit::ExpectSameBooks(server);
}

TEST_F(TowerTest, KnownFloorsArePassedWithoutAFight) {
  // The record, 40201, lies above floor 40108, so the missing privilege is all that holds the
  // quick climb back.
  OpenTower({{"doorId", 401}, {"floorId", 40108}, {"doorIdMax", 402}, {"floorIdMax", 40201}});
  ExpectNotAsked([&] { Tap("Furnace/内容/右/自动挑战"); });  // not without the privilege
  Wait(0.4f);
  SavePicture("tower_no_privilege");
  Tower()->Btn_关闭();
  Wait(1.5f);
  OpenTower({{"doorId", 401}, {"floorId", 40108}, {"doorIdMax", 402}, {"floorIdMax", 40201}}, 40, 8);
  Tap("Furnace/内容/右/自动挑战");
  WaitForAnswer([&] { return Tower()->page自动挑战->IsActiveSelf(); });
  Frames(5);
  EXPECT_EQ(Me().myFurnace->floorId, 40109) << "one floor a second";
  SavePicture("tower_climb");
  WaitUntil([&] { return TryFind("MessageBox") != nullptr; });
  Wait(0.4f);
  SavePicture("tower_reward");
  // The sum for three floors, 40108 to 40110. The climb ends at 40111, one past the tenth floor,
  // and the finished door is kept as a negative number.
  EXPECT_EQ(TextOf("MessageBox/window/msg"), "经验 552\r\n金币 4140\r\n魔晶 798");
  EXPECT_EQ(Me().myFurnace->doorId, -401);
  EXPECT_EQ(Me().myFurnace->floorId, 40111);
  EXPECT_FALSE(Tower()->page自动挑战->IsActiveSelf());
  EXPECT_FALSE(Tower()->挑战->interactable);
  EXPECT_EQ(Info(), "青铜之门已经通关，明天再来挑战吧！");
  kit::ExpectSameBooks(server);
}

TEST_F(TowerTest, WhoLeavesDuringTheClimbIsToldWhatItBrought) {
  OpenTower({{"doorId", 401}, {"floorId", 40101}, {"doorIdMax", 402}, {"floorIdMax", 40201}}, 40, 8);
  Tap("Furnace/内容/右/自动挑战");
  WaitForAnswer([&] { return Tower()->page自动挑战->IsActiveSelf(); });
  Tap(In("Furnace", "回"));
  Wait(1);
  EXPECT_FALSE(TryFind("Furnace"));
  SavePicture("tower_left");
  EXPECT_TRUE(Shows("MessageBox", "msg"));
  // The door is finished about a second after the start on floor one, so the result doesn't wait
  // for the climb to be shown floor by floor.
  EXPECT_EQ(Me().myFurnace->doorId, -401);
}

TEST_F(TowerTest, ANewDayBringsANewChoice) {
  OpenTower({{"doorId", -401}, {"floorId", 40111}, {"doorIdMax", 402}, {"floorIdMax", 40201}});
  EXPECT_TRUE(TryFind("Furnace"));
  server::TurnClock tomorrow(86400);
  Reload();
  EXPECT_EQ(Me().myFurnace->doorId, 0);
  EXPECT_EQ(Me().myFurnace->doorIdMax, 402);
  kit::ExpectSameBooks(server);
  newDay();
  Wait(1.5f);
  EXPECT_FALSE(TryFind("Furnace"));
  // A chosen door sends OpenScreen to the tower; clearing it before the panel has come up must
  // keep the tower from appearing.
  Me().myFurnace->doorId = 401;
  OpenScreen("FurnaceUI");
  Me().myFurnace->doorId = 0;  // the day begins on the way
  Wait(2);
  EXPECT_FALSE(TryFind("Furnace"));
}

TEST_F(TowerTest, TheListOfRewardsNamesOnlyWhatThereIs) {
  Build(Building_历练塔);
  Reload();
  SD_DunDungeon floor;
  EXPECT_EQ(Furnace::GetDropText(floor, "-"), "");
  floor.Food = 3;
  floor.Money = 20;
  // The prefix opens each line, and the break stands only between lines, not after the last.
  EXPECT_EQ(Furnace::GetDropText(floor, "- "), "- 食物 3\r\n- 金币 20");
  Me().myFurnace->doorIdMax = 0;
  EXPECT_EQ(Furnace_SelectDoor::GetDoors().Count(), 1) << "with none open, the first";
  Me().myFurnace->doorIdMax = 403;
  Me().level = 99;
  // The next door is added only where there is one: 401 gave two doors, while 403 gives three and
  // no fourth.
  EXPECT_EQ(Furnace_SelectDoor::GetDoors().Count(), 3);
}

}  // namespace
}  // namespace game
