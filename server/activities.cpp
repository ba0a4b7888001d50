/*
 * Brings the level rush, the mine and the gem hunt up to date for one call.
 */
#include "server/activities.h"

namespace server {

void PrepareActivities(Call& call) {
  NoteLevelRush(call);
  PrepareMine(call);
  PrepareGemHunt(call);
}

}  // namespace server
