// What members do in their guild's buildings: contribute, shop, leave pets to be fostered.
#include <algorithm>
#include <map>

#include "core/text/split.h"
#include "server/draws.h"
#include "server/guild.h"
#include "server/island.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// --- contributions ---

void Grow(const BonDocument& guild, const String& type) {
  BonDocument building = guild["builds"][type.view()].AsBonDocument(),
              card = BuildingCards(guild)[type.view()].AsBonDocument();
  if (building.IsNone()) throw Refusal(1, "没有这座建筑");
  // Exp past the need is lost. With expMax 100, exp 95 and a contribution of 10, held is 100; the
  // building then rises with exp 0, or, at lvMax, keeps 100 and refuses further contributions
  // until lvMax goes up.
  int needed = card.GetInt("expMax"), held = std::min(needed, building.GetInt("exp") + kContribution);
  bool rises = held >= needed && building.GetInt("lv") < card.GetInt("lvMax");
  if (!rises && building.GetInt("exp") >= needed)
    throw Refusal(1, type == "main" ? "已经是最高等级了" : "先让议事堂升级吧");
  building.Set("lv", building.GetInt("lv") + rises);
  building.Set("exp", rises ? 0 : held);
}

BonDocument Build(Call& call) {
  BonDocument guild = OwnGuild(call), member = MemberOf(guild, call.uId());
  String type = call.p.GetString("bType", "");
  NeedHall(call, guild, type.c_str());
  BonDocument card = MemberCard(call.world, guild, call.uId());
  Price price{.gold = BuildingCards(guild)[type.view()]["buildMoney"].AsInt()};
  if (card.GetInt("leftExpTimes") < 1) price = {.diamonds = card.GetInt("buildFB")};
  // The client says whether it expects to pay diamonds; on a mismatch its view is out of date, and
  // nothing is charged.
  if (call.p.GetBoolean("useFB") != (price.diamonds > 0)) throw Refusal(1, "建设的价格变了，请再看一看");
  // Grow runs before Pay so that a refused contribution costs nothing, and this copy lets a failed
  // payment put the buildings back. Without CopyOf, before would share the data that Grow changes.
  BonDocument before = CopyOf(guild["builds"].AsBonDocument());
  Grow(guild, type);
  try {
    Pay(call, price);
  } catch (const Refusal&) {
    guild.Set("builds", before);
    throw;
  }
  // Both rise together, but Buy takes its prices from points alone and leaves exp as it is.
  for (const char* gain : {"exp", "points"}) member.Set(gain, member.GetInt(gain) + kContribution);
  member.Set("builds", member.GetInt("builds") + 1);
  member.Set("expDataline", Now());
  BonDocument shown = GuildCard(call.world, guild);
  shown.Set("builds", BuildingCards(guild));
  return {{"myGuild", shown},
          {"myGuildMem", MemberCard(call.world, guild, call.uId())},
          {"user", Purse(call.me)}};
}

// --- the shop ---

void ChooseGoods(Call& call, BonDocument member) {
  constexpr int kGoods = 8;
  BonArray all = call.world.Shop()["guild"].AsBonArray();
  // Equal weights give the goods an equal chance, and setting one to 0 after its draw prevents
  // repeats. The table therefore needs at least kGoods entries.
  std::vector<int> left(size_t(all.Count()), 1);
  std::string items;
  for (int i = 0; i < kGoods; ++i) {
    size_t chosen = size_t(Draw(left));
    left[chosen] = 0;
    BonValue good = all.At(int(chosen));
    items += Concat(i ? "|" : "", good["good"].AsString(), ",", good["price"].AsInt());
  }
  // A new choice clears itemsHad, so goods bought earlier can be bought again if they turn up.
  member.Set("shop", BonDocument{{"items", items}, {"itemsHad", ""}, {"resetDateline", Now()}});
}

BonDocument Shop(Call& call, const BonDocument& member) {
  if (!member.Contains("shop")) ChooseGoods(call, member);
  // The copy keeps uId and exp1, which are meant for the reply, out of the stored shop.
  BonDocument shop = CopyOf(member["shop"].AsBonDocument());
  shop.Set("uId", call.uId());
  shop.Set("exp1", member["points"]);
  return shop;
}

BonDocument Customer(Call& call) {
  BonDocument guild = OwnGuild(call);
  NeedHall(call, guild, "shop");
  return MemberOf(guild, call.uId());
}

// The client books things of the bag itself.
BonDocument Hand(Call& call, const std::vector<std::string_view>& good) {
  // A name maps to the player's field and the amount per unit: Gold:5 gives 5 * 10000 = 50000
  // money.
  static const std::map<std::string_view, std::pair<const char*, int>> kCounts = {
      {"Gold", {"money", 10000}},
      {"exStone", {"exStone", 1}},
      {"reputation", {"reputation", 1}},
      {"YueLi", {"YueLi", 1}}};
  int what = game::ParseInt(good[1]).value_or(0);
  if (auto count = kCounts.find(good[0]); count != kCounts.end()) {
    Gain(call.me, count->second.first, what * count->second.second);
  } else if (auto stuff = game::ParseInt(good[0])) {
    GainStuff(call.me, *stuff, what);
  } else {
    return Grant(call, Concat(good[0], ":", what, ",1"));
  }
  return BonDocument();
}

BonDocument Buy(Call& call) {
  BonDocument member = Customer(call);
  // Called for its side effect of choosing goods on a first visit. The next line then takes the
  // stored shop, since itemsHad has to be written there and not into a copy.
  Shop(call, member);
  BonDocument shop = member["shop"].AsBonDocument();
  String key = call.p.GetString("item", ""), had = shop.GetString("itemsHad", "");
  if (game::HasPiece(had.view(), '|', key.view())) throw Refusal(1, "已经兑换过了");
  for (std::string_view entry : game::SplitFilled(shop.GetString("items").view(), '|')) {
    // An entry reads kind:count,price. For 101:3,50 the key to match is 101:3 and the price is 50.
    auto good = game::SplitFilled(entry.substr(0, entry.find(',')), ':');
    if (String(Concat(good[0], ":", good[1])) != key) continue;
    int price = game::ParseInt(entry.substr(entry.find(',') + 1)).value_or(0);
    if (member.GetInt("points") < price) throw Refusal(1, "帮贡不够");
    member.Set("points", member.GetInt("points") - price);
    shop.Set("itemsHad", Concat(had, had.IsEmpty() ? "" : "|", key));
    BonDocument reply = Hand(call, good);
    reply.Set("myGuildShop", Shop(call, member));
    reply.Set("user", Purse(call.me));
    return reply;
  }
  throw Refusal(1, "这件货物已经换掉了");
}

// --- the foster house ---

BonDocument Fostered(Call& call, const BonDocument& guild) {
  // Pets are kept in the member's entry, under the place number as text.
  return MemberOf(guild, call.uId()).EnsureBonDocument("pets");
}

BonDocument FosterReply(Call& call, const BonDocument& guild) {
  return {{"myGuildPet",
           BonDocument{{"uId", call.uId()}, {"gId", guild["gId"]}, {"pets", Fostered(call, guild)}}}};
}

BonDocument Foster(Call& call) {
  BonDocument guild = OwnGuild(call), pet = PetOf(call, call.p.GetInt("mypId")), pets = Fostered(call, guild);
  NeedHall(call, guild, "pet");
  int place = call.p.GetInt("pos"), hours = call.p.GetInt("time"), times = call.p.GetInt("expMultiple");
  if (place < 1 || place > BuildingCards(guild)["pet"]["petMax"].AsInt() || pets.Contains(Concat(place)))
    throw Refusal(1, "这个位置坐不下");
  // Without this one pet could fill several places and collect for each.
  for (const BonElement& other : pets) {
    if (other.value["mypId"].AsInt() == pet.GetInt("mypId")) throw Refusal(1, "它已经在寄养了");
  }
  if (pet.GetInt("pLevel") >= call.me.GetInt("level")) throw Refusal(1, "怪兽等级不能超过你的等级");
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  bool isKnown = hours == 4 || hours == 8 || hours == 12;
  // Four hours is open to everyone; 8 and 12 need a gPetTime at least that long.
  if (!isKnown || (hours > 4 && vip.GetInt("gPetTime") < hours)) throw Refusal(1, "VIP等级还不够");
  if (times != 1 && times != 2 && times != 4) throw Refusal(1, "没有这种喂法");
  BonValue prices = call.world.Tables()["guild"]["pet"][Concat("expFB", times)];
  Pay(call, {.diamonds = times == 1 ? 0 : prices[Concat(hours)].AsInt()});
  // Here sPLv fixes the level at the start, and Collect reckons the yield from it even if the pet
  // has grown since.
  pets.Set(Concat(place), BonDocument{{"mypId", pet["mypId"]},
                                      {"sTime", Now()},
                                      {"sPLv", pet["pLevel"]},
                                      {"time", hours},
                                      {"expMultiple", times}});
  BonDocument reply = FosterReply(call, guild);
  reply.Set("user", Purse(call.me));
  return reply;
}

// It grows up to the player's level, and there until just before the next one.
void Raise(Call& call, BonDocument pet, int points) {
  int level = pet.GetInt("pLevel"), held = pet.GetInt("pLevelExp") + points,
      highest = call.me.GetInt("level");
  // Captures level by reference, so it gives the need of the level reached so far.
  auto needed = [&] { return call.world.Row("petLevel", "pLevel", level).GetInt("upLevelExp"); };
  // With 300 exp held at level 5, needs of 100 and 150 and a player of level 7, the pet reaches
  // level 7 and keeps 50.
  for (; level < highest && needed() > 0 && held >= needed(); ++level) held -= needed();
  // Stands before pLevel is written, so that Settle runs while the pet still has its old level.
  if (pet.GetInt("mybId") != 0) Settle(call, BuildingOf(call, pet.GetInt("mybId")));
  pet.Set("pLevel", level);
  // This matters when the loop stopped at the player's level or at a need of 0: held is cut to one
  // below the need, or to 0 where there is none.
  pet.Set("pLevelExp", std::min(held, std::max(0, needed() - 1)));
}

BonDocument Collect(Call& call) {
  constexpr int kHour = 3600;
  BonDocument guild = OwnGuild(call), pets = Fostered(call, guild);
  String place = Concat(call.p.GetInt("pos"));
  BonDocument stay = pets[place.view()].AsBonDocument();
  // An empty place has no stay; one of 8 hours can be collected once sTime + 28800 is reached.
  if (stay.IsNone() || stay.GetInt("sTime") + stay.GetInt("time") * kHour > Now())
    throw Refusal(1, "它还没有吃完");
  BonDocument pet = PetOf(call, stay.GetInt("mypId"));
  // An hour yields six tenths of feedExp, rounded down: 27 gives 16, and 8 hours at double feeding
  // give 16 * 8 * 2 = 256.
  int anHour = call.world.Row("petLevel", "pLevel", stay.GetInt("sPLv")).GetInt("feedExp") * 6 / 10;
  Raise(call, pet, anHour * stay.GetInt("time") * stay.GetInt("expMultiple"));
  // Frees the place, and keeps the same stay from being collected twice.
  pets.Remove(place.view());
  BonDocument reply = FosterReply(call, guild);
  reply.Set("mypets", BonArray{pet});
  return reply;
}

ROUTE_BY_NAME(guild_build, "gs", "villagecp/guild/build", Build)
ROUTE_BY_NAME(guild_shopBuy, "gs", "villagecp/guild/actShopBuy", Buy)
ROUTE_BY_NAME(guild_setPet, "gs", "villagecp/guild/actPetSetPet", Foster)
ROUTE_BY_NAME(guild_getPetExp, "gs", "villagecp/guild/actPetGetPetExp", Collect)

ROUTE_BY_NAME(guild_shopInfo, "gs", "villagecp/guild/actShopGetInfo", [](Call& call) {
  return BonDocument{{"myGuildShop", Shop(call, Customer(call))}};
})

ROUTE_BY_NAME(guild_shopRefresh, "gs", "villagecp/guild/actShopRefresh", [](Call& call) {
  BonDocument member = Customer(call);
  // Paid first, so a failed payment leaves the old goods in place.
  Pay(call, {.diamonds = call.world.Tables()["guild"]["shop"]["FB"].AsInt()});
  ChooseGoods(call, member);
  return BonDocument{{"myGuildShop", Shop(call, member)}, {"user", Purse(call.me)}};
})

ROUTE_BY_NAME(guild_petInfo, "gs", "villagecp/guild/actPetGetInfo",
              [](Call& call) { return FosterReply(call, OwnGuild(call)); })

}  // namespace
}  // namespace server
