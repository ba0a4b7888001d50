// Components that change how everything below their node is drawn and touched.
#pragma once

#include "engine/draw/drawable.h"

namespace engine {

// Fades and locks a whole panel. All of it multiplies down: one group that says no is enough.
class CanvasGroup : public Drawable {
  TYPE(CanvasGroup, Drawable)
  FIELD_SET(alpha, 1, float);
  FIELD_SET(interactable, true, bool);   // off: no button below answers
  FIELD_SET(blocksTouches, true, bool);  // off: touches pass through everything below

  void ApplyTo(WalkState& state) override;
  // Over all groups from this node upwards.
  static bool IsInteractable(const Node* node);
  static float AlphaOf(const Node* node);
};

// Colours everything below.
class Tint : public Drawable {
  TYPE(Tint, Drawable)
  FIELD_SET(tint, Colour{}, Colour);
  void ApplyTo(WalkState& state) override;
};

// Only what lies inside its rectangle is drawn and touched. It stays upright.
class Mask : public Drawable {
  TYPE(Mask, Drawable)
  void ApplyTo(WalkState& state) override;
};

// With an order other than 0 it leaves its place in the tree's order: above all panels when positive, higher
// ones above lower ones; below them when negative.
class Canvas : public Drawable {
  TYPE(Canvas, Drawable)
  FIELD(order, int);

  void ApplyTo(WalkState& state) override;
  static int OrderOf(const Node* node);  // of the nearest canvas with an order, upwards; 0 without one
};

}  // namespace engine
