/*
 * Switches a toggle on or off and keeps its group to one choice. Toggles join their group in
 * Enabled and leave it in Disabled. A tap or code ends in SetOn, which sets the state and the
 * marks first, then switches the others off, and raises its own "change" last, when the group has
 * settled.
 */
#include "engine/widgets/toggle.h"

#include "engine/input/press.h"

namespace engine {

REGISTER(Toggle, "Toggle")
REGISTER(ToggleGroup, "ToggleGroup")

void Toggle::Created() {
  Selectable::Created();
  ShowMarks();
}

void Toggle::Enabled() {
  Selectable::Enabled();
  if (!group) group = Owner().GetAbove<ToggleGroup>();
  if (group) group->members_.push_back(this);
  ShowMarks();
  if (isOn) SwitchOthersOff();
}

void Toggle::Disabled() {
  Selectable::Disabled();
  if (group) std::erase(group->members_, Ptr<Toggle>(this));
}

void Toggle::ShowMarks() {
  if (mark) mark->SetActive(isOn);
  if (blank) blank->SetActive(!isOn);
}

void Toggle::SwitchOthersOff() {
  if (!group || !IsActive()) return;
  // A copy, for handlers run by SetOn may enable or disable toggles and so change members_ during
  // the loop.
  auto members = group->members_;
  for (auto& member : members) {
    if (member && !(member == this)) member->SetOn(false);
  }
}

void Toggle::SetOn(bool on) {
  if (on == isOn) return;
  bool grouped = group && IsActive();
  // The last one that is on refuses to go off. When another has been chosen, that one is already
  // on, so this one gives way.
  if (!on && grouped && !group->allowNone && !group->IsAnotherOn(this)) return;
  isOn = on;
  ShowMarks();
  Ptr<Toggle> alive(this);
  if (on) SwitchOthersOff();
  if (!alive || isOn != on) return;  // somebody has changed it again, and raised "change" for that
  Owner().RaiseBound("change", on);
  if (alive) onChange(on);
}

// Another choice gives other buttons another meaning: a finger that rests on one was there before.
static void ForgetPresses(Node* node) {
  while (node->Parent()) node = node->Parent();
  Press::Forget(*node);
}

void Toggle::OnPointerClick(PointerEvent* event) {
  event->raised = true;
  if (!IsInteractable()) return;
  Ptr<Toggle> alive(this);
  // Only when the tap can change something: in a group that forbids none, the one that is on stays
  // on.
  if (group && (!isOn || group->allowNone)) ForgetPresses(&Owner());
  SetOn(!isOn);
  if (alive) Owner().RaiseBound("click");
  if (alive) onClick();
}

Toggle* ToggleGroup::Active() const {
  for (const auto& member : members_) {
    if (member && member->isOn) return member.Get();
  }
  return nullptr;
}

bool ToggleGroup::IsAnotherOn(const Toggle* toggle) const {
  for (const auto& member : members_) {
    if (member && member->isOn && !(member == toggle)) return true;
  }
  return false;
}

void ToggleGroup::SetAllOff() {
  // Lifted for the loop, or the last toggle that is on would refuse.
  bool before = std::exchange(allowNone, true);
  auto members = members_;
  for (auto& member : members) {
    if (member) member->SetOn(false);
  }
  allowNone = before;
}

}  // namespace engine
