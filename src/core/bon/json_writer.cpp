#include "core/bon/content.h"
#include "core/text/number_text.h"

namespace game {
namespace {

// Of the first byte of a character: 0 written as it is, 1 escaped, 2 perhaps (U+0080 to U+00FF start so).
constexpr struct Escapes {
  uint8_t kind[256] = {};
  constexpr Escapes() {
    for (int i = 0; i < 0x20; ++i) kind[i] = 1;
    kind[int('"')] = kind[int('\\')] = kind[0x7F] = 1;
    kind[0xC2] = kind[0xC3] = 2;
  }
} kEscapes;

void AppendCode(std::string& out, unsigned code) {
  constexpr const char* kHex = "0123456789abcdef";
  out += {'\\', 'u', '0', '0', kHex[code >> 4], kHex[code & 15]};
}

void AppendQuoted(std::string& out, std::string_view text) {
  out += '"';
  size_t plain = 0;  // start of what is not yet written
  for (size_t i = 0; i < text.size(); ++i) {
    auto byte = (unsigned char)text[i];
    if (!kEscapes.kind[byte]) continue;
    out.append(text, plain, i - plain);
    plain = i + 1;
    switch (byte) {
      case '\b':
        out += "\\b";
        break;
      case '\t':
        out += "\\t";
        break;
      case '\n':
        out += "\\n";
        break;
      case '\f':
        out += "\\f";
        break;
      case '\r':
        out += "\\r";
        break;
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case 0xC2:
      case 0xC3:
        if (++i < text.size()) AppendCode(out, unsigned((byte & 3) << 6 | (text[i] & 0x3F)));
        plain = i + 1;
        break;
      default:
        AppendCode(out, byte);
    }
  }
  if (plain < text.size()) out.append(text, plain);
  out += '"';
}

void AppendKey(std::string& out, const String& key) {  // keys are never escaped
  out += '"';
  out.append(key.view());
  out.append("\":", 2);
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
  switch (type_) {
    case BonValueType::None:
    case BonValueType::Null:
      out += "null";
      break;
    case BonValueType::Int:
    case BonValueType::Long:
      AppendNumberText(out, whole_);
      break;
    case BonValueType::Float:
      AppendNumberText(out, float(real_));
      break;
    case BonValueType::Double:
      AppendNumberText(out, real_);
      break;
    case BonValueType::Boolean:
      out += whole_ ? "true" : "false";
      break;
    case BonValueType::String:
      AppendQuoted(out, text_);
      break;
    case BonValueType::Binary:
      AppendQuoted(out, AsString());
      break;
    case BonValueType::Document: {
      const auto& content = *static_cast<bon::DocumentContent*>(shared_);
      out += '{';
      for (size_t i = 0; i < content.values.size(); ++i) {
        if (i) out += ',';
        AppendKey(out, (*content.keys)[int(i)]);
        content.values[i].ToJsonStringUnformated(out);
      }
      out += '}';
      break;
    }
    case BonValueType::Array: {
      bool first = true;
      out += '[';
      for (const BonValue& value : static_cast<bon::ArrayContent*>(shared_)->values) {
        if (!first) out += ',';
        first = false;
        value.ToJsonStringUnformated(out);
      }
      out += ']';
    }
  }
}

void BonValue::ToJsonStringFormated(std::string& out, int indent) const {
  if (IsBonDocument()) {
    BonDocument document = AsBonDocument();
    out += '{';
    for (int i = 0; i < document.Count(); ++i) {
      StartLine(out, i, indent + 2);
      AppendKey(out, document.At(i).name);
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
