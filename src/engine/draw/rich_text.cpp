/*
 * Turns UTF-8 text with optional marks into characters that each hold their byte offset and the
 * index of a style. Opening marks push onto a stack for colour, size or boldness and closing ones
 * pop it; after each, the current style is rebuilt from the tops. What isn't a valid mark stays in
 * the text. A separate function fits marked colours to the brightness of the text around them.
 */
#include "engine/draw/rich_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string>

namespace engine {
namespace {

// Takes one character from the front; a broken sequence gives one replacement character a byte.
char32_t TakeCharacter(std::string_view text, size_t& at) {
  // Bytes past the end read as 0, which is no continuation byte, so a cut-off sequence counts as
  // broken.
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  uint8_t first = byte(at);
  int more = first < 0x80 ? 0 : first >= 0xc2 && first < 0xe0 ? 1 : first < 0xf0 ? 2 : first < 0xf5 ? 3 : -1;
  if (first >= 0x80 && first < 0xc2) more = -1;
  // The shift leaves the first byte's payload: for e2 82 ac `more` is 2, the mask 0x0f, and the
  // code grows from 2 to 0x82 to 0x20ac.
  char32_t code = more <= 0 ? first : first & (0x3f >> more);
  for (int i = 1; i <= more; ++i) {
    if ((byte(at + size_t(i)) & 0xc0) != 0x80) more = -1;
    code = code << 6 | (byte(at + size_t(i)) & 0x3f);
  }
  at += size_t(1 + std::max(0, more));
  return more < 0 ? 0xfffd : code;
}

class Reader {
 public:
  Reader(std::string_view text, float size, bool bold) : text_(text) {
    now_.size = size;
    now_.bold = bold;
    plain_ = now_;
  }

  RichText Read(bool marks) {
    made_.chars.reserve(text_.size() / 2);
    // Style 0 must exist before the first character, and UseStyle compares with the last one.
    made_.styles.push_back(now_);
    while (at_ < text_.size()) {
      char c = text_[at_];
      if (marks && ((c == '<' && TakeMark()) || (c == '`' && TakeOldMark()))) {
        UseStyle();
        continue;
      }
      if (c == '\r' && at_ + 1 < text_.size() && text_[at_ + 1] == '\n') ++at_;
      uint32_t begin = uint32_t(at_);
      char32_t code = TakeCharacter(text_, at_);
      made_.chars.push_back({code == '\r' ? U'\n' : code, begin, style_});
    }
    return std::move(made_);
  }

 private:
  bool Take(std::string_view word) {
    if (!text_.substr(at_).starts_with(word)) return false;
    at_ += word.size();
    return true;
  }

  bool TakeMark() {
    if (Take("</color>")) return Close(colours_);
    if (Take("</size>")) return Close(sizes_);
    if (Take("</b>")) return Close(bolds_);
    if (Take("<b>")) return bolds_.push_back(true), true;
    // The search covers 32 bytes at most, so a stray '<' never scans the whole text.
    size_t end = text_.substr(at_, 32).find('>');
    if (end == std::string_view::npos) return false;
    std::string_view mark = text_.substr(at_, end);
    if (mark.starts_with("<color=")) {
      Colour colour;
      if (!ParseValue(colour, mark.substr(7))) return false;
      colours_.push_back(colour);
    } else if (mark.starts_with("<size=")) {
      int size = 0;
      auto result = std::from_chars(mark.data() + 6, mark.data() + mark.size(), size);
      // The number must fill the mark: "<size=12px>" stays as text.
      if (result.ec != std::errc() || result.ptr != mark.data() + mark.size()) return false;
      sizes_.push_back(Clamp(float(size), 6, 120));
    } else {
      return false;
    }
    at_ += end + 1;
    return true;
  }

  // "`cff8800" is read as "#ff8800". It shares the colour stack with the other marks, so either
  // closer ends either kind.
  bool TakeOldMark() {
    if (Take("`C")) return Close(colours_);
    std::string_view mark = text_.substr(at_, 8);
    Colour colour;
    if (mark.size() < 8 || mark[1] != 'c' || !ParseValue(colour, "#" + std::string(mark.substr(2))))
      return false;
    colours_.push_back(colour);
    at_ += 8;
    return true;
  }

  template <class T>
  static bool Close(std::vector<T>& open) {  // a lone closer vanishes too
    if (!open.empty()) open.pop_back();
    return true;
  }

  // `style_` is always the last entry. A style that comes back is added again: "<b></b>x" leaves
  // plain, bold, plain.
  void UseStyle() {
    now_ = plain_;
    if (!colours_.empty()) now_.colour = colours_.back(), now_.coloured = true;
    if (!sizes_.empty()) now_.size = sizes_.back();
    if (!bolds_.empty()) now_.bold = true;
    if (made_.styles.back() == now_) return;
    made_.styles.push_back(now_);
    style_ = uint32_t(made_.styles.size() - 1);
  }

  std::string_view text_;
  size_t at_ = 0;
  TextStyle now_, plain_;
  uint32_t style_ = 0;
  std::vector<Colour> colours_;
  std::vector<float> sizes_;
  std::vector<char> bolds_;
  RichText made_;
};

}  // namespace

Colour ToneOf(Colour marked, Colour around) {
  static constexpr struct {
    uint32_t pure, onLight, onDark;
  } kTones[] = {{0xff0000, 0xd0341c, 0xff8a6b}, {0x00ff00, 0x3f9c2a, 0x9be86a},
                {0x0000ff, 0x2f78c4, 0x8fd0ff}, {0xffff00, 0xa87400, 0xffe066},
                {0xff00ff, 0xb03cae, 0xf59bf0}, {0x00ffff, 0x1c8a98, 0x86e6ee}};
  auto brightness = [](Colour c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; };
  bool isKnown = around.WithAlpha(1) != Colour{};  // fully marked texts have white as their own colour
  // Bright text around suggests a dark background.
  bool onDark = isKnown && brightness(around) > 0.5f;
  auto isNear = [&](Colour pure) {
    constexpr float kNear = 0.04f;
    return std::abs(marked.r - pure.r) < kNear && std::abs(marked.g - pure.g) < kNear &&
           std::abs(marked.b - pure.b) < kNear;
  };
  for (auto& tone : kTones) {
    if (isNear(Colour::FromRgba(tone.pure << 8 | 0xff)))
      return Colour::FromRgba((onDark ? tone.onDark : tone.onLight) << 8 | 0xff).WithAlpha(marked.a);
  }
  if (!isKnown) return marked;
  constexpr float kLeastOnDark = 0.55f, kMostOnLight = 0.45f;
  float is = brightness(marked);
  if (onDark && is < kLeastOnDark)
    return Lerp(marked, Colour{}.WithAlpha(marked.a), (kLeastOnDark - is) / (1 - is));
  if (!onDark && is > kMostOnLight) {
    float part = kMostOnLight / is;
    return marked * Colour{part, part, part, 1};
  }
  return marked;
}

RichText ReadRichText(std::string_view text, float size, bool bold, bool marks) {
  return Reader(text, size, bold).Read(marks);
}

}  // namespace engine
