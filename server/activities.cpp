#include "server/activities.h"

namespace server {

void PrepareActivities(Call& call) {
  NoteLevelRush(call);
  PrepareMine(call);
  PrepareGemHunt(call);
  PrepareCards(call);
  PrepareGemMachine(call);
  PrepareMagicSpace(call);
  PrepareMeditation(call);
  PrepareTower(call);
  PrepareDungeons(call);
}

}  // namespace server
