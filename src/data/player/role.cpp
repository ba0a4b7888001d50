#include "data/player/role.h"

namespace game {

REGISTER(GD_Role, "kestrin.palu.data.gs.GD_Role")

}  // namespace game
