// How a value goes from 0 to 1: named easings, and free curves through points.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

enum class Ease : uint8_t {
  Linear,
  SineIn,
  SineOut,
  SineInOut,
  QuadIn,
  QuadOut,
  QuadInOut,
  CubicIn,
  CubicOut,
  CubicInOut,
  QuartIn,
  QuartOut,
  QuartInOut,
  QuintIn,
  QuintOut,
  QuintInOut,
  BackIn,
  BackOut,
  BackInOut,  // overshoots a little
  ElasticOut,
  BounceOut
};
float ApplyEase(Ease ease, float t);

// A smooth line through points, flat beyond the first and the last. In templates: "0:0 0.6:1.2 1:1".
struct Curve {
  struct Key {
    float time, value;
    friend bool operator==(const Key&, const Key&) = default;
  };
  std::vector<Key> keys;
  bool IsEmpty() const { return keys.empty(); }
  float Duration() const { return keys.empty() ? 0 : keys.back().time; }
  float At(float time) const;
  friend bool operator==(const Curve&, const Curve&) = default;
};
bool ParseValue(Curve& out, std::string_view text);

}  // namespace engine
