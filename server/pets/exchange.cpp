// The exchange: neighbours offer pets, and buy what the player offers for a fair price.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/pets/pets.h"
#include "server/social/social.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// Starts at 1, so that a status of 0 is neither on sale nor sold.
enum Status { kOnSale = 1, kSold };

BonValue Rules(const Call& call) {
  return call.world.Tables()["petExchange"];
}

BonDocument SpeciesOf(const Call& call, const BonDocument& offer) {
  return call.world.Row("pet", "pId", offer.GetInt("pId"));
}

// The last row that fits wins, so the table has to list the ages of a rarity in rising order: age
// 2 passes the row for 1 and ends with that for 2. Without a fitting row the price is 1.
int LeastPrice(const Call& call, const BonDocument& species) {
  int price = 1;
  for (const BonValue& row : Rules(call)["petPrice"].AsBonArray()) {
    if (row["rare"].AsInt() == species.GetInt("rare") && row["age"].AsInt() <= species.GetInt("age", 1))
      price = row["priceMin"].AsInt();
  }
  return price;
}

// Fills in what is missing, beginning with two empty cells. The result is the player's own record
// and not a copy: what callers set in it is kept.
BonDocument Exchange(Call& call) {
  BonDocument exchange = call.me.EnsureBonDocument("myPetExchange");
  if (!exchange.Contains("mySellIds")) exchange.Set("mySellIds", "0,0");
  exchange.EnsureBonDocument("mySells");
  exchange.EnsureBonDocument("reSells");
  return exchange;
}

// The number comes from this player's series even when a neighbour sells, since the offer is
// stored with the player.
BonDocument NewOffer(Call& call, const BonDocument& seller, int pId, int count, int price) {
  return {{"sellId", World::NextId(call.me, "sell")},
          {"uId", seller["uId"]},
          {"sId", seller["serverId"]},
          {"uName", seller["uName"]},
          {"uAvatar", seller["uAvatar"]},
          {"pId", pId},
          {"num", count},
          {"price", price},
          {"sTime", Now()},
          {"status", int(kOnSale)}};
}

void Add(BonDocument offers, const BonDocument& offer) {
  offers.Set(offer["sellId"].AsString(), offer);
}

// --- other players' offers ---

void Renew(Call& call, BonDocument exchange) {
  constexpr int kOffers = 12;
  int cycle = std::max(60, Rules(call)["rCycle"].AsInt());
  // Until the cycle is over the old list stays, with what was bought from it still marked as sold.
  if (Now() < exchange.GetInt("rTime") + cycle) return;
  exchange.Set("rTime", Now());
  BonDocument offers;
  for (int uId : call.world.Players()) {
    BonDocument seller = call.world.Player(uId);
    BonArray pets = seller.IsNone() || uId == call.uId() ? BonArray() : All(seller["mypets"].AsBonDocument());
    // The list ends at twelve offers, so without this draw the first sellers in the order of
    // Players() would fill it each time.
    if (pets.Count() == 0 || Chance(50)) continue;
    BonDocument pet = pets.At(Random::Below(pets.Count())).AsBonDocument();
    int pId = FirstForm(SpeciesOf(call, pet));  // owners of a later form can use a copy, too
    // Two to three times the least price, in tenths: a least price of 15 and a draw of 27 give 405
    // / 10 = 40. Multiplying first keeps the tenths from being lost.
    int price = LeastPrice(call, call.world.Row("pet", "pId", pId)) * Between(20, 30) / 10;
    Add(offers, NewOffer(call, seller, pId, Between(1, 3), price));
    if (offers.Count() == kOffers) break;
  }
  exchange.Set("reSells", offers);
}

// The client has forgotten the offers when it asks.
ROUTE([](Call& call, const UL_villagecp_petExchange_getInfo&) {
  Renew(call, Exchange(call));
  call.reply.Set("myPetExchange", Exchange(call));
})

ROUTE([](Call& call, const UL_villagecp_petExchange_buyPet& asked) {
  BonDocument offer = Exchange(call)["reSells"][Concat(asked.sellId)].AsBonDocument();
  // The status is what keeps an offer from being bought twice, as it stays in the list after the
  // sale.
  Need(offer.GetInt("status") == kOnSale, "已经卖掉了");
  Pay(call, {.diamonds = offer.GetInt("num") * offer.GetInt("price")});
  offer.Set("status", int(kSold));
  offer.Set("tuId", call.uId());
  call.reply.Set("newPets", BonArray{WinPet(call, offer.GetInt("pId"), offer.GetInt("num"))});
})

// --- the player's own ---

// What the neighbours have together for this player's monsters. It fills by itself, so all that is kept is
// the moment at which it was empty; a player who has never sold anything finds it full.
class Purse {
 public:
  explicit Purse(const Call& call) : own_(Private(call.me)) {}
  // One diamond takes 86400 / 50 = 1728 seconds, so five hours after it was empty the purse holds
  // 18000 / 1728 = 10.
  int Holds() const { return (Now() - EmptyAt()) / kForOne; }
  // Moves the empty moment towards now: of 100 diamonds, taking 40 leaves 60. Take no more than
  // Holds(), or the moment lies in the future and is cut back to now.
  void Take(int diamonds) { own_.Set(kKept, EmptyAt() + diamonds * kForOne); }
  int Since(int diamonds) const { return EmptyAt() + diamonds * kForOne; }  // when it first held that many

  static constexpr int kPerDay = 50;

 private:
  static constexpr const char* kKept = "monsterPurse";
  static constexpr int kMost = 400, kForOne = kDay / kPerDay;  // diamonds; seconds
  // An unset moment reads as long ago and is raised to 400 * 1728 seconds before now, which is
  // eight days and a full purse.
  int EmptyAt() const { return std::clamp(own_.GetInt(kKept), Now() - kMost * kForOne, Now()); }

  BonDocument own_;
};

// How many the purse can pay for. Neighbours don't come for just a part with less than a day's diamonds.
int CanBuy(const Purse& purse, const BonDocument& offer) {
  // With 70 diamonds, an offer of 5 at 20 sells 3. With 45 it sells none, though 2 could be paid,
  // because 45 is below a day's 50; an offer of 2 would sell whole.
  int count = offer.GetInt("num"), paid = purse.Holds() / std::max(1, offer.GetInt("price"));
  return paid >= count ? count : purse.Holds() >= Purse::kPerDay ? paid : 0;
}

void TellSale(Call& call, const BonDocument& offer, int time) {
  constexpr int kOpensTheExchange = 4;
  // By now "num" is only the part that was sold and "left" the rest, so both have to be set before
  // this is called.
  int sold = offer.GetInt("num"), left = offer.GetInt("left");
  String name = call.world.Row("Identify", "id", offer.GetInt("pId")).GetString("name");
  String text = left == 0 ? Concat("你寄售的", sold, "只", name, "卖掉了，快去交易所领取钻石吧。")
                          : Concat("你寄售的", sold + left, "只", name, "卖掉了", sold,
                                   "只，快去交易所领取钻石，把剩下的带回家吧。");
  SendSystemMessage(call.me, text, kOpensTheExchange, nullptr, time);
}

// After ten minutes the neighbours take what costs at most twice the least, the oldest offer first.
MEANWHILE([](Call& call, int) {
  constexpr int kPatience = 10 * kMinute;
  std::vector<BonDocument> offers;
  for (const BonElement& element : call.me["myPetExchange"]["mySells"].AsBonDocument())
    offers.push_back(element.value.AsBonDocument());
  std::ranges::stable_sort(offers, {}, [](const BonDocument& offer) { return offer.GetInt("sTime"); });
  Purse purse(call);
  for (BonDocument& offer : offers) {
    int seen = offer.GetInt("sTime") + kPatience, price = offer.GetInt("price");
    if (offer.GetInt("status") != kOnSale || Now() < seen) continue;
    // Too dear an offer stays on sale until it is cancelled. Like one that the purse can't pay
    // for, it is passed over and doesn't hold up the later ones.
    if (price > 2 * LeastPrice(call, SpeciesOf(call, offer))) continue;
    int count = CanBuy(purse, offer);
    if (count == 0) continue;
    // The sale is dated back to when both conditions were met: with patience over at 12:10 and
    // enough diamonds at 12:40, it is 12:40. This must come before Take, which shifts what Since
    // counts from.
    int sold = std::max(seen, purse.Since(count * price));
    purse.Take(count * price);
    // Comes before "num" is overwritten, from which it is worked out.
    offer.Set("left", offer.GetInt("num") - count);  // they come home with the diamonds
    offer.Set("num", count);
    offer.Set("status", int(kSold));
    TellSale(call, offer, sold);
  }
})

// By cell, what is offered in it; 0 is an empty one.
std::vector<int> Cells(const BonDocument& exchange) {
  return SplitInts(exchange.GetString("mySellIds").view(), ',');
}

void SetCells(BonDocument exchange, const std::vector<int>& cells) {
  std::string ids;
  for (int id : cells) ids += Concat(ids.empty() ? "" : ",", id);
  exchange.Set("mySellIds", ids);
}

ROUTE([](Call& call, const UL_villagecp_petExchange_buyCell&) {
  BonDocument exchange = Exchange(call);
  std::vector<int> cells = Cells(exchange);
  Need(int(cells.size()) < Rules(call)["cellMax"].AsInt(), "货柜已经够多了");
  // The price goes by the number of the new cell: whoever has two pays for "cell3".
  Pay(call, {.diamonds = Rules(call)["cellPrice"][Concat("cell", cells.size() + 1)].AsInt()});
  cells.push_back(0);
  SetCells(exchange, cells);
})

ROUTE([](Call& call, const UL_villagecp_petExchange_sellPet& asked) {
  BonDocument exchange = Exchange(call), pet = PetOf(call, asked.mypId);
  std::vector<int> cells = Cells(exchange);
  // Cells count from 1 in the request. An index of 0 wraps round to a huge number, which the check
  // against the size then refuses.
  size_t cell = size_t(asked.index) - 1;
  Need(cell < cells.size() && cells[cell] == 0, "这个货柜不能用");
  Need(asked.num > 0 && pet.GetInt("petNum") >= asked.num, "怪兽不够");
  Need(asked.price >= LeastPrice(call, SpeciesOf(call, pet)), "价格太低了");
  // The pets leave the player at once, so that the same ones can't be offered again; cancelling or
  // an incomplete sale brings them back.
  pet.Set("petNum", pet.GetInt("petNum") - asked.num);
  BonDocument offer = NewOffer(call, call.me, pet.GetInt("pId"), asked.num, asked.price);
  cells[cell] = offer.GetInt("sellId");
  SetCells(exchange, cells);
  Add(exchange["mySells"].AsBonDocument(), offer);
})

BonDocument TakeOut(Call& call, int sellId, Status expected) {
  // Takes an offer off the shelf for both ways of ending it. The expected status keeps a sold one
  // from being cancelled and an unsold one from being paid out.
  BonDocument exchange = Exchange(call), offer = exchange["mySells"][Concat(sellId)].AsBonDocument();
  Need(offer.GetInt("status") == expected, "现在还不行");
  std::vector<int> cells = Cells(exchange);
  // The cell is set to 0 and not erased, so that the other cells keep their places.
  std::ranges::replace(cells, sellId, 0);
  SetCells(exchange, cells);
  exchange["mySells"].AsBonDocument().Remove(Concat(sellId));
  return offer;
}

ROUTE([](Call& call, const UL_villagecp_petExchange_finishSell& asked) {
  BonDocument offer = TakeOut(call, asked.sellId, kSold);
  int total = offer.GetInt("num") * offer.GetInt("price");
  // The commission is rounded down, in the player's favour: 5 percent of 90 is 4, which leaves 86.
  Gain(call.me, "FBMoney", total - total * Rules(call)["commission"].AsInt() / 100);
  if (int left = offer.GetInt("left"); left > 0) GainPet(call, offer.GetInt("pId"), left);
})

ROUTE([](Call& call, const UL_villagecp_petExchange_cancelSell& asked) {
  BonDocument offer = TakeOut(call, asked.sellId, kOnSale);
  GainPet(call, offer.GetInt("pId"), offer.GetInt("num"));
})

}  // namespace
}  // namespace server
