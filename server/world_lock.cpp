/*
 * Holds an exclusive flock on a file beside the world, named like it with .lock added; the open
 * descriptor is the lock.
 */
#include "server/world_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace server {

WorldLock::WorldLock(const std::filesystem::path& world) {
  if (world.empty()) return;
  std::error_code ignored;
  std::filesystem::create_directories(world.parent_path(), ignored);
  file_ = open((world.string() + ".lock").c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0600);
  if (file_ < 0 || flock(file_, LOCK_EX | LOCK_NB) == 0) return;
  // Read before close, which may change errno.
  bool isTaken = errno == EWOULDBLOCK;
  close(file_);
  file_ = -1;
  if (isTaken) throw WorldIsOpen();
}

WorldLock::~WorldLock() {
  if (file_ >= 0) close(file_);
}

}  // namespace server
