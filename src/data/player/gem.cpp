#include "data/player/gem.h"

namespace game {

REGISTER(TD_Gem, "kestrin.palu.data.gs.TD_Gem")
REGISTER(TD_GemFind, "kestrin.palu.data.gs.TD_GemFind")
REGISTER(TD_GemMachine, "kestrin.palu.data.gs.TD_GemMachine")

}  // namespace game
