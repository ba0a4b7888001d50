// The client's local files: any record, list, map or text under a name, for the whole device or for one
// account, in the folder that stays or in the one that may be emptied.
//
//   SaveData::SaveObjPersistent(uId, "GameSave", *save);
//   Ref<GameSave> save = SaveData::LoadObjPersistent<Ref<GameSave>>(uId, "GameSave");   // none when missing
#pragma once

#include "core/save/binary_serialize.h"

namespace game {

class BonDocument;

struct SaveData {
  static const String& savepath();   // may be emptied at any time
  static const String& savepath2();  // stays
  static String seedpath();

  static void Init();

  // False when it could not be written; the older file then stays, and the player is told, once a run.
  template <class T>
  static bool SaveObj(const String& name, const T& obj) {
    return _SaveObj(Path(savepath(), name), BinarySerialize::Serialize(obj));
  }
  template <class T>
  static bool SaveObj(int uId, const String& name, const T& obj) {
    return _SaveObj(Path(savepath(), uId, name), BinarySerialize::Serialize(obj));
  }
  template <class T>
  static bool SaveObjPersistent(const String& name, const T& obj) {
    return _SaveObj(Path(savepath2(), name), BinarySerialize::Serialize(obj));
  }
  template <class T>
  static bool SaveObjPersistent(int uId, const String& name, const T& obj) {
    return _SaveObj(Path(savepath2(), uId, name), BinarySerialize::Serialize(obj));
  }

  // None when the file is missing, damaged or holds something else.
  template <class T>
  static T LoadObj(const String& name) {
    return _LoadObj<T>(Path(savepath(), name));
  }
  template <class T>
  static T LoadObj(int uId, const String& name) {
    return _LoadObj<T>(Path(savepath(), uId, name));
  }
  template <class T>
  static T LoadObjPersistent(const String& name) {
    return _LoadObj<T>(Path(savepath2(), name));
  }
  template <class T>
  static T LoadObjPersistent(int uId, const String& name) {
    return _LoadObj<T>(Path(savepath2(), uId, name));
  }

  static void DeleteObj(const String& name) { Delete(Path(savepath(), name)); }
  static void DeleteObj(int uId, const String& name) { Delete(Path(savepath(), uId, name)); }
  static void DeleteObjPersistent(const String& name) { Delete(Path(savepath2(), name)); }
  static void DeleteObjPersistent(int uId, const String& name) { Delete(Path(savepath2(), uId, name)); }

  // The design tables of the last login. LoadSeed puts them into MainData and gives their version, or -1.
  // Defined in data/.
  static bool HoldsTables(const BonDocument& seed);  // those without which there is no island
  static void SaveSeed(BonDocument seed, int ver);
  static int LoadSeed();

  static void TellUnsaved();                 // defined in ui/
  static inline bool isUnsavedTold = false;  // and the player has read it

 private:
  static String Path(const String& folder, const String& name);  // throws for a name that leads elsewhere
  static String Path(const String& folder, int uId, const String& name);
  static bool _SaveObj(const String& path, const Bytes& bytes);
  static bool Write(const String& path, const Bytes& bytes);
  static bool Read(const String& path, Bytes& bytes);
  static void Delete(const String& path);
  template <class T>
  static T _LoadObj(const String& path) {
    T value{};
    Bytes bytes;
    if (Read(path, bytes)) BinarySerialize::Deserialize(bytes, value);
    return value;
  }
};

}  // namespace game
