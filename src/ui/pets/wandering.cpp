#include "ui/pets/wandering.h"

#include <algorithm>

#include "engine/draw/figure.h"
#include "engine/tree/node.h"
#include "net/request.h"

namespace game {

static Vec2 SomePlace(const Node& pet) {
  Vec2 area = pet.Parent() ? pet.Parent()->Size() : Vec2();
  auto part = [] { return float(RandomInt(1000)) / 1000 - 0.5f; };
  return {part() * area.x, part() * area.y};
}

void Wandering::Begin(const Node& pet) {
  to = SomePlace(pet);
  steps = 0;
}

void Wandering::Step(Node& pet, Figure* figure) {
  if (steps < 1 || done > steps) {
    from = to;
    to = SomePlace(pet);
    done = 0;
    steps = std::max(1, int((to - from).Length()));
    if (figure) figure->flip = to.x >= from.x;
  }
  Vec2 place = Lerp(from, to, float(done++) / float(steps));
  pet.SetPosition(place);
  pet.SetZ(place.y);
}

}  // namespace game
