// A player, design tables and configuration made from JSON, as replies bring them.
#pragma once

#include "core/bon/bon.h"
#include "tests/data_seeds_kit.h"

namespace game {

// Fills what the document names; lists anew, maps and records in place.
inline void Fill(Object& object, const BonDocument& document);

inline void Fill(const ValueType& type, void* place, const BonValue& value) {
  switch (type.kind) {
    case Kind::Bool:
      *static_cast<bool*>(place) = value.AsBoolean();
      break;
    case Kind::Int32:
    case Kind::Enum:
      *static_cast<int*>(place) = value.AsInt();
      break;
    case Kind::Int64:
      *static_cast<int64_t*>(place) = value.AsLong();
      break;
    case Kind::String:
      *static_cast<String*>(place) = value.AsString();
      break;
    case Kind::Ref:
      if (!type.get(place)) type.set(place, (*type.target)->Create());
      Fill(*type.get(place), value.AsBonDocument());
      break;
    case Kind::List: {
      type.set(place, type.create());
      auto* list = static_cast<ListBase*>(type.get(place));
      for (const BonValue& item : value.AsBonArray()) Fill(*type.element, list->AppendNew(), item);
      break;
    }
    case Kind::Map: {
      if (!type.get(place)) type.set(place, type.create());
      auto* map = static_cast<MapBase*>(type.get(place));
      for (const BonElement& entry : value.AsBonDocument()) {
        int number = std::atoi(entry.name.c_str());
        const void* key = type.key->kind == Kind::String ? static_cast<const void*>(&entry.name) : &number;
        Fill(*type.element, map->EnsureValue(key), entry.value);
      }
      break;
    }
    default:
      FAIL() << "no such field in these tests";
  }
}

inline void Fill(Object& object, const BonDocument& document) {
  for (const BonElement& entry : document) {
    const Field* field = object.GetType().FindField(entry.name);
    ASSERT_TRUE(field) << object.GetType().FullName().c_str() << " has no field " << entry.name.c_str();
    Fill(*field->type, field->At(object), entry.value);
  }
}

class PlayerWorld : public SeedsTest {
 protected:
  static constexpr int kNow = 1'700'000'000;

  PlayerWorld() { SetTime(kNow); }
  static void SetTime(int now) { SetServerTime(now); }
  static void Tables(std::string_view json) {
    Fill(*MainData::sd_allseeds(), BonDocument::FromJsonString(json));
  }
  static void Config(std::string_view json) {
    Fill(*MainData::sd_allseeds2, BonDocument::FromJsonString(json));
  }
  static GD_Role& Player(std::string_view json) {  // into what is there
    Fill(*MainData::role, BonDocument::FromJsonString(json));
    return *MainData::role;
  }
  template <class T>
  static Ref<T> Make(std::string_view json) {
    Ref<T> record = New<T>();
    Fill(*record, BonDocument::FromJsonString(json));
    return record;
  }
};

}  // namespace game
