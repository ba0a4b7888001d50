/*
 * Registers each record class of the header under a dotted text name, made of a shared prefix and
 * the class's own name; the classes hold fields only, so there is no other code.
 */
#include "data/player/mission.h"

namespace game {

REGISTER(TD_MissionRunning, "kestrin.palu.data.gs.TD_MissionRunning")
REGISTER(TD_Mission, "kestrin.palu.data.gs.TD_Mission")
REGISTER(RE_Mission, "kestrin.palu.data.gs.RE_Mission")
REGISTER(TD_Notice, "kestrin.palu.data.gs.TD_Notice")
REGISTER(TD_NoviceLvReward, "kestrin.palu.data.gs.TD_NoviceLvReward")
REGISTER(TD_Pay_MFirst, "kestrin.palu.data.gs.TD_Pay_MFirst")
REGISTER(TD_RewardEntire, "kestrin.palu.data.gs.TD_RewardEntire")
REGISTER(TD_RewardPrivate, "kestrin.palu.data.gs.TD_RewardPrivate")

}  // namespace game
