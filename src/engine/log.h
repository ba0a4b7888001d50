// The log, and the one kind of exception that marks a bug of ours.
//
// Bad data and bad answers are values and a log line; a bug throws Fault. Whoever calls back into
// game code does it inside Guard, which logs the fault and ends only that callback.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/object/string.h"

namespace engine {

class Fault : public std::logic_error {
 public:
  using std::logic_error::logic_error;
};

enum class LogLevel { Info, Warning, Error };

void WriteLog(LogLevel level, std::string_view text);

template <class... Parts>
void LogInfo(const Parts&... parts) {
  WriteLog(LogLevel::Info, Concat(parts...));
}
template <class... Parts>
void LogWarning(const Parts&... parts) {
  WriteLog(LogLevel::Warning, Concat(parts...));
}
template <class... Parts>
void LogError(const Parts&... parts) {
  WriteLog(LogLevel::Error, Concat(parts...));
}

// Every line also goes to the listener; tests use it to fail on errors. Returns the one before.
using LogListener = std::function<void(LogLevel, std::string_view)>;
LogListener SetLogListener(LogListener listener);

// Logs the exception being handled, with the place that called back.
void LogCurrentException(std::string_view where);

// Runs a callback; an exception is logged and ends only this callback. False when there was one.
template <class Callback>
bool Guard(std::string_view where, Callback&& callback) {
  try {
    callback();
    return true;
  } catch (...) {
    LogCurrentException(where);
    return false;
  }
}

}  // namespace engine
