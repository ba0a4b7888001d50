#include "data/player/artifact.h"

namespace game {

REGISTER(TD_Artifact, "kestrin.palu.data.gs.TD_Artifact")

}  // namespace game
