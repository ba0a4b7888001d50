// For whoever lays out islands: names the buildings that stand on each other, and can move all of them by a
// cell.
#pragma once

#include <vector>

#include "core/game.h"
#include "data/player/building.h"
#include "engine/tree/component.h"

namespace game {

class ToolCheckBuilding : public Component {
  TYPE(ToolCheckBuilding, Component)
  void Started() override;
  void TryMoveAllBuilding();  // up the screen, one after the other, whatever the server says to each

 private:
  void CheckBuildingOnBuilding();
  void MoveAllBuilding();
  std::vector<Ref<TD_Building>> tmpList;  // still to be moved
};

}  // namespace game
