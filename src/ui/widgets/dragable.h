// A row or icon that can be picked up and dropped on a target.
//
// The begin listener puts the payload into `data`, or calls Cancel. A drop target asks DroppedBy; when it
// accepts, it marks the pointer event as used, and may put something for the source into `swapData`. The end
// listener looks at both.
#pragma once

#include "core/game.h"
#include "engine/input/pointer.h"
#include "engine/object/handler.h"
#include "engine/tree/node.h"
#include "engine/tween/tween.h"

namespace engine {
class Button;
}

namespace game {

class DragableUI : public Component, public HandlesDrag {
  TYPE(DragableUI, Component)
  FIELD(dragItem, Ptr<Node>);
  FIELD(disableButton, Ptr<Button>);
  Event<DragableUI*> onBeginDrag, onDrag, onEndDrag;  // the template binds "beginDrag" and the others too
  Ref<Object> data, swapData;

  bool Canceled = false;
  void Cancel() { Canceled = true; }
  bool IsDraging() const { return !Canceled && eventData; }
  bool Used() const { return eventData && eventData->used; }
  // What this finger lets go of; none when another target has taken it, or another finger carries it.
  static DragableUI* DroppedBy(const PointerEvent* event);
  // Drags this node in place of the item; it is destroyed after the drag.
  void SetOverride(Node* trs);

  void OnBeginDrag(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override;
  void OnEndDrag(PointerEvent* event) override;
  void Disabled() override;

 private:
  void Restore();
  void Finish();
  Ptr<Node> own;  // the row's item while another is dragged for it
  Ptr<Node> dragItemParent;
  Vec2 oldPos;
  Node::Placement ownPlace;
  int oldIdx = 0;
  bool isGlidingBack = false;
  Ref<PointerEvent> eventData;
};

// Ends a floating item whose row is gone.
class DragItemAutoDestroy : public Component {
  TYPE(DragItemAutoDestroy, Component)
  Ptr<DragableUI> dragUI;
  void Frame() override;
};

}  // namespace game
