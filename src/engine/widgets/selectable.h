// The base of whatever answers a finger: its looks, and whether it answers at all.
#pragma once

#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"
#include "engine/input/pointer.h"
#include "engine/object/handler.h"

namespace engine {

// Raises the template's "down", "up", "enter" and "exit". The looks follow the fields by themselves; they
// tint and scale, and leave the graphic's own colour alone.
class Selectable : public Component, public HandlesPress, public HandlesHover, public HandlesSelection {
  TYPE(Selectable, Component)
  FIELD_SET(interactable, true, bool);
  FIELD(target, Ptr<Graphic>);        // shows the state and catches the touch; the node's own unless set
  FIELD_SET(transition, true, bool);  // off: always looks the same
  FIELD_SET(pressedColour, Colour::FromRgba(0xd0d0d0ff), Colour);
  FIELD_SET(disabledColour, Colour::FromRgba(0xb4b4b4c0), Colour);
  FIELD_SET(pressedScale, 1, float);
  FIELD(pressedPicture, Ref<Sprite>);
  FIELD(disabledPicture, Ref<Sprite>);
  FIELD_SET(fadeTime, 0.1f, float);

  // Answers now: itself, and all canvas groups above.
  bool IsInteractable() const;
  bool IsOnTop() const;  // a finger at its middle would reach it: no window has opened above
  Event<PointerEvent*> onDown, onUp;

  void Created() override;
  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;
  int Priority() const override { return -50; }  // after the screens' own late frames
  void OnPointerDown(PointerEvent* event) override;
  void OnPointerUp(PointerEvent* event) override;
  void OnPointerEnter(PointerEvent* event) override;
  void OnPointerExit(PointerEvent* event) override;

 private:
  void Show(Colour colour, float scale, const Ref<Sprite>& picture);
  bool pressed_ = false, inside_ = false, answered_ = false, shown_ = false, scaled_ = false;
  Vec2 ownScale_, shownScale_;
  Ref<Sprite> ownPicture_, shownPicture_;
};

}  // namespace engine
