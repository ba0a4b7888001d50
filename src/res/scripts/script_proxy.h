// Gives a node the behaviour of a script class: each moment of this component goes to the method of the same
// name of an object of that class.
//
//   敌人: Image picture=UI/Icon/dice.png ScriptProxy scriptName=Village.Wanderer
//
// Created, Started, Enabled, Frame, LateFrame, FixedStep, Disabled, Destroyed; and of the pointer, which is
// not kept from anybody else: PointerEnter, PointerOver (each frame), PointerExit, PointerDown, PointerDrag
// (each frame after it, wherever the pointer is), PointerUp, PointerClick (released over the node); and all
// of engine/tree/moments.h.
#pragma once

#include <unordered_map>

#include "engine/input/pointer.h"
#include "engine/tree/component.h"
#include "engine/tree/moments.h"
#include "res/scripts/environment.h"

namespace game {

class ScriptProxy : public Component, public HandlesHover, public HearsMoments {
  TYPE(ScriptProxy, Component)
  FIELD(scriptName, String);

  void Created() override;
  void Started() override;
  void Enabled() override { Forward("Enabled"); }
  void Frame() override;
  void LateFrame() override { Forward("LateFrame"); }
  void FixedStep() override { Forward("FixedStep"); }
  void Disabled() override { Forward("Disabled"); }
  void Destroyed() override { Forward("Destroyed"); }
  void OnPointerEnter(PointerEvent*) override;
  void OnPointerExit(PointerEvent*) override;
  void ApplicationQuits() override { Forward("ApplicationQuits"); }
  void ApplicationPaused(bool paused) override { Forward("ApplicationPaused", paused); }
  void ApplicationFocused(bool focused) override { Forward("ApplicationFocused", focused); }
  void ParentChanges() override { Forward("ParentChanges"); }
  void ParentChanged() override { Forward("ParentChanged"); }
  void ChildrenChanged() override { Forward("ChildrenChanged"); }
  void SizeChanged() override { Forward("SizeChanged"); }
  void BecameVisible() override { Forward("BecameVisible"); }
  void BecameInvisible() override { Forward("BecameInvisible"); }

  // Does nothing unless the class declares it with these types. Messages are named by literals.
  template <class... Arguments>
  void Forward(std::string_view message, const Arguments&... arguments) {
    ScriptRef method = GetMethod(message, {kScriptType<Arguments>...});
    if (method) Invoke(method, {arguments...});
  }
  void abc(int abc, const String& def) { Forward("abc", abc, def); }

 private:
  ScriptRef GetMethod(std::string_view message, std::initializer_list<const char*> types);
  void Invoke(const ScriptRef& method, const ScriptArguments& arguments);
  void ForwardPointer();

  ScriptRef t, obj;
  std::unordered_map<std::string_view, ScriptRef> methods;  // none for what the class lacks
  static inline std::unordered_map<std::string_view, ScriptParams> methodParamsMap;
  bool isOver_ = false, wasOver_ = false, isPressed_ = false;
};

}  // namespace game
