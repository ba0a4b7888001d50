#include "data/player/pet_gift.h"

namespace game {

REGISTER(TD_PetGift, "kestrin.palu.data.gs.TD_PetGift")
REGISTER(RE_PetGift_petGift_Level, "kestrin.palu.data.gs.RE_PetGift_petGift_Level")
REGISTER(RE_PetGift_petGift, "kestrin.palu.data.gs.RE_PetGift_petGift")

}  // namespace game
