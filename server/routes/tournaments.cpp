// The two tournaments.
#include "server/competition.h"

namespace server {
namespace {

template <const Cup& cup>
BonDocument State(Request& ask) {
  return {{cup.name, Tournament(ask, cup)}, {"user", Purse(ask.player)}};
}
template <const Cup& cup>
BonDocument TakePart(Request& ask) {
  Enrol(ask, cup);
  return State<cup>(ask);
}
template <const Cup& cup>
BonDocument Watch(Request& ask) {
  return {{"report", MatchReport(ask, cup, ask.p.GetInt("id"))}};
}

ROUTE(mfight_getmfInfo, "gs", "villagecp/mfight/getmfInfo", State<kMasterCup>)
ROUTE(mfight_getmfTime, "gs", "villagecp/mfight/getmfTime", State<kMasterCup>)
ROUTE(mfight_enroll, "gs", "villagecp/mfight/enroll", TakePart<kMasterCup>)
ROUTE(mfight_reviewReport, "gs", "villagecp/mfight/reviewReport", Watch<kMasterCup>)
ROUTE(newfight_getnfInfo, "gs", "villagecp/newfight/getnfInfo", State<kNewcomersCup>)
ROUTE(newfight_getnfTime, "gs", "villagecp/newfight/getnfTime", State<kNewcomersCup>)
ROUTE(newfight_enroll, "gs", "villagecp/newfight/enroll", TakePart<kNewcomersCup>)
ROUTE(newfight_reviewReport, "gs", "villagecp/newfight/reviewReport", Watch<kNewcomersCup>)

}  // namespace
}  // namespace server
