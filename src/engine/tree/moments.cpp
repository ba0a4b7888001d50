/*
 * Tells moments to the active components that asked for them by deriving from HearsMoments. Each
 * hearer enters itself into one shared list when constructed and leaves it when destroyed; the
 * methods of Moments go through that list with TellAll, and those about the tree pick by the owner
 * node whom to call. Size and visibility are not reported from outside: CompareAll finds changes
 * by comparing with the values that the hearer kept from the last round.
 */
#include "engine/tree/moments.h"

#include <algorithm>
#include <vector>

#include "engine/log.h"
#include "engine/tree/node.h"

namespace engine {
namespace {

// Never destroyed: templates may outlive every other static object.
std::vector<HearsMoments*>& Hearers() {
  static auto* all = new std::vector<HearsMoments*>;
  return *all;
}

Component* ComponentOf(HearsMoments* hearer) {
  auto* component = dynamic_cast<Component*>(hearer);
  return component && component->IsActive() ? component : nullptr;
}

// Callbacks may end hearers and make new ones.
template <class Tell>
void TellAll(Tell tell) {
  if (Hearers().empty()) return;
  std::vector<HearsMoments*> all = Hearers();
  for (HearsMoments* hearer : all) {
    // The copied list may hold a hearer that a callback has ended, so its pointer is only compared
    // here, before anything reads through it. New hearers wait for the next round.
    if (std::find(Hearers().begin(), Hearers().end(), hearer) == Hearers().end()) continue;
    if (Component* component = ComponentOf(hearer)) {
      Guard(component->GetType().Name(), [&] { tell(*hearer, component->Owner()); });
    }
  }
}

}  // namespace

HearsMoments::HearsMoments() {
  Hearers().push_back(this);
}
// A copy must enter the list itself, and it starts without a known size.
HearsMoments::HearsMoments(const HearsMoments&) : HearsMoments() {}
HearsMoments::~HearsMoments() {
  std::erase(Hearers(), this);
}

void Moments::Quit() {
  TellAll([](HearsMoments& hearer, Node&) { hearer.ApplicationQuits(); });
}
void Moments::Pause(bool paused) {
  TellAll([paused](HearsMoments& hearer, Node&) { hearer.ApplicationPaused(paused); });
}
void Moments::Focus(bool focused) {
  TellAll([focused](HearsMoments& hearer, Node&) { hearer.ApplicationFocused(focused); });
}

void Moments::ParentChanges(const Node* node) {
  TellAll([node](HearsMoments& hearer, Node& owner) {
    if (owner.IsBelow(node)) hearer.ParentChanges();
  });
}
void Moments::ParentChanged(const Node* node) {
  TellAll([node](HearsMoments& hearer, Node& owner) {
    if (owner.IsBelow(node)) hearer.ParentChanged();
  });
}
void Moments::ChildrenChanged(const Node* parent) {
  TellAll([parent](HearsMoments& hearer, Node& owner) {
    if (&owner == parent) hearer.ChildrenChanged();
  });
}

bool Moments::AnybodyHears() {
  return !Hearers().empty();
}

void Moments::CompareAll(const std::function<bool(const Node*)>& isSeen) {
  TellAll([&isSeen](HearsMoments& hearer, Node& owner) {
    Vec2 size = owner.Size(), before{hearer.width_, hearer.height_};
    hearer.width_ = size.x, hearer.height_ = size.y;
    bool visible = isSeen(&owner), wasVisible = std::exchange(hearer.visible_, visible);
    // The width -1 marks a hearer not yet measured: its first size is stored without SizeChanged.
    if (before.x >= 0 && !(size == before)) hearer.SizeChanged();
    if (visible != wasVisible) visible ? hearer.BecameVisible() : hearer.BecameInvisible();
  });
}

}  // namespace engine
