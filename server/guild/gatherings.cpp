// What members of a guild do together: banquets, and closing the void rift. Neighbours come one after the
// other.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/guild.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/guild/guild.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

constexpr int kPause = 20;  // seconds until the next neighbour comes

String Listed(const std::vector<int>& uIds) {
  std::string text;
  for (int uId : uIds) text += Concat(text.empty() ? "" : ",", uId);
  return text;
}

// Those who are there, and as many of `coming` as can have arrived since `since`.
std::vector<int> Arrived(const std::vector<int>& coming, const String& there, int since, int except = 0) {
  std::vector<int> uIds = SplitInts(there.view(), ',');
  int left = (Now() - since) / kPause;
  for (int uId : coming) {
    if (uId == except || left-- <= 0) continue;
    if (std::find(uIds.begin(), uIds.end(), uId) == uIds.end()) uIds.push_back(uId);
  }
  return uIds;
}

int RewardOf(Call& call, const BonDocument& guild, const char* table, const char* building,
             const char* what) {
  BonValue rules = call.world.Tables()["guild"][table];
  return rules[Concat(what, "A")].AsInt() + LevelOf(guild, building) * rules[Concat(what, "B")].AsInt();
}

// --- banquets ---

BonDocument Invite(Call& call, BonDocument guild, int host) {
  int lasts = call.world.Tables()["guild"]["dinner"]["lastTime"].AsInt();
  BonDocument dinner{
      {"uId", host}, {"gId", guild["gId"]}, {"uIds", ""}, {"sTime", Now()}, {"eTime", Now() + lasts}};
  guild.Set("dinner", dinner);
  return dinner;
}

// One neighbour after the other. What the player gives in between doesn't change their order.
int NextHost(BonDocument guild, const std::vector<int>& neighbours) {
  constexpr const char* kLast = "host";
  int last = guild.GetInt(kLast, guild["dinner"]["uId"].AsInt());
  auto next = std::ranges::upper_bound(neighbours, last);
  guild.Set(kLast, next == neighbours.end() ? neighbours[0] : *next);
  return guild.GetInt(kLast);
}

// The present one, if any. Two hours after a banquet one of the neighbours invites.
BonDocument Dinner(Call& call, BonDocument guild) {
  constexpr int kBetween = 2 * kHour;
  if (!guild.Contains("dinner")) guild.Set("dinner", BonDocument{{"eTime", guild.GetInt("cTime")}});
  BonDocument dinner = guild["dinner"].AsBonDocument();
  std::vector<int> neighbours = ActiveIn(call.world, guild);
  if (dinner.GetInt("eTime") + kBetween <= Now() && !neighbours.empty())
    dinner = Invite(call, guild, NextHost(guild, neighbours));
  if (dinner.GetInt("eTime") <= Now()) return nullptr;
  dinner.Set("uIds", Listed(Arrived(neighbours, dinner.GetString("uIds"), dinner.GetInt("sTime"),
                                    dinner.GetInt("uId"))));
  return dinner;
}

ROUTE([](Call& call, const UL_villagecp_guild_actDinnerGetInfo&) {
  if (BonDocument dinner = Dinner(call, OwnGuild(call)); !dinner.IsNone())
    call.reply.Set("guildDinner", dinner);
})

ROUTE([](Call& call, const UL_villagecp_guild_actDinnerCreate&) {
  BonDocument guild = OwnGuild(call);
  BonValue rules = call.world.Tables()["guild"]["dinner"];
  NeedHall(call, guild, "dinner");
  Need(Dinner(call, guild).IsNone(), "宴席已经开始了");
  Need(call.me.GetInt("vipLevel") >= rules["reqVip"].AsInt(), "VIP等级还不够");
  Pay(call, {.diamonds = rules["FB"].AsInt()});
  call.reply.Set("guildDinner", Invite(call, guild, call.uId()));
})

// Whoever changes guilds eats at the new one's banquets from the next day on, unless he has paid for them.
constexpr const char* kAteAt = "ateAt";  // of a player: the guild that has fed him today

EVERY_DAY([](Call& call) { Private(call.me).Set(kAteAt, 0); })

ROUTE([](Call& call, const UL_villagecp_guild_actDinnerEat&) {
  BonDocument guild = OwnGuild(call), dinner = Dinner(call, guild);
  Need(!dinner.IsNone(), "宴席已经结束了");
  int ateAt = Private(call.me).GetInt(kAteAt);
  bool isWelcome = ateAt == 0 || ateAt == guild.GetInt("gId") || dinner.GetInt("uId") == call.uId();
  Need(isWelcome, "你今天在别的公会吃过了，明天再来吧");
  std::vector<int> guests = SplitInts(dinner.GetString("uIds").view(), ',');
  Need(std::find(guests.begin(), guests.end(), call.uId()) == guests.end(), "你已经吃过了");
  guests.push_back(call.uId());
  dinner.Set("uIds", Listed(guests));
  Private(call.me).Set(kAteAt, guild["gId"]);
  int mana = RewardOf(call, guild, "dinner", "dinner", "mana"),
      honour = RewardOf(call, guild, "dinner", "dinner", "rep");
  Gain(call.me, "mana", mana);
  Gain(call.me, "reputation", honour);
  call.reply = {{"guildDinner", dinner},
                {"guildDinnerReward", BonDocument{{"manaDelta", mana}, {"repDelta", honour}}}};
})

// --- the void rift: it closes when all places are taken ---

constexpr size_t kPlaces = GuildRules::kRiftPlaces;
constexpr int kBought = 1;

// The first time of a day brings a gift, in whichever guild.
void Reward(Call& call, const BonDocument& guild, int uId, int time) {
  BonDocument player = call.world.Player(uId);
  if (player.IsNone() || IsNeighbour(player) || Private(player).GetString(kDayTag, "") == "7") return;
  Private(player).Set(kDayTag, "7");
  Gain(player, "reputation", RewardOf(call, guild, "seven", "7", "rep"));
  Send(player, Concat("diamond:5|orange:2|yueli:", 10 * LevelOf(guild, "7")),
       "虚空裂痕关上了，谢谢你的帮助！", time);
}

// Neighbours in the guild first, then some from elsewhere.
std::vector<int> Helpers(World& world, const BonDocument& guild) {
  std::vector<int> helpers = ActiveIn(world, guild);
  for (int uId : world.Players()) {
    if (helpers.size() >= kPlaces) break;
    bool isStranger = guild["mems"][Concat(uId)].IsNone();
    if (isStranger && IsNeighbour(world.Player(uId))) helpers.push_back(uId);
  }
  return helpers;
}

// When somebody took his place: a neighbour in his turn, whether or not the player was looking.
int ArrivalOf(const std::vector<int>& helpers, int uId, int since) {
  auto helper = std::ranges::find(helpers, uId);
  return helper == helpers.end() ? Now() : since + int(helper - helpers.begin() + 1) * kPause;
}

void Fill(Call& call, const BonDocument& guild, BonDocument rift, std::vector<int> places) {
  if (places.size() == kPlaces) {
    int time = ArrivalOf(Helpers(call.world, guild), places.back(), rift.GetInt("since"));
    for (int uId : places) {
      if (uId > kBought && !guild["mems"][Concat(uId)].IsNone()) Reward(call, guild, uId, time);
    }
    places.clear();
    rift.Set("since", Now());
  }
  rift.Set("uIds", Listed(places));
}

// As it is by now. Neighbours alone don't close it: they leave the last place to a player.
BonDocument PresentRift(Call& call, BonDocument guild) {
  if (!guild.Contains("rift")) guild.Set("rift", BonDocument{{"uIds", ""}, {"since", Now()}});
  BonDocument rift = guild["rift"].AsBonDocument();
  std::vector<int> places = Arrived(Helpers(call.world, guild), rift.GetString("uIds"), rift.GetInt("since"));
  bool hasPlayer = std::ranges::any_of(
      places, [&](int uId) { return uId > kBought && !IsNeighbour(call.world.Player(uId)); });
  places.resize(std::min(places.size(), hasPlayer ? kPlaces : kPlaces - 1));
  Fill(call, guild, rift, places);
  return rift;
}

BonDocument Rift(Call& call, const BonDocument& guild) {
  NeedHall(call, guild, "7");
  return PresentRift(call, guild);
}

void Enter(Call& call, const BonDocument& guild, BonDocument rift, int who) {
  std::vector<int> places = SplitInts(rift.GetString("uIds").view(), ',');
  places.push_back(who);
  Fill(call, guild, rift, places);
}

bool IsIn(const Call& call, const BonDocument& rift) {
  return HasPiece(rift.GetString("uIds").view(), ',', Concat(call.uId()));
}

void TellRift(Call& call, const BonDocument& guild, const BonDocument& rift) {
  call.reply = {{"myGuildMem", MemberCard(call, guild, call.uId())},
                {"myGuildAct7", BonDocument{{"gId", guild["gId"]},
                                            {"uIds", rift["uIds"]},
                                            {"repRward", RewardOf(call, guild, "seven", "7", "rep")}}}};
}

ROUTE([](Call& call, const UL_villagecp_guild_act7getInfo&) {
  BonDocument guild = OwnGuild(call);
  TellRift(call, guild, Rift(call, guild));
})

ROUTE([](Call& call, const UL_villagecp_guild_act7Partake&) {
  BonDocument guild = OwnGuild(call), rift = Rift(call, guild);
  Need(!IsIn(call, rift), "你已经在里面了");
  Enter(call, guild, rift, call.uId());
  TellRift(call, guild, rift);
})

// Nobody pays for a place after the rift has closed: the player is no longer in it then.
ROUTE([](Call& call, const UL_villagecp_guild_act7Buy&) {
  BonDocument guild = OwnGuild(call), rift = Rift(call, guild);
  if (IsIn(call, rift)) {
    Pay(call, {.diamonds = call.world.Tables()["guild"]["seven"]["buyFB"].AsInt()});
    Enter(call, guild, rift, kBought);
  }
  TellRift(call, guild, rift);
})

MEANWHILE([](Call& call, int) { FollowRift(call); })

}  // namespace

void FollowRift(Call& call) {
  BonDocument guild = GuildOf(call.world, call.uId());
  if (!guild.IsNone() && IsIn(call, guild["rift"].AsBonDocument())) PresentRift(call, guild);
}

}  // namespace server
