/*
 * Plans the week's events in the player's clock and ranks the players in them. PlanEvents writes
 * each window as text into the configuration, and WindowOf reads it back for all questions about
 * start and end. Neighbours' standings aren't stored but worked out anew from their number, the
 * week and the event, so that each request finds the same ones.
 */
#include "server/events.h"

#include <algorithm>

#include "core/text/split.h"
#include "data/rules/events.h"
#include "server/social/social.h"

namespace server {
namespace {

using game::EventRules::kStages;

// A random number that stays the same for the same neighbour and week.
int Spread(int uId, int week, int salt, int below) {
  // Unsigned, so that the products wrap around instead of overflowing. The low bits are dropped
  // before the remainder is taken; the result lies between 0 and below - 1.
  uint32_t mixed = uint32_t(uId) * 2654435761u ^ uint32_t(week) * 40503u ^ uint32_t(salt) * 97u;
  return int((mixed >> 7) % uint32_t(below));
}

// `luck`: another number for each event.
Standing NeighbourIn(int uId, int level, int week, int daysGone, int luck) {
  constexpr int kParts = 1000;
  // The same part of what the level allows, all week long: a neighbour who rises meanwhile never falls back.
  int most = std::clamp(1 + level / 8, 1, kStages),
      stage = 1 + Spread(uId, week, luck, kParts) * most / kParts;
  // The cap rises by one each day: a neighbour due for stage 4 stands at 2 on the first day, at 3
  // on the next and at 4 from the third on. Steps and seconds are multiples of the stage, so they
  // grow along with it.
  stage = std::min(stage, 2 + daysGone);
  return {uId, stage, stage * (9 + Spread(uId, week, luck + 1, 9)),
          stage * (25 + Spread(uId, week, luck + 2, 50))};
}

}  // namespace

void PlanEvents(const World& world, BonDocument config) {
  const game::Calendar& clock = world.Clock();
  int since = world.WeekSince(), monday = int(clock.StartOfWeek(world.Week()));
  BonDocument times = config.EnsureBonDocument("openingTime");
  // Days of the week, Monday is 0. A second window of an event takes over when it begins.
  constexpr struct {
    const char* event;
    int firstDay, endDay;
  } kWindows[] = {{"catchCat", 0, 7},   {"actMine", 0, 7},   {"actRushLv", 0, 7}, {"dunStuffCandy", 2, 4},
                  {"dunExpDoub", 5, 7}, {"mapActPet", 0, 3}, {"mapActPet", 3, 7}, {"actTreasure", 4, 7}};
  std::string_view planned;
  for (auto [event, first, end] : kWindows) {
    int start = first == 0 ? since : monday + first * kDay;
    // The first window of an event is always written, a later one only once it has begun. So
    // "mapActPet" shows days 0 to 3 until the fourth day starts, then days 3 to 7. This compares
    // with the row before, so windows of one event must stand next to each other, in order.
    if (event != planned || start <= Now())
      times.Set(event, game::Concat(start, "|", monday + end * kDay, "|"));
    planned = event;
  }
  BonDocument souvenirs = times.EnsureBonDocument("Souvenir");
  souvenirs.Set("Start", since);
  souvenirs.Set("End", monday + kWeek);
  // The gifts of noon and evening, in seconds of the day in UTC.
  std::vector<int> gifts;
  // At UTC+8 noon becomes 4:00, or 14400. At UTC+13 it would be -3600; the added day makes that
  // 82800, and evening, at 18000, then comes first, hence the sorting.
  for (int hour : {12, 18}) gifts.push_back((hour * kHour - clock.zone + kDay) % kDay);
  std::ranges::sort(gifts);
  config.EnsureBonDocument("manaSetting").Set("receiveTime", BonArray{gifts[0], gifts[1]});
  // Hours and the rest apart: UTC+5:30 gives 5 and 30.
  config.Set("timeZone", clock.zone / kHour);
  config.Set("timeZoneMinutes", clock.zone % kHour / kMinute);
}

Window WindowOf(const World& world, const char* event) {
  auto times = game::SplitInts(world.Config()["openingTime"][event].AsString().view(), '|');
  // A missing or incomplete entry gives a window from 0 to 0, in which IsOn finds no moment.
  return times.size() < 2 ? Window() : Window{times[0], times[1]};
}

int EventStart(const World& world, const char* event) {
  return WindowOf(world, event).start;
}

bool IsOn(const World& world, const char* event) {
  Window window = WindowOf(world, event);
  return window.start <= Now() && Now() < window.end;
}

BonDocument EventRecord(Call& call, const char* field) {
  BonDocument record = call.me.EnsureBonDocument(field);
  int week = call.world.Week();
  // A record of another week is replaced as a whole, so nothing of the old progress is carried
  // over.
  if (record.GetInt("myActNo") == week) return record;
  record = BonDocument{{"uId", call.uId()}, {"myActNo", week}, {"isEntry", 0}};
  call.me.Set(field, record);
  return record;
}

BonArray Ranking(Call& call, const char* event, const Standing& own) {
  int daysGone = (Now() - EventStart(call.world, event)) / kDay;
  std::vector<Standing> all;
  // First in the list, and the sort is stable: on a complete tie the player stands before the
  // neighbours.
  if (own.stage > 0) all.push_back(own);
  for (int uId : call.world.Players()) {
    BonDocument player = call.world.Player(uId);
    if (IsNeighbour(player))
      all.push_back(NeighbourIn(uId, player.GetInt("level"), call.world.Week(), daysGone, event[0]));
  }
  std::ranges::stable_sort(all, [](const Standing& a, const Standing& b) {
    // The stage is negated so that further comes first while fewer steps and less time do: stage 5
    // with 90 steps beats stage 4 with 40.
    return std::tuple(-a.stage, a.steps, a.seconds) < std::tuple(-b.stage, b.steps, b.seconds);
  });
  constexpr size_t kShown = 50;
  BonArray ranking;
  // Whoever comes after the fiftieth place is left out, the asking player included.
  for (size_t i = 0; i < std::min(all.size(), kShown); ++i) {
    BonDocument player = call.world.Player(all[i].uId);
    ranking.Add(BonDocument{{"uId", all[i].uId},
                            {"sId", player["serverId"]},
                            {"uName", player["uName"]},
                            {"uAvatar", player["uAvatar"]},
                            {"lv", player["level"]},
                            {"maxStage", all[i].stage + 1},  // the one to play next
                            {"totalStep", all[i].steps},
                            {"totalTime", all[i].seconds},
                            {"rank", int(i) + 1}});
  }
  return ranking;
}

}  // namespace server
