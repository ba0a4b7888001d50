// What travels between the game and the channel's service, as JSON with a key for each field.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class U8LoginResult : public Base_Data {
  TYPE(U8LoginResult, Base_Data)
  FIELD(isSuc, bool);
  FIELD(isSwitchAccount, bool);
  FIELD(userID, String);  // the account's id for the game
  FIELD(sdkUserID, String);
  FIELD(username, String);
  FIELD(sdkUsername, String);
  FIELD(token, String);
};

class U8ExtraGameData : public Base_Data {
  TYPE(U8ExtraGameData, Base_Data)
  static constexpr int TYPE_SELECT_SERVER = 1, TYPE_CREATE_ROLE = 2, TYPE_ENTER_GAME = 3, TYPE_LEVEL_UP = 4,
                       TYPE_EXIT_GAME = 5;
  FIELD(dataType, int);
  FIELD(roleID, String);
  FIELD(roleName, String);
  FIELD(roleLevel, String);
  FIELD(serverID, int);
  FIELD(serverName, String);
  FIELD(moneyNum, int);
  FIELD(roleCreateTime, String);
  FIELD(roleLevelUpTime, String);
};

// An order that the game server issued.
class U8PayParams : public Base_Data {
  TYPE(U8PayParams, Base_Data)
  FIELD(productId, String);
  FIELD(productName, String);
  FIELD(productDesc, String);
  FIELD(price, float);
  FIELD(buyNum, int);
  FIELD(coinNum, int);
  FIELD(serverId, String);
  FIELD(serverName, String);
  FIELD(roleId, String);
  FIELD(roleName, String);
  FIELD(roleLevel, int);
  FIELD(vip, String);
  FIELD(orderID, String);
  FIELD(extension, String);
};

}  // namespace game
