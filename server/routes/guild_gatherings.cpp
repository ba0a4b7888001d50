// What members of a guild do together: banquets, and closing the void rift. Neighbours come one after the
// other.
#include <algorithm>

#include "core/text/split.h"
#include "server/guild.h"

namespace server {
namespace {

using game::Concat;

// Banquets and rifts run without a timer: a request works out from the stored start time which
// neighbours have come by now, stores the list and answers with it. Dinner and Rift do this, and
// the routes go through one or the other, so even asking for information can start a banquet or
// close a rift. Guests and places are kept in the guild as comma-separated ids, which Arrived
// reads and Listed writes.
constexpr int kPause = 20;  // seconds until the next neighbour comes

// Turns ids back into the text that SplitInts reads: 4 and 9 become "4,9", and no ids give an
// empty text.
String Listed(const std::vector<int>& uIds) {
  std::string text;
  for (int uId : uIds) text += Concat(text.empty() ? "" : ",", uId);
  return text;
}

// Those who are there, with the neighbours who had the time to come since `since`.
std::vector<int> Arrived(World& world, const BonDocument& guild, const String& there, int since, int except) {
  std::vector<int> uIds = game::SplitInts(there.view(), ',');
  // Whole pauses since the start: 65 seconds give 65 / 20 = 3 neighbours.
  int left = (Now() - since) / kPause;
  for (int uId : NeighboursIn(world, guild)) {
    // The excepted one is passed over before `left` is counted down, so it uses up no turn. A
    // neighbour already listed does use one; without that, repeated calls would bring in more
    // neighbours than the time allows.
    if (uId == except || left-- <= 0) continue;
    if (std::find(uIds.begin(), uIds.end(), uId) == uIds.end()) uIds.push_back(uId);
  }
  return uIds;
}

int RewardOf(Call& call, const BonDocument& guild, const char* table, const char* building,
             const char* what) {
  // With A = 100, B = 20 and a building of level 3 the reward is 100 + 3 * 20 = 160.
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

// Two hours after a banquet one of the neighbours invites.
BonDocument Dinner(Call& call, BonDocument guild) {
  constexpr int kBetween = 7200;
  // A guild that has had no banquet gets one that is over, so that the two hours count from its
  // cTime.
  if (!guild.Contains("dinner")) guild.Set("dinner", BonDocument{{"eTime", guild.GetInt("cTime")}});
  BonDocument dinner = guild["dinner"].AsBonDocument();
  std::vector<int> neighbours = NeighboursIn(call.world, guild);
  // After a banquet that ended at 10:00, the first request from 12:00 on makes the first neighbour
  // invite.
  if (dinner.GetInt("eTime") + kBetween <= Now() && !neighbours.empty())
    dinner = Invite(call, guild, neighbours[0]);
  // Callers test for this empty result with IsNone.
  if (dinner.GetInt("eTime") <= Now()) return nullptr;
  dinner.Set("uIds", Listed(Arrived(call.world, guild, dinner.GetString("uIds"), dinner.GetInt("sTime"),
                                    dinner.GetInt("uId"))));
  return dinner;
}

BonDocument DinnerReply(const BonDocument& dinner) {
  return dinner.IsNone() ? BonDocument() : BonDocument{{"guildDinner", dinner}};
}

BonDocument Create(Call& call) {
  BonDocument guild = OwnGuild(call);
  BonValue rules = call.world.Tables()["guild"]["dinner"];
  NeedHall(call, guild, "dinner");
  // Dinner may itself start a neighbour's banquet here, and then the player's own is refused.
  // These refusals stand before Pay, so they cost nothing.
  if (!Dinner(call, guild).IsNone()) throw Refusal(1, "宴席已经开始了");
  if (call.me.GetInt("vipLevel") < rules["reqVip"].AsInt()) throw Refusal(1, "VIP等级还不够");
  Pay(call, {.diamonds = rules["FB"].AsInt()});
  BonDocument reply = DinnerReply(Invite(call, guild, call.uId()));
  reply.Set("user", Purse(call.me));
  return reply;
}

BonDocument Eat(Call& call) {
  BonDocument guild = OwnGuild(call), dinner = Dinner(call, guild);
  if (dinner.IsNone()) throw Refusal(1, "宴席已经结束了");
  // Dinner has just added the neighbours who came, so the player joins the current list. Invite
  // does not enter the host as a guest, so the host may eat once as well.
  std::vector<int> guests = game::SplitInts(dinner.GetString("uIds").view(), ',');
  if (std::find(guests.begin(), guests.end(), call.uId()) != guests.end()) throw Refusal(1, "你已经吃过了");
  guests.push_back(call.uId());
  dinner.Set("uIds", Listed(guests));
  BonDocument reward{{"manaDelta", RewardOf(call, guild, "dinner", "dinner", "mana")},
                     {"repDelta", RewardOf(call, guild, "dinner", "dinner", "rep")}};
  Gain(call.me, "mana", reward.GetInt("manaDelta"));
  Gain(call.me, "reputation", reward.GetInt("repDelta"));
  BonDocument reply = DinnerReply(dinner);
  reply.Set("guildDinnerReward", reward);
  reply.Set("user", Purse(call.me));
  return reply;
}

// --- the void rift ---

constexpr size_t kPlaces = 7;
constexpr int kBought = 1;

// The first time of a day brings a gift.
void Reward(Call& call, const BonDocument& guild, int uId) {
  BonDocument player = call.world.Player(uId), member = MemberOf(guild, uId);
  // Neighbours take up places but earn nothing. While the member's tag is "7", another closing
  // does not pay again.
  if (player.IsNone() || IsNeighbour(player) || member.GetString("dayTag", "") == "7") return;
  member.Set("dayTag", "7");
  Gain(player, "reputation", RewardOf(call, guild, "seven", "7", "rep"));
  // Reputation was credited at once; the rest waits in myReward as text, at level 3
  // "diamond:5|yueli:30".
  if (!player.Contains("myReward")) player.Set("myReward", BonArray());
  player["myReward"].AsBonArray().Add(
      BonDocument{{"id", World::NextId(player, "reward")},
                  {"reward", Concat("diamond:5|yueli:", 10 * LevelOf(guild, "7"))},
                  {"dateline", Now()},
                  {"desc", "虚空裂痕关上了，谢谢你的帮助！"}});
  // The news request sends this flag along, so players who did not make this call hear of their
  // gift too.
  player.Set("reward", 1);
}

BonDocument Rift(Call& call, BonDocument guild, int added = 0) {
  NeedHall(call, guild, "7");
  if (!guild.Contains("rift")) guild.Set("rift", BonDocument{{"uIds", ""}, {"since", Now()}});
  BonDocument rift = guild["rift"].AsBonDocument();
  std::vector<int> places = Arrived(call.world, guild, rift.GetString("uIds"), rift.GetInt("since"), 0);
  // Arrived appends, so cutting off the end keeps those who were there first.
  if (places.size() > kPlaces) places.resize(kPlaces);
  if (added > 0 && places.size() < kPlaces) places.push_back(added);
  if (places.size() == kPlaces) {
    for (int uId : places) {
      // A bought place holds kBought instead of a player's id, possibly several times over, and
      // has nobody to reward.
      if (uId > kBought) Reward(call, guild, uId);
    }
    places.clear();
    // Without a new start, the neighbours whose time has passed would fill the emptied rift again
    // at once.
    rift.Set("since", Now());
  }
  rift.Set("uIds", Listed(places));
  return {{"myGuildMem", MemberCard(call.world, guild, call.uId())},
          {"myGuildAct7", BonDocument{{"gId", guild["gId"]},
                                      {"uIds", rift["uIds"]},
                                      {"repRward", RewardOf(call, guild, "seven", "7", "rep")}}},
          {"user", Purse(call.me)}};
}

bool IsInRift(Call& call, const BonDocument& guild) {
  // The stored list is enough to find the caller, because the arrivals Rift would still add are
  // neighbours.
  return game::HasPiece(guild["rift"]["uIds"].AsString().view(), ',', Concat(call.uId()));
}

ROUTE_BY_NAME(guild_dinnerCreate, "gs", "villagecp/guild/actDinnerCreate", Create)
ROUTE_BY_NAME(guild_dinnerEat, "gs", "villagecp/guild/actDinnerEat", Eat)
ROUTE_BY_NAME(guild_dinnerInfo, "gs", "villagecp/guild/actDinnerGetInfo",
              [](Call& call) { return DinnerReply(Dinner(call, OwnGuild(call))); })

ROUTE_BY_NAME(guild_riftInfo, "gs", "villagecp/guild/act7getInfo",
              [](Call& call) { return Rift(call, OwnGuild(call)); })

ROUTE_BY_NAME(guild_riftPartake, "gs", "villagecp/guild/act7Partake", [](Call& call) {
  BonDocument guild = OwnGuild(call);
  if (IsInRift(call, guild)) throw Refusal(1, "你已经在里面了");
  return Rift(call, guild, call.uId());
})

ROUTE_BY_NAME(guild_riftBuy, "gs", "villagecp/guild/act7Buy", [](Call& call) {
  BonDocument guild = OwnGuild(call);
  if (!IsInRift(call, guild)) throw Refusal(1, "先参加才能填补人手");
  Pay(call, {.diamonds = call.world.Tables()["guild"]["seven"]["buyFB"].AsInt()});
  return Rift(call, guild, kBought);
})

}  // namespace
}  // namespace server
