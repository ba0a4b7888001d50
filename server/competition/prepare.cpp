#include "server/competition.h"

namespace server {

void PrepareCompetition(Request& ask, BonDocument reply) {
  Ladder(ask);
  Convoy(ask);
  for (const Cup* cup : {&kMasterCup, &kNewcomersCup}) reply.Set(cup->name, Tournament(ask, *cup));
}

}  // namespace server
