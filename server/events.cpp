#include "server/events.h"

#include <algorithm>

#include "core/text/split.h"
#include "core/time_util.h"
#include "server/social.h"

namespace server {
namespace {

constexpr int kDay = 86400, kWeek = 7 * kDay;
constexpr int kStages = 9;

// What a neighbour has done by now: the same number for the same week.
int Spread(int uId, int week, int salt, int below) {
  uint32_t mixed = uint32_t(uId) * 2654435761u ^ uint32_t(week / kDay) * 40503u ^ uint32_t(salt) * 97u;
  return int((mixed >> 7) % uint32_t(below));
}

// `luck`: another number for each event.
Standing NeighbourIn(int uId, int level, int week, int luck) {
  int most = std::clamp(1 + level / 8, 1, kStages), stage = 1 + Spread(uId, week, luck, most);
  int daysGone = 1 + (Now() - week) / kDay;
  stage = std::min(stage, 1 + daysGone);
  return {uId, stage, stage * (9 + Spread(uId, week, luck + 1, 9)),
          stage * (25 + Spread(uId, week, luck + 2, 50))};
}

}  // namespace

int StartOfWeek() {
  constexpr int kFirstMonday = 4;  // of 1970, in days
  int today = int(game::TimeUtil::LocalMidnight(Now()));
  return today - ((today + kDay / 2) / kDay - kFirstMonday) % 7 * kDay;
}

void PlanEvents(BonDocument config) {
  int monday = StartOfWeek();
  BonDocument times = config.EnsureBonDocument("openingTime");
  for (const char* event : {"catchCat", "actMine", "actRushLv"}) {
    times.Set(event, game::Concat(monday, "|", monday + kWeek, "|"));
  }
  constexpr struct {
    const char* event;
    int firstDay, endDay;
  } kDays[] = {{"dunStuffCandy", 2, 4}, {"dunExpDoub", 5, 7}};
  for (auto [event, first, end] : kDays) {
    times.Set(event, game::Concat(monday + first * kDay, "|", monday + end * kDay, "|"));
  }
  BonDocument souvenirs = times.EnsureBonDocument("Souvenir");
  souvenirs.Set("Start", monday);
  souvenirs.Set("End", monday + kWeek);
}

static std::vector<int> Window(const World& world, const char* event) {
  return game::SplitInts(world.Config()["openingTime"][event].AsString().view(), '|');
}

int EventStart(const World& world, const char* event) {
  auto window = Window(world, event);
  return window.empty() ? 0 : window[0];
}

bool IsOn(const World& world, const char* event) {
  auto window = Window(world, event);
  return window.size() >= 2 && window[0] <= Now() && Now() < window[1];
}

BonDocument EventRecord(Call& call, const char* event, const char* field) {
  BonDocument record = call.me.EnsureBonDocument(field);
  int week = EventStart(call.world, event);
  if (record.GetInt("myActNo") == week) return record;
  record = BonDocument{{"uId", call.uId()}, {"myActNo", week}, {"isEntry", 0}};
  call.me.Set(field, record);
  return record;
}

BonArray Ranking(Call& call, const char* event, const Standing& own) {
  int week = EventStart(call.world, event);
  std::vector<Standing> all;
  if (own.stage > 0) all.push_back(own);
  for (int uId : call.world.Players()) {
    BonDocument player = call.world.Player(uId);
    if (IsNeighbour(player)) all.push_back(NeighbourIn(uId, player.GetInt("level"), week, event[0]));
  }
  std::ranges::stable_sort(all, [](const Standing& a, const Standing& b) {
    return std::tuple(-a.stage, a.steps, a.seconds) < std::tuple(-b.stage, b.steps, b.seconds);
  });
  constexpr size_t kShown = 50;
  BonArray ranking;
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
