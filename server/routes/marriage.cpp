// From a proposal to the wedding, and apart again.
#include <algorithm>

#include "core/text/split.h"
#include "server/marriage.h"

namespace server {
namespace {

using game::Concat;

constexpr int kHour = 3600, kDay = 86400;

BonValue Rule(Request& ask) {
  return ask.world.Tables()["couple"];
}

BonDocument MyCouple(Request& ask) {
  BonDocument couple = CoupleOf(ask.world, ask.uId());
  if (couple.IsNone()) throw Refusal(1, "你还没有爱心伙伴");
  return couple;
}

BonDocument AsISeeIt(Request& ask) {
  return {{"myCouple", CoupleSeenBy(ask.world, ask.player)}};
}

// --- proposals ---

BonDocument MakeProposal(Request& ask) {
  BonDocument other = PlayerBy(ask.world, ask.p.GetInt("uId2"));
  int uId = other.GetInt("uId"), ring = ask.p.GetInt("ring"), age = Rule(ask)["reqLv"].AsInt();
  BonArray prices = Rule(ask)["ringFBs"].AsBonArray();
  if (uId == ask.uId() || ring < 1 || ring > prices.Count()) throw Refusal(1, "现在不能求婚");
  if (std::min(ask.player.GetInt("level"), other.GetInt("level")) < age)
    throw Refusal(1, Concat("双方都要达到", age, "级"));
  if (!CoupleOf(ask.world, ask.uId()).IsNone()) throw Refusal(1, "你已经有爱心伙伴了");
  if (!CoupleOf(ask.world, uId).IsNone()) throw Refusal(1, "对方已经有爱心伙伴了");
  for (const BonElement& each : Proposals(ask.world)) {
    bool isSame = each.value["uId1"].AsInt() == ask.uId() && each.value["uId2"].AsInt() == uId;
    if (isSame && each.value["state"].AsInt() == kUnanswered) throw Refusal(1, "对方还在考虑你的上一次求婚");
  }
  Pay(ask, {.diamonds = prices[ring - 1].AsInt()});
  Propose(ask, ask.player, other, ask.p.GetString("msg", ""), ring);
  return {{"user", Purse(ask.player)}};
}

BonArray ProposalsWith(Request& ask, const char* side) {
  LetCouplesLive(ask);
  BonArray found;
  for (const BonElement& each : Proposals(ask.world)) {
    if (each.value[side].AsInt() == ask.uId()) found.Add(each.value);
  }
  return found;
}

// Only who was asked may answer, and once.
BonDocument ProposalToMe(Request& ask, int id) {
  BonDocument proposal = Proposals(ask.world)[Concat(id)].AsBonDocument();
  if (proposal.GetInt("uId2") != ask.uId() || proposal.GetInt("state") != kUnanswered)
    throw Refusal(1, "这次求婚已经有结果了");
  return proposal;
}

ROUTE(propose, "gs", "user/couple/propose", MakeProposal)

ROUTE(getMyPropose, "gs", "user/couple/getMyPropose", [](Request& ask) {
  return BonDocument{{"myProposes", ProposalsWith(ask, "uId1")}};
})

ROUTE(getBePropose, "gs", "user/couple/getBePropose", [](Request& ask) {
  return BonDocument{{"myBeProposes", ProposalsWith(ask, "uId2")}};
})

ROUTE(agreePropose, "gs", "user/couple/agree", [](Request& ask) {
  Agree(ask.world, ProposalToMe(ask, ask.p.GetInt("Id")));
  return AsISeeIt(ask);
})

ROUTE(refusePropose, "gs", "user/couple/refuse", [](Request& ask) {
  Refuse(ask.world, ProposalToMe(ask, ask.p.GetInt("Ids")));
  return BonDocument();
})

// --- together, and apart ---

BonDocument BreakUp(Request& ask, const char* news) {
  BonDocument couple = MyCouple(ask);
  TellAll(ask.world, news, ask.player, PlayerBy(ask.world, PartnerIn(couple, ask.uId())));
  Separate(ask.world, couple);
  return {{"user", Purse(ask.player)}};
}

BonDocument Divorce(Request& ask) {
  constexpr int kForgotten = 5 * kDay;
  int lastLogin = CoupleSeenBy(ask.world, ask.player).GetInt("lastLogin");
  MyCouple(ask);
  if (Now() - lastLogin < kForgotten) Pay(ask, {.diamonds = Rule(ask)["divorceFB"].AsInt()});
  return BreakUp(ask, "Divorce");
}

ROUTE(coupleInfo, "gs", "user/couple/getInfo", [](Request& ask) {
  LetCouplesLive(ask);
  return AsISeeIt(ask);
})

ROUTE(divorce, "gs", "user/couple/divorce", Divorce)

ROUTE(rmEngagement, "gs", "user/couple/rmEngagement", [](Request& ask) {
  if (MyCouple(ask).GetInt("state") != kEngaged) throw Refusal(1, "你们已经结婚了");
  return BreakUp(ask, "RemoveEngagement");
})

// --- the wedding hall ---

constexpr int kOpensAt = 9 * kHour, kClosesAt = 20 * kHour, kDays = 8;

int FirstHour(const World& world) {
  int today = world.StartOfToday();
  return today + (Now() < today + kClosesAt ? 0 : kDay) + kOpensAt;
}

// Weddings booked for that hour. The hall holds 200; nobody marries in the past.
int BookedAt(int time) {
  constexpr int kPast = 999, kMost = 240, kStep = 37;
  return time <= Now() ? kPast : time / kHour * kStep % kMost;
}

BonDocument Reserve(Request& ask) {
  constexpr int kHolds = 200;
  BonDocument couple = MyCouple(ask);
  int start = ask.p.GetInt("sTime"), size = ask.p.GetInt("size");
  BonArray prices = Rule(ask)["weddingFBs"].AsBonArray();
  if (couple.GetInt("wState") != kNoWedding) throw Refusal(1, "你们的婚礼已经定好了");
  if (size < 0 || size >= prices.Count() || start > FirstHour(ask.world) + kDays * kDay)
    throw Refusal(1, "现在不能预订这场婚礼");
  if (BookedAt(start) > kHolds) throw Refusal(1, "这个时间已经订满了");
  Pay(ask, {.diamonds = prices[size].AsInt()});
  couple.Set("wsTime", start);
  couple.Set("wSize", size);
  couple.Set("wState", int(kBooked));
  couple.Set("guests", BonDocument());
  BonDocument reply = AsISeeIt(ask);
  reply.Set("user", Purse(ask.player));
  return reply;
}

ROUTE(getWeddingTimes, "gs", "user/couple/getWeddingTimes", [](Request& ask) {
  int first = FirstHour(ask.world);
  std::string counts;
  for (int hour = 0; hour < kDays * 24; ++hour)
    counts += Concat(hour ? "," : "", BookedAt(first + hour * kHour));
  return BonDocument{{"weddingTimes", BonDocument{{"sTime", first}, {"times", counts}}}};
})

ROUTE(reserveWedding, "gs", "user/couple/reserveWedding", Reserve)

ROUTE(updateWedding, "gs", "user/couple/updateWedding", [](Request& ask) {
  MyCouple(ask).EnsureBonDocument("vows").Set(Concat(ask.uId()), ask.p["desc"]);
  return AsISeeIt(ask);
})

// --- at the wedding ---

// A guest gives once, and is honoured for it.
BonDocument GiveToPair(Request& ask) {
  constexpr int kGift = 10000, kCrystals = 10;
  LetCouplesLive(ask);
  BonDocument couple = CoupleBy(ask.world, ask.p.GetInt("cId")), guests = couple.EnsureBonDocument("guests");
  if (couple.GetInt("wState") != kHeld) throw Refusal(1, "婚礼已经结束了");
  if (couple.GetInt("uId1") == ask.uId() || couple.GetInt("uId2") == ask.uId())
    throw Refusal(1, "这是你自己的婚礼");
  if (guests.Contains(Concat(ask.uId()))) throw Refusal(1, "你已经送过礼了");
  Pay(ask, {.gold = kGift});
  guests.Set(Concat(ask.uId()), Now());
  int size = couple.GetInt("wSize"), honour = Rule(ask)["weddingGifts"][size].AsInt();
  Gain(ask.player, "reputation", honour);
  Gain(ask.player, "YueLi", kCrystals * (size + 1));
  BonDocument user = Purse(ask.player);
  user.Set("repDelta", honour);
  user.Set("YueLiDelta", kCrystals * (size + 1));
  return {{"user", user}};
}

ROUTE(partakeWedding, "gs", "user/couple/partakeWedding", GiveToPair)

ROUTE(getWedding, "gs", "user/couple/getWedding", [](Request& ask) {
  return BonDocument{{"couple", WeddingOf(ask.world, CoupleBy(ask.world, ask.p.GetInt("cId")))}};
})

ROUTE(getMyWedding, "gs", "user/couple/getMyWedding", [](Request& ask) {
  LetCouplesLive(ask);
  return AsISeeIt(ask);
})

ROUTE(refreshWeddings, "gs", "user/couple/refreshWeddings", [](Request& ask) {
  LetCouplesLive(ask);
  return BonDocument();
})

// --- pets ---

BonDocument PetsAndCouple(Request& ask) {
  BonArray pets = CouplePets(ask.world, ask.uId());  // first: they may bring the couple closer
  BonDocument reply = AsISeeIt(ask);
  reply.Set("myCouplePets", pets);
  reply.Set("user", Purse(ask.player));
  return reply;
}

BonDocument Adopt(Request& ask) {
  BonDocument couple = MyCouple(ask), row = ask.world.Row("couplePet", "Id", ask.p.GetInt("pId"));
  String key = Concat(ask.p.GetInt("pId"));
  if (row.IsNone() || couple.GetInt("lv") < row.GetInt("reqLv")) throw Refusal(1, "你们的亲密度还不够");
  if (couple["pets"][key.view()].IsNone()) NewCouplePet(ask.world, couple, row.GetInt("Id"));
  return PetsAndCouple(ask);
}

BonDocument Feed(Request& ask) {
  constexpr int kFull = 100;
  BonDocument pet = CouplePetOf(ask, ask.p.GetInt("pId"));
  for (const BonValue& meal : pet["feeded"].AsBonArray()) {
    if (meal["uId"].AsInt() != ask.uId()) continue;
    if (pet.GetInt("full") >= kFull) throw Refusal(1, "宝宝已经吃饱了");
    Pay(ask, {.diamonds = meal["fFB"].AsInt()});
  }
  FeedCouplePet(MyCouple(ask), pet, ask.uId());
  return PetsAndCouple(ask);
}

BonDocument TakePresent(Request& ask) {
  constexpr const char* kKinds[] = {"money", "reputation", "YueLi", "mana", "FBMoney"};
  constexpr int kFirstKind = 20801;
  BonDocument pet = CouplePetOf(ask, ask.p.GetInt("pId"));
  String taken = pet.GetString("rewarded", ""), me = Concat(ask.uId());
  if (pet.GetInt("reward") < 1 || game::HasPiece(taken.view(), ',', me.view()))
    throw Refusal(1, "现在没有礼物");
  Gain(ask.player, kKinds[std::clamp(pet.GetInt("pId") - kFirstKind, 0, 4)], pet.GetInt("reward"));
  pet.Set("rewarded", taken.IsEmpty() ? me : String(Concat(taken, ",", me)));
  return PetsAndCouple(ask);
}

ROUTE(getCouplePet, "gs", "user/couple/getPet", Adopt)
ROUTE(feedCouplePet, "gs", "user/couple/feedPet", Feed)
ROUTE(getCouplePetReward, "gs", "user/couple/getReward", TakePresent)
ROUTE(getMyCouplePets, "gs", "user/couple/getMyPets", PetsAndCouple)

ROUTE(careCouplePet, "gs", "user/couple/carePet", [](Request& ask) {
  constexpr int kAsleep = 1, kGrows = 10;
  BonDocument pet = CouplePetOf(ask, ask.p.GetInt("pId"));
  if (pet.GetInt("status") <= kAsleep) throw Refusal(1, "宝宝现在不需要照顾");
  pet.Set("status", 0);
  GrowCouplePet(pet, kGrows);
  return PetsAndCouple(ask);
})

}  // namespace
}  // namespace server
