// What the client asks of the two tournaments.
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "server/competition/competition.h"

namespace server {
namespace {

using namespace game;  // its requests

// The cup's name is also the field of the reply, "MasterFight" or "NewFight".
void TellState(Call& call, const Cup& cup) {
  call.reply.Set(cup.name, Tournament(call, cup));
}
void TellNext(Call& call, const Cup& cup) {  // for a client that knows of no next cup
  // Has to come before the state is told, or the reply would still hold the cup that is over.
  LookForNext(call, cup);
  TellState(call, cup);
}
void TakePart(Call& call, const Cup& cup) {
  // Enrolling first lets the reply show the player among those who take part.
  Enrol(call, cup);
  TellState(call, cup);
}
// Sends one match's report without the tournament's state.
void Watch(Call& call, const Cup& cup, int match) {
  call.reply.Set("report", MatchReport(call, cup, match));
}

// The request's type alone chooses the cup. Both tournaments have the same four requests and share
// the functions above, so a change there affects both.
ROUTE([](Call& call, const UL_villagecp_mfight_getmfInfo&) { TellState(call, kMasterCup); })
ROUTE([](Call& call, const UL_villagecp_mfight_getmfTime&) { TellNext(call, kMasterCup); })
ROUTE([](Call& call, const UL_villagecp_mfight_enroll&) { TakePart(call, kMasterCup); })
ROUTE([](Call& call, const UL_villagecp_mfight_reviewReport& asked) { Watch(call, kMasterCup, asked.id); })

ROUTE([](Call& call, const UL_villagecp_newfight_getnfInfo&) { TellState(call, kNewcomersCup); })
ROUTE([](Call& call, const UL_villagecp_newfight_getnfTime&) { TellNext(call, kNewcomersCup); })
ROUTE([](Call& call, const UL_villagecp_newfight_enroll&) { TakePart(call, kNewcomersCup); })
ROUTE([](Call& call, const UL_villagecp_newfight_reviewReport& asked) {
  Watch(call, kNewcomersCup, asked.id);
})

}  // namespace
}  // namespace server
