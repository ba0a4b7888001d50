// What finishing an exchange makes the client do.
#pragma once

#include "net/request.h"

namespace game {

class CMD_ShowMsg : public Base_Cmd {
  TYPE(CMD_ShowMsg, Base_Cmd)
  FIELD(msg, String);
  CMD_ShowMsg() = default;
  explicit CMD_ShowMsg(String text) : msg(std::move(text)) {}
  void Exec(GameCmdContext& ctx) override;
};

class CMD_SyncTime : public Base_Cmd {
  TYPE(CMD_SyncTime, Base_Cmd)
  FIELD(time, double);
  CMD_SyncTime() = default;
  explicit CMD_SyncTime(double now) : time(now) {}
  void Exec(GameCmdContext& ctx) override;
};

struct GameExecute {
  // Follows the server's clock, unless the reply took long to arrive.
  static void Exec(GameCmdContext& ctx, CMD_SyncTime& cmd);
  // A box; with a negative code it ends all traffic and leads to the login. Defined in ui/.
  static void Exec(GameCmdContext& ctx, CMD_ShowMsg& cmd);
  static void Exec(GameCmdContext&, Base_Cmd&) {}
};

}  // namespace game
