// UTF-8 from outside may be broken; texts of the program never are.
#pragma once

#include <string>
#include <string_view>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

// Bytes of the character that starts at `at`, or 0 when none does.
inline int Utf8Step(const char* at, const char* end) {
  auto byte = [&](int i) { return (unsigned char)at[i]; };
  auto follows = [&](int i) { return (byte(i) & 0xC0) == 0x80; };
  unsigned char lead = byte(0);
  if (lead < 0x80) return 1;
  if (lead < 0xC2) return 0;
  if (lead < 0xE0) return end - at >= 2 && follows(1) ? 2 : 0;
  if (lead < 0xF0) {
    if (end - at < 3 || !follows(1) || !follows(2)) return 0;
    bool tooLong = lead == 0xE0 && byte(1) < 0xA0, surrogate = lead == 0xED && byte(1) >= 0xA0;
    return tooLong || surrogate ? 0 : 3;
  }
  if (lead > 0xF4 || end - at < 4 || !follows(1) || !follows(2) || !follows(3)) return 0;
  bool tooLong = lead == 0xF0 && byte(1) < 0x90, tooHigh = lead == 0xF4 && byte(1) >= 0x90;
  return tooLong || tooHigh ? 0 : 4;
}

void AppendUtf8(std::string& out, char32_t character);  // U+FFFD for what is no character
// Appends the bytes; each that belongs to no character becomes U+FFFD.
void AppendRepaired(std::string& out, std::string_view bytes);
String TextFromBytes(std::string_view bytes);

std::u16string ToUtf16(std::string_view text);

}  // namespace game
