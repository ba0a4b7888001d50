// Marks each building of a row with a frame on its ground.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/draw/image.h"
#include "engine/tree/node.h"

namespace game {

class Effect_CatchLine : public Component {
  TYPE(Effect_CatchLine, Component)
  static Effect_CatchLine* Show(const std::vector<Ptr<Node>>& buildings);
  bool 显示底板() const { return _显示底板; }
  void Set显示底板(bool shown);    // the solid plate, or no picture
  void SetColor(Colour newColor);  // half transparent with the plate
  void Destroyed() override;       // the marks go with it

 private:
  std::vector<Ptr<Node>> marks_;
  bool _显示底板 = true;
};

}  // namespace game
