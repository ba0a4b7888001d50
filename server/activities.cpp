#include "server/activities.h"

namespace server {

void PrepareActivities(Request& ask) {
  NoteLevelRush(ask);
  PrepareMine(ask);
  PrepareGemHunt(ask);
  PrepareCards(ask);
  PrepareGemMachine(ask);
  PrepareMagicSpace(ask);
  PrepareMeditation(ask);
  PrepareTower(ask);
  PrepareDungeons(ask);
}

}  // namespace server
