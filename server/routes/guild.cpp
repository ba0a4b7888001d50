// Guilds: finding and founding one, joining, and what the ranks may do.
#include "server/guild.h"

#include <algorithm>

#include "core/text_util.h"

namespace server {
namespace {

using game::Concat;

// Serves the guild list, founding, applications, ranks, removal and leaving. Handlers fetch a
// guild, check the caller's rank or the state of the guild, change the documents in place and
// build any reply from the changed data. Members sit in the guild's mems and open applications in
// applys, both keyed by player id as text. Leadership moves through HandOver, and the routes for
// removing a member or quitting refuse to let the leader go.
BonDocument Rules(Call& call) {
  return call.world.Tables()["guild"].AsBonDocument();
}

// --- the list ---

BonDocument List(Call& call) {
  constexpr int kPage = 6;
  String name = call.p.GetString("guildName", "");
  std::vector<BonDocument> found = GuildsByRank(call.world);
  std::erase_if(found, [&](const BonDocument& guild) {
    return !name.IsEmpty() && guild.GetString("gName").view().find(name.view()) == std::string_view::npos;
  });
  // Rounds up, so 13 guilds make 3 pages, numbered from 0. With none found pages is 0, and the max
  // keeps clamp's upper bound from falling below its lower one.
  int pages = (int(found.size()) + kPage - 1) / kPage,
      page = std::clamp(call.p.GetInt("page"), 0, std::max(0, pages - 1));
  BonArray guilds;
  for (int i = page * kPage; i < std::min(int(found.size()), (page + 1) * kPage); ++i) {
    guilds.Add(GuildCard(call.world, found[size_t(i)]));
  }
  return {{"guilds", guilds}, {"guildPage", page}, {"guildPageCount", pages}};
}

// --- founding: the client books the gold itself ---

BonDocument Create(Call& call) {
  constexpr int kLeast = 4, kMost = 20;
  String name = call.p.GetString("gName");
  if (call.me.GetInt("level") < Rules(call).GetInt("reqLv"))
    throw Refusal(1, Concat("要达到", Rules(call).GetInt("reqLv"), "级才能创建公会"));
  if (GuildIdOf(call.world, call.uId()) != 0) throw Refusal(1, "你已经在公会里了");
  if (game::GameUtil::UserTextValidityCheck(name, kLeast, kMost) != 0) throw Refusal(1, "这个名字不能用");
  for (const BonDocument& other : GuildsByRank(call.world)) {
    if (other.GetString("gName") == name) throw Refusal(1, "已经有公会叫这个名字了");
  }
  // Comes after the refusals above, so that a name or level that does not pass costs nothing, and
  // before Found, so that a failed payment founds nothing.
  Pay(call, {.gold = Rules(call).GetInt("createMoney")});
  Found(call, name);
  return {{"myGuild", WholeGuild(call.world, OwnGuild(call))}};
}

// --- applications ---

BonDocument Applications(Call& call) {
  BonDocument guild = OwnGuild(call);
  NeedRank(call, guild, kAdministrator);
  BonArray applications;
  // The key is the applicant's id; name, avatar and level are read from the player's present data,
  // not from the time of applying.
  for (const BonElement& application : guild["applys"].AsBonDocument()) {
    int uId = std::atoi(application.name.c_str());
    BonDocument player = call.world.Player(uId);
    applications.Add(BonDocument{{"gId", guild["gId"]},
                                 {"uId", uId},
                                 {"uName", player["uName"]},
                                 {"uAvatar", player["uAvatar"].AsString()},
                                 {"uLv", player["level"]},
                                 {"cTime", application.value}});
  }
  return {{"myGuildJoinApplys", applications}};
}

// Agree and Refuse both go through here. It checks the rank before looking at the request and
// refuses an id with no open application, as when another administrator has dealt with it.
int Applicant(Call& call, const BonDocument& guild) {
  NeedRank(call, guild, kAdministrator);
  int uId = call.p.GetInt("uId2");
  if (guild["applys"][Concat(uId)].IsNone()) throw Refusal(1, "这份申请已经处理过了");
  return uId;
}

BonDocument Agree(Call& call) {
  BonDocument guild = OwnGuild(call);
  int uId = Applicant(call, guild);
  // A full guild is refused before the application is removed, so it can still be accepted when a
  // place is free.
  if (int(MembersOf(guild).size()) >= MostMembers(guild)) throw Refusal(1, "公会已经没有空位了");
  // Removed before the next check, so an applicant who has joined elsewhere leaves the list though
  // the call is refused.
  guild["applys"].AsBonDocument().Remove(Concat(uId));
  if (GuildIdOf(call.world, uId) != 0) throw Refusal(1, "对方已经加入别的公会了");
  Welcome(call.world.Player(uId), guild);
  return {{"myGuild", GuildCard(call.world, guild)}, {"newGuildMem", MemberCard(call.world, guild, uId)}};
}

BonDocument Refuse(Call& call) {
  BonDocument guild = OwnGuild(call);
  guild["applys"].AsBonDocument().Remove(Concat(Applicant(call, guild)));
  return BonDocument();
}

// --- ranks ---

BonDocument SetRank(Call& call, GuildRank from, GuildRank to) {
  BonDocument guild = OwnGuild(call), member = MemberOf(guild, call.p.GetInt("uId2"));
  NeedRank(call, guild, kLeader);
  // The client acts on a rank it saw earlier; this stops a second promotion or demotion of the
  // same member.
  if (member.GetInt("pos") != from) throw Refusal(1, "对方的职位已经变了");
  int administrators = 0;
  // The comparison adds 1 or 0. A member being promoted is not among those counted, as the check
  // above saw to, so with adminMax 2 a third is refused.
  for (int uId : MembersOf(guild)) administrators += MemberOf(guild, uId).GetInt("pos") == kAdministrator;
  if (to == kAdministrator && administrators >= Rules(call).GetInt("adminMax"))
    throw Refusal(1, "副会长已经够多了");
  member.Set("pos", int(to));
  return {{"myGuildMem", MemberCard(call.world, guild, member.GetInt("uId"))}};
}

BonDocument HandOver(World& world, BonDocument guild, int uId) {
  BonDocument heir = MemberOf(guild, uId);
  // The heir is promoted after this loop, so a leader who names himself ends up leader again.
  for (int each : MembersOf(guild)) {
    BonDocument member = MemberOf(guild, each);
    if (member.GetInt("pos") == kLeader) member.Set("pos", int(kMember));
  }
  heir.Set("pos", int(kLeader));
  guild.Set("away", 0);
  return {{"myGuild", WholeGuild(world, guild)}};
}

BonDocument Usurp(Call& call) {
  BonDocument guild = OwnGuild(call);
  int leader = GuildCard(call.world, guild).GetInt("uId");
  int absent = Now() - MemberCard(call.world, guild, leader).GetInt("lastActivity");
  // No rank is asked for; what counts is the leader's absence, and one of exactly CDRExpireTime is
  // still too short.
  if (absent <= Rules(call).GetInt("CDRExpireTime")) throw Refusal(1, "会长最近还来过");
  // Pay throws when it fails, so it has to stand before HandOver.
  Pay(call, {.diamonds = Rules(call).GetInt("usurpFB")});
  HandOver(call.world, guild, call.uId());
  return {{"user", Purse(call.me)}};
}

BonDocument Remove(Call& call) {
  BonDocument guild = OwnGuild(call), member = MemberOf(guild, call.p.GetInt("uId2"));
  // The rank asked for depends on the target: kAdministrator for a plain member, kLeader for the
  // rest, so administrators cannot put each other out.
  NeedRank(call, guild, member.GetInt("pos") == kMember ? kAdministrator : kLeader);
  if (member.GetInt("pos") == kLeader) throw Refusal(1, "不能让会长离开");
  guild["mems"].AsBonDocument().Remove(Concat(member.GetInt("uId")));
  return {{"myGuild", GuildCard(call.world, guild)}};
}

ROUTE_BY_NAME(guild_getGuilds, "gs", "villagecp/guild/getGuilds", List)
ROUTE_BY_NAME(guild_create, "gs", "villagecp/guild/create", Create)
ROUTE_BY_NAME(guild_getJoinApplys, "gs", "villagecp/guild/getJoinApplys", Applications)
ROUTE_BY_NAME(guild_agreeJoin, "gs", "villagecp/guild/agreeJoin", Agree)
ROUTE_BY_NAME(guild_refuseJoin, "gs", "villagecp/guild/refuseJoin", Refuse)
ROUTE_BY_NAME(guild_usurp, "gs", "villagecp/guild/usurp", Usurp)
ROUTE_BY_NAME(guild_rmMem, "gs", "villagecp/guild/rmMem", Remove)
ROUTE_BY_NAME(guild_upMem, "gs", "villagecp/guild/upMem",
              [](Call& call) { return SetRank(call, kMember, kAdministrator); })
ROUTE_BY_NAME(guild_downMem, "gs", "villagecp/guild/downMem",
              [](Call& call) { return SetRank(call, kAdministrator, kMember); })

ROUTE_BY_NAME(guild_getGuild, "gs", "villagecp/guild/getGuild", [](Call& call) {
  // OwnGuild is called only when there is a guild; a player without one gets a null myGuild.
  bool hasGuild = GuildIdOf(call.world, call.uId()) != 0;
  return BonDocument{
      {"myGuild", hasGuild ? BonValue(WholeGuild(call.world, OwnGuild(call))) : BonValue(nullptr)}};
})

ROUTE_BY_NAME(guild_getGuildOther, "gs", "villagecp/guild/getGuildOther", [](Call& call) {
  return BonDocument{{"otherGuild", WholeGuild(call.world, GuildBy(call.world, call.p.GetInt("gId")))}};
})

ROUTE_BY_NAME(guild_join, "gs", "villagecp/guild/join", [](Call& call) {
  Apply(call, GuildBy(call.world, call.p.GetInt("gId")));
  return BonDocument();
})

ROUTE_BY_NAME(guild_transCDR, "gs", "villagecp/guild/transCDR", [](Call& call) {
  BonDocument guild = OwnGuild(call);
  NeedRank(call, guild, kLeader);
  return HandOver(call.world, guild, call.p.GetInt("uId2"));
})

ROUTE_BY_NAME(guild_quit, "gs", "villagecp/guild/quit", [](Call& call) {
  BonDocument guild = OwnGuild(call);
  if (MemberOf(guild, call.uId()).GetInt("pos") == kLeader) throw Refusal(1, "会长要先转让公会");
  // Points, shop and fostered pets are kept in this entry and go with it.
  guild["mems"].AsBonDocument().Remove(Concat(call.uId()));
  return BonDocument();
})

ROUTE_BY_NAME(guild_dismiss, "gs", "villagecp/guild/dismiss", [](Call& call) {
  BonDocument guild = OwnGuild(call);
  NeedRank(call, guild, kLeader);
  Disband(call.world, guild);
  return BonDocument();
})

ROUTE_BY_NAME(guild_updateInfo, "gs", "villagecp/guild/updateInfo", [](Call& call) {
  BonDocument guild = OwnGuild(call);
  NeedRank(call, guild, kAdministrator);
  // A request without a notice clears the old one.
  guild.Set("notice", call.p.GetString("notice", ""));
  return BonDocument{{"myGuild", GuildCard(call.world, guild)}};
})

}  // namespace
}  // namespace server
