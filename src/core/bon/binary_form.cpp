/*
 * Turns BonValue trees into the compact binary form and back. A value is one type byte followed by
 * its payload, and containers write a count and then their children by recursion. BonTokener
 * mirrors this: Read picks the reader by the type byte, and nested containers are gathered in one
 * shared Builder. Faults inside the reader leave it as BonException.
 */
#include "core/bon/content.h"
#include "core/bon/data_stream.h"
#include "core/text/utf8.h"
#include "engine/log.h"

namespace game {

String DataReader::ReadString() {
  return TextFromBytes(ReadText());
}

// The caller gives the length here; ReadString finds it in the data.
String DataReader::ReadUTF(size_t count) {
  return TextFromBytes(ReadBytes(count));
}

// Seven bits a byte, lowest first; a set top bit means that more follow. The bytes AC 02 give 44 +
// (2 << 7) = 300. A fifth byte that still has its top bit set ends in the throw.
uint32_t DataReader::Read7BitEncodedInt() {
  uint32_t value = 0;
  for (int shift = 0; shift < 35; shift += 7) {
    uint8_t byte = ReadByte();
    value |= uint32_t(byte & 0x7F) << shift;
    if (byte < 0x80) return value;
  }
  throw std::runtime_error("bad 7-bit integer");
}

Bytes BonValue::ToBonBytes() const {
  DataWriter writer;
  ToBonBytes(writer);
  return writer.Take();
}

void BonValue::ToBonBytes(DataWriter& writer) const {
  // None has no written form of its own: it goes out as null and comes back as null.
  writer.Write(uint8_t(IsNone() ? BonValueType::Null : type_));
  switch (type_) {
    case BonValueType::None:
    case BonValueType::Null:
      break;
    case BonValueType::Boolean:
      writer.Write(whole_ != 0);
      break;
    case BonValueType::Int:
      // The cast picks the width. whole_ has 64 bits for both whole kinds, but the reader takes an
      // Int with ReadInt32.
      writer.Write(int32_t(whole_));
      break;
    case BonValueType::Long:
      writer.Write(whole_);
      break;
    case BonValueType::Float:
      writer.Write(float(real_));
      break;
    case BonValueType::Double:
      writer.Write(real_);
      break;
    case BonValueType::String:
      writer.Write(text_.view());
      break;
    case BonValueType::Binary: {
      const Bytes& bytes = static_cast<bon::BinaryContent*>(shared_)->bytes;
      writer.Write7BitEncodedInt(uint32_t(bytes.size()));
      writer.WriteBytes(bytes.data(), bytes.size());
      break;
    }
    case BonValueType::Document: {
      const auto& content = *static_cast<bon::DocumentContent*>(shared_);
      writer.Write7BitEncodedInt(uint32_t(content.values.size()));
      for (size_t i = 0; i < content.values.size(); ++i) {
        // Keys and values lie in two parallel lists, so one index serves both. The key carries no
        // type byte.
        writer.Write((*content.keys)[int(i)].view());
        content.values[i].ToBonBytes(writer);
      }
      break;
    }
    case BonValueType::Array: {
      const auto& values = static_cast<bon::ArrayContent*>(shared_)->values;
      writer.Write7BitEncodedInt(uint32_t(values.size()));
      for (const BonValue& value : values) value.ToBonBytes(writer);
    }
  }
}

namespace {

class BonTokener {
 public:
  explicit BonTokener(DataReader reader) : br(reader) {}

  BonValue Read() {
    try {
      switch (BonValueType(br.ReadByte())) {
        case BonValueType::Double:
          return br.ReadDouble();
        case BonValueType::String:
          return br.ReadString();
        case BonValueType::Document:
          return ReadDoc();
        case BonValueType::Array:
          return ReadArray();
        case BonValueType::Binary:
          return ReadBinary();
        case BonValueType::Boolean:
          return br.ReadBoolean();
        case BonValueType::Null:
          return nullptr;
        case BonValueType::Int:
          return br.ReadInt32();
        case BonValueType::Long:
          return br.ReadInt64();
        case BonValueType::Float:
          return br.ReadSingle();
        default:
          return {};  // a kind of a later version
      }
    } catch (const std::exception& error) {
      throw SyntaxError(error.what());
    }
  }

 private:
  // The position comes once for each value around the fault.
  BonException SyntaxError(const char* message) const {
    return BonException(Concat(message, " at index ", (unsigned long)br.Position()));
  }

  // Refuses a count that the remaining bytes cannot hold before anything is built: with 10 bytes
  // left, a document may announce at most 10 / 2 = 5 entries. It also enters one nesting level,
  // which the caller leaves with --depth_. After a throw the level stays raised, which does not
  // matter because the whole read is given up.
  uint32_t ReadCount(size_t bytesEach) {
    uint32_t count = br.Read7BitEncodedInt();
    if (count > br.Left() / bytesEach) throw std::runtime_error("end of data");
    if (++depth_ > bon::kMaxDepth) throw std::runtime_error("too deep");
    return count;
  }

  BonDocument ReadDoc() {
    // An entry takes at least two bytes, one for the key and one for the value's type.
    uint32_t count = ReadCount(2);
    auto open = builder_.Begin();
    while (count--) {
      std::string_view name = br.ReadText();
      String repaired = TextFromBytes(name);
      // The key is handed over before its value is read; a nested container begins and ends in the
      // same builder between the two.
      builder_.Key(open, repaired);
      BonValue value = Read();
      builder_.Value(value.IsNone() ? BonValue(nullptr) : std::move(value));
    }
    --depth_;
    return builder_.EndDocument(open);
  }

  BonArray ReadArray() {
    uint32_t count = ReadCount(1);
    auto open = builder_.Begin();
    while (count--) {
      BonValue value = Read();
      builder_.Value(value.IsNone() ? BonValue(nullptr) : std::move(value));
    }
    --depth_;
    return builder_.EndArray(open);
  }

  BonValue ReadBinary() {
    std::string_view bytes = br.ReadText();
    return Bytes(bytes.begin(), bytes.end());
  }

  DataReader br;
  int depth_ = 0;
  bon::Builder builder_;
};

}  // namespace

// Unreadable bytes throw, while readable bytes whose root is another kind give a none document.
// Callers have to expect both.
BonDocument BonDocument::FromBonBytes(const uint8_t* bytes, size_t count) {
  return BonTokener(DataReader(bytes, count)).Read().AsBonDocument();
}

BonDocument BonDocument::FromBonBytes(const Bytes& bytes) {
  return FromBonBytes(bytes.data(), bytes.size());
}

BonArray BonArray::FromBonBytes(const Bytes& bytes) {
  return BonTokener(DataReader(bytes)).Read().AsBonArray();
}

}  // namespace game
