// Records of the account centres and of the world server's map.
#pragma once

#include "net/request.h"

namespace game {

class GD_Account : public Base_GameData {
  TYPE(GD_Account, Base_GameData)
  RECORD_KEY(id)
  FIELD(id, int);
  FIELD(username, String);
  FIELD(cellphone, String);
  FIELD(email, String);
  FIELD(auth, String);
};

class UL_Account_login : public Base_Upload {
  TYPE(UL_Account_login, Base_Upload)
  FIELD(username, String);
  FIELD(password, String);
  UL_Account_login() = default;
  UL_Account_login(String name, String word) : username(std::move(name)), password(std::move(word)) {}
};

class UL_Account_register : public Base_Upload {
  TYPE(UL_Account_register, Base_Upload)
  FIELD(username, String);
  FIELD(password, String);
  UL_Account_register() = default;
  UL_Account_register(String name, String word) : username(std::move(name)), password(std::move(word)) {}
};

class TD_Account : public Base_TickData {
  TYPE(TD_Account, Base_TickData)
  RECORD_KEY()
  FIELD(bpaccount, String);
  FIELD(bpauth, String);
};

class TD_World : public Base_TickData {
  TYPE(TD_World, Base_TickData)
  RECORD_KEY()
  FIELD(wId, int);
  FIELD(name, String);
  FIELD(url, String);
  FIELD(status, int);
};

// The corners of a piece of the real world: "latitude,longitude" in units of 1/100000 degree.
class RE_MapArean : public Base_TickData {
  TYPE(RE_MapArean, Base_TickData)
  RECORD_KEY()
  FIELD(a, String);  // upper left
  FIELD(b, String);  // upper right
  FIELD(c, String);  // lower left
  FIELD(d, String);  // lower right
};

}  // namespace game
