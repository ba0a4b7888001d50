/*
 * Flattens the node tree into a list of graphics in drawing order, and answers touch questions
 * from such a list read from its end. The walk goes depth first and hands each child a copy of its
 * parent's state, so a new clip or tint reaches only what lies below. Items stay in the tree's
 * order; what gets sorted is a separate sequence of indices, first within each outermost field,
 * then by canvas over everything. The second sort keeps the result of the first among equal
 * canvases.
 */
#include "engine/draw/walk.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/draw/walk_state.h"
#include "engine/tree/stage.h"

namespace engine {

REGISTER(Drawable, "Drawable")

void DrawList::Clear() {
  items_.clear();
  sequence_.clear();
  hasCanvas_ = false;
}

static Rect ScreenRect() {
  Vec2 size = Stage::ScreenSize();
  return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void DrawList::CollectStage() {
  Clear();
  WalkState start;
  start.clip = ScreenRect();
  start.size = Stage::ScreenSize();
  for (Node* top : Stage::TopNodes()) Visit(top, start);
  LiftCanvases();
}

void DrawList::Collect(Node* top) {
  Clear();
  WalkState start;
  start.clip = ScreenRect();
  // Of the ancestors only placement and size count; their clip, tint, canvas and field don't reach
  // into this list.
  if (Node* parent = top->Parent()) {
    start.matrix = parent->WorldMatrix();
    start.size = parent->Size();
  }
  Visit(top, start);
  LiftCanvases();
}

Rect BoundsOf(const Matrix& m, const Rect& r) {
  // Half of each extent. Turned by 90 degrees (a = 0, b = 1, c = -1, d = 0), 4 by 2 gives reaches
  // of 1 and 2, so an area 2 wide and 4 high.
  float reachX = (std::abs(m.a) * r.w + std::abs(m.c) * r.h) / 2;
  float reachY = (std::abs(m.b) * r.w + std::abs(m.d) * r.h) / 2;
  Vec2 centre = m.Apply(r.Centre());
  return {centre.x - reachX, centre.y - reachY, reachX * 2, reachY * 2};
}

// Long lists have thousands of rows that are switched off but for their frame.
static bool IsHollow(const Node& node) {
  for (const Node* child : node.Children()) {
    if (child->IsActiveSelf()) return false;
  }
  for (const Component* component : node.Components()) {
    if (component->GetType().traits & Component::kDraws) return false;
  }
  return true;
}

void DrawList::Visit(Node* node, const WalkState& above) {
  if (!node->IsActive() || IsHollow(*node)) return;
  WalkState state = above;
  state.matrix = above.matrix * node->LocalMatrix();
  state.size = node->Size();
  if (state.inField) state.order += node->Order(), state.z += node->Z();

  // Two passes, so that a component that changes the state also affects graphics listed before it
  // on the same node.
  bool shows = false;
  for (Component* component : node->Components()) {
    if (!(component->GetType().traits & Component::kDraws) || !component->IsActive()) continue;
    auto* drawable = static_cast<Drawable*>(component);
    if (drawable->AsGraphic())
      shows = true;
    else
      drawable->ApplyTo(state);
  }
  if (state.clip.w <= 0 || state.clip.h <= 0) return;
  if (state.canvas != 0) hasCanvas_ = true;
  for (Component* component : node->Components()) {
    if (!shows) break;
    if (!(component->GetType().traits & Component::kDraws) || !component->IsActive()) continue;
    Graphic* graphic = static_cast<Drawable*>(component)->AsGraphic();
    // Only this graphic is left out; the children are still visited, since they may reach beyond
    // it.
    if (!graphic || !BoundsOf(state.matrix, graphic->PaintedRect()).Overlaps(state.clip)) continue;
    sequence_.push_back(uint32_t(items_.size()));
    items_.push_back({graphic, state});
  }

  bool opensField = node->IsField() && !state.inField;
  // The field's own graphics lie before this mark, so the sort leaves them where they are.
  size_t first = sequence_.size();
  if (opensField) state.inField = true, state.order = 0, state.z = 0;
  for (Node* child : node->Children()) Visit(child, state);
  if (opensField) SortField(first);
}

void DrawList::SortField(size_t first) {
  std::sort(sequence_.begin() + ptrdiff_t(first), sequence_.end(), [this](uint32_t a, uint32_t b) {
    const WalkState &x = items_[a].state, &y = items_[b].state;
    if (x.order != y.order) return x.order < y.order;
    if (x.z != y.z) return x.z > y.z;
    // std::sort isn't stable, so the index, which follows the tree, settles ties.
    return a < b;
  });
}

void DrawList::LiftCanvases() {
  if (!hasCanvas_) return;
  place_.resize(items_.size());
  // The inverse of the sequence: {2, 0, 1} gives {1, 2, 0}. The comparison can't look into the
  // sequence, which the sort is moving about.
  for (size_t i = 0; i < sequence_.size(); ++i) place_[sequence_[i]] = uint32_t(i);
  std::sort(sequence_.begin(), sequence_.end(), [this](uint32_t a, uint32_t b) {
    int x = items_[a].state.canvas, y = items_[b].state.canvas;
    return x != y ? x < y : place_[a] < place_[b];
  });
}

// Calls `found` for each touchable graphic, topmost first, until it says true.
template <class Found>
static void EachTouchable(Found found) {
  // Kept between calls, so its vectors keep their memory. `found` gets references into it and must
  // not start the same search again.
  static DrawList list;
  list.CollectStage();
  for (int i = list.Count() - 1; i >= 0; --i) {
    const auto& [graphic, state] = list.At(i);
    if (graphic->touchable && state.touchable && found(graphic, state)) break;
  }
}

// The same for those at the point.
template <class Found>
static void Search(Vec2 world, Found found) {
  EachTouchable([&](Graphic* graphic, const WalkState& state) {
    return state.clip.Contains(world) &&
           graphic->Owner().LocalRect().Contains(state.matrix.Inverse().Apply(world)) && found(graphic);
  });
}

Graphic* GraphicAt(Vec2 world) {
  Graphic* top = nullptr;
  Search(world, [&](Graphic* graphic) { return top = graphic, true; });
  return top;
}

std::vector<Graphic*> GraphicsAt(Vec2 world) {
  std::vector<Graphic*> all;
  Search(world, [&](Graphic* graphic) { return all.push_back(graphic), false; });
  return all;
}

std::vector<Touchable> TouchablesNear(Vec2 world, float reach) {
  Rect around{world.x - reach, world.y - reach, reach * 2, reach * 2};
  std::vector<Touchable> near;
  EachTouchable([&](Graphic* graphic, const WalkState& state) {
    Rect area = graphic->Owner().LocalRect();
    // Upright bounds may overlap where a turned graphic doesn't; LiesAt makes the exact test
    // later.
    if (state.clip.Overlaps(around) && BoundsOf(state.matrix, area).Overlaps(around))
      near.push_back({&graphic->Owner(), state.matrix.Inverse(), area, state.clip});
    return false;
  });
  return near;
}

}  // namespace engine
