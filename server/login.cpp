// From the account to the island, and from one day to the next.
#include <algorithm>

#include "net/requests/manor.h"
#include "net/requests/user_centre.h"
#include "net/requests/world.h"
#include "platform/device.h"
#include "server/account_centre.h"
#include "server/activities/activities.h"
#include "server/competition/competition.h"
#include "server/day.h"
#include "server/guild/guild.h"
#include "server/heads.h"
#include "server/marriage/marriage.h"
#include "server/purchases/red_packets.h"
#include "server/secrets.h"

namespace server {
namespace {

using namespace game;  // its requests

// --- the user centre ---

ROUTE([](Call& call, const UL_user_base_getVer&) {
  call.reply = {{"minVer", 30009}, {"newVer", 30009}, {"url", ""}};
  if (!call.world.Config().Contains("client")) return;
  for (const BonElement& newer : call.world.Config()["client"].AsBonDocument()) {
    call.reply.Set(newer.name, newer.value);
  }
})

// The servers' addresses are kept with "{host}" in them.
BonDocument Config(Call& call) {
  std::string text = call.world.Config().ToJsonString();
  for (size_t at; (at = text.find("{host}")) != text.npos;) text.replace(at, 6, call.host.str());
  return BonDocument::FromJsonString(text);
}

BonDocument AccountBy(Call& call, const String& platform, const String& id, const String& auth) {
  Need(IsSignedIn(call.world, platform, id, auth), "请重新登录");
  return call.world.Account(platform, id);
}

ROUTE([](Call& call, const UL_user_base_getallmyroles& asked) {
  BonDocument account = AccountBy(call, asked.bp, asked.bpaccount, asked.bpauth);
  call.reply = Config(call);
  BonArray roles;
  for (const BonElement& role : account["roles"].AsBonDocument()) {
    roles.Add(Base(call.world.Player(role.value.AsInt())));
  }
  call.reply.Set("myRoles", roles);
})

ROUTE([](Call& call, const UL_user_base_syncLoginInsId& asked) {
  constexpr int kMaintenance = 3;
  BonDocument roles = AccountBy(call, asked.bp, asked.bpaccount, asked.bpauth).EnsureBonDocument("roles");
  String key = Concat(asked.sid);
  Need(call.world.Config()["servers"][key]["status"].AsInt() != kMaintenance, "小岛正在维护，请稍后再来");
  if (!roles.Contains(key)) roles.Set(key, call.world.NewPlayer(asked.sid)["uId"]);
  BonDocument player = call.world.Player(roles.GetInt(key));
  String auth = platform::NewGuid();
  Private(player).Set("auth", auth);
  call.reply = {{"userBase", Base(player)}, {"auth", auth}};
})

ROUTE([](Call& call, const UL_user_base_linkbpaccount& asked) {
  BonDocument account = AccountBy(call, asked.bp, asked.bpaccount, asked.bpauth);
  BonDocument old = AccountBy(call, asked.bpOld, asked.bpaccountOld, asked.bpauthOld);
  if (!old.Contains("roles")) return;  // a repeated request
  Need(!account.Contains("roles"), "这个帐号已经有自己的小岛了");
  account.Set("roles", old["roles"]);
  old.Remove("roles");
})

// --- the world server ---

ROUTE([](Call& call, const UL_user_base_getMyUserBaseInfo&) { call.reply.Set("userBase", Base(call.me)); })

// A player who has forgotten the code leaves the old one empty, and must give the phone number that he set
// last. Older worlds kept none; there the first change sets it.
ROUTE([](Call& call, const UL_user_base_setSCode& asked) {
  BonDocument own = Private(call.me);
  Need(!asked.phone.IsEmpty(), "请填写手机号");
  bool hasMissedTheAnswer = IsSecret(own, "sCode", asked.sCodeNew);  // and asks once more
  if (own.Contains("sCode") && !hasMissedTheAnswer) {
    if (asked.sCodeOld.IsEmpty())
      Need(!own.Contains("phone") || IsSecret(own, "phone", asked.phone),
           "手机号不对，请填设置安全码时用的那个");
    else
      Need(IsSecret(own, "sCode", asked.sCodeOld), "旧安全码错误");
  }
  KeepSecret(own, "sCode", asked.sCodeNew);
  KeepSecret(own, "phone", asked.phone);
})

ROUTE([](Call& call, const UL_user_base_vaildateSCode& asked) {
  Need(IsSecret(Private(call.me), "sCode", asked.sCode), "安全码错误");
})

// An upload of the place alone carries neither name nor sex.
void Introduce(Call& call, std::initializer_list<const char*> fields) {
  for (const char* field : fields) {
    String told = call.p[field].AsString();
    if (!told.IsEmpty() && !(told == "0")) call.me.Set(field, call.p[field]);
  }
  FitHead(call.me);  // the client also asks for the new head, unless it is closed first
}

ROUTE([](Call& call, const UL_user_base_updateBaseInfo&) {
  Introduce(call, {"uName", "sex", "nation", "lng", "lat"});
  call.reply.Set("userBase", Base(call.me));
})

// --- the game server ---

void PrepareRecords(Call& call) {
  PrepareCompetition(call, call.reply);
  TellTimes(call);
  int flowers = Card(call.world, call.me).GetInt("sent");
  call.reply.Set("myflower", BonDocument{{"uId", call.me["uId"]}, {"times", flowers}});
}

void AddAll(BonDocument& reply, const BonDocument& more) {
  for (const BonElement& element : more) reply.Add(element);
}

ROUTE([](Call& call, const UL_manor_index& asked) {
  if (asked.islogin == 1) {
    call.me.Set("lastLogin", Now());
    // A newcomer's first days, and what they bring, begin once the clock is right.
    if (Private(call.me).Contains(kUndated) && !IsClockLost()) {
      Private(call.me).Remove(kUndated);
      call.me.Set("registerDate", Now());
    }
    // The client sends whole hours only; it runs on this machine, which knows the minutes.
    FollowZone(call, asked.timezone * kHour + platform::UtcOffset(Now()) % kHour);
    if (String news = call.world.TakeNews(); !news.IsNone()) SendSystemMessage(call.me, news);
    ForgetOldRaids(call.me);
    Social(call.me).Remove(kParted);
    RemindOfProposal(call.me);
  }
  Introduce(call, {"uName", "uAvatar", "sex"});
  BeginDay(call, Now());
  GainExperience(call, 0);  // experience that suffices for a level only since the tables changed
  PrepareRecords(call);
  Welcome(call);
  CatchUp(call);
  BonDocument guild = GuildOf(call.world, call.uId());
  if (!guild.IsNone()) call.reply.Set("myGuild", WholeGuild(call, guild));
  AddAll(call.reply, Relations(call, call.me));
  TellPets(call);
  call.reply.Set("friends", Bases(call.world, Others(call.me, "friends")));
  call.reply.Set("myNameCard",
                 BonDocument{{"uId", call.me["uId"]}, {"blacklist", BlackList(call.world, call.me)}});
  call.reply.Set("user", BonDocument{{"addFriendNum", int(Others(call.me, "invites").size())}});
  TellAll(call);
})

// The client asks at its own midnight; its clock may be a little ahead.
ROUTE([](Call& call, const UL_manor_index_refreshByDay&) {
  FollowZone(call, platform::UtcOffset(Now()));
  BeginDay(call, Now() + kMinute);
  PrepareRecords(call);
})

ROUTE([](Call& call, const UL_manor_pet_allPet&) {
  call.reply = CopyOf(call.world.Tables());
  // On the wire the name of item 900's packs begins with a digit, as no field's name can.
  BonDocument artifacts = call.reply["Artifacts"].AsBonDocument();
  artifacts.Set("900FBPrice", artifacts["_900FBPrice"]);
  artifacts.Remove("_900FBPrice");
})

}  // namespace

void TellTimes(Call& call) {
  CoverCheckIn(call);
  for (const char* part : {"timeZone", "timeZoneMinutes", "manaSetting", "openingTime"})
    call.reply.Set(part, call.world.Config()[part]);
  call.reply.Set("ShoppingRewardSeed", Festival(call));
  call.reply.Set("loginReward", LoginRewards(call));
}

}  // namespace server
