/*
 * Remembers for each role whether the device may skip the question for the security code.
 * DataManager_RoleProtection holds the state of the running session and reads its flag through
 * UserRoleSCode, which saves a map from uId to a Base64 entry. MainData creates both on first use,
 * and their constructors load them.
 */
#include "login/security/role_protection.h"

#include "core/codec/base64.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "core/text/split.h"
#include "data/player/role.h"

namespace game {

Ref<DataManager_RoleProtection> MainData::dataManager_RoleProtection() {
  if (!_dataManager_RoleProtection) _dataManager_RoleProtection = New<DataManager_RoleProtection>();
  return _dataManager_RoleProtection;
}

Ref<UserRoleSCode> MainData::userRoleSCode() {
  if (!_userRoleSCode) _userRoleSCode = New<UserRoleSCode>();
  return _userRoleSCode;
}

void DataManager_RoleProtection::Load() {
  安全码 = "";
  String info = MainData::userRoleSCode()->GetSCodeInfo();
  auto parts = Split(info, ',');
  // The text ",1" splits into an empty part and "1", which turns the flag on. With no second part,
  // as when nothing is known of the role, the flag keeps its former value.
  if (parts.size() > 1) 记住安全码 = ParseInt(parts[1]) == 1;
}

void DataManager_RoleProtection::Accept(const String& code, bool remember) {
  记住安全码 = remember;
  // Also puts the code into 安全码 in memory; the saved entry is built from the flag alone.
  MainData::userRoleSCode()->SetSCodeInfo(code, remember);
  has安全码 = 本次登录已经输入成功 = true;
}

static String Entry(bool remember) {
  return QVBase64::encode(remember ? ",1" : ",0");
}

static String Decoded(const String& entry) {
  Bytes bytes;
  // Text that is not valid Base64 counts as empty, so a damaged entry reads as nothing known.
  return FromBase64(entry, bytes) ? String(AsText(bytes)) : String("");
}

void UserRoleSCode::Load() {
  using Entries = Map<int, String>;
  userRoleCol = SaveData::LoadObjPersistent<Entries>(saveName);
  if (userRoleCol.IsNone()) userRoleCol = SaveData::LoadObj<Entries>(saveName);
  bool changed = userRoleCol.IsNone();
  userRoleCol.Ensure();
  // Older clients kept the code here.
  for (auto [uId, entry] : userRoleCol) {
    String info = Decoded(entry);
    // An entry in the present form starts with a comma and is left alone, as is one that decodes
    // to nothing. An older "abc123,1" goes on and is rewritten as ",1", which drops the code and
    // keeps the choice.
    if (info.IsEmpty() || info.view()[0] == ',') continue;
    auto parts = Split(info, ',');
    entry = Entry(parts.size() > 1 && ParseInt(parts[1]) == 1);
    changed = true;
  }
  if (changed) Save();
}

void UserRoleSCode::Save() {
  if (!userRoleCol.IsNone()) SaveData::SaveObjPersistent(saveName, userRoleCol);
}

String UserRoleSCode::GetSCodeInfo() const {
  // Without a current role there is no key to look up, and the result is none, as for a role with
  // no entry.
  String entry = MainData::role ? userRoleCol.Get(MainData::role->uId) : String();
  return entry.IsNone() ? String() : Decoded(entry);
}

void UserRoleSCode::SetSCodeInfo(const String& code, bool remember) {
  MainData::dataManager_RoleProtection()->安全码 = code;
  userRoleCol.Set(MainData::role->uId, Entry(remember));
  Save();
}

}  // namespace game
