/*
 * Keeps files in one folder per day and works out at the first use which folders still count. Scan
 * does this: it deletes what is too old, lists the rest from old to new with today's at the end,
 * and sets todayPath, which also marks the scan as done. Lookups walk that list backwards, while
 * writes go to today's folder alone. The day stays that of the scan, even past midnight, until
 * Forget clears the shared state.
 */
#include "core/save/expire_cache.h"

#include <algorithm>
#include <filesystem>

#include "core/calendar.h"
#include "core/save/file_name.h"
#include "core/text/number_text.h"
#include "core/time_util.h"
#include "platform/files.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// Folders are named by midnight in units of 100 ns since the year 1, with a bit that says UTC.
constexpr int64_t kTicksOfDay = 864'000'000'000, kDaysTo1970 = 719'162, kUtc = int64_t(1) << 62;

String FolderName(int64_t day) {
  return Concat(long((day + kDaysTo1970) * kTicksOfDay | kUtc));
}

// The mask drops the two top bits and the division drops the time of day: 621355968000000000 gives
// 719162 days since the year 1, and so day 0.
int64_t DayOf(int64_t name) {
  return (name & (kUtc - 1)) / kTicksOfDay - kDaysTo1970;
}

}  // namespace

void ExpireCache::Forget(int64_t today) {
  todayPath = nullptr;
  dirs.clear();
  today_ = today;
}

// Creates nothing, so that the cache can be read even when the disk is full.
void ExpireCache::Scan() {
  if (!todayPath.IsNone()) return;
  if (!today_) today_ = Calendar{}.DayOf(int64_t(TimeUtil::UnixTimestampNow()));
  std::string root = platform::CacheFolder() + "/expire/";
  std::error_code ignored;
  std::vector<std::pair<int64_t, String>> kept;
  for (const auto& entry : fs::directory_iterator(root, ignored)) {
    if (!entry.is_directory()) continue;
    int64_t name = 0;
    // With a timeout of 3 and today at day 100, folders of day 97 and later stay and 96 goes. A
    // folder whose name is no number goes too.
    if (ParseNumber(entry.path().filename().string(), name) && today_ - DayOf(name) <= timeout) {
      kept.emplace_back(name, Concat(entry.path().string(), "/"));
    } else {
      fs::remove_all(entry.path(), ignored);
    }
  }
  std::sort(kept.begin(), kept.end());
  for (auto& [name, path] : kept) dirs.push_back(path);
  todayPath = Concat(root, FolderName(today_), "/");
  // Today's folder may already be on the disk. Taken out first, it stands in the list once, and
  // last even when another bears a later day.
  std::erase(dirs, todayPath);
  dirs.push_back(todayPath);
}

String ExpireCache::EnsurePath() {
  Scan();
  fs::create_directories(todayPath.str());
  return todayPath;
}

String ExpireCache::GetPath(const String& key) {
  // A refused key throws here, before any folder is made.
  RequireInside(key);
  return EnsurePath() + key;
}

String ExpireCache::Save(const String& key, const Bytes& bytes) {
  String path = GetPath(key);
  if (!platform::WriteFile(path.str(), bytes)) throw std::runtime_error(Concat("cannot write ", path));
  return path;
}

bool ExpireCache::TryGetPath(const String& key, String& path, bool& isToday) {
  path = nullptr;
  isToday = false;
  RequireInside(key);
  Scan();
  for (auto folder = dirs.rbegin(); folder != dirs.rend(); ++folder) {
    String candidate = *folder + key;
    std::error_code missing;
    if (!fs::is_regular_file(candidate.str(), missing)) continue;
    path = candidate;
    isToday = *folder == todayPath;
    return true;
  }
  return false;
}

bool ExpireCache::TryLoad(const String& key, Bytes& bytes) {
  bytes.clear();
  String path;
  bool isToday;
  // TryGetPath sets isToday on each way out, so it needs no value here.
  if (!TryGetPath(key, path, isToday)) return false;
  auto file = platform::ReadFile(path.str());
  if (file) bytes = std::move(*file);
  return file.has_value();
}

}  // namespace game
