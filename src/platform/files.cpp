/*
 * Finds the folders for lasting and cached data, and reads and writes whole files there. Each
 * folder is settled at its first use and kept for the run; if it can't be written to, a temporary
 * one takes its place and is deleted at the end. Writes go to a draft that then takes the real
 * name, so a reader finds either the old content or the new. SetAside moves unreadable files out
 * of the way instead of deleting them.
 */
#include "platform/files.h"

#include <fcntl.h>
#include <pwd.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "engine/log.h"

namespace platform {
namespace {

using engine::LogError;

std::string Setting(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

std::string UserHome() {
  // HOME comes before the user database, and the root is the last resort.
  if (std::string home = Setting("HOME"); !home.empty()) return home;
  const passwd* user = getpwuid(getuid());
  return user && user->pw_dir ? user->pw_dir : "/";
}

// Folders that stand in for others until the program ends.
struct StandIns {
  std::vector<std::string> folders;
  ~StandIns() {
    std::error_code ignored;
    for (const std::string& folder : folders) std::filesystem::remove_all(folder, ignored);
  }
};
StandIns& AllStandIns() {
  // Destroyed when the program exits normally, which is what removes the folders.
  static StandIns standIns;
  return standIns;
}

std::string MakeFolder(const std::string& path) {
  std::error_code error;
  std::filesystem::create_directories(path, error);
  // A folder that already exists is no error to create_directories, so writing is tested
  // separately.
  if (!error && access(path.c_str(), W_OK) == 0) return path;
  LogError("can't write to the folder ", path, ": nothing will be kept after this run");
  std::string instead = (std::filesystem::temp_directory_path(error) / "island-XXXXXX").string();
  // mkdtemp fills in the X's in place. If it fails too, the original path is returned, and later
  // writes report their own errors.
  if (!mkdtemp(instead.data()))
    instead = path;
  else
    AllStandIns().folders.push_back(instead);
  return instead;
}

// The desktop's folder of that kind, or below ISLAND_HOME.
std::string Folder(const char* setting, const char* belowHome, const char* name) {
  if (std::string home = Setting("ISLAND_HOME"); !home.empty()) {
    // Made absolute, so that a later change of the working directory doesn't move it. With /x as
    // ISLAND_HOME, the folders are /x/data and /x/cache.
    return MakeFolder(std::filesystem::absolute(home).string() + "/" + name);
  }
  std::string folder = Setting(setting);
  // The XDG rules say to ignore relative paths, so these fall back to the user's home like an
  // unset variable.
  if (folder.empty() || folder[0] != '/') folder = UserHome() + belowHome;
  return MakeFolder(folder + "/island");
}

bool WriteAll(int file, std::span<const uint8_t> bytes) {
  // write may take only part of the bytes or be interrupted by a signal, so it goes on with the
  // rest.
  while (!bytes.empty()) {
    ssize_t written = write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    bytes = bytes.subspan(size_t(written));
  }
  // On disk before the caller renames the file: otherwise a power cut could leave the new name
  // with incomplete content.
  return fsync(file) == 0;
}

// The new name of a file lasts through a power cut only once its folder is written too.
void SyncFolder(const std::filesystem::path& path) {
  int folder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (folder < 0) return;
  fsync(folder);
  close(folder);
}

}  // namespace

const std::string& PersistentFolder() {
  static const std::string folder = Folder("XDG_DATA_HOME", "/.local/share", "data");
  return folder;
}

const std::string& CacheFolder() {
  static const std::string folder = Folder("XDG_CACHE_HOME", "/.cache", "cache");
  return folder;
}

bool AreFoldersKept() {
  PersistentFolder(), CacheFolder();
  return AllStandIns().folders.empty();
}

std::optional<std::vector<uint8_t>> ReadFile(const std::string& path) {
  std::error_code error;
  // Folders and devices are turned away here, since they have no size to read up to.
  if (!std::filesystem::is_regular_file(path, error)) return {};
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return {};
  // Opened at its end, so the position is the size.
  std::vector<uint8_t> bytes(size_t(file.tellg()));
  file.seekg(0);
  file.read(reinterpret_cast<char*>(bytes.data()), std::streamsize(bytes.size()));
  if (!file) return {};
  return bytes;
}

bool WriteFile(const std::string& path, std::span<const uint8_t> bytes) {
  std::filesystem::path folder = std::filesystem::path(path).parent_path();
  std::error_code ignored;
  std::filesystem::create_directories(folder, ignored);
  // In the same folder as the target, because rename can't cross file systems.
  std::string draft = path + ".XXXXXX";
  // mkostemp creates the file for its owner alone, and the rename keeps that. The key of the
  // credentials relies on it.
  int file = mkostemp(draft.data(), O_CLOEXEC);
  bool written = file >= 0 && WriteAll(file, bytes);
  // Kept at once, because close and unlink may change errno before it is logged.
  int error = errno;
  if (file >= 0 && close(file) != 0 && written) written = false, error = errno;
  if (written && rename(draft.c_str(), path.c_str()) != 0) written = false, error = errno;
  if (!written) {
    // A failed draft is removed, and the old file under the real name is still whole.
    if (file >= 0) unlink(draft.c_str());
    LogError("can't write ", path, ": ", std::strerror(error));
    return false;
  }
  SyncFolder(folder);
  return true;
}

bool WriteFile(const std::string& path, std::string_view text) {
  return WriteFile(path, std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

bool SetAside(const std::string& path) {
  std::error_code error;
  for (int number = 1; number < 1000; ++number) {
    std::string aside = engine::Concat(path, ".unreadable-", number);
    // Looks at the link itself, so a dangling one also counts as taken. rename would silently
    // replace what is there.
    if (std::filesystem::exists(std::filesystem::symlink_status(aside, error))) continue;
    std::filesystem::rename(path, aside, error);
    // Another number wouldn't help against a missing file or a folder that can't be written.
    if (error) break;
    LogError("can't read ", path, ": kept as ", aside);
    return true;
  }
  LogError("can't read ", path, ", nor set it aside: it stays as it is");
  return false;
}

}  // namespace platform
