// The kind of command that most buttons of a building's menu are: a function of the building.
#pragma once

#include "core/lng.h"
#include "village/menu/pop_menu_button.h"

namespace game {

class BuildingLogic;

BuildingLogic* MenuBuilding();  // whose menu is open
void LeaveMenu();               // ends a move, and closes the menu

class Command : public PopMenuButton {
 public:
  using Run = void (*)(BuildingLogic& building);
  enum class After { Leave, Stay };
  Command(PopMenuButtonName name, const char* icon, const char* text, Run run, After after = After::Leave)
      : PopMenuButton(name, icon), text_(text), run_(run), after_(after) {}
  String getButtonText() const override { return Lng::GetText(text_); }
  void Callback_ButtonCliced() override {
    if (BuildingLogic* building = MenuBuilding()) run_(*building);
    if (after_ == After::Leave) LeaveMenu();
  }

 private:
  const char* text_;
  Run run_;
  After after_;
};

}  // namespace game
