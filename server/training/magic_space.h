#pragma once

#include "server/call.h"

namespace server {

void PrepareMagicSpace(Call& call);  // after it was built, or rose by a level

}  // namespace server
