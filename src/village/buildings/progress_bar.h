// The bar below a building that is being built, upgraded or cleared away.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"
#include "engine/tree/node.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class BuildingLogic;

class BuildingProgressBar : public Component {
  TYPE(BuildingProgressBar, Component)
  FIELD(trsFullRect, Ptr<Node>);
  FIELD(trsFront, Ptr<Node>);
  FIELD(清除冷却时间提示, Ptr<Node>);  // it can be ended for free now
  static Node* Show(Node* building);
  float GetCycTime() const;  // seconds of the whole step
  float Value() const { return value; }
  void LateFrame() override;

 private:
  void Follow();
  Ptr<BuildingLogic> buildingLogic;
  float value = 0;
};

}  // namespace game
