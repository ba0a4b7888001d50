/*
 * Ties each catching record type to its full class name with REGISTER; the records have no other
 * logic here.
 */
#include "data/player/catching.h"

namespace game {

REGISTER(TD_CatchSearchPet, "kestrin.palu.data.gs.TD_CatchSearchPet")
REGISTER(TD_CatchActPet, "kestrin.palu.data.gs.TD_CatchActPet")
REGISTER(TD_Catch, "kestrin.palu.data.gs.TD_Catch")
REGISTER(TD_CatchCatRanking, "kestrin.palu.data.gs.TD_CatchCatRanking")
REGISTER(TD_CatchCat, "kestrin.palu.data.gs.TD_CatchCat")

}  // namespace game
