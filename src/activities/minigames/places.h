// Makes the places of a CustomAreaView, on its `content_area`: in rows around the middle, every second row
// moved to the right by `shift`.
#pragma once

#include "engine/tree/node.h"

namespace game {
using namespace engine;

class GridPlaces : public Component {
  TYPE(GridPlaces, Component)
  FIELD(count, int);
  FIELD_SET(columns, 1, int);
  FIELD(step, Vec2);
  FIELD(shift, float);
  Vec2 PlaceOf(int index) const;
  void Created() override;
};

}  // namespace game
