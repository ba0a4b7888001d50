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

// What others have is as high as their level lets expect, until somebody fights them.
static BonDocument RecordOf(const World& world, BonDocument player) {
  BonDocument record = player.EnsureBonDocument("myLadder");
  if (record.Contains("cup")) return record;
  int level = player.GetInt("level"), uId = player.GetInt("uId");
  bool isNeighbour = IsNeighbour(player);
  int cups = isNeighbour ? level * level * 3 / 4 + uId * 37 % 30 : 0;
  record.Set("uId", uId);
  record.Set("cup", cups);
  record.Set("ladderId", TierOf(world, cups));
  record.Set("leagueATimes", isNeighbour ? level / 3 + uId % 5 : 0);
  record.Set("leagueDTimes", isNeighbour ? level / 5 + uId % 4 : 0);
  return record;
}

int CupsOf(const World& world, BonDocument player) {
  return RecordOf(world, player).GetInt("cup");
}

void ChangeCups(const World& world, BonDocument player, int change) {
  BonDocument record = RecordOf(world, player);
  // A season that is over is paid for this tier, also when the player hasn't looked since.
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

static int PlaceOf(Call& call, int tier) {
  auto ranking = Ranking(call.world, tier);
  auto own = std::ranges::find(ranking, call.uId(), [](auto& player) { return player.GetInt("uId"); });
  return int(own - ranking.begin()) + 1;
}

static BonDocument PickNear(Call& call, bool onlyNeighbours) {
  constexpr size_t kNearest = 5;
  int own = Ladder(call).GetInt("cup");
  std::vector<BonDocument> rivals = Ranking(call.world, 0);
  std::erase_if(rivals, [&](const BonDocument& player) {
    bool isShielded = player["myLadder"]["shieldDateline"].AsInt() > Now();
    return player.GetInt("uId") == call.uId() || isShielded || (onlyNeighbours && !IsNeighbour(player)) ||
           DefendersOf(call.world, player).Count() == 0;
  });
  Need(!rivals.empty(), "现在没有对手");
  std::ranges::stable_sort(rivals, {}, [own](const BonDocument& player) {
    return std::abs(player["myLadder"]["cup"].AsInt() - own);
  });
  return rivals[size_t(Random::Below(int(std::min(kNearest, rivals.size()))))];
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

static void EndSeason(Call& call, BonDocument ladder) {
  int end = ladder["leagueTime"]["eTime"].AsInt(), tier = ladder.GetInt("ladderId");
  int place = PlaceOf(call, tier);
  String date = game::TimeUtil::GetDateText_YYMMDD(end - 1);
  String old = ladder.GetString("leagueHistory", "");
  ladder.Set("leagueHistory",
             Concat(date, ",", tier, ",", place, ",", ladder.GetInt("cup"), old.IsEmpty() ? "" : "|", old));
  ladder.Set("myLeagueNo", place);
  ladder.Set("status", kRewardWaits);
}

static void BeginSeason(Call& call, BonDocument ladder) {
  const game::Calendar& clock = call.world.Clock();
  BonDocument season = ladder.EnsureBonDocument("leagueTime");
  // Seasons wait for nobody's day. The middle of one lies in the same week in every zone.
  int week = clock.WeekOf(Now()), begun = clock.WeekOf(season.GetInt("sTime") + kWeek / 2);
  if (!GoesOn(begun, week)) {
    if (ladder.GetInt("isEntry") == 1) EndSeason(call, ladder);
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

BonDocument Ladder(Call& call) {
  BonDocument ladder = RecordOf(call.world, call.me);
  if (!ladder.Contains("ladderStar"))
    ladder.Set("ladderStar", BonDocument{{"uId", call.uId()}, {"sTime", 0}, {"fStar", 0}, {"status", 0}});
  BeginSeason(call, ladder);
  ladder.Set("lv", call.me["level"]);
  if (ladder.GetInt("status") == kRunning)  // before, the last season's place is shown
    ladder.Set("myLeagueNo", PlaceOf(call, ladder.GetInt("ladderId")));
  return ladder;
}

}  // namespace server
