#include "core/codec/md5.h"

#include <cmath>
#include <cstdint>
#include <vector>

#include "core/text/utf8.h"

namespace game {
namespace {

struct Sines {
  uint32_t of[64];
  Sines() {
    for (int i = 0; i < 64; ++i) of[i] = uint32_t(int64_t(std::fabs(std::sin(double(i + 1))) * 4294967296.0));
  }
};

void Mix(uint32_t (&state)[4], const uint32_t* block) {
  static const Sines sines;
  static constexpr int kShifts[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
  auto [a, b, c, d] = state;
  for (int i = 0; i < 64; ++i) {
    uint32_t f;
    int word;
    switch (i / 16) {
      case 0:
        f = (b & c) | (~b & d), word = i;
        break;
      case 1:
        f = (d & b) | (~d & c), word = (5 * i + 1) % 16;
        break;
      case 2:
        f = b ^ c ^ d, word = (3 * i + 5) % 16;
        break;
      default:
        f = c ^ (b | ~d), word = 7 * i % 16;
    }
    f += a + sines.of[i] + block[word];
    int shift = kShifts[i / 16][i % 4];
    a = d, d = c, c = b;
    b += f << shift | f >> (32 - shift);
  }
  state[0] += a, state[1] += b, state[2] += c, state[3] += d;
}

}  // namespace

String MD5::CalcMD5(std::string_view text) {
  std::u16string units = ToUtf16(text);
  size_t count = units.size(), blocks = (count + 8) / 64 + 1;
  std::vector<uint32_t> words(16 * blocks);
  // A unit above 0xFF spills into the next byte of its word, or is cut off by the word's end.
  for (size_t i = 0; i < count; ++i) words[i / 4] |= uint32_t(units[i]) << (8 * (i % 4));
  words[count / 4] |= 0x80u << (8 * (count % 4));
  words[16 * blocks - 2] = uint32_t(8 * count);

  uint32_t state[4] = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};
  for (size_t i = 0; i < blocks; ++i) Mix(state, &words[16 * i]);

  std::string digits;
  for (uint32_t word : state) {
    for (int i = 0; i < 4; ++i, word >>= 8) {
      digits += "0123456789abcdef"[word >> 4 & 15];
      digits += "0123456789abcdef"[word & 15];
    }
  }
  return digits;
}

}  // namespace game
