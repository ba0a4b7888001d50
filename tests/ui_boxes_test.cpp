/*
 * Plays the boxes, tooltips, windows and steppers of the game like a player would, with taps and
 * waits. A test opens a panel by its own call or a small layout by OpenText, lets time pass with
 * Wait or Frames so that fades and tweens run, and then checks what is visible, where it stands
 * and which callbacks came. Panels hang below one shared UI root, so the number of its children
 * tells whether something was left open or opened twice. Many waits end shortly after a transition
 * or in the middle of one, so a changed duration in the UI can upset them.
 */
#include <filesystem>

#include "core/lng.h"
#include "core/root/static_root.h"
#include "core/save/save_data.h"
#include "core/updater.h"
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/walk.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "tests/kit/kit.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/boxes/pop_button_group.h"
#include "ui/boxes/tooltip.h"
#include "ui/effects/tweens.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/num_up_down.h"

using namespace game;

namespace {
class BoxTest : public kit::ScreenTest {};
// Counts direct children of the UI root, so a panel that is still fading out counts until it is
// really removed.
int Panels() {
  return StaticRoot::Instance()->gameUIRoot()->ChildCount();
}
}  // namespace

TEST_F(BoxTest, MessageBoxAnswersOnceHoweverOftenItIsTapped) {
  int yes = 0;
  MessageBox::Show("升星", "花费 1200 魔晶？", [&] { ++yes; }, {}, "升星", nullptr);
  Wait(0.3f);
  SavePicture("message_box");
  EXPECT_FALSE(Sees("b_ok"));
  EXPECT_EQ(TextOf("b_y"), "升星");
  // The second tap falls while the box is already closing and must not call the handler again.
  DoubleTap("b_y");
  Wait(0.4f);
  EXPECT_EQ(yes, 1);
  EXPECT_EQ(Panels(), 0);
}

TEST_F(BoxTest, LongMessagesGrowTheBox) {
  std::string text;
  for (int i = 0; i < 9; ++i) text += "岛上的小伙伴们正在等你回来，一起种田。";
  Node* box = MessageBox::Show("很长的一个标题也要放得下", text, {});
  Wait(0.3f);
  SavePicture("message_box_long");
  Rect window = box->FindDeep("window")->WorldRect();
  // Nine copies of the sentence need more than 320 of height, but the window still has to stay
  // under 700.
  EXPECT_GT(window.h, 320);
  EXPECT_LT(window.h, 700);
}

TEST_F(BoxTest, AFailedSaveIsToldOnce) {
  // The flag is static and outlives a test, so it is reset here; otherwise an earlier failure
  // could have used up the one message.
  SaveData::isUnsavedTold = false;
  std::string inTheWay = SaveData::savepath().str() + "/blocked.sav";
  // A directory takes the place of the save file, so writing it fails. The child x keeps it from
  // being empty, so a plain delete can't clear the way.
  std::filesystem::create_directories(inTheWay + "/x");
  // One expected error for each of the three SaveObj calls below, the last of which comes after
  // the box was closed.
  for (int i = 0; i < 3; ++i) ExpectError("can't write");
  EXPECT_FALSE(SaveData::SaveObj("blocked", String("a")));
  EXPECT_FALSE(SaveData::SaveObj("blocked", String("b")));
  Wait(0.4f);
  EXPECT_EQ(Panels(), 1);
  EXPECT_EQ(TextOf("MessageBox/window/msg"), Lng::GetText("UI.无法保存").str());
  SavePicture("unsaved");
  Tap("b_ok");
  Wait(0.4f);
  EXPECT_FALSE(SaveData::SaveObj("blocked", String("c")));
  Wait(0.4f);
  EXPECT_EQ(Panels(), 0);
  std::filesystem::remove_all(inTheWay);
}

TEST_F(BoxTest, OnlyOneNoticeStays) {
  int done = 0;
  InfoBox::Show("一", 1.2f, InfoBox::BgColor::黑, InfoBox::Icon::金钱, InfoBox::Sound::无, [&] { ++done; });
  Wait(0.5f);
  SavePicture("info_box");
  InfoBox::Notice("二");
  // The first box had 1.2 seconds and only 0.5 are over: being replaced calls its callback at
  // once, and the check at the end shows that it isn't called a second time.
  EXPECT_EQ(done, 1);
  Wait(0.4f);
  EXPECT_EQ(Panels(), 1);
  Wait(1.6f);
  EXPECT_EQ(Panels(), 0);
  EXPECT_EQ(done, 1);
  std::string order;
  Action_ShowInfos::Run({"甲", "乙"}, [&] { order += "end"; }, false);
  // Two infos take more than a second each, and the callback comes once, after the second.
  Wait(2.6f);
  EXPECT_EQ(order, "end");
}

TEST_F(BoxTest, AnInterruptedSeriesWaitsForTheOtherNotice) {
  bool isOver = false;
  Action_ShowInfos::Run({"甲", "乙"}, [&] { isOver = true; }, false);
  Wait(0.5f);
  InfoBox::Notice("插话");
  Wait(0.5f);
  EXPECT_EQ(Panels(), 1) << "nothing lies on the notice";
  EXPECT_EQ(TextOf("InfoBox"), "插话");
  // The notice came at 0.5 s and delays the series: 乙 is seen at 2.2 s and the end comes by 3.4 s,
  // while an undisturbed series is over within 2.6 s.
  Wait(1.2f);
  EXPECT_EQ(TextOf("InfoBox"), "乙");
  EXPECT_FALSE(isOver);
  Wait(1.2f);
  EXPECT_TRUE(isOver);
}

TEST_F(BoxTest, ANoticeLiesAboveTheQuestionThatWaits) {
  MessageBox::Show("离开", "真的要离开吗？", {}, {});
  Wait(0.3f);
  InfoBox::Notice("它孵出来了");
  Wait(0.4f);
  // GraphicAt gives what a tap in the middle would meet, so this checks the drawing order and not
  // just that both panels exist.
  EXPECT_TRUE(GraphicAt({0, 0})->Owner().GetAbove<InfoBox>());
}

TEST_F(BoxTest, APlayersMenuPointsAtThePlayer) {
  OpenText("face: Image size=60,60 at=-300,100");
  auto* menu = PopButtonGroup::Show(
      true, Find("face"), {New<PopButtonGroupItem>("私信", [] {}), New<PopButtonGroupItem>("拜访", [] {})});
  Wait(0.4f);
  SavePicture("pop_button_group");
  ASSERT_TRUE(menu->左->IsActive());
  EXPECT_TRUE(menu->左->Get<Image>()->picture);
  // The arrow has the height of the face, whose centre lies at y=100.
  EXPECT_NEAR(menu->左->WorldPosition().y, 100, 1);
}

TEST_F(BoxTest, AMenuBesideAWideRowStaysOnTheScreen) {
  OpenText("row: Image size=1200,60");
  auto* menu = PopButtonGroup::Show(true, Find("row"), {New<PopButtonGroupItem>("私信", [] {})});
  Wait(0.4f);
  // The origin is the middle of the screen, so its right edge lies at half the width. The row
  // reaches from -600 to 600 and leaves no room beside it.
  EXPECT_LE(menu->显示区->WorldRect().Right(), Stage::ScreenSize().x / 2);
}

// The menu of a row as wide as the screen lies over it.
TEST_F(BoxTest, WhoTapsARowTwiceChoosesNothing) {
  OpenText("row: Image size=1200,60 touchable=on");
  int chosen = 0;
  // Within the row, which ends at 600, and also where the menu puts its button, as the last tap
  // shows.
  Vec2 at{540, 0};
  TapAt(at);
  PopButtonGroup::Show(true, Find("row"), {New<PopButtonGroupItem>("禁言", [&] { ++chosen; })});
  Wait(0.3f);
  TapAt(at);
  // A menu ignores taps for a short time after it opens: the one at 0.3 s is lost, the one at 0.6
  // s counts.
  EXPECT_EQ(chosen, 0);
  Wait(0.3f);
  TapAt(at);
  EXPECT_EQ(chosen, 1);
}

TEST_F(BoxTest, APathLeapsOverItsGaps) {
  OpenText(
      "path: BezierCreater at=100,0\n"
      "  Points:\n"
      "    a: PointPart points=0,0|10,0\n"
      "    b: PointPart points=50,0|50,30\n");
  Frames(2);
  auto* path = Get<BezierCreater>("path");
  // The rate runs over the drawn length only: 10 for a and 30 for b, without the gap of 40 between
  // them. So 0.125 of 40 is 5 along a, and 0.5 is 20, which is all of a and 10 of b. The path's
  // own x of 100 is added.
  EXPECT_EQ(path->GetPointAtRate(0.125f), Vec2(105, 0));
  EXPECT_EQ(path->GetPointAtRate(0.5f), Vec2(150, 10));
  EXPECT_EQ(path->GetPointAtRate(1), Vec2(150, 30));
}

TEST_F(BoxTest, WhatIsLiftedStaysAboveItsNewPlace) {
  OpenText("low: Canvas Canvas.order=5\n  card: CanvasOrderAdd orderAdd=1000\n");
  OpenText("high: Canvas Canvas.order=50\n");
  Frames(2);
  auto* card = Get<Canvas>("card");
  // The order is that of the canvas above plus orderAdd, 5 + 1000, and it is worked out again
  // after a change of parent: 50 + 1000.
  EXPECT_EQ(card->order, 1005);
  card->Owner().SetParent(Find("high"));
  Frames(2);
  EXPECT_EQ(card->order, 1050);
}

TEST_F(BoxTest, TooltipStaysOnTheScreenAndPointsAtItsAnchor) {
  auto* tip = Tooltip::Show("每分钟产出 120 金币", {-600, 350}, Tooltip::PosStyle::Left, 300, 1);
  Rect bubble = tip->bubble->WorldRect();
  // The anchor is close to the upper left corner, so the bubble has to move inwards, while its
  // arrow keeps the height of the anchor.
  EXPECT_GT(bubble.x, -600);
  EXPECT_LE(bubble.Top(), 360);
  EXPECT_TRUE(tip->l->IsActive());
  EXPECT_NEAR(tip->l->WorldPosition().y, 350, 0.5f);
  Wait(1.5f);
  EXPECT_EQ(Panels(), 0);
}

TEST_F(BoxTest, TransitionsEndWhereTheyShould) {
  using Kind = UIManager::PopHideViewType;
  // The kinds are cast from 0 to 9; one with a higher number would not be covered here.
  for (int kind = 0; kind < 10; ++kind) {
    Node* panel = UIManager::AddUI("UI/FullWindow/FullWindowClose", Kind(kind), 0.2f);
    Vec2 home = Load<Template>("UI/FullWindow/FullWindowClose.prefab")->Root()->Position();
    Wait(0.7f);
    EXPECT_NEAR((panel->Position() - home).Length(), 0, 0.01f) << kind;
    EXPECT_EQ(panel->Scale(), (Vec2{1, 1})) << kind;
    Ptr<Node> handle = panel;
    int removed = 0;
    // The callback has to run while the panel still exists: a living handle adds 1, a dead one
    // 100. After the wait the sum must be 1 and the handle empty.
    UIManager::RemoveUI(panel, Kind(kind), 0.2f, [&] { removed += handle ? 1 : 100; });
    Wait(0.6f);
    EXPECT_EQ(removed, 1) << kind;
    EXPECT_TRUE(handle.IsNone()) << kind;
  }
  EXPECT_EQ(Panels(), 0);
}

TEST_F(BoxTest, ImpatientHandsLeaveAViewWhereItBelongs) {
  using Kind = UIManager::PopHideViewType;
  for (Kind kind : {Kind::Alpha变换, Kind::上下浮动, Kind::缩放变换小变大, Kind::右平移}) {
    Node* view = UIManager::AddUI("UI/FullWindow/FullWindowClose", kind, 0.2f);
    Wait(0.7f);
    // Taken after the first transition has settled, as the place that later ones must come back
    // to.
    Vec2 home = view->Position();
    int hidden = 0;
    // Hiding and showing follow each other after 0.1 s. A transition that took its start from a
    // half-moved view would shift, shrink or fade it a little more each round. Each hide still has
    // to report its end.
    for (int i = 0; i < 3; ++i) {
      UIManager::HideView(view, kind, [&] { ++hidden; });
      Wait(0.1f);
      UIManager::PopView(view, kind);
      Wait(0.1f);
    }
    Wait(0.7f);
    EXPECT_TRUE(view->IsActive()) << int(kind);
    EXPECT_EQ(hidden, 3) << int(kind);
    EXPECT_NEAR((view->Position() - home).Length(), 0, 0.01f) << int(kind);
    EXPECT_EQ(view->Scale(), (Vec2{1, 1})) << int(kind);
    EXPECT_EQ(view->Get<CanvasGroup>()->alpha, 1) << int(kind);
    UIManager::RemoveUI(view);
  }
}

TEST_F(BoxTest, FullWindowsHideWhatIsBelowAndBringItBack) {
  Node* below = UIManager::AddUI("UI/Gallery/GalleryWindow");
  Node* off = UIManager::AddUI("UI/Gallery/GalleryWindow");
  // Inactive before any window opens. Closing the windows must restore what they hid and leave
  // this one off.
  off->SetActive(false);
  auto* windows = FullWindowManager::Instence();
  Ptr<Node> first = windows->Create("UI/Gallery/GalleryWindow", true, {}, true);
  // The window stays off at first and appears during the transition, when what lies below is
  // hidden.
  EXPECT_FALSE(first->IsActive());
  Wait(0.6f);
  EXPECT_TRUE(first->IsActive());
  EXPECT_FALSE(below->IsActive());
  SavePicture("full_window");
  windows->Create("UI/Gallery/GalleryWindow", true, {}, false);
  Wait(0.6f);
  EXPECT_FALSE(first->IsActive());
  Ptr<Tooltip> tip = Tooltip::Show("还有 3 次", {}, Tooltip::PosStyle::Top, 300, 5);
  windows->Back();
  Wait(0.1f);
  // Falls into the closing that the first Back began and must not close the window underneath as
  // well.
  windows->Back();  // an answer wants it closed, too
  Wait(0.6f);
  EXPECT_TRUE(first->IsActive());
  EXPECT_FALSE(tip) << "it told about the window";
  windows->Close();
  Wait(0.6f);
  EXPECT_TRUE(first.IsNone());
  EXPECT_TRUE(below->IsActive());
  EXPECT_FALSE(off->IsActive());
  EXPECT_EQ(windows->Count(), 0);
  windows->Back();  // nothing to close
}

// A player who waits for an answer can't send a second request from a window that opens meanwhile.
TEST_F(BoxTest, WhoWaitsTapsNothingInANewWindow) {
  constexpr const char* kWindow = "UI/Gallery/GalleryWindow";
  auto* windows = FullWindowManager::Instence();
  // Tells whether the topmost graphic in the middle of the screen, the one a tap would meet,
  // belongs to the panel.
  auto isMet = [](Node* panel) { return GraphicsAt({})[0]->Owner().IsBelow(panel); };
  // The first pair names its type, since the braced ones give the compiler nothing to deduce it
  // from.
  for (auto [cover, isFetched] : {std::pair("UI/WaittingUI/WaittingUI", false),
                                  {"UI/WaittingUI/WaittingUI", true},
                                  {"UI/WaittingUI/NewDay", true}}) {
    Ptr<Node> window, waiting = UIManager::AddUI(cover);
    if (isFetched)
      windows->CreateAsync(kWindow, [&](Node* fetched) { window = fetched; });
    else
      window = windows->Create(kWindow, true, {}, false);
    int open = 0;
    for (int i = 0; i < 30; ++i) {
      Frames();
      Node* fade = TryFind("CameraFadeUI");
      // Counts frames in which neither the waiting panel nor the camera fade is on top; even a
      // single one would let a tap through to the window.
      open += !isMet(waiting.Get()) && !(fade && isMet(fade));
    }
    EXPECT_EQ(open, 0) << "frames without a cover";
    SavePicture("full_window_waits");
    UIManager::RemoveUI(waiting.Get());
    Frames(2);
    EXPECT_TRUE(isMet(window.Get())) << "it is the player's now";
    windows->Back();
    Wait(0.6f);
    EXPECT_EQ(Panels(), 0);
  }
}

TEST_F(BoxTest, AWindowClosedWhileItIsFetchedStaysClosed) {
  auto* windows = FullWindowManager::Instence();
  int before = windows->Count();
  windows->CreateAsync("UI/Gallery/GalleryWindow", [](Node*) { ADD_FAILURE() << "nobody waits for it"; });
  // The window counts as soon as it is asked for, before it has been fetched, so it can be closed
  // in between. Its callback must then never come.
  WaitUntil([&] { return windows->Count() > before; });
  windows->CloseImmediately();
  Wait(0.6f);
  EXPECT_EQ(Panels(), 0);
}

TEST_F(BoxTest, StepperRunsFasterAndFaster) {
  OpenText(
      "root: size=400,100\n"
      "  步进: NumUpDownUI size=300,60 _max=500\n"
      "    text: Text\n"
      "    加: Image Button size=60,60 touchable=on onDown=OnUpDown onUp=OnUpDownUp\n");
  auto* stepper = Get<NumUpDownUI>("步进");
  Hold("加", 1.25f);
  // The steps come slowly at first: 1.25 s give 10 to 14, and 9 more seconds reach exactly 100,
  // below the _max of 500. Between the two holds the value must rest.
  EXPECT_GE(stepper->value, 10);
  EXPECT_LE(stepper->value, 14);
  int after = stepper->value;
  Wait(1);
  EXPECT_EQ(stepper->value, after);
  Hold("加", 9);
  EXPECT_EQ(stepper->value, 100);
  stepper->value = 0;
  Vec2 thumb = Find("加")->WorldRect().Centre();
  // The finger stays down while the box opens. Stepping has to stop by itself then, as no release
  // arrives before the end.
  Down(thumb);
  Wait(0.7f);
  MessageBox::Show("?", Concat(stepper->value), {}, {});
  int asked = stepper->value;
  Wait(1);
  EXPECT_EQ(stepper->value, asked) << "that is what was asked about";
  Up(thumb);
}
