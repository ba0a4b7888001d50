// Where a node is: its rectangle inside the parent's, and its matrix in the world.
#include <algorithm>
#include <cmath>

#include "engine/tree/node.h"

namespace engine {

// Coinciding anchors span nothing, so the stored size is absolute and the parent isn't asked;
// otherwise the call climbs the tree. With anchors from 0 to 1 in a parent 1280 wide, a stored -40
// gives 1240.
Vec2 Node::Size() const {
  const Placement& p = placement_;
  if (p.anchorMin == p.anchorMax || !parent_) return p.size;
  return parent_->Size() * (p.anchorMax - p.anchorMin) + p.size;
}

void Node::SetSize(Vec2 size) {
  const Placement& p = placement_;
  // Zero in the cases where Size() doesn't ask the parent, so the subtraction takes off just what
  // Size() adds.
  Vec2 parent = p.anchorMin == p.anchorMax || !parent_ ? Vec2{} : parent_->Size();
  placement_.size = size - parent * (p.anchorMax - p.anchorMin);
}

Rect Node::LocalRect() const {
  Vec2 size = Size();
  return {-placement_.pivot.x * size.x, -placement_.pivot.y * size.y, size.x, size.y};
}

// Where the anchors' pivot point lies, from the parent's pivot.
static Vec2 AnchorPoint(const Node::Placement& p, const Node* parent) {
  if (!parent) return {};
  Vec2 anchor = p.anchorMin + (p.anchorMax - p.anchorMin) * p.pivot;
  // In fractions of the parent's size: an anchor at 0 and a parent pivot of 0.5 give -0.5, so -100
  // in a parent 200 wide. Zero spares the climb through Size().
  Vec2 fromPivot = anchor - parent->Pivot();
  return fromPivot == Vec2{} ? Vec2{} : parent->Size() * fromPivot;
}

Vec2 Node::LocalPosition() const {
  return AnchorPoint(placement_, parent_) + placement_.position;
}

void Node::SetLocalPosition(Vec2 position) {
  placement_.position = position - AnchorPoint(placement_, parent_);
}

Vec2 Node::OffsetMin() const {
  return placement_.position - placement_.size * placement_.pivot;
}
Vec2 Node::OffsetMax() const {
  return OffsetMin() + placement_.size;
}

void Node::SetOffsets(Vec2 min, Vec2 max) {
  // The size goes first, as the position is worked out from the new one.
  placement_.size = max - min;
  placement_.position = min + placement_.size * placement_.pivot;
}

Matrix Node::LocalMatrix() const {
  return Matrix::Make(LocalPosition(), placement_.angle, placement_.scale);
}

Matrix Node::WorldMatrix() const {
  return parent_ ? parent_->WorldMatrix() * LocalMatrix() : LocalMatrix();
}

Vec2 Node::WorldPosition() const {
  return parent_ ? parent_->WorldMatrix().Apply(LocalPosition()) : LocalPosition();
}

void Node::SetWorldPosition(Vec2 position) {
  SetLocalPosition(parent_ ? parent_->WorldMatrix().Inverse().Apply(position) : position);
}

Vec2 Node::WorldScale() const {
  Matrix m = WorldMatrix();
  float mirrored = m.a * m.d - m.b * m.c < 0 ? -1.f : 1.f;
  return {mirrored * std::hypot(m.a, m.b), std::hypot(m.c, m.d)};
}

// Goes by the current parent_, so a new parent must be set before the call. A negative determinant
// means mirrored, and that is put on x: a y scale of -1 comes back as an x scale of -1 and half a
// turn.
void Node::PlaceInWorld(const Matrix& world) {
  Matrix local = parent_ ? parent_->WorldMatrix().Inverse() * world : world;
  float mirrored = local.a * local.d - local.b * local.c < 0 ? -1.f : 1.f;
  placement_.scale = {mirrored * std::hypot(local.a, local.b), std::hypot(local.c, local.d)};
  placement_.angle = local.IsUpright() && local.a * mirrored > 0
                         ? 0
                         : std::atan2(local.b * mirrored, local.a * mirrored) * 180 / 3.14159265f;
  SetLocalPosition({local.tx, local.ty});
}

Rect Node::WorldRect() const {
  Matrix m = WorldMatrix();
  Rect r = LocalRect();
  // Once turned, any corner may be the outermost: a square of side 100 at 45 degrees needs about
  // 141 each way.
  Vec2 corners[4] = {m.Apply({r.x, r.y}), m.Apply({r.Right(), r.y}), m.Apply({r.Right(), r.Top()}),
                     m.Apply({r.x, r.Top()})};
  Vec2 low = corners[0], high = corners[0];
  for (Vec2 c : corners) {
    low = {std::min(low.x, c.x), std::min(low.y, c.y)};
    high = {std::max(high.x, c.x), std::max(high.y, c.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace engine
