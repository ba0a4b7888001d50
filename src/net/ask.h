// What a widget asks of the game server. `then` is called once the server has agreed, if the widget still
// lives:
//
//   Ask(this, New<UL_villagecp_guild_join>(gId), [this](GameCmdContext& ctx) { Refresh(); });
//
// The player waits meanwhile; what the server refuses is told by a box.
#pragma once

#include "engine/tree/component.h"
#include "net/http_client.h"
#include "net/request.h"

namespace game {

template <class Widget, class Request, class Then>
Ref<GameCmdContext> Ask(Widget* widget, const Ref<Request>& request, Then then) {
  auto answered = [self = Ptr<Widget>(widget), then](GameCmdContext& ctx) {
    if (ctx.code == 0 && self) then(ctx);
  };
  return GSHttp::Instance()->Send(request, answered, true);
}

}  // namespace game
