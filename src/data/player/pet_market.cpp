/*
 * Registers the fragment and market records, and tells in which ways a player's fragments can
 * become a pet. Each check takes its thresholds from the fragment's table row; the market records
 * hold fields only.
 */
#include "data/player/pet_market.h"

#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/pet_hunt.h"

namespace game {

REGISTER(TD_PetFragment, "kestrin.palu.data.gs.TD_PetFragment")
REGISTER(TD_PetExchangeSell, "kestrin.palu.data.gs.TD_PetExchangeSell")
REGISTER(TD_PetExchange, "kestrin.palu.data.gs.TD_PetExchange")

Ref<SD_PetFragment> TD_PetFragment::Seed() const {
  return RowOf(MainData::sd_allseeds()->petFragment_map(), psId, "TD_PetFragment.psId");
}
String TD_PetFragment::Name() const {
  return MainData::GetIdentifyName(psId);
}
bool TD_PetFragment::可以兑换() const {
  return psNum >= Seed()->exchangeNum;
}
bool TD_PetFragment::可以万能兑换() const {
  // Universal fragments fill the gap: with 20 of 30 needed, 10 must be at hand.
  return psNum >= Seed()->minNum && MainData::role->uniFrag >= Seed()->exchangeNum - psNum;
}
bool TD_PetFragment::可以花钻兑换() const {
  // Tests only that the row allows buying; the player's diamonds are not looked at.
  return psNum >= Seed()->minNum && Seed()->buyType > 0;
}

}  // namespace game
