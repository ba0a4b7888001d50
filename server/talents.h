// The talents that every pet has.
#pragma once

#include "server/call.h"

namespace server {

// For "petGift" of a new pet: its six, at their first level. Attacks are by magic for some classes.
BonDocument FirstTalents(const World& world, int pId);

}  // namespace server
