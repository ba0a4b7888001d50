#include "data/player/daily_target.h"

namespace game {

REGISTER(TD_DailyTarget, "kestrin.palu.data.gs.TD_DailyTarget")

}  // namespace game
