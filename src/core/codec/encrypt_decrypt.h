// The envelope of local saves: gzip whose start is scrambled with a key that lies inside it. It hides the
// format, not the content: secrets belong in the credential store.
#pragma once

#include "core/codec/compression.h"

namespace game {

struct EncryptDecrypt {
  static Bytes Encrypt(const Bytes& data);
  static Bytes Decrypt(Bytes data);  // throws a CodecError for anything that Encrypt has not made
};

}  // namespace game
