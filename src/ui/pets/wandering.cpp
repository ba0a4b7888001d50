/*
 * Moves a node from one random point to the next: Begin picks the first point, and each Move goes
 * one step on from there.
 */
#include "ui/pets/wandering.h"

#include <algorithm>

#include "core/random.h"
#include "engine/draw/figure.h"
#include "engine/tree/node.h"
#include "net/request.h"

namespace game {

Vec2 Wandering::GetRandomPos(const Node& pet) const {
  Vec2 size = area.w > 0 || !pet.Parent() ? Vec2{area.w, area.h} : pet.Parent()->Size();
  Vec2 centre = area.w > 0 ? area.Centre() : Vec2();
  auto part = [] { return Random::Real(-0.5f, 0.5f); };
  return centre + Vec2{part() * size.x, part() * size.y};
}

void Wandering::Begin(const Node& pet) {
  Begin(pet, {});
}

void Wandering::Begin(const Node& pet, Rect about) {
  area = about;
  tagetPos = GetRandomPos(pet);
  frameCount = 0;
}

void Wandering::Move(Node& pet, Figure* figure) {
  // Begin sets frameCount to 0, so the first Move starts here, at the place Begin drew.
  if (frameCount < 1 || frame > frameCount) {
    startPos = tagetPos;
    tagetPos = GetRandomPos(pet);
    frame = 0;
    // The distance in whole units is the number of steps, so 40.7 units take 40; at least 1 avoids
    // a division by zero.
    frameCount = std::max(1, int((tagetPos - startPos).Length()));
    if (figure) figure->flip = tagetPos.x >= startPos.x;
  }
  Vec2 place = Lerp(startPos, tagetPos, float(frame++) / float(frameCount));
  pet.SetPosition(place);
  pet.SetZ(place.y);
}

}  // namespace game
