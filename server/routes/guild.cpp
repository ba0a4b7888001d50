// Guilds: finding and founding one, joining, and what the ranks may do.
#include "server/guild.h"

#include <algorithm>

#include "core/text_util.h"

namespace server {
namespace {

using game::Concat;

BonDocument Rules(Request& ask) {
  return ask.world.Tables()["guild"].AsBonDocument();
}

// --- the list ---

BonDocument List(Request& ask) {
  constexpr int kPage = 6;
  String name = ask.p.GetString("guildName", "");
  std::vector<BonDocument> found = GuildsByRank(ask.world);
  std::erase_if(found, [&](const BonDocument& guild) {
    return !name.IsEmpty() && guild.GetString("gName").view().find(name.view()) == std::string_view::npos;
  });
  int pages = (int(found.size()) + kPage - 1) / kPage,
      page = std::clamp(ask.p.GetInt("page"), 0, std::max(0, pages - 1));
  BonArray guilds;
  for (int i = page * kPage; i < std::min(int(found.size()), (page + 1) * kPage); ++i) {
    guilds.Add(GuildCard(ask.world, found[size_t(i)]));
  }
  return {{"guilds", guilds}, {"guildPage", page}, {"guildPageCount", pages}};
}

// --- founding: the client books the gold itself ---

BonDocument Create(Request& ask) {
  constexpr int kLeast = 4, kMost = 20;
  String name = ask.p.GetString("gName");
  if (ask.player.GetInt("level") < Rules(ask).GetInt("reqLv"))
    throw Refusal(1, Concat("要达到", Rules(ask).GetInt("reqLv"), "级才能创建公会"));
  if (GuildIdOf(ask.world, ask.uId()) != 0) throw Refusal(1, "你已经在公会里了");
  if (game::GameUtil::UserTextValidityCheck(name, kLeast, kMost) != 0) throw Refusal(1, "这个名字不能用");
  for (const BonDocument& other : GuildsByRank(ask.world)) {
    if (other.GetString("gName") == name) throw Refusal(1, "已经有公会叫这个名字了");
  }
  Pay(ask, {.gold = Rules(ask).GetInt("createMoney")});
  Found(ask, name);
  return {{"myGuild", WholeGuild(ask.world, OwnGuild(ask))}};
}

// --- applications ---

BonDocument Applications(Request& ask) {
  BonDocument guild = OwnGuild(ask);
  NeedRank(ask, guild, kAdministrator);
  BonArray applications;
  for (const BonElement& application : guild["applys"].AsBonDocument()) {
    int uId = std::atoi(application.name.c_str());
    BonDocument player = ask.world.Player(uId);
    applications.Add(BonDocument{{"gId", guild["gId"]},
                                 {"uId", uId},
                                 {"uName", player["uName"]},
                                 {"uAvatar", player["uAvatar"].AsString()},
                                 {"uLv", player["level"]},
                                 {"cTime", application.value}});
  }
  return {{"myGuildJoinApplys", applications}};
}

int Applicant(Request& ask, const BonDocument& guild) {
  NeedRank(ask, guild, kAdministrator);
  int uId = ask.p.GetInt("uId2");
  if (guild["applys"][Concat(uId)].IsNone()) throw Refusal(1, "这份申请已经处理过了");
  return uId;
}

BonDocument Agree(Request& ask) {
  BonDocument guild = OwnGuild(ask);
  int uId = Applicant(ask, guild);
  if (int(MembersOf(guild).size()) >= MostMembers(guild)) throw Refusal(1, "公会已经没有空位了");
  guild["applys"].AsBonDocument().Remove(Concat(uId));
  if (GuildIdOf(ask.world, uId) != 0) throw Refusal(1, "对方已经加入别的公会了");
  Welcome(ask.world.Player(uId), guild);
  return {{"myGuild", GuildCard(ask.world, guild)}, {"newGuildMem", MemberCard(ask.world, guild, uId)}};
}

BonDocument Refuse(Request& ask) {
  BonDocument guild = OwnGuild(ask);
  guild["applys"].AsBonDocument().Remove(Concat(Applicant(ask, guild)));
  return BonDocument();
}

// --- ranks ---

BonDocument SetRank(Request& ask, GuildRank from, GuildRank to) {
  BonDocument guild = OwnGuild(ask), member = MemberOf(guild, ask.p.GetInt("uId2"));
  NeedRank(ask, guild, kLeader);
  if (member.GetInt("pos") != from) throw Refusal(1, "对方的职位已经变了");
  int administrators = 0;
  for (int uId : MembersOf(guild)) administrators += MemberOf(guild, uId).GetInt("pos") == kAdministrator;
  if (to == kAdministrator && administrators >= Rules(ask).GetInt("adminMax"))
    throw Refusal(1, "副会长已经够多了");
  member.Set("pos", int(to));
  return {{"myGuildMem", MemberCard(ask.world, guild, member.GetInt("uId"))}};
}

BonDocument HandOver(World& world, BonDocument guild, int uId) {
  BonDocument heir = MemberOf(guild, uId);
  for (int each : MembersOf(guild)) {
    BonDocument member = MemberOf(guild, each);
    if (member.GetInt("pos") == kLeader) member.Set("pos", int(kMember));
  }
  heir.Set("pos", int(kLeader));
  guild.Set("away", 0);
  return {{"myGuild", WholeGuild(world, guild)}};
}

BonDocument Usurp(Request& ask) {
  BonDocument guild = OwnGuild(ask);
  int leader = GuildCard(ask.world, guild).GetInt("uId");
  int absent = Now() - MemberCard(ask.world, guild, leader).GetInt("lastActivity");
  if (absent <= Rules(ask).GetInt("CDRExpireTime")) throw Refusal(1, "会长最近还来过");
  Pay(ask, {.diamonds = Rules(ask).GetInt("usurpFB")});
  HandOver(ask.world, guild, ask.uId());
  return {{"user", Purse(ask.player)}};
}

BonDocument Remove(Request& ask) {
  BonDocument guild = OwnGuild(ask), member = MemberOf(guild, ask.p.GetInt("uId2"));
  NeedRank(ask, guild, member.GetInt("pos") == kMember ? kAdministrator : kLeader);
  if (member.GetInt("pos") == kLeader) throw Refusal(1, "不能让会长离开");
  guild["mems"].AsBonDocument().Remove(Concat(member.GetInt("uId")));
  return {{"myGuild", GuildCard(ask.world, guild)}};
}

ROUTE(guild_getGuilds, "gs", "villagecp/guild/getGuilds", List)
ROUTE(guild_create, "gs", "villagecp/guild/create", Create)
ROUTE(guild_getJoinApplys, "gs", "villagecp/guild/getJoinApplys", Applications)
ROUTE(guild_agreeJoin, "gs", "villagecp/guild/agreeJoin", Agree)
ROUTE(guild_refuseJoin, "gs", "villagecp/guild/refuseJoin", Refuse)
ROUTE(guild_usurp, "gs", "villagecp/guild/usurp", Usurp)
ROUTE(guild_rmMem, "gs", "villagecp/guild/rmMem", Remove)
ROUTE(guild_upMem, "gs", "villagecp/guild/upMem",
      [](Request& ask) { return SetRank(ask, kMember, kAdministrator); })
ROUTE(guild_downMem, "gs", "villagecp/guild/downMem",
      [](Request& ask) { return SetRank(ask, kAdministrator, kMember); })

ROUTE(guild_getGuild, "gs", "villagecp/guild/getGuild", [](Request& ask) {
  bool hasGuild = GuildIdOf(ask.world, ask.uId()) != 0;
  return BonDocument{
      {"myGuild", hasGuild ? BonValue(WholeGuild(ask.world, OwnGuild(ask))) : BonValue(nullptr)}};
})

ROUTE(guild_getGuildOther, "gs", "villagecp/guild/getGuildOther", [](Request& ask) {
  return BonDocument{{"otherGuild", WholeGuild(ask.world, GuildBy(ask.world, ask.p.GetInt("gId")))}};
})

ROUTE(guild_join, "gs", "villagecp/guild/join", [](Request& ask) {
  Apply(ask, GuildBy(ask.world, ask.p.GetInt("gId")));
  return BonDocument();
})

ROUTE(guild_transCDR, "gs", "villagecp/guild/transCDR", [](Request& ask) {
  BonDocument guild = OwnGuild(ask);
  NeedRank(ask, guild, kLeader);
  return HandOver(ask.world, guild, ask.p.GetInt("uId2"));
})

ROUTE(guild_quit, "gs", "villagecp/guild/quit", [](Request& ask) {
  BonDocument guild = OwnGuild(ask);
  if (MemberOf(guild, ask.uId()).GetInt("pos") == kLeader) throw Refusal(1, "会长要先转让公会");
  guild["mems"].AsBonDocument().Remove(Concat(ask.uId()));
  return BonDocument();
})

ROUTE(guild_dismiss, "gs", "villagecp/guild/dismiss", [](Request& ask) {
  BonDocument guild = OwnGuild(ask);
  NeedRank(ask, guild, kLeader);
  Disband(ask.world, guild);
  return BonDocument();
})

ROUTE(guild_updateInfo, "gs", "villagecp/guild/updateInfo", [](Request& ask) {
  BonDocument guild = OwnGuild(ask);
  NeedRank(ask, guild, kAdministrator);
  guild.Set("notice", ask.p.GetString("notice", ""));
  return BonDocument{{"myGuild", GuildCard(ask.world, guild)}};
})

}  // namespace
}  // namespace server
