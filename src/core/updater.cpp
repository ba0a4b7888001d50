/*
 * Runs prioritised handlers around each frame and carries work of other threads to the main
 * thread. Instance hangs the two hook components on one kept node; they call back into the
 * Updater, whose events sort their handlers only after an Add. PostUpdate empties the action queue
 * once its own handlers are done.
 */
#include "core/updater.h"

#include "engine/tree/stage.h"

namespace game {

REGISTER(Updater, "Updater")
REGISTER(PreUpdater, "PreUpdater")
REGISTER(PostUpdater, "PostUpdater")

void PriorityEvent::Add(Handler<> action, int priority) {
  handles_.Add({std::move(action), priority});
  dirty_ = true;
}

void PriorityEvent::Remove(const Handler<>& action) {
  for (int i = 0; i < handles_.Count(); ++i) {
    if (handles_[i].action == action) return handles_.RemoveAt(i);
  }
}

void PriorityEvent::Invoke() {
  if (handles_.Count() == 0) return;
  // Needless sorting would also change the order: [A, B] of equal priority become [B, A], as both
  // indices stop at equals and swap them.
  if (dirty_) {
    handles_.Sort([](std::vector<Item>& items) { Sort(items, 0, int(items.size()) - 1); });
    dirty_ = false;
  }
  auto snapshot = handles_.ToArray();
  for (const Item& item : *snapshot) item.action();
}

// The order that this exact algorithm gives to equal priorities matters: subscribers have come to rely on it.
void PriorityEvent::Sort(std::vector<Item>& a, int low0, int high0) {
  if (high0 <= low0) return;
  auto before = [](const Item& x, const Item& y) { return x.priority > y.priority; };
  // A copy, since the swaps may move the item it came from.
  Item pivot = a[size_t(low0 + (high0 - low0) / 2)];
  int low = low0, high = high0;
  while (true) {
    while (low < high0 && before(a[size_t(low)], pivot)) ++low;
    while (high > low0 && before(pivot, a[size_t(high)])) --high;
    if (low > high) break;
    std::swap(a[size_t(low++)], a[size_t(high--)]);
  }
  if (low0 < high) Sort(a, low0, high);
  if (low < high0) Sort(a, low, high0);
}

Updater* Updater::Instance() {
  static Ref<Updater> instance = New<Updater>();
  if (!instance->proxy) {
    Node* node = Stage::Find("updater");
    if (!node) {
      node = Node::Make("updater");
      node->Add<PreUpdater>();
      node->Add<PostUpdater>();
      Stage::Place(node);
    }
    Stage::Keep(node);
    instance->proxy = node->Get<PostUpdater>();
  }
  return instance.Get();
}

// Actions run without the queue's lock and may enqueue more; those run in the same frame, until
// the queue is empty.
void Updater::PostUpdate() {
  OnPostUpdate.Invoke();
  std::function<void()> action;
  while (actions.TryDequeue(action)) action();
}

void Updater::PreDestroy() {
  OnPreDestroy.Invoke();
  OnPreUpdate.Clear();
  OnPreDestroy.Clear();
}

void Updater::PostDestroy() {
  OnPostDestroy.Invoke();
  OnPostUpdate.Clear();
  OnPostDestroy.Clear();
}

}  // namespace game
