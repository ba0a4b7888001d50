/*
 * Ties a component to a script object: Created makes the object, and Forward looks up each
 * message's method once and invokes it on that object. Pointer messages are worked out once a
 * frame from the hover flags and Input.
 */
#include "res/scripts/script_proxy.h"

#include "engine/input/input.h"
#include "engine/log.h"
#include "res/scripts/script_host.h"

namespace game {

REGISTER(ScriptProxy, "ScriptProxy")

void ScriptProxy::Created() {
  t = ScriptHost::Env().GetType(scriptName);
  if (!t) return LogError("未找到脚本类型: ", scriptName);
  ScriptRef constructor = ScriptHost::Env().GetConstructor(t);
  if (!constructor) return LogError("未找到脚本类型的构造函数: ", scriptName);
  obj = ScriptHost::Env().Invoke(ScriptHost::Context(), constructor, nullptr);
  if (obj) Forward("Created");
}

void ScriptProxy::Started() {
  Forward("Started");
  abc(1, "");
}

void ScriptProxy::Frame() {
  // Pointer messages reach the script before its own Frame of the same frame.
  ForwardPointer();
  Forward("Frame");
}

ScriptRef ScriptProxy::GetMethod(std::string_view message, std::initializer_list<const char*> types) {
  // The message alone is the key, so it must always be forwarded with the same types. A missing
  // method is remembered as none, which spares asking Lua again every frame.
  if (auto known = methods.find(message); known != methods.end()) return known->second;
  if (!t) return methods[message] = nullptr;
  auto [params, isNew] = methodParamsMap.try_emplace(message, "");
  if (isNew) {
    std::string text;
    for (const char* type : types) text += (text.empty() ? "" : ",") + std::string(type);
    params->second = text;
  }
  return methods[message] = ScriptHost::Env().GetMethod(t, message, params->second);
}

void ScriptProxy::Invoke(const ScriptRef& method, const ScriptArguments& arguments) {
  Guard(scriptName, [&] { ScriptHost::Env().Invoke(ScriptHost::Context(), method, obj, arguments); });
}

void ScriptProxy::OnPointerEnter(PointerEvent*) {
  isOver_ = true;
  Forward("PointerEnter");
}

void ScriptProxy::OnPointerExit(PointerEvent*) {
  isOver_ = false;
  Forward("PointerExit");
}

// A finger that goes up has left before this frame's work.
void ScriptProxy::ForwardPointer() {
  // Keeps last frame's hover for the click: a finger lifted now has already cleared isOver_, yet
  // wasOver is still true and PointerClick follows PointerUp.
  bool wasOver = std::exchange(wasOver_, isOver_);
  if (isOver_) Forward("PointerOver");
  if (isOver_ && Input::PointerWentDown()) {
    isPressed_ = true;
    Forward("PointerDown");
  } else if (isPressed_ && Input::IsPointerHeld()) {
    Forward("PointerDrag");
  }
  if (!isPressed_ || !Input::PointerWentUp()) return;
  isPressed_ = false;
  Forward("PointerUp");
  if (wasOver && !Input::WasPointerCancelled()) Forward("PointerClick");
}

}  // namespace game
