// The phone's own screens for taking a photo and for choosing one from the album.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

namespace platform {

// Answers once, on another thread, with the file of a picture; with none when the player chose none. A phone
// brings the picture to the size that is asked for.
class PhotoPicker {
 public:
  using Answer = std::function<void(std::optional<std::vector<uint8_t>>)>;
  // A desktop has no camera screen: both let the player choose a file, which stays as it is.
  static void takePhoto(int width, int height, Answer answer);
  static void pickPhoto(int width, int height, Answer answer);
};

}  // namespace platform
