/*
 * Prices the skipping of a wait: the rule is the first row with the wanted type, and each started
 * timeUnit costs its FBPrice.
 */
#include "data/seeds/time_price.h"

#include <cstdlib>

#include "core/main_data.h"
#include "data/player/rows.h"
#include "data/seeds/register.h"
#include "data/seeds/server_config.h"

namespace game {

REGISTER_SEED(SD_TimeFBPrice)

Ref<SD_TimeFBPrice> SD_TimeFBPrice::GetTimeFBPrice(const String& type) {
  for (const Ref<SD_TimeFBPrice>& rule : MainData::sd_allseeds2->TimeFBPrice) {
    if (rule->type == type) return rule;
  }
  return nullptr;
}

int SD_TimeFBPrice::getTimeCost(int seconds, const Ref<SD_TimeFBPrice>& rule) {
  if (!rule || rule->timeUnit <= 0) {
    ReportOnce(rule ? Concat("TimeFBPrice ", rule->type, ": timeUnit is ", rule->timeUnit)
                    : "TimeFBPrice: no rule for this kind of waiting time");
    return 0;
  }
  // Widening first keeps abs and the sum below from overflowing at the ends of int.
  int64_t left = std::abs(int64_t(seconds));
  // Adding timeUnit - 1 rounds up: 61 seconds at a unit of 60 give 120 / 60 = 2 units.
  return rule->FBPrice * int((left + rule->timeUnit - 1) / rule->timeUnit);
}

}  // namespace game
