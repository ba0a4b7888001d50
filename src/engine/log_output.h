// Where the log goes. To write to it, log.h is enough.
#pragma once

namespace engine {

// For the program's start. Off: lines reach only the listener.
void WriteLogToErrors(bool on);
// Whether anybody reads the log: ask before making a long line.
bool IsLogRead();

}  // namespace engine
