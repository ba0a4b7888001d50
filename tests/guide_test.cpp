// A newcomer who does what the guide shows.
#include <set>

#include "data/player/building.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "guide/demo.h"
#include "tasks/model/guide_task.h"
#include "tests/kit/island.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

using namespace game;

namespace {

class NewcomerTest : public kit::IslandTest {
 protected:
  NewcomerTest() {
    isNewcomer = true;
    MainData::loginState = MainData::LoginState::已经登录;
  }

  TaskManager& Manager() { return *Me().TaskManager(); }
  bool Learnt(int lesson) { return TaskManager::Has(Manager().guideTasks_历史, lesson); }

  void Obey() {
    if (TryFind("WaittingUI")) return Frames(1);
    if (TryFind("ChangeNameSex")) {
      TypeInto("ChangeNameSex/窗口/label内容", "小岛主");
      Tap("ChangeNameSex/窗口/组/toggle_女");
      Tap("ChangeNameSex/窗口/定");
      WaitForAnswer([&] { return !TryFind("ChangeNameSex"); });
    } else if (auto touch = NextTouch()) {
      touch->from == touch->to ? TapAt(touch->from) : DragAt(touch->from, touch->to);
    }
    Wait(0.4f);
  }
  // Nobody waits for buildings and clearings.
  void FinishWork() {
    int now = server::Now();
    std::set<int> done;  // what the server knows to be done
    ChangePlayer([&](BonDocument player) {
      for (const BonElement& building : player["mybuildings"].AsBonDocument()) {
        int finish = building.value["finishDate"].AsInt();
        if (finish >= now) building.value.AsBonDocument().Set("finishDate", now - 1);
        if (finish != 0) done.insert(building.value["mybId"].AsInt());
      }
    });
    for (auto [id, building] : Me().mybuildings) {
      if (done.count(id)) building->finishDate = std::min(building->finishDate, now - 1);
    }
  }
  void SignInWithout(const std::set<int>& lessons) {
    SignIn();
    String finished = "";
    for (const auto& lesson : MainData::sd_allseeds()->Mission()->MissionGuide) {
      if (!lessons.count(lesson->mId)) finished = Concat(finished, lesson->mId, ",");
    }
    ChangePlayer([&](BonDocument player) {
      player.EnsureBonDocument("myMission").Set("finished", finished);
      player.Set("level", 9);
    });
  }
  void Learn(int lesson) {
    for (double end = TimeUtil::UnixTimestampNow() + 40;
         !Learnt(lesson) && TimeUtil::UnixTimestampNow() < end;) {
      Obey();
      FinishWork();
      std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    SavePicture(Concat("lesson_", lesson));
    ASSERT_TRUE(Learnt(lesson)) << "stuck in lesson " << Me().curGuideMID << " before " << lesson;
  }
};

}  // namespace

TEST_F(NewcomerTest, TeachesToReadTheNumbersOfTheMine) {
  SignInWithout({60112});
  ChangePlayer([&](BonDocument player) {
    player["mybuildings"].AsBonDocument().Set("990", Building(990, 3011, "20,20"));
  });
  EnterIsland();
  Wait(0.5f);
  Learn(60112);
}

TEST_F(NewcomerTest, TeachesToTrain) {
  SignInWithout({60101});
  EnterIsland();
  Wait(0.5f);
  Learn(60101);
}

TEST_F(NewcomerTest, LeadsThroughTheWholeGame) {
  EnterIsland();
  WaitUntil([&] { return bool(TryFind("Dialogue")); });
  Wait(0.5f);
  SavePicture("lesson_first");
  for (int lesson : {60005, 60010, 60031, 60032, 60006, 60011}) Learn(lesson);
  ASSERT_FALSE(HasFatalFailure());
  FinishWork();
  Wait(0.3f);
  TapBuilding(2002);
  for (int lesson :
       {60012, 60015, 60016, 60017, 60018, 60019, 60013, 60022, 60023, 60024, 60025, 60026, 60036})
    Learn(lesson);
  ASSERT_FALSE(HasFatalFailure());
  // Some days later.
  ChangePlayer([](BonDocument player) {
    for (auto [what, much] : {std::pair{"level", 8}, {"money", 50000}, {"YueLi", 5000}, {"mana", 100}})
      player.Set(what, much);
  });
  Reload();
  for (int lesson : {60027, 60028, 60030, 60014, 60035, 60037, 60038, 60039, 60041, 60046, 60047, 60050,
                     60052, 60053, 60055})
    Learn(lesson);
}
