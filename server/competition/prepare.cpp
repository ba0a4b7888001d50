/*
 * Brings the ladder, the convoy and both cups up to date and puts the cups into the reply; a cup
 * that throws on the way loses its record and is built once more from nothing.
 */
#include "engine/log.h"
#include "server/competition/competition.h"

namespace server {

void PrepareCompetition(Call& call, BonDocument reply) {
  PreparedLadder(call);
  Convoy(call);
  for (const Cup* cup : {&kMasterCup, &kNewcomersCup}) {
    try {
      LookForNext(call, *cup);
      reply.Set(cup->name, Tournament(call, *cup));
    } catch (const std::exception& error) {  // it must not lock the player out
      engine::LogError(cup->name, " begins anew: ", error.what());
      Private(call.me).EnsureBonDocument("cups").Remove(cup->name);
      reply.Set(cup->name, Tournament(call, *cup));
    }
  }
}

}  // namespace server
