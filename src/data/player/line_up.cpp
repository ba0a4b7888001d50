#include "data/player/line_up.h"

namespace game {

REGISTER(TD_FightPet, "kestrin.palu.data.gs.TD_FightPet")
REGISTER(TD_FightRole, "kestrin.palu.data.gs.TD_FightRole")

}  // namespace game
