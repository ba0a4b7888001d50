// Keeps any record inside a resource: what is stored are the bytes of its serialised form.
#pragma once

#include "core/save/binary_serialize.h"

namespace game {

class SerializableObj : public Object {
  TYPE(SerializableObj, Object)
  FIELD(data, Bytes);  // only while it is stored
  Ref<Object> obj;

  void BeforeStoring();
  void AfterLoading();  // leaves none, with a line in the log, when the bytes hold no record

  template <class T>
  T* As() const {
    return engine::As<T>(obj.Get());
  }
};

}  // namespace game
