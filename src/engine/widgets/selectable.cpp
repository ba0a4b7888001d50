/*
 * Shows a control's state and raises its pointer events. The pointer methods keep flags and raise
 * "down" and "up"; LateFrame turns the flags into a colour, a scale and a picture. Show applies
 * these and remembers the node's own scale and picture, so that Disabled can put them back.
 */
#include "engine/widgets/selectable.h"

#include <algorithm>

#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/walk.h"
#include "engine/tree/stage.h"

namespace engine {

REGISTER(Selectable, "Selectable")

void Selectable::Created() {
  if (!target) target = Get<Graphic>();
  if (target) target->touchable = true;
}

void Selectable::Enabled() {
  // The next LateFrame then goes straight to its colour and does not fade in from an old one.
  shown_ = false;
}

void Selectable::Disabled() {
  pressed_ = inside_ = false;
  Show({}, 1, nullptr);
}

bool Selectable::IsInteractable() const {
  return interactable && IsActive() && CanvasGroup::IsInteractable(&Owner());
}

bool Selectable::IsOnTop() const {
  Graphic* hit = GraphicAt(Owner().WorldRect().Centre());
  return hit && hit->Owner().IsBelow(&Owner());
}

void Selectable::LateFrame() {
  if (!transition) return;
  bool held = pressed_ && inside_ && interactable;
  Colour goal = !interactable ? disabledColour : held ? pressedColour : Colour{};
  float scale = held ? pressedScale : 1;
  // A part of what is left, not of the whole: 0.02 seconds of a fadeTime of 0.1 cover a fifth of
  // the remaining way.
  float step = shown_ && fadeTime > 0 ? std::min(1.f, Clock::RealDelta() / fadeTime) : 1;
  Colour now = target ? target->tint : Colour{};
  shown_ = true;
  Show(step < 1 ? Lerp(now, goal, step) : goal, scale,
       !interactable ? disabledPicture
       : held        ? pressedPicture
                     : nullptr);
}

void Selectable::Show(Colour colour, float scale, const Ref<Sprite>& picture) {
  if (scale != 1 && !scaled_) {
    ownScale_ = Owner().Scale();
    shownScale_ = ownScale_ * scale;
    Owner().SetScale(shownScale_);
    scaled_ = true;
  } else if (scale == 1 && scaled_) {
    // Unless a tween has scaled it meanwhile.
    if (Owner().Scale() == shownScale_) Owner().SetScale(ownScale_);
    scaled_ = false;
  }
  if (!target) return;
  target->tint = colour;
  if (picture == shownPicture_) return;
  auto* image = As<Image>(target.Get());
  if (!image) return;
  // A picture that a screen has set meanwhile is its own now.
  if (!shownPicture_ || !(image->picture == shownPicture_)) ownPicture_ = image->picture;
  image->picture = picture ? picture : ownPicture_;
  shownPicture_ = picture;
}

void Selectable::OnPointerDown(PointerEvent* event) {
  event->raised = true;
  answered_ = IsInteractable();
  if (!answered_) return;
  pressed_ = inside_ = true;
  // A handler may destroy the control, so this is checked before onDown.
  Ptr<Selectable> alive(this);
  Owner().RaiseBound("down", Argument(event));
  if (alive) onDown(event);
}

void Selectable::OnPointerUp(PointerEvent* event) {
  event->raised = true;
  pressed_ = false;
  // An "up" follows only a "down" that was answered, even if the control has stopped being
  // interactable in between.
  if (!std::exchange(answered_, false)) return;
  Ptr<Selectable> alive(this);
  Owner().RaiseBound("up", Argument(event));
  if (alive) onUp(event);
}

void Selectable::OnPointerEnter(PointerEvent* event) {
  inside_ = true;
}
void Selectable::OnPointerExit(PointerEvent* event) {
  inside_ = false;
}

}  // namespace engine
