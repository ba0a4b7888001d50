// Run-time types: full name, base, fields in declaration order, operations that templates may call.
//
//   class TD_Pet : public Base_TickData {
//     TYPE(TD_Pet, Base_TickData)          // first line of the class; what follows is public
//     FIELD(mypId, int);                   // 0, false, none at first
//     FIELD_SET(scale, 1.5f, float);       // another start value
//     FIELD(gems, Map<int, Ref<TD_Gem>>);  // TD_Gem may be only declared
//     ACTION(Btn_关闭);                    // void Btn_关闭(); callable from templates
//     ACTION(OnTab, int index);            // with one argument
//   };
//   REGISTER(TD_Pet, "kestrin.palu.data.gs.TD_Pet")   // once, in a .cpp
//
// One FIELD or ACTION on a line. They are found by their line numbers, up to 1024 lines below TYPE.
#pragma once

#include <deque>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/object/argument.h"
#include "engine/object/object.h"
#include "engine/object/value_type.h"

namespace engine {

struct Field {
  const char* name;
  const ValueType* type;
  uint32_t offset;

  void* At(Object& object) const { return reinterpret_cast<char*>(&object) + offset; }
  const void* At(const Object& object) const { return reinterpret_cast<const char*>(&object) + offset; }
};

struct Action {
  const char* name;
  void (*call)(Object& object, const Argument& argument);
};

class Type {
 public:
  const String& FullName() const { return fullName_; }
  std::string_view Name() const { return name_; }  // without the namespace
  const Type* Base() const { return base_ ? *base_ : nullptr; }
  bool IsA(const Type& other) const;

  // The class's own fields in declaration order, then those of its base, and so on.
  const std::vector<Field>& Fields() const;
  const Field* FindField(std::string_view name) const;
  const Action* FindAction(std::string_view name) const;  // inherited ones included

  bool IsEngine() const { return engine_; }  // declared in namespace engine, not by the game

  bool CanCreate() const { return create_ != nullptr; }
  Object* Create() const;  // a new object that nobody owns yet

  static const Type* Find(std::string_view fullNameOrName);
  static const std::vector<const Type*>& All();

  // Bits that a room of the engine keeps for its own classes, such as "has per-frame work".
  uint32_t traits = 0;

 private:
  template <class T>
  friend struct Registration;
  friend struct MemberTable;
  void Build() const;
  static void Add(Type* type);

  String fullName_;
  std::string_view name_;
  const Type* const* base_ = nullptr;
  Object* (*create_)() = nullptr;
  void (*build_)(struct MemberTable&) = nullptr;
  bool engine_ = false;
  mutable bool built_ = false;
  mutable std::vector<Field> fields_;
  mutable std::vector<Action> actions_;
};

[[noreturn]] void ThrowUnregistered(const char* signature);

template <class T>
const Type& TypeOf() {
  if (!TypeSlot<T>::type) ThrowUnregistered(__PRETTY_FUNCTION__);
  return *TypeSlot<T>::type;
}

// The object as a T, or none when it is another class. The file must define T, but may do so after the call.
template <class T>
T* As(Object* object) {
  return object && object->GetType().IsA(TypeOf<T>()) ? static_cast<T*>(object) : nullptr;
}

template <int N>
struct Line {};

// Collects what a class's FIELD and ACTION lines say.
struct MemberTable {
  std::vector<Field>& fields;
  std::vector<Action>& actions;

  template <class T, class Value>
  void AddField(const char* name, Value T::* member) {
    // No object is needed to measure a distance; the address only has to be aligned.
    auto* base = reinterpret_cast<T*>(uintptr_t(1) << 20);
    auto* at = reinterpret_cast<char*>(&(base->*member));
    fields.push_back({name, &ValueTypeOf<Value>(), uint32_t(at - reinterpret_cast<char*>(base))});
  }
  template <auto Method>
  void AddAction(const char* name) {
    actions.push_back({name, &CallAction<Method>::Call});
  }
};

namespace detail {

template <class T, int L>
constexpr bool kHasMember = requires(MemberTable& table) { T::DescribeMember(Line<L>{}, table); };
template <class T, int L>
void VisitLine(MemberTable& table) {
  if constexpr (kHasMember<T, L>) T::DescribeMember(Line<L>{}, table);
}
// Most blocks are empty: no code for them, or compiling takes five times as long.
template <class T, int First, int... N>
void VisitBlock(MemberTable& table, std::integer_sequence<int, N...>) {
  if constexpr ((kHasMember<T, First + N> || ...)) (VisitLine<T, First + N>(table), ...);
}
template <class T, int... N>
void VisitBlocks(MemberTable& table, std::integer_sequence<int, N...>) {
  (VisitBlock<T, T::kTypeLine + N * 32>(table, std::make_integer_sequence<int, 32>()), ...);
}

}  // namespace detail

// Extension point: a room may set traits for all classes below one of its own (see component.h).
template <class T>
constexpr uint32_t TraitsOf() {
  if constexpr (requires { T::template kTraits<T>; })
    return T::template kTraits<T>;
  else
    return 0;
}

template <class T>
struct Registration {
  explicit Registration(const char* fullName) {
    static Type type;
    type.fullName_ = String(fullName);
    std::string_view name = type.fullName_.view();
    type.name_ = name.substr(name.rfind('.') + 1);
    if constexpr (!std::is_same_v<T, Object>) type.base_ = &TypeSlot<typename T::Base>::type;
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>) {
      type.create_ = [] { return static_cast<Object*>(new T); };
    }
    if constexpr (requires { T::kTypeLine; }) {
      type.build_ = [](MemberTable& table) {
        if constexpr (requires { T::DescribeFields(table); })
          T::DescribeFields(table);  // a class of one line, made by a macro
        else
          detail::VisitBlocks<T>(table, std::make_integer_sequence<int, 32>());
      };
    }
    type.engine_ = std::string_view(__PRETTY_FUNCTION__).find("T = engine::") != std::string_view::npos;
    type.traits = TraitsOf<T>();
    TypeSlot<T>::type = &type;
    Type::Add(&type);
  }
};

// ";" may follow both.
#define TYPE(Class, BaseClass)                                                                \
 public:                                                                                      \
  using Self = Class;                                                                         \
  using Base = BaseClass;                                                                     \
  static constexpr int kTypeLine = __LINE__;                                                  \
  static void DescribeMember(::engine::Line<0>, ::engine::MemberTable&) {} /* hides Base's */ \
  const ::engine::Type& GetType() const override {                                            \
    return ::engine::TypeOf<Class>();                                                         \
  }

#define REGISTER_AS(id, Class, fullName) \
  static const ::engine::Registration<Class> registration_##id(fullName);
#define REGISTER(Class, fullName) REGISTER_AS(Class, Class, fullName)

#define FIELD_SET(name, value, ...)                                    \
 public:                                                               \
  template <class Table>                                               \
  static void DescribeMember(::engine::Line<__LINE__>, Table& table) { \
    table.AddField(#name, &Self::name);                                \
  }                                                                    \
  __VA_ARGS__ name = value

#define FIELD(name, ...) FIELD_SET(name, {}, __VA_ARGS__)

#define ACTION(name, ...)                                              \
 public:                                                               \
  template <class Table>                                               \
  static void DescribeMember(::engine::Line<__LINE__>, Table& table) { \
    table.template AddAction<&Self::name>(#name);                      \
  }                                                                    \
  void name(__VA_ARGS__)

}  // namespace engine
