#include "data/player/building.h"

namespace game {

REGISTER(TD_Building, "kestrin.palu.data.gs.TD_Building")
REGISTER(TD_BuildingStore, "kestrin.palu.data.gs.TD_BuildingStore")
REGISTER(RE_Building, "kestrin.palu.data.gs.RE_Building")

}  // namespace game
