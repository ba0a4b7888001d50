/*
 * Registers the daily counts and the day record derived from them.
 */
#include "data/player/daily_target.h"

namespace game {

REGISTER(RE_DailyTargetItems, "kestrin.palu.data.gs.RE_DailyTargetItems")
REGISTER(TD_DailyTarget, "kestrin.palu.data.gs.TD_DailyTarget")

}  // namespace game
