// What an attack on the ladder and a revenge have in common.
#pragma once

#include <functional>

#include "battle/fight_config.h"
#include "engine/tree/component.h"
#include "net/request.h"

namespace game {

// The player chooses a formation; with it `request` asks the server for the fight, which is then shown.
// `then` is called while the battle opens, if `asker` still lives.
void FightOnLadder(Component* asker, const Ref<Sprite>& background,
                   std::function<Ref<Base_Upload>(const String& formation)> request,
                   std::function<void(const FightConfig&)> then);

}  // namespace game
