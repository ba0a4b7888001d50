// The security code that guards what cannot be undone: whether the role has one, whether this device
// remembers it, and whether it was entered since the login.
//
// The code itself is never stored: the device only remembers that it need not ask.
#pragma once

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class DataManager_RoleProtection : public Object {
 public:
  static constexpr int 安全码最小位数 = 6, 安全码最大位数 = 18, 手机号码位数 = 11;
  bool has安全码 = false;
  bool 记住安全码 = false;
  bool 本次登录已经输入成功 = false;
  String 安全码 = "";
  int _手机号码最小位数 = 11, _手机号码位数 = 11;

  DataManager_RoleProtection() { Load(); }
  void Load();
  void Accept(const String& code, bool remember);  // it was set, or entered correctly
};

// What this device remembers, for each role.
class UserRoleSCode : public Object {
 public:
  static constexpr const char* saveName = "UserRoleSCode.sav";
  Map<int, String> userRoleCol;  // Base64 of ",1" (remembered) or ",0"

  UserRoleSCode() { Load(); }
  void Load();
  void Save();
  String GetSCodeInfo() const;  // of the player; none when nothing is known
  void SetSCodeInfo(const String& code, bool remember);
};

}  // namespace game
