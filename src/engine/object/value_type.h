// What a field of a given C++ type is: read, written and copied through a plain pointer.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/object/object.h"
#include "engine/object/string.h"

namespace engine {

using Bytes = std::vector<uint8_t>;

enum class Kind : uint8_t {
  Bool,
  Int8,
  UInt8,
  Int16,
  UInt16,
  Int32,
  UInt32,
  Int64,
  UInt64,
  Float,
  Double,
  Enum,    // held as its underlying integer of `size` bytes
  String,  // engine::String
  Bytes,   // Ref<BytesObject> would be a record: plain byte strings are values
  List,    // List<element>
  Map,     // Map<key, element>
  Ref,     // shared record of class `target`
  Ptr,     // node, component or other live object of class `target`
  Struct,  // any other value, such as a colour; `parse` reads its text form
};

// The registered type of a class that may be only declared here; set by REGISTER.
template <class T>
struct TypeSlot {
  static inline const Type* type = nullptr;
};

struct ValueType {
  Kind kind;
  uint32_t size;
  const ValueType* element = nullptr;                  // of a list, or the values of a map
  const ValueType* key = nullptr;                      // of a map
  const Type* const* target = nullptr;                 // slot of the class that a Ref or Ptr points to
  Object* (*get)(const void* value) = nullptr;         // the object behind a List, Map, Ref or Ptr
  void (*set)(void* value, Object* object) = nullptr;  // stores it; the class must fit (see Type::IsA)
  Object* (*create)() = nullptr;                       // a new empty list or map object
  void (*copy)(void* to, const void* from) = nullptr;
  void (*reset)(void* value) = nullptr;                         // back to none, 0, false
  bool (*parse)(void* value, std::string_view text) = nullptr;  // Struct only; see ParseValue
};

template <class T>
class List;
template <class K, class V>
class Map;

// Specialise for a value struct that templates may set: bool ParseValue(T& out, std::string_view text),
// found by argument-dependent look-up.
template <class T>
concept Parsable = requires(T& value, std::string_view text) { ParseValue(value, text); };

namespace detail {

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {};
template <class T>
struct IsPtr : std::false_type {};
template <class T>
struct IsPtr<Ptr<T>> : std::true_type {};
template <class T>
struct ListPart {
  static constexpr bool is = false;
};
template <class T>
struct ListPart<List<T>> {
  static constexpr bool is = true;
  using Element = T;
};
template <class T>
struct MapPart {
  static constexpr bool is = false;
};
template <class K, class V>
struct MapPart<Map<K, V>> {
  static constexpr bool is = true;
  using Key = K;
  using Element = V;
};

template <class T>
constexpr Kind KindOf() {
  if constexpr (std::is_same_v<T, bool>)
    return Kind::Bool;
  else if constexpr (std::is_enum_v<T>)
    return Kind::Enum;
  else if constexpr (std::is_same_v<T, float>)
    return Kind::Float;
  else if constexpr (std::is_same_v<T, double>)
    return Kind::Double;
  else if constexpr (std::is_integral_v<T>) {
    constexpr bool sign = std::is_signed_v<T>;
    if constexpr (sizeof(T) == 1)
      return sign ? Kind::Int8 : Kind::UInt8;
    else if constexpr (sizeof(T) == 2)
      return sign ? Kind::Int16 : Kind::UInt16;
    else if constexpr (sizeof(T) == 4)
      return sign ? Kind::Int32 : Kind::UInt32;
    else
      return sign ? Kind::Int64 : Kind::UInt64;
  } else if constexpr (std::is_same_v<T, engine::String>)
    return Kind::String;
  else if constexpr (std::is_same_v<T, engine::Bytes>)
    return Kind::Bytes;
  else if constexpr (ListPart<T>::is)
    return Kind::List;
  else if constexpr (MapPart<T>::is)
    return Kind::Map;
  else if constexpr (IsRef<T>::value)
    return Kind::Ref;
  else if constexpr (IsPtr<T>::value)
    return Kind::Ptr;
  else
    return Kind::Struct;
}

}  // namespace detail

template <class T>
const ValueType& ValueTypeOf() {
  static const ValueType type = [] {
    ValueType made{detail::KindOf<T>(), sizeof(T)};
    made.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    made.reset = [](void* value) { *static_cast<T*>(value) = T{}; };
    if constexpr (detail::IsRef<T>::value || detail::IsPtr<T>::value) {
      made.target = &TypeSlot<typename T::Target>::type;
      made.get = [](const void* value) { return static_cast<const T*>(value)->Raw(); };
      // The handles hold an Object, so that the target may be only declared here.
      made.set = [](void* value, Object* object) {
        using Plain = std::conditional_t<detail::IsRef<T>::value, Ref<Object>, Ptr<Object>>;
        static_assert(sizeof(Plain) == sizeof(T));
        *static_cast<Plain*>(value) = Plain(object);
      };
    } else if constexpr (detail::ListPart<T>::is || detail::MapPart<T>::is) {
      if constexpr (detail::MapPart<T>::is) {
        made.key = &ValueTypeOf<typename detail::MapPart<T>::Key>();
        made.element = &ValueTypeOf<typename detail::MapPart<T>::Element>();
      } else {
        made.element = &ValueTypeOf<typename detail::ListPart<T>::Element>();
      }
      made.get = [](const void* value) { return static_cast<const T*>(value)->Raw(); };
      made.set = [](void* value, Object* object) { *static_cast<T*>(value) = T::FromObject(object); };
      made.create = [] { return static_cast<Object*>(T::NewObject()); };
    }
    if constexpr (Parsable<T>) {
      made.parse = [](void* value, std::string_view text) {
        return ParseValue(*static_cast<T*>(value), text);
      };
    }
    return made;
  }();
  return type;
}

}  // namespace engine
