// What can be done about a player who stands in a ranking, a report or a bracket.
#pragma once

#include "core/game.h"
#include "engine/object/string.h"

namespace engine {
class Node;
}

namespace game {

struct Rival {
  int uId = 0, serverId = 0;
  String name, avatar;
  int level = 0;
};

// Does nothing for the player himself.
void ShowRivalMenu(const Rival& rival, Node* beside);

}  // namespace game
