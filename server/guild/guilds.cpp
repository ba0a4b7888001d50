/*
 * Keeps the guilds' records in the world's store and answers who belongs to them, who leads them
 * and how high their buildings are. Lookups go through AllGuilds, which settles the neighbours'
 * guilds when the store is empty. The documents handed out are the stored ones, so setting a field
 * in them changes the guild. Joining runs from Apply to a neighbour's answer or a message to the
 * leader, and ends in Welcome and AddMember. Building levels are computed from a saved level and
 * the days passed, so the growth of a guild without players has to be saved before a player
 * enters.
 */
#include "server/guild/guild.h"

#include <algorithm>

#include "core/text/split.h"
#include "server/day.h"

namespace server {
namespace {

using game::Concat;

BonDocument NewGuild(int gId, const String& name, int hall) {
  BonDocument builds;
  for (const char* type : kGuildBuildings)
    builds.Set(type, BonDocument{{"lv", FirstLevel(type, hall)}, {"exp", 0}});
  return {{"gId", gId},       {"gName", name},         {"notice", "欢迎加入！"}, {"cTime", Now()},
          {"builds", builds}, {"mems", BonDocument()}, {"applys", BonDocument()}};
}

void SettleNeighbours(World& world, BonDocument guilds) {
  for (const BonValue& row : world.People()["guilds"].AsBonArray()) {
    BonDocument guild = NewGuild(row["gId"].AsInt(), row["gName"].AsString(), row["hall"].AsInt());
    guild.Set("notice", row["notice"]);
    // Dated back, so that the guild looks as old as its row says.
    guild.Set("cTime", Now() - row["days"].AsInt() * kDay);
    guild.Set("away", row["away"]);
    int place = 0;
    for (int uId : game::SplitInts(row["members"].AsString().view(), ',')) {
      // The order in the row decides the rank: the first is the leader, the second the
      // administrator, the others are plain members.
      AddMember(guild, uId, place == 0 ? kLeader : place == 1 ? kAdministrator : kMember);
      // AddMember starts with 0, so this has to follow it. After 100 days the first three have
      // given 200, 183 and 166. The place moves on only here, once the rank is chosen.
      guild["mems"][Concat(uId)].AsBonDocument().Set("exp", row["days"].AsInt() * 2 - place++ * 17);
    }
    guilds.Set(Concat(guild.GetInt("gId")), guild);
  }
}

BonDocument AllGuilds(World& world) {
  BonDocument guilds = world.Guilds();
  if (guilds.Count() == 0) SettleNeighbours(world, guilds);
  return guilds;
}

// A level of the main building weighs as much as 1000 points given: level 3 with 450 points is
// worth 3450.
int Worth(const BonDocument& guild) {
  int worth = LevelOf(guild, "main") * 1000;
  for (int uId : MembersOf(guild)) worth += GivenBy(guild, uId);
  return worth;
}

}  // namespace

// --- finding one ---

BonDocument GuildOf(World& world, int uId) {
  for (const BonElement& guild : AllGuilds(world)) {
    // The first match will do, as a player belongs to one guild at a time: Apply and AcceptInto
    // ask GuildIdOf before they go on.
    if (!guild.value["mems"][Concat(uId)].IsNone()) return guild.value.AsBonDocument();
  }
  return nullptr;
}

int GuildIdOf(World& world, int uId) {
  BonDocument guild = GuildOf(world, uId);
  return guild.IsNone() ? 0 : guild.GetInt("gId");
}

BonDocument GuildBy(World& world, int gId) {
  BonDocument guild = AllGuilds(world)[Concat(gId)].AsBonDocument();
  Need(!guild.IsNone(), "这个公会已经不在了");
  return guild;
}

std::vector<BonDocument> GuildsByRank(World& world) {
  std::vector<BonDocument> guilds;
  for (const BonElement& guild : AllGuilds(world)) guilds.push_back(guild.value.AsBonDocument());
  // Stable, so that guilds of equal worth keep their order and don't jump between pages of the
  // list.
  std::stable_sort(guilds.begin(), guilds.end(),
                   [](const BonDocument& a, const BonDocument& b) { return Worth(a) > Worth(b); });
  return guilds;
}

BonDocument OwnGuild(Call& call) {
  BonDocument guild = GuildOf(call.world, call.uId());
  Need(!guild.IsNone(), "你还没有加入公会");
  LetNeighboursAct(call, guild);
  return guild;
}

// What a member may do once a day; neighbours don't count.
EVERY_DAY([](Call& call) {
  FollowRift(call);  // its gift is still yesterday's
  Private(call.me).Set(kDayTag, "");
  Private(call.me).Remove("guildDay");
  BonDocument guild = GuildOf(call.world, call.uId());
  // What is cleared above belongs to the player and not to a guild, so it is done for those
  // without one too.
  if (guild.IsNone()) return;
  MemberOf(guild, call.uId()).Set("builds", 0);
  call.reply.Set("myGuildMem", MemberCard(call, guild, call.uId()));
})

// --- founding and leaving ---

// One that no guild has had: the chat of a former one is still there under its number.
static int NewNumber(World& world) {
  constexpr const char* kLast = "lastGuild";  // among the chats, since all among the guilds are guilds
  BonDocument guilds = AllGuilds(world), chats = world.Chats();
  // If 12 was the last, 13 is a guild and 14 still has a chat, the new number is 15.
  int gId = chats.GetInt(kLast) + 1;
  while (guilds.Contains(Concat(gId)) || chats.Contains(Concat(kGuildChannel, gId))) ++gId;
  // Remembered even if the guild is disbanded before anybody writes in its chat, so the number
  // isn't given out again.
  chats.Set(kLast, gId);
  return gId;
}

// Two neighbours come along at once, so that nobody begins alone.
void Found(Call& call, const String& name) {
  constexpr size_t kCompanions = 2;
  BonDocument guilds = AllGuilds(call.world);
  int gId = NewNumber(call.world);
  BonDocument guild = NewGuild(gId, name, 1);
  AddMember(guild, call.uId(), kLeader);
  std::vector<int> free = WithoutGuild(call.world);
  // There may be fewer than two free neighbours; a plain resize to two would then add members with
  // the number 0.
  free.resize(std::min(free.size(), kCompanions));
  for (int uId : free) AddMember(guild, uId, kMember);
  guilds.Set(Concat(gId), guild);
}

void Disband(World& world, const BonDocument& guild) {
  // MembersOf returns a list of its own, so members can be removed during the loop. Going through
  // RemoveMember lets the players among them hear of it.
  for (int uId : MembersOf(guild)) RemoveMember(world, guild, uId);
  AllGuilds(world).Remove(Concat(guild.GetInt("gId")));
}

void Apply(Call& call, BonDocument guild) {
  Need(GuildIdOf(call.world, call.uId()) == 0, "你已经在公会里了");
  Need(int(MembersOf(guild).size()) < MostMembers(guild), "这个公会已经满员了");
  for (int uId : NeighboursIn(call.world, guild)) {
    // The neighbour with the lowest number who holds an office answers. Only if there is none does
    // the application go to the leader, who is then a player.
    if (MemberOf(guild, uId).GetInt("pos") == kMember) continue;
    guild.EnsureBonDocument("applys").Set(Concat(call.uId()), Now());
    return Expect(call.me, "guild", uId);
  }
  NoteApplication(guild, call.me, call.world.Player(LeaderOf(guild)));
}

// Once: whoever asks again is on the list already.
void NoteApplication(BonDocument guild, const BonDocument& player, BonDocument leader) {
  BonDocument applys = guild.EnsureBonDocument("applys");
  String uId = player["uId"].AsString();
  // Asked before the entry is set below, or the leader would get no message at all. A repeated
  // application only renews its time.
  if (!applys.Contains(uId.view()))
    SendSystemMessage(leader, Concat(player.GetString("uName"), "想加入你的公会。"), kWantsToJoin,
                      BonDocument{{kWhoWantsToJoin, player["uId"]}});
  applys.Set(uId, Now());
}

void AcceptInto(World& world, BonDocument player, int leader, int time) {
  BonDocument guild = GuildOf(world, leader);
  int uId = player.GetInt("uId");
  // Time has passed since the application: the neighbour may have left the guild, or the player
  // may have joined another. The answer then lapses silently.
  if (guild.IsNone() || GuildIdOf(world, uId) != 0) return;
  Welcome(player, guild, time);
}

void Welcome(BonDocument player, BonDocument guild, int time) {
  // Must come before AddMember. With a player in it DaysAlone is 0, and the levels gained by date
  // alone would be lost.
  if (!IsNeighbour(player)) KeepGrowth(guild);
  AddMember(guild, player.GetInt("uId"), kMember);
  SendSystemMessage(player, Concat("欢迎！你现在是", guild.GetString("gName"), "的会员了。"), 1, nullptr,
                    time);
  Social(player).Set(kGuildNews, 1);
}

// --- members ---

int LeaderOf(const BonDocument& guild) {
  for (const BonElement& member : guild["mems"].AsBonDocument()) {
    if (member.value["pos"].AsInt() == kLeader) return member.value["uId"].AsInt();
  }
  return 0;
}

int DaysAway(const BonDocument& guild, int uId) {
  // "away" is stored once for the guild and counts for whoever leads it, so a change of leader has
  // to reset it.
  return LeaderOf(guild) == uId ? guild.GetInt("away") : 0;
}

std::vector<int> MembersOf(const BonDocument& guild) {
  std::vector<int> uIds;
  for (const BonElement& member : guild["mems"].AsBonDocument()) uIds.push_back(member.value["uId"].AsInt());
  return uIds;
}

std::vector<int> NeighboursIn(World& world, const BonDocument& guild) {
  std::vector<int> uIds = MembersOf(guild);
  std::erase_if(uIds, [&](int uId) { return !IsNeighbour(world.Player(uId)); });
  // NextHost searches this list with upper_bound, which needs rising numbers. The turns at
  // banquets and at the rift follow this order too.
  std::sort(uIds.begin(), uIds.end());
  return uIds;
}

std::vector<int> ActiveIn(World& world, const BonDocument& guild) {
  std::vector<int> uIds = NeighboursIn(world, guild);
  std::erase_if(uIds, [&](int uId) { return DaysAway(guild, uId) > 0; });
  return uIds;
}

bool HasPlayers(World& world, const BonDocument& guild) {
  // With 5 members of whom 5 are neighbours there is no player; with 4 neighbours there is one.
  return NeighboursIn(world, guild).size() < MembersOf(guild).size();
}

void AddMember(BonDocument guild, int uId, GuildRank rank) {
  // Replaces an earlier entry under the same number, so points and date begin anew.
  guild["mems"].AsBonDocument().Set(
      Concat(uId),
      BonDocument{{"uId", uId}, {"pos", int(rank)}, {"exp", 0}, {"points", 0}, {"jTime", Now()}});
  // Whoever is in no longer applies. Code that wants to find the application has to do so before
  // this.
  guild["applys"].AsBonDocument().Remove(Concat(uId));
}

void RemoveMember(World& world, const BonDocument& guild, int uId) {
  guild["mems"].AsBonDocument().Remove(Concat(uId));
  if (BonDocument player = world.Player(uId); !IsNeighbour(player)) Social(player).Set(kGuildNews, 1);
}

BonDocument GuildDayOf(BonDocument player) {
  return Private(player).EnsureBonDocument("guildDay");
}

BonDocument MemberOf(const BonDocument& guild, int uId) {
  BonDocument member = guild["mems"][Concat(uId)].AsBonDocument();
  Need(!member.IsNone(), "公会里没有这个人");
  return member;
}

void NeedRank(Call& call, const BonDocument& guild, GuildRank least) {
  // Compares the numbers of GuildRank, which are also what the records hold: the ranks must stay
  // in rising order.
  Need(MemberOf(guild, call.uId()).GetInt("pos") >= least, "你的职位还不能这样做");
}

// --- buildings ---

int FirstLevel(std::string_view building, int hall) {
  // A hall of 4 starts with the other buildings at 3, a hall of 1 with all at 1.
  return building == "main" ? hall : std::max(1, hall - 1);
}

int LevelOf(const BonDocument& guild, const char* building) {
  BonDocument built = guild["builds"][building].AsBonDocument();
  int days = built.Contains(kRisen) ? (Now() - built.GetInt(kRisen)) / kDay : DaysAlone(guild);
  // Saved level 3, risen 130 days ago: 3 + 130 / 60 makes 5. Days below zero, from a clock set
  // back, count as none, and the level ends at kHighestHall.
  return std::min(kHighestHall, built.GetInt("lv") + std::max(0, days) / kDaysForALevel);
}

void NeedHall(Call& call, const BonDocument& guild, const char* building) {
  // The tables have this building's rules under another key.
  const char* table = std::string_view(building) == "7" ? "seven" : building;
  int needed = call.world.Tables()["guild"][table]["reqGLv"].AsInt();
  Need(LevelOf(guild, "main") >= needed, Concat("议事堂要达到", needed, "级"));
}

int MostMembers(const BonDocument& guild) {
  // From 10 members at level 1 to 28 at level 10.
  return 8 + 2 * LevelOf(guild, "mem");
}

}  // namespace server
