#include "engine/widgets/button.h"

#include "engine/draw/walk.h"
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
  Ptr<Button> alive(this);
  Owner().RaiseBound("click");
  if (alive) onClick();
}

void Button::OnPointerClick(PointerEvent* event) {
  event->raised = true;
  Click();
}

bool Button::OnKey(const RawEvent& event) {
  if (event.kind != RawEvent::KeyDown || event.repeat || event.key != kKeyEnter) return false;
  Graphic* hit = GraphicAt(Owner().WorldRect().Centre());
  if (!hit || !hit->Owner().IsBelow(&Owner())) return false;  // a window has opened above it
  Click();
  return true;
}

}  // namespace engine
