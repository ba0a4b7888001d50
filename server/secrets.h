// Passwords, security codes and phone numbers. They are kept so that they can be compared, and not read.
#pragma once

#include "server/world.h"

namespace server {

void KeepSecret(BonDocument owner, const char* name, const String& secret);
bool IsSecret(const BonDocument& owner, const char* name, const String& told);  // false when none is kept

}  // namespace server
