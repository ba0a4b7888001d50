// Pets that players win.
#pragma once

#include "server/routes.h"

namespace server {

// For "newPets" of a reply: the pet's record, "isNew" (0 when it is the first of its species) and "deltaNum".
BonDocument WinPet(Request& ask, int pId, int count = 1);

}  // namespace server
