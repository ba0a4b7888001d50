#include "server/activities.h"

namespace server {

void PrepareActivities(Request& ask) {
  NoteLevelRush(ask);
}

}  // namespace server
