// Loads what the game names by path.
#pragma once

#include <string_view>

#include "core/game.h"
#include "engine/resource/resource.h"

namespace game {

class Res2 {
 public:
  // None when there is no such resource.
  template <class T>
  static Ref<T> Load(std::string_view path) {
    return engine::Load<T>(path);
  }
  // Gives back what nobody uses.
  static void GC();
};

}  // namespace game
