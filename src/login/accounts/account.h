// An account that the player signed in with, and the list of them that this device remembers.
//
// Passwords and tokens lie in the credential store only, never in the list's file.
#pragma once

#include <functional>

#include "core/reflect/base_data.h"

namespace game {

class AccountSaveData : public Base_Data {
  TYPE(AccountSaveData, Base_Data)
  enum class Platform { Unkown, Guest, JQ, Kestrin };  // JQ: the partner's, Kestrin: the maker's

  FIELD(platform, String);  // a name of Platform, or the channel's number
  FIELD(showName, String);
  FIELD(username, String);
  FIELD(password, String);
  FIELD(id, String);    // at its platform
  FIELD(auth, String);  // what the platform gave at the last login
  FIELD(lastLogin, int);
  FIELD(bind, bool);  // the maker's panel is to link the guest to the new account
  // Opens the panel on the registration form. A C++ name can't be just "register".
  template <class Table>
  static void DescribeMember(engine::Line<__LINE__>, Table& table) {
    table.AddField("register", &Self::opensRegister);
  }
  bool opensRegister = false;

  static inline Ref<AccountSaveData> guest;  // this device's

  // Called once: signed in, or not.
  using LoginDone = std::function<void(Ref<AccountSaveData> data, bool sucess)>;
  void Login(LoginDone done);  // opens the panel of its platform

  bool IsGuest() const { return platform == "Guest"; }
};

using AccountList = List<Ref<AccountSaveData>>;

AccountList ReadAccounts();                // with their secrets; empty when there is no list
void WriteAccounts(AccountList accounts);  // puts the newest login first
void RemoveGuests(AccountList accounts);
void ForgetSecrets(const AccountSaveData& account);  // when it leaves the device

}  // namespace game
