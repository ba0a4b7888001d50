#include "data/player/breed.h"

namespace game {

REGISTER(TD_Breed, "kestrin.palu.data.gs.TD_Breed")
REGISTER(TD_Meditation, "kestrin.palu.data.gs.TD_Meditation")

}  // namespace game
