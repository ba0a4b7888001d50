/*
 * Keeps each secret as a SHA-256 of the owner's salt and the secret, and checks by hashing again,
 * so the salt must not change once anything is sealed with it.
 */
#include "server/secrets.h"

#include "platform/device.h"
#include "res/package.h"

namespace server {

static String Sealed(const BonDocument& owner, const String& secret) {
  return game::Sha256(game::Concat(owner.GetString("salt"), secret));
}

void KeepSecret(BonDocument owner, const char* name, const String& secret) {
  if (!owner.Contains("salt")) owner.Set("salt", platform::NewGuid());
  owner.Set(name, Sealed(owner, secret));
}

bool IsSecret(const BonDocument& owner, const char* name, const String& told) {
  return owner.Contains(name) && owner.GetString(name) == Sealed(owner, told);
}

}  // namespace server
