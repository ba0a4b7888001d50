// Lists and pages with data that changes while the player holds, throws and taps them.
#include "core/root/static_root.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/template/template.h"
#include "tests/kit/kit.h"
#include "ui/lists/custom_area_view.h"
#include "ui/lists/grid_page_view.h"
#include "ui/lists/grid_page_view_iii.h"
#include "ui/lists/list_dialog.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/lists/list_view.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/dragable.h"

using namespace game;

namespace {

// What a row shows. SetDirty asks for it to be bound again although it is still the same object; a
// height of 0 leaves the row the size of its layout.
class Thing : public ListViewItemDataDirtyable {
  TYPE(Thing, ListViewItemDataDirtyable)
  Thing() = default;
  explicit Thing(int number, float height = 0) : number(number), height(height) {}
  int number = 0;
  float height = 0;  // of its row, where rows have their own
};
REGISTER(Thing, "test.Thing")

int bound, tapped;

// The row under test. It leaves its traces in two globals: bound counts the calls of Refresh, and
// tapped keeps the number of the thing that was tapped last.
class ThingRow : public ListRow<Thing> {
  TYPE(ThingRow, ListViewItem)
  FIELD(label, Ptr<Text>);
  // Named by onClick=Tapped in the layouts. It reads data when the click arrives, so tapped tells
  // what the row holds on release and not on press.
  ACTION(Tapped) { tapped = data->number; }
  void Refresh() override {
    ++bound;
    label->SetText(std::to_string(data->number));
    // Only rows with a height of their own change size, and they do so while being bound, so a
    // list learns the height no earlier than that.
    if (data->height > 0) Owner().SetSize({Owner().Size().x, data->height});
  }
};
REGISTER(ThingRow, "test.ThingRow")

List<Ref<Thing>> Things(int count) {
  // The tests go on changing the returned list after SetDataSource, and the view has to notice.
  // Each number equals the index at first, so the texts on screen can be read as indices.
  auto things = List<Ref<Thing>>::NewEmpty();
  for (int i = 0; i < count; ++i) things.Add(New<Thing>(i));
  return things;
}

class ListTest : public kit::ScreenTest {
 protected:
  // Starts at -1, as 0 is the number of a real thing and would look like a tap on the first row.
  ListTest() { bound = tapped = -1; }
  // What the player can read, from the top left on.
  std::string Seen(std::string_view list) {
    std::string seen;
    Rect view = Find(list)->WorldRect();
    for (auto* text : Find(list)->GetAllBelow<Text>()) {
      // Texts count, not rows: a row is left out once its label is outside the view, even if its
      // edge still shows. More than 1 unit must overlap, so that a text just touching the border
      // doesn't count.
      Rect part = text->Owner().WorldRect().Intersect(view);
      if (part.w > 1 && part.h > 1) seen += text->GetText().str() + " ";
    }
    return seen;
  }
};

// Five rows of 100 are in view.
constexpr const char* kColumn =
    "root: size=600,600\n"
    "  list: VerticalList size=300,500 spacing=0 padding=0 itemSeed=../row\n"
    "  row: ThingRow active=off size=300,100\n"
    "    content: Image Button anchor=fill onClick=Tapped\n"
    "      label: Text size=80,40\n";

}  // namespace

TEST_F(ListTest, AnEmptyListSaysSo) {
  OpenText(std::string(kColumn) + "  hint: EmptyList list=../list icon=UI/Icon/bag.png text=nothing\n");
  Frames(2);
  // A list without a data source is not yet an empty one, so the hint appears only after
  // SetDataSource.
  EXPECT_FALSE(Sees("hint/字")) << "it still waits for its things";
  auto things = Things(0);
  Get<ListView>("list")->SetDataSource(things);
  Frames(2);
  EXPECT_TRUE(Sees("hint/字"));
  // Goes into the same list object, without another SetDataSource; the hint has to notice it by
  // itself.
  things.Add(New<Thing>(7));
  Frames(2);
  EXPECT_FALSE(Sees("hint/字"));
}

TEST_F(ListTest, RowsFollowTheirData) {
  OpenText(kColumn);
  auto* list = Get<ListView>("list");
  auto things = Things(1000);
  // Counted from here instead of -1. Seven frames later it may be 6 at most, though there are 1000
  // things.
  bound = 0;
  list->SetDataSource(things);
  Frames(2);
  EXPECT_EQ(Seen("list"), "0 1 2 3 4 ");
  EXPECT_LE(Find("list/content")->ChildCount(), 7) << "rows out of view are not made";
  Frames(5);
  EXPECT_LE(bound, 6) << "what has not changed is not bound again";

  // Three kinds of change within one frame: a dirty thing, a replaced one and a removed one.
  // Without the 0 the rows are 77, 88, 3, 4 and 5.
  things[1]->number = 77;
  things[1]->SetDirty(true);
  things[2] = New<Thing>(88);
  things.RemoveAt(0);
  Frames(1);
  EXPECT_EQ(Seen("list"), "77 88 3 4 5 ");
  // Resizes the underlying container directly, so the view can't rely on being told by Add or
  // RemoveAt.
  things.Data().resize(2);
  Frames(2);
  EXPECT_EQ(Seen("list"), "77 88 ");
  things.Clear();
  Frames(2);
  EXPECT_EQ(Find("list/content")->ChildCount(), 0);
  things.Add(New<Thing>(5));
  Frames(1);
  EXPECT_EQ(Seen("list"), "5 ");
  list->SetDataSource(nullptr);
  Frames(2);
  EXPECT_EQ(Seen("list"), "");
}

TEST_F(ListTest, AListScrollsToAnObjectAndNeverStaysBeyondItsEnd) {
  OpenText(kColumn);
  auto* list = Get<ListView>("list");
  auto things = Things(20);
  list->SetDataSource(things);
  list->ShowData(things[10].Get());
  Wait(0.7f);
  // The row is brought to the middle: its centre lies at 10 * 100 + 50 = 1050, less half the view
  // of 500, which gives 800.
  EXPECT_NEAR(Find("list/content")->Position().y, 800, 0.5f);
  list->ShowData(things[19].Get());
  Wait(0.7f);
  // The centre of row 19 would ask for 1950 - 250 = 1700, but 20 rows end at 2000, so 2000 - 500 =
  // 1500 is the limit.
  EXPECT_NEAR(Find("list/content")->Position().y, 1500, 0.5f);
  things.Data().resize(7);
  Wait(1);
  // Seven rows are 700 high and leave 200 to scroll, so a list that stood at 1500 must come back
  // until row 2 is the first.
  EXPECT_EQ(Seen("list"), "2 3 4 5 6 ") << "the rest of the rows was taken away";
}

TEST_F(ListTest, ARowIsTappedOrScrolledNeverBoth) {
  OpenText(kColumn);
  Get<ListView>("list")->SetDataSource(Things(30));
  Frames(1);
  // The list reaches from 250 down to -250, so y=-100 is 350 below its top, in row 3.
  TapAt({0, -100});
  EXPECT_EQ(tapped, 3);
  tapped = -1;
  // The finger travels 210, which makes it a scroll, and the row where it began must not be
  // clicked.
  DragAt({0, -100}, {0, 110});
  EXPECT_EQ(tapped, -1);
  Wait(3);
  TapAt({0, -300});  // a row that lies below the list's edge
  EXPECT_EQ(tapped, -1);
}

TEST_F(ListTest, AListMayLoseItsRowsUnderTheFinger) {
  OpenText(kColumn);
  auto* list = Get<ListView>("list");
  auto things = Things(30);
  list->SetDataSource(things);
  Frames(1);
  Down({0, 0});
  // Takes the pressed row away while the finger is down; the release must neither click nor touch
  // a row that is gone.
  things.Clear();
  Frames(2);
  Up({0, 0});
  EXPECT_EQ(tapped, -1);
  list->SetDataSource(Things(30));
  Frames(1);
  Down({0, 0});
  Move({0, 40});
  // Hiding the list ends the drag. The later moves and the release belong to no drag any more, and
  // the list has to settle at its start.
  Find("list")->SetActive(false);
  Move({0, 80});
  Find("list")->SetActive(true);
  Up({0, 80});
  Wait(1);
  EXPECT_EQ(Seen("list"), "0 1 2 3 4 ");
}

TEST_F(ListTest, APressCountsForWhatItsRowShowedThen) {
  OpenText(kColumn);
  auto* list = Get<ListView>("list");
  List<Ref<Thing>> things;
  struct Case {
    // What happens between press and release, and the number that the release should deliver; -1
    // means that the press is dropped.
    const char* meanwhile;
    std::function<void()> happens;
    int tapped;
  };
  // The finger is on row 2. The press is lost when that row comes to show another thing, as after
  // RemoveAt(0), which puts 3 there. It survives when thing 2 stays in its place or a new object
  // with the same number takes it. A new number together with SetDirty drops the press, while the
  // same change with a plain Refresh keeps it and delivers 7. The lambdas hold things by reference
  // and so work on the list made for their round.
  const Case cases[] = {
      {"a row before it goes", [&] { things.RemoveAt(0); }, -1},
      {"one comes before it", [&] { things.Insert(0, New<Thing>(9)); }, -1},
      {"its own thing becomes another one", [&] { things[2]->number = 7, things[2]->SetDirty(true); }, -1},
      {"a screen asks for the row of another thing",
       [&] { things.RemoveAt(2), list->GetItemByData(things[2].Get()); }, -1},
      {"rows around it change", [&] { things[1] = New<Thing>(8), things.RemoveAt(3); }, 2},
      {"all is fetched again", [&] { things = Things(30), list->SetDataSource(things); }, 2},
      {"its count grows", [&] { things[2]->number = 7, list->Refresh(); }, 7},
      {"it is written again", [&] { things[2]->SetDirty(true), list->Refresh(); }, 2},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.meanwhile);
    things = Things(30);
    list->SetDataSource(things);
    tapped = -1;
    // Rows must show the fresh list before the press, or the press would count for a thing of the
    // round before.
    Frames(2);
    Down({0, 0});
    Wait(0.2f);
    each.happens();
    Wait(0.2f);
    // A pressed button darkens its picture, so a red part below 0.9 on the row under the finger
    // means that it is still held.
    bool isDark = Find("list/content")->Child(2)->FindDeep("content")->Get<Image>()->tint.r < 0.9f;
    EXPECT_EQ(isDark, each.tapped >= 0) << "it looks pressed while it is";
    Up({0, 0});
    EXPECT_EQ(tapped, each.tapped);
  }
  things = Things(30);
  list->SetDataSource(things);
  Frames(1);
  Down({0, 0});
  // Row 2 shows another thing now and the press is lost, but the drag is separate from it: 100 of
  // finger travel must still move the content.
  things.RemoveAt(0);
  Frames(1);
  for (float y = 0; y <= 100; y += 20) Move({0, y});
  EXPECT_GT(Find("list/content")->Position().y, 50) << "the finger still moves the list";
  Up({0, 100});
}

// 5 columns and 3 rows of 100 fit on a page of 600 by 400.
constexpr const char* kPages =
    "root: size=800,600\n"
    "  pages: Image ScrollView Mask GridPageView size=600,400 touchable=on vertical=off scrollRect=. "
    "pageSeed=../page itemSeed=../cell pageInfo=../info\n"
    "    content: HorizontalGroup anchor=0,0,0,1 pivot=0,0.5\n"
    "  page: GridGroup active=off size=100,100 spacing=10,10\n"
    "  cell: ThingRow active=off size=100,100\n"
    "    content: Image Button anchor=fill onClick=Tapped\n"
    "      label: Text size=80,40\n"
    "  info: Text at=0,-250 size=80,40\n"
    "  next: Image Button Button_NextPage at=200,-250 size=60,60 onClick=Clicked gridPageView=../pages\n"
    "  before: Image Button Button_PrePage at=-200,-250 size=60,60 onClick=Clicked gridPageView=../pages\n";

TEST_F(ListTest, PagesTurnByButtonsDragsAndFlicks) {
  OpenText(kPages);
  auto* pages = Get<GridPageView>("pages");
  auto things = Things(31);
  pages->SetDataSource(things);
  Frames(2);
  EXPECT_EQ(TextOf("info"), "1/3");
  EXPECT_EQ(Seen("pages"), "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 ");
  Vec2 cell = pages->GetItem(21)->Owner().Position();
  EXPECT_EQ(cell, (Vec2{134, -150}));
  // Two quick taps are two turns, from page 1 to 3. None is lost while the first turn is still
  // running.
  DoubleTap("next");
  Wait(0.7f);
  EXPECT_EQ(TextOf("info"), "3/3");
  EXPECT_EQ(Seen("pages"), "30 ");
  // Taps beyond the end are not saved up: one step back leads from 3 to 2 at once.
  DoubleTap("next");  // there is no fourth one
  Tap("before");
  Wait(0.7f);
  EXPECT_EQ(TextOf("info"), "2/3");

  // Each drag starts on the page where the one before ended. The rest is the time the finger
  // stands still before it lifts: after 0.5 s only the distance counts, with 0 the speed does. So
  // 100 of 600 comes back after a rest and 440 turns the page, while a flick needs just 120.
  struct {
    const char* what;
    Vec2 way;
    float rest;
    const char* page;
  } drags[] = {{"a short drag comes back", {-100, 0}, 0.5f, "2/3"},
               {"more than half a page turns it", {-440, 0}, 0.5f, "3/3"},
               {"a flick turns it", {120, 0}, 0, "2/3"},
               {"a flick beyond the first page", {200, 0}, 0, "1/3"},
               {"", {200, 0}, 0, "1/3"}};
  for (auto& [what, way, rest, page] : drags) {
    // Starts half the way before the middle, so that the whole drag stays within the view of 600.
    Vec2 from = way * -0.5f;
    Down(from);
    for (int i = 1; i <= 4; ++i) Move(from + way * (float(i) / 4));
    Wait(rest);
    Up(from + way);
    Wait(0.7f);
    EXPECT_EQ(TextOf("info"), page) << what;
  }
  // The list must still take taps after so many drags; 0 can only come from the first cell, as
  // tapped starts at -1.
  TapAt({-232 + 18, 125 - 25});
  EXPECT_EQ(tapped, 0);
}

TEST_F(ListTest, TheWheelTurnsWholePages) {
  OpenText(kPages);
  Get<GridPageView>("pages")->SetDataSource(Things(31));
  Frames(1);
  // Waits for the turn to end and gives the page number with the first three characters of the
  // cells, such as "15 " for page 2.
  auto turn = [&](float notches) {
    TurnWheel(notches);
    Wait(0.7f);
    return TextOf("info") + " " + Seen("pages").substr(0, 3);
  };
  EXPECT_EQ(turn(-1), "2/3 15 ");
  // Half a notch turns nothing, but it is remembered, and the second half completes it.
  EXPECT_EQ(turn(-0.5f), "2/3 15 ") << "a touch pad's first half";
  EXPECT_EQ(turn(-0.5f), "3/3 30 ");
  EXPECT_EQ(turn(-1), "3/3 30 ");
  // The wheel turns right after a drag, without waiting for it to settle. Far more notches than
  // there are pages must end cleanly on the first.
  DragAt({-50, 0}, {50, 0});
  for (int i = 0; i < 12; ++i) TurnWheel(1);
  EXPECT_EQ(turn(1), "1/3 0 1");
}

TEST_F(ListTest, AListInFreeMovementKeepsToItsEndsUnderTheWheel) {
  OpenText(kColumn);
  auto* list = Get<ListView>("list");
  auto things = Things(20);
  list->SetDataSource(things);
  // The second argument leaves the list in free movement, in which the scroll rect itself sets no
  // bounds. The wheel then has to stop at both ends on its own: 100 notches go far beyond 20 rows.
  list->ShowData(things[10].Get(), true);
  Wait(0.7f);
  EXPECT_EQ(list->scrollRect->movement, Movement::Free);
  TurnWheel(-100);
  EXPECT_EQ(Seen("list"), "15 16 17 18 19 ");
  TurnWheel(100);
  EXPECT_EQ(Seen("list"), "0 1 2 3 4 ");
}

TEST_F(ListTest, GoingToAPageAtOnceStopsATurnUnderWay) {
  OpenText(kPages);
  auto* pages = Get<GridPageView>("pages");
  pages->SetDataSource(Things(45));
  Frames(1);
  pages->SetLastPage();
  // The turn to the last page has begun but not ended. If it ran on after SetPage, it would carry
  // the content away from 0 again.
  Frames(3);
  pages->SetPage(0, false);
  Wait(0.7f);
  EXPECT_EQ(Find("pages/content")->Position().x, 0);
}

TEST_F(ListTest, PagesFollowTheShapeOfTheWindow) {
  OpenText(kPages);
  auto* pages = Get<GridPageView>("pages");
  pages->SetDataSource(Things(45));
  Frames(1);
  pages->SetPage(1, false);
  Find("pages")->SetSize({800, 400});
  Frames(3);
  // At a width of 800 seven cells fit, 7 * 100 + 6 * 10 = 760, and with 3 rows that makes 21. Cell
  // 15 was the first in view and now belongs to page 1.
  EXPECT_EQ(pages->gridCountPerPage, 21);
  EXPECT_EQ(TextOf("info"), "1/3") << "that of the first cell that was in view";
  pages->SetPage(2, false);
  Find("pages")->SetSize({600, 400});
  Frames(3);
  // The first cell of the third page is 42 at 21 to a page. Back at 15 to a page, 42 / 15 gives
  // index 2, so it is page 3 again.
  EXPECT_EQ(TextOf("info"), "3/3");
  EXPECT_EQ(Seen("pages"), "30 31 32 33 34 35 36 37 38 39 40 41 42 43 44 ");
}

TEST_F(ListTest, ABarShowsWhereTheListStandsWhileItIsDragged) {
  OpenText(kColumn);
  Get<ListView>("list")->SetDataSource(Things(10));
  Frames(2);
  EXPECT_FALSE(Sees("list/滚动条/轨"));
  Down({0, 0});
  Move({0, 50});
  Move({0, 300});
  Wait(0.3f);
  EXPECT_TRUE(Sees("list/滚动条/轨"));
  Rect track = Find("list/滚动条/轨")->WorldRect(), handle = Find("list/滚动条/轨/handle")->WorldRect();
  // Ten rows are 1000 high and 500 are in view, so the handle takes half the track. It moves down
  // as the content goes up.
  EXPECT_NEAR(handle.h, track.h / 2, 1);
  EXPECT_LT(handle.Top(), track.Top() - 100);
  SavePicture("scroll_bar");
  Up({0, 300});
  Wait(1);
  // The bar goes away by itself once the list is released and at rest.
  EXPECT_FALSE(Sees("list/滚动条/轨"));
}

TEST_F(ListTest, PagesShrinkWithTheirData) {
  OpenText(kPages);
  auto* pages = Get<GridPageView>("pages");
  auto things = Things(31);
  pages->SetDataSource(things);
  Frames(1);
  pages->SetLastPage();
  Wait(0.7f);
  // The page that is being shown vanishes: 15 things fill a single page, and the view must go back
  // to it.
  things.Data().resize(15);
  Wait(0.7f);
  EXPECT_EQ(TextOf("info"), "1/1");
  EXPECT_EQ(Seen("pages"), "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 ");
  things.Clear();
  Frames(2);
  // Without any things there is still one page, never "1/0", and the buttons must bear being
  // tapped on it.
  EXPECT_EQ(TextOf("info"), "1/1");
  Tap("next");
  Tap("before");
  things.Add(New<Thing>(8));
  Wait(0.7f);
  EXPECT_EQ(Seen("pages"), "8 ");
  EXPECT_EQ(TextOf("info"), "1/1");
}

// Moves that name a finger other than the one that began the drag have to be ignored until that
// one lifts.
TEST_F(ListTest, ASecondFingerDoesNotTurnThePageThatTheFirstOneHolds) {
  OpenText(kPages);
  Get<GridPageView>("pages")->SetDataSource(Things(45));
  Frames(1);
  Down({100, 0}, 0);
  Move({50, 0}, 0);
  Move({0, 0}, 0);
  float held = Find("pages/content")->Position().x;
  DragAt({200, 50}, {-100, 50}, 1);
  Wait(0.5f);
  EXPECT_NEAR(Find("pages/content")->Position().x, held, 1);
  Up({0, 0}, 0);
  Wait(0.7f);
  // The first finger went 100 of 600 and rested, so its page comes back. The 300 of the second one
  // must not be added.
  EXPECT_EQ(TextOf("info"), "1/3");
}

TEST_F(ListTest, PagesOfFixedCellsAndTheirDots) {
  std::string text =
      "root: size=800,600\n"
      "  frame: Image Mask size=400,300 pivot=0,1\n"
      "    grid: GridPageViewIII pivot=0,1 anchor=0,1,0,1 size=0,0 ShowPageText=../../info "
      "BtnLeft=../../left "
      "BtnRight=../../right togglePoints=../../dots\n";
  for (int i = 0; i < 40; ++i) text += Concat("      c", i, ": size=60,60 anchor=0,1,0,1 pivot=0,1\n");
  text +=
      "  info: Text at=0,-250 size=80,40\n"
      "  left: Image Button at=-200,-250 size=60,60\n"
      "  right: Image Button at=200,-250 size=60,60\n"
      "  dots: TogglePoints\n    dot: Image Toggle size=20,20\n";
  OpenText(text);
  // A page is 400 wide and has 3 by 3 cells, so c10 is the second cell of page 2: 570 is 400 for
  // the first page and 170 within the second. The pivot is the upper left corner, and y runs
  // downwards into negative values.
  EXPECT_EQ(Find("c10")->Position(), (Vec2{570, -50}));
  // Draws the dots as a string with o for the one that is on, so that a second lit dot would show
  // up as well.
  auto dots = [&] {
    std::string shown;
    for (Node* dot : Find("dots")->Children()) shown += dot->Get<Toggle>()->IsOn() ? 'o' : '.';
    return shown + " " + TextOf("info");
  };
  EXPECT_EQ(dots(), "o.... 1/5");
  Tap("right");
  Wait(0.3f);
  EXPECT_EQ(dots(), ".o... 2/5");
  EXPECT_TRUE(Sees("c9"));
  // c8 is the ninth and last cell of page 1, c9 the first of page 2; together they prove that
  // exactly one page is in view.
  EXPECT_FALSE(Sees("c8"));
  DoubleTap("right");
  Wait(0.3f);
  EXPECT_EQ(dots(), "...o. 4/5");
  EXPECT_TRUE(Sees("c27"));
  // Six taps to the left from page 4, three more than needed, must stop at page 1.
  for (int i = 0; i < 3; ++i) DoubleTap("left");
  Wait(0.3f);
  EXPECT_EQ(dots(), "o.... 1/5");
  EXPECT_TRUE(Sees("c0"));
}

TEST_F(ListTest, ASwipeOverFixedCellsEndsOnAWholePage) {
  std::string text =
      "root: size=800,600\n"
      "  frame: Image ScrollView Mask size=400,300 pivot=0,1 touchable=on vertical=off content=grid\n"
      "    grid: GridPageViewIII pivot=0,1 anchor=0,1,0,1 size=0,0\n";
  for (int i = 0; i < 20; ++i) text += Concat("      c", i, ": size=60,60 anchor=0,1,0,1 pivot=0,1\n");
  OpenText(text);
  struct {
    const char* what;
    float way, x;
  } drags[] = {
      {"a swipe turns the page", -150, -400}, {"a short way comes back", -30, -400}, {"and back", 150, 0}};
  for (auto& [what, way, x] : drags) {
    // The frame hangs to the right of and below the middle, so this point is its centre. A page is
    // 400 wide: 150 is enough to turn it, 30 is not.
    DragAt({200, -150}, {200 + way, -150});
    Wait(1.5f);
    EXPECT_NEAR(Find("grid")->Position().x, x, 10) << what;
  }
}

// The % is a place to fill in: each test replaces it with the option for the direction its list
// scrolls in, and must do so before OpenText.
constexpr const char* kUneven =
    "root: size=600,600\n"
    "  list: Image ScrollView Mask ListViewNotFixed size=300,300 touchable=on scrollRect=. itemSeed=../row "
    "spacing=10 padding=0,5,0,5 %\n"
    "    content: anchor=0,1,0,1 pivot=0,1 size=300,300\n"
    "  row: ThingRow active=off size=100,100 anchor=0,1,0,1\n"
    "    content: Image anchor=fill\n"
    "      label: Text size=30,20\n";

TEST_F(ListTest, RowsOfDifferentHeightsStandBelowEachOther) {
  std::string text = kUneven;
  OpenText(text.replace(text.find('%'), 1, "horizontal=off"));
  auto* list = Get<ListViewNotFixed>("list");
  List<Ref<Thing>> things{New<Thing>(0, 40.f), New<Thing>(1, 80.f), New<Thing>(2, 40.f)};
  list->SetDataSource(things);
  Frames(2);
  Node* content = Find("list/content");
  // Padding, heights and spacing add up: 5 + 40 + 10 + 80 + 10 + 40 + 5 = 190. The rows start at
  // 5, at 5 + 40 + 10 = 55 and at 55 + 80 + 10 = 145.
  EXPECT_EQ(content->Size().y, 190);
  float top = content->WorldRect().Top();
  const float starts[] = {5, 55, 145};
  for (int i = 0; i < 3; ++i) EXPECT_NEAR(top - content->Child(i)->WorldRect().Top(), starts[i], 0.01f);
  // A row takes the width of the list, not the 100 of its layout.
  EXPECT_NEAR(content->Child(0)->WorldRect().w, 300, 0.01f);
  for (int i = 3; i < 20; ++i) things.Add(New<Thing>(i, 50.f));
  Frames(2);
  EXPECT_TRUE(list->已经同步());
  list->ShowData(things[19].Get());
  Wait(1);
  EXPECT_TRUE(Seen("list").ends_with("18 19 ")) << Seen("list");
  things.Data().resize(2);
  Wait(1);
  EXPECT_EQ(Seen("list"), "0 1 ");
}

TEST_F(ListTest, AnInterruptedGlideLeavesTheListItsEnds) {
  std::string text = kUneven;
  OpenText(text.replace(text.find('%'), 1, "horizontal=off"));
  auto* list = Get<ListViewNotFixed>("list");
  auto things = List<Ref<Thing>>::NewEmpty();
  for (int i = 0; i < 20; ++i) things.Add(New<Thing>(i, 50.f));
  list->SetDataSource(things);
  list->ShowData(things[15].Get());
  // Four frames are less than the glide needs, so the next call cuts it off. Whatever the glide
  // changed on the scroll rect must be undone even when the new target needs no movement.
  Frames(4);
  list->ShowData(things[1].Get());  // it is in view at the start: there is nothing to do
  Frames(4);
  EXPECT_EQ(list->scrollRect->movement, Movement::Elastic);
}

TEST_F(ListTest, TheLastRowIsSeenWholeAsSoonAsItComes) {
  std::string text = kUneven;
  OpenText(text.replace(text.find('%'), 1, "horizontal=off"));
  auto* list = Get<ListViewNotFixed>("list");
  auto things = Things(0);
  list->SetDataSource(things);
  Frames(2);
  // The rows are asked for before any of them has been bound, so their heights of 230 are not
  // known yet when ShowData is called.
  for (int i = 0; i < 6; ++i) things.Add(New<Thing>(i, 230.f));
  list->ShowData(things[5].Get());
  float first = 0;
  for (int frame = 0; frame < 3; ++frame) {  // no row twitches when the content gets its length
    Frames(1);
    // The distance of the second row from the top of the content. It doesn't depend on scrolling,
    // so a change means that the row itself was moved.
    float top = Find("list/content")->WorldRect().Top() - Find("list/content")->Child(1)->WorldRect().Top();
    if (frame == 0) first = top;
    EXPECT_NEAR(top, first, 0.01f);
  }
  Wait(0.7f);
  Rect last = Find("list/content")->Child(5)->WorldRect(), view = Find("list")->WorldRect();
  // The y of a Rect is its lower edge, so the last row stands 5 above the end of the view, which
  // is the padding.
  EXPECT_NEAR(last.y, view.y + 5, 1);
}

TEST_F(ListTest, RowsOfDifferentWidthsScrollSideways) {
  std::string text = kUneven;
  OpenText(text.replace(text.find('%'), 1, "isHorizontal=on"));
  auto* list = Get<ListViewNotFixed>("list");
  auto things = Things(12);
  list->SetDataSource(things);
  Frames(2);
  // Rows of 100 with a spacing of 10 begin 110 apart, so the fourth starts beyond the width of
  // 300.
  EXPECT_EQ(Seen("list"), "0 1 2 ");
  list->ShowData(things[11].Get());
  Wait(1);
  EXPECT_EQ(Seen("list"), "9 10 11 ");
  DragAt({-100, 0}, {100, 0});
  Wait(2);
  EXPECT_NE(Seen("list"), "9 10 11 ");
  EXPECT_NE(Seen("list"), "");
}

// Five rows of 60 fill the view of 300. The content has its pivot at the bottom and so grows
// upwards from there.
constexpr const char* kChat =
    "root: size=600,600\n"
    "  list: Image ScrollView Mask ListViewDialog size=300,300 touchable=on horizontal=off itemSeed=../row "
    "ListViewRect=. 底部对话加载模式切换=on obj_Tips=../tips\n"
    "    content: VerticalGroup anchor=0,0,1,0 pivot=0.5,0 size=0,0 childAlign=top\n"
    "  row: ThingRow active=off size=300,60\n"
    "    content: Image anchor=fill\n"
    "      label: Text size=30,20\n"
    "  tips: Image size=100,40 at=0,-200 active=off\n";

TEST_F(ListTest, AChatStaysAtTheBottomUntilThePlayerReadsOlderMessages) {
  OpenText(kChat);
  auto* list = Get<ListViewDialog>("list");
  auto things = Things(3);
  list->SetDataSource(things);
  Frames(3);
  EXPECT_EQ(Seen("list"), "0 1 2 ");
  auto say = [&] {
    // The count is the next free number as long as nothing is removed from the list.
    things.Add(New<Thing>(things.Count()));
    Frames(3);
  };
  for (int i = 0; i < 7; ++i) say();
  EXPECT_EQ(Seen("list"), "5 6 7 8 9 ");
  // Pulls the content down by 130, about two rows, which brings older messages into view.
  DragAt({0, 0}, {0, -130});
  Wait(2);
  std::string older = Seen("list");
  EXPECT_NE(older, "5 6 7 8 9 ");
  say();
  EXPECT_EQ(Seen("list"), older) << "what the player reads stays where it is";
  EXPECT_TRUE(Sees("tips"));
  list->ShowBottom(0.3f);
  Wait(0.5f);
  EXPECT_EQ(Seen("list"), "6 7 8 9 10 ");
  EXPECT_FALSE(Sees("tips"));
  DragAt({0, 0}, {0, -130});
  // Comes right after the drag, while the list still has speed. ShowBottom must also stop that, or
  // the list would drift off again.
  list->ShowBottom(0);
  Wait(1);
  EXPECT_EQ(Seen("list"), "6 7 8 9 10 ") << "it coasts no further";
}

TEST_F(ListTest, AFullChatHoldsThePlaceOfWhoReadsOlderMessages) {
  OpenText(kChat);
  auto* list = Get<ListViewDialog>("list");
  auto things = Things(50);
  // Mixed heights, so that the list can't work out a place as index times height.
  for (int i = 0; i < 50; ++i) things[i]->height = i % 3 == 0 ? 90.f : 60.f;
  list->SetDataSource(things);
  Frames(3);
  DragAt({0, 0}, {0, -130});
  Wait(5);  // until it stands still
  // Gives the top of the row that shows this number, or -1000, below the visible area, if there is
  // none.
  auto placeOf = [&](int number) {
    for (auto* row : Find("list")->GetAllBelow<ThingRow>()) {
      auto* shown = As<Thing>(row->Data());
      if (shown && shown->number == number) return row->Owner().WorldRect().Top();
    }
    return -1000.f;
  };
  // Starts at the newest message and goes back while tops lie below the middle or rows are
  // missing. Ending at 49 would mean that the drag hadn't scrolled away from the bottom.
  int read = 49;  // the line below the middle
  while (placeOf(read) < 0) --read;
  ASSERT_LT(read, 49);
  float place = placeOf(read);
  // Adds one and drops the oldest, so the count stays at 50 while the length of the content may
  // grow or shrink. Each of four frames is checked, as a jump that is put right one frame later
  // would still be seen. The number follows the last thing, because the count no longer changes.
  auto say = [&](float height) {
    things.Add(New<Thing>(things[things.Count() - 1]->number + 1, height));
    things.RemoveAt(0);
    for (int i = 0; i < 4; ++i) {
      Frames();
      EXPECT_NEAR(placeOf(read), place, 1) << "frame " << i;
    }
  };
  bound = 0;
  for (float height : {60.f, 150.f, 90.f}) say(height);
  EXPECT_EQ(bound, 3) << "only the new ones are written";
  EXPECT_TRUE(Sees("tips"));
  // A finger on the list takes it along from where it is.
  Down({0, 0});
  Move({0, -30});
  // say holds place by reference, so it now compares with where the finger has put the row.
  place = placeOf(read);
  say(60);
  Move({0, -40});
  // From -30 to -40 the finger goes 10 further, and so must the row. A drag that still reckoned
  // from the old content position would make it jump.
  EXPECT_NEAR(placeOf(read), place - 10, 1);
  Up({0, -40});
}

TEST_F(ListTest, RowsTakeThePlacesThatThePanelDraws) {
  OpenText(
      "root: CustomAreaView size=600,600 itemSeed=row\n"
      "  content_area: anchor=fill\n"
      "  content: anchor=fill\n"
      "    a: at=-200,0\n    b: at=0,100\n    c: at=200,0\n"
      "  row: ThingRow active=off size=80,80\n"
      "    content: Image anchor=fill\n"
      "      label: Text size=30,20\n");
  auto* view = Get<CustomAreaView>("root");
  auto things = Things(2);
  view->SetDataSource(things);
  Frames(2);
  // The three children drawn in the layout only mark places: they are taken out and just the rows
  // remain, so two things give two children.
  EXPECT_EQ(Find("content")->ChildCount(), 2);
  things.Add(New<Thing>(2));
  Frames(1);
  const Vec2 places[] = {{-200, 0}, {0, 100}, {200, 0}};
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(view->GetItemByData(things[i].Get())->Owner().WorldPosition(), places[i]) << i;
  }
  things.Data().resize(1);
  // Rows whose things are gone leave their places, though the list was shortened without a word to
  // the view.
  Frames(2);
  EXPECT_EQ(Seen("root"), "0 ");
}

// --- picking up and dropping ---

namespace {

// A slot that holds a thing, gives it away and takes another one for it.
class Slot : public Component, public HandlesDrop {
  TYPE(Slot, Component)
  FIELD(drag, Ptr<DragableUI>);
  // Null while the slot is empty.
  Ref<Thing> thing;
  bool locked = false;
  // Counts finished drags that began at this slot, whether or not somebody took the thing.
  int ended = 0;
  void Created() override {
    auto* source = Get<DragableUI>();
    // Runs on the slot where the drag begins. An empty one cancels it, and onEndDrag then doesn't
    // come either.
    source->onBeginDrag.Add([this](DragableUI* dragged) {
      if (thing)
        dragged->data = thing;
      else
        dragged->Cancel();
    });
    source->onEndDrag.Add([this](DragableUI* dragged) {
      ++ended;
      // The target has put its former thing into swapData by now, so this completes the swap. An
      // empty target leaves null there, which empties this slot.
      if (dragged->Used()) thing = As<Thing>(dragged->swapData.Get());
    });
  }
  // Runs on the slot below the finger, before the source hears of the end of its drag.
  void OnDrop(PointerEvent* event) override {
    auto* source = event->dragged ? event->dragged->Get<DragableUI>() : nullptr;
    if (locked || event->used || !source || !source->data) return;
    // The old thing has to be handed over before the next line overwrites it, or it would be lost
    // in a swap.
    source->swapData = thing;
    thing = As<Thing>(source->data.Get());
    // Tells the source that its thing was taken; without it the source would keep it and both
    // slots would hold the same one.
    event->used = true;
  }
};
REGISTER(Slot, "test.Slot")

class DropTest : public ListTest {
 protected:
  // Slot a at x=-200 starts with thing 1, and b at x=200 is empty. Each has an item picture that
  // travels with the finger.
  DropTest() {
    OpenText(
        "root: size=600,400\n"
        "  a: Image DragableUI Slot size=100,100 at=-200,0 touchable=on dragItem=item\n"
        "    item: Image size=80,80 touchable=on\n"
        "  b: Image DragableUI Slot size=100,100 at=200,0 touchable=on dragItem=item\n"
        "    item: Image size=80,80 touchable=on\n");
    a = Get<Slot>("a");
    b = Get<Slot>("b");
    a->thing = New<Thing>(1);
    item = Find("a/item");
  }
  Slot *a, *b;
  // A handle that becomes empty when the node is destroyed, so it may be asked even after its slot
  // is gone.
  Ptr<Node> item;
};

}  // namespace

TEST_F(DropTest, ADropReachesTheTargetBelowTheFinger) {
  Drag("a", "b");
  Frames(1);
  EXPECT_EQ(a->ended, 1);
  EXPECT_FALSE(a->thing);
  ASSERT_TRUE(b->thing);
  EXPECT_EQ(b->thing->number, 1);
  // Whatever becomes of the thing, the picture returns to its own slot and place.
  EXPECT_EQ(item->Parent(), &a->Owner());
  EXPECT_EQ(item->WorldPosition(), (Vec2{-200, 0}));
  Drag("a", "b");  // it is empty and stays where it is
  EXPECT_EQ(a->ended, 1);
  a->thing = New<Thing>(2);
  Drag("a", "b");
  EXPECT_EQ(a->thing->number, 1) << "the two have changed places";
  EXPECT_EQ(b->thing->number, 2);
}

TEST_F(DropTest, WhatNobodyTakesGlidesBack) {
  // The first way ends over empty space, at -100,150; the second reaches b at 200,0, which is
  // locked and refuses.
  for (Vec2 way : {Vec2{100, 150}, Vec2{400, 0}}) {
    b->locked = true;
    int before = a->ended;
    Drag("a", way);
    EXPECT_NE(item->WorldPosition(), (Vec2{-200, 0}));
    // The end is reported after the glide back and not on release, so the count rises only after
    // the wait.
    EXPECT_EQ(a->ended, before);
    Wait(0.3f);
    EXPECT_EQ(item->WorldPosition(), (Vec2{-200, 0}));
    EXPECT_EQ(item->Parent(), &a->Owner());
    EXPECT_EQ(a->ended, before + 1);
    EXPECT_TRUE(a->thing);
  }
}

TEST_F(DropTest, ASecondFingerTakesNoItemAway) {
  Down({-200, 0});
  Move({-150, 0});
  Move({0, 100});
  Down({-200, 0}, 1);  // on the row, and then on the item that is under way
  Move({-100, 0}, 1);
  EXPECT_EQ(item->WorldPosition(), (Vec2{0, 100}));
  Up({-100, 0}, 1);
  // This time the second finger presses right where the dragged item is; it may neither take it
  // over nor end its drag.
  Down({0, 100}, 1);
  Move({50, 150}, 1);
  Up({50, 150}, 1);
  EXPECT_EQ(a->ended, 0);
  Move({200, 0});
  Up({200, 0});
  EXPECT_EQ(a->ended, 1);
  EXPECT_TRUE(b->thing);
  EXPECT_EQ(item->Parent(), &a->Owner());
}

TEST_F(DropTest, AHiddenRowTakesItsItemBack) {
  Down({-200, 0});
  Move({-150, 0});
  Move({0, 0});
  // Hiding the slot ends the drag at once: the item goes home and onEndDrag comes without a
  // release. The finger's later way to b must then deliver nothing.
  a->Owner().SetActive(false);
  EXPECT_EQ(item->Parent(), &a->Owner());
  EXPECT_EQ(a->ended, 1);
  Move({200, 0});
  Up({200, 0});
  EXPECT_FALSE(b->thing);
  a->Owner().SetActive(true);
  EXPECT_EQ(item->WorldPosition(), (Vec2{-200, 0}));
  // The broken-off drag may leave nothing behind that would block the next one.
  Drag("a", "b");
  EXPECT_TRUE(b->thing);
}

TEST_F(DropTest, AnItemVanishesWithItsRow) {
  Down({-200, 0});
  Move({-150, 0});
  Move({0, 0});
  // While it is dragged the item hangs outside the panel's tree, so destroying the slot doesn't
  // take it along as a child; it has to be removed separately.
  EXPECT_FALSE(item->IsBelow(Find("root")));
  Find("a")->Destroy();
  Frames(3);
  EXPECT_TRUE(item.IsNone());
  Move({200, 0});
  Up({200, 0});
  EXPECT_FALSE(b->thing);
}

// --- panels ---

TEST_F(ListTest, AClosingPanelTakesNoInputAndClosesOnce) {
  // Builds a template from text instead of a prefab, so that AddUI can open the list and its close
  // button as one panel.
  auto seed = New<Template>();
  seed->text = Concat(kColumn, "  close: Image Button size=60,60 at=250,250\n");
  for (auto kind : {UIManager::PopHideViewType::上下浮动, UIManager::PopHideViewType::缩放变换小变大,
                    UIManager::PopHideViewType::右平移}) {
    Ptr<Node> panel = UIManager::AddUI(*seed, kind);
    panel->GetBelow<ListView>()->SetDataSource(Things(50));
    int closed = 0;
    // The lambdas refer to panel, kind and closed of this round. The wait below outlasts the 0.2 s
    // of closing, so the callback comes while they still exist.
    panel->Find("close")->Get<Button>()->onClick.Add(
        [&] { UIManager::RemoveUI(panel.Get(), kind, 0.2f, [&] { ++closed; }); });
    Wait(0.8f);
    tapped = -1;
    Down({0, 0}, 1);
    Move({0, 60}, 1);  // one finger throws the list, another closes the panel
    DoubleTap("close");
    Move({0, 120}, 1);
    Up({0, 120}, 1);
    // The panel is on its way out but still visible; a tap on its rows must no longer reach them.
    TapAt({0, 0});
    Wait(0.6f);
    EXPECT_TRUE(panel.IsNone());
    EXPECT_EQ(tapped, -1);
    EXPECT_EQ(closed, 1);
  }
}
