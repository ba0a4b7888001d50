/*
 * Writes log lines to the standard error stream and to one listener, with a mutex around the
 * output and the listener's exchange.
 */
#include "engine/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/log_output.h"

namespace engine {
namespace {
std::mutex mutex;
LogListener current;
std::atomic<bool> toErrors = true;
}  // namespace

void WriteLog(LogLevel level, std::string_view text) {
  static const char* const names[] = {"", "warning: ", "ERROR: "};
  LogListener listener;
  {
    std::lock_guard lock(mutex);
    if (toErrors) std::fprintf(stderr, "%s%.*s\n", names[int(level)], int(text.size()), text.data());
    // Copied under the lock and called after it, so that a listener may itself log or set another
    // listener without a deadlock.
    listener = current;
  }
  if (listener) listener(level, text);
}

void WriteLogToErrors(bool on) {
  toErrors = on;
}

bool IsLogRead() {
  std::lock_guard lock(mutex);
  return toErrors || current;
}

LogListener SetLogListener(LogListener listener) {
  std::lock_guard lock(mutex);
  std::swap(listener, current);
  return listener;
}

void LogCurrentException(std::string_view where) {
  try {
    // Rethrows to learn the type; outside a catch block this would end the program.
    throw;
  } catch (const std::exception& error) {
    LogError(where, ": ", error.what());
  } catch (...) {
    LogError(where, ": unknown exception");
  }
}

}  // namespace engine
