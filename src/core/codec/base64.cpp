#include "core/codec/base64.h"

#include <algorithm>

#include "core/codec/codec_error.h"
#include "core/codec/protocol_settings.h"

namespace game {
namespace {

constexpr char base64EncodeChars[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr struct Inverse {
  uint8_t of[256];
  constexpr Inverse() : of() {
    for (uint8_t& value : of) value = 255;
    for (int i = 0; i < 64; ++i) of[int(base64EncodeChars[i])] = uint8_t(i);
  }
} base64DecodeChars;

// The character maps between the standard alphabet and the substituted one.
struct ReplaceMaps {
  char there[256] = {}, back[256] = {};
  explicit ReplaceMaps(std::string_view alphabet) {
    for (int i = 0; i < 64; ++i) {
      there[int(base64EncodeChars[i])] = alphabet[size_t(i)];
      back[int(alphabet[size_t(i)])] = base64EncodeChars[i];
    }
    for (char kept : {'\r', '='}) there[int(kept)] = back[int(kept)] = kept;
  }
};

const ReplaceMaps& Maps() {
  static const ReplaceMaps maps(ProtocolSettings::Get().substitution);
  return maps;
}

std::string Replaced(std::string_view text, const char (&map)[256]) {
  std::string out(text);
  for (char& c : out) c = map[(unsigned char)c];
  return out;
}

}  // namespace

String ToBase64(const uint8_t* bytes, size_t count) {
  std::string out;
  out.reserve((count + 2) / 3 * 4);
  for (; count > 0; bytes += 3) {
    size_t taken = std::min<size_t>(count, 3);
    uint32_t group = uint32_t(bytes[0]) << 16 | (taken > 1 ? bytes[1] : 0) << 8 | (taken > 2 ? bytes[2] : 0);
    for (size_t i = 0; i < 4; ++i) out += i <= taken ? base64EncodeChars[group >> (18 - 6 * i) & 63] : '=';
    count -= taken;
  }
  return out;
}

bool FromBase64(std::string_view text, Bytes& bytes) {
  bytes.clear();
  uint32_t group = 0;
  int have = 0, padding = 0;
  for (char c : text) {
    if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
    uint8_t value = base64DecodeChars.of[(unsigned char)c];
    if (c == '=' && have >= 2) {
      ++padding;
      value = 0;
    } else if (value == 255 || padding) {
      return false;
    }
    group = group << 6 | value;
    if (++have < 4) continue;
    for (int i = 0; i < 3 - padding; ++i) bytes.push_back(uint8_t(group >> (16 - 8 * i)));
    have = 0;
    if (padding) padding = 3;  // nothing may follow
  }
  return have == 0;
}

String QVBase64::encode(std::string_view bytes) {
  return ToBase64(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
}

Bytes QVBase64::decode(std::string_view text) {
  Bytes bytes;
  bytes.reserve(text.size() / 4 * 3);
  uint32_t group = 0;
  int have = 0;
  for (char c : text) {
    if ((unsigned char)c > 0x7F) throw CodecError("base64: not ASCII");
    if (c == '=' && have >= 2) return bytes;
    uint8_t value = base64DecodeChars.of[int(c)];
    if (value == 255) continue;
    group = group << 6 | value;
    have = (have + 1) % 4;
    // Each character after the first of a group completes a byte.
    if (have == 2) bytes.push_back(uint8_t(group >> 4));
    if (have == 3) bytes.push_back(uint8_t(group >> 2));
    if (have == 0) bytes.push_back(uint8_t(group));
  }
  if (have) throw CodecError("base64: cut off");
  return bytes;
}

String QVBase64::UrlEncode(std::string_view text) {
  std::string out(text);
  std::replace(out.begin(), out.end(), '+', '*');
  std::replace(out.begin(), out.end(), '/', '-');
  return out;
}

String QVBase64::UrlDecode(std::string_view text) {
  std::string out(text);
  std::replace(out.begin(), out.end(), '*', '+');
  std::replace(out.begin(), out.end(), '-', '/');
  return out;
}

String QVBase64::encodeEx(std::string_view bytes, bool isSafeUrl, bool isTollvane) {
  String text = encode(bytes);
  if (isTollvane) text = Replaced(text, Maps().there);
  return isSafeUrl ? UrlEncode(text) : text;
}

Bytes QVBase64::decodeEx(std::string_view text, bool isSafeUrl, bool isTollvane) {
  String standard = isSafeUrl ? UrlDecode(text) : String(text);
  return decode(isTollvane ? Replaced(standard, Maps().back) : standard.str());
}

}  // namespace game
