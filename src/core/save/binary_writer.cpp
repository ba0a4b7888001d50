/*
 * Turns a value into bytes in one pass. WriteTagged puts an id before a value and recurses through
 * lists, maps and records; class and container names are gathered meanwhile and appended behind
 * the body once it is complete. Texts and objects share one count, objects_, by which a repeat is
 * written as a short reference, and the reader counts in the same order.
 */
#include <cstring>
#include <unordered_map>

#include "core/save/binary_serialize.h"
#include "core/save/type_names.h"
#include "engine/log.h"

namespace game {
namespace {

// Numbers here are little-endian, unlike those of DataWriter.
class Writer {
 public:
  Bytes Write(const ValueType& type, const void* value) {
    // Holds the place of the body's length, which is known only at the end; it stays 0 when no
    // name was used.
    Number<int32_t>(0);
    WriteTagged(type, value);
    if (!names_.empty()) {
      // With 14 bytes out, the body has 10 and the names start at byte 14.
      int32_t length = int32_t(out_.size() - 4);
      std::memcpy(out_.data(), &length, 4);
      Number(int32_t(names_.size()));
      for (const std::string& name : names_) Text(name);
    }
    return std::move(out_);
  }

 private:
  template <class T>
  void Number(T number) {
    auto* bytes = reinterpret_cast<const uint8_t*>(&number);
    out_.insert(out_.end(), bytes, bytes + sizeof number);
  }
  void Packed(uint32_t value) {
    // 200 gives 0xC8, its low seven bits with the top bit set, then 0x01.
    for (; value >= 0x80; value >>= 7) out_.push_back(uint8_t(value | 0x80));
    out_.push_back(uint8_t(value));
  }
  void Text(std::string_view text) {
    Packed(uint32_t(text.size()));
    out_.insert(out_.end(), text.begin(), text.end());
  }

  // True when the object came before, and its number is written.
  template <class Key>
  bool WriteReference(std::unordered_map<Key, uint32_t>& known, const Key& key) {
    auto [found, isNew] = known.emplace(key, objects_);
    if (isNew) {
      ++objects_;
      return false;
    }
    Packed(kReference);
    Packed(found->second);
    return true;
  }
  void WriteNamedId(const std::string& name) {
    auto [found, isNew] = ids_.emplace(name, uint32_t(kFirstNamed + names_.size()));
    if (isNew) names_.push_back(name);
    Packed(found->second);
  }

  void WriteText(const String& text) {
    // None takes no number, as the reader enters nothing for it.
    if (text.IsNone()) return Packed(kNone);
    if (WriteReference(texts_, text)) return;
    Packed(kText);
    Text(text);
  }

  void WriteBytes(const Bytes& bytes) {
    // Counted though never referred to, since the reader enters byte strings in its objects_ too.
    ++objects_;
    WriteNamedId("Byte[]");
    Packed(uint32_t(bytes.size()));
    out_.insert(out_.end(), bytes.begin(), bytes.end());
  }

  void WriteTagged(const ValueType& type, const void* value) {
    if (type.kind == Kind::String) return WriteText(*static_cast<const String*>(value));
    if (type.kind == Kind::Bytes) return WriteBytes(*static_cast<const Bytes*>(value));
    if (!IsObjectKind(type.kind)) {
      uint32_t id = BuiltInId(type);
      // Serialize does not catch this, so it reaches the caller.
      if (!id) throw Fault("a value of this kind cannot be saved");
      Packed(id);
      return WriteNumber(type, value);
    }
    Object* object = type.get(value);
    if (!object) return Packed(kNone);
    // Entered before its contents are written, so an object that holds itself ends in a reference.
    if (WriteReference(seen_, object)) return;
    if (&object->GetType() == &TypeOf<Object>() && type.kind == Kind::Ref) {
      Packed(kPlainObject);
      Packed(0);
    } else if (type.kind == Kind::Ref) {
      // The object's own class, not the declared one, so that a derived record comes back whole.
      WriteNamedId(object->GetType().FullName().str());
      WriteRecord(*object);
    } else {
      WriteNamedId(TypeName(type));
      type.kind == Kind::List ? WriteList(static_cast<ListBase&>(*object))
                              : WriteMap(static_cast<MapBase&>(*object));
    }
  }

  void WriteNumber(const ValueType& type, const void* value) {
    // The unused high bytes stay 0 even for -1 in one byte, FF 00 00 00; the reader takes back
    // only the low byte.
    if (type.kind == Kind::Enum && type.size != 4) {
      int32_t number = 0;
      std::memcpy(&number, value, std::min<size_t>(type.size, 4));
      return Number(number);
    }
    auto* bytes = static_cast<const uint8_t*>(value);
    out_.insert(out_.end(), bytes, bytes + type.size);
  }
  void WriteItem(const ValueType& type, const void* value) {
    IsObjectKind(type.kind) ? WriteTagged(type, value) : WriteNumber(type, value);
  }
  void WriteList(ListBase& list) {
    Packed(uint32_t(list.Count()));
    for (int i = 0; i < list.Count(); ++i) WriteItem(list.ElementType(), list.ItemAt(i));
  }
  void WriteMap(MapBase& map) {
    Packed(uint32_t(map.Count()));
    for (int i = 0; i < map.Count(); ++i) {
      WriteItem(map.KeyType(), map.KeyAt(i));
      WriteItem(map.ElementType(), map.ValueAt(i));
    }
  }
  void WriteRecord(const Object& record) {
    const auto& fields = record.GetType().Fields();
    Packed(uint32_t(fields.size()));
    for (const Field& field : fields) {
      // Spelled out once; the next record with this field name gets a reference.
      WriteText(field.name);
      WriteTagged(*field.type, field.At(record));
    }
  }

  Bytes out_;
  std::vector<std::string> names_;
  std::unordered_map<std::string, uint32_t> ids_;
  std::unordered_map<String, uint32_t> texts_;
  std::unordered_map<Object*, uint32_t> seen_;
  uint32_t objects_ = 0;
};

}  // namespace

Bytes BinarySerialize::Serialize(const ValueType& type, const void* value) {
  return Writer().Write(type, value);
}

}  // namespace game
