#pragma once

#include "engine/draw/text.h"
#include "engine/widgets/toggle.h"

namespace engine {

// Shows one of several texts and lets the player choose from a list. Raises the template's "change" with the
// new number, only when it changes.
class Dropdown : public Selectable, public HandlesClick {
  TYPE(Dropdown, Selectable)
  FIELD(options, List<String>);
  FIELD(value, int);  // written by templates only
  FIELD(caption, Ptr<Text>);
  FIELD(list, Ptr<Node>);    // opens on a tap; switched off in the template
  FIELD(item, Ptr<Toggle>);  // the seed of a row, in the list; its first text shows the option

  int Value() const { return value; }
  void SetValue(int value);
  void SetOptions(const List<String>& texts);
  void Open();
  void Close();
  bool IsOpen() const;
  Event<int> onChange;

  void Created() override;
  void LateFrame() override;
  void Disabled() override;
  void OnPointerClick(PointerEvent* event) override;

 private:
  void ShowCaption();
  std::vector<Ptr<Node>> rows_;
};

}  // namespace engine
