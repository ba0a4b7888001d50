/*
 * Creates the shared interpreter on first use, loads the module into it, and gives each thread a
 * Lua stack of its own.
 */
#include "res/scripts/script_host.h"

#include "engine/log.h"
#include "res/res2.h"

namespace game {
namespace {

constexpr const char *kModule = "Hotfix.dll.bytes", *kSymbols = "Hotfix.pdb.bytes";

struct ActiveContext {
  ScriptEnvironment* owner = nullptr;
  ScriptRef context;
};
thread_local ActiveContext active;

}  // namespace

void ScriptHost::Logger::Log(const String& text) {
  LogInfo(text);
}
void ScriptHost::Logger::Log_Warning(const String& text) {
  LogWarning(text);
}
void ScriptHost::Logger::Log_Error(const String& text) {
  LogError(text);
}

ScriptEnvironment& ScriptHost::Env() {
  std::lock_guard lock(syncRoot);
  if (!env) {
    // Stored before the module is loaded: if that throws, later calls find the environment and do
    // not try again. LoadModule runs under syncRoot and must not call Env, which would lock it
    // twice.
    env = std::make_shared<ScriptEnvironment>(std::make_unique<Logger>());
    LoadModule();
  }
  return *env;
}

void ScriptHost::LoadModule() {
  if (!HasResource(kModule)) return;
  if (!Res2::IsTrusted(kModule)) return LogError("not signed, and so not run: ", kModule);
  Ref<TextAsset> module = Res2::Load<TextAsset>(kModule), symbols;
  if (HasResource(kSymbols)) symbols = Res2::Load<TextAsset>(kSymbols);
  if (module) env->LoadModule(module->text, symbols ? std::string_view(symbols->text) : std::string_view());
}

const ScriptRef& ScriptHost::Context() {
  ScriptEnvironment& owner = Env();
  // The old context keeps its environment alive, so a new one cannot turn up at the same address
  // and be mistaken for it.
  if (active.owner != &owner) active = {&owner, owner.NewContext()};
  return active.context;
}

void ScriptHost::Forget() {
  std::lock_guard lock(syncRoot);
  active = {};
  env = nullptr;
}

}  // namespace game
