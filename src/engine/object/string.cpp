/*
 * Keeps each text in one block from malloc: a count of uses, the size, the bytes and a closing
 * zero. Copies share the block, and the last to let go frees it. The rest appends texts and
 * numbers to a std::string.
 */
#include "engine/object/string.h"

#include <charconv>
#include <cstdlib>
#include <cstring>
#include <new>
#include <stdexcept>

namespace engine {

String::String(const char* text) {
  if (text) *this = String(std::string_view(text));
}

String::String(std::string_view text) {
  if (text.size() > UINT32_MAX - sizeof(Rep)) throw std::length_error("text too long");
  // Measured from where the text starts: "abc" takes the header and 4 bytes.
  void* memory = std::malloc(offsetof(Rep, text) + text.size() + 1);
  if (!memory) throw std::bad_alloc();
  rep_ = static_cast<Rep*>(memory);
  new (&rep_->uses) std::atomic<uint32_t>(1);
  rep_->size = static_cast<uint32_t>(text.size());
  if (!text.empty()) std::memcpy(rep_->text, text.data(), text.size());
  rep_->text[text.size()] = 0;
}

String& String::operator=(const String& other) {
  // Taken before the release, so that assigning a string to itself does not free its block.
  other.Acquire();
  Release();
  rep_ = other.rep_;
  return *this;
}

String& String::operator=(String&& other) noexcept {
  if (this != &other) {
    Release();
    rep_ = other.rep_;
    other.rep_ = nullptr;
  }
  return *this;
}

void String::Release() {
  if (rep_ && rep_->uses.fetch_sub(1, std::memory_order_acq_rel) == 1) std::free(rep_);
  rep_ = nullptr;
}

int String::Length() const {
  int units = 0;
  for (unsigned char byte : view()) {
    // Continuation bytes add nothing, and a lead byte from 0xF0 up starts a four-byte character.
    // Characters of 1, 2 and 4 bytes give 1 + 1 + 2 = 4.
    if ((byte & 0xC0) != 0x80) units += byte >= 0xF0 ? 2 : 1;
  }
  return units;
}

void AppendTo(std::string& out, std::string_view text) {
  out.append(text);
}

template <class Number>
static void AppendNumber(std::string& out, Number number) {
  char digits[64];
  auto end = std::to_chars(digits, digits + sizeof digits, number).ptr;
  out.append(digits, end);
}

void AppendTo(std::string& out, long long number) {
  AppendNumber(out, number);
}
void AppendTo(std::string& out, unsigned long long number) {
  AppendNumber(out, number);
}
void AppendTo(std::string& out, double number) {
  AppendNumber(out, number);
}
void AppendTo(std::string& out, float number) {
  AppendNumber(out, number);
}

}  // namespace engine
