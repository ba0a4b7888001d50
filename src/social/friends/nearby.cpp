// Asks the world server who is near the player.
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/gps_manager.h"
#include "data/player/role.h"
#include "net/http_client.h"
#include "net/requests/world.h"

namespace game {

// The position travels as one text, such as "1.5,2.5". The reply replaces users before done runs,
// so done can read the new list. The captured Ref keeps the manager alive until then. After an
// error the former list stays.
void GPSManager::Try刷新周围玩家(std::function<void()> done) {
  const GD_Role& player = *MainData::role;
  GWHttp::Instance()
      ->Send(
          New<UL_user_friend_nearestNoMap>(Concat(player.lat, ",", player.lng)),
          [self = Ref<GPSManager>(this), done](GameCmdContext& ctx) {
            self->users = BonUtil::ToObj<List<Ref<GD_Role>>>(ctx.response["nearestUser"]);
            self->users.Ensure();
            if (done) done();
          },
          true)
      ->DontCallbackOnError();
}

}  // namespace game
