/*
 * A coroutine that remembers the role it began with and compares it before each message.
 */
#include "ui/boxes/in_turn.h"

#include "core/main_data.h"
#include "data/player/role.h"

namespace game {

Routine ShowInTurn(std::vector<std::function<void()>> messages) {
  Ref<GD_Role> reader = MainData::role;
  for (size_t i = 0; i < messages.size(); ++i) {
    if (i > 0) co_await Seconds(1);
    // Asked after the pause, during which the role may have changed.
    if (reader != MainData::role) co_return;
    messages[i]();
  }
}

}  // namespace game
