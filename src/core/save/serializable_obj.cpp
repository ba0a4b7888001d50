/*
 * Serialises the object into bytes before storing and rebuilds it after loading, then drops the
 * bytes.
 */
#include "core/save/serializable_obj.h"

namespace game {

REGISTER(SerializableObj, "SerializableObj")

void SerializableObj::BeforeStoring() {
  data = obj ? BinarySerialize::Serialize(obj) : Bytes();
}

void SerializableObj::AfterLoading() {
  obj = nullptr;
  if (!data.empty()) BinarySerialize::Deserialize(data, obj);
  data = {};
}

}  // namespace game
