// A window onto something larger, and the bar that shows where it stands.
#pragma once

#include "engine/widgets/selectable.h"

namespace engine {

// Raises the template's "change" with the new value. 0 is the lower or left end.
class Scrollbar : public Selectable, public HandlesDrag {
  TYPE(Scrollbar, Selectable)
  FIELD(value, float);             // written by templates only
  FIELD_SET(shownPart, 1, float);  // the handle's length, 0 to 1
  FIELD_SET(vertical, true, bool);
  FIELD(handle, Ptr<Node>);  // stretched inside its parent

  float Value() const { return value; }
  void SetValue(float value);
  Event<float> onChange;

  void OnPointerDown(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override;
  void LateFrame() override;

 private:
  void ShowValue();
  float Length() const;  // the handle's, 0 to 1
  float grip_ = 0;       // where the finger holds the handle
};

// In templates: "free", "elastic", "clamped".
enum class Movement { Free, Elastic, Clamped };
bool ParseValue(Movement& out, std::string_view text);

// A drag that begins on a button inside scrolls, and the button gets no click. Raises the template's "change"
// whenever the content has moved.
class ScrollView : public Component, public HandlesDrag, public HandlesScroll {
  TYPE(ScrollView, Component)
  FIELD(content, Ptr<Node>);
  FIELD(viewport, Ptr<Node>);  // what is seen; the node itself unless set
  FIELD_SET(horizontal, true, bool);
  FIELD_SET(vertical, true, bool);
  FIELD_SET(movement, Movement::Elastic, Movement);
  FIELD_SET(elasticity, 0.1f, float);  // seconds it takes to come back
  FIELD_SET(inertia, true, bool);
  FIELD_SET(deceleration, 0.135f, float);  // the part of the speed that is left after a second
  FIELD_SET(wheelStep, 60, float);
  FIELD(horizontalBar, Ptr<Scrollbar>);
  FIELD(verticalBar, Ptr<Scrollbar>);

  bool isStill = false;       // no finger and no wheel moves it: a swipe that ends where it began is a tap
  bool areRowsStill = false;  // nor does a finger pick up its rows
  Vec2 velocity;              // of the content, units a second; may be set
  void StopMovement() { velocity = {}; }
  bool IsDragging() const { return dragging_; }
  // Lists that move the content must ignore such a finger's drag, too.
  bool IsHeldByOther(const PointerEvent* event) const { return dragging_ && event->id != finger_; }

  bool HasRoom(Vec2 way) const;  // its content is longer than the view in the way's main direction

  // How far it is scrolled: 0,0 shows the lower left corner of the content, 1,1 the upper right one.
  Vec2 ScrolledPart() const;
  void SetScrolledPart(Vec2 part);
  Event<Vec2> onChange;  // the new ScrolledPart

  void Created() override;
  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;
  int Priority() const override { return 50; }  // lists bind the rows that came into view afterwards
  void OnDragReady(PointerEvent* event) override;
  void OnBeginDrag(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override;
  void OnEndDrag(PointerEvent* event) override;
  void OnScroll(PointerEvent* event) override;

 private:
  Rect ViewRect() const;  // both in the viewport's space
  Rect ContentRect() const;
  // What brings the content back inside its limits when it has gone `move` further.
  Vec2 Beyond(Vec2 move) const;
  Vec2 WayBack(Vec2 move) const;  // the same, none while the movement is free
  void Glide(float seconds);
  void ShowBars();
  void OnHorizontalBar(float value);
  void OnVerticalBar(float value);

  bool dragging_ = false, showing_ = false;
  int finger_ = 0;  // that drags; others do nothing meanwhile
  Vec2 grip_, contentAtGrip_, last_;
};

}  // namespace engine
