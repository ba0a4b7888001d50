// For the program's start only; whoever logs needs log.h.
#pragma once

namespace engine {

// Off: lines reach only the listener.
void WriteLogToErrors(bool on);

}  // namespace engine
