#include "data/player/ladder.h"

namespace game {

REGISTER(TD_Reward, "kestrin.palu.data.gs.TD_Reward")
REGISTER(TD_LadderReward, "kestrin.palu.data.gs.TD_LadderReward")
REGISTER(TD_LadderStar, "kestrin.palu.data.gs.TD_LadderStar")
REGISTER(TD_LadderLeagueTime, "kestrin.palu.data.gs.TD_LadderLeagueTime")
REGISTER(TD_Ladder, "kestrin.palu.data.gs.TD_Ladder")
REGISTER(TD_LadderRank, "kestrin.palu.data.gs.TD_LadderRank")
REGISTER(TD_LadderReport, "kestrin.palu.data.gs.TD_LadderReport")

}  // namespace game
