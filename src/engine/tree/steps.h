// Who gets which step, and who is leaving. Used by the tree's own files only.
#pragma once

#include "engine/tree/node.h"

namespace engine {

class Steps {
 public:
  static void Enter(Component* component);  // became active
  static void Leave(Component* component);
  static void StartWaiting();
  // Calls one step of all active components that have it.
  static void Run(Component::Trait step, void (Component::*call)());
  static void Forget();  // drops inactive components from the lists

 private:
  struct Queue;
  static Queue& Of(Component::Trait step);
  static void Start(Component* component);
};

class Graveyard {
 public:
  static void Doom(Node* node);
  static void Doom(Component* component);
  static void RemoveDoomed();
  static void Bury(Node* removed);
  static void Bury(Component* removed);
  static void Clear();  // frees the memory
};

class Routines {
 public:
  static RoutineHandle Start(Component* host, Routine routine);
  static void Stop(RoutineHandle handle);
  static void StopAllOf(Component* host);
  static void RunFrame();
  static void RunFrameEnd();
  static void Clear();
};

}  // namespace engine
