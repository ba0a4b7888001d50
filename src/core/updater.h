// The frame hub: per-frame work, clean-up and routines for code that belongs to no node, and the way for
// other threads to hand work to the main thread.
#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <mutex>

#include "core/cached.h"
#include "engine/object/handler.h"
#include "engine/tree/component.h"

namespace game {

// Handlers in the order of their priority, highest first. One that throws ends the round it is in.
class PriorityEvent {
 public:
  void Add(Handler<> action, int priority = 0);
  void Remove(const Handler<>& action);  // the first equal one, whatever its priority
  void Remove(const Handler<>& action, int) { Remove(action); }
  void Clear() { handles_.Clear(); }
  void Invoke();

 private:
  struct Item {
    Handler<> action;
    int priority;
    friend bool operator==(const Item& a, const Item& b) {
      return a.priority == b.priority && a.action == b.action;
    }
  };
  static void Sort(std::vector<Item>& items, int low0, int high0);
  CachedList<Item> handles_;
  bool dirty_ = true;
};

// A queue that several threads may use.
template <class T>
class SafedQueue {
 public:
  SafedQueue() = default;
  template <class Items>
  explicit SafedQueue(const Items& items) {
    EnqueueRange(items);
  }
  int Count() const { return count_; }  // a hint, read without the lock
  void Enqueue(T item) {
    std::lock_guard lock(mutex_);
    queue_.push_back(std::move(item));
    count_ = int(queue_.size());
  }
  template <class Items>
  void EnqueueRange(const Items& items) {
    std::lock_guard lock(mutex_);
    queue_.insert(queue_.end(), std::begin(items), std::end(items));
    count_ = int(queue_.size());
  }
  bool TryDequeue(T& item) {
    std::lock_guard lock(mutex_);
    if (queue_.empty()) return false;
    item = std::move(queue_.front());
    queue_.pop_front();
    count_ = int(queue_.size());
    return true;
  }
  bool TryDequeue() {
    T dropped;
    return TryDequeue(dropped);
  }
  bool TryPeek(T& item) {
    std::lock_guard lock(mutex_);
    if (queue_.empty()) return false;
    item = queue_.front();
    return true;
  }
  void Clear() {
    std::lock_guard lock(mutex_);
    queue_.clear();
    count_ = 0;
  }
  std::vector<T> ToArray() {
    std::lock_guard lock(mutex_);
    return {queue_.begin(), queue_.end()};
  }
  // Both hold the lock while they call back: the callback must not use the queue.
  template <class Holds>
  bool Any(Holds holds) {
    std::lock_guard lock(mutex_);
    return std::any_of(queue_.begin(), queue_.end(), holds);
  }
  template <class Action>
  void Foreach(Action action) {  // oldest first
    std::lock_guard lock(mutex_);
    std::for_each(queue_.begin(), queue_.end(), action);
  }

 private:
  std::mutex mutex_;
  std::deque<T> queue_;
  std::atomic<int> count_ = 0;
};

class Updater : public Object {
  TYPE(Updater, Object)
  // Made on first use, which must be on the main thread, together with the node "updater" that carries it
  // from scene to scene.
  static Updater* Instance();

  PriorityEvent OnPreUpdate, OnPostUpdate, OnPreDestroy, OnPostDestroy, OnPreFixedUpdate, OnPostFixedUpdate;
  SafedQueue<std::function<void()>> actions;  // run on the main thread after each frame's work
  Ptr<Component> proxy;                       // hosts routines that belong to no screen

  void PreUpdate() { OnPreUpdate.Invoke(); }
  void PostUpdate();
  void PreDestroy();
  void PostDestroy();
};

// The hub's hooks: before and after all other components.
class PreUpdater : public Component {
  TYPE(PreUpdater, Component)
  int Priority() const override { return INT32_MAX; }
  void Frame() override { Updater::Instance()->PreUpdate(); }
  void FixedStep() override { Updater::Instance()->OnPreFixedUpdate.Invoke(); }
  void Destroyed() override { Updater::Instance()->PreDestroy(); }
};

class PostUpdater : public Component {
  TYPE(PostUpdater, Component)
  int Priority() const override { return INT32_MIN; }
  void Frame() override { Updater::Instance()->PostUpdate(); }
  void FixedStep() override { Updater::Instance()->OnPostFixedUpdate.Invoke(); }
  void Destroyed() override { Updater::Instance()->PostDestroy(); }
};

}  // namespace game
