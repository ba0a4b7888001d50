/*
 * Maps reflected objects to BON documents and back, guided by the field tables of their types.
 * Reading goes through BonUtil::Merge, which switches on the kind of a value and hands objects,
 * lists and maps to MergeObject, MergeList and MergeMap; these call Merge again for what they
 * hold. Identity records are looked up in MainData::cache and put back into it, so that one key
 * stays one object. Writing goes through ToBon and ObjectToBon in the same recursive way. Both
 * directions share ClassInfo, gathered once for each class, so LimitField has to run before the
 * class is first used.
 */
#include "core/reflect/bon_util.h"

#include <charconv>
#include <map>
#include <unordered_map>

#include "core/main_data.h"
#include "engine/log.h"

namespace game {
namespace {

std::map<std::pair<const Type*, std::string_view>, JsonFields>& Limits() {
  static auto* limits = new std::map<std::pair<const Type*, std::string_view>, JsonFields>;
  return *limits;
}

// What the mapping needs to know of a class, gathered at its first use.
struct ClassInfo {
  const Type* type;
  std::unordered_map<std::string_view, size_t> byName;
  std::vector<const JsonFields*> subFields;  // of each field's value; none: all
  // Identity records are cached by key; monitored ones, which include tick records, are reported
  // to the monitor; a class that maps itself is an IBon and does its own conversion.
  bool isIdentity = false, isMonitored = false, mapsItself = false;
  std::vector<std::string> keyFields;

  explicit ClassInfo(const Type& of) : type(&of) {
    auto& fields = of.Fields();
    for (size_t i = 0; i < fields.size(); ++i) {
      byName.emplace(fields[i].name, i);
      subFields.push_back(LimitOf(of, fields[i].name));
    }
    isIdentity = of.IsA(TypeOf<Base_GameData>());
    isMonitored = isIdentity || of.IsA(TypeOf<Base_TickData>());
    if (!of.CanCreate()) return;
    Ref<Object> sample = of.Create();
    mapsItself = dynamic_cast<IBon*>(sample.Get()) != nullptr;
    if (auto* record = As<Base_Data>(sample.Get())) {
      std::string_view names = record->KeyFields();
      while (!names.empty()) {
        size_t end = std::min(names.find(','), names.size());
        keyFields.emplace_back(names.substr(0, end));
        names.remove_prefix(std::min(end + 1, names.size()));
        while (names.starts_with(' ')) names.remove_prefix(1);
      }
    }
  }

  static const JsonFields* LimitOf(const Type& type, const char* field) {
    // The nearest class wins, so a limit set for a base holds for derived classes unless they set
    // their own.
    for (const Type* owner = &type; owner; owner = owner->Base()) {
      auto found = Limits().find({owner, field});
      if (found != Limits().end()) return &found->second;
    }
    return nullptr;
  }

  static const ClassInfo& Get(const Type& type) {
    static auto* infos = new std::unordered_map<const Type*, ClassInfo>;
    auto found = infos->find(&type);
    // An unordered_map does not move its elements when it grows, so references given out earlier
    // stay valid.
    return found != infos->end() ? found->second : infos->emplace(&type, ClassInfo(type)).first->second;
  }
};

template <class Number>
void* Store(void* place, Number number) {
  *static_cast<Number*>(place) = number;
  // Not null, so that Merge, which returns this as a bool, says that a value is set.
  return place;
}

// --- keys of maps ---

union NumberKey {
  int32_t whole;
  int64_t large;
};

// The key's storage; throws when the text is no number though it should be. None for a key of another kind.
const void* ReadMapKey(const ValueType& type, const String& text, NumberKey& number) {
  if (type.kind == Kind::String) return &text;
  auto read = [&](auto& out) -> const void* {
    auto result = std::from_chars(text.c_str(), text.c_str() + text.size(), out);
    // The whole text must be a number in range: "12" is read, "12a" throws.
    if (result.ec != std::errc() || result.ptr != text.c_str() + text.size()) {
      throw BonException(Concat("\"", text, "\" is no key of a map of numbers"));
    }
    return &out;
  };
  if (type.kind == Kind::Int64) return read(number.large);
  if (type.kind == Kind::Int32 || type.kind == Kind::Enum) return read(number.whole);
  return nullptr;
}

String MapKeyText(const ValueType& type, const void* key) {
  if (type.kind == Kind::String) return *static_cast<const String*>(key);
  return Concat(type.kind == Kind::Int64 ? *static_cast<const int64_t*>(key)
                                         : *static_cast<const int32_t*>(key));
}

// --- targets ---

// The class that a document is for: the declared one, or the one that its tag names.
const Type* ClassOf(const BonDocument& v, const Type& declared) {
  const BonValue* tag = v.Find("_t_");
  if (!tag) return &declared;
  String name = tag->AsString();
  const Type* type = Type::Find(name);
  if (!type) LogWarning("no class is called ", name);
  if (type && !type->IsA(declared)) throw BonException(Concat(name, " is no ", declared.FullName()));
  // None for an unknown class; MergeObject then clears the place instead of failing the whole
  // document.
  return type;
}

// The cached record of the document's key. A document without the id names nobody.
Ref<Base_GameData> FindIdentity(const ClassInfo& info, const BonDocument& v) {
  for (auto& name : info.keyFields) {
    if (!v.Contains(name)) return nullptr;
  }
  return As<Base_GameData>(MainData::cache.Get(BonUtil::ReadKey(*info.type, v)).Get());
}

// A record that is held somewhere but turns out to be about somebody else must not be overwritten.
bool IsSomebodyElse(const ClassInfo& info, const Object& held, const BonDocument& v) {
  for (auto& name : info.keyFields) {
    const Field* field = info.type->FindField(name);
    const BonValue* id = v.Find(name);
    if (!field || !id || field->type->kind != Kind::Int32) continue;
    int now = *static_cast<const int*>(field->At(held));
    // 0 counts as not yet filled. A held uId of 7 against 9 in the document is somebody else; 0
    // against 9 is not.
    if (now != 0 && now != id->AsInt()) return true;
  }
  return false;
}

// Goes by the document, not by the class: fields it leaves out keep their values, and names the
// class lacks are passed over. With fields a, b, c and a document of a and c, a matches at once,
// while c is looked up by name because b was expected.
void FillFields(const ClassInfo& info, const BonDocument& v, Object& target, IBonMonitor* monitor,
                const JsonFields* only) {
  const auto& fields = info.type->Fields();
  size_t next = 0;  // documents mostly name the fields in their order
  for (int i = 0; i < v.Count(); ++i) {
    BonElement element = v.At(i);
    if (next >= fields.size() || !(element.name == fields[next].name)) {
      auto found = info.byName.find(element.name.view());
      if (found == info.byName.end()) continue;
      next = found->second;
    }
    if (only && !only->Has(element.name)) continue;
    const Field& field = fields[next];
    const JsonFields* subFields = info.subFields[next++];
    BonUtil::Merge(element.value, *field.type, field.At(target), monitor, subFields);
  }
}

// The cache comes last because Key() is built from the fields just filled. Records further in are
// finished and cached before the one that holds them.
void Fill(const ClassInfo& info, const BonDocument& v, Object& target, IBonMonitor* monitor,
          const JsonFields* only) {
  if (info.mapsItself)
    dynamic_cast<IBon&>(target).FromBon(v);
  else
    FillFields(info, v, target, monitor, only);
  if (!info.isIdentity) return;
  for (auto& name : info.keyFields) {
    const Field* field = info.type->FindField(name);
    // An id left at 0 that the document does not name is unknown; caching such records would put
    // different ones under one key. A 0 that the document states is accepted.
    if (field && field->type->kind == Kind::Int32 && *static_cast<int*>(field->At(target)) == 0 &&
        !v.Contains(name)) {
      return LogWarning("a ", info.type->Name(), " without ", name, " stays out of the cache");
    }
  }
  auto& record = static_cast<Base_Data&>(target);
  MainData::cache.Set(record.Key(), &record);
}

// These three return whether a value is set now. `place` is left alone from the moment at which anything is
// merged: when it lies in a map that grows meanwhile, it is gone.

bool Clear(const ValueType& type, void* place) {
  type.set(place, nullptr);
  return false;
}

// Chooses the target in three steps: the object already held, unless it is an identity record with
// another id; else, for identity records, the cached one of that key; else a new one. A null
// document or an unknown class clears the place.
bool MergeObject(const BonValue& value, const Type& declared, const ValueType& type, void* place,
                 IBonMonitor* monitor, const JsonFields* only) {
  BonDocument v = value.AsBonDocument();
  const Type* wanted = v.IsNone() ? nullptr : ClassOf(v, declared);
  if (!wanted) return Clear(type, place);
  const ClassInfo* info = &ClassInfo::Get(*wanted);
  IBonMonitor* told = info->isMonitored ? monitor : nullptr;
  Ref<Object> target = type.get(place);
  if (target && info->isIdentity && IsSomebodyElse(*info, *target, v)) target = nullptr;
  if (!target && info->isIdentity) target = FindIdentity(*info, v);
  if (target) {
    if (told) told->changedData().insert(target);
    // The held object may be of another class than the document asks for, and its own fields
    // decide.
    info = &ClassInfo::Get(target->GetType());
  } else {
    target = wanted->Create();
    if (told) told->newData().insert(target);
  }
  type.set(place, target.Get());
  // Passes `monitor`, not `told`: records inside an unmonitored object are reported all the same.
  Fill(*info, v, *target, monitor, only);
  return true;
}

// Replaces the contents rather than merging item by item, but keeps the list object, so others who
// hold it see the new items. Identity records still come back as the same objects through the
// cache.
bool MergeList(const BonValue& value, const ValueType& type, void* place, IBonMonitor* monitor,
               const JsonFields* only) {
  BonArray items = value.AsBonArray();
  if (items.IsNone()) return Clear(type, place);
  if (!type.get(place)) type.set(place, type.create());
  Ref<Object> kept = type.get(place), aside = type.create();
  auto* list = static_cast<ListBase*>(kept.Get());
  list->Clear();
  // Each item is made aside first: one that fails leaves none in the list.
  void* item = static_cast<ListBase*>(aside.Get())->AppendNew();
  for (int i = 0; i < items.Count(); ++i) {
    // Without the reset, the next object could be merged into the one before, and both places
    // would hold the same object.
    type.element->reset(item);
    BonUtil::Merge(items.At(i), *type.element, item, monitor, only);
    type.element->copy(list->AppendNew(), item);
  }
  return true;
}

// Merges by key: entries that the document doesn't name stay, and a null object, list or map takes
// its entry away. {1: a, 2: b} merged with {"2": null, "3": c} becomes {1: a, 3: c}.
bool MergeMap(const BonValue& value, const ValueType& type, void* place, IBonMonitor* monitor,
              const JsonFields* only) {
  BonDocument entries = value.AsBonDocument();
  if (entries.IsNone()) return Clear(type, place);
  if (!type.get(place)) type.set(place, type.create());
  Ref<Object> kept = type.get(place);
  auto* map = static_cast<MapBase*>(kept.Get());
  for (int i = 0; i < entries.Count(); ++i) {
    BonElement entry = entries.At(i);
    NumberKey number;
    const void* key = ReadMapKey(*type.key, entry.name, number);
    if (!key) continue;
    int before = map->Count();
    void* held = map->EnsureValue(key);
    bool isNew = map->Count() > before;
    try {
      if (!BonUtil::Merge(entry.value, *type.element, held, monitor, only)) map->RemoveKey(key);
    } catch (...) {
      // A new entry that failed half-way goes again; one that was there before stays, with what
      // has been merged so far.
      if (isNew) map->RemoveKey(key);
      throw;
    }
  }
  return true;
}

}  // namespace

// False when the field has a limit already, which then stays. The name is kept as a view, so its
// text must live as long as the program, as a literal does.
bool BonUtil::LimitField(const Type& type, const char* field, JsonFields to) {
  return Limits().emplace(std::pair(&type, std::string_view(field)), std::move(to)).second;
}

// Writes `v` to `place`, whose storage must be of the kind in `type`, and returns whether a value
// is set. MergeMap relies on the result to remove entries.
bool BonUtil::Merge(const BonValue& v, const ValueType& type, void* place, IBonMonitor* monitor,
                    const JsonFields* fields) {
  switch (type.kind) {
    case Kind::Bool:
      return Store(place, v.AsBoolean());
    case Kind::Int8:
    case Kind::UInt8:
      // The low bits are kept, which serves signed and unsigned alike: -1 is stored as 0xFF and
      // reads as -1 or 255; 300 becomes 44.
      return Store(place, uint8_t(v.AsInt()));
    case Kind::Int16:
    case Kind::UInt16:
      return Store(place, uint16_t(v.AsInt()));
    case Kind::Int32:
    case Kind::UInt32:
      return Store(place, v.AsInt());
    case Kind::Enum:
      return type.size == 1 ? Store(place, uint8_t(v.AsInt())) : Store(place, v.AsInt());
    case Kind::Int64:
    case Kind::UInt64:
      return Store(place, v.AsLong());
    case Kind::Float:
      return Store(place, v.AsFloat());
    case Kind::Double:
      return Store(place, v.AsDouble());
    case Kind::String:
      return !static_cast<String*>(Store(place, v.AsString()))->IsNone();
    case Kind::Bytes:
      Store(place, v.AsBinary());
      return v.IsBinary() || v.IsString();
    case Kind::List:
      return MergeList(v, type, place, monitor, fields);
    case Kind::Map:
      return MergeMap(v, type, place, monitor, fields);
    case Kind::Ref:
      if (!*type.target) throw Fault("a field's class is not registered");
      return MergeObject(v, **type.target, type, place, monitor, fields);
    default:
      throw Fault("a field of this kind has no document form");
  }
}

void BonUtil::Merge(const BonValue& v, Object& target, IBonMonitor* monitor, const JsonFields* fields) {
  BonDocument document = v.AsBonDocument();
  // Here a null leaves the target untouched, whereas an object in a field would be cleared.
  if (document.IsNone()) return;
  const ClassInfo& info = ClassInfo::Get(target.GetType());
  // A reply that noted itself would never be freed, nor the records in it.
  bool isMonitor = monitor && dynamic_cast<IBonMonitor*>(&target) == monitor;
  if (monitor && info.isMonitored && !isMonitor) monitor->changedData().insert(&target);
  Ref<Object> kept = &target;
  Fill(info, document, target, monitor, fields);
}

BonValue BonUtil::ToBon(const ValueType& type, const void* value, bool ignoreDefaultValue,
                        const JsonFields* fields) {
  auto as = [value]<class T>(T) { return *static_cast<const T*>(value); };
  switch (type.kind) {
    case Kind::Bool:
      return as(bool());
    case Kind::Int8:
      // Here the sign matters, as the number widens: 0xFF becomes -1 as Int8 and 255 as UInt8.
      return int32_t(as(int8_t()));
    case Kind::UInt8:
      return int32_t(as(uint8_t()));
    case Kind::Int16:
      return int32_t(as(int16_t()));
    case Kind::UInt16:
      return int32_t(as(uint16_t()));
    case Kind::Int32:
    case Kind::UInt32:
      return as(int32_t());
    case Kind::Enum:
      return type.size == 1 ? int32_t(as(uint8_t())) : as(int32_t());
    case Kind::Int64:
    case Kind::UInt64:
      return as(int64_t());
    case Kind::Float:
      return as(float());
    case Kind::Double:
      return as(double());
    case Kind::String:
      return BonValue(*static_cast<const String*>(value));
    case Kind::Bytes: {
      const auto& bytes = *static_cast<const Bytes*>(value);
      return bytes.empty() && ignoreDefaultValue ? BonValue(nullptr) : BonValue(bytes);
    }
    case Kind::Ref: {
      Object* object = type.get(value);
      return object ? ObjectToBon(*object, nullptr, ignoreDefaultValue, fields) : BonValue(nullptr);
    }
    case Kind::List: {
      auto* list = static_cast<ListBase*>(type.get(value));
      if (!list) return nullptr;
      BonArray array;
      for (int i = 0; i < list->Count(); ++i) array.Add(ToBonItem(*type.element, list->ItemAt(i), fields));
      return array;
    }
    case Kind::Map: {
      auto* map = static_cast<MapBase*>(type.get(value));
      if (!map) return nullptr;
      BonDocument document;
      for (int i = 0; i < map->Count(); ++i) {
        document.Set(MapKeyText(*type.key, map->KeyAt(i)), ToBonItem(*type.element, map->ValueAt(i), fields));
      }
      return document;
    }
    default:
      throw Fault("a field of this kind has no document form");
  }
}

// Items say their class when it is not the declared one; plain fields never do.
BonValue BonUtil::ToBonItem(const ValueType& type, const void* value, const JsonFields* fields) {
  // ignoreDefaultValue ends here: objects in lists and maps are written with their zeros and
  // nulls.
  Object* object = type.kind == Kind::Ref ? type.get(value) : nullptr;
  return object ? ObjectToBon(*object, *type.target, false, fields) : ToBon(type, value, false, fields);
}

BonDocument BonUtil::ToBon(const Object& object, const Type* declareType, bool ignoreDefaultValue,
                           const JsonFields* fields) {
  return ObjectToBon(object, declareType, ignoreDefaultValue, fields).AsBonDocument();
}

// `only` limits the fields of this object, while the limits for the values in them come from
// info.subFields. An IBon writes itself, without limits or tag.
BonValue BonUtil::ObjectToBon(const Object& object, const Type* declareType, bool ignoreDefaultValue,
                              const JsonFields* only) {
  const Type& type = object.GetType();
  const ClassInfo& info = ClassInfo::Get(type);
  if (info.mapsItself) return dynamic_cast<const IBon&>(object).ToBon();
  BonDocument document;
  if (declareType && declareType != &type) document.Set("_t_", type.FullName());
  const auto& fields = type.Fields();
  for (size_t i = 0; i < fields.size(); ++i) {
    const Field& field = fields[i];
    if (only && !only->Has(field.name)) continue;
    BonValue value = ToBon(*field.type, field.At(object), ignoreDefaultValue, info.subFields[i]);
    // Of the numbers, only an Int32 of 0 counts as default; false, 0.0 and an Int64 of 0 are still
    // written.
    bool isDefault = value.IsNull() || (field.type->kind == Kind::Int32 && value.AsInt() == 0);
    if (!ignoreDefaultValue || !isDefault) document.Set(field.name, std::move(value));
  }
  return document;
}

// Must spell the same text as Key() of the finished record, or FindIdentity would miss it: uId 7
// and myGemId 3 of TD_Gem give "TD_Gem.7.3".
String BonUtil::ReadKey(const Type& type, const BonValue& jv) {
  if (!jv.IsBonDocument()) return nullptr;
  std::string key = Concat(type.Name(), ".");
  const char* dot = "";
  for (auto& name : ClassInfo::Get(type).keyFields) {
    key += Concat(dot, jv[std::string_view(name)].AsString());
    dot = ".";
  }
  return key;
}

String ReadRecordKey(const Type& type, const BonValue& jv) {
  return BonUtil::ReadKey(type, jv);
}

BonDocument Base_Data::ToBon() const {
  return BonUtil::ToBon(*this);
}

void Base_Data::FromBon(const BonValue& jv) {
  // The cast gives null for a record that is no monitor, and then nothing is reported.
  BonUtil::Merge(jv, *this, dynamic_cast<IBonMonitor*>(this));
}

}  // namespace game
