// Standard Base64, and the forms of it that the game server and stored texts use.
#pragma once

#include "core/game.h"
#include "engine/object/string.h"
#include "engine/object/value_type.h"

namespace game {

String ToBase64(const uint8_t* bytes, size_t count);
inline String ToBase64(const Bytes& bytes) {
  return ToBase64(bytes.data(), bytes.size());
}
// Exact: false unless the text is whole groups of four, with white space between them at most.
bool FromBase64(std::string_view text, Bytes& bytes);

// The substituted forms write each character as its counterpart in the alphabet of ProtocolSettings; the
// URL-safe ones write "*" for "+" and "-" for "/".
class QVBase64 {
 public:
  static String encode(std::string_view bytes);
  static String encode(const Bytes& bytes) { return ToBase64(bytes); }
  // Skips foreign characters; throws CodecError at a text that is cut off or not ASCII.
  static Bytes decode(std::string_view text);

  static String UrlEncode(std::string_view text);
  static String UrlDecode(std::string_view text);

  static String encodeEx(std::string_view bytes, bool isSafeUrl, bool isTollvane);
  static Bytes decodeEx(std::string_view text, bool isSafeUrl, bool isTollvane);
  static String encodeFile(std::string_view bytes) { return encodeEx(bytes, true, true); }
  static Bytes decodeFile(std::string_view text) { return decodeEx(text, true, true); }
};

inline std::string_view AsText(const Bytes& bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
inline Bytes AsBytes(std::string_view text) {
  return Bytes(text.begin(), text.end());
}

}  // namespace game
