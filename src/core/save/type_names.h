// How the saved bytes name the type of a value.
//
//   0        none
//   1        an object that came before, by its number
//   2        an object without fields
//   3 to 18  numbers, texts, points and times
//   from 50  a record, list, map or byte string; their names stand at the end
#pragma once

#include <string>

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

constexpr uint32_t kNone = 0, kReference = 1, kPlainObject = 2, kText = 7, kRotation = 10, kFirstNamed = 50;

// 0 when the kind has no number of its own.
uint32_t BuiltInId(const ValueType& type);
// Null for an unknown one. Types that no field here has are skipped when reading.
const ValueType* BuiltInType(uint32_t id);

bool IsObjectKind(Kind kind);  // what can be none, and is numbered

std::string TypeName(const ValueType& type);  // "Int32", "List<String>", "Map<Int32,TD_Gem>"
// Of the lists and maps in the fields of any record, the plain ones of numbers and texts, and those that
// were named. None when unknown.
const ValueType* FindContainer(std::string_view name);
void NameContainer(const ValueType& type);

}  // namespace game
