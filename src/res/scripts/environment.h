// The interpreter of script modules: Lua, without files, processes, network or ready-made byte code.
//
// A module declares classes, and with each method the types of its parameters:
//
//   local Abc = class "HoxFixCode.Abc"
//   function Abc:New() self.count = 0 end                    -- may be missing
//   function Abc:Frame() self.count = self.count + 1 end
//   Abc.abc = method("int,string", function(self, abc, def) Log(11) end)
#pragma once

#include <memory>
#include <mutex>
#include <string_view>
#include <variant>
#include <vector>

#include "core/game.h"
#include "engine/object/string.h"

struct lua_State;

namespace game {

class ScriptEnvironment;

// Where scripts write to.
class ScriptLogger {
 public:
  virtual ~ScriptLogger() = default;
  virtual void Log(const String& text) = 0;
  virtual void Log_Warning(const String& text) = 0;
  virtual void Log_Error(const String& text) = 0;
};

// A class, a method, an object or a thread's stack, kept until the last handle has gone.
class ScriptValue {
 public:
  ScriptValue(std::shared_ptr<ScriptEnvironment> owner, int slot) : owner_(std::move(owner)), slot_(slot) {}
  ~ScriptValue();
  ScriptValue(const ScriptValue&) = delete;

 private:
  friend class ScriptEnvironment;
  std::shared_ptr<ScriptEnvironment> owner_;
  int slot_;
};
using ScriptRef = std::shared_ptr<const ScriptValue>;

// Parameter types as a class declares them: "int,string".
using ScriptParams = String;
template <class T>
inline constexpr const char* kScriptType = nullptr;
template <>
inline constexpr const char* kScriptType<bool> = "bool";
template <>
inline constexpr const char* kScriptType<int> = "int";
template <>
inline constexpr const char* kScriptType<float> = "float";
template <>
inline constexpr const char* kScriptType<String> = "string";
using ScriptArguments = std::vector<std::variant<bool, int, float, String>>;

// Threads take turns. A script that runs too long or takes too much memory is ended. Faults of scripts are
// thrown as std::runtime_error, with file and line.
class ScriptEnvironment : public std::enable_shared_from_this<ScriptEnvironment> {
 public:
  explicit ScriptEnvironment(std::unique_ptr<ScriptLogger> logger);
  ~ScriptEnvironment();
  ScriptEnvironment(const ScriptEnvironment&) = delete;

  // The symbols say which lines of the module come from which file: "1 pets/feeding.lua", one a line.
  void LoadModule(std::string_view module, std::string_view symbols = {});

  // None when there is no such class, or when the class itself declares no such method.
  ScriptRef GetType(const String& name);
  ScriptRef GetMethod(const ScriptRef& type, std::string_view name, const ScriptParams& params);
  ScriptRef GetConstructor(const ScriptRef& type);  // without parameters

  ScriptRef NewContext();
  // The method's result, none when it is nil; a constructor's is the new object.
  ScriptRef Invoke(const ScriptRef& context, const ScriptRef& method, const ScriptRef& target,
                   const ScriptArguments& arguments = {});

 private:
  friend class ScriptValue;
  struct File {
    int firstLine;
    String name;
  };
  using Lock = std::lock_guard<std::recursive_mutex>;
  ScriptRef Take(lua_State* from);  // what lies on top; none for nil
  void Push(lua_State* to, const ScriptRef& value);
  void Call(lua_State* on, int arguments);  // leaves one result
  std::string WithFile(std::string fault) const;

  std::unique_ptr<ScriptLogger> logger_;
  std::unique_ptr<struct ScriptLimits> limits_;
  std::recursive_mutex mutex_;
  lua_State* lua_;
  std::vector<File> files_;
  int getType_ = 0, getMethod_ = 0, getConstructor_ = 0;
};

}  // namespace game
