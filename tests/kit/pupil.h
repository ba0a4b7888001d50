// A newcomer whom the guide leads, and who does what it shows.
#pragma once

#include <set>
#include <thread>

#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "engine/widgets/scroll_view.h"
#include "guide/demo.h"
#include "guide/guide_mask.h"
#include "guide/task_util.h"
#include "kit/heads.h"
#include "kit/island.h"
#include "tasks/model/guide_task.h"

namespace kit {
using namespace game;

// What a player has when a lesson is to come.
inline void Grow(server::BonDocument player, int level, int dungeonsWon = 4) {
  for (auto [what, much] : {std::pair{"level", level},
                            {"money", 100000},
                            {"YueLi", 5000},
                            {"mana", 100},
                            {"goodsNum", 5000},
                            {"FBMoney", 500},
                            {"monBallNum", 20}})
    player.Set(what, much);
  server::BonArray won;
  // With the default of 4 the list holds 30101 to 30104; with 0 it stays empty, but is still
  // written below.
  for (int dungeon = 30101; dungeon <= 30100 + dungeonsWon; ++dungeon)
    won.Add(server::BonDocument{{"DunId", dungeon}, {"score", 3}});
  player.EnsureBonDocument("myDungeon").Set("Dun", won);
  player.Set("mysave", server::BonDocument{{"1", ",,,,1,,,,"}});
  player.Set("myformation", ",,,,1,,,,");
}
inline void GrowTo8(server::BonDocument player) {
  Grow(player, 8);
}

// A test can prepare its player with LearnAllBut and then call ObeyUntil, which makes one move at
// a time through Obey until its condition holds.
class GuidedTest : public IslandTest {
 protected:
  // ServerTest's constructor has already run and left the state at 没有登录, so the login has to be
  // set in this body.
  GuidedTest() {
    isNewcomer = true;
    MainData::loginState = MainData::LoginState::已经登录;
  }

  TaskManager& Manager() { return *Me().TaskManager(); }
  bool Learnt(int lesson) { return TaskManager::Has(Manager().guideTasks_历史, lesson); }
  // Null when no mask is found, which is why each question below asks for it first.
  GuideMask* Mask() { return TaskUtil::GetUIByNameInChild<GuideMask>("GuideMask"); }
  bool SeesRing() { return Mask() && Sees("GuideMask/TaskEffectCircle"); }
  bool IsCovered() { return Mask() && Mask()->cg->blocksTouches && Mask()->IsCovering(); }

  // Taps in vain have lifted the cover.
  bool IsGivenUp() { return Mask() && !Mask()->cg->blocksTouches; }

  // The player's thumb slips on a control in a list, and he turns the wheel: it stays where the hand points.
  void SlipOn(Node* control) {
    // Only the last control is remembered, so a step that points at the same one for many frames
    // is tried once.
    if (control == slippedOn || !control->GetAbove<ScrollView>() || !Sees("GuideMask/TaskEffectCircle"))
      return;
    slippedOn = control;
    Wait(0.6f);  // it may still glide into view
    Rect before = control->WorldRect();
    // The drag starts 4 inside the corner, so that it begins on the control: with a rectangle at
    // 100, 200 it goes from 104, 204 to -196, 504.
    Vec2 corner{before.x + 4, before.y + 4};
    for (int times = 0; times < 4; ++times) DragAt(corner, corner + Vec2{-300, 300});
    // Both ways, since a list that is at one end could only move the other way.
    for (float notch : {1.f, -1.f}) {
      TurnWheel(notch, before.Centre());
      Wait(0.3f);
      ASSERT_TRUE(slippedOn);
      EXPECT_LT((control->WorldRect().Centre() - before.Centre()).Length(), 1) << control->Name().c_str();
    }
  }
  Ptr<Node> slippedOn;
  bool isClumsy = false;

  void Obey() {
    if (auto* mask = isClumsy ? Mask() : nullptr;
        mask && mask->hole && !mask->arrowStart && !TryFind("WaittingUI"))
      SlipOn(mask->hole.Get());
    if (TryFind("WaittingUI")) return Frames(1);
    if (TryFind("ChangeNameSex")) {
      if (IsCovered()) return Frames(1);  // it has only just opened
      TypeInto("ChangeNameSex/窗口/label内容", "小岛主");
      Tap("ChangeNameSex/窗口/组/toggle_女");
      Tap("ChangeNameSex/窗口/定");
      WaitForAnswer([&] { return !TryFind("ChangeNameSex"); });
      for (const char* place : {"MenuView/名牌", "single_RoleHeadUI"})
        EXPECT_EQ(kit::Drawn(Get<RoleHeadUI>(place)), "201") << "a girl's head " << place;
    } else if (auto touch = NextTouch()) {
      // Equal ends mean a tap. The return below skips the way home, so that what the touch has
      // opened isn't closed at once.
      touch->from == touch->to ? TapAt(touch->from) : DragAt(touch->from, touch->to);
      return Wait(0.4f);
    }
    Frames();
    // NextTouch is asked again after the frames, because a lesson may have gone on in them.
    bool isLeftAlone = Me().curGuideMID == 0 && !NextTouch();
    if (isLeftAlone && !TaskUtil::IsVillageShown()) TaskUtil::RemoveDistrustUI();  // he goes home
  }
  // Servers take real time, screens the game's: both must have passed.
  bool ObeyUntil(const std::function<bool()>& holds, double seconds) {
    double end = TimeUtil::UnixTimestampNow() + seconds, gameEnd = Clock::Time() + seconds;
    while (TimeUtil::UnixTimestampNow() < end || Clock::Time() < gameEnd) {
      if (holds()) return true;
      Obey();
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    // The last Obey may have fulfilled it after the check in the loop.
    return holds();
  }
  // A player who has learnt all but these.
  void LearnAllBut(const std::set<int>& lessons, void (*prepare)(server::BonDocument player)) {
    SignIn();
    // These six count as finished even when `lessons` names them. Each id ends with a comma: with
    // guides 5, 7 and 9 and `lessons` {7}, "5,9," is added.
    String finished = "50007,50011,50012,50013,50018,51002,";
    for (const auto& lesson : MainData::sd_allseeds()->Mission()->MissionGuide) {
      if (!lessons.count(lesson->mId)) finished = Concat(finished, lesson->mId, ",");
    }
    ChangePlayer([&](server::BonDocument player) {
      player.EnsureBonDocument("myMission").Set("finished", finished);
      // Comes after the list is set, so that `prepare` may still replace it.
      prepare(player);
    });
  }
};

}  // namespace kit
