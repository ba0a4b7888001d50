// What gives a node its behaviour. Derive, override the moments you need, and REGISTER the class.
//
//   class Hopper : public Component {
//     TYPE(Hopper, Component)
//     FIELD(height, float);              // templates set it by name
//     FIELD(shadow, Ptr<Node>);          // the nearest node named "shadow" below this one, unless set
//     ACTION(OnTap);                     // templates' events call it
//     void Started() override;
//     void Frame() override;             // only classes that override a step are called for it
//   };
#pragma once

#include "engine/object/collections.h"
#include "engine/tree/routine.h"

namespace engine {

class Node;

class Component : public Object {
  TYPE(Component, Object)

  // The moments, in the order of a life. All may be overridden; none needs the base called.
  virtual void Created() {}    // inside the call that copies the template, before the copy is placed:
                               // the node has no parent yet; inactive nodes' components too
  virtual void Enabled() {}    // each time it becomes active
  virtual void Started() {}    // once, before its first step; parents before children
  virtual void FixedStep() {}  // 50 times a second of game time
  virtual void Frame() {}      // once a frame
  virtual void LateFrame() {}  // after everybody's Frame, routines and tweens
  virtual void Disabled() {}   // each time it becomes inactive, and before Destroyed
  virtual void Destroyed() {}  // once
  // Who comes first in each step: higher priorities before lower ones.
  virtual int Priority() const { return 0; }
  // Called on a copy for what its FIELDs do not hold, after they were copied.
  virtual void CopiedFrom(const Component& original) {}

  Node& Owner() const { return *node_; }  // the node it belongs to
  bool IsAlive() const { return node_ != nullptr; }

  // Switched on itself; IsActive also needs an active node. A switched-off component gets no moments and no
  // events, but its methods work.
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActive() const { return active_; }

  // Removes this component from its node: at the end of the frame, or at once.
  void Destroy();
  void DestroyNow();

  // Runs until it ends, is stopped, or the node is switched off or destroyed. Its first step runs in this
  // call.
  RoutineHandle StartRoutine(Routine routine);
  void StopRoutine(RoutineHandle handle);
  void StopAllRoutines();

  // Short for Owner().Get<T>().
  template <class T>
  T* Get() const;

  enum Trait : uint32_t {
    kHasFrame = 1,
    kHasFixedStep = 2,
    kHasLateFrame = 4,
    kDraws = 8,
    kIsComponent = 16,
    kIsRow = 32
  };
  template <class T>
  static constexpr uint32_t kTraits = [] {
    using Step = void (Component::*)();  // the type of a step that no class below overrides
    uint32_t traits = kIsComponent;
    if (!std::is_same_v<decltype(&T::Frame), Step>) traits |= kHasFrame;
    if (!std::is_same_v<decltype(&T::FixedStep), Step>) traits |= kHasFixedStep;
    if (!std::is_same_v<decltype(&T::LateFrame), Step>) traits |= kHasLateFrame;
    if (requires { T::kIsGraphic; }) traits |= kDraws;
    if (requires { T::kIsListRow; }) traits |= kIsRow;
    return traits;
  }();

 private:
  friend class Node;
  friend class Steps;
  friend class Graveyard;
  friend class TemplateBuilder;
  Node* node_ = nullptr;
  Component* twin_ = nullptr;  // its copy, while a copy is being made
  bool enabled_ = true;
  bool active_ = false;
  bool created_ = false;
  bool started_ = false;
  bool doomed_ = false;
  bool listed_ = false;  // in the lists of those that get steps
  bool hosts_ = false;   // has had a routine
};

}  // namespace engine
