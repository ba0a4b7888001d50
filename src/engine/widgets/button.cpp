/*
 * Brings taps and the Enter key together in one Click, which tells the common listener first, then
 * the template's "click", then onClick.
 */
#include "engine/widgets/button.h"

#include "engine/input/raw.h"
#include "engine/widgets/clicks.h"

namespace engine {

REGISTER(Button, "Button")

static void (*heard)(const Button&) = nullptr;

void HearClicks(void (*listener)(const Button& button)) {
  heard = listener;
}

void Button::Click() {
  if (!IsInteractable()) return;
  if (heard) heard(*this);
  // The bound handler may destroy the button, and onClick is a member of it.
  Ptr<Button> alive(this);
  Owner().RaiseBound("click");
  if (alive) onClick();
}

void Button::OnPointerClick(PointerEvent* event) {
  event->raised = true;
  Click();
}

bool Button::PressByKey() {
  if (!IsOnTop()) return false;
  Click();
  return true;
}

bool Button::OnKey(const RawEvent& event) {
  return event.kind == RawEvent::KeyDown && !event.repeat && event.key == kKeyEnter && PressByKey();
}

}  // namespace engine
