// Bon: the one dynamic value of the client. Every request, reply, design table and many a save is a tree
// of these. Its two written forms are JSON text and a compact binary one.
//
//   BonDocument pet{{"id", 7}, {"name", "小火龙"}, {"gems", BonArray{1, 2}}};
//   pet.Set("level", 5);
//   pet["owner"]["level"].AsInt();            // 0 when anything on the way is missing
//   for (auto [name, value] : pet) ...         // in the order of last storing
//
// A BonValue is a handle of 16 bytes. Numbers and texts lie in it; copies of a document or an array share
// one content. None means "no value there" and differs from the null value; a container stores none as null.
// Reading none, or a value of another kind, gives 0, none or an empty walk; writing into none throws.
// A tree belongs to one thread at a time, and may be handed over whole.
#pragma once

#include <concepts>
#include <cstdint>
#include <exception>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "core/game.h"
#include "engine/object/string.h"
#include "engine/object/value_type.h"

namespace game {

class BonArray;
class BonDocument;
class DataWriter;

// The numbers are those of the binary form.
enum class BonValueType : uint8_t {
  None = 0,
  Double = 1,
  String = 2,
  Document = 3,
  Array = 4,
  Binary = 5,
  Boolean = 8,
  Null = 10,
  Int = 16,
  Long = 18,
  Float = 32
};

// What the readers throw at text or bytes that they cannot read.
class BonException : public std::runtime_error {
 public:
  explicit BonException(const std::string& message) : std::runtime_error(message) {}
  explicit BonException(const std::exception& error)
      : std::runtime_error(error.what()), cause(std::current_exception()) {}
  const std::exception_ptr& GetCause() const { return cause; }

 private:
  std::exception_ptr cause;
};

namespace bon {
struct Shared {  // counted content: the base of what documents, arrays and byte strings hold
  uint32_t uses = 0;
  uint32_t changes = 0;
};
struct DocumentContent;
struct ArrayContent;
struct BinaryContent;
class Builder;
class TextEnd;
}  // namespace bon

class BonValue {
 public:
  BonValue() : whole_(0) {}                                           // none
  BonValue(std::nullptr_t) : type_(BonValueType::Null), whole_(0) {}  // the null value
  template <class T>
    requires(std::integral<T> || std::is_enum_v<T>)
  BonValue(T value) {
    if constexpr (std::is_same_v<T, bool>) {
      type_ = BonValueType::Boolean;
      whole_ = value;
    } else if constexpr (sizeof(T) <= 4) {
      type_ = BonValueType::Int;
      whole_ = int32_t(value);
    } else {
      type_ = BonValueType::Long;
      whole_ = int64_t(value);
    }
  }
  BonValue(float value) : type_(BonValueType::Float), real_(value) {}
  BonValue(double value) : type_(BonValueType::Double), real_(value) {}
  BonValue(String text) : type_(text.IsNone() ? BonValueType::Null : BonValueType::String) {
    if (type_ == BonValueType::String) new (&text_) String(std::move(text));
  }
  BonValue(const char* text) : BonValue(String(text)) {}
  BonValue(std::string_view text) : BonValue(String(text)) {}
  BonValue(const std::string& text) : BonValue(String(text)) {}
  BonValue(Bytes bytes);

  BonValue(const BonValue& other) : type_(other.type_), whole_(other.whole_) {
    if (type_ == BonValueType::String) {
      new (&text_) String(other.text_);
    } else if (IsShared()) {
      ++shared_->uses;
    }
  }
  BonValue(BonValue&& other) noexcept : type_(other.type_), whole_(other.whole_) {
    other.type_ = BonValueType::None;
  }
  BonValue& operator=(BonValue other) noexcept {
    std::swap(type_, other.type_);
    std::swap(whole_, other.whole_);
    return *this;
  }
  ~BonValue() {
    if (type_ == BonValueType::String) {
      text_.~String();
    } else if (IsShared() && --shared_->uses == 0) {
      Delete();
    }
  }

  BonValueType Type() const { return type_; }
  bool IsNone() const { return type_ == BonValueType::None; }
  explicit operator bool() const { return !IsNone(); }
  bool IsNull() const { return type_ == BonValueType::Null; }
  bool IsBoolean() const { return type_ == BonValueType::Boolean; }
  bool IsInt() const { return type_ == BonValueType::Int; }
  bool IsLong() const { return type_ == BonValueType::Long; }
  bool IsFloat() const { return type_ == BonValueType::Float; }
  bool IsDouble() const { return type_ == BonValueType::Double; }
  bool IsString() const { return type_ == BonValueType::String; }
  bool IsBinary() const { return type_ == BonValueType::Binary; }
  bool IsBonDocument() const { return type_ == BonValueType::Document; }
  bool IsBonArray() const { return type_ == BonValueType::Array; }

  // Any kind converts: numbers from texts and back, a document or array to its JSON text.
  bool AsBoolean() const;
  int32_t AsInt() const { return type_ == BonValueType::Int ? int32_t(whole_) : ConvertToInt(); }
  int64_t AsLong() const;
  float AsFloat() const;
  double AsDouble() const;
  String AsString() const { return type_ == BonValueType::String ? text_ : ConvertToString(); }
  Bytes AsBinary() const;
  BonDocument AsBonDocument() const;  // none for any other kind
  BonArray AsBonArray() const;
  String ToString() const;

  BonValue operator[](std::string_view name) const;  // of a document; none when the key is absent
  BonValue operator[](int index) const;              // of an array; none for another kind

  std::string ToJsonString(bool formated = false) const;
  void ToJsonStringUnformated(std::string& out) const;
  void ToJsonStringFormated(std::string& out, int indent) const;
  Bytes ToBonBytes() const;
  void ToBonBytes(DataWriter& writer) const;

 protected:
  friend class bon::Builder;
  BonValue(BonValueType type, bon::Shared* shared) : type_(type), shared_(shared) { ++shared->uses; }
  bool IsShared() const {
    return type_ == BonValueType::Document || type_ == BonValueType::Array || type_ == BonValueType::Binary;
  }
  void Delete();
  void WriteJson(bon::TextEnd& out) const;
  int32_t ConvertToInt() const;
  String ConvertToString() const;

  BonValueType type_ = BonValueType::None;
  union {
    int64_t whole_;
    double real_;
    String text_;
    bon::Shared* shared_;
  };
};

// One scalar kind by name, where the plain value would become another: BonLong(5).
struct BonBoolean : BonValue {
  explicit BonBoolean(bool value = false) : BonValue(value) {}
};
struct BonInt : BonValue {
  explicit BonInt(int32_t value = 0) : BonValue(value) {}
};
struct BonLong : BonValue {
  explicit BonLong(int64_t value = 0) : BonValue(value) {}
};
struct BonFloat : BonValue {
  explicit BonFloat(float value = 0) : BonValue(value) {}
};
struct BonDouble : BonValue {
  explicit BonDouble(double value = 0) : BonValue(value) {}
};
struct BonString : BonValue {
  explicit BonString(String value = "") : BonValue(std::move(value)) {}
};
struct BonBinary : BonValue {
  explicit BonBinary(Bytes value = {}) : BonValue(std::move(value)) {}
};
struct BonNull : BonValue {
  BonNull() : BonValue(nullptr) {}
};

struct BonElement {
  BonElement() = default;
  BonElement(String key, BonValue held)
      : name(std::move(key)), value(held.IsNone() ? BonValue(nullptr) : std::move(held)) {}
  String ToString() const;

  String name;
  BonValue value;
};

// Walks a document or an array that must not change meanwhile.
template <class Holder>
class BonIterator {
 public:
  explicit BonIterator(Holder holder) : holder_(std::move(holder)), changes_(holder_.Changes()) {}
  auto operator*() const { return holder_.At(index_); }
  BonIterator& operator++() {
    holder_.CheckUnchanged(changes_);
    ++index_;
    return *this;
  }
  bool operator!=(std::nullptr_t) const { return index_ < holder_.Count(); }

 private:
  Holder holder_;
  uint32_t changes_;
  int index_ = 0;
};

class BonDocument : public BonValue {
 public:
  BonDocument();  // a new empty one
  BonDocument(std::initializer_list<BonElement> elements);
  BonDocument(std::nullptr_t) {}                             // none
  static BonDocument FromJsonString(std::string_view text);  // none when the text holds another kind
  static BonDocument FromBonBytes(const Bytes& bytes);
  static BonDocument FromBonBytes(const uint8_t* bytes, size_t count);

  int Count() const;
  BonElement At(int index) const;
  bool Contains(std::string_view key) const;

  // The default is for an absent key only: a key that holds null gives 0 or none.
  int32_t GetInt(std::string_view name, int32_t defaultValue = 0) const;
  int64_t GetLong(std::string_view name, int64_t defaultValue = 0) const;
  float GetFloat(std::string_view name, float defaultValue = 0) const;
  double GetDouble(std::string_view name, double defaultValue = 0) const;
  bool GetBoolean(std::string_view name, bool defaultValue = false) const;
  String GetString(std::string_view name, const String& defaultValue = nullptr) const;
  Bytes GetBinary(std::string_view name, const Bytes& defaultValue = {}) const;
  BonDocument GetBonDocument(std::string_view name, const BonDocument& defaultValue = nullptr) const;
  BonArray GetBonArray(std::string_view name) const;
  BonArray GetBonArray(std::string_view name, const BonArray& defaultValue) const;

  // Storing moves the key to the end, even an existing one.
  void Set(const String& name, BonValue value);
  void Add(const BonElement& element);
  void Remove(std::string_view name);
  BonDocument EnsureBonDocument(const String& name);  // puts a new one where there is no document

  BonIterator<BonDocument> begin() const { return BonIterator<BonDocument>(*this); }
  std::nullptr_t end() const { return nullptr; }

  // For code that reads many documents: the value's place, or null when the key is absent. Valid until the
  // document changes.
  const BonValue* Find(std::string_view name) const;
  bon::DocumentContent* Content() const { return reinterpret_cast<bon::DocumentContent*>(shared_); }

 private:
  friend class BonValue;
  friend class BonIterator<BonDocument>;
  bon::DocumentContent& Writable();
  void Store(const String& name, BonValue value);
  uint32_t Changes() const { return IsNone() ? 0 : shared_->changes; }
  void CheckUnchanged(uint32_t changes) const;
};

class BonArray : public BonValue {
 public:
  BonArray();  // a new empty one
  BonArray(std::initializer_list<BonValue> values);
  BonArray(std::nullptr_t) {}  // none
  static BonArray FromJsonString(std::string_view text);
  static BonArray FromBonBytes(const Bytes& bytes);

  int Count() const;
  BonValue At(int index) const;         // throws outside the array, like the other positions
  void Set(int index, BonValue value);  // fills up with null values before a position past the end
  void Add(BonValue value);
  void RemoveAt(int index) { RemoveRange(index, 1); }
  void RemoveRange(int index, int count);

  BonIterator<BonArray> begin() const { return BonIterator<BonArray>(*this); }
  std::nullptr_t end() const { return nullptr; }

  bon::ArrayContent* Content() const { return reinterpret_cast<bon::ArrayContent*>(shared_); }

 private:
  friend class BonValue;
  friend class BonIterator<BonArray>;
  bon::ArrayContent& Writable();
  uint32_t Changes() const { return IsNone() ? 0 : shared_->changes; }
  void CheckUnchanged(uint32_t changes) const;
};

inline BonArray BonDocument::GetBonArray(std::string_view name) const {
  return GetBonArray(name, nullptr);
}

}  // namespace game
