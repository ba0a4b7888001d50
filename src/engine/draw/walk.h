// The one walk that decides what is drawn, in which order, and what a finger meets.
//
// Later siblings cover earlier ones, children their parents. Below a node marked as a field (Node::SetField)
// the sorting order decides first, then z, smaller nearer; both add up from the field down to the graphic.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"

namespace engine {

// The topmost touchable graphic at a point of the world, or none. Masks, canvas groups and canvases count.
Graphic* GraphicAt(Vec2 world);
// All of them, topmost first.
std::vector<Graphic*> GraphicsAt(Vec2 world);

// What a finger would meet near a point, topmost first. Kept, it tells later what lay there.
struct Touchable {
  Ptr<Node> node;
  Matrix toNode;
  Rect area, clip;
  bool LiesAt(Vec2 world) const { return clip.Contains(world) && area.Contains(toNode.Apply(world)); }
};
std::vector<Touchable> TouchablesNear(Vec2 world, float reach);

}  // namespace engine
