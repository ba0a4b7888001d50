// What moving, placing and upgrading a building have in common: it hangs in the air, follows the finger over
// the grid, and shows whether it may be put down. Each of the three is a component on the island's effect
// layer while it lasts.
#pragma once

#include <functional>
#include <vector>

#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace game {

class BuildingEdit : public Component {
  TYPE(BuildingEdit, Component)
  Ptr<BuildingLogic> activatedBuilding;
  bool isDownAllow = false;  // it may be put down where it is
  bool isSent = false;       // confirmed; only the server's answer ends it

 protected:
  static FarmWorldView& View() { return *FarmWorldView::instance; }
  static BuildingLogic* Selected();  // tapped last
  static Vec2 CellOf(const BuildingLogic& building);
  static void PutOn(BuildingLogic& building, Vec2 cell);
  static String Coordinate(Vec2 cell);  // as records and requests have it: "19,20"

  bool Fits(const BuildingLogic& building) const;
  void Lift(BuildingLogic& building);  // in front of all others, with the frame below it
  void FollowCell();                   // runs the action when the cell is another one
  void ShowWhetherItFits();
  bool IsForsaken() const;  // another building was tapped, or the menu that confirms it was closed

  CrashArray gridState;
  std::function<void()> action格坐标改变时执行;
  Vec2 oldPos{-999, -999};
};

// The building that is being edited, and the others of its row.
std::vector<Ptr<Node>> EditedBuildings();

}  // namespace game
