#include "server/activities.h"

namespace server {

void PrepareActivities(Request& ask) {
  NoteLevelRush(ask);
  PrepareMine(ask);
  PrepareGemHunt(ask);
  PrepareCards(ask);
}

}  // namespace server
