// Newcomers who do not tap as the hand shows: slow and shaky ones, and others who play with what is lit. The
// game's clock and the server's go together, so that a minute is the same for both.
#include <cmath>

#include "core/random.h"
#include "engine/draw/walk.h"
#include "guide/guide_mask.h"
#include "kit/own_clock.h"
#include "kit/pupil.h"
#include "tasks/model/task.h"
#include "tasks/screens/task_box.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

using namespace game;

namespace {

class HabitsTest : private kit::OwnClock, public kit::GuidedTest {
 protected:
  static constexpr double kMinutes = 60;
  static constexpr float kShaky = 30;  // as far a tapping finger slides

  static float Between(float low, float high) {
    Random::Dice own("habits");
    return low + (high - low) * float(Random::Below(1000)) / 1000;
  }
  static Vec2 Way(float length) {
    float angle = Between(0, 6.28f);
    return Vec2{std::cos(angle), std::sin(angle)} * length;
  }

  // Follows what the player sees: how long no hand, and nobody who speaks, has told him what to do.
  void BeforeFrame() override {
    constexpr int kOften = 15;
    GoOn(kFrame);
    GuidedTest::BeforeFrame();
    if (++frames % kOften != 0) return;
    bool isLed = TryFind("Dialogue") || TryFind("TaskMessageBox") || (TryFind("GuideMask") && SeesHand());
    if (isLed) ledAt = Clock::Time();
    if (Clock::Time() - ledAt <= longestAlone) return;
    longestAlone = Clock::Time() - ledAt;
    aloneIn = Me().curGuideMID;
    if (longestAlone > 140 && !std::exchange(isShown, true)) { SavePicture("alone"); std::printf("%s\n", OpenScreens().c_str()); }
  }
  bool SeesHand() { return Sees("GuideMask/TaskEffectCircle") || Sees("GuideMask/TaskEffectArrow"); }
  bool isShown = false;
  int frames = 0, aloneIn = 0;
  double ledAt = 0, longestAlone = 0;

  void TouchShakily(const GuideTouch& touch) {
    DragAt(touch.from, touch.to + Way(Between(0, kShaky)));
  }
  void BeginAtHome() {
    EnterIsland();
    ledAt = Clock::Time();
    longestAlone = 0;
  }
};

TEST_F(HabitsTest, WhoeverThinksAndTremblesIsLedThrough) {
  constexpr int kLast = 60012;
  BeginAtHome();
  double begun = Clock::Time();
  while (!Learnt(kLast) && Clock::Time() < begun + 30 * kMinutes) {
    Wait(Between(20, 40));
    if (auto touch = NextTouch()) TouchShakily(*touch);
    if (!IsGivenUp()) continue;
    SavePicture("shaky_let_go");
    FAIL() << "let go in " << Me().curGuideMID << " after " << Clock::Time() - begun;
  }
  EXPECT_TRUE(Learnt(kLast)) << "stuck in " << Me().curGuideMID;
  std::printf("learnt after %g, alone for %g in %d\n", Clock::Time() - begun, longestAlone, aloneIn);
}

// --- players who do something else than what is asked ---

enum class Habit { Swipes, TapsBeside, Both };
struct Play {
  int lesson;
  Habit habit;
};

class PlayTest : public HabitsTest, public testing::WithParamInterface<Play> {
 protected:
  bool IsOn(const BuildingLogic& building, Vec2 at) {
    return building.IsPictureAt(at) || building.GetGridRect(true).Contains(View().WorldCenterToGrid(at));
  }
  // Where a player sees the lit place, or the middle of the island.
  Vec2 SomewhereLit(bool isBeside) {
    auto* mask = TaskUtil::GetUIByNameInChild<GuideMask>("GuideMask");
    if (!mask || !mask->hole || !SeesHand()) return Way(Between(0, 100));
    Rect lit = mask->HoleArea();
    auto* building = mask->hole->GetAbove<BuildingLogic>();
    for (int i = 0; i < 100; ++i) {
      Vec2 at{lit.x + lit.w * Between(0, 1), lit.y + lit.h * Between(0, 1)};
      if (!isBeside || !building || !IsOn(*building, at)) return at;
    }
    return lit.Centre();
  }
  void PlayOn() {
    bool swipes = GetParam().habit == Habit::Swipes || (GetParam().habit == Habit::Both && Between(0, 1) < 0.5f);
    Vec2 at = SomewhereLit(!swipes);
    swipes ? DragAt(at, at + Way(Between(100, 300))) : TapAt(at);
  }
  // A head with a task, unless something lies on it.
  void TryToAccept() {
    auto& offered = Manager().tasks_可接;
    Node* list = TaskUtil::GetUIRectTransform("MenuView/npc列表");
    auto* head = list && offered.Count() > 0 ? list->GetBelow<MenuNPCListItem>() : nullptr;
    if (!head || !head->Owner().IsActive()) return;
    Vec2 at = head->Owner().WorldRect().Centre();
    Graphic* met = GraphicAt(at);
    if (!met || !met->Owner().IsBelow(&head->Owner())) return;
    ++asked;
    int id = As<Task>(head->Data())->id;
    TapAt(at);
    EXPECT_FALSE(TaskManager::Has(offered, id)) << "during " << Me().curGuideMID;
  }
  int asked = 0;
};

TEST_P(PlayTest, AlwaysHasTheHandBackSoon) {
  auto [lesson, habit] = GetParam();
  BeginAtHome();
  ASSERT_TRUE(ObeyUntil([&] { return Me().curGuideMID == lesson && TryFind("GuideMask") && SeesHand(); }, 300));
  double begun = ledAt = Clock::Time();
  longestAlone = 0;
  while (Clock::Time() < begun + 15 * kMinutes) {
    Wait(Between(1, 8));
    TryToAccept();
    if (TryFind("Dialogue") || TryFind("TaskMessageBox"))
      Obey();
    else
      PlayOn();
  }
  std::printf("alone for %g in %d, asked %d, now in %d\n", longestAlone, aloneIn, asked, Me().curGuideMID);
  EXPECT_LT(longestAlone, 150) << "in " << aloneIn;
}

INSTANTIATE_TEST_SUITE_P(Guide, PlayTest,
                         testing::Values(Play{60010, Habit::Swipes}, Play{60010, Habit::TapsBeside},
                                         Play{60010, Habit::Both}, Play{60012, Habit::Swipes},
                                         Play{60012, Habit::TapsBeside}, Play{60012, Habit::Both},
                                         Play{60016, Habit::Swipes}, Play{60016, Habit::TapsBeside},
                                         Play{60016, Habit::Both}));

}  // namespace
