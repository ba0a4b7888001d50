// What the drawing walk carries from a node to its children, and the list that it makes.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"

namespace engine {

struct WalkState {
  Matrix matrix;  // of the node's pivot in the world
  Vec2 size;      // of the node's rectangle
  Colour tint;
  Rect clip;
  int canvas = 0;  // order of its own, see Canvas
  bool touchable = true;
  // Below a field:
  bool inField = false;
  int order = 0;
  float z = 0;
};

// The upright rectangle around a placed one.
Rect BoundsOf(const Matrix& matrix, const Rect& rect);

// One graphic in its place.
struct DrawItem {
  Graphic* graphic;
  WalkState state;
};

class DrawList {
 public:
  void Collect(Node* top);  // and all below
  void CollectStage();
  void Clear();

  int Count() const { return int(sequence_.size()); }
  const DrawItem& At(int index) const { return items_[sequence_[size_t(index)]]; }  // 0 is the farthest

 private:
  void Visit(Node* node, const WalkState& above);
  void SortField(size_t first);
  void LiftCanvases();

  std::vector<DrawItem> items_;
  std::vector<uint32_t> sequence_;  // the order of drawing
  std::vector<uint32_t> place_;     // of each item in the tree's order, for LiftCanvases
  bool hasCanvas_ = false;
};

}  // namespace engine
