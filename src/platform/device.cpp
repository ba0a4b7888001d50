/*
 * Gathers facts about the computer and its user, and hands addresses to the desktop.
 * Device::Instance collects most of them once, at its first use, and keeps them in one shared
 * object; the id comes from a file, so it stays the same across starts. Time offsets and heap use
 * are asked of the system afresh at each call.
 */
#include "platform/device.h"

#include <malloc.h>
#include <openssl/rand.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <ctime>
#include <fstream>
#include <thread>

#include "engine/log.h"
#include "platform/files.h"

namespace platform {
namespace {

int MemoryMB() {
  // Multiplied in 64 bits, then shifted down to megabytes: 4194304 pages of 4096 bytes give 16384.
  return int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
}

// The game is Chinese where nobody asked for another language.
int LanguageCode() {
  std::string name;
  // The first one that isn't empty wins, in the order of precedence that POSIX gives them.
  for (const char* setting : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(setting);
    if (value && *value) {
      name = value;
      break;
    }
  }
  // Has to come before the test for zh, which would match these too.
  if (name.starts_with("zh_TW") || name.starts_with("zh_HK")) return 41;
  // The C and POSIX locales count as no choice. So C.UTF-8 gives 40, and de_DE.UTF-8 gives 10.
  return name.empty() || name.starts_with("zh") || name.starts_with("C") || name == "POSIX" ? 40 : 10;
}

std::string Model() {
  std::string name;
  // If the file can't be read, the name stays empty and PC stands in.
  std::getline(std::ifstream("/sys/devices/virtual/dmi/id/product_name"), name);
  return name.empty() ? "PC" : name;
}

std::string Id() {
  std::string path = PersistentFolder() + "/device-id";
  auto known = ReadFile(path);
  // A file of any other length is taken as damaged, and a new id replaces it.
  if (known && known->size() == 32) return {known->begin(), known->end()};
  std::string id = NewGuid();
  WriteFile(path, id);
  return id;
}

void OpenOnDesktop(const std::string& what) {
  const char* arguments[] = {"xdg-open", what.c_str(), nullptr};
  // A browser that stays open must not hold the pipe whose end tells the server to stop.
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  // Closes everything above standard error in the child, which keeps only the three standard
  // streams.
  posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
  pid_t child;
  int error = posix_spawnp(&child, arguments[0], &actions, nullptr, const_cast<char**>(arguments), environ);
  posix_spawn_file_actions_destroy(&actions);
  if (error != 0) {
    engine::LogWarning("nothing here can open ", what);
    return;
  }
  // Someone has to collect the child's exit status, or it stays a zombie. A detached thread does
  // it, so the game doesn't wait for the browser.
  std::thread([child] { waitpid(child, nullptr, 0); }).detach();
}

}  // namespace

Device& Device::Instance() {
  static Device device{MemoryMB(), LanguageCode(), Network::Other, Model(), Id(), OpenOnDesktop};
  return device;
}

void Device::OpenBrowser(const std::string& url) const {
  // The desktop's opener would take paths and other schemes as well, so these are turned away
  // here.
  if (url.starts_with("http://") || url.starts_with("https://")) return open(url);
  engine::LogWarning("not a web address: ", url);
}

std::string NewGuid() {
  uint8_t bytes[16];
  if (RAND_bytes(bytes, sizeof bytes) != 1) throw engine::Fault("no random numbers here");
  std::string digits;
  for (uint8_t byte : bytes) {
    // High half first: 0x3F becomes 3f.
    digits += "0123456789abcdef"[byte >> 4];
    digits += "0123456789abcdef"[byte & 15];
  }
  return digits;
}

int UtcOffset(int64_t time) {
  std::time_t then = time;
  std::tm local;
  // localtime_r isn't required to read the time zone setting itself.
  tzset();
  localtime_r(&then, &local);
  // Depends on the moment asked about, as summer time shifts it. Eight hours east is 28800.
  return int(local.tm_gmtoff);
}

Heap HeapUse() {
  struct mallinfo2 info = mallinfo2();
  // Large blocks are mapped outside the arena and counted apart, so they are added to both sums.
  return {info.uordblks + info.hblkhd, info.arena + info.hblkhd};
}

}  // namespace platform
