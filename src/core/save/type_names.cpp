/*
 * Translates between value types and the numbers and names that stand for them in saved bytes.
 * Simple kinds go through one fixed table, in which the position is the number. Lists, maps and
 * byte strings are found by name in a map that is filled at its first use from the fields of all
 * registered records, and that NameContainer can extend. TypeName builds the names for both
 * filling and lookup, so they match.
 */
#include "core/save/type_names.h"

#include <array>
#include <unordered_map>

#include "engine/geometry.h"

namespace game {
namespace {

const std::array<const ValueType*, 19>& BuiltIn() {
  // No field of this kind is saved.
  static const ValueType point3D{Kind::Ptr, 12}, rotation{Kind::Ptr, 0}, date{Kind::Ptr, 8};
  // The index is the number in the file, so entries must keep their places, and names[] in
  // TypeName must keep the same order.
  static const std::array<const ValueType*, 19> types = {
      nullptr,
      nullptr,
      nullptr,
      &ValueTypeOf<int32_t>(),
      &ValueTypeOf<int64_t>(),
      &ValueTypeOf<float>(),
      &ValueTypeOf<double>(),
      &ValueTypeOf<String>(),
      &ValueTypeOf<Vec2>(),
      &point3D,
      &rotation,
      &ValueTypeOf<uint32_t>(),
      &ValueTypeOf<uint64_t>(),
      &ValueTypeOf<uint8_t>(),
      &ValueTypeOf<int8_t>(),
      &date,
      &ValueTypeOf<int16_t>(),
      &ValueTypeOf<uint16_t>(),
      &ValueTypeOf<bool>(),
  };
  return types;
}

using Containers = std::unordered_map<std::string, const ValueType*>;

// The map is handed in because this also runs while the static in AllContainers is still being
// made. It keeps the address of the type, which must therefore outlive it.
void AddContainers(const ValueType& type, Containers& containers) {
  if (type.kind != Kind::List && type.kind != Kind::Map) return;
  // The first type under a name stays. A known name also ends the descent, as its elements were
  // added with it.
  if (!containers.emplace(TypeName(type), &type).second) return;
  AddContainers(*type.element, containers);
}

Containers& AllContainers() {
  static Containers containers = [] {
    Containers made;
    made.emplace("Byte[]", &ValueTypeOf<Bytes>());
    // These come before the fields: a list of an enumeration is also called "List<Int32>", and
    // that name has to lead to the plain list.
    AddContainers(ValueTypeOf<List<int>>(), made);
    AddContainers(ValueTypeOf<List<String>>(), made);
    AddContainers(ValueTypeOf<Map<int, int>>(), made);
    AddContainers(ValueTypeOf<Map<int, String>>(), made);
    AddContainers(ValueTypeOf<Map<String, String>>(), made);
    for (const Type* type : Type::All()) {
      if (type->IsEngine()) continue;
      for (const Field& field : type->Fields()) AddContainers(*field.type, made);
    }
    return made;
  }();
  return containers;
}

}  // namespace

uint32_t BuiltInId(const ValueType& type) {
  if (type.kind == Kind::Struct) return &type == &ValueTypeOf<Vec2>() ? 8 : 0;
  // Three entries of the table share this kind, so a search by kind would take the first of them
  // for any pointer.
  if (type.kind == Kind::Ptr) return 0;
  // An enumeration is a number to files: its values may be renamed.
  Kind kind = type.kind == Kind::Enum ? Kind::Int32 : type.kind;
  for (uint32_t id = 3; id < BuiltIn().size(); ++id) {
    if (BuiltIn()[id] && BuiltIn()[id]->kind == kind) return id;
  }
  return 0;
}

const ValueType* BuiltInType(uint32_t id) {
  return id < BuiltIn().size() ? BuiltIn()[id] : nullptr;
}

bool IsObjectKind(Kind kind) {
  return kind == Kind::String || kind == Kind::Bytes || kind == Kind::List || kind == Kind::Map ||
         kind == Kind::Ref;
}

std::string TypeName(const ValueType& type) {
  static const char* const names[] = {"",       "",        "",      "Int32",  "Int64",  "Single", "Double",
                                      "String", "Vector2", "",      "",       "UInt32", "UInt64", "Byte",
                                      "SByte",  "",        "Int16", "UInt16", "Boolean"};
  switch (type.kind) {
    case Kind::Bytes:
      return "Byte[]";
    case Kind::List:
      return "List<" + TypeName(*type.element) + ">";
    case Kind::Map:
      return "Map<" + TypeName(*type.key) + "," + TypeName(*type.element) + ">";
    case Kind::Ref:
      return *type.target ? (*type.target)->FullName().str() : "";
    default:
      // Kinds without a number get 0 and so the empty name.
      return names[BuiltInId(type)];
  }
}

const ValueType* FindContainer(std::string_view name) {
  auto found = AllContainers().find(std::string(name));
  return found == AllContainers().end() ? nullptr : found->second;
}

void NameContainer(const ValueType& type) {
  AddContainers(type, AllContainers());
}

}  // namespace game
