/*
 * Checks the helpers beneath the game: time and text formatting, the text table, containers,
 * events, layers, sound switches, the frame queue and the state machine. Many tests run a table of
 * inputs through one function, or record the order of callbacks in a string and compare it. The
 * sound and updater tests work on the shared stage and clear it at the end, so that their objects
 * do not reach the next test.
 */
#include <gtest/gtest.h>

#include <thread>

#include "core/calendar.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/state_machine.h"
#include "core/time_util.h"
#include "core/updater.h"
#include "engine/tree/stage.h"
#include "mutate.h"
#include "platform/preferences.h"

using namespace game;

TEST(TimeUtil, Durations) {
  EXPECT_EQ(TimeUtil::GetTimeText_HHMMSS(3723), "01:02:03");
  EXPECT_EQ(TimeUtil::GetTimeText_HHMMSS(90000), "25:00:00");
  EXPECT_EQ(TimeUtil::GetTimeText_剩余n天(86399, "P"), "23:59:59");
  // From 86400 seconds on, the text starts with the prefix and the count of days; one second less
  // is still shown as a clock.
  EXPECT_TRUE(TimeUtil::GetTimeText_剩余n天(86400, "P").view().starts_with("P1"));
  EXPECT_EQ(TimeUtil::GetTimeText_活动耗时(0), "");
  EXPECT_TRUE(TimeUtil::GetTimeText_活动耗时(90597).view().starts_with("1509"));
}

// Days begin at the zone's own midnight: at +8 hours, one second before Monday in UTC is already
// Monday 07:59:59, and that day began at kMonday - 8 * kHour.
TEST(Calendar, DaysAndWeeksOfAZone) {
  constexpr int kMonday = 1767571200;  // 2026-01-05, midnight in UTC
  struct {
    int zone, time;
    int64_t midnight, monday;
  } cases[] = {
      {0, kMonday, kMonday, kMonday},
      {0, kMonday - 1, kMonday - kDay, kMonday - kWeek},
      {8 * kHour, kMonday - 1, kMonday - 8 * kHour, kMonday - 8 * kHour},
      {-5 * kHour, kMonday + kHour, kMonday - 19 * kHour, kMonday - kWeek + 5 * kHour},
  };
  for (auto& c : cases) {
    Calendar calendar{c.zone};
    EXPECT_EQ(calendar.StartOf(c.time), c.midnight) << c.zone << " " << c.time;
    EXPECT_EQ(calendar.StartOfWeek(calendar.WeekOf(c.time)), c.monday) << c.zone << " " << c.time;
  }
  // Division has to round down, or the second before 1970 would fall on day 0.
  EXPECT_EQ(Calendar{}.DayOf(-1), -1);
}

// An opening mark first closes the colour still open. The capital C mark closes even when nothing
// is open, and a bare opening mark at the end disappears.
TEST(TextUtil, OldColourMarks) {
  struct {
    const char *text, *expected;
  } cases[] = {
      {"a`cff0000b", "a<color=#ff0000ff>b</color>"},
      {"`cff0000a`cffff00b`Cc", "<color=#ff0000ff>a</color><color=#ffff00ff>b</color>c"},
      {"no marks", "no marks"},
      {"x`C", "x</color>"},
      {"`c12", "`c12"},  // cut off: stays as it is
      {"a`c", "a"},
      {"`cff0000b`c", "<color=#ff0000ff>b</color>"},
  };
  for (auto& c : cases) EXPECT_EQ(GameUtil::AdjustOldTextWithColor(c.text), c.expected) << c.text;
}

// Shortening starts at 100000 and cuts instead of rounding: 199999 / 10000 gives 19. The digit
// form writes :; for 万 and :< for 亿.
TEST(TextUtil, LargeNumbersNameNoMoreThanThereIs) {
  struct {
    int number;
    const char *text, *digits;
  } cases[] = {{99999, "99999", "99999"},
               {100000, "10万", "10:;"},
               {199999, "19万", "19:;"},
               {99999999, "9999万", "9999:;"},
               {199999999, "1亿", "1:<"}};
  for (auto& c : cases) {
    EXPECT_EQ(GameUtil::BigNumberToString(c.number), c.text);
    EXPECT_EQ(GameUtil::BigNumberToText(c.number), c.digits);
  }
}

// Two Chinese characters reach the minimum of 4, so the length is not counted in characters. The
// 21 letters exceed the maximum of 20 and give -2.
TEST(TextUtil, NamesOfPlayers) {
  struct {
    String name;
    int expected;
  } cases[] = {{"ab cd", 0}, {" ab cd", -1}, {"怪兽", 0},
               {"", -3},     {nullptr, -4},  {"abcdefghijklmnopqrstu", -2},
               {"a,bcd", -1}};
  for (auto& c : cases)
    EXPECT_EQ(GameUtil::UserTextValidityCheck(c.name, 4, 20), c.expected) << c.name.c_str();
}

TEST(TextUtil, WeightedPick) {
  // 0.25 of the total weight 4 is 1, exactly where the first weight ends, and that edge belongs to
  // the next item.
  EXPECT_EQ(GameUtil::HitRates(std::vector<double>{1, 2, 1}, 0.25), 1);
  EXPECT_EQ(GameUtil::HitRates(std::vector<double>{1, 2, 1}, 1), 2);
  EXPECT_EQ(GameUtil::HitRates(std::vector<double>{}, 0.5), -1);
}

TEST(Lng, TableRejectsWhatIsNoTable) {
  Lng::Table table;
  EXPECT_TRUE(Lng::ReadTable("# texts\nUI.a=1=2\\n3\r\n\n", table));
  EXPECT_EQ(table["UI.a"], "1=2\n3");
  EXPECT_FALSE(Lng::ReadTable("UI.a=1\nrubbish", table));
  EXPECT_EQ(Lng::GetText("UI.没有这个"), "UI.没有这个");
  ReadMutations({"# texts\nUI.a=1\\n2\nUI.b=烈焰小龙\r\n"}, [&](const std::string& text) {
    if (!Lng::ReadTable(text, table)) throw std::runtime_error("refused");
  });
}

TEST(PriorityEvent, OrderAndChangesWhileRunning) {
  PriorityEvent event;
  std::string order;
  Handler<> once;
  auto add = [&](const char* name, int priority) { event.Add([&order, name] { order += name; }, priority); };
  add("a", 5), add("b", 0), add("c", 1073741823);
  once = Handler<>([&] {
    order += "x";
    // Removing itself and adding n must not disturb the round that is running: n has the second
    // highest priority but waits for the next Invoke.
    event.Remove(once);
    add("n", 9);
  });
  event.Add(once, 1);
  event.Invoke();
  EXPECT_EQ(order, "caxb");
  order.clear();
  event.Invoke();
  EXPECT_EQ(order, "cnab");
  PriorityEvent equal;
  for (auto* name : {"A", "B", "C", "D"}) equal.Add([&order, name] { order += name; });
  order.clear();
  equal.Invoke();
  // Equal priorities do not run in the order of adding.
  EXPECT_EQ(order, "CDAB");
}

TEST(SafedQueue, HoldsWhatCameFirst) {
  SafedQueue<int> queue(std::vector{3, 1, 2});
  int first = 0, sum = 0;
  EXPECT_TRUE(queue.TryDequeue());
  EXPECT_TRUE(queue.Any([](int item) { return item == 2; }));
  EXPECT_FALSE(queue.Any([](int item) { return item == 3; }));
  queue.Foreach([&](int item) { sum = sum * 10 + item; });
  EXPECT_EQ(sum, 12);
  EXPECT_TRUE(queue.TryDequeue(first) && first == 1 && queue.TryDequeue());
  EXPECT_FALSE(queue.TryDequeue());
}

TEST(CachedDictionary, AddsOnlyNewKeys) {
  CachedDictionary<int, String> names;
  names.Add(1, "a");
  EXPECT_THROW(names.Add(1, "b"), Fault);
  EXPECT_TRUE(names.ContainsValue("a"));
  EXPECT_FALSE(names.ContainsValue("b"));
}

TEST(Layers, HaveNames) {
  Node* node = Node::Make("a");
  Ptr<Node> child = Node::Make("b", node);
  int water = GameUtil::LayerByName("water");
  GameUtil::SetLayer(node, "water");
  EXPECT_TRUE(water > 0 && child->Layer() == water);
  EXPECT_EQ(GameUtil::GetMask({"Default", "water"}), 1 | 1 << water);
  node->DestroyNow();
}

TEST(Sounds, FollowTheDevicesSwitchesWithoutAPlayer) {
  // Without a player the switches are read from the device's preferences, where a missing one
  // counts as on.
  MainData::role = nullptr;
  AudioSource* sounds = StaticRoot::Instance()->GlobleAudioSource();
  AudioSource* music = StaticRoot::Instance()->GlobleAudioSourceBackground();
  auto& kept = platform::Preferences::Instance();
  constexpr const char *kSound = "GameSave_LoadGlobalData_音效",
                       *kMusic = "GameSave_LoadGlobalData_开启背景音乐";
  auto expect = [&](bool sound, bool playsMusic) {
    GameUtil::PlaySound(nullptr);
    GameUtil::PlaySoundBackground(nullptr);
    EXPECT_EQ(sounds->mute, !sound);
    EXPECT_EQ(music->mute, !playsMusic);
  };
  kept.SetInt(kSound, 1);
  kept.SetInt(kMusic, 0);
  expect(true, false);
  kept.SetInt(kSound, 0);
  kept.Remove(kMusic);
  expect(false, true);
  kept.Remove(kSound);
  expect(true, true);
  Stage::Clear();
}

TEST(Updater, RunsActionsOfOtherThreadsInTheSameFrame) {
  Updater* hub = Updater::Instance();
  int done = 0;
  std::thread([&] { hub->actions.Enqueue([&] { hub->actions.Enqueue([&] { ++done; }); }); }).join();
  // The action from the other thread queues a second one while the frame runs it; both must be
  // done before the frame ends.
  Stage::RunFrame(0.03f);
  EXPECT_EQ(done, 1);
  Stage::Clear();
}

TEST(StateMachine, ChangesInsideActions) {
  SimpleStateMachine<int> machine;
  std::string order;
  auto note = [&](const char* text) { return [&order, text] { order += text; }; };
  // Entering 1 already asks for 2, so 1 is left and 2 entered before the outer ChangeState
  // returns.
  machine.Register(1, [&] { order += "+1", machine.ChangeState(2); }, note("-1"));
  machine.Register(2, note("+2"), note("-2"), [&] { machine.ChangeState(7); });
  machine.ChangeState(1);
  EXPECT_EQ(order, "+1-1+2");
  machine.Update();
  // 7 has no actions registered; the machine still leaves 2 for it, and a later update does
  // nothing there.
  EXPECT_EQ(machine.curState, 7);
  EXPECT_EQ(machine.preState, 2);
  EXPECT_FALSE(machine.firstFrame);
  machine.Update();
  EXPECT_EQ(order, "+1-1+2-2");
}
