#include "data/player/pet_market.h"

namespace game {

REGISTER(TD_PetFragment, "kestrin.palu.data.gs.TD_PetFragment")
REGISTER(TD_PetExchangeSell, "kestrin.palu.data.gs.TD_PetExchangeSell")
REGISTER(TD_PetExchange, "kestrin.palu.data.gs.TD_PetExchange")

}  // namespace game
