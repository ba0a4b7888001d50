/*
 * Turns names into ".sav" paths below one of two folders, and moves bytes between those files and
 * the templates of the header, which serialise them. Writing encrypts and reading decrypts, so
 * both must go through here to understand each other. Failures to read or write come back as
 * false, but a name that leads out of its folder throws.
 */
#include "core/save/save_data.h"

#include <filesystem>

#include "core/codec/encrypt_decrypt.h"
#include "core/save/file_name.h"
#include "engine/log.h"
#include "platform/files.h"

namespace game {

const String& SaveData::savepath() {
  static const String path = platform::CacheFolder();
  return path;
}

const String& SaveData::savepath2() {
  static const String path = platform::PersistentFolder();
  return path;
}

String SaveData::seedpath() {
  return Concat(savepath2(), "/seeds.txt");
}

void SaveData::Init() {
  LogInfo(savepath());
}

String SaveData::Path(const String& folder, const String& name) {
  RequireInside(name);
  return Concat(folder, "/", name, ".sav");
}

// Account 7 and the name "GameSave" give "7/GameSave.sav" below the folder, apart from the files
// of the whole device.
String SaveData::Path(const String& folder, int uId, const String& name) {
  RequireInside(name);
  return Concat(folder, "/", uId, "/", name, ".sav");
}

bool SaveData::_SaveObj(const String& path, const Bytes& bytes) {
  if (!Write(path, bytes)) return false;
  LogInfo(path, " saved.");
  return true;
}

bool SaveData::Write(const String& path, const Bytes& bytes) {
  if (platform::WriteFile(path.str(), EncryptDecrypt::Encrypt(bytes))) return true;
  // Nothing here sets the flag: until it is set, each failed write calls TellUnsaved again.
  if (!isUnsavedTold) TellUnsaved();
  return false;
}

bool SaveData::Read(const String& path, Bytes& bytes) {
  auto file = platform::ReadFile(path.str());
  if (!file) return false;
  try {
    // Assigned only after decryption has succeeded, so a damaged file leaves the caller's bytes as
    // they were.
    bytes = EncryptDecrypt::Decrypt(std::move(*file));
    return true;
  } catch (const CodecError& error) {
    LogWarning(path, ": ", error.what());
    return false;
  }
}

void SaveData::Delete(const String& path) {
  std::error_code ignored;
  std::filesystem::remove(path.str(), ignored);
}

}  // namespace game
