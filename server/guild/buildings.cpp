// What members do in their guild's buildings: contribute, and shop for it.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_g_to_m.h"
#include "server/draws.h"
#include "server/guild/guild.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

// --- contributions ---

// Once the hall has its last level, what is given to a full building counts for the member alone.
void Grow(const BonDocument& guild, const String& type) {
  // Works on the building's card rather than on the bare record, because the card holds the points
  // needed and the highest level allowed now.
  BonDocument building = guild["builds"][type.view()].AsBonDocument(), cards = BuildingCards(guild),
              card = cards[type.view()].AsBonDocument();
  Need(!building.IsNone(), "没有这座建筑");
  // Points beyond the need are cut off, not carried over: with 100 needed, 95 held and a
  // contribution of 10, the building has 100, and starts at 0 if it rises.
  int needed = card.GetInt("expMax"), held = std::min(needed, building.GetInt("exp") + kContribution);
  // For all but the hall, lvMax is the hall's present level, so a full building waits here until
  // the hall has risen.
  bool rises = held >= needed && card.GetInt("lv") < card.GetInt("lvMax");
  bool isHallDone = cards["main"]["lv"].AsInt() == cards["main"]["lvMax"].AsInt();
  // Refuses only when the building is full, can't rise and the hall could still grow.
  Need(rises || building.GetInt("exp") < needed || isHallDone, "先让议事堂升级吧");
  building.Set("exp", rises ? 0 : held);
  if (!rises) return;
  building.Set("lv", card.GetInt("lv") + 1);
  building.Set(kRisen, Now());
}

ROUTE([](Call& call, const UL_villagecp_guild_build& asked) {
  BonDocument guild = OwnGuild(call), member = MemberOf(guild, call.uId());
  NeedHall(call, guild, asked.bType.c_str());
  BonDocument card = MemberCard(call, guild, call.uId());
  Price price{.gold = BuildingCards(guild)[asked.bType.view()]["buildMoney"].AsInt()};
  // Gold pays while free turns are left; after that the price is in diamonds and climbs with each
  // contribution, as MemberCard works it out.
  if (card.GetInt("leftExpTimes") < 1) price = {.diamonds = card.GetInt("buildFB")};
  // The client says which currency it showed. If that has changed meanwhile, the player is told
  // instead of being charged otherwise.
  Need(asked.useFB == (price.diamonds > 0), "建设的价格变了，请再看一看");
  Grow(guild, asked.bType);
  Pay(call, price);
  for (const char* gain : {"exp", "points"}) Gain(member, gain, kContribution);
  // Counted twice, since MemberCard reads a neighbour's turns from the member and a player's from
  // the day.
  for (BonDocument count : {member, GuildDayOf(call.me)}) Gain(count, "builds", 1);
  member.Set("expDataline", Now());
  BonDocument shown = GuildCard(call.world, guild);
  shown.Set("builds", BuildingCards(guild));
  // A new card, so the client sees the turns left and the price after this contribution.
  call.reply = {{"myGuild", shown}, {"myGuildMem", MemberCard(call, guild, call.uId())}};
})

// --- the shop: other goods for each member, every day ---

// Each level brings one more, at once.
void ChooseGoods(Call& call, const BonDocument& guild, BonDocument shop) {
  constexpr int kAtFirst = 7;
  BonArray all = call.world.Shop()["guild"].AsBonArray();
  std::string items = shop.GetString("items", "").str();
  std::vector<String> entries;
  std::vector<int> left;
  // Never more than there are goods, so the loop below always finds one to draw. With shop level 3
  // there should be 10; if 8 are there, 2 are drawn.
  int missing = std::min(all.Count(), kAtFirst + LevelOf(guild, "shop"));
  for (const BonValue& good : all) {
    entries.push_back(Concat(good["good"].AsString(), ",", good["price"].AsInt()));
    bool isThere = HasPiece(items, '|', entries.back().view());
    // Goods already on offer weigh nothing and can't be drawn again; the others have equal
    // chances.
    left.push_back(isThere ? 0 : 1);
    missing -= isThere;
  }
  for (; missing > 0; --missing) {
    size_t chosen = size_t(Draw(left));
    left[chosen] = 0;
    items += Concat(items.empty() ? "" : "|", entries[chosen]);
  }
  shop.Set("items", items);
}

BonDocument Customer(Call& call) {
  BonDocument guild = OwnGuild(call), member = MemberOf(guild, call.uId());
  NeedHall(call, guild, "shop");
  BonDocument day = GuildDayOf(call.me);
  // The day's first visit lays out an empty shop, which ChooseGoods fills. Later visits keep the
  // goods and what was bought.
  if (!day.Contains("shop"))
    day.Set("shop", BonDocument{{"items", ""}, {"itemsHad", ""}, {"resetDateline", Now()}});
  ChooseGoods(call, guild, day["shop"].AsBonDocument());
  return member;
}

void TellShop(Call& call, const BonDocument& member) {
  // A copy, because the player's number and points are meant for the reply and don't belong in the
  // stored shop.
  BonDocument shop = CopyOf(GuildDayOf(call.me)["shop"].AsBonDocument());
  shop.Set("uId", call.uId());
  shop.Set("exp1", member["points"]);
  call.reply.Set("myGuildShop", shop);
}

void Hand(Call& call, const std::vector<std::string_view>& good) {
  int what = ParseInt(good[1]).value_or(0);
  if (const char* currency = FieldOf(good[0])) {
    // Gold is listed in units of 10,000, so 3 gives 30,000; other currencies are taken as they
    // are.
    Gain(call.me, currency, good[0] == "Gold" ? what * 10000 : what);
  } else if (auto stuff = ParseInt(good[0])) {
    GainStuff(call.me, *stuff, what);
    call.clientBooks = {"myGiftStuff"};
  } else {
    Grant(call, Concat(good[0], ":", what, ",1"));
  }
}

ROUTE([](Call& call, const UL_villagecp_guild_actShopGetInfo&) { TellShop(call, Customer(call)); })

ROUTE([](Call& call, const UL_villagecp_guild_actShopRefresh&) {
  BonDocument member = Customer(call);
  Pay(call, {.diamonds = call.world.Tables()["guild"]["shop"]["FB"].AsInt()});
  // What was bought goes, too, so the new goods may include some the player had before. The second
  // call of Customer lays them out.
  GuildDayOf(call.me).Remove("shop");
  TellShop(call, Customer(call));
})

ROUTE([](Call& call, const UL_villagecp_guild_actShopBuy& asked) {
  BonDocument member = Customer(call), shop = GuildDayOf(call.me)["shop"].AsBonDocument();
  String had = shop.GetString("itemsHad", ""), items = shop.GetString("items");
  Need(!HasPiece(had.view(), '|', asked.item.view()), "已经兑换过了");
  for (std::string_view entry : SplitFilled(items.view(), '|')) {
    // An entry "905:2,30" offers 2 of thing 905 for 30 points. The price is read from the stored
    // entry, not from the request.
    auto good = SplitFilled(entry.substr(0, entry.find(',')), ':');
    if (good.size() < 2 || String(Concat(good[0], ":", good[1])) != asked.item) continue;
    int price = ParseInt(entry.substr(entry.find(',') + 1)).value_or(0);
    Need(member.GetInt("points") >= price, "帮贡不够");
    Gain(member, "points", -price);
    shop.Set("itemsHad", Concat(had, had.IsEmpty() ? "" : "|", asked.item));
    Hand(call, good);
    return TellShop(call, member);
  }
  // Reached when the shop has no such entry, for instance because a new day brought other goods
  // while the client still showed the old ones.
  throw Refusal(1, "这件货物已经换掉了");
})

}  // namespace
}  // namespace server
