// What a finger or the mouse does to nodes.
//
//   class Stone : public Component, public HandlesClick {   // Component comes first
//     TYPE(Stone, Component)
//     void OnPointerClick(PointerEvent* event) override;
//   };
//
// The topmost touchable graphic below the pointer is hit. From its node upwards, the nearest node that
// handles the event gets it: all its components that implement the interface and are switched on, and the
// operation that the template binds to "down", "up", "click", "enter", "exit", "beginDrag", "drag",
// "endDrag", "drop" or "scroll".
#pragma once

#include "engine/geometry.h"
#include "engine/tree/node.h"

namespace engine {

// One press from beginning to end, or the mouse between presses: always the same object, so it may be kept.
class PointerEvent : public Object {
  TYPE(PointerEvent, Object)
  static constexpr int kMouse = -1;
  int id = kMouse;  // the finger, or the mouse with its left button
  // Logical pixels from the screen's lower left corner, as is pressPosition.
  Vec2 position, pressPosition;
  Vec2 delta;         // since the event before
  Vec2 wheel;         // notches, y is up
  Ptr<Node> over;     // whose graphic lies below the pointer
  Ptr<Node> pressed;  // who got the press, until the release or until a drag takes it over
  Ptr<Node> dragged;  // who gets the drag
  Ptr<Node> carried;  // set by whoever lets something follow the finger: nothing below it is ever hit
  bool dragging = false;
  bool used = false;  // a drop target took what was dragged
  // Set by a component that raises the template's event itself, with a value of its own, or keeps it back.
  bool raised = false;

  Vec2 World() const;  // where nodes are
  Vec2 PressWorld() const;
};

class HandlesPress {
 public:
  virtual void OnPointerDown(PointerEvent* event) = 0;
  // Always reaches whoever got the press, wherever the finger is; at once when a drag takes the press over.
  virtual void OnPointerUp(PointerEvent* event) {}
};

class HandlesClick {
 public:
  virtual void OnPointerClick(PointerEvent* event) = 0;  // after OnPointerUp; never after a drag
};

class HandlesHover {
 public:
  // For all nodes from the hit one upwards; a finger enters when it goes down and leaves when it goes up.
  virtual void OnPointerEnter(PointerEvent* event) = 0;
  virtual void OnPointerExit(PointerEvent* event) {}
};

class HandlesDrag {
 public:
  virtual void OnDragReady(PointerEvent* event) {}  // a press that may become a drag
  virtual void OnBeginDrag(PointerEvent* event) {}
  virtual void OnDrag(PointerEvent* event) = 0;
  virtual void OnEndDrag(PointerEvent* event) {}  // after the target's OnDrop
};

class HandlesDrop {
 public:
  virtual void OnDrop(PointerEvent* event) = 0;
};

class HandlesScroll {
 public:
  virtual void OnScroll(PointerEvent* event) = 0;  // the wheel
};

// What can be the selected object: a press selects the nearest one, or none.
class HandlesSelection {
 public:
  virtual void OnSelect() {}
  virtual void OnDeselect() {}
  // Keys and text go to the selected object first. True when it used the event.
  virtual bool OnKey(const struct RawEvent& event) { return false; }
};

}  // namespace engine
