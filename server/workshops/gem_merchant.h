#pragma once

#include "server/call.h"

namespace server {

void PrepareGemMachine(Call& call);  // the merchant comes when it is time

}  // namespace server
