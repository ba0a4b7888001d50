// What every script finds before its module is loaded.
#pragma once

struct lua_State;

namespace game {

class ScriptLogger;

// Leaves three functions on the stack: they look up a class by name, a method by class, name and parameters,
// and a constructor by class.
void OpenScriptLibrary(lua_State* lua, ScriptLogger* logger);

}  // namespace game
