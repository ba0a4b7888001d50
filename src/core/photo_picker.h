// Lets the player take a photo or choose one from the album.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/object/value_type.h"

namespace game {

class PickPhotoDlg {
 public:
  enum class Source { Album, Camera };
  // The picture's bytes, or null when the player chose none; on the main thread.
  using PickPhotoDlgCallback = std::function<void(const Bytes*)>;
  static void Show(PickPhotoDlgCallback callback, Source source, int imgWidth, int imgHeight);
};

}  // namespace game
