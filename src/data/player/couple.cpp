#include "data/player/couple.h"

namespace game {

REGISTER(TD_Couple, "kestrin.palu.data.gw.TD_Couple")
REGISTER(TD_CouplePetFeed, "kestrin.palu.data.gw.TD_CouplePetFeed")
REGISTER(TD_CouplePet, "kestrin.palu.data.gw.TD_CouplePet")
REGISTER(TD_Propose, "kestrin.palu.data.gw.TD_Propose")
REGISTER(TD_Wedding, "kestrin.palu.data.gw.TD_Wedding")
REGISTER(TD_WeddingTimes, "kestrin.palu.data.gw.TD_WeddingTimes")

}  // namespace game
