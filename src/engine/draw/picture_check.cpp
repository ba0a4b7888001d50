#include "engine/draw/picture_check.h"

#include <cstddef>
#include <cstdint>

namespace engine {
namespace {

constexpr uint32_t kLongest = 8192;      // pixels along a side
constexpr uint64_t kLargest = 32 << 20;  // pixels

uint32_t Number(std::string_view bytes, size_t at, int length) {
  uint32_t number = 0;
  for (int i = 0; i < length; ++i) number = number << 8 | uint8_t(bytes[at + size_t(i)]);
  return number;
}

const char* CheckSize(uint32_t width, uint32_t height) {
  if (width == 0 || height == 0) return "the picture is empty";
  bool fits = width <= kLongest && height <= kLongest && uint64_t(width) * height <= kLargest;
  return fits ? nullptr : "the picture is too large";
}

constexpr const char* kEndsEarly = "the picture ends too early";

// Every chunk must lie inside the bytes, up to the one that says "end": the decoder reads no further.
const char* CheckPng(std::string_view bytes) {
  constexpr size_t kFirst = 8, kAround = 12;  // length, name and check sum of a chunk
  if (bytes.size() < kFirst + kAround + 13 || bytes.substr(kFirst + 4, 4) != "IHDR") return kEndsEarly;
  if (const char* wrong = CheckSize(Number(bytes, 16, 4), Number(bytes, 20, 4))) return wrong;
  for (size_t at = kFirst; bytes.size() - at >= kAround;) {
    size_t length = Number(bytes, at, 4);
    if (length > bytes.size() - at - kAround) break;
    if (bytes.substr(at + 4, 4) == "IEND") return nullptr;
    at += length + kAround;
  }
  return kEndsEarly;
}

// The decoder copes with a missing end, so only the frame's size is looked for.
const char* CheckJpeg(std::string_view bytes) {
  for (size_t at = 2; at + 9 <= bytes.size();) {
    if (uint8_t(bytes[at]) != 0xff) break;
    uint8_t mark = uint8_t(bytes[at + 1]);
    if (mark == 0xff) {  // filled up
      ++at;
      continue;
    }
    bool isFrame = mark >= 0xc0 && mark <= 0xcf && mark != 0xc4 && mark != 0xc8 && mark != 0xcc;
    if (isFrame) return CheckSize(Number(bytes, at + 7, 2), Number(bytes, at + 5, 2));
    at += 2 + Number(bytes, at + 2, 2);
  }
  return kEndsEarly;
}

}  // namespace

bool IsSafePicture(std::string_view bytes, const char*& why) {
  why = "neither PNG nor JPEG";
  if (bytes.starts_with("\x89PNG\r\n\x1a\n")) why = CheckPng(bytes);
  if (bytes.starts_with("\xff\xd8\xff")) why = CheckJpeg(bytes);
  return !why;
}

}  // namespace engine
