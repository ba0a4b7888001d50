#pragma once

#include "engine/widgets/selectable.h"

namespace engine {

// Raises the template's "click".
class Button : public Selectable, public HandlesClick {
  TYPE(Button, Selectable)
  Event<> onClick;
  void Click();       // as if it was tapped, if it answers
  bool PressByKey();  // the same, unless something covers it; then false

  void OnPointerClick(PointerEvent* event) override;
  bool OnKey(const RawEvent& event) override;
};

}  // namespace engine
