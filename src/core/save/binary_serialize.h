// Objects as bytes, for local saves: texts, numbers, lists, maps and records with all that they hold.
//
// Fields are named, so that a save outlives fields that come and go; what no longer fits keeps the value that
// a new object has. An object that is met twice is written once.
#pragma once

#include "core/bon/data_stream.h"
#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

struct BinarySerialize {
  static Bytes Serialize(const ValueType& type, const void* value);
  // False when the bytes are damaged or hold something else, with a line in the log for the former.
  static bool Deserialize(const Bytes& data, const ValueType& type, void* value);

  template <class T>
  static Bytes Serialize(const T& value) {
    return Serialize(ValueTypeOf<T>(), &value);
  }
  template <class T>
  static bool Deserialize(const Bytes& data, T& value) {
    return Deserialize(data, ValueTypeOf<T>(), &value);
  }
};

}  // namespace game
