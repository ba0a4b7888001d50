// The line that crosses the main screen. The client drops what is no longer listed, so all that is said now
// comes with each heartbeat, the same until its time is over.
#include "server/competition/competition.h"
#include "server/talk/talk.h"

namespace server {

using game::Concat;

enum LineKind { kSystemLine, kPlayersLine };

static BonDocument Scrolling(LineKind kind, const String& text, int start, int end) {
  return {{"showType", int(kind)}, {"message", text}, {"dateline", start}, {"endDateline", end}};
}

// The neighbours take turns, each for some hours.
static BonDocument GreetingOfTheHour(World& world) {
  constexpr int kEach = 4 * kHour, kStep = 7;
  int turn = (Now() - world.TodaySince()) / kEach, start = world.TodaySince() + turn * kEach;
  BonArray all = world.People()["neighbours"].AsBonArray();
  int who = (world.Clock().DayOf(start) * (kDay / kEach) + turn) * kStep % all.Count();
  BonDocument neighbour = PlayerBy(world, all[who]["uId"].AsInt());
  String text = Concat(neighbour.GetString("uName"), "：", Greeting(neighbour));
  return Scrolling(kPlayersLine, text, start, start + kEach);
}

BonArray ScrollingLines(Call& call) {
  World& world = call.world;
  BonArray greetings = world.People()["greetings"].AsBonArray();
  int today = world.TodaySince(), day = world.Clock().DayOf(today);
  BonArray lines;
  if (IsClockLost()) {  // sent again after each login
    int login = call.me.GetInt("lastLogin") - kMinute;
    lines.Add(Scrolling(kSystemLine, "这台设备的时钟不对，请调准它！小岛的时间先接着上次走。", login,
                        login + kDay));
  }
  lines.Add(
      Scrolling(kSystemLine, greetings[day % greetings.Count()]["text"].AsString(), today, today + kDay));
  for (const Cup* cup : {&kMasterCup, &kNewcomersCup}) {
    auto [start, end] = EnrolmentFor(call, *cup);
    if (start <= Now() && Now() < end)
      lines.Add(Scrolling(kSystemLine, Concat(cup->title, "开始报名了，快去试试身手吧！"), start, end));
  }
  lines.Add(GreetingOfTheHour(world));
  return lines;
}

}  // namespace server
