// Guilds: people/guilds.txt has those of the neighbours, the world remembers what becomes of them. A guild's
// record holds for each member what it has given, bought and fostered there.
#pragma once

#include "server/social/social.h"

namespace server {

enum GuildRank { kMember, kAdministrator, kLeader };

BonDocument GuildOf(World& world, int uId);  // none for a player without one
int GuildIdOf(World& world, int uId);        // 0 without one
BonDocument GuildBy(World& world, int gId);  // refuses an unknown one
std::vector<BonDocument> GuildsByRank(World& world);
void Found(Call& call, const String& name);
void Disband(World& world, const BonDocument& guild);
int LeaderOf(const BonDocument& guild);
int DaysAway(const BonDocument& guild, int uId);  // of a missing leader; else 0

// The asking player's guild, with all that the neighbours did meanwhile; refuses players without one.
BonDocument OwnGuild(Call& call);
BonDocument MemberOf(const BonDocument& guild, int uId);  // refuses strangers
std::vector<int> MembersOf(const BonDocument& guild);
std::vector<int> NeighboursIn(World& world, const BonDocument& guild);
std::vector<int> ActiveIn(World& world, const BonDocument& guild);  // the same without a leader who is away
bool HasPlayers(World& world, const BonDocument& guild);
void AddMember(BonDocument guild, int uId, GuildRank rank);
void RemoveMember(World& world, const BonDocument& guild, int uId);  // whose client hears of it
void NeedRank(Call& call, const BonDocument& guild, GuildRank least);

// A building rises by itself kDaysForALevel after it last rose. So a player's help is always ahead of what
// the neighbours would have made of it without him.
int LevelOf(const BonDocument& guild, const char* building);
constexpr int kDaysForALevel = 60;
constexpr const char* kRisen = "risen";               // of a building where players have been: when that was
int FirstLevel(std::string_view building, int hall);  // in a new guild
int GivenBy(const BonDocument& guild, int uId);       // a member's contribution
void NeedHall(Call& call, const BonDocument& guild, const char* building);  // as high as the tables want
int MostMembers(const BonDocument& guild);

// The void rift may have closed since the player took a place there: then it thanks him.
void FollowRift(Call& call);

// The player's day as a member, which goes on in the next guild: "builds", the contributions, and the "shop".
BonDocument GuildDayOf(BonDocument player);

// As the client knows them: a line of the list, the whole guild, a member, the buildings.
BonDocument GuildCard(World& world, const BonDocument& guild);
BonDocument WholeGuild(Call& call, const BonDocument& guild);
BonDocument MemberCard(Call& call, const BonDocument& guild, int uId);
BonDocument BuildingCards(const BonDocument& guild);

// An application: neighbours think about it for a while.
void Apply(Call& call, BonDocument guild);
void NoteApplication(BonDocument guild, const BonDocument& player, BonDocument leader);
void Welcome(BonDocument player, BonDocument guild, int time = Now());    // makes a member, who is told so
void AcceptInto(World& world, BonDocument player, int leader, int time);  // the neighbour's answer

// What neighbours do in a player's guild, and want of its leader. Those refused or expelled don't ask again
// for a week.
void LetNeighboursAct(Call& call, BonDocument guild);
void TurnAway(BonDocument guild, int uId);
std::vector<int> WithoutGuild(World& world);  // those old enough for one

// What members give to a guild that no player is in follows the date. It is computed, and saved only once a
// player comes, so that a wrong clock leaves nothing behind.
int DaysAlone(const BonDocument& guild);  // 0 for a player's
void KeepGrowth(BonDocument guild);

constexpr std::string_view kGuildChannel = "guild_";  // a guild's chat: this and its number
constexpr const char* kGuildBuildings[] = {"main", "dinner", "pet", "shop", "mem", "7"};
constexpr const char* kDayTag = "dayTag";  // of a player: the building whose gift today has brought
constexpr int kGoldBuilds = 3;             // contributions a day that cost gold
constexpr int kContribution = 3;           // points for the building and the member
constexpr int kHighestHall = 10;
constexpr int PointsFor(int level) {  // to the next one
  return level * 15;
}

}  // namespace server
