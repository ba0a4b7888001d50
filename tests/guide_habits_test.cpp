// Newcomers who do not tap as the hand shows: slow and shaky ones, and others who play with what is lit. The
// game's clock and the server's go together, so that a minute is the same for both.
#include <cmath>

#include "core/random.h"
#include "engine/draw/walk.h"
#include "guide/guide_mask.h"
#include "kit/own_clock.h"
#include "kit/pupil.h"
#include "shop/window/shop_ui.h"
#include "tasks/model/task.h"
#include "tasks/screens/task_box.h"
#include "village/buildings/building_logic.h"
#include "village/editing/move.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"
#include "village/village_ui.h"

using namespace game;

namespace {

// Plays lessons as people who tap badly or do something else, and measures how long they are left
// without a lead. Before each frame the clock moves on, and at intervals HabitsTest notes whether
// a dialogue, a task card or the hand can be seen; the longest gap is kept. PlayTest plays at
// random for a quarter of an hour and then judges that gap. LetGoTest brings a lesson to the point
// where its mask lets the player go, then checks what he is free to do and when the lesson comes
// back.
class HabitsTest : protected kit::OwnClock, public kit::GuidedTest {
 protected:
  static constexpr double kMinutes = 60;
  static constexpr float kShaky = 30;  // as far a tapping finger slides

  // Moves in steps of a thousandth of the range: if 500 is drawn, Between(20, 40) gives 30.
  static float Between(float low, float high) {
    Random::Dice own("habits");
    return low + (high - low) * float(Random::Below(1000)) / 1000;
  }
  // A step of the given length in a random direction; 6.28 is a full turn in radians.
  static Vec2 Way(float length) {
    float angle = Between(0, 6.28f);
    return Vec2{std::cos(angle), std::sin(angle)} * length;
  }

  // Follows what the player sees: how long no hand, and nobody who speaks, has told him what to do.
  void BeforeFrame() override {
    constexpr int kOften = 15;
    // The clock has to move before the base class does its work, so that this frame already sees
    // the new time.
    GoOn(kFrame);
    GuidedTest::BeforeFrame();
    // Looking for the hand on every fifteenth frame is enough for gaps measured in seconds.
    if (++frames % kOften != 0) return;
    bool isLed = TryFind("Dialogue") || TryFind("TaskMessageBox") || SeesHand();
    if (isLed) ledAt = Clock::Time();
    if (Clock::Time() - ledAt <= longestAlone) return;
    longestAlone = Clock::Time() - ledAt;
    // The lesson at the moment of the longest gap, for the message of a failing test.
    aloneIn = Me().curGuideMID;
  }
  bool SeesHand() { return Mask() && Mask()->hole && (SeesRing() || Sees("GuideMask/TaskEffectArrow")); }
  int frames = 0, aloneIn = 0;
  // ledAt needs a start value before anything is measured, or the whole time since zero would
  // count as a gap.
  double ledAt = 0, longestAlone = 0;

  // As the guide asks; the finger slides at least so far.
  void TouchShakily(float least = 0) {
    if (auto touch = NextTouch()) DragAt(touch->from, touch->to + Way(Between(least, kShaky)));
  }
  // True where a tap meets neither a graphic nor a building. Picture and ground are both checked,
  // because a building can be hit by the one where the other doesn't reach.
  bool IsBesideAll(Vec2 at) {
    if (GraphicAt(at)) return false;
    Vec2 cell = View().WorldCenterToGrid(at);
    return std::ranges::none_of(View().Buildings(), [&](const BuildingLogic* building) {
      return building->IsPictureAt(at) || building->GetGridRect(true).Contains(cell);
    });
  }
  // Where a player sees the lit place, or the middle of the island.
  Vec2 SomewhereLit(bool isBeside) {
    // Without a hand he plays around the middle of the island, at most 100 units from it.
    if (!SeesHand()) return Way(Between(0, 100));
    Rect lit = Mask()->HoleArea();
    // Null if the hole isn't on a building. Then there is nothing to miss, and the first point
    // drawn will do.
    auto* building = Mask()->hole->GetAbove<BuildingLogic>();
    // Buildings may fill the whole hole, so the search ends after a hundred points and falls back
    // on the centre.
    for (int i = 0; i < 100; ++i) {
      Vec2 at{lit.x + lit.w * Between(0, 1), lit.y + lit.h * Between(0, 1)};
      if (!isBeside || !building || IsBesideAll(at)) return at;
    }
    return lit.Centre();
  }
  // The measurement starts once the island is there, so that loading it doesn't count as time
  // without a lead.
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
  // Half an hour of the game's clock, not of real time. With 20 to 40 seconds of thinking before
  // each touch, that leaves room for at least 45 touches.
  while (!Learnt(kLast) && Clock::Time() < begun + 30 * kMinutes) {
    Wait(Between(20, 40));
    TouchShakily();
    if (!IsGivenUp()) continue;
    SavePicture("shaky_let_go");
    FAIL() << "let go in " << Me().curGuideMID << " after " << Clock::Time() - begun;
  }
  EXPECT_TRUE(Learnt(kLast)) << "stuck in " << Me().curGuideMID;
}

// --- players who do something else than what is asked ---

enum class Habit { Swipes, TapsBeside, Both };
const char* Name(Habit habit) {
  return habit == Habit::Swipes ? "swipes" : habit == Habit::TapsBeside ? "taps_beside" : "both";
}
struct Play {
  int lesson;
  Habit habit;
};

// Each round of the test first tries to accept a task, then answers what is said, and plays about
// if nothing is said.
class PlayTest : public HabitsTest, public testing::WithParamInterface<Play> {
 protected:
  // What is said to him, or asked.
  bool Reads() {
    if (TryFind("Dialogue")) return Obey(), true;
    if (!TryFind("TaskMessageBox") && !TryFind("MessageBox")) return false;
    // Refusing comes before agreeing, so a question that offers both is answered with no.
    for (const char* answer : {"taskInfoUI_接受任务/好", "taskInfoUI_完成任务/好", "b_n", "b_ok"}) {
      if (TryFind(answer) && Sees(answer)) return Tap(answer), true;
    }
    // A box is open although none of its buttons can be seen yet. That still counts as reading, so
    // that nobody plays on beneath it.
    return true;
  }
  // A building's menu doesn't look as if it were in anybody's way.
  bool IsInWindow() {
    return std::ranges::any_of(Panels()->Children(), [](Node* panel) {
      return panel->IsActive() && panel->Name() != "VillageUILoader" && panel->Name() != "PopMenu";
    });
  }
  void PlayOn() {
    constexpr double kLost = 30;
    // After half a minute without a lead he closes whatever window he got into. Without this, a
    // window of his own opening would count against the guide.
    if (Clock::Time() - ledAt > kLost && IsInWindow()) return void(TaskUtil::RemoveDistrustUI());
    bool swipes =
        GetParam().habit == Habit::Swipes || (GetParam().habit == Habit::Both && Between(0, 1) < 0.5f);
    // A swipe may begin on the building itself, but a tap has to miss it, or it would do what the
    // lesson asks.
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
    // Something else lies above the head, so a tap would not reach it and its task could not be
    // expected to be accepted.
    if (!met || !met->Owner().IsBelow(&head->Owner())) return;
    ++asked;
    // Read before the tap, which may take the task away from the list entry.
    int id = As<Task>(head->Data())->id;
    TapAt(at);
    ASSERT_FALSE(TaskManager::Has(offered, id)) << "during " << Me().curGuideMID;
  }
  int asked = 0;
};

TEST_P(PlayTest, AlwaysHasTheHandBackSoon) {
  auto [lesson, habit] = GetParam();
  BeginAtHome();
  ASSERT_TRUE(ObeyUntil([&] { return Me().curGuideMID == lesson && SeesHand(); }, 300));
  // He has obeyed up to here, so the measurement starts anew with the lesson that is being tested.
  double begun = ledAt = Clock::Time();
  longestAlone = 0;
  while (Clock::Time() < begun + 15 * kMinutes) {
    Wait(Between(1, 8));
    // A failed ASSERT in TryToAccept returns from that method alone; this passes the failure on
    // and ends the test.
    ASSERT_NO_FATAL_FAILURE(TryToAccept());
    if (!Reads()) PlayOn();
  }
  EXPECT_LT(longestAlone, 150) << "in " << aloneIn << " " << OpenScreens();
  // Checks both directions: in 60010 and 60012, and for somebody who just swipes, no head may have
  // been free to tap; in the other cases at least one must have been.
  EXPECT_EQ(asked > 0, lesson >= 60015 && habit != Habit::Swipes);
}

INSTANTIATE_TEST_SUITE_P(Guide, PlayTest,
                         testing::Values(Play{60010, Habit::Swipes}, Play{60010, Habit::TapsBeside},
                                         Play{60010, Habit::Both}, Play{60012, Habit::Both},
                                         Play{60015, Habit::Swipes}, Play{60015, Habit::Both},
                                         Play{60016, Habit::TapsBeside}, Play{60016, Habit::Both}),
                         [](const auto& one) {
                           return Concat(one.param.lesson, "_", Name(one.param.habit));
                         });

// --- players whom a lesson let go ---

class LetGoTest : public HabitsTest {
 protected:
  void BeLedBy(const std::set<int>& lessons, void (*prepare)(server::BonDocument player) = kit::GrowTo8) {
    LearnAllBut(lessons, prepare);
    EnterIsland();
    ASSERT_TRUE(ObeyUntil([&] { return SeesRing(); }, 15));
    Wait(1);
  }
  // The first two taps beside the building leave the mask in force and the third ends it. The
  // points have to miss the building, or the lesson would go on instead.
  void BeLetGo() {
    for (int times = 0; times < 3; ++times) {
      EXPECT_FALSE(IsGivenUp());
      TapAt(SomewhereLit(true));
      Wait(0.5f);
    }
    ASSERT_TRUE(IsGivenUp());
  }
  // In the shop's list, with the hand at one of its buildings.
  void BeLetGoInTheShop() {
    BeLedBy({60037});
    auto seesList = [&] { return TryFind("ShopUI") && Sees("ShopUI/建筑相关区") && SeesRing(); };
    ASSERT_TRUE(ObeyUntil(seesList, 15));
    Wait(1);
    Mask()->SetBlocksRaycasts(false);  // as after some taps in vain
    Wait(1);
  }
  void PickAnotherBuilding() {
    // The entry to the left of the one that the hand points at.
    TapAt(Mask()->hole->WorldRect().Centre() + Vec2{-230, 0});
    ASSERT_TRUE(WaitUntil([] { return bool(PopMenu::instance); }));
  }
};

TEST_F(LetGoTest, HasAMinuteWithoutLessons) {
  BeLedBy({60010, 60057});
  BeLetGo();
  int lesson = Me().curGuideMID;
  // The lesson is still the current one 50 seconds after the player was let go, and is gone after
  // 65. Nothing may follow for another 110 seconds, although 60057 is open too.
  Wait(50);
  EXPECT_EQ(Me().curGuideMID, lesson);
  Wait(15);
  EXPECT_EQ(Me().curGuideMID, 0);
  Wait(50);
  EXPECT_EQ(Me().curGuideMID, 0) << "called away";
  OpenPanel<ShopUI>("ShopUI");
  Wait(60);
  EXPECT_EQ(Me().curGuideMID, 0) << "called away from the shop";
  TaskUtil::RemoveDistrustUI();
  // With the shop closed both lessons come back, so the quiet time put them off and didn't drop
  // them.
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60010) && Learnt(60057); }, 30));
}

TEST_F(LetGoTest, AcceptsATaskInTheBook) {
  BeLedBy({60010});
  BeLetGo();
  int offered = Manager().tasks_可接.Count();
  OpenPanel<TaskBox>("TaskBox");
  Press("TaskBox", "可接");
  Press("TaskBox", "领取");
  EXPECT_EQ(Manager().tasks_可接.Count(), offered - 1);
  ReadDialogue();
  WaitUntil([&] { return Sees("taskInfoUI_接受任务/好"); });
  Tap("taskInfoUI_接受任务/好");
  Wait(50);
  EXPECT_EQ(Me().curGuideMID, 0);
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60010); }, 90));
}

TEST_F(LetGoTest, FindsNoWindowDark) {
  BeLedBy({60010});
  BeLetGo();
  SavePicture("let_go_home");
  Tap(TaskUtil::GetUIRectTransform("MenuView/建筑"));
  WaitUntil([&] { return Sees("ShopUI"); });
  // Watches for four seconds, since a mask could cover the shop some time after it has opened.
  for (int i = 0; i < 20; ++i) {
    Wait(0.2f);
    ASSERT_FALSE(Mask() && Mask()->IsCovering()) << i;
  }
  EXPECT_EQ(Me().curGuideMID, 0);
}

// The hand goes on pointing at the same building.
TEST_F(LetGoTest, ScrollsTheListsOfTheShop) {
  BeLetGoInTheShop();
  // The row itself is kept, because it has to be the same one whose place is compared after the
  // scrolling.
  Node* row = Mask()->hole.Get();
  float before = row->WorldRect().x;
  Vec2 at = row->WorldRect().Centre();
  SavePicture("let_go_shop");
  DragAt(at, at + Vec2{300, 0});
  Wait(1);
  SavePicture("let_go_shop_scrolled");
  EXPECT_GT(std::abs(row->WorldRect().x - before), 100);
}

// Puts a building so near the portal that its icon comes to lie over the ring, as two of the tests
// need it.
void PlantBeforeThePortal(server::BonDocument player) {
  kit::GrowTo8(player);
  player["mybuildings"].AsBonDocument().Set("980", kit::IslandTest::Building(980, 4001, "17,16"));
}

TEST_F(LetGoTest, SeesTheRingBelowANeighboursIcon) {
  BeLedBy({60057}, PlantBeforeThePortal);
  BeLetGo();
  FarmWorldView::CreateAllHeadIcon();  // as when something ripens
  Wait(1);
  SavePicture("let_go_icon");
  Graphic* met = GraphicAt(Mask()->hole->WorldRect().Centre());
  // Makes sure of the situation first: what a finger meets in the middle of the hole really is
  // something in the layer of the icons.
  EXPECT_TRUE(met && met->Owner().IsBelow(View().trsBuildingUp.Get()));
  EXPECT_TRUE(SeesRing());
}

// He is as shaky as before, but the island moves now.
TEST_F(LetGoTest, MayShakeOnTheRing) {
  BeLedBy({60010});
  BeLetGo();
  double begun = Clock::Time();
  while (!Learnt(60010) && Clock::Time() < begun + 3 * kMinutes) {
    Wait(Between(5, 20));
    // A slide of at least 6 units, so that no touch is a perfectly still tap.
    TouchShakily(6);
  }
  EXPECT_TRUE(Learnt(60010));
}

TEST_F(LetGoTest, MovesTheIslandFromTheFirstUnitsOn) {
  BeLedBy({60010});
  BeLetGo();
  // Starts where there is no building, so that the drag moves the island and picks nothing up.
  Vec2 beside = SomewhereLit(true), before = View().trsBuildingRoot->WorldPosition();
  DragAt(beside, beside + Vec2{20, 0});
  EXPECT_GT(View().trsBuildingRoot->WorldPosition().x - before.x, 10);
}

TEST_F(LetGoTest, IsLedAgainAfterTheClockWasSetBack) {
  BeLedBy({60010, 60057});
  BeLetGo();
  Wait(65);
  // The end of the quiet time was reckoned on the old clock and now lies an hour ahead. Seventy
  // seconds must do all the same.
  GoOn(-3600);
  Wait(70);
  EXPECT_NE(Me().curGuideMID, 0);
}

TEST_F(LetGoTest, BuildsWhatHeLikes) {
  BeLetGoInTheShop();
  PickAnotherBuilding();
  Wait(5);
  SavePicture("let_go_builds");
  EXPECT_FALSE(IsCovered());
  EXPECT_EQ(Me().curGuideMID, 0);
}

// Playing with the icon is no try to do what is asked.
TEST_F(LetGoTest, IsFreeAlthoughHeTapsANeighboursIcon) {
  BeLedBy({60057}, PlantBeforeThePortal);
  BeLetGo();
  FarmWorldView::CreateAllHeadIcon();
  for (int times = 0; times < 4; ++times) {
    Wait(20);
    PopMenu::Hide(false);
    // The icon may be missing after an earlier tap, so it is looked up in each round.
    Node* icon = View().trsBuildingUp->Find("980");
    if (icon) TapAt(icon->WorldRect().Centre() + Vec2{0, 20});
  }
  EXPECT_EQ(Me().curGuideMID, 0);
}

// He waits for the hand, and doesn't know what keeps it away.
TEST_F(LetGoTest, IsLedAgainAlthoughABuildingIsInTheAir) {
  BeLedBy({60037});
  ASSERT_TRUE(ObeyUntil([&] { return TryFind("PopMenu") && SeesRing(); }, 30));
  Wait(1);
  Mask()->SetBlocksRaycasts(false);
  for (int times = 0; times < 3; ++times) {  // slides off the button
    Rect button = Mask()->hole->WorldRect();
    // Starts 5 units inside the button's edge and ends 15 outside, so the press is never completed
    // as a click.
    Vec2 edge{button.x + button.w / 2, button.y + 5};
    DragAt(edge, edge - Vec2{0, 20});
  }
  Wait(170);
  SavePicture("let_go_in_the_air");
  EXPECT_EQ(Me().curGuideMID, 60037);
  EXPECT_FALSE(PopMenu::instance);
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60037); }, 60));
}

TEST_F(LetGoTest, IsLedAgainAfterHeMovedABuilding) {
  BeLedBy({60010});
  BeLetGo();
  TapBuilding(3001);
  Wait(1);
  Vec2 at = Building(3001)->Get教学点击块()->WorldRect().Centre(),
       before = Building(3001)->buildingInfo->GetGPos();
  DragAt(at, at + Vec2{60, 30});
  EXPECT_FALSE(Effect_BuildingMove::GetMover()->IsWhereItWas()) << "the finger moved the island";
  // The moved building keeps its menu for 50 seconds. After 150 the lesson is back and the menu
  // closed, but the building stays at its new place.
  Wait(50);
  EXPECT_TRUE(PopMenu::instance);
  Wait(100);
  EXPECT_EQ(Me().curGuideMID, 60010);
  EXPECT_FALSE(PopMenu::instance);
  SavePicture("let_go_moved");
  EXPECT_FALSE(Building(3001)->buildingInfo->GetGPos() == before);
}

TEST_F(LetGoTest, IsLedAgainAlthoughAMenuStandsThere) {
  BeLedBy({60010});
  BeLetGo();
  // Long enough for the lesson to be due. The menu opened now still gets nine seconds before the
  // lesson closes it.
  Wait(100);
  TapBuilding(3001);
  ASSERT_TRUE(PopMenu::instance);
  Wait(9);
  EXPECT_TRUE(PopMenu::instance);
  Wait(20);
  EXPECT_EQ(Me().curGuideMID, 60010);
  EXPECT_FALSE(PopMenu::instance);
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60010); }, 15));
}

TEST_F(LetGoTest, KeepsInHisHandWhatHeBuilds) {
  BeLetGoInTheShop();
  PickAnotherBuilding();
  Wait(1.5f);
  Vec2 at = PopMenu::instance->activatedBuilding->Get<BuildingLogic>()->Get教学点击块()->WorldRect().Centre();
  DragAt(at, at + Vec2{-60, 30});
  Wait(0.5f);
  EXPECT_TRUE(PopMenu::instance);
}

TEST_F(LetGoTest, MovesABuildingByOneCellWithinTheRing) {
  BeLedBy({60006}, [](server::BonDocument player) {
    kit::GrowTo8(player);
    player["mybuildings"].AsBonDocument().Set("980", Building(980, 5001, "16,22"));
  });
  BeLetGo();
  BuildingLogic* rose = View().getBuildingItembyMybid(980);
  Vec2 at = rose->Get教学点击块()->WorldRect().Centre();
  TapAt(at);
  Wait(1);
  ASSERT_TRUE(PopMenu::isPopmenuCatchMe(&rose->Owner()));
  // Taken again, because the first tap may have moved the island and with it the rose.
  at = rose->Get教学点击块()->WorldRect().Centre() - Vec2{2, 1};
  DragAt(at, at + Vec2{0, -28});
  EXPECT_FALSE(Effect_BuildingMove::GetMover() && Effect_BuildingMove::GetMover()->IsWhereItWas());
  EXPECT_TRUE(PopMenu::isPopmenuCatchMe(&rose->Owner()));
}

TEST_F(LetGoTest, IsLedByTheSameLessonAfterTheClockWasSetBack) {
  BeLedBy({60010});
  BeLetGo();
  Wait(65);
  GoOn(-3600);
  Wait(70);
  EXPECT_EQ(Me().curGuideMID, 60010);
}

}  // namespace
