#include "data/player/growth.h"

namespace game {

REGISTER(TD_Tech, "kestrin.palu.data.gs.TD_Tech")
REGISTER(TD_Contract, "kestrin.palu.data.gs.TD_Contract")
REGISTER(TD_DragonVenation, "kestrin.palu.data.gs.TD_DragonVenation")

}  // namespace game
