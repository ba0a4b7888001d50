#include "battle/choose_formation.h"

#include "ui/screens.h"

namespace game {

REGISTER(FormationChoice, "FormationChoice")

void ChooseFormation(GD_Role::SceneType scene, StartFight fight, bool canSwitch) {
  if (!HasScreen("Buzhen") && fight) return fight([] {});
  auto choice = New<FormationChoice>();
  choice->scene = scene;
  choice->fight = std::move(fight);
  choice->canSwitch = canSwitch;
  OpenScreen("Buzhen", Argument(choice.Get()));
}

}  // namespace game
