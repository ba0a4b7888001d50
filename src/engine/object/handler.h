// Callbacks that can be compared, and events that raise them.
//
//   Handler<int> handler(this, &Screen::OnCount);   // silent once the screen is gone; equal to another
//                                                   // handler of the same object and method
//   Handler<int> other(screen, [](int n) { ... });  // silent once `screen` is gone
//   Handler<int> free([](int n) { ... });           // always called; equal only to its own copies
//
// It also goes where a std::function is taken, such as for the answers to a MessageBox.
#pragma once

#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/log.h"
#include "engine/object/object.h"

namespace engine {

template <class... Args>
class Handler {
 public:
  Handler() = default;  // none: calling it does nothing
  Handler(std::nullptr_t) {}

  template <class T, class M>
  Handler(T* target, void (M::*method)(Args...)) : target_(target), owned_(true) {
    static_assert(sizeof method <= sizeof id_);
    std::memcpy(id_.data(), &method, sizeof method);
    Ptr<T> handle(target);
    call_ = std::make_shared<Call>([handle, method](Args... args) {
      if (T* object = handle.Get()) (object->*method)(std::forward<Args>(args)...);
    });
  }
  template <class F>
    requires std::is_invocable_v<F, Args...>
  Handler(Object* owner, F function) : target_(owner), owned_(true) {
    call_ = std::make_shared<Call>(std::move(function));
    Identify();
  }
  template <class F>
    requires(std::is_invocable_v<F, Args...> && !std::is_same_v<std::remove_cvref_t<F>, Handler>)
  Handler(F function) {
    call_ = std::make_shared<Call>(std::move(function));
    Identify();
  }

  explicit operator bool() const { return call_ && IsAlive(); }
  bool IsAlive() const { return !owned_ || !target_.IsNone(); }
  Object* Target() const { return target_.Raw(); }
  void operator()(Args... args) const {
    if (!*this) return;
    auto keep = call_;  // the handler itself may be overwritten by its own callback
    (*keep)(std::forward<Args>(args)...);
  }
  friend bool operator==(const Handler& a, const Handler& b) {
    return a.owned_ == b.owned_ && a.id_ == b.id_ && a.target_ == b.target_ && !a.call_ == !b.call_;
  }

 private:
  using Call = std::function<void(Args...)>;
  void Identify() {
    const void* address = call_.get();
    std::memcpy(id_.data(), &address, sizeof address);
  }
  std::shared_ptr<Call> call_;
  Ptr<Object> target_;
  std::array<char, 16> id_{};
  bool owned_ = false;
};

// A list of handlers. It is raised over a snapshot: a handler added meanwhile waits for the next time, one
// removed meanwhile is not called any more. An exception ends only the handler that threw it.
template <class... Args>
class Event {
 public:
  void Add(Handler<Args...> handler) { handlers_.push_back(std::move(handler)); }
  void Remove(const Handler<Args...>& handler) {
    auto found = std::find(handlers_.begin(), handlers_.end(), handler);
    if (found != handlers_.end()) handlers_.erase(found);
  }
  void Clear() { handlers_.clear(); }
  bool IsEmpty() const { return handlers_.empty(); }
  void operator()(Args... args) {
    if (handlers_.empty()) return;
    if (handlers_.size() == 1) {
      auto only = handlers_[0];
      Guard("event", [&] { only(args...); });
    } else {
      auto snapshot = handlers_;
      for (auto& handler : snapshot) {
        if (std::find(handlers_.begin(), handlers_.end(), handler) == handlers_.end()) continue;
        Guard("event", [&] { handler(args...); });
      }
    }
    std::erase_if(handlers_, [](const auto& handler) { return !handler.IsAlive(); });
  }

 private:
  std::vector<Handler<Args...>> handlers_;
};

}  // namespace engine
