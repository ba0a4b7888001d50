// Text that can be absent.
//
// None differs from empty: none is null on the wire. The bytes are UTF-8 and never change, so that copies
// share them and may cross threads. Helpers count in 16-bit units where a rule counts characters.
#pragma once

#include <atomic>
#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

class String {
 public:
  constexpr String() = default;  // none
  constexpr String(std::nullptr_t) {}
  String(const char* text);  // none for a null pointer
  String(std::string_view text);
  String(const std::string& text) : String(std::string_view(text)) {}
  String(const String& other) : rep_(other.rep_) { Acquire(); }
  String(String&& other) noexcept : rep_(other.rep_) { other.rep_ = nullptr; }
  ~String() { Release(); }
  String& operator=(const String& other);
  String& operator=(String&& other) noexcept;

  bool IsNone() const { return rep_ == nullptr; }
  bool IsEmpty() const { return rep_ == nullptr || rep_->size == 0; }  // none or ""
  uint32_t size() const { return rep_ ? rep_->size : 0; }              // bytes
  const char* c_str() const { return rep_ ? rep_->text : ""; }
  std::string_view view() const { return {c_str(), size()}; }
  operator std::string_view() const { return view(); }
  std::string str() const { return std::string(view()); }

  // How many 16-bit units the text would take: a character outside the basic plane counts as two.
  int Length() const;

  friend bool operator==(const String& a, const String& b) {
    return a.rep_ == b.rep_ || (a.rep_ && b.rep_ && a.view() == b.view());
  }
  friend bool operator==(const String& a, const char* b) { return b ? a.rep_ && a.view() == b : !a.rep_; }
  friend bool operator==(const String& a, std::string_view b) { return a.rep_ && a.view() == b; }
  friend std::strong_ordering operator<=>(const String& a, const String& b) { return a.view() <=> b.view(); }

 private:
  struct Rep {
    std::atomic<uint32_t> uses;
    uint32_t size;
    char text[1];  // size bytes and a zero
  };
  void Acquire() const {
    if (rep_) rep_->uses.fetch_add(1, std::memory_order_relaxed);
  }
  void Release();
  Rep* rep_ = nullptr;
};

inline String operator+(const String& a, const String& b) {
  std::string text;
  text.reserve(a.size() + b.size());
  text.append(a.view()).append(b.view());
  return String(text);
}

// Writes any mix of texts and numbers one after the other; numbers in the C locale, a float with the
// fewest digits that read back as the same number.
void AppendTo(std::string& out, std::string_view text);
void AppendTo(std::string& out, long long number);
void AppendTo(std::string& out, unsigned long long number);
void AppendTo(std::string& out, double number);
void AppendTo(std::string& out, float number);
inline void AppendTo(std::string& out, const char* text) {
  AppendTo(out, std::string_view(text ? text : ""));
}
inline void AppendTo(std::string& out, const String& text) {
  AppendTo(out, text.view());
}
inline void AppendTo(std::string& out, const std::string& text) {
  AppendTo(out, std::string_view(text));
}
inline void AppendTo(std::string& out, int number) {
  AppendTo(out, (long long)number);
}
inline void AppendTo(std::string& out, long number) {
  AppendTo(out, (long long)number);
}
inline void AppendTo(std::string& out, unsigned number) {
  AppendTo(out, (unsigned long long)number);
}
inline void AppendTo(std::string& out, unsigned long number) {
  AppendTo(out, (unsigned long long)number);
}
inline void AppendTo(std::string& out, char character) {
  out += character;
}
inline void AppendTo(std::string& out, bool value) {
  out += value ? "true" : "false";
}

template <class... Parts>
std::string Concat(const Parts&... parts) {
  std::string out;
  (AppendTo(out, parts), ...);
  return out;
}

}  // namespace engine

template <>
struct std::hash<engine::String> {
  size_t operator()(const engine::String& text) const { return std::hash<std::string_view>()(text.view()); }
};
