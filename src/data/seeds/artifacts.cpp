#include "data/seeds/artifacts.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_Artifact900FBPrice)
REGISTER_SEED(SD_ArtifactLevel)
REGISTER_SEED(SD_ArtifactForge)
REGISTER_SEED(SD_Artifact)

}  // namespace game
