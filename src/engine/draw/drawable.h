// Components that the drawing walk looks at: graphics, and groups that change how all below them is drawn.
#pragma once

#include "engine/tree/node.h"

namespace engine {

class Graphic;
struct WalkState;

class Drawable : public Component {
  TYPE(Drawable, Component)
  static constexpr bool kIsGraphic = true;
  virtual void ApplyTo(WalkState& state) {}
  virtual Graphic* AsGraphic() { return nullptr; }
};

}  // namespace engine
