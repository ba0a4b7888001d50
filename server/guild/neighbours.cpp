// What neighbours do in guilds: in those of players they apply and contribute, and their own ones grow.
#include <algorithm>

#include "server/day.h"
#include "server/guild/guild.h"

namespace server {

using game::Concat;

// --- in a player's guild ---

std::vector<int> WithoutGuild(World& world) {
  constexpr int kLowest = 7;
  std::vector<int> free;
  for (int uId : world.Players()) {
    BonDocument player = world.Player(uId);
    if (IsNeighbour(player) && player.GetInt("level") >= kLowest && GuildIdOf(world, uId) == 0)
      free.push_back(uId);
  }
  return free;
}

constexpr const char* kTurnedAway = "turnedAway";  // of a guild: whom, and when

void TurnAway(BonDocument guild, int uId) {
  guild.EnsureBonDocument(kTurnedAway).Set(Concat(uId), Now());
}

static void LetNeighboursApply(Call& call, BonDocument guild) {
  constexpr int kPause = 600;
  BonDocument boss = call.world.Player(LeaderOf(guild));
  if (boss.IsNone() || IsNeighbour(boss) || guild.GetInt("nextApply") > Now()) return;
  guild.Set("nextApply", Now() + kPause);
  for (int uId : WithoutGuild(call.world)) {
    bool isHurt = guild[kTurnedAway][Concat(uId)].AsInt() + kWeek > Now();
    if (!isHurt && guild["applys"][Concat(uId)].IsNone())
      return NoteApplication(guild, call.world.Player(uId), boss);
  }
}

constexpr const char* kLastDay = "lastDay";  // of a guild: the day on which a player was there

// How often a neighbour gives something in the `days` until that one: some do each day, some each third, and
// all together once a day. Absent ones don't.
static int TimesGiven(const BonDocument& guild, int uId, int lastDay, int days) {
  constexpr int kLeast = 34, kRange = 133, kStep = 34;  // in a hundred days
  int pace = kLeast + uId * kStep % kRange;
  return DaysAway(guild, uId) > 0 ? 0 : lastDay * pace / 100 - (lastDay - days) * pace / 100;
}

static BonDocument RowOf(const World& world, const BonDocument& guild) {
  for (const BonValue& row : world.People()["guilds"].AsBonArray()) {
    if (row["gId"].AsInt() == guild.GetInt("gId")) return row.AsBonDocument();
  }
  return nullptr;
}

// Notes when each building last rose. In earlier versions those of a player's guild rose by his help alone:
// they make up for it.
static void DateBuildings(const World& world, const BonDocument& guild) {
  BonDocument row = RowOf(world, guild);
  int founded = guild.GetInt("cTime") + row.GetInt("days") * kDay;
  for (const char* type : kGuildBuildings) {
    BonDocument building = guild["builds"][type].AsBonDocument();
    int risen = building.GetInt("lv") - FirstLevel(type, row.GetInt("hall", 1));
    if (!building.Contains(kRisen))
      building.Set(kRisen, std::min(Now(), founded + risen * kDaysForALevel * kDay));
  }
}

// The hall gets the same each day, whoever gives.
static void LetNeighboursBuild(Call& call, BonDocument guild) {
  int today = call.world.Clock().DayOf(Now()), last = guild.GetInt(kLastDay);
  if (GoesOn(last, today)) return;
  int days = last == 0 ? 0 : std::max(0, today - last);
  guild.Set(kLastDay, today);
  std::vector<int> neighbours = NeighboursIn(call.world, guild);
  for (int uId : neighbours) {
    BonDocument member = MemberOf(guild, uId);
    member.Set("exp", member.GetInt("exp") + kContribution * TimesGiven(guild, uId, today, days));
    int timesToday = TimesGiven(guild, uId, today, std::min(days, 1));
    if (timesToday == 0) continue;
    member.Set("builds", timesToday);
    member.Set("expDataline", Now());
  }
  BonDocument hall = guild["builds"]["main"].AsBonDocument();
  int most = PointsFor(LevelOf(guild, "main")) - 1,  // the last step is left to players
      held = hall.GetInt("exp") + days * int(neighbours.size()) * kContribution;
  hall.Set("exp", std::max(hall.GetInt("exp"), std::min(most, held)));
}

void LetNeighboursAct(Call& call, BonDocument guild) {
  DateBuildings(call.world, guild);
  LetNeighboursBuild(call, guild);
  LetNeighboursApply(call, guild);
}

// --- in their own ones ---

constexpr const char* kAlone = "alone";  // of a guild: since when no player has been there

int DaysAlone(const BonDocument& guild) {
  return guild.Contains(kAlone) ? std::max(0, (Now() - guild.GetInt(kAlone)) / kDay) : 0;
}

int GivenBy(const BonDocument& guild, int uId) {
  int days = DaysAlone(guild), lastDay = guild.GetInt(kAlone) / kDay + days;
  return MemberOf(guild, uId).GetInt("exp") + kContribution * TimesGiven(guild, uId, lastDay, days);
}

void KeepGrowth(BonDocument guild) {
  if (!guild.Contains(kAlone)) return;
  for (const char* type : kGuildBuildings) {
    BonDocument building = guild["builds"][type].AsBonDocument();
    if (!building.Contains(kRisen)) building.Set(kRisen, guild[kAlone]);
  }
  for (int uId : MembersOf(guild)) MemberOf(guild, uId).Set("exp", GivenBy(guild, uId));
  guild.Remove(kAlone);
  guild.Remove(kLastDay);
}

// When a player was last there; if never, when the world began.
static int LastVisit(Call& call, const BonDocument& guild) {
  if (int day = guild.GetInt(kLastDay); day > 0) return int(call.world.Clock().StartOfDay(day));
  BonDocument row = RowOf(call.world, guild);
  return row.IsNone() ? Now() : guild.GetInt("cTime") + row.GetInt("days") * kDay;
}

MEANWHILE([](Call& call, int) {
  if (GuildIdOf(call.world, call.uId()) != 0) OwnGuild(call);
  for (BonDocument guild : GuildsByRank(call.world)) {
    if (!guild.Contains(kAlone) && !HasPlayers(call.world, guild)) guild.Set(kAlone, LastVisit(call, guild));
  }
})

}  // namespace server
