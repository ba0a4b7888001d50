/*
 * Puts one saved text into the player's record and sends it to the game server; the mode decides
 * whether the record changes before sending or only after a reply with code 0.
 */
#include "net/client_saves.h"

#include "core/main_data.h"
#include "net/http_client.h"
#include "net/requests/village_n_to_y.h"

namespace game {

void 客户端保存数据(GD_Role::MySaveType type, const String& data, int modeType,
                    std::function<void()> onComplete) {
  enum { kWait = 1, kAtOnce, kInBackground };
  if (modeType < kWait || modeType > kInBackground) return;
  auto keep = [type, data, onComplete] {
    MainData::role->mysave.Ensure().Set(int(type), data);
    if (onComplete) onComplete();
  };
  // Stays empty for kAtOnce, and HttpClient::Finish passes over an empty callback.
  GameCmdContext::Callback kept;
  if (modeType == kAtOnce)
    keep();
  else
    kept = [keep](GameCmdContext&) { keep(); };
  GSHttp::Instance()
      ->Send(New<UL_villagecp_user_save>(int(type), data), kept, modeType == kWait)
      ->DontCallbackOnError();
}

}  // namespace game
