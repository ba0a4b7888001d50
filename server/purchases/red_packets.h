// The festival of red packets. It lasts ten days, over and over: for seven of them a part of the diamonds
// that are spent goes into red packets, for the last three these can be opened.
#pragma once

#include "server/call.h"

namespace server {

void PlanFestival(const World& world, BonDocument config);
BonDocument Festival(Call& call);  // its rules, and whether the player has opened his packets

}  // namespace server
