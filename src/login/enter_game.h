// From an account with a chosen server to a loaded player: the requests that every login sends, one after the
// other. Each panel differs in a few of their values.
#pragma once

#include <functional>

#include "core/bon/bon.h"
#include "login/accounts/account.h"

namespace game {

class GameCmdContext;
class SD_Server;

struct EnterGame {
  int clientver;
  String lang;
  bool readsSecurityCode = true;
  bool setsLoginDay = true;
  std::function<void(bool sucess)> done;  // once; a player's record, its token and the tables are in MainData

  Ref<AccountSaveData> account;

  // False when the configuration has no world for the server.
  bool Start(const SD_Server& server);

  // The account's roles and the configuration.
  static void GetRoles(const AccountSaveData& account, std::function<void(GameCmdContext&)> callback);

 private:
  void OnSync(GameCmdContext& ctx);
  void OnBase(GameCmdContext& ctx);
  void OnIndex(GameCmdContext& ctx);
  void OnTables(GameCmdContext& ctx);
};

}  // namespace game
