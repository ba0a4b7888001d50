// The ladder: days, seasons of a week, tiers, and who stands where.
#include <algorithm>

#include "core/time_util.h"
#include "data/rules/ladder.h"
#include "server/competition/competition.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/events.h"
#include "server/social/social.h"

namespace server {

using game::Concat;

constexpr int kBreak = 600;  // seconds for counting, at the start of a week

// --- tiers ---

static int TierOf(const World& world, int cups) {
  int tier = 0;
  for (const BonValue& row : world.Tables()["ladder"].AsBonArray()) {
    if (tier == 0 || row["cup"].AsInt() <= cups) tier = row["ladderId"].AsInt();
  }
  return tier;
}

// How many of the fights that a neighbour wins in a week he has won so far.
static int DoneBy(const World& world, int inAWeek) {
  return inAWeek * std::clamp(Now() - world.WeekSince(), 0, kWeek) / kWeek;
}

// The cups to be expected at a level.
static int CupsFrom(int level) {
  return level * level * 3 / 4;
}

static int PresentWeek(const World& world) {
  return std::max(world.Week(), world.Clock().WeekOf(Now()));
}

// A neighbour's cups are those of his level, or a little more or less: it isn't always the same one who is
// the best.
static void BeginWeek(const World& world, BonDocument neighbour, double stretch) {
  constexpr int kSpread = 31, kSpreadBy = 13;
  int week = PresentWeek(world), uId = neighbour.GetInt("uId");
  double form = 0.9 + (uId + week) * kSpreadBy % kSpread / 100.0;
  int cups = int(CupsFrom(neighbour.GetInt("level")) * form * stretch) + uId * 37 % 30;
  BonDocument record = neighbour.EnsureBonDocument("myLadder");
  record.Set("cup", cups);
  record.Set("ladderId", TierOf(world, cups));
  record.Set("week", week);
}

static BonDocument RecordOf(const World& world, BonDocument player) {
  BonDocument record = player.EnsureBonDocument("myLadder");
  int level = player.GetInt("level"), uId = player.GetInt("uId");
  record.Set("uId", uId);
  if (IsNeighbour(player)) {
    if (!record.Contains("cup")) BeginWeek(world, player, 1);
    if (!record.Contains("week")) record.Set("week", PresentWeek(world));  // of an earlier version
    record.Set("leagueATimes", DoneBy(world, level / 3 + uId % 5));
    record.Set("leagueDTimes", DoneBy(world, level / 5 + uId % 4));
  } else if (!record.Contains("cup")) {
    for (const char* none : {"cup", "leagueATimes", "leagueDTimes"}) record.Set(none, 0);
    record.Set("ladderId", TierOf(world, 0));
  }
  return record;
}

int CupsOf(const World& world, BonDocument player) {
  return RecordOf(world, player).GetInt("cup");
}

void ChangeCups(const World& world, BonDocument player, int change) {
  BonDocument record = RecordOf(world, player);
  // A season that is over is paid for this tier, even if the player hasn't looked since.
  bool isOver = record.GetInt("isEntry") == 1 && record["leagueTime"]["eTime"].AsInt() <= Now();
  if (isOver || record.GetInt("status") == kRewardWaits) return;
  int cups = std::max(0, record.GetInt("cup") + change);
  record.Set("cup", cups);
  record.Set("ladderId", TierOf(world, cups));
}

int CupsFor(int winner, int loser) {
  return std::clamp(16 + (loser - winner) / 20, 6, 30);
}

std::vector<BonDocument> Ranking(World& world, int tier) {
  std::vector<BonDocument> ranking;
  for (int uId : world.Players()) {
    BonDocument player = world.Player(uId);
    BonDocument record = RecordOf(world, player);
    if (tier == 0 || record.GetInt("ladderId") == tier) ranking.push_back(player);
  }
  std::ranges::stable_sort(ranking, std::greater<>(),
                           [](const BonDocument& player) { return player["myLadder"]["cup"].AsInt(); });
  return ranking;
}

static int PlaceOf(World& world, const BonDocument& record) {
  auto ranking = Ranking(world, record.GetInt("ladderId"));
  auto own =
      std::ranges::find(ranking, record.GetInt("uId"), [](auto& player) { return player.GetInt("uId"); });
  return int(own - ranking.begin()) + 1;
}

static BonDocument PickNear(Call& call, bool onlyNeighbours) {
  constexpr size_t kNearest = 5;
  constexpr int kAhead = 150;
  int cups = PreparedLadder(call).GetInt("cup") * ReadyFor(call.me) / 100;
  std::vector<BonDocument> rivals = Ranking(call.world, 0);
  std::erase_if(rivals, [&](const BonDocument& player) {
    bool isShielded = player["myLadder"]["shieldDateline"].AsInt() > Now();
    return player.GetInt("uId") == call.uId() || isShielded || (onlyNeighbours && !IsNeighbour(player)) ||
           DefendersOf(call.world, player).Count() == 0;
  });
  Need(!rivals.empty(), "现在没有对手");
  std::ranges::stable_sort(rivals, {}, [cups](const BonDocument& player) {
    return std::abs(player["myLadder"]["cup"].AsInt() - cups);
  });
  if (rivals.size() > kNearest) rivals.erase(rivals.begin() + kNearest, rivals.end());
  // When there are few other beginners, a beginner meets the same ones again rather than players far ahead.
  auto isFarAhead = [cups](const BonDocument& player) {
    return player["myLadder"]["cup"].AsInt() > 2 * cups + kAhead;
  };
  rivals.erase(std::remove_if(rivals.begin() + 1, rivals.end(), isFarAhead), rivals.end());
  return Random::Pick(rivals);
}

BonDocument PickRival(Call& call) {
  return PickNear(call, false);
}

BonDocument PickRaider(Call& call) {
  return PickNear(call, true);
}

// --- days and seasons ---

EVERY_DAY([](Call& call) {
  BonDocument ladder = RecordOf(call.world, call.me);
  ladder.Set("resetDateline", call.world.StartOfToday());
  ladder.Set("times", game::LadderRules::kAttacks);
  ladder.Set("buyTimes", 0);
})

static void EndSeason(World& world, BonDocument ladder) {
  int end = std::min(Now(), ladder["leagueTime"]["eTime"].AsInt()), tier = ladder.GetInt("ladderId");
  int place = PlaceOf(world, ladder);
  String date = game::TimeUtil::GetDateText_YYMMDD(end - 1);
  String old = ladder.GetString("leagueHistory", "");
  ladder.Set("leagueHistory",
             Concat(date, ",", tier, ",", place, ",", ladder.GetInt("cup"), old.IsEmpty() ? "" : "|", old));
  ladder.Set("myLeagueNo", place);
  ladder.Set("status", kRewardWaits);
  ladder.Set("isEntry", 0);
}

static void BeginSeason(Call& call, BonDocument ladder) {
  const game::Calendar& clock = call.world.Clock();
  BonDocument season = ladder.EnsureBonDocument("leagueTime");
  // Seasons don't wait for a player's new day. Their middle lies in the same week in every zone.
  int week = clock.WeekOf(Now()), begun = clock.WeekOf(season.GetInt("sTime") + kWeek / 2);
  if (!GoesOn(begun, week)) {
    if (ladder.GetInt("isEntry") == 1) EndSeason(call.world, ladder);
    for (const char* field : {"isEntry", "leagueATimes", "leagueDTimes"}) ladder.Set(field, 0);
    begun = week;
  }
  if (begun == week) {
    int start = int(clock.StartOfWeek(week));
    season.Set("sTime", start + kBreak);
    season.Set("eTime", start + kWeek);
  }
  if (ladder.GetInt("status") != kRewardWaits)
    ladder.Set("status", Now() < season.GetInt("sTime") ? kCounting : kRunning);
}

// A factor for neighbours' cups: a player of their level who won far more under easier rules needs rivals.
static double StretchAt(int level, const std::vector<BonDocument>& players) {
  constexpr int kAhead = 300;
  auto distance = [level](const BonDocument& player) { return std::abs(player.GetInt("level") - level); };
  const BonDocument& nearest = *std::ranges::min_element(players, {}, distance);
  int usual = CupsFrom(nearest.GetInt("level")) * 10 / 9 + kAhead;
  return std::max(1.0, double(nearest["myLadder"]["cup"].AsInt()) / usual);
}

// Each week the neighbours' cups are set again from their levels. Before that, every player's season ends,
// even if he hasn't looked yet: he is paid for his place among the old cups.
static void RenewRivals(Call& call) {
  int week = call.world.Clock().WeekOf(Now());
  std::vector<BonDocument> players, due;
  for (int uId : call.world.Players()) {
    BonDocument player = call.world.Player(uId), record = RecordOf(call.world, player);
    if (!IsNeighbour(player))
      players.push_back(player);
    else if (!GoesOn(record.GetInt("week"), week))
      due.push_back(player);
  }
  if (due.empty()) return;
  for (const BonDocument& player : players) {
    BonDocument record = player["myLadder"].AsBonDocument();
    if (record.GetInt("isEntry") == 1) EndSeason(call.world, record);
  }
  for (const BonDocument& neighbour : due)
    BeginWeek(call.world, neighbour, StretchAt(neighbour.GetInt("level"), players));
}

BonDocument PreparedLadder(Call& call) {
  BonDocument ladder = RecordOf(call.world, call.me);
  if (!ladder.Contains("ladderStar"))
    ladder.Set("ladderStar", BonDocument{{"uId", call.uId()}, {"sTime", 0}, {"fStar", 0}, {"status", 0}});
  BeginSeason(call, ladder);
  RenewRivals(call);
  ladder.Set("lv", call.me["level"]);
  if (ladder.GetInt("status") == kRunning)  // before, the last season's place is shown
    ladder.Set("myLeagueNo", PlaceOf(call.world, ladder));
  return ladder;
}

}  // namespace server
