// Speech as AMR files: 8000 samples a second, one channel, frames of a fiftieth of a second.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/object/value_type.h"

namespace game {

struct Amr {
  static constexpr int kRate = 8000;
  static engine::Bytes Encode(const std::vector<int16_t>& samples);
  static std::vector<int16_t> Decode(const engine::Bytes& file);  // throws a CodecError for anything else
};

}  // namespace game
