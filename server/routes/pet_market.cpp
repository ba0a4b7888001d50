// The exchange: neighbours offer pets, and buy what the player offers for a fair price.
#include <algorithm>

#include "core/text/split.h"
#include "server/draws.h"
#include "server/island.h"
#include "server/neighbours.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// Keeps a player's pet trading in the "petExchange" document: "reSells" holds offers made up from
// other players' pets, "mySells" the player's own, and "mySellIds" a comma list of cells, where 0
// is a free cell and any other number the sellId lying in it. Status decides what may happen to an
// offer: buying and cancelling need kOnSale, finishing needs kSold. No timer runs, so new offers
// and sales to neighbours are worked out only when getInfo is asked for. The handlers change the
// stored exchange first and then let Changed read it again for the answer.
enum Status { kOnSale = 1, kSold };

const BonValue Rules(Call& call) {
  return call.world.Tables()["petExchange"];
}

// The last row that fits wins, so the rows of one rarity must stand in rising order of age. With
// rows for ages 1, 2 and 4, a species of age 3 gets the price of the row for 2. Without a fitting
// row the price is 1.
int LeastPrice(Call& call, const BonDocument& species) {
  int price = 1;
  for (const BonValue& row : Rules(call)["petPrice"].AsBonArray()) {
    if (row["rare"].AsInt() == species.GetInt("rare") && row["age"].AsInt() <= species.GetInt("age", 1))
      price = row["priceMin"].AsInt();
  }
  return price;
}

BonDocument Exchange(Call& call) {
  BonDocument exchange = call.me.EnsureBonDocument("petExchange");
  // Two free cells to begin with. They are written only while the key is absent, so cells bought
  // later are kept.
  if (!exchange.Contains("mySellIds")) exchange.Set("mySellIds", "0,0");
  exchange.EnsureBonDocument("mySells");
  exchange.EnsureBonDocument("reSells");
  return exchange;
}

// --- other players' offers ---

void Renew(Call& call, BonDocument exchange) {
  constexpr size_t kOffers = 12;
  // A missing or tiny rCycle still leaves a minute between two renewals.
  int cycle = std::max(60, Rules(call)["rCycle"].AsInt());
  if (Now() < exchange.GetInt("rTime") + cycle) return;
  // The time is noted before the offers are drawn, so a draw that yields none also waits a full
  // cycle.
  exchange.Set("rTime", Now());
  BonDocument offers;
  for (int uId : call.world.Players()) {
    BonDocument seller = call.world.Player(uId);
    BonArray pets = seller.IsNone() || uId == call.uId() ? BonArray() : All(seller["mypets"].AsBonDocument());
    // The empty case must be tested first, because Below needs at least one pet to choose from.
    // The chance then leaves out about half of the sellers.
    if (pets.Count() == 0 || Chance(50)) continue;
    int pId = pets.At(Random::Below(pets.Count()))["pId"].AsInt();
    // Between 1.2 and 2.3 times the least price, rounded down: a least price of 10 gives 12 to 23.
    // The seller's document is only read, so the seller loses no pet.
    int price = LeastPrice(call, call.world.Row("pet", "pId", pId)) * Between(12, 23) / 10;
    int id = World::NextId(call.me, "sell");
    offers.Set(Concat(id), BonDocument{{"sellId", id},
                                       {"uId", uId},
                                       {"sId", seller["serverId"]},
                                       {"uName", seller["uName"]},
                                       {"uAvatar", seller["uAvatar"]},
                                       {"pId", pId},
                                       {"num", Between(1, 3)},
                                       {"price", price},
                                       {"sTime", Now()},
                                       {"status", int(kOnSale)}});
    if (size_t(offers.Count()) == kOffers) break;
  }
  // The whole list is replaced, sold offers included. A sellId from the old list finds nothing in
  // buyPet and is refused.
  exchange.Set("reSells", offers);
}

// A neighbour takes what costs at most twice the least, after ten minutes.
void SellToNeighbours(Call& call, const BonDocument& exchange) {
  constexpr int kPatience = 600;
  for (const BonElement& element : exchange["mySells"].AsBonDocument()) {
    BonDocument offer = element.value.AsBonDocument();
    // The price is for one pet, whatever the number offered. With a least price of 50, an offer at
    // 100 sells and one at 101 stays.
    int fair = 2 * LeastPrice(call, call.world.Row("pet", "pId", offer.GetInt("pId")));
    bool isTaken = offer.GetInt("price") <= fair && Now() - offer.GetInt("sTime") > kPatience;
    // Only the status changes here. The cell stays taken and the money unpaid until finishSell.
    if (offer.GetInt("status") == kOnSale && isTaken) offer.Set("status", int(kSold));
  }
}

// Call this after the last change, since it reads the exchange and the purse as they are now. What
// a handler wants to add to the answer comes in through more.
BonDocument Changed(Call& call, BonDocument more = {}) {
  more.Set("myPetExchange", Exchange(call));
  more.Set("user", Purse(call.me));
  return more;
}

ROUTE_BY_NAME(exchangeInfo, "gs", "villagecp/petExchange/getInfo", [](Call& call) {
  BonDocument exchange = Exchange(call);
  Renew(call, exchange);
  SellToNeighbours(call, exchange);
  return Changed(call);
})

ROUTE_BY_NAME(exchangeBuy, "gs", "villagecp/petExchange/buyPet", [](Call& call) {
  BonDocument offer = Exchange(call)["reSells"][Concat(call.p.GetInt("sellId"))].AsBonDocument();
  // This covers unknown ids as well as sold offers, as neither has the status kOnSale.
  if (offer.GetInt("status") != kOnSale) throw Refusal(1, "已经卖掉了");
  // Payment stands before the new status and the pet, so neither happens if Pay throws.
  Pay(call, {.diamonds = offer.GetInt("num") * offer.GetInt("price")});
  offer.Set("status", int(kSold));
  BonDocument pet = GainPet(call, offer.GetInt("pId"), offer.GetInt("num"));
  return Changed(call, BonDocument{{"newPets", BonArray{pet}}});
})

// --- the player's own cells ---

std::vector<int> Cells(const BonDocument& exchange) {
  return game::SplitInts(exchange.GetString("mySellIds").view(), ',');
}

void SetCells(BonDocument exchange, const std::vector<int>& cells) {
  std::string ids;
  // The order must be kept, because the client names a cell by its place. Cells 0 and 12 become
  // "0,12".
  for (int id : cells) ids += Concat(ids.empty() ? "" : ",", id);
  exchange.Set("mySellIds", ids);
}

ROUTE_BY_NAME(exchangeCell, "gs", "villagecp/petExchange/buyCell", [](Call& call) {
  BonDocument exchange = Exchange(call);
  std::vector<int> cells = Cells(exchange);
  if (int(cells.size()) >= Rules(call)["cellMax"].AsInt()) throw Refusal(1, "货柜已经够多了");
  // The price belongs to the cell about to be added: a player with two cells pays "cell3".
  Pay(call, {.diamonds = Rules(call)["cellPrice"][Concat("cell", cells.size() + 1)].AsInt()});
  cells.push_back(0);
  SetCells(exchange, cells);
  return Changed(call);
})

ROUTE_BY_NAME(exchangeSell, "gs", "villagecp/petExchange/sellPet", [](Call& call) {
  BonDocument exchange = Exchange(call), pet = PetOf(call, call.p.GetInt("mypId"));
  std::vector<int> cells = Cells(exchange);
  // The client counts cells from 1. An index of 0 or less wraps round to a huge number, which the
  // size check below refuses.
  size_t cell = size_t(call.p.GetInt("index")) - 1;
  int count = call.p.GetInt("num"), price = call.p.GetInt("price");
  if (cell >= cells.size() || cells[cell] != 0) throw Refusal(1, "这个货柜不能用");
  if (count < 1 || pet.GetInt("petNum") < count) throw Refusal(1, "怪兽不够");
  if (price < LeastPrice(call, call.world.Row("pet", "pId", pet.GetInt("pId"))))
    throw Refusal(1, "价格太低了");
  // The pets leave the player's stock as soon as they are offered, so they can't be used twice.
  // cancelSell gives them back.
  pet.Set("petNum", pet.GetInt("petNum") - count);
  // The same id goes into the cell and becomes the key in "mySells". TakeOut relies on that to
  // find and free the cell.
  int id = cells[cell] = World::NextId(call.me, "sell");
  SetCells(exchange, cells);
  exchange.EnsureBonDocument("mySells").Set(Concat(id), BonDocument{{"sellId", id},
                                                                    {"uId", call.uId()},
                                                                    {"pId", pet["pId"]},
                                                                    {"num", count},
                                                                    {"price", price},
                                                                    {"sTime", Now()},
                                                                    {"status", int(kOnSale)}});
  return Changed(call, BonDocument{{"mypets", BonArray{pet}}});
})

BonDocument TakeOut(Call& call, Status expected) {
  BonDocument exchange = Exchange(call);
  String key = Concat(call.p.GetInt("sellId"));
  BonDocument offer = exchange["mySells"][key].AsBonDocument();
  // finishSell expects kSold and cancelSell kOnSale, so one offer can't bring both the money and
  // the pets.
  if (offer.IsNone() || offer.GetInt("status") != expected) throw Refusal(1, "现在还不行");
  std::vector<int> cells = Cells(exchange);
  // The id becomes 0 instead of being erased, which keeps the number of cells and the places of
  // the others.
  std::replace(cells.begin(), cells.end(), offer.GetInt("sellId"), 0);
  SetCells(exchange, cells);
  exchange["mySells"].AsBonDocument().Remove(key);
  return offer;
}

ROUTE_BY_NAME(exchangeFinish, "gs", "villagecp/petExchange/finishSell", [](Call& call) {
  BonDocument offer = TakeOut(call, kSold);
  int total = offer.GetInt("num") * offer.GetInt("price");
  // Multiplied before it is divided, and rounded down: a total of 250 with a commission of 5
  // brings 237.
  Gain(call.me, "FBMoney", total * (100 - Rules(call)["commission"].AsInt()) / 100);
  return Changed(call);
})

ROUTE_BY_NAME(exchangeCancel, "gs", "villagecp/petExchange/cancelSell", [](Call& call) {
  // An offer that has waited long enough can still be cancelled until the next getInfo marks it as
  // sold.
  BonDocument offer = TakeOut(call, kOnSale);
  BonDocument pet = GainPet(call, offer.GetInt("pId"), offer.GetInt("num"));
  return Changed(call, BonDocument{{"mypets", BonArray{pet}}});
})

}  // namespace
}  // namespace server
