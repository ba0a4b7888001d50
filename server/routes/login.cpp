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
BonDocument Config(Call& call) {
  // Works on a text copy, so the world's own Config keeps its marks for callers who reach it by
  // another host.
  std::string text = call.world.Config().ToJsonString();
  // 6 is the length of "{host}"; the loop ends when no mark is left.
  for (size_t at; (at = text.find("{host}")) != text.npos;) text.replace(at, 6, call.host.str());
  return BonDocument::FromJsonString(text);
}

// The account routes below start here: it throws unless IsSignedIn accepts the platform, id and
// token of the request, so call it before touching roles.
BonDocument AccountOf(Call& call) {
  String platform = call.p.GetString("bp"), id = call.p.GetString("bpaccount");
  if (!IsSignedIn(call.world, platform, id, call.p.GetString("bpauth"))) throw Refusal(1, "请重新登录");
  return call.world.Account(platform, id);
}

BonArray Values(const BonDocument& byId) {
  // Drops the keys: {"7": a, "9": b} becomes [a, b].
  BonArray values;
  for (const BonElement& element : byId) values.Add(element.value);
  return values;
}

// A field that is to stay on the server must be named here. SeeAll sends the others: in the reply
// itself if they start with "my" or are the lottery, otherwise within user.
constexpr std::string_view kNotSent[] = {"auth",       "sCode", "lastIds", "social",       "training",
                                         "loginGifts", "raids", "cups",    "roleSkillDeck"};
// Kept by id here.
constexpr std::string_view kSentAsLists[] = {"mybuildings", "mypets",         "myPetFragment", "myGems",
                                             "myTech",      "myArtifacts",    "myContract",    "myRoleSkill",
                                             "myVenation",  "myLadderAttack", "myMentorShip"};

// Answers with the whole player. First the player is brought up to date, then call.me is sorted
// field by field into reply and user, and last come parts worked out from other documents. A new
// step that changes the player's fields belongs before the sorting loop, or the reply may miss it.
BonDocument SeeAll(Call& call) {
  call.me.Set("lastLogin", Now());
  for (const char* field : {"uName", "uAvatar", "sex"}) {
    String known = call.p[field].AsString();
    // Empty text or "0" counts as not told and leaves the stored value alone.
    if (!known.IsEmpty() && !(known == "0")) call.me.Set(field, call.p[field]);
  }
  Caravan(call);
  PrepareActivities(call);
  BonDocument reply{{"serverTime", Now()}, {"loginReward", LoginRewards(call)}}, user;
  PrepareCompetition(call, reply);
  for (const BonElement& element : call.me) {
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
  Welcome(call);
  // Counted after Welcome, so that any invitation made there is included.
  user.Set("addFriendNum", int(Others(call.me, "invites").size()));
  BonDocument guild = GuildOf(call.world, call.uId());
  // A player without a guild gets no myGuild field from here.
  if (!guild.IsNone()) reply.Set("myGuild", WholeGuild(call.world, guild));
  reply.Set("user", user);
  reply.Set("myCouplePets", CouplePets(call.world, call.uId()));  // they may bring the couple closer
  reply.Set("myCouple", CoupleSeenBy(call.world, call.me));
  reply.Set("friends", Bases(call.world, Others(call.me, "friends")));
  BonDocument card = Card(call.world, call.me);
  reply.Set("myNameCard", BonDocument{{"uId", call.me["uId"]}, {"blacklist", card["blacklist"]}});
  reply.Set("myflower", BonDocument{{"uId", call.me["uId"]}, {"times", SentToday(card)}});
  return reply;
}

ROUTE(getVer, "guc", "user/base/getVer", [](Call&) {
  return BonDocument{{"minVer", 30009}, {"newVer", 30009}, {"url", ""}};
})

ROUTE(getallmyroles, "guc", "user/base/getallmyroles", [](Call& call) {
  BonDocument account = AccountOf(call), reply = Config(call);
  BonArray roles;
  // roles maps a server's id to the uId of the player there.
  for (const BonElement& role : account["roles"].AsBonDocument()) {
    roles.Add(Base(call.world.Player(role.value.AsInt())));
  }
  reply.Set("myRoles", roles);
  return reply;
})

ROUTE(syncLoginInsId, "guc", "user/base/syncLoginInsId", [](Call& call) {
  BonDocument roles = AccountOf(call).EnsureBonDocument("roles");
  int server = call.p.GetInt("sid");
  String key = game::Concat(server);
  // The first visit to a server makes a player there; later calls find the same one under the
  // server's id.
  if (!roles.Contains(key)) roles.Set(key, call.world.NewPlayer(server)["uId"]);
  BonDocument player = call.world.Player(roles.GetInt(key));
  String auth = platform::NewGuid();
  // A new token replaces the stored one at each call.
  player.Set("auth", auth);
  return BonDocument{{"userBase", Base(player)}, {"auth", auth}};
})

ROUTE(linkbpaccount, "guc", "user/base/linkbpaccount", [](Call& call) {
  BonDocument account = AccountOf(call);
  String platform = call.p.GetString("bpOld"), id = call.p.GetString("bpaccountOld");
  // Both accounts must prove themselves: the receiving one did so in AccountOf, the old one does
  // so here.
  if (!IsSignedIn(call.world, platform, id, call.p.GetString("bpauthOld"))) throw Refusal(1, "请重新登录");
  BonDocument old = call.world.Account(platform, id);
  // The roles move as a whole and replace the account's own. If the old account has none, the
  // present ones stay.
  if (old.Contains("roles")) account.Set("roles", old["roles"]);
  // Taken away so that the same players are not reached from two accounts.
  old.Remove("roles");
  return BonDocument();
})

ROUTE(getMyUserBaseInfo, "gw", "user/base/getMyUserBaseInfo", [](Call& call) {
  return BonDocument{{"userBase", Base(call.me)}};
})

ROUTE(setSCode, "gw", "user/base/setSCode", [](Call& call) {
  // The first code can be set without an old one; after that the old one must match.
  if (call.me.Contains("sCode") && call.me["sCode"].AsString() != call.p.GetString("sCodeOld"))
    throw Refusal(1, "安全码错误");
  call.me.Set("sCode", call.p["sCodeNew"]);
  return BonDocument();
})

ROUTE(vaildateSCode, "gw", "user/base/vaildateSCode", [](Call& call) {
  // Changes nothing: the empty answer means that the code was right.
  if (call.me["sCode"].AsString() != call.p.GetString("sCode")) throw Refusal(1, "安全码错误");
  return BonDocument();
})

ROUTE(updateBaseInfo, "gw", "user/base/updateBaseInfo", [](Call& call) {
  // Other fields of the request are ignored. Unlike at login, "0" is accepted here, while empty
  // text still changes nothing.
  for (const char* field : {"uName", "sex", "nation", "lng", "lat"}) {
    if (!call.p[field].AsString().IsEmpty()) call.me.Set(field, call.p[field]);
  }
  return BonDocument{{"userBase", Base(call.me)}};
})

ROUTE(index, "gs", "manor/index", SeeAll)

ROUTE(allPet, "gs", "manor/pet/allPet", [](Call& call) {
  // A copy, because the renaming below would otherwise alter the tables that other routes read.
  BonDocument tables = CopyOf(call.world.Tables());
  // On the wire the packs of item 900 are called after it, which no field could be.
  BonDocument artifacts = tables["Artifacts"].AsBonDocument();
  // The value has to be copied to its new name before the old one is removed.
  artifacts.Set("900FBPrice", artifacts["_900FBPrice"]);
  artifacts.Remove("_900FBPrice");
  return tables;
})

}  // namespace
}  // namespace server
