#include "server/competition/competition.h"

namespace server {

void PrepareCompetition(Call& call, BonDocument reply) {
  Ladder(call);
  Convoy(call);
  for (const Cup* cup : {&kMasterCup, &kNewcomersCup}) reply.Set(cup->name, Tournament(call, *cup));
}

}  // namespace server
