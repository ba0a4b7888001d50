// While a decoration is edited, each habitat whose bonus would change says so: what it is, and what it would
// be.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/draw/text.h"
#include "engine/tree/node.h"

namespace game {

class BuildingLogic_Habitat;

class ZengyiChangedUI : public Component {
  TYPE(ZengyiChangedUI, Component)
  FIELD(text, Ptr<Text>);
  // Makes the labels, and returns what brings them up to date; none when there is no habitat.
  static std::function<void()> ShowAllZengyiUI();
  static void ClearAll();
  void Callback_当被编辑建筑位置变化时执行();
  void LateFrame() override { Refresh(); }

 private:
  static ZengyiChangedUI* Show(BuildingLogic_Habitat* habitat);
  void Refresh();
  int Preview() const;
  Ptr<BuildingLogic_Habitat> building;
};

}  // namespace game
