// The folders that belong to the client on this machine, and files that are never seen half written.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Both exist, have no slash at their end, and stay the same until the program ends. ISLAND_HOME, read at
// the first use, puts them below one folder.
const std::string& PersistentFolder();
const std::string& CacheFolder();  // may be emptied at any time while the client is closed
// False when one of them can't be written: another takes its place, and is deleted when the program ends.
bool AreFoldersKept();

// None when there is no such file or it can't be read.
std::optional<std::vector<uint8_t>> ReadFile(const std::string& path);

// Replaces the whole file, or leaves the old one as it was. Makes missing folders; only this user may read
// the file. False, with a line in the log, when that failed.
bool WriteFile(const std::string& path, std::span<const uint8_t> bytes);
bool WriteFile(const std::string& path, std::string_view text);

// Renames a file that nobody understands, so that no later write destroys it. False when it is still there.
bool SetAside(const std::string& path);

}  // namespace platform
