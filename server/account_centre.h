// The maker's and the partner's account centres: names and passwords.
#pragma once

#include <map>

#include "server/world.h"

namespace server {

BonDocument AnswerAccountCentre(World& world, const std::string& platform,
                                const std::map<std::string, std::string>& form);

// Whether `auth` is what the centre last gave to that account. The channel's own tokens are taken as they
// come: whoever lost one gets another, and only this machine can connect.
bool IsSignedIn(World& world, const String& platform, const String& id, const String& auth);

}  // namespace server
