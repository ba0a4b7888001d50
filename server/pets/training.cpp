// Training: a roll offers new values, and the player takes or leaves them.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/pets.h"
#include "net/requests/village_n_to_y.h"
#include "server/draws.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

enum Mode { kGold = 1, kSupreme = 5 };
constexpr const char* kTrained[] = {"WuLi", "JueJi", "FaShu"};
constexpr const char* kLesson = "60101";  // until it is done, no roll takes anything away

BonDocument Offers(Call& call) {
  return Private(call.me).EnsureBonDocument("training");
}

Price PriceOfRoll(int mode, int level) {
  Need(mode >= kGold && mode <= kSupreme, "没有这种培养");
  return {.gold = mode == kGold ? PetRules::TrainingGold(level) : 0,
          .diamonds = PetRules::kTrainingDiamonds[mode]};
}

Price PriceOf(const BonValue& offer) {
  return {.gold = offer["gold"].AsLong(), .diamonds = offer["diamonds"].AsInt()};
}

// A roll is paid when its offer is answered, as the client shows it: in full if it is saved, else with what
// is left by then. Offers without a price are older, and were paid at once.
void PayOffer(Call& call, const BonDocument& offer) {
  Gain(call.me, "money", -PriceOf(offer).gold);
  Gain(call.me, "FBMoney", -PriceOf(offer).diamonds);
}

// The offers that still wait are paid from the same purse; only the money that this roll costs counts.
void NeedForRoll(Call& call, const Price& price) {
  NeedInPurse(call, price);
  int64_t gold = price.gold, diamonds = price.diamonds;
  for (const BonElement& waiting : Offers(call)) {
    if (!call.me["mypets"].AsBonDocument().Contains(waiting.name)) continue;  // nobody can answer that one
    gold += PriceOf(waiting.value).gold;
    diamonds += PriceOf(waiting.value).diamonds;
  }
  bool isEnough = price.gold > 0 ? call.me.GetLong("money") >= gold : call.me.GetLong("FBMoney") >= diamonds;
  Need(isEnough, "先决定要不要保存其他怪兽的培养结果吧");
}

ROUTE([](Call& call, const UL_villagecp_pettrain2_getInfo&) {
  call.reply.Set("mypetsTrain", All(Offers(call)));
})

// What the better modes offer is larger, and less often a loss.
ROUTE([](Call& call, const UL_villagecp_pettrain2_train& asked) {
  BonDocument pet = PetOf(call, asked.mypId);
  int level = pet.GetInt("pLevel"), most = PetRules::TrainedAtMost(level);
  Price price = PriceOfRoll(asked.type, level);
  NeedForRoll(call, price);
  int least = std::max(1, call.world.Row("Train", "trainId", asked.type).GetInt("valueMin"));
  BonDocument offer{{"mypId", asked.mypId}, {"gold", price.gold}, {"diamonds", price.diamonds}};
  bool isPupil = !HasPiece(call.me["myMission"]["finished"].AsString().view(), ',', kLesson);
  for (const char* value : kTrained) {
    int change = Between(least, least + 3);
    bool isLoss = Random::Below(10) < kSupreme - asked.type;
    if (isLoss && !isPupil) change = -change;
    offer.Set(Concat(value, 2), std::clamp(pet.GetInt(value) + change, 0, most));
  }
  BonDocument waiting = Offers(call)[Concat(asked.mypId)].AsBonDocument();
  if (!waiting.IsNone()) PayOffer(call, waiting);
  Offers(call).Set(Concat(asked.mypId), offer);
  call.reply = CopyOf(offer);
})

BonDocument TakeOffer(Call& call, int mypId) {
  String id = Concat(mypId);
  BonDocument offer = Offers(call)[id].AsBonDocument();
  Need(!offer.IsNone(), "没有培养结果");
  Offers(call).Remove(id);
  PayOffer(call, offer);
  call.reply.Set("user", BonDocument{{"money", call.me["money"]}, {"FBMoney", call.me["FBMoney"]}});
  return offer;
}

ROUTE([](Call& call, const UL_villagecp_pettrain2_save& asked) {
  BonDocument pet = PetOf(call, asked.mypId);
  TellEvenRefused(call, pet);
  NeedInPurse(call, PriceOf(Offers(call)[Concat(asked.mypId)]));
  BonDocument offer = TakeOffer(call, asked.mypId);
  for (const char* value : kTrained) pet.Set(value, offer[Concat(value, 2)]);
})

ROUTE([](Call& call, const UL_villagecp_pettrain2_abandon& asked) { TakeOffer(call, asked.mypId); })

}  // namespace

void ForgetTraining(Call& call, int mypId) {
  Offers(call).Remove(Concat(mypId));
}

}  // namespace server
