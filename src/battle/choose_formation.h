// Before a fight the player chooses a formation:
//
//   ChooseFormation(GD_Role::SceneType::天梯场景, [](std::function<void()> close) { ...send the request...
//   });
//
// `fight` is called once the formation is saved and may fight; GD_Role::GetFormation returns it. The window
// stays below the fight and closes after it; `close` ends it where no fight follows. Without `fight` the
// player only edits formations.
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

// All scenes fight with the current formation. The client keeps that choice, and the formations for attacks,
// on the server.
void SetSceneType(GD_Role::MySaveType current);
void SetFormation(GD_Role::MySaveType kind, const String& formation);  // makes it the current one, too
bool GetFormationEnable(GD_Role::SceneType scene);                     // if not, tells the player why

}  // namespace game
