// The two tournaments.
#include "server/competition.h"

namespace server {
namespace {

// The cup is a template argument, so each instance is a plain function taking just the Call, as
// the routes below need. A cup must therefore be an object with static storage.
template <const Cup& cup>
BonDocument State(Call& call) {
  return {{cup.name, Tournament(call, cup)}, {"user", Purse(call.me)}};
}
template <const Cup& cup>
BonDocument TakePart(Call& call) {
  // Enrolment comes first so that the state sent back already includes it.
  Enrol(call, cup);
  return State<cup>(call);
}
template <const Cup& cup>
BonDocument Watch(Call& call) {
  return {{"report", MatchReport(call, cup, call.p.GetInt("id"))}};
}

// The Info and Time routes of a cup give the same answer, so a change to State reaches both.
ROUTE_BY_NAME(mfight_getmfInfo, "gs", "villagecp/mfight/getmfInfo", State<kMasterCup>)
ROUTE_BY_NAME(mfight_getmfTime, "gs", "villagecp/mfight/getmfTime", State<kMasterCup>)
ROUTE_BY_NAME(mfight_enroll, "gs", "villagecp/mfight/enroll", TakePart<kMasterCup>)
ROUTE_BY_NAME(mfight_reviewReport, "gs", "villagecp/mfight/reviewReport", Watch<kMasterCup>)
ROUTE_BY_NAME(newfight_getnfInfo, "gs", "villagecp/newfight/getnfInfo", State<kNewcomersCup>)
ROUTE_BY_NAME(newfight_getnfTime, "gs", "villagecp/newfight/getnfTime", State<kNewcomersCup>)
ROUTE_BY_NAME(newfight_enroll, "gs", "villagecp/newfight/enroll", TakePart<kNewcomersCup>)
ROUTE_BY_NAME(newfight_reviewReport, "gs", "villagecp/newfight/reviewReport", Watch<kNewcomersCup>)

}  // namespace
}  // namespace server
