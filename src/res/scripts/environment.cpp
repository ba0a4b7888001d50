/*
 * Runs script modules in one Lua state under limits on memory and instructions. What a script
 * hands out is kept in Lua's registry and reached from C++ by a ScriptRef holding its slot.
 * Lookups and invocations push such values, go through Call, which turns a Lua fault into an
 * exception, and end in Take, which makes a new handle. The recursive mutex guards the state, also
 * when a handle is released.
 */
#include "res/scripts/environment.h"

#include <cstdlib>
#include <lua.hpp>

#include "core/text/number_text.h"
#include "core/text/split.h"
#include "res/scripts/library.h"

namespace game {
namespace {

constexpr std::string_view kModule = "module:";  // begins the place of a fault, before its line
constexpr int kStride = 10000;                   // instructions between two looks at the count
constexpr int64_t kLongestCall = 100'000'000;    // instructions, about a second
constexpr size_t kMostMemory = 128 << 20;        // bytes

void PushArgument(lua_State* lua, bool value) {
  lua_pushboolean(lua, value);
}
void PushArgument(lua_State* lua, int value) {
  lua_pushinteger(lua, value);
}
void PushArgument(lua_State* lua, float value) {
  lua_pushnumber(lua, double(value));
}
void PushArgument(lua_State* lua, const String& value) {
  // None becomes nil. Otherwise the length goes along, so a zero byte inside does not cut the
  // text.
  if (value.IsNone())
    lua_pushnil(lua);
  else
    lua_pushlstring(lua, value.c_str(), value.size());
}

}  // namespace

// What one environment may use up. Only while a script runs: outside of calls Lua has no way to refuse.
struct ScriptLimits {
  size_t bytes = 0;
  int64_t left = 0;  // instructions of this call
  int depth = 0;     // of calls

  static void* Allocate(void* self, void* old, size_t before, size_t size) {
    auto& limits = *static_cast<ScriptLimits*>(self);
    if (!old) before = 0;  // then `before` names a kind of object
    // Shrinking is never refused, since Lua relies on it to succeed.
    if (size > before && limits.depth > 0 && limits.bytes - before + size > kMostMemory) return nullptr;
    void* made = size > 0 ? std::realloc(old, size) : nullptr;
    if (size == 0) std::free(old);
    // A failed growth leaves the old block and the count as they were. The unsigned sum wraps
    // correctly when shrinking: 1000 bytes in use and a block going from 100 to 40 give 940.
    if (made || size == 0) limits.bytes += size - before;
    return made;
  }

  // No C++ object may live here: Lua jumps.
  static void Count(lua_State* lua, lua_Debug*) {
    void* self = nullptr;
    lua_getallocf(lua, &self);
    auto& limits = *static_cast<ScriptLimits*>(self);
    // A call starts with 100,000,000 and loses 10,000 at each look, so the 10,000th look reaches 0
    // and ends it.
    if ((limits.left -= kStride) > 0) return;
    lua_sethook(lua, Count, LUA_MASKCOUNT, 1);  // whoever catches the fault meets the next one at once
    luaL_error(lua, "the script runs too long");
  }
};

ScriptValue::~ScriptValue() {
  // The lock is released at the end of this body, before owner_ goes and perhaps takes the
  // environment and its mutex along.
  ScriptEnvironment::Lock lock(owner_->mutex_);
  luaL_unref(owner_->lua_, LUA_REGISTRYINDEX, slot_);
}

ScriptEnvironment::ScriptEnvironment(std::unique_ptr<ScriptLogger> logger)
    : logger_(std::move(logger)),
      limits_(std::make_unique<ScriptLimits>()),
      lua_(lua_newstate(ScriptLimits::Allocate, limits_.get())) {
  if (!lua_) throw std::bad_alloc();
  OpenScriptLibrary(lua_, logger_.get());
  // luaL_ref pops the top of the stack, so the functions are taken in the reverse of the order in
  // which the library returned them.
  for (int* function : {&getConstructor_, &getMethod_, &getType_}) {
    *function = luaL_ref(lua_, LUA_REGISTRYINDEX);
  }
}

ScriptEnvironment::~ScriptEnvironment() {
  // Closing frees every block through Allocate, so it must happen while limits_ still exists.
  lua_close(lua_);
}

void ScriptEnvironment::LoadModule(std::string_view module, std::string_view symbols) {
  Lock lock(mutex_);
  for (std::string_view line : Split(symbols, '\n')) {
    // Read before the module is loaded, so that syntax faults get a file name too. First lines
    // must ascend, as WithFile searches from the back.
    size_t space = line.find(' ');
    int first = 0;
    if (space != line.npos && ParseNumber(line.substr(0, space), first)) {
      files_.push_back({first, line.substr(space + 1)});
    }
  }
  // The name "=module" makes faults begin with kModule, and "t" refuses byte code.
  if (luaL_loadbufferx(lua_, module.data(), module.size(), "=module", "t") != LUA_OK) {
    std::string fault = lua_tostring(lua_, -1);
    lua_pop(lua_, 1);
    throw std::runtime_error(WithFile(fault));
  }
  Call(lua_, 0);
  lua_pop(lua_, 1);
}

ScriptRef ScriptEnvironment::GetType(const String& name) {
  Lock lock(mutex_);
  lua_rawgeti(lua_, LUA_REGISTRYINDEX, getType_);
  PushArgument(lua_, name);
  Call(lua_, 1);
  return Take(lua_);
}

ScriptRef ScriptEnvironment::GetMethod(const ScriptRef& type, std::string_view name,
                                       const ScriptParams& params) {
  Lock lock(mutex_);
  lua_rawgeti(lua_, LUA_REGISTRYINDEX, getMethod_);
  Push(lua_, type);
  lua_pushlstring(lua_, name.data(), name.size());
  PushArgument(lua_, params);
  Call(lua_, 3);
  return Take(lua_);
}

ScriptRef ScriptEnvironment::GetConstructor(const ScriptRef& type) {
  Lock lock(mutex_);
  lua_rawgeti(lua_, LUA_REGISTRYINDEX, getConstructor_);
  Push(lua_, type);
  Call(lua_, 1);
  return Take(lua_);
}

ScriptRef ScriptEnvironment::NewContext() {
  Lock lock(mutex_);
  lua_newthread(lua_);
  return Take(lua_);
}

ScriptRef ScriptEnvironment::Invoke(const ScriptRef& context, const ScriptRef& method,
                                    const ScriptRef& target, const ScriptArguments& arguments) {
  Lock lock(mutex_);
  Push(lua_, context);
  lua_State* on = lua_tothread(lua_, -1);
  lua_pop(lua_, 1);
  // Room for the method, the target and the arguments, with one slot to spare.
  if (!lua_checkstack(on, int(arguments.size()) + 3)) throw std::runtime_error("scripts call too deeply");
  Push(on, method);
  Push(on, target);
  for (const auto& argument : arguments) {
    std::visit([on](const auto& value) { PushArgument(on, value); }, argument);
  }
  Call(on, int(arguments.size()) + 1);
  return Take(on);
}

ScriptRef ScriptEnvironment::Take(lua_State* from) {
  if (lua_isnil(from, -1)) {
    lua_pop(from, 1);
    return nullptr;
  }
  // luaL_ref pops the value, so the stack is left clean on both paths. The handle shares
  // ownership, so the environment must itself be held by a shared_ptr.
  return std::make_shared<ScriptValue>(shared_from_this(), luaL_ref(from, LUA_REGISTRYINDEX));
}

void ScriptEnvironment::Push(lua_State* to, const ScriptRef& value) {
  if (value)
    lua_rawgeti(to, LUA_REGISTRYINDEX, value->slot_);
  else
    lua_pushnil(to);
}

void ScriptEnvironment::Call(lua_State* on, int arguments) {
  // Only the outermost call refills the count; nested ones draw on what is left. The hook is set
  // anew each time because Count may have left it at every instruction.
  if (limits_->depth++ == 0) limits_->left = kLongestCall;
  lua_sethook(on, ScriptLimits::Count, LUA_MASKCOUNT, kStride);
  int result = lua_pcall(on, arguments, 1, 0);
  --limits_->depth;
  if (result == LUA_OK) return;
  std::string fault = luaL_tolstring(on, -1, nullptr);
  // Two values go: the fault itself and the text luaL_tolstring pushed above it.
  lua_pop(on, 2);
  throw std::runtime_error(WithFile(fault));
}

std::string ScriptEnvironment::WithFile(std::string fault) const {
  size_t end = fault.find(':', kModule.size());
  int line = 0;
  if (!fault.starts_with(kModule) || end == fault.npos ||
      !ParseNumber(fault.substr(kModule.size(), end - kModule.size()), line)) {
    return fault;
  }
  for (auto file = files_.rbegin(); file != files_.rend(); ++file) {
    if (file->firstLine <= line)
      return Concat(file->name, ":", line - file->firstLine + 1, fault.substr(end));
  }
  return fault;
}

}  // namespace game
