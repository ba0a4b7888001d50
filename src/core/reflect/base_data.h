// The bases of all records: what travels between client and servers, and what is kept of it.
//
// A record's public FIELDs are its wire form. RECORD_KEY gives the class its key, the text that tells one
// record from another of its class: the class's name and a dot, then the named fields joined by dots.
//
//   class TD_Gem : public Base_TickData {
//     TYPE(TD_Gem, Base_TickData)
//     RECORD_KEY(uId, myGemId)
//     FIELD(uId, int);
//     ...
#pragma once

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class BonDocument;
class BonValue;

class Base_Data : public Object {
  TYPE(Base_Data, Object)
  virtual String Key() const { return ""; }
  virtual const char* KeyFields() const { return ""; }  // their names, for reading a key from a document

  BonDocument ToBon() const;
  // Merges the document into this record; a record that is an IBonMonitor is told of all that it touches.
  void FromBon(const BonValue& jv);
};

// Identity records: one object for each key from log-in to log-out, updated in place wherever it is met.
class Base_GameData : public Base_Data {
  TYPE(Base_GameData, Base_Data)
};

// Parts of the player's state, found by place, not by key.
class Base_TickData : public Base_Data {
  TYPE(Base_TickData, Base_Data)
};

// Rows of the design tables.
class Base_SeedData : public Base_Data {
  TYPE(Base_SeedData, Base_Data)
};

// The class's name, a dot, and the ids joined by dots.
template <class... Ids>
String JoinKey(std::string_view name, const Ids&... ids) {
  std::string key = Concat(name, ".");
  [[maybe_unused]] const char* dot = "";
  ((key += Concat(dot, ids), dot = "."), ...);
  return key;
}

// The key that the record of a document would have; none for another kind of value.
String ReadRecordKey(const Type& type, const BonValue& jv);

#define RECORD_KEY(...)                                          \
  String Key() const override {                                  \
    return JoinKey(GetType().Name() __VA_OPT__(, ) __VA_ARGS__); \
  }                                                              \
  const char* KeyFields() const override {                       \
    return #__VA_ARGS__;                                         \
  }                                                              \
  static String ReadKeyFromBon(const BonValue& jv) {             \
    return ReadRecordKey(TypeOf<Self>(), jv);                    \
  }

}  // namespace game
