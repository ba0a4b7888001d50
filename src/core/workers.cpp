/*
 * Runs tasks on a fixed set of threads that share one queue. Add puts a task in and wakes one
 * thread; mutex_ guards tasks_ and ending_, and a worker lets go of it before it runs a task.
 */
#include "core/workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/log.h"

namespace game {
namespace {

class Pool {
 public:
  Pool() {
    for (int i = 0; i < WorkerCount(); ++i) threads_.emplace_back([this] { Work(); });
  }
  ~Pool() {
    {
      std::lock_guard lock(mutex_);
      ending_ = true;
      // Tasks still waiting are dropped; join waits for those that run.
      tasks_.clear();
    }
    wake_.notify_all();
    for (auto& thread : threads_) thread.join();
  }
  void Add(std::function<void()> task) {
    {
      std::lock_guard lock(mutex_);
      tasks_.push_back(std::move(task));
    }
    wake_.notify_one();
  }

 private:
  void Work() {
    std::unique_lock lock(mutex_);
    while (true) {
      wake_.wait(lock, [this] { return ending_ || !tasks_.empty(); });
      if (ending_) return;
      auto task = std::move(tasks_.front());
      tasks_.pop_front();
      lock.unlock();
      Guard("worker", task);
      // Frees what the task captured before the lock is taken again, so its destructors may add
      // tasks.
      task = nullptr;
      lock.lock();
    }
  }

  std::mutex mutex_;
  std::condition_variable wake_;
  std::deque<std::function<void()>> tasks_;
  std::vector<std::thread> threads_;
  bool ending_ = false;
};

}  // namespace

int WorkerCount() {
  // hardware_concurrency may return 0, which becomes 1.
  return std::clamp(int(std::thread::hardware_concurrency()), 1, 16);
}

void RunInWorker(std::function<void()> task) {
  static Pool pool;
  pool.Add(std::move(task));
}

}  // namespace game
