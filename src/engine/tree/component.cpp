/*
 * Passes a component's requests on to its node, the Graveyard and Routines, and keeps the
 * component's own flags in step.
 */
#include "engine/tree/component.h"

#include "engine/log.h"
#include "engine/tree/node.h"
#include "engine/tree/steps.h"

namespace engine {

REGISTER(Component, "Component")

void Component::SetEnabled(bool enabled) {
  enabled_ = enabled;
  if (node_ && node_->live_) node_->UpdateComponent(this);
}

void Component::Destroy() {
  doomed_ = true;
  Graveyard::Doom(this);
}

void Component::DestroyNow() {
  if (!node_) return;
  // Disabled and Destroyed run in here, so this comes before the Graveyard gets the component.
  node_->RemoveComponent(this);
  Graveyard::Bury(this);
}

RoutineHandle Component::StartRoutine(Routine routine) {
  hosts_ = true;
  return Routines::Start(this, std::move(routine));
}

void Component::StopRoutine(RoutineHandle handle) {
  Routines::Stop(handle);
}

void Component::StopAllRoutines() {
  if (hosts_) Routines::StopAllOf(this);
}

}  // namespace engine
