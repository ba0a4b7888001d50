// How screens about other players send their requests.
#pragma once

#include "net/http_client.h"

namespace game {

// The usual callback: only after a success, and only while the screen is there.
//
//   Ask(request, OnSuccess(this, [](BlackListForm& form, GameCmdContext&) { … }));
template <class Screen, class Act>
GameCmdContext::Callback OnSuccess(Screen* screen, Act act) {
  return [screen = Ptr<Screen>(screen), act](GameCmdContext& ctx) {
    if (ctx.code == 0 && screen) act(*screen, ctx);
  };
}

// To the game server; the player waits.
inline Ref<GameCmdContext> Ask(Ref<Base_Upload> request, GameCmdContext::Callback callback) {
  return GSHttp::Instance()->Send(std::move(request), std::move(callback), true);
}

// The same about another player: what comes back is merged into that player's record.
inline Ref<GameCmdContext> AskAbout(int uId, Ref<Base_Upload> request, GameCmdContext::Callback callback) {
  return Ask(std::move(request), std::move(callback))->SetUId(uId);
}

}  // namespace game
