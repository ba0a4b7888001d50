// What members of a guild do together: banquets, and closing the void rift. Neighbours come one after the
// other.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_g_to_m.h"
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

// Those who are there, with the neighbours who had the time to come since `since`.
std::vector<int> Arrived(World& world, const BonDocument& guild, const String& there, int since, int except) {
  std::vector<int> uIds = SplitInts(there.view(), ',');
  int left = (Now() - since) / kPause;
  for (int uId : NeighboursIn(world, guild)) {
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

// The present one, if any. Two hours after a banquet one of the neighbours invites.
BonDocument Dinner(Call& call, BonDocument guild) {
  constexpr int kBetween = 2 * kHour;
  if (!guild.Contains("dinner")) guild.Set("dinner", BonDocument{{"eTime", guild.GetInt("cTime")}});
  BonDocument dinner = guild["dinner"].AsBonDocument();
  std::vector<int> neighbours = NeighboursIn(call.world, guild);
  if (dinner.GetInt("eTime") + kBetween <= Now() && !neighbours.empty())
    dinner = Invite(call, guild, neighbours[0]);
  if (dinner.GetInt("eTime") <= Now()) return nullptr;
  dinner.Set("uIds", Listed(Arrived(call.world, guild, dinner.GetString("uIds"), dinner.GetInt("sTime"),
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

ROUTE([](Call& call, const UL_villagecp_guild_actDinnerEat&) {
  BonDocument guild = OwnGuild(call), dinner = Dinner(call, guild);
  Need(!dinner.IsNone(), "宴席已经结束了");
  std::vector<int> guests = SplitInts(dinner.GetString("uIds").view(), ',');
  Need(std::find(guests.begin(), guests.end(), call.uId()) == guests.end(), "你已经吃过了");
  guests.push_back(call.uId());
  dinner.Set("uIds", Listed(guests));
  int mana = RewardOf(call, guild, "dinner", "dinner", "mana"),
      honour = RewardOf(call, guild, "dinner", "dinner", "rep");
  Gain(call.me, "mana", mana);
  Gain(call.me, "reputation", honour);
  call.reply = {{"guildDinner", dinner},
                {"guildDinnerReward", BonDocument{{"manaDelta", mana}, {"repDelta", honour}}}};
})

// --- the void rift: it closes when seven are there ---

constexpr size_t kPlaces = 7;
constexpr int kBought = 1;

// The first time of a day brings a gift.
void Reward(Call& call, const BonDocument& guild, int uId) {
  BonDocument player = call.world.Player(uId), member = MemberOf(guild, uId);
  if (player.IsNone() || IsNeighbour(player) || member.GetString("dayTag", "") == "7") return;
  member.Set("dayTag", "7");
  Gain(player, "reputation", RewardOf(call, guild, "seven", "7", "rep"));
  Send(player, Concat("diamond:5|orange:2|yueli:", 10 * LevelOf(guild, "7")),
       "虚空裂痕关上了，谢谢你的帮助！");
}

void Enter(Call& call, BonDocument guild, int added = 0) {
  NeedHall(call, guild, "7");
  if (!guild.Contains("rift")) guild.Set("rift", BonDocument{{"uIds", ""}, {"since", Now()}});
  BonDocument rift = guild["rift"].AsBonDocument();
  std::vector<int> places = Arrived(call.world, guild, rift.GetString("uIds"), rift.GetInt("since"), 0);
  if (places.size() > kPlaces) places.resize(kPlaces);
  if (added > 0 && places.size() < kPlaces) places.push_back(added);
  if (places.size() == kPlaces) {
    for (int uId : places) {
      if (uId > kBought && !guild["mems"][Concat(uId)].IsNone()) Reward(call, guild, uId);
    }
    places.clear();
    rift.Set("since", Now());
  }
  rift.Set("uIds", Listed(places));
  call.reply = {{"myGuildMem", MemberCard(call.world, guild, call.uId())},
                {"myGuildAct7", BonDocument{{"gId", guild["gId"]},
                                            {"uIds", rift["uIds"]},
                                            {"repRward", RewardOf(call, guild, "seven", "7", "rep")}}}};
}

bool IsInRift(Call& call, const BonDocument& guild) {
  return HasPiece(guild["rift"]["uIds"].AsString().view(), ',', Concat(call.uId()));
}

ROUTE([](Call& call, const UL_villagecp_guild_act7getInfo&) { Enter(call, OwnGuild(call)); })

ROUTE([](Call& call, const UL_villagecp_guild_act7Partake&) {
  BonDocument guild = OwnGuild(call);
  Need(!IsInRift(call, guild), "你已经在里面了");
  Enter(call, guild, call.uId());
})

ROUTE([](Call& call, const UL_villagecp_guild_act7Buy&) {
  BonDocument guild = OwnGuild(call);
  Need(IsInRift(call, guild), "先参加才能填补人手");
  Pay(call, {.diamonds = call.world.Tables()["guild"]["seven"]["buyFB"].AsInt()});
  Enter(call, guild, kBought);
})

}  // namespace
}  // namespace server
