// A player with full lists goes through the screens, taps the way there, and scrolls whatever is longer than
// its view to both ends: by finger and by wheel. SCREEN=1024x768 tours another device.
#include <deque>
#include <map>
#include <set>

#include "core/root/static_root.h"
#include "engine/draw/groups.h"
#include "engine/draw/text.h"
#include "engine/draw/walk.h"
#include "engine/resource/resource.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "kit/guild.h"
#include "kit/screens.h"
#include "ui/lists/grid_page_view.h"
#include "ui/widgets/dragable.h"
#include "village/menu/pop_menu.h"

using namespace game;

namespace {

// What the player taps one after the other, by its words or by its node's name or path; a number is a
// building.
const std::vector<const char*> kWays[] = {
    {"奖励"},
    {"名牌", "记录", "鲜花榜"},
    {"名牌", "成就"},
    {"任务", "可接受"},
    {"消息", "好友申请", "钻石记录", "系统消息"},
    {"冲级排行榜"},
    {"每日目标"},
    {"公会", "公会小岛", "寄养所", "进入"},
    {"大世界", "区域怪兽"},
    {"图鉴"},
    {"设置", "提醒"},
    {"建造", "装饰"},
    {"清单"},
    {"背包"},
    {"宠物", "怪兽", "宝石"},
    {"副本", "301/Icon"},
    {"商店", "资源"},
    {"商店", "充值", "VIP特权"},
    {"好友", "附近", "添加好友", "附近"},
    {"2001", "cxsz巢穴设置"},
    {"3002", "升星"},
    {"3004", "qzg全职馆"},
    {"3007", "竞技", "排行榜", "总排行"},
    {"3010", "狩猎", "怪兽碎片", "分解"},
    {"3012", "合成"},
    {"3013", "繁殖"},
    {"3017", "mlkj魔力空间"},
    {"3020", "探险"},
    {"3022", "拜神", "快速瞻仰"},
    {"3023", "交易所"},
};

// Go takes one step of a way and checks the screen it leaves, ScrollAll drags and wheels what it
// finds there, and GoHome closes everything before the next way starts. The clock turns and the
// set of scrolled lists last for the whole test, so time only moves forward and a list met on
// several ways is scrolled once.
class TourTest : public kit::GuildTest {
 protected:
  // Whether a finger at its middle meets it.
  static bool Answers(Node* node) {
    // A sliver of 4 units or less doesn't count as seen. What is hit must belong to the node's own
    // branch, so a button behind an open window is passed over.
    Rect seen = OnScreen(node);
    Graphic* hit = seen.w > 4 && seen.h > 4 ? GraphicAt(seen.Centre()) : nullptr;
    return hit && hit->Owner().IsBelow(node);
  }

  // --- the way ---

  static bool Says(Selectable* button, std::string_view words) {
    const Node& node = button->Owner();
    if (node.Name() == words || Concat(node.Parent()->Name(), "/", node.Name()) == words) return true;
    // The nearest Selectable above the text must be this very button. Otherwise a row would answer
    // to the words of a smaller button inside it.
    auto texts = button->Owner().GetAllBelow<Text>();
    return std::ranges::any_of(texts, [&](Text* text) {
      return text->GetText().view() == words && text->Owner().GetAbove<Selectable>() == button;
    });
  }
  Node* Button(std::string_view words) {
    for (auto* button : Panels()->GetAllBelow<Selectable>()) {
      Node* node = &button->Owner();
      if (node->IsActive() && Says(button, words) && Answers(node)) return node;
    }
    return nullptr;
  }
  bool IsHome() { return Answers(Find("MenuView/村庄/任务")); }
  void Go(std::string_view step) {
    // Steps are string literals, so atoi finds the terminating zero behind the digits. A building
    // returns before the checks below; its window gets them on the next step, or at the end of the
    // way.
    if (std::ranges::all_of(step, isdigit)) return TapBuilding(std::atoi(step.data()));
    WaitForAnswer(
        [&] {
          if (Button(step)) return true;
          if (IsHome())
            TurnWheel(-1, OnScreen(Find("MenuView/村庄/小助手框/小助手列表")).Centre());  // for the last ones
          return false;
        },
        5);
    // Screens that are only passed through are tested as well, before the tap leaves them.
    ScrollAll();
    kit::ExpectNothingFromTheFuture(*Panels());
    kit::ExpectColoursTellRarity(*Panels());
    ExpectPatience();
    // Looked up afresh, because the scrolling since the wait may have moved the button or put
    // another in its place.
    if (Node* button = Button(step)) TapAt(OnScreen(button).Centre());
    WaitForServer();
  }
  // By the windows' own buttons, until the island answers again.
  void GoHome() {
    Ref<Sprite> const ends[] = {Load<Sprite>("UI/Common/close.png"), Load<Sprite>("UI/Common/back.png")};
    auto end = [&]() -> Node* {
      for (auto* image : Panels()->GetAllBelow<Image>()) {
        bool isEnd = image->picture == ends[0] || image->picture == ends[1];
        if (isEnd && image->Owner().IsActive() && Answers(&image->Owner())) return &image->Owner();
      }
      return nullptr;
    };
    if (PopMenu::instance) PopMenu::Hide(false);
    // One round closes one window at most, so windows lying on top of each other take several
    // rounds.
    WaitForAnswer([&] {
      if (Node* button = end()) TapAt(OnScreen(button).Centre());
      Wait(0.5f);
      return IsHome();
    });
  }

  // Whatever a screen asks for when its time has come, it asks for once.
  void ExpectPatience() {
    minutes.emplace_back(kMinute);
    // The server's clock and the game's own must move by the same minute, or the two would
    // disagree about what is due.
    MainData::fixTime += kMinute;
    size_t before = server.Asked().size();
    Wait(1);  // long enough for three answers
    std::vector<std::string> asked = server.Asked();
    std::map<std::string, int> times;
    for (size_t i = before; i < asked.size(); ++i) {
      // Two equal requests within the second are let pass. Comparing with exactly 3 reports a
      // request once, however often it is repeated.
      if (++times[asked[i]] == 3) ADD_FAILURE() << "asks nonstop for " << asked[i];
    }
  }
  // A turn holds as long as its object lives, so they are kept here and the minutes add up from
  // screen to screen. A deque doesn't move its elements when it grows at the end.
  std::deque<server::TurnClock> minutes;

  // --- scrolling ---

  // 0 at the first row, 1 at the last one.
  static float Place(const ScrollView& view, bool isHigh) {
    // The vertical part runs the other way, from 1 at the top to 0 at the bottom, hence the
    // subtraction.
    return isHigh ? 1 - view.ScrolledPart().y : view.ScrolledPart().x;
  }
  void ExpectEnd(ScrollView& view, bool isHigh, bool last, const char* by) {
    EXPECT_NEAR(Place(view, isHigh), last, 0.01f) << by;
    Node* outermost = nullptr;
    // Grows towards the end in question, with y pointing up. For the last row of a vertical list,
    // bottoms at -300 and -200 give 300 and 200, so the row at -300 is the outermost.
    auto reach = [&](Node* row) {
      Rect rect = row->WorldRect();
      return isHigh ? (last ? -rect.y : rect.Top()) : (last ? rect.Right() : -rect.x);
    };
    for (auto* row : view.content->GetAllBelow<ListViewItem>()) {
      if (!outermost || reach(&row->Owner()) > reach(outermost)) outermost = &row->Owner();
    }
    if (!outermost) return;  // a text, or a map
    Rect row = outermost->WorldRect(), seen = OnScreen(outermost);
    EXPECT_NEAR(seen.w, row.w, 1.5f) << by << ": the outermost row is cut off";
    EXPECT_NEAR(seen.h, row.h, 1.5f) << by << ": the outermost row is cut off";
  }
  // Moves `from` beside whatever a finger would pick up; false where that lies everywhere.
  static bool Grip(const ScrollView& view, bool isHigh, Vec2& from) {
    Rect seen = OnScreen(&view.Owner());
    // Tries places across the direction of scrolling, from one edge to the other in steps of 2% of
    // the view. In a view 500 wide that is 240 left of the start, then 230, and so on. A
    // DragableUI would take the drag for itself, so places on one are skipped.
    for (float aside = -0.48f; aside < 0.5f; aside += 0.02f) {
      Vec2 at = from + (isHigh ? Vec2{seen.w * aside, 0} : Vec2{0, seen.h * aside});
      Graphic* hit = GraphicAt(at);
      if (!hit || !hit->Owner().IsBelow(&view.Owner()) || hit->Owner().GetAbove<DragableUI>()) continue;
      from = at;
      return true;
    }
    return false;
  }
  void Scroll(ScrollView& view, bool isHigh) {
    Rect seen = OnScreen(&view.Owner());
    Vec2 centre = seen.Centre();
    for (bool last : {true, false}) {
      // `way` is half a drag, and the drag is centred on the view. At a height of 600 it is 210,
      // so the finger goes from 210 below the centre to 210 above it, which moves on towards the
      // last row.
      Vec2 way = (isHigh ? Vec2{0, seen.h} : Vec2{-seen.w, 0}) * (last ? 0.35f : -0.35f), from;
      for (int i = 0; i < 40 && std::abs(Place(view, isHigh) - float(last)) > 0.002f; ++i) {
        // The start is set anew each round, since other rows lie under the finger after every
        // drag. With no free place at all, only the wheel is tried.
        if (!Grip(view, isHigh, from = centre - way)) return ScrollByWheel(view, isHigh);
        DragAt(from, from + way * 2);
        Wait(0.3f);
      }
      Wait(0.7f);
      ExpectEnd(view, isHigh, last, "finger");
    }
    ScrollByWheel(view, isHigh);
  }
  void ScrollByWheel(ScrollView& view, bool isHigh) {
    Vec2 centre = OnScreen(&view.Owner()).Centre();
    for (bool last : {true, false}) {
      for (int i = 0; i < 100 && std::abs(Place(view, isHigh) - float(last)) > 0.002f; ++i) {
        TurnWheel(last ? -3 : 3, centre);
        if (view.Get<GridPageView>()) Wait(0.6f);
      }
      ExpectEnd(view, isHigh, last, "wheel");
    }
  }
  // Scrolls all lists in sight that are longer than their view; true when there were any.
  bool ScrollAll() {
    bool found = false;
    for (auto* view : Panels()->GetAllBelow<ScrollView>()) {
      if (!view->Owner().IsActive() || !view->content || !Answers(&view->Owner())) continue;
      // A list counts as longer than its view from more than one unit on, so rounding doesn't make
      // one. Where both directions would do, the vertical one is taken.
      Rect all = view->content->WorldRect(), seen = view->viewport->WorldRect();
      bool isHigh = view->vertical && all.h > seen.h + 1;
      if (!isHigh && !(view->horizontal && all.w > seen.w + 1)) continue;
      found = true;
      std::string name = view->Owner().Name().str();
      for (Node* up = view->Owner().Parent(); up != Panels(); up = up->Parent())
        name = up->Name().str() + "/" + name;
      SCOPED_TRACE(name);
      // The whole path is the key, as lists in different windows may share a name. A list already
      // scrolled still makes the result true, so a way that ends at a known list passes.
      if (scrolled.insert(name).second) Scroll(*view, isHigh);
    }
    return found;
  }
  std::set<std::string> scrolled;
};

}  // namespace

TEST_F(TourTest, EveryListScrollsToBothEnds) {
  kit::LiveInTheWest();
  FillLists();
  WithPlayer([](server::Call& call) {
    for (int thing : {801, 905}) server::GainStuff(call.me, thing, 3);
  });
  EnterIsland();
  Wait(1);
  ScrollAll();
  EXPECT_GE(scrolled.size(), 2u) << "the shortcuts and who has a task, and on some days the events";
  for (const auto& way : kWays) {
    std::string name;
    for (const char* step : way) name += std::string(name.empty() ? "" : " > ") + step;
    SCOPED_TRACE(name);
    for (const char* step : way) Go(step);
    EXPECT_TRUE(WaitForAnswer([&] { return ScrollAll(); }, 5)) << "nothing to scroll";
    // Checked again here because Go checks a screen only before leaving it, and the last one of a
    // way is not left by a step.
    kit::ExpectNothingFromTheFuture(*Panels());
    kit::ExpectColoursTellRarity(*Panels());
    kit::ExpectRowsFollowTheirData(*Panels(), [&] { Frames(3); });
    ExpectPatience();
    GoHome();
  }
}
