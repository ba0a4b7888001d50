/*
 * Prepares a fresh Lua state for scripts: a choice of standard libraries, functions that write to
 * the logger, and a small class system written in Lua. That part's three local functions are left
 * on the stack for the caller to keep, out of reach of scripts as globals.
 */
#include "res/scripts/library.h"

#include <lua.hpp>

#include "engine/log.h"
#include "res/scripts/environment.h"

namespace game {
namespace {

// method() strips blanks, so "int, string" equals the "int,string" a caller asks for; a plain
// function matches only empty parameters. rawget keeps the lookup to the class itself.
// Method.__call lets scripts call a typed method like any other function. A class without New
// still gets a constructor, but one whose New declares parameters gets none.
constexpr const char* kClasses = R"(
local classes, Method = {}, {}
function Method.__call(self, ...) return self.body(...) end

function class(name)
  local made = {}
  made.__index = made
  classes[name] = made
  return made
end

function method(params, body)
  return setmetatable({params = params:gsub("%s", ""), body = body}, Method)
end

local function getType(name) return classes[name] end

local function getMethod(owner, name, params)
  local found = rawget(owner, name)
  if getmetatable(found) == Method then return found.params == params and found.body or nil end
  return params == "" and type(found) == "function" and found or nil
end

local function getConstructor(owner)
  local start = getMethod(owner, "New", "")
  if not start and rawget(owner, "New") then return nil end
  return function()
    local object = setmetatable({}, owner)
    if start then start(object) end
    return object
  end
end

return getType, getMethod, getConstructor
)";

// No C++ object may live here when Lua reports a fault: it jumps.
template <void (ScriptLogger::*Write)(const String&)>
int Log(lua_State* lua) {
  size_t size = 0;
  // This can jump, and so comes before the String is made. Its text stays on Lua's stack, which
  // keeps the pointer valid during the write.
  const char* text = luaL_tolstring(lua, 1, &size);
  auto* logger = static_cast<ScriptLogger*>(lua_touserdata(lua, lua_upvalueindex(1)));
  (logger->*Write)(std::string_view(text, size));
  return 0;
}

void SetFunction(lua_State* lua, const char* name, lua_CFunction function, ScriptLogger* logger) {
  // Lua does not own a light userdata, so the logger must outlive the state.
  lua_pushlightuserdata(lua, logger);
  lua_pushcclosure(lua, function, 1);
  lua_setglobal(lua, name);
}

}  // namespace

void OpenScriptLibrary(lua_State* lua, ScriptLogger* logger) {
  const luaL_Reg libraries[] = {{LUA_GNAME, luaopen_base},       {LUA_STRLIBNAME, luaopen_string},
                                {LUA_TABLIBNAME, luaopen_table}, {LUA_MATHLIBNAME, luaopen_math},
                                {LUA_UTF8LIBNAME, luaopen_utf8}, {LUA_COLIBNAME, luaopen_coroutine}};
  for (const luaL_Reg& library : libraries) {
    luaL_requiref(lua, library.name, library.func, 1);
    lua_pop(lua, 1);
  }
  // They read files, or run code that nobody signed.
  for (const char* name : {"dofile", "loadfile", "load"}) {
    // This has to follow the loop above, because luaopen_base is what sets these globals.
    lua_pushnil(lua);
    lua_setglobal(lua, name);
  }
  SetFunction(lua, "print", Log<&ScriptLogger::Log>, logger);
  SetFunction(lua, "Log", Log<&ScriptLogger::Log>, logger);
  SetFunction(lua, "Log_Warning", Log<&ScriptLogger::Log_Warning>, logger);
  SetFunction(lua, "Log_Error", Log<&ScriptLogger::Log_Error>, logger);
  if (luaL_loadstring(lua, kClasses) != LUA_OK || lua_pcall(lua, 0, 3, 0) != LUA_OK) {
    throw Fault(lua_tostring(lua, -1));
  }
}

}  // namespace game
