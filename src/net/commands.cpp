/*
 * Each Exec passes itself on by its own type, so that overloading picks the GameExecute function
 * made for it.
 */
#include "net/commands.h"

#include "core/main_data.h"

namespace game {

REGISTER(CMD_ShowMsg, "kestrin.palu.data.cmd.CMD_ShowMsg")
REGISTER(CMD_SyncTime, "kestrin.palu.data.cmd.CMD_SyncTime")

void CMD_ShowMsg::Exec(GameCmdContext& ctx) {
  GameExecute::Exec(ctx, *this);
}

void CMD_SyncTime::Exec(GameCmdContext& ctx) {
  GameExecute::Exec(ctx, *this);
}

void GameExecute::Exec(GameCmdContext& ctx, CMD_SyncTime& cmd) {
  constexpr double kQuick = 2;  // seconds
  double now = TimeUtil::UnixTimestampNow();
  // Server time 1005 at local time 1000 gives fixTime 5; a reply two seconds old or more leaves it
  // alone.
  if (now - ctx.sendTime < kQuick) MainData::fixTime = cmd.time - now;
}

}  // namespace game
