/*
 * Runs coroutines on behalf of host components, over several frames. Start takes over the
 * coroutine and runs its first step at once; RunFrame and RunFrameEnd resume those whose wait is
 * over. Stopping only sets a flag, and the sweep at the end of RunDue destroys the coroutine, so a
 * step may stop itself or others while the list is walked.
 */
#include "engine/tree/routine.h"

#include <memory>
#include <vector>

#include "engine/log.h"
#include "engine/tree/stage.h"
#include "engine/tree/steps.h"

namespace engine {
namespace {

struct Running {
  uint64_t id;
  Routine::Handle handle;
  Ptr<Component> host;
  double wakeTime = 0;
  int frame = 0;  // of its last step
  bool stopped = false;
  bool stepping = false;
};

// Held by pointer, so that a reference to an entry stays valid when a step starts another routine
// and the list grows.
std::vector<std::unique_ptr<Running>> routines;
uint64_t lastId = 0;

void Step(Running& routine) {
  routine.stepping = true;
  Guard("routine", [&] {
    routine.handle.resume();
    auto& promise = routine.handle.promise();
    // After a fault the coroutine stands at its final suspend, so done() below is true and the
    // routine counts as stopped.
    if (promise.fault) std::rethrow_exception(std::exchange(promise.fault, nullptr));
  });
  routine.stepping = false;
  routine.frame = Clock::FrameCount();
  if (routine.handle.done()) {
    routine.stopped = true;
  } else if (routine.handle.promise().wait.kind == RoutineWait::Time) {
    // Seconds(0.2f) awaited at time 1.0 is due in the first frame at 1.2 or later.
    routine.wakeTime = Clock::Time() + routine.handle.promise().wait.seconds;
  }
}

template <class Due>
void RunDue(Due due) {
  size_t count = routines.size();  // those that start now have had their step
  for (size_t i = 0; i < count; ++i) {
    Running& routine = *routines[i];
    // With its host gone, a routine ends without another step.
    if (!routine.stopped && !routine.host) routine.stopped = true;
    if (!routine.stopped && due(routine, routine.handle.promise().wait)) Step(routine);
  }
  std::erase_if(routines, [](auto& routine) {
    // A coroutine in the middle of a step isn't suspended, and only a suspended one may be
    // destroyed.
    if (!routine->stopped || routine->stepping) return false;
    routine->handle.destroy();
    return true;
  });
}

}  // namespace

RoutineHandle Routines::Start(Component* host, Routine routine) {
  routines.push_back(std::make_unique<Running>(Running{++lastId, routine.Release(), host}));
  Running& running = *routines.back();
  Step(running);
  return {running.id};
}

void Routines::Stop(RoutineHandle handle) {
  for (auto& routine : routines) {
    if (routine->id == handle.id) routine->stopped = true;
  }
}

void Routines::StopAllOf(Component* host) {
  for (auto& routine : routines) {
    if (routine->host == host) routine->stopped = true;
  }
}

void Routines::RunFrame() {
  RunDue([](Running& routine, const RoutineWait& wait) {
    if (wait.kind == RoutineWait::Time) return Clock::Time() >= routine.wakeTime;
    return wait.kind == RoutineWait::Frame && routine.frame < Clock::FrameCount();
  });
}

void Routines::RunFrameEnd() {
  RunDue([](Running&, const RoutineWait& wait) { return wait.kind == RoutineWait::FrameEnd; });
}

void Routines::Clear() {
  for (auto& routine : routines) routine->stopped = true;
  RunDue([](Running&, const RoutineWait&) { return false; });
}

bool IsRunning(RoutineHandle handle) {
  for (auto& routine : routines) {
    if (routine->id == handle.id) return !routine->stopped;
  }
  return false;
}

}  // namespace engine
