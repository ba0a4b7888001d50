// Maps documents to objects and back by the names of their FIELDs. Decoding merges: what a document does not
// name stays as it was, records in fields and maps are updated in place, lists are refilled, and null clears.
// Identity records (Base_GameData) resolve to the one object that MainData::cache holds.
//
//   BonUtil::ToBon(record)                                  a document with every field
//   auto roles = BonUtil::ToObj<List<Ref<GD_Role>>>(value);
//
// A value that cannot be what the field wants gives 0 or none; a broken map key or a tag that names a class
// that does not fit throws a BonException, and what was merged before stays merged.
#pragma once

#include <algorithm>
#include <unordered_set>

#include "core/bon/bon.h"
#include "core/reflect/base_data.h"

namespace game {

// Names some fields of a record: the others are neither written nor read.
struct JsonFields {
  std::vector<String> fields;
  bool Has(std::string_view name) const {
    return std::find(fields.begin(), fields.end(), name) != fields.end();
  }
};

// Goes below a class's REGISTER: of what the field holds, only these fields travel.
//
//   JSON_FIELDS(TD_Team, captain, "uId", "uName")
#define JSON_FIELDS(Class, field, ...)         \
  static const bool limits_##Class##_##field = \
      (static_cast<void>(&Class::field),       \
       ::game::BonUtil::LimitField(::engine::TypeOf<Class>(), #field, {{__VA_ARGS__}}));

// A class with a form of its own, in place of its fields'.
class IBon {
 public:
  virtual ~IBon() = default;
  virtual BonValue ToBon() const = 0;
  virtual void FromBon(const BonValue& jv) = 0;  // a document
};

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
                           bool ignoreDefaultValue = false, const JsonFields* fields = nullptr);
  static BonValue ToBon(const ValueType& type, const void* value, bool ignoreDefaultValue = false,
                        const JsonFields* fields = nullptr);
  template <class T>
    requires(!std::is_base_of_v<Object, T>)
  static BonValue ToBon(const T& value) {
    return ToBon(ValueTypeOf<T>(), &value);
  }

  static void Merge(const BonValue& v, Object& target, IBonMonitor* monitor = nullptr,
                    const JsonFields* fields = nullptr);
  // Merges into the value; false when the result is none. The value may have moved by then, when it lies in a
  // map to which the document adds.
  static bool Merge(const BonValue& v, const ValueType& type, void* value, IBonMonitor* monitor = nullptr,
                    const JsonFields* fields = nullptr);
  template <class T>
  static T ToObj(const BonValue& v, T old = {}, const JsonFields* fields = nullptr) {
    Merge(v, ValueTypeOf<T>(), &old, nullptr, fields);
    return old;
  }

  // The key that a record made of the document would have; none for another kind of value.
  static String ReadKey(const Type& type, const BonValue& jv);

  static bool LimitField(const Type& type, const char* field, JsonFields to);  // see JSON_FIELDS

 private:
  static BonValue ObjectToBon(const Object& object, const Type* declareType, bool ignoreDefaultValue,
                              const JsonFields* fields);
  static BonValue ToBonItem(const ValueType& type, const void* value, const JsonFields* fields);
};

}  // namespace game
