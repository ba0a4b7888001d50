// Guilds as the client knows them.
#include <algorithm>

#include "core/text/split.h"
#include "server/competition/competition.h"
#include "server/guild/guild.h"

namespace server {

// When a member was last there. The player who asks is there now.
static int LastActivity(const Call& call, const BonDocument& guild, const BonDocument& member) {
  // The asking player counts as present whatever the record says. For others, days of absence
  // noted by the guild come before the last login: 2 days give now minus 48 hours.
  int uId = member.GetInt("uId"), away = DaysAway(guild, uId);
  if (uId == call.uId()) return Now();
  return away > 0 ? Now() - away * kDay : Base(call.world.Player(uId)).GetInt("lastLogin");
}

BonDocument MemberCard(Call& call, const BonDocument& guild, int uId) {
  World& world = call.world;
  BonDocument member = MemberOf(guild, uId), player = world.Player(uId),
              rules = world.Tables()["guild"].AsBonDocument();
  // Goes below zero once the turns for gold are used up, and the diamond price is reckoned from
  // that: with a base of 10 and a step of 5, 0 left costs 10 and -2 left costs 20. The route for
  // contributions tests the same number.
  int left = kGoldBuilds - (IsNeighbour(player) ? member : GuildDayOf(player)).GetInt("builds"),
      step = game::ParseInt(rules.GetString("buildFBAdd").view()).value_or(0);
  return {{"gId", guild["gId"]},
          {"uId", uId},
          {"uName", player["uName"]},
          {"uAvatar", player["uAvatar"].AsString()},
          {"uLv", player["level"]},
          {"jTime", member["jTime"]},
          {"pos", member["pos"]},
          {"exp", GivenBy(guild, uId)},
          {"expDataline", member.GetInt("expDataline")},
          {"expTimes", member.GetInt("builds")},
          {"leftExpTimes", left},
          {"dayTag", Private(player).GetString(kDayTag, "")},
          {"buildFB", rules.GetInt("buildFB") + step * std::max(0, -left)},
          {"lastActivity", LastActivity(call, guild, member)},
          {"cup", CupsOf(world, player)},
          {"sId", player["serverId"]},
          {"wLv", player.GetInt("wLv")}};
}

// From 10,000 on, the client shows it in units of 10,000.
static int GoldToBuild(int level) {
  constexpr int kGold = 3000, kMany = 10000;
  int gold = kGold * level;
  // Rounded down to what the client can show, so that the price paid is the price seen: level 3
  // costs 9000, level 4 costs 10,000 instead of 12,000, level 7 costs 20,000 instead of 21,000.
  return gold < kMany ? gold : gold - gold % kMany;
}

BonDocument BuildingCards(const BonDocument& guild) {
  BonDocument cards;
  for (const char* type : kGuildBuildings) {
    // The hall's level limits all other buildings through lvMax, while the hall has a fixed limit.
    // Grow decides by these values, and the route for contributions charges buildMoney, so a
    // change here alters the rules and not just the display.
    int level = LevelOf(guild, type);
    bool isHall = std::string_view(type) == "main";
    cards.Set(type, BonDocument{{"bType", type},
                                {"lv", level},
                                {"lvMax", isHall ? kHighestHall : LevelOf(guild, "main")},
                                {"exp", guild["builds"][type]["exp"]},
                                {"expMax", PointsFor(level)},
                                {"buildMoney", GoldToBuild(level)},
                                {"memMax", MostMembers(guild)},
                                {"petMax", 2 + level}});
  }
  return cards;
}

BonDocument GuildCard(World& world, const BonDocument& guild) {
  BonDocument card{{"gId", guild["gId"]},           {"gName", guild["gName"]},
                   {"gLv", LevelOf(guild, "main")}, {"cTime", guild["cTime"]},
                   {"notice", guild["notice"]},     {"memCount", int(MembersOf(guild).size())},
                   {"memMax", MostMembers(guild)}};
  // The leader is found by position among the members; the guild's card carries that member's
  // number and name.
  for (const BonElement& member : guild["mems"].AsBonDocument()) {
    if (member.value["pos"].AsInt() != kLeader) continue;
    card.Set("uId", member.value["uId"]);
    card.Set("uName", world.Player(member.value["uId"].AsInt())["uName"]);
  }
  int rank = 1;
  // The rank is the place in the sorted list, counted from 1, and is worked out for each card. A
  // guild that isn't in the list gets no rank.
  for (const BonDocument& other : GuildsByRank(world)) {
    if (other.GetInt("gId") == guild.GetInt("gId")) card.Set("rank", rank);
    ++rank;
  }
  return card;
}

BonDocument WholeGuild(Call& call, const BonDocument& guild) {
  // The short card comes first and is then extended with members and buildings. Each member's card
  // looks up the player anew, so the answer shows present names and levels.
  BonDocument whole = GuildCard(call.world, guild);
  BonArray members;
  for (int uId : MembersOf(guild)) members.Add(MemberCard(call, guild, uId));
  whole.Set("mems", members);
  whole.Set("builds", BuildingCards(guild));
  return whole;
}

}  // namespace server
