// Before a fight the player chooses a formation:
//
//   ChooseFormation(GD_Role::SceneType::天梯场景, [](std::function<void()> close) { ...send the request...
//   });
//
// `fight` comes once the formation is kept; GD_Role::GetFormation tells it. It may be called again: the
// window stays open below the fight, until `close` is called. Without `fight` the player only edits
// formations.
#pragma once

#include <functional>

#include "data/player/role.h"
#include "engine/object/type.h"

namespace game {

using StartFight = std::function<void(std::function<void()> close)>;

void ChooseFormation(GD_Role::SceneType scene, StartFight fight, bool canSwitch = true);

// What the formation window is opened with.
class FormationChoice : public Object {
  TYPE(FormationChoice, Object)
  GD_Role::SceneType scene{};
  StartFight fight;
  bool canSwitch = true;  // to another of the stored formations
};

}  // namespace game
