// Holds the one interpreter and what was loaded into it: the module that comes in the packages.
#pragma once

#include "res/scripts/environment.h"

namespace game {

class ScriptHost {
 public:
  class Logger : public ScriptLogger {
   public:
    void Log(const String& text) override;
    void Log_Warning(const String& text) override;
    void Log_Error(const String& text) override;
  };

  // Made on first use. Throws then when the module is faulty, and from then on stays without it.
  static ScriptEnvironment& Env();
  static const ScriptRef& Context();  // the calling thread's own

  static void Forget();  // starts over, as a new process would: for tests

 private:
  static void LoadModule();
  static inline std::mutex syncRoot;
  static inline std::shared_ptr<ScriptEnvironment> env;
};

}  // namespace game
