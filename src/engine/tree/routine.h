// Routines: flows that go on over several frames.
//
//   Routine Screen::Flash(Ptr<Screen> self, int times) {   // a function, parameters by value; never a
//     for (int i = 0; i < times; ++i) {                     // lambda with captures
//       co_await Seconds(0.2f);                             // nothing richer than this in one expression
//       self->Toggle();
//     }
//   }
//   StartRoutine(Flash(this, 3));
//
// The first step runs inside the call that starts it; NextFrame goes on in the next frame, never in this one.
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>

namespace engine {

struct RoutineWait {
  enum Kind { Frame, Time, FrameEnd } kind;
  float seconds = 0;
  bool await_ready() const noexcept { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> routine) const noexcept {
    routine.promise().wait = *this;
  }
  void await_resume() const noexcept {}
};
inline RoutineWait NextFrame() {
  return {RoutineWait::Frame};
}
inline RoutineWait Seconds(float seconds) {
  return {RoutineWait::Time, seconds};
}  // of game time
inline RoutineWait EndOfFrame() {
  return {RoutineWait::FrameEnd};
}

class Routine {
 public:
  struct promise_type {
    RoutineWait wait{RoutineWait::Frame};
    std::exception_ptr fault;
    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { fault = std::current_exception(); }
  };
  using Handle = std::coroutine_handle<promise_type>;

  explicit Routine(Handle handle) : handle_(handle) {}
  Routine(Routine&& other) noexcept : handle_(other.handle_) { other.handle_ = {}; }
  Routine(const Routine&) = delete;
  ~Routine() {
    if (handle_) handle_.destroy();
  }
  Handle Release() {
    Handle handle = handle_;
    handle_ = {};
    return handle;
  }

 private:
  Handle handle_;
};

// Names a running routine; 0 names none.
struct RoutineHandle {
  uint64_t id = 0;
  explicit operator bool() const { return id != 0; }
  friend bool operator==(RoutineHandle, RoutineHandle) = default;
};
bool IsRunning(RoutineHandle handle);

}  // namespace engine
