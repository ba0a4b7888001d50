/*
 * Loads and stores one player's settings under the uId of MainData::role, so the role must be set
 * first. gameSave makes and loads the object when there is none yet. The two sound switches go
 * another way: they live in the device's preferences under keys without a uId, which is why IsKept
 * leaves them out of the copy.
 */
#include "core/save/game_save.h"

#include "core/main_data.h"
#include "core/save/save_data.h"
#include "data/player/role.h"
#include "platform/preferences.h"

namespace game {
namespace {

constexpr const char* kSoundKey = "GameSave_LoadGlobalData_音效";
constexpr const char* kMusicKey = "GameSave_LoadGlobalData_开启背景音乐";

}  // namespace

REGISTER(GameSave, "GameSave")

Ref<GameSave> MainData::gameSave() {
  if (!_gameSave) {
    _gameSave = New<GameSave>();
    _gameSave->Load();
  }
  return _gameSave;
}

// Battles choose their scene again in each session.
bool GameSave::IsKept(std::string_view field) {
  return !field.ends_with("场景") && field != "lastPsd" && field != "开启音效" && field != "开启背景音乐";
}

void GameSave::Load() {
  int uId = MainData::role->uId;
  auto saved = SaveData::LoadObjPersistent<Ref<GameSave>>(uId, fileName);
  // The second place to look, under a key that holds the uId.
  if (!saved) saved = SaveData::LoadObj<Ref<GameSave>>(Concat("GameSave_", uId));
  if (!saved) return;
  for (const Field& field : GetType().Fields()) {
    // Copies into this object, so a field that IsKept refuses retains its present value.
    if (IsKept(field.name)) field.type->copy(field.At(*this), field.At(*saved));
  }
  LoadGlobalData();
}

void GameSave::Save() {
  lastPsd = "";
  SaveData::SaveObjPersistent(MainData::role->uId, fileName, Ref<GameSave>(this));
  SaveGlobalData();
}

void GameSave::Clear() {
  SaveData::DeleteObjPersistent(MainData::role->uId, fileName);
  Load();
}

void GameSave::LoadGlobalData() {
  auto& preferences = platform::Preferences::Instance();
  开启音效 = preferences.GetInt(kSoundKey) == TRUE;
  开启背景音乐 = preferences.GetInt(kMusicKey) == TRUE;
}

void GameSave::SaveGlobalData() {
  auto& preferences = platform::Preferences::Instance();
  preferences.SetInt(kSoundKey, 开启音效 ? TRUE : FALSE);
  preferences.SetInt(kMusicKey, 开启背景音乐 ? TRUE : FALSE);
  preferences.Save();
}

bool GameSave::IsDeviceSoundOn() {
  // Counts as on until a value has been stored.
  return platform::Preferences::Instance().GetInt(kSoundKey, TRUE) == TRUE;
}
bool GameSave::IsDeviceMusicOn() {
  return platform::Preferences::Instance().GetInt(kMusicKey, TRUE) == TRUE;
}

bool GameSave::小岛特效() const {
  return MainData::is高清 ? renderBackground : renderBackground_1x;
}

// Changes the flag that 小岛特效 reads under the present is高清 and saves at once; the other flag stays.
void GameSave::Set小岛特效(bool value) {
  (MainData::is高清 ? renderBackground : renderBackground_1x) = value;
  MainData::gameSave()->Save();
}

}  // namespace game
