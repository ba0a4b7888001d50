// What the game asks about the machine it runs on.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace platform {

enum class Network { None, Mobile, Other };

struct Device {
  static constexpr const char* kVersion = "3.0.9";  // of the installed client
  static constexpr const char* kBundleId = "com.kestrin.island";

  // Filled at the first use. Tests and the shell of a phone may put other values in their place.
  static Device& Instance();

  int memoryMB = 0;
  int language = 40;  // as platforms number them: 6 Chinese, 10 English, 40 and 41 Simplified and Traditional
  // A desktop doesn't pay by the byte, and its servers may run on itself: it always counts as connected.
  Network network = Network::Other;
  std::string model;
  std::string id;                                    // 32 hex digits, drawn once for this user and machine
  std::function<void(const std::string& url)> open;  // hands an address or a path to the desktop

  void OpenBrowser(const std::string& url) const;  // web addresses only
};

std::string NewGuid();  // 32 hex digits, drawn from the system's source for secrets

int UtcOffset(int64_t time);  // of the local time then, in seconds, positive to the east

struct Heap {
  size_t used = 0, reserved = 0;  // bytes
};
Heap HeapUse();

}  // namespace platform
