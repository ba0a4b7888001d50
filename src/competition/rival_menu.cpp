/*
 * Copies a rival's few fields into a new GD_Role, since the menu takes one; the player's own role
 * must be loaded.
 */
#include "competition/rival_menu.h"

#include "core/main_data.h"
#include "data/player/role.h"

namespace game {

void ShowRivalMenu(const Rival& rival, Node* beside) {
  if (rival.uId == MainData::role->uId) return;
  auto user = New<GD_Role>();
  user->uId = rival.uId;
  user->serverId = rival.serverId;
  user->uName = rival.name;
  user->uAvatar = rival.avatar;
  user->level = rival.level;
  GD_Role::Pop玩家菜单(user, beside);
}

}  // namespace game
