// A switch, and the group in which only one is on.
#pragma once

#include <vector>

#include "engine/widgets/selectable.h"

namespace engine {

class ToggleGroup;

// Raises the template's "change" with the new state whenever it changes, by a tap or by code, and "click"
// after a tap.
class Toggle : public Selectable, public HandlesClick {
  TYPE(Toggle, Selectable)
  FIELD(isOn, bool);               // written by templates only
  FIELD(mark, Ptr<Node>);          // shown while it is on
  FIELD(blank, Ptr<Node>);         // shown while it is off
  FIELD(group, Ptr<ToggleGroup>);  // the nearest one above unless set

  bool IsOn() const { return isOn; }
  void SetOn(bool on);
  Event<bool> onChange;
  Event<> onClick;

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void OnPointerClick(PointerEvent* event) override;

 private:
  friend class ToggleGroup;
  void ShowMarks();
  void SwitchOthersOff();
};

// The toggles below it switch each other off.
class ToggleGroup : public Component {
  TYPE(ToggleGroup, Component)
  FIELD(allowNone, bool);  // the last one that is on can be switched off

  Toggle* Active() const;  // the one that is on
  void SetAllOff();

 private:
  friend class Toggle;
  bool IsAnotherOn(const Toggle* toggle) const;
  std::vector<Ptr<Toggle>> members_;
};

}  // namespace engine
