// Guilds: finding and founding one, joining, and what the ranks may do.
#include <algorithm>

#include "core/text/split.h"
#include "core/text_util.h"
#include "data/rules/guild.h"
#include "net/requests/village_g_to_m.h"
#include "server/guild/guild.h"

namespace server {
namespace {

using namespace game;  // its requests

BonDocument Rules(Call& call) {
  return call.world.Tables()["guild"].AsBonDocument();
}

// --- the list ---

ROUTE([](Call& call, const UL_villagecp_guild_getGuilds& asked) {
  constexpr int kPage = 6;
  std::vector<BonDocument> found = GuildsByRank(call.world);
  // An empty name keeps all guilds; otherwise the name has to contain the text asked for, with the
  // same upper and lower case.
  std::erase_if(found, [&](const BonDocument& guild) {
    return !asked.guildName.IsEmpty() &&
           guild.GetString("gName").view().find(asked.guildName.view()) == std::string_view::npos;
  });
  // Pages count from 0 and are rounded up: 13 guilds make (13 + 5) / 6 = 3 pages, the last with
  // one guild. A page outside is moved to the nearest one. If nothing is found there are 0 pages,
  // page 0 is reported and the loop below adds nothing.
  int count = int(found.size()), pages = (count + kPage - 1) / kPage,
      page = std::clamp(asked.page, 0, std::max(0, pages - 1));
  BonArray guilds;
  for (int i = page * kPage; i < std::min(count, (page + 1) * kPage); ++i)
    guilds.Add(GuildCard(call.world, found[size_t(i)]));
  call.reply = {{"guilds", guilds}, {"guildPage", page}, {"guildPageCount", pages}};
})

ROUTE([](Call& call, const UL_villagecp_guild_getGuild&) {
  // Asked first because OwnGuild refuses players without a guild, while here having none is a
  // normal answer, sent as null.
  bool hasGuild = GuildIdOf(call.world, call.uId()) != 0;
  call.reply.Set("myGuild", hasGuild ? BonValue(WholeGuild(call, OwnGuild(call))) : BonValue(nullptr));
})

ROUTE([](Call& call, const UL_villagecp_guild_getGuildOther& asked) {
  call.reply.Set("otherGuild", WholeGuild(call, GuildBy(call.world, asked.gId)));
})

// --- founding and leaving ---

ROUTE([](Call& call, const UL_villagecp_guild_create& asked) {
  int level = Rules(call).GetInt("reqLv");
  Need(call.me.GetInt("level") >= level, Concat("要达到", level, "级才能创建公会"));
  Need(GuildIdOf(call.world, call.uId()) == 0, "你已经在公会里了");
  Need(GameUtil::UserTextValidityCheck(asked.gName, GuildRules::kShortestName, GuildRules::kLongestName) == 0,
       "这个名字不能用");
  // Only an exactly equal name counts as taken.
  for (const BonDocument& other : GuildsByRank(call.world))
    Need(other.GetString("gName") != asked.gName, "已经有公会叫这个名字了");
  // Comes after the checks, so a refused name or level costs nothing, and before Found, so that no
  // guild arises unpaid.
  Pay(call, {.gold = Rules(call).GetInt("createMoney")});
  call.clientBooks = {"money"};
  Found(call, asked.gName);
  call.reply.Set("myGuild", WholeGuild(call, OwnGuild(call)));
})

ROUTE([](Call& call, const UL_villagecp_guild_join& asked) { Apply(call, GuildBy(call.world, asked.gId)); })

ROUTE([](Call& call, const UL_villagecp_guild_quit&) {
  BonDocument guild = OwnGuild(call);
  // Otherwise the guild would go on without a leader, and LeaderOf would return 0.
  Need(MemberOf(guild, call.uId()).GetInt("pos") != kLeader, "会长要先转让公会");
  RemoveMember(call.world, guild, call.uId());
})

ROUTE([](Call& call, const UL_villagecp_guild_dismiss&) {
  BonDocument guild = OwnGuild(call);
  NeedRank(call, guild, kLeader);
  Disband(call.world, guild);
})

// --- applications ---

ROUTE([](Call& call, const UL_villagecp_guild_getJoinApplys&) {
  BonDocument guild = OwnGuild(call);
  NeedRank(call, guild, kAdministrator);
  BonArray applications;
  // The entry's name is the applicant's number, its value the time of applying.
  for (const BonElement& application : guild["applys"].AsBonDocument()) {
    int uId = ParseInt(application.name.view()).value_or(0);
    BonDocument player = call.world.Player(uId);
    applications.Add(BonDocument{{"gId", guild["gId"]},
                                 {"uId", uId},
                                 {"uName", player["uName"]},
                                 {"uAvatar", player["uAvatar"].AsString()},
                                 {"uLv", player["level"]},
                                 {"cTime", application.value}});
  }
  call.reply.Set("myGuildJoinApplys", applications);
})

void CloseApplication(Call& call, BonDocument guild, int uId) {
  NeedRank(call, guild, kAdministrator);
  // Two officers may answer the same application; the second one is told that it is settled.
  Need(!guild["applys"][Concat(uId)].IsNone(), "这份申请已经处理过了");
  guild["applys"].AsBonDocument().Remove(Concat(uId));
  // Goes through all members and not just the leader: the message went to whoever led the guild at
  // that time, and the office may have changed hands since.
  for (int member : MembersOf(guild)) TakeBack(call.world.Player(member), kWantsToJoin, kWhoWantsToJoin, uId);
}

ROUTE([](Call& call, const UL_villagecp_guild_agreeJoin& asked) {
  BonDocument guild = OwnGuild(call);
  // Has to run before Welcome: AddMember strikes the application from the list itself, and this
  // call would then take it for settled and refuse.
  CloseApplication(call, guild, asked.uId2);
  Need(int(MembersOf(guild).size()) < MostMembers(guild), "公会已经没有空位了");
  // The applicant may have been accepted elsewhere while this application was waiting.
  Need(GuildIdOf(call.world, asked.uId2) == 0, "对方已经加入别的公会了");
  Welcome(call.world.Player(asked.uId2), guild);
  call.reply = {{"myGuild", GuildCard(call.world, guild)},
                {"newGuildMem", MemberCard(call, guild, asked.uId2)}};
})

// Refusing a settled application changes nothing: the player may still have its message. So may a former
// leader, who no longer decides.
ROUTE([](Call& call, const UL_villagecp_guild_refuseJoin& asked) {
  BonDocument guild = OwnGuild(call);
  if (MemberOf(guild, call.uId()).GetInt("pos") == kMember)
    return TakeBack(call.me, kWantsToJoin, kWhoWantsToJoin, asked.uId2);
  if (guild["applys"][Concat(asked.uId2)].IsNone()) return;
  CloseApplication(call, guild, asked.uId2);
  TurnAway(guild, asked.uId2);
})

// --- ranks ---

void SetRank(Call& call, int uId, GuildRank from, GuildRank to) {
  BonDocument guild = OwnGuild(call), member = MemberOf(guild, uId);
  NeedRank(call, guild, kLeader);
  // The client may show an old rank, so the change happens only from the rank it assumes. As the
  // routes below pass only member and administrator as `from`, a leader can't lose his office this
  // way.
  Need(member.GetInt("pos") == from, "对方的职位已经变了");
  int administrators = 0;
  for (int each : MembersOf(guild)) administrators += MemberOf(guild, each).GetInt("pos") == kAdministrator;
  // The limit holds for promotions only; a demotion passes however many administrators there are.
  // If adminMax were 2, a third one would be refused.
  Need(to != kAdministrator || administrators < Rules(call).GetInt("adminMax"), "副会长已经够多了");
  member.Set("pos", int(to));
  call.reply.Set("myGuildMem", MemberCard(call, guild, uId));
}

ROUTE([](Call& call, const UL_villagecp_guild_upMem& asked) {
  SetRank(call, asked.uId2, kMember, kAdministrator);
})
ROUTE([](Call& call, const UL_villagecp_guild_downMem& asked) {
  SetRank(call, asked.uId2, kAdministrator, kMember);
})

void HandOver(BonDocument guild, int uId) {
  // Fetched first, so that a stranger is refused before anybody has lost his rank.
  BonDocument heir = MemberOf(guild, uId);
  for (int each : MembersOf(guild)) {
    BonDocument member = MemberOf(guild, each);
    // The former leader becomes a plain member, not an administrator.
    if (member.GetInt("pos") == kLeader) member.Set("pos", int(kMember));
  }
  // Must follow the loop: if the heir is already the leader, the loop has just made him a member,
  // and this gives the office back.
  heir.Set("pos", int(kLeader));
  // The days belonged to the former leader. Left standing, they would count for the new one, and
  // ActiveIn would leave him out if he is a neighbour.
  guild.Set("away", 0);
}

ROUTE([](Call& call, const UL_villagecp_guild_transCDR& asked) {
  BonDocument guild = OwnGuild(call);
  NeedRank(call, guild, kLeader);
  HandOver(guild, asked.uId2);
  call.reply.Set("myGuild", WholeGuild(call, guild));
})

// A leader who stays away can be replaced.
ROUTE([](Call& call, const UL_villagecp_guild_usurp&) {
  BonDocument guild = OwnGuild(call);
  int leader = GuildCard(call.world, guild).GetInt("uId");
  int absent = Now() - MemberCard(call, guild, leader).GetInt("lastActivity");
  // No rank is asked for: any member may take over once the leader's last activity lies further
  // back than CDRExpireTime. Exactly that long isn't enough.
  Need(absent > Rules(call).GetInt("CDRExpireTime"), "会长最近还来过");
  // Paid only when the absence is certain, and before the office changes hands.
  Pay(call, {.diamonds = Rules(call).GetInt("usurpFB")});
  HandOver(guild, call.uId());
})

ROUTE([](Call& call, const UL_villagecp_guild_rmMem& asked) {
  BonDocument guild = OwnGuild(call), member = MemberOf(guild, asked.uId2);
  // It takes an administrator to remove a plain member, but the leader to remove an administrator.
  NeedRank(call, guild, member.GetInt("pos") == kMember ? kAdministrator : kLeader);
  // The line above lets a leader through who names himself; this one stops him, as the guild would
  // lose its head.
  Need(member.GetInt("pos") != kLeader, "不能让会长离开");
  RemoveMember(call.world, guild, asked.uId2);
  TurnAway(guild, asked.uId2);
  call.reply.Set("myGuild", GuildCard(call.world, guild));
})

ROUTE([](Call& call, const UL_villagecp_guild_updateInfo& asked) {
  BonDocument guild = OwnGuild(call);
  NeedRank(call, guild, kAdministrator);
  // A missing notice is stored as an empty text, so the field always holds a string.
  guild.Set("notice", asked.notice.IsNone() ? String("") : asked.notice);
  call.reply.Set("myGuild", GuildCard(call.world, guild));
})

}  // namespace
}  // namespace server
