// The simple moves of figures: where a picture leans, hops and falls at each moment.
#pragma once

#include <string_view>
#include <vector>

#include "engine/geometry.h"

namespace engine {

struct Pose {
  Vec2 offset;  // in parts of the picture's size; x forward
  Vec2 scale{1, 1};
  float angle = 0;  // forward
  float alpha = 1;
};

struct Move {
  const char* name;
  float seconds;
  Pose (*at)(float part);  // 0 to 1
  struct Moment {
    const char* name;
    float part;
  };
  std::vector<Moment> moments;
};

const std::vector<Move>& Moves();

}  // namespace engine
