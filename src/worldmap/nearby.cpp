// Asks the world server who is near the player.
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/gps_manager.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/world.h"
#include "worldmap/map_screen.h"

namespace game {

// Sends latitude before longitude, in hundred-thousandths of a degree. The callback holds a Ref to
// the manager, which keeps it alive until the reply, and users is filled before done runs.
void GPSManager::Try刷新周围玩家(std::function<void()> done) {
  Ask(New<UL_user_friend_nearestNoMap>(
          Concat(SubScreen_Map::上行坐标lat(), ",", SubScreen_Map::上行坐标lng())),
      [self = Ref<GPSManager>(this), done](GameCmdContext& ctx) {
        self->users = BonUtil::ToObj<List<Ref<GD_Role>>>(ctx.response["nearestUser"]);
        self->users.Ensure();
        if (done) done();
      },
      {.to = Server::World});
}

}  // namespace game
