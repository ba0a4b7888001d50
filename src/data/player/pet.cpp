#include "data/player/pet.h"

namespace game {

REGISTER(TD_Pet, "kestrin.palu.data.gs.TD_Pet")

}  // namespace game
