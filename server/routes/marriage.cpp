// From a proposal to the wedding, and apart again.
#include <algorithm>

#include "core/text/split.h"
#include "server/marriage.h"

namespace server {
namespace {

using game::Concat;

// Two players become a couple by a paid proposal, marry in a bookable hall, raise pets and part
// again. The proposal waits until the one who was asked agrees or refuses; from then on the routes
// work on the shared couple document, whose state and wState decide what is allowed. Levels and
// most prices come from the "couple" table. Several routes call LetCouplesLive before they read
// proposals or couples, so that they answer with what that call leaves behind.
BonValue Rule(Call& call) {
  return call.world.Tables()["couple"];
}

BonDocument MyCouple(Call& call) {
  BonDocument couple = CoupleOf(call.world, call.uId());
  if (couple.IsNone()) throw Refusal(1, "你还没有爱心伙伴");
  return couple;
}

BonDocument AsISeeIt(Call& call) {
  return {{"myCouple", CoupleSeenBy(call.world, call.me)}};
}

// --- proposals ---

BonDocument MakeProposal(Call& call) {
  BonDocument other = PlayerBy(call.world, call.p.GetInt("uId2"));
  int uId = other.GetInt("uId"), ring = call.p.GetInt("ring"), age = Rule(call)["reqLv"].AsInt();
  BonArray prices = Rule(call)["ringFBs"].AsBonArray();
  if (uId == call.uId() || ring < 1 || ring > prices.Count()) throw Refusal(1, "现在不能求婚");
  // The lower of the two levels decides: with a required level of 30, players of 45 and 29 are
  // refused.
  if (std::min(call.me.GetInt("level"), other.GetInt("level")) < age)
    throw Refusal(1, Concat("双方都要达到", age, "级"));
  if (!CoupleOf(call.world, call.uId()).IsNone()) throw Refusal(1, "你已经有爱心伙伴了");
  if (!CoupleOf(call.world, uId).IsNone()) throw Refusal(1, "对方已经有爱心伙伴了");
  // Only an unanswered proposal to the same player blocks a new one. An answered one, or one still
  // open with somebody else, does not.
  for (const BonElement& each : Proposals(call.world)) {
    bool isSame = each.value["uId1"].AsInt() == call.uId() && each.value["uId2"].AsInt() == uId;
    if (isSame && each.value["state"].AsInt() == kUnanswered) throw Refusal(1, "对方还在考虑你的上一次求婚");
  }
  // Rings count from 1, so ring 1 costs prices[0]; the range check above keeps the index inside
  // the list. The price is asked after the last refusal here, so a proposal turned down by these
  // checks costs nothing.
  Pay(call, {.diamonds = prices[ring - 1].AsInt()});
  Propose(call, call.me, other, call.p.GetString("msg", ""), ring);
  return {{"user", Purse(call.me)}};
}

// The side names the field that must hold the caller: "uId1" finds the proposals he made, "uId2"
// those made to him.
BonArray ProposalsWith(Call& call, const char* side) {
  LetCouplesLive(call);
  BonArray found;
  for (const BonElement& each : Proposals(call.world)) {
    if (each.value[side].AsInt() == call.uId()) found.Add(each.value);
  }
  return found;
}

// Only who was asked may answer, and once.
BonDocument ProposalToMe(Call& call, int id) {
  BonDocument proposal = Proposals(call.world)[Concat(id)].AsBonDocument();
  if (proposal.GetInt("uId2") != call.uId() || proposal.GetInt("state") != kUnanswered)
    throw Refusal(1, "这次求婚已经有结果了");
  return proposal;
}

ROUTE_BY_NAME(propose, "gs", "user/couple/propose", MakeProposal)

ROUTE_BY_NAME(getMyPropose, "gs", "user/couple/getMyPropose", [](Call& call) {
  return BonDocument{{"myProposes", ProposalsWith(call, "uId1")}};
})

ROUTE_BY_NAME(getBePropose, "gs", "user/couple/getBePropose", [](Call& call) {
  return BonDocument{{"myBeProposes", ProposalsWith(call, "uId2")}};
})

ROUTE_BY_NAME(agreePropose, "gs", "user/couple/agree", [](Call& call) {
  Agree(call.world, ProposalToMe(call, call.p.GetInt("Id")));
  return AsISeeIt(call);
})

ROUTE_BY_NAME(refusePropose, "gs", "user/couple/refuse", [](Call& call) {
  Refuse(call.world, ProposalToMe(call, call.p.GetInt("Ids")));
  return BonDocument();
})

// --- together, and apart ---

BonDocument BreakUp(Call& call, const char* news) {
  BonDocument couple = MyCouple(call);
  // The news needs the partner's id from the couple, so it goes out before Separate ends the
  // relation.
  TellAll(call.world, news, call.me, PlayerBy(call.world, PartnerIn(couple, call.uId())));
  Separate(call.world, couple);
  return {{"user", Purse(call.me)}};
}

BonDocument Divorce(Call& call) {
  constexpr int kForgotten = 5 * kDay;
  int lastLogin = CoupleSeenBy(call.world, call.me).GetInt("lastLogin");
  // Called only for its refusal: a player without a couple is turned away before the fee is taken.
  MyCouple(call);
  // The fee is due while the lastLogin in the caller's view of the couple is less than five days
  // old. After four days he pays divorceFB; from five full days on it is free.
  if (Now() - lastLogin < kForgotten) Pay(call, {.diamonds = Rule(call)["divorceFB"].AsInt()});
  return BreakUp(call, "Divorce");
}

ROUTE_BY_NAME(coupleInfo, "gs", "user/couple/getInfo", [](Call& call) {
  LetCouplesLive(call);
  return AsISeeIt(call);
})

ROUTE_BY_NAME(divorce, "gs", "user/couple/divorce", Divorce)

ROUTE_BY_NAME(rmEngagement, "gs", "user/couple/rmEngagement", [](Call& call) {
  // An engagement ends without a fee, so a couple in any other state is sent away and has to use
  // Divorce.
  if (MyCouple(call).GetInt("state") != kEngaged) throw Refusal(1, "你们已经结婚了");
  return BreakUp(call, "RemoveEngagement");
})

// --- the wedding hall ---

constexpr int kOpensAt = 9 * kHour, kClosesAt = 20 * kHour, kDays = 8;

// Until closing time the list starts at today's opening hour, afterwards at tomorrow's. At 14:00
// it still starts at 9:00 today, and BookedAt reports the hours gone by as full.
int FirstHour(const World& world) {
  int today = world.StartOfToday();
  return today + (Now() < today + kClosesAt ? 0 : kDay) + kOpensAt;
}

// Weddings booked for that hour. The hall holds 200; nobody marries in the past.
int BookedAt(int time) {
  constexpr int kPast = 999, kMost = 240, kStep = 37;
  // The count follows from the hour alone, so the list of times and Reserve agree on which hours
  // are full. Hour number 490000 gives 490000 * 37 % 240 = 160 and is free, the next gives 197,
  // and the one after gives 234, more than the hall holds.
  return time <= Now() ? kPast : time / kHour * kStep % kMost;
}

BonDocument Reserve(Call& call) {
  constexpr int kHolds = 200;
  BonDocument couple = MyCouple(call);
  int start = call.p.GetInt("sTime"), size = call.p.GetInt("size");
  BonArray prices = Rule(call)["weddingFBs"].AsBonArray();
  if (couple.GetInt("wState") != kNoWedding) throw Refusal(1, "你们的婚礼已经定好了");
  // Sizes count from 0, unlike rings, so size is used as an index into the prices as it is.
  if (size < 0 || size >= prices.Count() || start > FirstHour(call.world) + kDays * kDay)
    throw Refusal(1, "现在不能预订这场婚礼");
  // This refuses past hours too, because BookedAt answers 999 for them.
  if (BookedAt(start) > kHolds) throw Refusal(1, "这个时间已经订满了");
  Pay(call, {.diamonds = prices[size].AsInt()});
  couple.Set("wsTime", start);
  couple.Set("wSize", size);
  couple.Set("wState", int(kBooked));
  // GiveToPair looks here for guests who have already given, so a new wedding has to start with an
  // empty list.
  couple.Set("guests", BonDocument());
  BonDocument reply = AsISeeIt(call);
  reply.Set("user", Purse(call.me));
  return reply;
}

ROUTE_BY_NAME(getWeddingTimes, "gs", "user/couple/getWeddingTimes", [](Call& call) {
  int first = FirstHour(call.world);
  std::string counts;
  // One count for each of the 8 * 24 = 192 hours, nights included, so that the position in the
  // text gives the hour: entry n stands for sTime plus n hours.
  for (int hour = 0; hour < kDays * 24; ++hour)
    counts += Concat(hour ? "," : "", BookedAt(first + hour * kHour));
  return BonDocument{{"weddingTimes", BonDocument{{"sTime", first}, {"times", counts}}}};
})

ROUTE_BY_NAME(reserveWedding, "gs", "user/couple/reserveWedding", Reserve)

ROUTE_BY_NAME(updateWedding, "gs", "user/couple/updateWedding", [](Call& call) {
  // Kept under the writer's id, so the partners do not overwrite each other's words.
  MyCouple(call).EnsureBonDocument("vows").Set(Concat(call.uId()), call.p["desc"]);
  return AsISeeIt(call);
})

// --- at the wedding ---

// A guest gives once, and is honoured for it.
BonDocument GiveToPair(Call& call) {
  constexpr int kGift = 10000, kCrystals = 10;
  // This comes before wState is read, so the check below sees the state in which this call leaves
  // the wedding.
  LetCouplesLive(call);
  BonDocument couple = CoupleBy(call.world, call.p.GetInt("cId")),
              guests = couple.EnsureBonDocument("guests");
  if (couple.GetInt("wState") != kHeld) throw Refusal(1, "婚礼已经结束了");
  if (couple.GetInt("uId1") == call.uId() || couple.GetInt("uId2") == call.uId())
    throw Refusal(1, "这是你自己的婚礼");
  if (guests.Contains(Concat(call.uId()))) throw Refusal(1, "你已经送过礼了");
  Pay(call, {.gold = kGift});
  // This entry is what the check above looks for. It is written after Pay, so a guest whose
  // payment is refused by an exception is not counted as having given.
  guests.Set(Concat(call.uId()), Now());
  int size = couple.GetInt("wSize"), honour = Rule(call)["weddingGifts"][size].AsInt();
  Gain(call.me, "reputation", honour);
  // Sizes start at 0, hence the added one: a wedding of size 2 brings 10 * 3 = 30.
  Gain(call.me, "YueLi", kCrystals * (size + 1));
  BonDocument user = Purse(call.me);
  user.Set("repDelta", honour);
  user.Set("YueLiDelta", kCrystals * (size + 1));
  return {{"user", user}};
}

ROUTE_BY_NAME(partakeWedding, "gs", "user/couple/partakeWedding", GiveToPair)

ROUTE_BY_NAME(getWedding, "gs", "user/couple/getWedding", [](Call& call) {
  return BonDocument{{"couple", WeddingOf(call.world, CoupleBy(call.world, call.p.GetInt("cId")))}};
})

ROUTE_BY_NAME(getMyWedding, "gs", "user/couple/getMyWedding", [](Call& call) {
  LetCouplesLive(call);
  return AsISeeIt(call);
})

ROUTE_BY_NAME(refreshWeddings, "gs", "user/couple/refreshWeddings", [](Call& call) {
  LetCouplesLive(call);
  return BonDocument();
})

// --- pets ---

BonDocument PetsAndCouple(Call& call) {
  BonArray pets = CouplePets(call.world, call.uId());  // first: they may bring the couple closer
  BonDocument reply = AsISeeIt(call);
  reply.Set("myCouplePets", pets);
  reply.Set("user", Purse(call.me));
  return reply;
}

BonDocument Adopt(Call& call) {
  BonDocument couple = MyCouple(call), row = call.world.Row("couplePet", "Id", call.p.GetInt("pId"));
  String key = Concat(call.p.GetInt("pId"));
  if (row.IsNone() || couple.GetInt("lv") < row.GetInt("reqLv")) throw Refusal(1, "你们的亲密度还不够");
  // A pet that the couple already has is not made again, so asking twice for the same pId just
  // returns the pets.
  if (couple["pets"][key.view()].IsNone()) NewCouplePet(call.world, couple, row.GetInt("Id"));
  return PetsAndCouple(call);
}

BonDocument Feed(Call& call) {
  constexpr int kFull = 100;
  BonDocument pet = CouplePetOf(call, call.p.GetInt("pId"));
  // A player without an entry in feeded feeds free of charge, even when the pet is full. An entry
  // of his makes it a further meal: then the pet must be below 100, and the entry's fFB is the
  // price.
  for (const BonValue& meal : pet["feeded"].AsBonArray()) {
    if (meal["uId"].AsInt() != call.uId()) continue;
    if (pet.GetInt("full") >= kFull) throw Refusal(1, "宝宝已经吃饱了");
    Pay(call, {.diamonds = meal["fFB"].AsInt()});
  }
  FeedCouplePet(MyCouple(call), pet, call.uId());
  return PetsAndCouple(call);
}

BonDocument TakePresent(Call& call) {
  constexpr const char* kKinds[] = {"money", "reputation", "YueLi", "mana", "FBMoney"};
  constexpr int kFirstKind = 20801;
  BonDocument pet = CouplePetOf(call, call.p.GetInt("pId"));
  String taken = pet.GetString("rewarded", ""), me = Concat(call.uId());
  // The field rewarded lists the ids of those who took the present, joined by commas as in
  // "12,57". A second try by the same player is refused, while his partner can still take his
  // share.
  if (pet.GetInt("reward") < 1 || game::HasPiece(taken.view(), ',', me.view()))
    throw Refusal(1, "现在没有礼物");
  // The pet's id picks the kind: 20801 brings money, 20803 YueLi and 20805 FBMoney. The clamp
  // keeps the index inside the list, so higher ids bring FBMoney and lower ones money.
  Gain(call.me, kKinds[std::clamp(pet.GetInt("pId") - kFirstKind, 0, 4)], pet.GetInt("reward"));
  pet.Set("rewarded", taken.IsEmpty() ? me : String(Concat(taken, ",", me)));
  return PetsAndCouple(call);
}

ROUTE_BY_NAME(getCouplePet, "gs", "user/couple/getPet", Adopt)
ROUTE_BY_NAME(feedCouplePet, "gs", "user/couple/feedPet", Feed)
ROUTE_BY_NAME(getCouplePetReward, "gs", "user/couple/getReward", TakePresent)
ROUTE_BY_NAME(getMyCouplePets, "gs", "user/couple/getMyPets", PetsAndCouple)

ROUTE_BY_NAME(careCouplePet, "gs", "user/couple/carePet", [](Call& call) {
  constexpr int kAsleep = 1, kGrows = 10;
  BonDocument pet = CouplePetOf(call, call.p.GetInt("pId"));
  // Care is accepted from status 2 upwards. It puts the status back to 0, so a repeated request is
  // refused and the growth is not given twice for one need.
  if (pet.GetInt("status") <= kAsleep) throw Refusal(1, "宝宝现在不需要照顾");
  pet.Set("status", 0);
  GrowCouplePet(pet, kGrows);
  return PetsAndCouple(call);
})

}  // namespace
}  // namespace server
