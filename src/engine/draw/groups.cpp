/*
 * Each ApplyTo changes the state of the drawing walk. The static functions answer for a single
 * node without a walk, by climbing its parents.
 */
#include "engine/draw/groups.h"

#include "engine/draw/walk_state.h"

namespace engine {

REGISTER(CanvasGroup, "CanvasGroup")
REGISTER(Tint, "Tint")
REGISTER(Mask, "Mask")
REGISTER(Canvas, "Canvas")

void CanvasGroup::ApplyTo(WalkState& state) {
  // Groups multiply: 0.5 inside 0.5 gives 0.25.
  state.tint.a *= Clamp(alpha, 0, 1);
  state.touchable &= blocksTouches;
}
void Tint::ApplyTo(WalkState& state) {
  state.tint = state.tint * tint;
}
void Mask::ApplyTo(WalkState& state) {
  state.clip = state.clip.Intersect(Owner().WorldRect());
}
void Canvas::ApplyTo(WalkState& state) {
  // Order 0 keeps what a canvas further up has set.
  if (order != 0) state.canvas = order;
}

// Visits from the node itself up to the root and skips disabled groups.
template <class Group, class Visit>
static void ForAllAbove(const Node* node, Visit visit) {
  for (; node; node = node->Parent()) {
    if (auto* group = node->Get<Group>(); group && group->IsEnabled()) visit(*group);
  }
}

bool CanvasGroup::IsInteractable(const Node* node) {
  bool all = true;
  ForAllAbove<CanvasGroup>(node, [&](CanvasGroup& group) { all &= group.interactable; });
  return all;
}
float CanvasGroup::AlphaOf(const Node* node) {
  float alpha = 1;
  ForAllAbove<CanvasGroup>(node, [&](CanvasGroup& group) { alpha *= Clamp(group.alpha, 0, 1); });
  return alpha;
}
int Canvas::OrderOf(const Node* node) {
  int order = 0;
  ForAllAbove<Canvas>(node, [&](Canvas& canvas) {
    // The climb starts at the node, so the first order other than 0 is the nearest.
    if (order == 0) order = canvas.order;
  });
  return order;
}

}  // namespace engine
