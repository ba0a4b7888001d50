/*
 * Decides which active components get the fixed, frame and late calls and in what order, and
 * destroys and frees what has to go. Entering components wait in a queue until the next run of
 * their step, which first starts those not yet started and then sorts the waiting ones in. Leaving
 * only marks the lists as stale. The lists hold raw pointers, so Clear drops inactive members
 * before it deletes anything.
 */
#include "engine/tree/steps.h"

#include <algorithm>
#include <utility>

#include "engine/log.h"

namespace engine {

struct Steps::Queue {
  std::vector<Component*> members;  // by priority, highest first; equal ones as they came
  std::vector<Component*> waiting;  // joined since the last run
};

namespace {
std::vector<Ptr<Component>> unstarted;
bool stale = false;  // some member may be inactive
}  // namespace

Steps::Queue& Steps::Of(Component::Trait step) {
  static Queue fixed, frame, late;
  return step == Component::kHasFixedStep ? fixed : step == Component::kHasFrame ? frame : late;
}

void Steps::Enter(Component* component) {
  // A component may get in here twice; Start passes over the second entry because started_ is set
  // by then.
  if (!component->started_) unstarted.push_back(component);
  // One that left and came back before Forget ran is still in its lists, and would be called twice
  // if added again.
  if (component->listed_) return;
  component->listed_ = true;
  for (auto step : {Component::kHasFixedStep, Component::kHasFrame, Component::kHasLateFrame}) {
    if (component->GetType().traits & step) Of(step).waiting.push_back(component);
  }
}

void Steps::Leave(Component*) {
  stale = true;
}

void Steps::Forget() {
  if (!stale) return;
  stale = false;
  auto gone = [](Component* member) { return !member->active_; };
  auto unlist = [&](std::vector<Component*>& members) {
    // The flags are cleared before the erasing, while the pointers are still at hand; otherwise
    // Enter would refuse the component later.
    for (Component* member : members) {
      if (gone(member)) member->listed_ = false;
    }
  };
  for (auto step : {Component::kHasFixedStep, Component::kHasFrame, Component::kHasLateFrame}) {
    unlist(Of(step).members);
    unlist(Of(step).waiting);
    std::erase_if(Of(step).members, gone);
    std::erase_if(Of(step).waiting, gone);
  }
}

void Steps::Start(Component* component) {
  if (component->started_ || !component->active_ || component->doomed_) return;
  // Set before the call, so that nothing Started() sets off can start it a second time.
  component->started_ = true;
  Guard(component->GetType().Name(), [&] { component->Started(); });
}

void Steps::StartWaiting() {
  // Enabling goes from parents to children, so this is their order too. More may come meanwhile.
  for (size_t i = 0; i < unstarted.size(); ++i) {
    // Walked by index, because Started() may make the list grow and move.
    if (Component* component = unstarted[i].Get()) Start(component);
  }
  unstarted.clear();
}

void Steps::Run(Component::Trait step, void (Component::*call)()) {
  StartWaiting();
  Queue& queue = Of(step);
  for (Component* component : queue.waiting) {
    int priority = component->Priority();
    // Searches from the back for the last member of at least this priority and inserts behind it:
    // a new 3 in 5, 3, 3, 1 lands just before the 1. If there is none, it goes to the front.
    auto before = [&](Component* member) { return member->Priority() >= priority; };
    auto place = std::find_if(queue.members.rbegin(), queue.members.rend(), before).base();
    queue.members.insert(place, component);
  }
  queue.waiting.clear();
  for (size_t i = 0; i < queue.members.size(); ++i) {
    Component* component = queue.members[i];
    // An earlier call in this same run may have switched off or doomed this one.
    if (!component->active_ || component->doomed_ || !component->started_) continue;
    Guard(component->GetType().Name(), [&] { (component->*call)(); });
  }
}

namespace {
std::vector<Ptr<Node>> doomedNodes;
std::vector<Ptr<Component>> doomedComponents;
std::vector<Node*> removedNodes;
std::vector<Component*> removedComponents;
}  // namespace

void Graveyard::Doom(Node* node) {
  doomedNodes.push_back(node);
}
void Graveyard::Doom(Component* component) {
  doomedComponents.push_back(component);
}
void Graveyard::Bury(Node* removed) {
  removedNodes.push_back(removed);
}
void Graveyard::Bury(Component* removed) {
  removedComponents.push_back(removed);
}

void Graveyard::RemoveDoomed() {
  for (size_t i = 0; i < doomedComponents.size(); ++i) {
    // Empty if it has gone since it was doomed, perhaps along with another.
    if (Component* component = doomedComponents[i].Get()) component->DestroyNow();
  }
  doomedComponents.clear();
  for (size_t i = 0; i < doomedNodes.size(); ++i) {
    if (Node* node = doomedNodes[i].Get()) node->DestroyNow();
  }
  doomedNodes.clear();
}

void Graveyard::Clear() {
  // What goes may have kept a template, whose own nodes then come here, too.
  do {
    Steps::Forget();
    // The list is emptied before the deleting starts, so destructors can bury more without
    // changing the one being walked.
    for (Component* component : std::exchange(removedComponents, {})) delete component;
    for (Node* node : std::exchange(removedNodes, {})) delete node;
  } while (!removedComponents.empty() || !removedNodes.empty());
}

}  // namespace engine
