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

// Each neighbour gives something once a day.
static void LetNeighboursBuild(Call& call, BonDocument guild) {
  int today = call.world.Clock().DayOf(Now()), last = guild.GetInt(kLastDay);
  if (GoesOn(last, today)) return;
  int days = last == 0 ? 0 : std::max(0, today - last);
  guild.Set(kLastDay, today);
  BonDocument hall = guild["builds"]["main"].AsBonDocument();
  for (int uId : NeighboursIn(call.world, guild)) {
    BonDocument member = MemberOf(guild, uId);
    member.Set("exp", member.GetInt("exp") + days * kContribution);
    if (days > 0) {
      member.Set("builds", 1);
      member.Set("expDataline", Now());
    }
    int most = PointsFor(hall.GetInt("lv")) - 1;  // the last step is left to players
    hall.Set("exp", std::max(hall.GetInt("exp"), std::min(most, hall.GetInt("exp") + days * kContribution)));
  }
}

void LetNeighboursAct(Call& call, BonDocument guild) {
  LetNeighboursBuild(call, guild);
  LetNeighboursApply(call, guild);
}

// --- in their own ones ---

constexpr const char* kAlone = "alone";  // of a guild: since when no player has been there

int DaysAlone(const BonDocument& guild) {
  return guild.Contains(kAlone) ? std::max(0, (Now() - guild.GetInt(kAlone)) / kDay) : 0;
}

int GivenBy(const BonDocument& guild, int uId) {
  return MemberOf(guild, uId).GetInt("exp") + DaysAlone(guild) * kContribution;
}

void KeepGrowth(BonDocument guild) {
  if (!guild.Contains(kAlone)) return;
  for (const char* type : kGuildBuildings)
    guild["builds"][type].AsBonDocument().Set("lv", LevelOf(guild, type));
  for (int uId : MembersOf(guild)) MemberOf(guild, uId).Set("exp", GivenBy(guild, uId));
  guild.Remove(kAlone);
  guild.Remove(kLastDay);
}

// Where none has ever been, since the world began.
static int LastVisit(Call& call, const BonDocument& guild) {
  if (int day = guild.GetInt(kLastDay); day > 0) return int(call.world.Clock().StartOfDay(day));
  for (const BonValue& row : call.world.People()["guilds"].AsBonArray()) {
    if (row["gId"].AsInt() == guild.GetInt("gId")) return guild.GetInt("cTime") + row["days"].AsInt() * kDay;
  }
  return Now();
}

MEANWHILE([](Call& call, int) {
  if (GuildIdOf(call.world, call.uId()) != 0) OwnGuild(call);
  for (BonDocument guild : GuildsByRank(call.world)) {
    if (!guild.Contains(kAlone) && !HasPlayers(call.world, guild)) guild.Set(kAlone, LastVisit(call, guild));
  }
})

}  // namespace server
