/*
 * Sends a request to the chosen server's client and lets the answer's code decide which callback
 * runs. Tell goes through Post as well, but without the modal setting and with a dummy callback.
 */
#include "net/ask.h"

#include "net/http_client.h"

namespace game {

static HttpClient& ClientOf(Server server) {
  switch (server) {
    case Server::World:
      return *GWHttp::Instance();
    case Server::Accounts:
      return *GUCHttp::Instance();
    default:
      return *GSHttp::Instance();
  }
}

// Code 3 passes ZeroAndUp and OneAndUp but not Success; code -1 passes only the default.
static bool Hears(On on, int code) {
  switch (on) {
    case On::Success:
      return code == 0;
    case On::ZeroAndUp:
      return code >= 0;
    case On::OneAndUp:
      return code >= 1;
    default:
      return true;
  }
}

void Post(const Ref<Base_Upload>& request, GameCmdContext::Callback then, const Asking& how) {
  auto answered = [then = std::move(then), on = how.on, otherwise = how.otherwise](GameCmdContext& ctx) {
    if (Hears(on, ctx.code))
      then(ctx);
    else if (otherwise)
      otherwise();
  };
  Ref<GameCmdContext> sent = ClientOf(how.to).Send(request, answered, how.modal);
  // Set on the context that Send returns, so these options count only for what happens after Send.
  sent->dontShowError = !how.showsErrors;
  sent->isPoll = how.isPoll;
  sent->uid = how.uId;
  if (!how.merges) sent->adjustRespose = false;
}

void Tell(const Ref<Base_Upload>& request, Asking how) {
  how.modal = false;
  Post(request, GameCmdContext::dummyCallback, how);
}

void HearAnswers(Handler<GameCmdContext&> hears) {
  // Listens to the game server's client alone, not to the world's or the accounts'.
  GSHttp::Instance()->OnResult.Add(std::move(hears));
}

}  // namespace game
