// Reads JSON, with the liberties that the servers' texts take: a comma before a closing bracket, leading
// zeros and plus signs, unknown escapes.
#include "core/bon/content.h"
#include "core/text/number_text.h"
#include "core/text/utf8.h"
#include "engine/log.h"

namespace game {
namespace {

constexpr struct Classes {
  bool number[256] = {};  // may be part of a number
  bool plain[256] = {};   // ASCII that stands for itself in a text
  constexpr Classes() {
    for (char c : std::string_view("0123456789+-.eE")) number[int(c)] = true;
    // Control characters count as plain, so a raw line break inside a text is accepted.
    for (int i = 0; i < 128; ++i) plain[i] = i != '"' && i != '\\';
  }
} kClasses;

constexpr double kTens[] = {1e0, 1e1, 1e2,  1e3,  1e4,  1e5,  1e6,  1e7,
                            1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15};

// One pass over the source, with at_ behind the last byte read. NextValue picks a method by the
// first character; NextDocument and NextArray call it again for what they hold and hand the
// results to the one builder_. SyntaxError throws and leaves depth_ and builder_ as they are, so a
// tokener serves one text.
class BonJsonTokener {
 public:
  explicit BonJsonTokener(std::string_view source)
      : begin_(source.data()), at_(begin_), end_(begin_ + source.size()) {}

  BonValue NextValue() {
    char c = NextToken();
    switch (c) {
      case '"':
        return String(GetNextString());
      case '{':
        return NextDocument();
      case '[':
        return NextArray();
      case 't':
        return NextLiteral("true", true, "Cast true error");
      case 'f':
        return NextLiteral("false", false, "Cast false error");
      case 'n':
        return NextLiteral("null", nullptr, "Cast null error");
      case '+':
      case '-':
      case '.':
        return NextNumber();
      default:
        if (c >= '0' && c <= '9') return NextNumber();
        SyntaxError("Unkown Token");
    }
  }

 private:
  // Positions count in 16-bit units, as the servers do.
  [[noreturn]] void SyntaxError(std::string_view message) const {
    // at_ counts bytes, so the text before it is converted first: an é is two bytes but one unit.
    size_t index = ToUtf16(std::string_view(begin_, size_t(at_ - begin_))).size();
    throw BonException(Concat(message, " at owner ", (unsigned long)index));
  }

  char Next() {
    if (at_ >= end_) SyntaxError("bounds error");
    return *at_++;
  }

  char NextToken() {
    for (;;) {
      char c = Next();
      if ((unsigned char)c > ' ') return c;
      // A zero byte is treated like the end of the text. Other control characters go to the
      // caller, which rejects them.
      if (c == 0) SyntaxError("bounds error");
      if (c != ' ' && c != '\n' && c != '\r' && c != '\t') return c;
    }
  }

  BonValue NextNumber() {
    const char* start = at_ - 1;
    bool negative = *start == '-';
    const char* digits = start + (negative || *start == '+');
    const char* p = digits;
    int64_t value = 0;
    // Eighteen digits stay below 10^18 and cannot overflow an int64_t; longer numbers go to
    // NextUnusualNumber.
    for (; p < end_ && p - digits < 18 && unsigned(*p - '0') < 10; ++p) value = value * 10 + (*p - '0');
    // Only the next byte shows that the number is over. One that touches the end of the text falls
    // through and ends in a bounds error.
    if (p < end_ && p > digits && !kClasses.number[(unsigned char)*p]) {
      at_ = p;
      if (negative) value = -value;
      // 2147483647 is kept as int32_t, 2147483648 as int64_t.
      return value == int32_t(value) ? BonValue(int32_t(value)) : BonValue(value);
    }
    if (p < end_ && p > digits && *p == '.') {
      // Both the digits and the power of ten are exact, so their quotient is the nearest number.
      const char* point = p++;
      // The point counts among the 16, which leaves 15 digits, below 2^53. For -12.5 value becomes
      // 125 with one decimal, so 125 / 10 is negated.
      for (; p < end_ && p - digits < 16 && unsigned(*p - '0') < 10; ++p) value = value * 10 + (*p - '0');
      if (p < end_ && !kClasses.number[(unsigned char)*p]) {
        at_ = p;
        double real = double(value) / kTens[p - point - 1];
        return negative ? -real : real;
      }
    }
    return NextUnusualNumber(start);
  }

  // Starts again from the sign and takes each byte that a number may have; ParseNumber then judges
  // the whole run. A point or an exponent makes it a double.
  BonValue NextUnusualNumber(const char* start) {
    bool real = false;
    for (at_ = start;; ++at_) {
      if (at_ >= end_) SyntaxError("bounds error");
      if (!kClasses.number[(unsigned char)*at_]) break;
      real |= *at_ == '.' || *at_ == 'e' || *at_ == 'E';
    }
    std::string_view text(start, size_t(at_ - start));
    if (real) {
      double value;
      if (!ParseNumber(text, value)) SyntaxError("Cast Double error");
      return value;
    }
    int64_t value;
    if (!ParseNumber(text, value)) SyntaxError("Cast Int32 error");
    return value == int32_t(value) ? BonValue(int32_t(value)) : BonValue(value);
  }

  // The text up to the closing quote; valid until the next call.
  std::string_view GetNextString() {
    // p looks ahead and at_ moves only on success, so GetUnusualString can begin at the same
    // place. A text without escapes comes back as a view into the source, with no copy.
    const char* start = at_;
    for (const char* p = at_;;) {
      while (p < end_ && kClasses.plain[(unsigned char)*p]) ++p;
      int step = p < end_ ? Utf8Step(p, end_) : 0;
      if (step > 1) {
        p += step;
      } else if (p < end_ && *p == '"') {
        at_ = p + 1;
        return {start, size_t(p - start)};
      } else {
        // Also reached when the closing quote is missing; Next then reports the end.
        return GetUnusualString();
      }
    }
  }

  // One with escapes, or with bytes that are no text.
  std::string_view GetUnusualString() {
    text_.clear();
    char32_t high = 0;  // the first half of a pair of escapes
    auto endPair = [&] {
      if (high) AppendUtf8(text_, high);
      high = 0;
    };
    for (;;) {
      const char* start = at_;
      while (at_ < end_ && *at_ != '"' && *at_ != '\\') ++at_;
      // Text between two escapes means that the waiting half has no partner.
      if (at_ > start) endPair();
      AppendRepaired(text_, {start, size_t(at_ - start)});
      if (Next() == '"') break;
      char c = Next();
      if (c == 'u') {
        char32_t unit = ParseUnicode();
        if (high && unit >= 0xDC00 && unit < 0xE000) {
          AppendUtf8(text_, 0x10000 + ((high - 0xD800) << 10) + (unit - 0xDC00));
          high = 0;
          continue;
        }
        endPair();
        if (unit >= 0xD800 && unit < 0xDC00) {
          high = unit;
        } else {
          AppendUtf8(text_, unit);
        }
        continue;
      }
      constexpr std::string_view from = "\"/\\bfnrt", to = "\"/\\\b\f\n\r\t";
      size_t known = from.find(c);
      if (known == from.npos) {
        while (at_ < end_ && (*at_ & 0xC0) == 0x80) ++at_;  // the whole character is dropped
        continue;
      }
      endPair();
      text_ += to[known];
    }
    endPair();
    return text_;
  }

  static char32_t ParseSingleChar(char c) {
    if (c >= '0' && c <= '9') return char32_t(c - '0');
    if (c >= 'a' && c <= 'f') return char32_t(c - 'a' + 10);
    if (c >= 'A' && c <= 'F') return char32_t(c - 'A' + 10);
    return 0;
  }
  char32_t ParseUnicode() {
    char32_t unit = 0;
    for (int i = 0; i < 4; ++i) {
      // Four characters are taken whatever they are, even a quote, and one that is no hex digit
      // counts as 0. The loop below lets a longer UTF-8 character count as one.
      unit = unit << 4 | ParseSingleChar(Next());
      while (at_ < end_ && (*at_ & 0xC0) == 0x80) ++at_;
    }
    return unit;
  }

  BonValue NextLiteral(std::string_view text, BonValue value, const char* error) {
    // Back to the first letter, which NextToken has already taken.
    --at_;
    if (std::string_view(at_, size_t(end_ - at_)).substr(0, text.size()) != text) SyntaxError(error);
    at_ += text.size();
    return value;
  }

  void Descend() {
    if (++depth_ > bon::kMaxDepth) SyntaxError("too deep");
  }

  BonValue NextDocument() {
    Descend();
    auto open = builder_.Begin();
    for (;;) {
      char c = NextToken();
      // Checked before a key as well, which admits an empty document and a comma before the
      // bracket.
      if (c == '}') break;
      if (c != '"') SyntaxError("Document error");
      if (size_t size = builder_.TakeExpectedKey(open, {at_, size_t(end_ - at_)})) {
        // The size covers the name alone; the 1 is its closing quote.
        at_ += size + 1;
      } else {
        builder_.Key(open, GetNextString());
      }
      if (NextToken() != ':') SyntaxError("Document error");
      // Key must come before Value. An inner document has taken its own values off the builder by
      // the time it is added here itself.
      builder_.Value(NextValue());
      c = NextToken();
      if (c == '}') break;
      if (c != ',') SyntaxError(Concat("Document error token [", Excerpt(), "]"));
    }
    --depth_;
    return builder_.EndDocument(open);
  }

  BonValue NextArray() {
    Descend();
    auto open = builder_.Begin();
    for (;;) {
      if (NextToken() == ']') break;
      // NextValue reads its first character itself, so that one is given back.
      --at_;
      builder_.Value(NextValue());
      char c = NextToken();
      if (c == ']') break;
      if (c != ',') SyntaxError("Array error");
    }
    --depth_;
    return builder_.EndArray(open);
  }

  // Eleven characters, beginning with the last one read.
  std::string Excerpt() const {
    const char *start = at_ - 1, *p = start;
    // Moves at least one byte a round, so the loop also gets past bytes that form no character.
    for (int count = 0; p < end_ && count < 11; ++count) p += std::max(1, Utf8Step(p, end_));
    std::string text;
    AppendRepaired(text, {start, size_t(p - start)});
    return text;
  }

  const char *begin_, *at_, *end_;
  int depth_ = 0;
  std::string text_;
  bon::Builder builder_;
};

}  // namespace

// Reads one value; whatever follows its closing bracket is not looked at.
BonDocument BonDocument::FromJsonString(std::string_view text) {
  return BonJsonTokener(text).NextValue().AsBonDocument();
}

BonArray BonArray::FromJsonString(std::string_view text) {
  return BonJsonTokener(text).NextValue().AsBonArray();
}

}  // namespace game
