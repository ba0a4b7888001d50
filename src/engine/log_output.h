// Who reads the log. Whoever writes needs log.h.
#pragma once

namespace engine {

// For the program's start. Off: lines reach only the listener.
void WriteLogToErrors(bool on);
// For those whose lines are long: does anybody read them?
bool IsLogRead();

}  // namespace engine
