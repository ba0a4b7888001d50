// From the account to the island.
#include <algorithm>

#include "platform/device.h"
#include "server/account_centre.h"
#include "server/activities.h"
#include "server/competition.h"
#include "server/guild.h"
#include "server/marriage.h"

namespace server {
namespace {

// Servers are told with "{host}" in their addresses.
BonDocument Config(Request& ask) {
  std::string text = ask.world.Config().ToJsonString();
  for (size_t at; (at = text.find("{host}")) != text.npos;) text.replace(at, 6, ask.host.str());
  return BonDocument::FromJsonString(text);
}

BonDocument AccountOf(Request& ask) {
  String platform = ask.p.GetString("bp"), id = ask.p.GetString("bpaccount");
  if (!IsSignedIn(ask.world, platform, id, ask.p.GetString("bpauth"))) throw Refusal(1, "请重新登录");
  return ask.world.Account(platform, id);
}

BonArray Values(const BonDocument& byId) {
  BonArray values;
  for (const BonElement& element : byId) values.Add(element.value);
  return values;
}

constexpr std::string_view kNotSent[] = {"auth",       "sCode", "lastIds", "social",       "training",
                                         "loginGifts", "raids", "cups",    "roleSkillDeck"};
// Kept by id here.
constexpr std::string_view kSentAsLists[] = {"mybuildings", "mypets",         "myPetFragment", "myGems",
                                             "myTech",      "myArtifacts",    "myContract",    "myRoleSkill",
                                             "myVenation",  "myLadderAttack", "myMentorShip"};

BonDocument SeeAll(Request& ask) {
  ask.player.Set("lastLogin", Now());
  for (const char* field : {"uName", "uAvatar", "sex"}) {
    String known = ask.p[field].AsString();
    if (!known.IsEmpty() && !(known == "0")) ask.player.Set(field, ask.p[field]);
  }
  Caravan(ask);
  PrepareActivities(ask);
  BonDocument reply{{"serverTime", Now()}, {"loginReward", LoginRewards(ask)}}, user;
  PrepareCompetition(ask, reply);
  for (const BonElement& element : ask.player) {
    const String& name = element.name;
    if (std::ranges::find(kNotSent, name.view()) != std::end(kNotSent)) continue;
    bool isList = std::ranges::find(kSentAsLists, name.view()) != std::end(kSentAsLists);
    if (isList)
      reply.Set(name, Values(element.value.AsBonDocument()));
    else if (name.view().starts_with("my") || name == "lottery")
      reply.Add(element);
    else
      user.Add(element);
  }
  Welcome(ask);
  user.Set("addFriendNum", int(Others(ask.player, "invites").size()));
  BonDocument guild = GuildOf(ask.world, ask.uId());
  if (!guild.IsNone()) reply.Set("myGuild", WholeGuild(ask.world, guild));
  reply.Set("user", user);
  reply.Set("myCouplePets", CouplePets(ask.world, ask.uId()));  // they may bring the couple closer
  reply.Set("myCouple", CoupleSeenBy(ask.world, ask.player));
  reply.Set("friends", Bases(ask.world, Others(ask.player, "friends")));
  BonDocument card = Card(ask.world, ask.player);
  reply.Set("myNameCard", BonDocument{{"uId", ask.player["uId"]}, {"blacklist", card["blacklist"]}});
  reply.Set("myflower", BonDocument{{"uId", ask.player["uId"]}, {"times", SentToday(card)}});
  return reply;
}

ROUTE(getVer, "guc", "user/base/getVer", [](Request&) {
  return BonDocument{{"minVer", 30009}, {"newVer", 30009}, {"url", ""}};
})

ROUTE(getallmyroles, "guc", "user/base/getallmyroles", [](Request& ask) {
  BonDocument account = AccountOf(ask), reply = Config(ask);
  BonArray roles;
  for (const BonElement& role : account["roles"].AsBonDocument()) {
    roles.Add(Base(ask.world.Player(role.value.AsInt())));
  }
  reply.Set("myRoles", roles);
  return reply;
})

ROUTE(syncLoginInsId, "guc", "user/base/syncLoginInsId", [](Request& ask) {
  BonDocument roles = AccountOf(ask).EnsureBonDocument("roles");
  int server = ask.p.GetInt("sid");
  String key = game::Concat(server);
  if (!roles.Contains(key)) roles.Set(key, ask.world.NewPlayer(server)["uId"]);
  BonDocument player = ask.world.Player(roles.GetInt(key));
  String auth = platform::NewGuid();
  player.Set("auth", auth);
  return BonDocument{{"userBase", Base(player)}, {"auth", auth}};
})

ROUTE(linkbpaccount, "guc", "user/base/linkbpaccount", [](Request& ask) {
  BonDocument account = AccountOf(ask);
  String platform = ask.p.GetString("bpOld"), id = ask.p.GetString("bpaccountOld");
  if (!IsSignedIn(ask.world, platform, id, ask.p.GetString("bpauthOld"))) throw Refusal(1, "请重新登录");
  BonDocument old = ask.world.Account(platform, id);
  if (old.Contains("roles")) account.Set("roles", old["roles"]);
  old.Remove("roles");
  return BonDocument();
})

ROUTE(getMyUserBaseInfo, "gw", "user/base/getMyUserBaseInfo", [](Request& ask) {
  return BonDocument{{"userBase", Base(ask.player)}};
})

ROUTE(setSCode, "gw", "user/base/setSCode", [](Request& ask) {
  if (ask.player.Contains("sCode") && ask.player["sCode"].AsString() != ask.p.GetString("sCodeOld"))
    throw Refusal(1, "安全码错误");
  ask.player.Set("sCode", ask.p["sCodeNew"]);
  return BonDocument();
})

ROUTE(vaildateSCode, "gw", "user/base/vaildateSCode", [](Request& ask) {
  if (ask.player["sCode"].AsString() != ask.p.GetString("sCode")) throw Refusal(1, "安全码错误");
  return BonDocument();
})

ROUTE(updateBaseInfo, "gw", "user/base/updateBaseInfo", [](Request& ask) {
  for (const char* field : {"uName", "sex", "nation", "lng", "lat"}) {
    if (!ask.p[field].AsString().IsEmpty()) ask.player.Set(field, ask.p[field]);
  }
  return BonDocument{{"userBase", Base(ask.player)}};
})

ROUTE(index, "gs", "manor/index", SeeAll)

ROUTE(allPet, "gs", "manor/pet/allPet", [](Request& ask) {
  BonDocument tables = CopyOf(ask.world.Tables());
  // On the wire the packs of item 900 are called after it, which no field could be.
  BonDocument artifacts = tables["Artifacts"].AsBonDocument();
  artifacts.Set("900FBPrice", artifacts["_900FBPrice"]);
  artifacts.Remove("_900FBPrice");
  return tables;
})

}  // namespace
}  // namespace server
