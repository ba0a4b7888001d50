// Downloaded files, kept for a few days: each lies in the folder of the UTC day on which it was stored, and
// whole folders go when the client next starts after their time.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/object/string.h"
#include "engine/object/value_type.h"

namespace game {

class ExpireCache {
 public:
  static constexpr int timeout = 3;  // days after the one on which a file was stored

  static String EnsurePath();  // today's folder, with a slash at its end
  static String Save(const String& key,
                     const Bytes& bytes);    // the file's path; throws when it can't be written
  static String GetPath(const String& key);  // for callers that write the file themselves
  // From the newest folder that has it. To keep one longer, save it again unless it is today's.
  static bool TryGetPath(const String& key, String& path, bool& isToday);
  static bool TryLoad(const String& key, Bytes& bytes);

  // Starts again, as a new process would: for tests.
  static void Forget(int64_t today = 0);  // days since 1970, or 0 for the clock's

 private:
  static void Scan();
  static inline String todayPath;
  static inline std::vector<String> dirs;  // today's is the last
  static inline int64_t today_ = 0;
};

}  // namespace game
