#include "data/player/activity.h"

namespace game {

REGISTER(TD_Escort, "kestrin.palu.data.gs.TD_Escort")
REGISTER(TD_MagicSpace, "kestrin.palu.data.gs.TD_MagicSpace")
REGISTER(TD_TradeNPC, "kestrin.palu.data.gs.TD_TradeNPC")
REGISTER(TD_TradeSettings, "kestrin.palu.data.gs.TD_TradeSettings")
REGISTER(TD_Trade, "kestrin.palu.data.gs.TD_Trade")
REGISTER(TD_Worship, "kestrin.palu.data.gs.TD_Worship")
REGISTER(TD_MoonCard, "kestrin.palu.data.gs.TD_MoonCard")
REGISTER(TD_WeekReward, "kestrin.palu.data.gs.TD_WeekReward")
REGISTER(TD_Vip1Reward, "kestrin.palu.data.gs.TD_Vip1Reward")

}  // namespace game
