/*
 * Turns values into JSON text, compact or indented. The compact form passes a single TextEnd down
 * through WriteJson, which writes straight into spare room at the end of the string. The indented
 * form works on the string itself and opens a TextEnd only for a key or for a value that is no
 * document or array. While a TextEnd lives, the string has unused bytes at its end, so nothing
 * else may append to it until the destructor has cut them off.
 */
#include <charconv>
#include <cmath>
#include <cstring>

#include "core/bon/content.h"
#include "core/text/number_text.h"

namespace game {

// Where a long text is growing. Room is made in large steps and cut off at the end: most pieces are a few
// bytes long, and appending each to the string would cost more than the bytes do.
class bon::TextEnd {
 public:
  explicit TextEnd(std::string& text)
      : text_(text), start_(text.size()), at_(text.data() + text.size()), end_(at_) {}
  ~TextEnd() { text_.resize(size_t(at_ - text_.data())); }
  TextEnd(const TextEnd&) = delete;

  // `count` bytes may be written from here; Written tells where they ended.
  char* Room(size_t count) {
    // Growing may move the text, so addresses from an earlier Room are dead after it.
    if (size_t(end_ - at_) < count) Grow(count);
    return at_;
  }
  void Written(char* end) { at_ = end; }
  void Add(char c) {
    *Room(1) = c;
    ++at_;
  }
  void Add(std::string_view piece) { at_ = Copy(Room(piece.size()), piece); }
  // Returns the end. A call of memcpy would take longer than most keys do.
  static char* Copy(char* to, std::string_view piece) {
    const char* from = piece.data();
    size_t count = piece.size();
    if (count > 16) {
      std::memcpy(to, from, count);
    } else if (count >= 8) {
      std::memcpy(to, from, 8);
      // The two copies overlap: for 11 bytes they cover 0 to 7 and 3 to 10, and nothing outside
      // the piece is touched.
      std::memcpy(to + count - 8, from + count - 8, 8);
    } else if (count >= 4) {
      std::memcpy(to, from, 4);
      std::memcpy(to + count - 4, from + count - 4, 4);
    } else {
      for (size_t i = 0; i < count; ++i) to[i] = from[i];
    }
    return to + count;
  }

 private:
  // Doubles only this writer's part: the text before may be long, the next piece a single key.
  void Grow(size_t count) {
    // Kept as a number because resize may move the text. With 1000 bytes before this writer, 100
    // of its own and a piece of 10, the size goes from 1100 to 1200.
    size_t used = size_t(at_ - text_.data());
    text_.resize(used + std::max(used - start_, count + 64));
    at_ = text_.data() + used;
    end_ = text_.data() + text_.size();
  }
  std::string& text_;
  const size_t start_;
  char *at_, *end_;
};

namespace {

using bon::TextEnd;

// Of the first byte of a character: 0 written as it is, 1 escaped, 2 perhaps (U+0080 to U+00FF start so).
constexpr struct Escapes {
  // Bytes left at 0 include those of all characters from U+0100 on, which go out as UTF-8.
  uint8_t kind[256] = {};
  constexpr Escapes() {
    for (int i = 0; i < 0x20; ++i) kind[i] = 1;
    kind[int('"')] = kind[int('\\')] = kind[0x7F] = 1;
    kind[0xC2] = kind[0xC3] = 2;
  }
} kEscapes;

void AppendCode(TextEnd& out, unsigned code) {
  constexpr const char* kHex = "0123456789abcdef";
  const char escape[] = {'\\', 'u', '0', '0', kHex[code >> 4], kHex[code & 15]};
  out.Add({escape, sizeof escape});
}

void AppendQuoted(TextEnd& out, std::string_view text) {
  out.Add('"');
  size_t plain = 0;  // start of what is not yet written
  for (size_t i = 0; i < text.size(); ++i) {
    auto byte = (unsigned char)text[i];
    if (!kEscapes.kind[byte]) continue;
    out.Add(text.substr(plain, i - plain));
    plain = i + 1;
    switch (byte) {
      case '\b':
        out.Add("\\b");
        break;
      case '\t':
        out.Add("\\t");
        break;
      case '\n':
        out.Add("\\n");
        break;
      case '\f':
        out.Add("\\f");
        break;
      case '\r':
        out.Add("\\r");
        break;
      case '"':
        out.Add("\\\"");
        break;
      case '\\':
        out.Add("\\\\");
        break;
      case 0xC2:
      case 0xC3:
        // For C3 A9 the low bits of the first byte give C0 and the second adds 29, together E9.
        // The second byte is used up here, and a first byte that ends the text is left out.
        if (++i < text.size()) AppendCode(out, unsigned((byte & 3) << 6 | (text[i] & 0x3F)));
        plain = i + 1;
        break;
      default:
        AppendCode(out, byte);
    }
  }
  if (plain < text.size()) out.Add(text.substr(plain));
  out.Add('"');
}

void AppendKey(TextEnd& out, const String& key) {
  std::string_view name = key.view();
  // The whole name is checked before anything is written, so AppendQuoted can still start from its
  // beginning.
  for (char c : name) {
    if (!kEscapes.kind[(unsigned char)c]) continue;
    AppendQuoted(out, name);
    return out.Add(':');
  }
  char* at = out.Room(name.size() + 3);
  *at++ = '"';
  at = TextEnd::Copy(at, name);
  *at++ = '"';
  *at++ = ':';
  out.Written(at);
}

template <class Real>
void AppendReal(TextEnd& out, Real value) {
  // Most have three decimals at most, and are written like whole numbers.
  double thousandths = double(value) * 1000;
  // The last test goes back to Real, so only numbers that return exactly take the short way. NaN
  // and infinities fail the first test and go to AppendNumberText.
  if (std::abs(thousandths) < 1e6 && thousandths == std::trunc(thousandths) &&
      Real(thousandths / 1000) == value) {
    int64_t all = std::abs(int64_t(thousandths)), rest = all % 1000;
    char* at = out.Room(12);
    // Written apart, because the whole part of -0.5 is 0 and cannot carry the sign.
    if (thousandths < 0) *at++ = '-';
    at = std::to_chars(at, at + 8, all / 1000).ptr;
    if (rest) *at++ = '.';
    // Stops when nothing is left, so no zeros trail: 12.5 has rest 500 and gets a 5, while 0.05
    // has rest 50 and gets 0 and 5.
    for (int64_t unit = 100; rest; rest %= unit, unit /= 10) *at++ = char('0' + rest / unit);
    out.Written(at);
    return;
  }
  std::string text;
  AppendNumberText(text, value);
  out.Add(text);
}

void StartLine(std::string& out, int i, int indent) {
  out += i ? ",\n" : "\n";
  out.append(size_t(indent), ' ');
}

}  // namespace

std::string BonValue::ToJsonString(bool formated) const {
  std::string out;
  if (formated) {
    ToJsonStringFormated(out, 0);
  } else {
    ToJsonStringUnformated(out);
  }
  return out;
}

void BonValue::ToJsonStringUnformated(std::string& out) const {
  TextEnd end(out);
  WriteJson(end);
}

void BonValue::WriteJson(TextEnd& out) const {
  switch (type_) {
    case BonValueType::None:
    case BonValueType::Null:
      out.Add("null");
      break;
    case BonValueType::Int:
    case BonValueType::Long:
      // The longest int64_t has 20 characters with its sign. Both calls give the same address,
      // since the one that runs first has made the room.
      out.Written(std::to_chars(out.Room(20), out.Room(20) + 20, whole_).ptr);
      break;
    case BonValueType::Float:
      // Narrowed so that AppendReal checks the way back as a float.
      AppendReal(out, float(real_));
      break;
    case BonValueType::Double:
      AppendReal(out, real_);
      break;
    case BonValueType::Boolean:
      out.Add(whole_ ? "true" : "false");
      break;
    case BonValueType::String:
      AppendQuoted(out, text_);
      break;
    case BonValueType::Binary:
      AppendQuoted(out, AsString());
      break;
    case BonValueType::Document: {
      const auto& content = *static_cast<bon::DocumentContent*>(shared_);
      out.Add('{');
      for (size_t i = 0; i < content.values.size(); ++i) {
        if (i) out.Add(',');
        // Keys and values match by position. Where keys is null there are no values, and the loop
        // does not run.
        AppendKey(out, (*content.keys)[int(i)]);
        content.values[i].WriteJson(out);
      }
      out.Add('}');
      break;
    }
    case BonValueType::Array: {
      bool first = true;
      out.Add('[');
      for (const BonValue& value : static_cast<bon::ArrayContent*>(shared_)->values) {
        if (!first) out.Add(',');
        first = false;
        value.WriteJson(out);
      }
      out.Add(']');
    }
  }
}

void BonValue::ToJsonStringFormated(std::string& out, int indent) const {
  if (IsBonDocument()) {
    BonDocument document = AsBonDocument();
    out += '{';
    for (int i = 0; i < document.Count(); ++i) {
      StartLine(out, i, indent + 2);
      {
        // Must be gone before the value is written: the recursion appends to the same string, and
        // a TextEnd still alive would later cut that off.
        TextEnd end(out);
        AppendKey(end, document.At(i).name);
      }
      document.At(i).value.ToJsonStringFormated(out, indent + 2);
    }
    if (document.Count()) out.append("\n").append(size_t(indent), ' ');
    out += '}';
  } else if (IsBonArray()) {
    BonArray array = AsBonArray();
    out += '[';
    for (int i = 0; i < array.Count(); ++i) {
      StartLine(out, i, indent + 2);
      array.At(i).ToJsonStringFormated(out, indent + 2);
    }
    if (array.Count()) out.append("\n").append(size_t(indent), ' ');
    out += ']';
  } else {
    ToJsonStringUnformated(out);
  }
}

}  // namespace game
