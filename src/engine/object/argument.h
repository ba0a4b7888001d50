// The one argument that a template's event may hand to an operation.
#pragma once

#include <type_traits>
#include <variant>

#include "engine/object/object.h"
#include "engine/object/string.h"

namespace engine {

// Carries one value of a few kinds, or none, to a method whose parameter type is known only where
// the method is bound. CallAction turns such a method into a static function with one common
// signature, and To converts the value to the parameter's type.
class Argument {
 public:
  Argument() = default;
  Argument(bool value) : value_(value) {}
  Argument(int value) : value_(value) {}
  Argument(float value) : value_(value) {}
  Argument(const String& value) : value_(value) {}
  // Without this overload a literal would become a bool, as a pointer converts to that before it
  // converts to String.
  Argument(const char* value) : value_(String(value)) {}
  Argument(Object* value) : value_(Ptr<Object>(value)) {}

  bool IsNone() const { return std::holds_alternative<std::monostate>(value_); }
  bool AsBool() const { return AsInt() != 0; }
  int AsInt() const;
  float AsFloat() const;
  String AsString() const;
  Object* AsObject() const;

  template <class T>
  std::remove_cvref_t<T> To() const;

 private:
  std::variant<std::monostate, bool, int, float, String, Ptr<Object>> value_;
};

// Throws when the object is no T.
void CheckClass(Object* object, const Type* wanted);
template <class T>
struct TypeSlot;

template <class T>
std::remove_cvref_t<T> Argument::To() const {
  using Plain = std::remove_cvref_t<T>;
  // Only the matching branch is instantiated, so just the last one needs a Plain::Target.
  if constexpr (std::is_same_v<Plain, bool>)
    return AsBool();
  else if constexpr (std::is_enum_v<Plain> || std::is_integral_v<Plain>)
    return static_cast<Plain>(AsInt());
  else if constexpr (std::is_floating_point_v<Plain>)
    return static_cast<Plain>(AsFloat());
  else if constexpr (std::is_same_v<Plain, String>)
    return AsString();
  else if constexpr (std::is_pointer_v<Plain>) {
    using Target = std::remove_const_t<std::remove_pointer_t<Plain>>;
    // Must come before the cast, which checks nothing itself.
    CheckClass(AsObject(), TypeSlot<Target>::type);
    return static_cast<Plain>(AsObject());
  } else {  // Ref<T> or Ptr<T>
    CheckClass(AsObject(), TypeSlot<typename Plain::Target>::type);
    return Plain(static_cast<typename Plain::Target*>(AsObject()));
  }
}

template <auto Method>
struct CallAction;
template <class T, void (T::*Method)()>
struct CallAction<Method> {
  // The cast is unchecked: the caller must pass an object that is a T.
  static void Call(Object& object, const Argument&) { (static_cast<T&>(object).*Method)(); }
};
template <class T, class P, void (T::*Method)(P)>
struct CallAction<Method> {
  static void Call(Object& object, const Argument& argument) {
    (static_cast<T&>(object).*Method)(argument.To<P>());
  }
};

}  // namespace engine
