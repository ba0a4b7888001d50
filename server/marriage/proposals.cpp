// From a proposal to the engagement, and apart again.
#include <algorithm>

#include "data/rules/couples.h"
#include "net/requests/manor.h"
#include "server/marriage/marriage.h"

namespace server {
namespace {

using namespace game;  // its requests

BonValue Rule(Call& call) {
  return call.world.Tables()["couple"];
}

// --- proposals ---

void NeedSingles(Call& call, const BonDocument& other) {
  // One comparison covers both players, since the lower of the two levels must reach reqLv: with a
  // reqLv of 30, levels 45 and 29 are refused.
  int uId = other.GetInt("uId"), age = Rule(call)["reqLv"].AsInt();
  Need(std::min(call.me.GetInt("level"), other.GetInt("level")) >= age, Concat("双方都要达到", age, "级"));
  Need(CoupleOf(call.world, call.uId()).IsNone(), "你已经有爱心伙伴了");
  Need(CoupleOf(call.world, uId).IsNone(), "对方已经有爱心伙伴了");
  // Asked in one direction only, so a proposal that the other player has sent to this one does not
  // stand in the way.
  Need(!HasProposed(call.world, call.uId(), uId), "对方还在考虑你的上一次求婚");
}

ROUTE([](Call& call, const UL_user_couple_propose& asked) {
  BonDocument other = PlayerBy(call.world, asked.uId2);
  BonArray prices = Rule(call)["ringFBs"].AsBonArray();
  // Rings count from 1, so ring 1 costs prices[0]. The range has to be checked before the price is
  // looked up below.
  Need(asked.uId2 != call.uId() && asked.ring >= 1 && asked.ring <= prices.Count(), "现在不能求婚");
  NeedSingles(call, other);
  // Paid only after all the checks above, so that a refused proposal costs nothing.
  Pay(call, {.diamonds = prices[asked.ring - 1].AsInt()});
  Propose(call, call.me, other, asked.msg, asked.ring);
  call.reply.Set("message", Concat("心意送到", other.GetString("uName"), "那里了，等等回音吧。"));
})

void TellProposals(Call& call, const char* list, const char* side) {
  // Answers and proposals that fell due in the meantime are settled first, or the list would show
  // an old state.
  LetCouplesLive(call);
  BonArray found;
  for (const BonElement& each : Proposals(call.world)) {
    // `side` chooses whose list it is: uId1 is the one who proposed, uId2 the one who was asked.
    // The state is not looked at, so answered proposals are listed as well.
    if (each.value[side].AsInt() == call.uId()) found.Add(each.value);
  }
  call.reply.Set(list, found);
}

ROUTE([](Call& call, const UL_user_couple_getMyPropose&) { TellProposals(call, "myProposes", "uId1"); })
ROUTE([](Call& call, const UL_user_couple_getBePropose&) { TellProposals(call, "myBeProposes", "uId2"); })

// Only the one asked may answer, and only once.
bool IsForMe(Call& call, const BonDocument& proposal) {
  return proposal.GetInt("uId2") == call.uId() && proposal.GetInt("state") == kUnanswered;
}

ROUTE([](Call& call, const UL_user_couple_agree& asked) {
  BonDocument proposal = Proposals(call.world)[Concat(asked.Id)].AsBonDocument();
  Need(IsForMe(call, proposal), "这次求婚已经有结果了");
  Agree(call.world, proposal);
  TellCouple(call);
})

// Refusing a settled proposal changes nothing: the player may still have its message.
ROUTE([](Call& call, const UL_user_couple_refuse& asked) {
  // Ids is used whole as a single key, so a request settles one proposal at most.
  BonDocument proposal = Proposals(call.world)[Concat(asked.Ids)].AsBonDocument();
  if (IsForMe(call, proposal)) Refuse(call.world, proposal);
})

// --- together, and apart ---

ROUTE([](Call& call, const UL_user_couple_getInfo&) {
  LetCouplesLive(call);
  TellCouple(call);
})

void BreakUp(Call& call, const char* news) {
  // The partner is read from the couple's record, so this comes before Separate takes the couple
  // apart.
  BonDocument couple = MyCouple(call), partner = PlayerBy(call.world, PartnerIn(couple, call.uId()));
  SpreadNews(call.world, news, call.me, partner);
  Separate(call.world, couple);
  // Both get the mark, whoever left, so that the day's wait before the next proposal begins for
  // each of them.
  for (BonDocument single : {call.me, partner}) Social(single).Set(kWooedAt, Now());
}

ROUTE([](Call& call, const UL_user_couple_divorce&) {
  // Called only for its refusal: a single is turned away before anything is read or paid.
  MyCouple(call);
  int lastLogin = CoupleSeenBy(call.world, call.me).GetInt("lastLogin");
  // Free once lastLogin lies kForgotten full days back; a second less and divorceFB is due.
  if (Now() - lastLogin < CoupleRules::kForgotten * kDay)
    Pay(call, {.diamonds = Rule(call)["divorceFB"].AsInt()});
  BreakUp(call, "Divorce");
})

ROUTE([](Call& call, const UL_user_couple_rmEngagement&) {
  // Ending an engagement costs nothing, so the state is checked to keep married couples from
  // parting this way.
  Need(MyCouple(call).GetInt("state") == kEngaged, "你们已经结婚了");
  BreakUp(call, "RemoveEngagement");
})

}  // namespace
}  // namespace server
