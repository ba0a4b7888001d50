// Whether the client can read what a reply holds of the player's record.
#pragma once

#include "server/world.h"

namespace server {

// One line for each piece that travels in the wrong form, or names a field that its record doesn't have.
std::vector<std::string> FaultsOfReply(const std::string& route, const BonDocument& reply);

}  // namespace server
