// Compares a document with the class that it becomes: what nobody would read, and what would read as 0 or
// none.
#pragma once

#include <string>
#include <vector>

#include "core/bon/bon.h"
#include "core/text/split.h"
#include "engine/object/type.h"

namespace game {

// Walks the value and its type side by side and collects faults instead of stopping at the first,
// so one run shows the whole list. The path grows with the descent, as in rows[3].price, and tells
// where to look.
inline void FindFaults(const BonValue& value, const ValueType& type, const std::string& path,
                       std::vector<std::string>& faults) {
  auto wrong = [&](const char* wanted) {
    faults.push_back(Concat(path, ": ", value.ToString(), " is no ", wanted));
  };
  // A whole number also passes as a truth value or a fraction.
  bool whole = value.IsInt() || value.IsLong();
  switch (type.kind) {
    case Kind::Bool:
      if (!value.IsBoolean() && !whole) wrong("truth value");
      return;
    case Kind::Float:
    case Kind::Double:
      if (!whole && !value.IsFloat() && !value.IsDouble()) wrong("number");
      return;
    case Kind::String:
      // A null is accepted for text, while for a list, map or record it is a fault.
      if (!value.IsString() && !value.IsNull()) wrong("text");
      return;
    case Kind::List: {
      if (!value.IsBonArray()) return wrong("list");
      int i = 0;
      for (const BonValue& item : value.AsBonArray()) {
        FindFaults(item, *type.element, Concat(path, "[", i++, "]"), faults);
      }
      return;
    }
    case Kind::Map:
      if (!value.IsBonDocument()) return wrong("map");
      for (const BonElement& entry : value.AsBonDocument()) {
        std::string place = Concat(path, ".", entry.name);
        // Document names are text, so a map with number keys needs names that parse. The entry's
        // value is still checked after a bad key.
        if (type.key->kind != Kind::String && !ParseInt(entry.name))
          faults.push_back(place + ": the key is no number");
        FindFaults(entry.value, *type.element, place, faults);
      }
      return;
    case Kind::Ref:
      if (!value.IsBonDocument()) return wrong("record");
      for (const BonElement& entry : value.AsBonDocument()) {
        std::string place = Concat(path, ".", entry.name);
        if (const Field* field = (*type.target)->FindField(entry.name)) {
          FindFaults(entry.value, *field->type, place, faults);
        } else {
          // Without a field there is no type to descend with, so what lies below an unknown name
          // is not looked at.
          faults.push_back(place + ": " + (*type.target)->FullName().str() + " has no such field");
        }
      }
      return;
    default:
      // A fraction such as 3.0 is a fault here.
      if (!whole) wrong("whole number");
  }
}

}  // namespace game
