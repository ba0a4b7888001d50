// Keeps a saved world for one server alone: two would overwrite what the other has confirmed.
#pragma once

#include <filesystem>
#include <stdexcept>

namespace server {

struct WorldIsOpen : std::runtime_error {
  WorldIsOpen() : std::runtime_error("the game is open already") {}
};

// Held as long as it lives; the system gives it back with the process, however that ends.
class WorldLock {
 public:
  // Throws WorldIsOpen while another server holds it.
  explicit WorldLock(const std::filesystem::path& world);
  ~WorldLock();
  WorldLock(const WorldLock&) = delete;

  bool IsHeld() const { return file_ >= 0; }  // not every disk can lock

 private:
  int file_ = -1;
};

}  // namespace server
