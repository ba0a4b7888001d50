/*
 * Turns the elapsed part of a movement into an eased value, by formula or along a curve through
 * keys, and reads such curves from text. Curve::At searches the keys from the front and so needs
 * them in order of time, which ParseValue makes sure of.
 */
#include "engine/tween/curve.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

constexpr float kPi = 3.14159265358979f;

// The "out" form runs the "in" form backwards, "in-out" joins halves of both.
template <class In>
float Shape(int form, float t, In in) {
  if (form == 0) return in(t);
  if (form == 1) return 1 - in(1 - t);
  return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

// Four parabolas that meet at height 1: at t = 4/11 the first gives 7.5625 * 16/121 = 1.
float BounceOut(float t) {
  constexpr float k = 7.5625f;
  if (t < 4 / 11.f) return k * t * t;
  if (t < 8 / 11.f) return k * (t - 6 / 11.f) * (t - 6 / 11.f) + 0.75f;
  if (t < 10 / 11.f) return k * (t - 9 / 11.f) * (t - 9 / 11.f) + 0.9375f;
  return k * (t - 21 / 22.f) * (t - 21 / 22.f) + 0.984375f;
}

}  // namespace

float ApplyEase(Ease ease, float t) {
  if (ease == Ease::Linear) return t;
  if (ease == Ease::BounceOut) return BounceOut(t);
  if (ease == Ease::ElasticOut) {
    // The ends are fixed, since the formula gives about 1.0005 at t = 1.
    return t <= 0 ? 0 : t >= 1 ? 1 : std::pow(2.f, -10 * t) * std::sin((t * 10 - 0.75f) * 2 * kPi / 3) + 1;
  }
  // Relies on the order of Ease, three forms to a family after Linear: CubicOut is 8, so family 2,
  // power 3, and form 1, "out".
  int family = (int(ease) - 1) / 3, form = (int(ease) - 1) % 3;
  switch (family) {
    case 0:
      return Shape(form, t, [](float x) { return 1 - std::cos(x * kPi / 2); });
    case 5:
      return Shape(form, t, [](float x) { return x * x * (2.70158f * x - 1.70158f); });
    default:
      return Shape(form, t, [power = family + 1](float x) { return std::pow(x, float(power)); });
  }
}

float Curve::At(float time) const {
  if (keys.empty()) return time;
  if (time <= keys.front().time) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  size_t i = 1;
  while (keys[i].time < time) ++i;
  // Flat at both ends, elsewhere the slope between the two neighbours: for "0:0 0.6:1.2 1:1" the
  // middle key gets (1 - 0) / (1 - 0) = 1.
  auto slope = [this](size_t k) {
    if (k == 0 || k + 1 == keys.size()) return 0.f;
    float span = keys[k + 1].time - keys[k - 1].time;
    return span > 0 ? (keys[k + 1].value - keys[k - 1].value) / span : 0.f;
  };
  const Key &a = keys[i - 1], &b = keys[i];
  float span = b.time - a.time;
  if (span <= 0) return b.value;
  float t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
  // Cubic Hermite form; the slopes are per unit of time, hence the factor span. In that example,
  // time 0.3 gives 0.6 - 0.075 = 0.525.
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * slope(i - 1) +
         (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * slope(i);
}

// On failure `out` stays as it was. Empty text gives an empty curve, and keys may share a time.
bool ParseValue(Curve& out, std::string_view text) {
  Curve made;
  const char *at = text.data(), *end = at + text.size();
  while (at < end) {
    if (*at == ' ') {
      ++at;
      continue;
    }
    Curve::Key key{};
    auto time = std::from_chars(at, end, key.time);
    if (time.ec != std::errc() || time.ptr == end || *time.ptr != ':') return false;
    auto value = std::from_chars(time.ptr + 1, end, key.value);
    if (value.ec != std::errc()) return false;
    at = value.ptr;
    made.keys.push_back(key);
  }
  if (!std::is_sorted(made.keys.begin(), made.keys.end(), [](auto& a, auto& b) { return a.time < b.time; })) {
    return false;
  }
  out = std::move(made);
  return true;
}

}  // namespace engine
