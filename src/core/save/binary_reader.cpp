/*
 * Rebuilds a value from the bytes of a save. The type names, which stand behind the body, are
 * resolved first; then ReadTagged walks the body recursively, creating objects and noting them in
 * objects_ so that later references find them. Records match values to fields by name, and Store
 * puts a value in place only when its type fits. Damage throws out of any depth, and Deserialize
 * turns that into a log line and false.
 */
#include <cstring>

#include "core/save/binary_serialize.h"
#include "core/save/type_names.h"
#include "engine/log.h"

namespace game {
namespace {

// Limits the recursion through ReadTagged, so that bytes nested without end fail before the stack
// runs out.
constexpr int kMaxDepth = 200;

class Reader {
 public:
  // Keeps pointers into data, which has to outlive the reader.
  explicit Reader(const Bytes& data) : at_(data.data()), end_(data.data() + data.size()) {}

  // False when the value is none or of another type.
  bool Read(const ValueType& type, void* value) {
    int32_t length = Number<int32_t>();
    const uint8_t* root = at_;
    // A length of 10 puts the names at byte 14, behind the 4 of the length and the body; 0 means
    // that no name was used. end_ then moves to the end of the body, so that no value can run into
    // the names.
    if (length >= 1) {
      Need(size_t(length));
      uint32_t count = uint32_t(Number<int32_t>());
      if (count > Left()) Fail("too many names");
      for (uint32_t i = 0; i < count; ++i) names_.push_back(Resolve(Text()));
      end_ = root + length;
      at_ = root;
    }
    // Nothing reaches the caller's value before all of it has been read, so damage leaves it as it
    // was.
    Value read = ReadTagged();
    return read.type && Store(read, type, value);
  }

 private:
  struct Named {
    const ValueType* container = nullptr;
    const Type* record = nullptr;
  };
  // What stood in a tagged place: a number or point, a text or byte string, or an object.
  struct Value {
    const ValueType* type = nullptr;  // null for none; Kind::Ref's for any record
    uint64_t number = 0;
    String text;
    Ref<Object> object;
  };

  [[noreturn]] static void Fail(const char* what) { throw std::runtime_error(what); }
  size_t Left() const { return size_t(end_ - at_); }
  const uint8_t* Need(size_t count) {
    if (count > Left()) Fail("end of data");
    at_ += count;
    return at_ - count;
  }
  template <class T>
  T Number() {
    T number;
    std::memcpy(&number, Need(sizeof number), sizeof number);
    return number;
  }
  // Seven bits to a byte, lowest first, and a set top bit says that more follow: 0xC8 0x01 gives
  // 72 + 128 = 200. Five bytes are the most.
  uint32_t Packed() {
    uint32_t value = 0;
    for (int shift = 0; shift < 35; shift += 7) {
      uint8_t byte = *Need(1);
      value |= uint32_t(byte & 0x7F) << shift;
      if (byte < 0x80) return value;
    }
    Fail("a number is too long");
  }
  std::string_view Text() {
    size_t size = Packed();
    return {reinterpret_cast<const char*>(Need(size)), size};
  }
  // An item takes at least one byte, so a larger count is damage and fails before a list grows
  // from it.
  uint32_t Count() {
    uint32_t count = Packed();
    if (count > Left()) Fail("more items than bytes");
    return count;
  }

  static Named Resolve(std::string_view name) {
    if (const ValueType* container = FindContainer(name)) return {container, nullptr};
    const Type* record = Type::Find(name);
    if (!record || !record->CanCreate() || record->IsEngine()) {
      LogError("未找到类型", name);
      Fail("unknown type");
    }
    return {nullptr, record};
  }

  Value ReadTagged() {
    if (++depth_ > kMaxDepth) Fail("nested too deeply");
    Value value = ReadValue();
    --depth_;
    return value;
  }

  Value ReadValue() {
    uint32_t id = Packed();
    if (id == kNone) return {};
    if (id == kReference) {
      uint32_t number = Packed();
      if (number >= objects_.size()) Fail("a reference to nothing");
      return objects_[number];
    }
    if (id >= kFirstNamed) return ReadObject(id - kFirstNamed);
    Value value;
    if (id == kPlainObject) {
      value.type = &ValueTypeOf<Ref<Object>>();
      value.object = New<Object>();
      objects_.push_back(value);
      ReadRecord(*value.object);
      return value;
    }
    value.type = BuiltInType(id);
    if (!value.type) Fail("unknown type");
    if (id == kText) {
      value.text = String(Text());
      objects_.push_back(value);
    } else if (id == kRotation) {  // with named fields, unlike other points
      Object passedOver;
      ReadRecord(passedOver);
    } else {
      const uint8_t* bytes = Need(value.type->size);
      std::memcpy(&value.number, bytes, std::min<size_t>(value.type->size, sizeof value.number));
    }
    return value;
  }

  Value ReadObject(uint32_t index) {
    if (index >= names_.size()) Fail("unknown type");
    const Named& named = names_[index];
    Value value;
    if (named.container && named.container->kind == Kind::Bytes) {
      value.type = named.container;
      value.text = String(Text());
      objects_.push_back(value);
      return value;
    }
    value.type = named.container ? named.container : &ValueTypeOf<Ref<Object>>();
    value.object = named.container ? named.container->create() : named.record->Create();
    objects_.push_back(value);  // it may hold itself
    if (named.record) {
      ReadRecord(*value.object);
    } else if (named.container->kind == Kind::List) {
      ReadList(static_cast<ListBase&>(*value.object));
    } else {
      ReadMap(static_cast<MapBase&>(*value.object));
    }
    return value;
  }

  // Items of a list or map carry a tag only for object kinds; others lie bare, and the declared
  // type alone tells how many bytes to take.
  void ReadItem(const ValueType& type, void* to) {
    if (IsObjectKind(type.kind)) {
      Value value = ReadTagged();
      if (value.type) Store(value, type, to);
    } else if (type.kind == Kind::Enum) {
      // An enum takes four bytes here whatever its size; a smaller one keeps the lowest.
      int32_t number = Number<int32_t>();
      std::memcpy(to, &number, std::min<size_t>(type.size, 4));
    } else {
      std::memcpy(to, Need(type.size), type.size);
      // A byte such as 2 is no valid bool and becomes 1.
      if (type.kind == Kind::Bool) *static_cast<uint8_t*>(to) = *static_cast<uint8_t*>(to) != 0;
    }
  }
  void ReadList(ListBase& list) {
    for (uint32_t left = Count(); left > 0; --left) ReadItem(list.ElementType(), list.AppendNew());
  }
  void ReadMap(MapBase& map) {
    for (uint32_t left = Count(); left > 0; --left) {
      String text;
      uint64_t number = 0;
      // A key that is no text must fit in the eight bytes of number.
      void* key = map.KeyType().kind == Kind::String ? static_cast<void*>(&text) : &number;
      ReadItem(map.KeyType(), key);
      ReadItem(map.ElementType(), map.EnsureValue(key));
    }
  }
  void ReadRecord(Object& record) {
    for (uint32_t left = Count(); left > 0; --left) {
      Value name = ReadTagged();
      if (!name.type || name.type->kind != Kind::String) Fail("a field's name is no text");
      // Read before the field is looked up: even a dropped value has to be passed, and its objects
      // take their numbers.
      Value value = ReadTagged();
      const Field* field = record.GetType().FindField(name.text);
      if (!field) continue;
      if (value.type) {
        Store(value, *field->type, field->At(record));
      } else if (IsObjectKind(field->type->kind)) {
        // None clears a field of an object kind, while a number field keeps its value.
        field->type->reset(field->At(record));
      }
    }
  }

  // Keeps what is there, and gives false, when the value is of another type.
  static bool Store(const Value& value, const ValueType& type, void* to) {
    Kind kind = value.type->kind;
    if (type.kind == Kind::Enum && kind == Kind::Int32) {
      std::memcpy(to, &value.number, type.size);
      return true;
    }
    // Number types are not converted: a field changed from Int32 to another number kind keeps what
    // it held.
    if (kind != type.kind) return false;
    if (kind == Kind::String) {
      *static_cast<String*>(to) = value.text;
    } else if (kind == Kind::Bytes) {
      std::string_view bytes = value.text;
      static_cast<Bytes*>(to)->assign(bytes.begin(), bytes.end());
    } else if (kind == Kind::Struct) {
      if (value.type != &type) return false;
      std::memcpy(to, &value.number, type.size);
    } else if (kind == Kind::Ref) {
      if (!*type.target || !value.object->GetType().IsA(**type.target)) return false;
      type.set(to, value.object.Get());
    } else if (kind == Kind::List || kind == Kind::Map) {
      if (TypeName(*value.type) != TypeName(type)) return false;
      type.set(to, value.object.Get());
    } else {
      std::memcpy(to, &value.number, type.size);
      if (kind == Kind::Bool) *static_cast<uint8_t*>(to) = (value.number & 0xFF) != 0;
    }
    return true;
  }

  const uint8_t *at_, *end_;
  std::vector<Named> names_;
  // Numbered as the writer counts: texts, field names among them, byte strings and objects, each
  // entered before its contents. Leaving one out or entering it late would shift the references
  // after it.
  std::vector<Value> objects_;
  int depth_ = 0;
};

}  // namespace

bool BinarySerialize::Deserialize(const Bytes& data, const ValueType& type, void* value) {
  NameContainer(type);
  try {
    return Reader(data).Read(type, value);
  } catch (const std::exception& error) {
    LogError("反序列化出错", error.what());
    return false;
  }
}

}  // namespace game
