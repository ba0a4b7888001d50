// Maps documents to objects and back by the names of their FIELDs. Decoding merges: what a document does not
// name stays as it was, records in fields and maps are updated in place, lists are filled anew, and null
// clears. Identity records (Base_GameData) resolve to the one object that MainData::cache holds.
//
//   BonUtil::ToBon(record)                                  a document with every field
//   auto roles = BonUtil::ToObj<List<Ref<GD_Role>>>(value);
//
// A value that cannot be what the field wants gives 0 or none; a broken map key or a tag that names a class
// that does not fit throws a BonException, and what was merged before stays merged.
#pragma once

#include <unordered_set>

#include "core/bon/bon.h"
#include "core/reflect/base_data.h"

namespace game {

// Told of every record that a merge creates or updates.
class IBonMonitor {
 public:
  struct Hash {
    size_t operator()(const Ref<Object>& object) const { return std::hash<Object*>()(object.Get()); }
  };
  using Objects = std::unordered_set<Ref<Object>, Hash>;
  virtual ~IBonMonitor() = default;
  virtual Objects& newData() = 0;
  virtual Objects& changedData() = 0;
};

class BonUtil {
 public:
  // `declareType`: another class is noted under "_t_". `ignoreDefaultValue`: leaves out none, and 0 of 32
  // bits.
  static BonDocument ToBon(const Object& object, const Type* declareType = nullptr,
                           bool ignoreDefaultValue = false);
  static BonValue ToBon(const ValueType& type, const void* value, bool ignoreDefaultValue = false);
  template <class T>
  requires(!std::is_base_of_v<Object, T>) static BonValue ToBon(const T& value) {
    return ToBon(ValueTypeOf<T>(), &value);
  }

  static void Merge(const BonValue& v, Object& target, IBonMonitor* monitor = nullptr);
  // Merges into the value; false when the result is none.
  static bool Merge(const BonValue& v, const ValueType& type, void* value, IBonMonitor* monitor = nullptr);
  template <class T>
  static T ToObj(const BonValue& v, T old = {}) {
    Merge(v, ValueTypeOf<T>(), &old);
    return old;
  }

  // The key that a record made of the document would have; none for another kind of value.
  static String ReadKey(const Type& type, const BonValue& jv);

 private:
  static BonValue ToBonItem(const ValueType& type, const void* value);
};

}  // namespace game
