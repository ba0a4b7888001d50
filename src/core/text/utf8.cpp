/*
 * Writes code points as UTF-8, repairs byte strings and converts text to UTF-16. Each reading loop
 * asks Utf8Step for the length of the next character; a 0 means one bad byte, which turns into
 * U+FFFD. TextFromBytes starts to repair only after it has met such a byte.
 */
#include "core/text/utf8.h"

namespace game {

void AppendUtf8(std::string& out, char32_t c) {
  if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = 0xFFFD;
  if (c < 0x80) {
    out += char(c);
  } else if (c < 0x800) {
    out += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
  } else if (c < 0x10000) {
    out += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
  } else {
    out += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
            char(0x80 | (c & 0x3F))};
  }
}

void AppendRepaired(std::string& out, std::string_view bytes) {
  const char *at = bytes.data(), *end = at + bytes.size();
  while (at < end) {
    int step = Utf8Step(at, end);
    if (step) {
      out.append(at, size_t(step));
    } else {
      AppendUtf8(out, 0xFFFD);
    }
    at += step ? step : 1;
  }
}

String TextFromBytes(std::string_view bytes) {
  const char *at = bytes.data(), *end = at + bytes.size();
  while (at < end) {
    int step = Utf8Step(at, end);
    if (!step) {
      std::string repaired;
      AppendRepaired(repaired, bytes);
      return repaired;
    }
    at += step;
  }
  return bytes;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  const char *at = text.data(), *end = at + text.size();
  while (at < end) {
    int step = Utf8Step(at, end);
    char32_t c = (unsigned char)*at;
    if (step == 0) c = 0xFFFD, step = 1;
    // Cuts the length bits off the lead byte: for E4 B8 87 the mask is 0x0F, and 4 grows to 0x138,
    // then to 0x4E07.
    if (step > 1) c &= 0x7Fu >> step;
    for (int i = 1; i < step; ++i) c = c << 6 | (at[i] & 0x3F);
    if (c >= 0x10000) {
      // Above U+FFFF a pair is needed: U+1F600 gives D83D and DE00.
      units += char16_t(0xD800 + ((c - 0x10000) >> 10));
      c = 0xDC00 + ((c - 0x10000) & 0x3FF);
    }
    units += char16_t(c);
    at += step;
  }
  return units;
}

}  // namespace game
