/*
 * Carries an item under one finger from pick-up to drop. OnBeginDrag claims the pointer event,
 * lets the listeners supply data, cancel or swap the item, and then lifts it out of its row to the
 * game's UI root. OnEndDrag ends at once when a target used the event, and otherwise glides the
 * item back first. Both ways, and Disabled, go through Restore and then Finish. Until then
 * eventData stays set and keeps a second drag from starting.
 */
#include "ui/widgets/dragable.h"

#include "core/root/static_root.h"
#include "engine/draw/graphic.h"
#include "engine/draw/groups.h"
#include "engine/widgets/button.h"
#include "ui/widgets/appearance.h"

namespace game {

REGISTER(DragableUI, "DragableUI")
REGISTER(DragItemAutoDestroy, "DragItemAutoDestroy")

constexpr int kAboveAll = 1000;  // the order of what is dragged

void DragItemAutoDestroy::Frame() {
  if (!dragUI) Owner().Destroy();
}

// Takes effect when called from a begin listener: OnBeginDrag clears own just before the listeners
// run and reads it right after.
void DragableUI::SetOverride(Node* trs) {
  own = dragItem;
  dragItem = trs;
}

DragableUI* DragableUI::DroppedBy(const PointerEvent* event) {
  auto* drag = event->dragged ? event->dragged->Get<DragableUI>() : nullptr;
  return drag && drag->eventData == event && !event->used ? drag : nullptr;
}

void DragableUI::OnBeginDrag(PointerEvent* event) {
  event->raised = true;
  if (eventData) return;  // another finger carries the item
  eventData = event;
  Canceled = false;
  own = nullptr;
  onBeginDrag(this);
  Owner().RaiseBound("beginDrag", Argument(this));
  // Nothing has been moved yet, so giving up the event is enough to leave the row ready for the
  // next drag.
  if (Canceled) {
    eventData = nullptr;
    return;
  }
  swapData = nullptr;
  Node* source = own ? own.Get() : dragItem.Get();
  dragItemParent = source->Parent();
  oldPos = source->WorldPosition();
  oldIdx = source->SiblingIndex();
  if (disableButton) {
    for (auto* graphic : disableButton->Owner().GetAllBelow<Graphic>(Node::Which::All)) graphic->tint = {};
    disableButton->SetEnabled(false);
  }
  if (own) {
    own->SetActive(false);
    dragItem->SetWorldPosition(oldPos);
  }
  // The placement has to be saved before the anchors change, since Restore puts it back as it was.
  ownPlace = dragItem->Place();
  Vec2 size = dragItem->Size();
  dragItem->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});  // its size no longer follows the row's
  dragItem->SetSize(size);
  dragItem->SetWorldPosition(oldPos);
  dragItem->SetParent(StaticRoot::Instance()->gameUIRoot(), Node::Keep::World);
  event->carried = dragItem;  // what lies below it takes the drop
  auto* lift = dragItem->Add<CanvasOrderAdd>();
  lift->orderAdd = kAboveAll;
  lift->Raise();
  dragItem->GetOrAdd<DragItemAutoDestroy>()->dragUI = this;
  event->carried = dragItem;  // the finger meets what lies below it
}

void DragableUI::OnDrag(PointerEvent* event) {
  event->raised = true;
  if (Canceled || eventData != event || !dragItem) return;
  // Measured from the press and not from the last move, so no error adds up: an item at 100 that
  // was pressed at 10 stands at 120 when the finger is at 30.
  dragItem->SetWorldPosition(oldPos + event->position - event->pressPosition);
  onDrag(this);
  Owner().RaiseBound("drag", Argument(this));
}

void DragableUI::OnEndDrag(PointerEvent* event) {
  event->raised = true;
  if (Canceled || eventData != event || !dragItem) return;
  if (Used()) {
    Restore();
    return Finish();
  }
  // Set before the component is switched off, because Disabled would otherwise restore the item at
  // once and cut the glide short.
  isGlidingBack = true;
  SetEnabled(false);  // takes no events meanwhile
  // The row may be gone before the glide ends, so the callback holds a handle and tests it.
  Ptr<DragableUI> self = this;
  Tween(dragItem.Get(), 0.1f)
      .WorldPosition(oldPos)
      .Then([self] {
        if (!self) return;
        self->Restore();
        self->SetEnabled(true);
        self->Finish();
      })
      .Start();
}

// A row that is hidden meanwhile takes its item with it.
void DragableUI::Disabled() {
  if (!eventData || isGlidingBack || Owner().IsDoomed()) return;
  Restore();
  Finish();
}

void DragableUI::Restore() {
  isGlidingBack = false;
  if (own) {
    if (dragItem) dragItem->DestroyNow();
    dragItem = std::exchange(own, nullptr);
    dragItem->SetActive(true);
  } else if (dragItem) {
    if (auto* lift = dragItem->Get<CanvasOrderAdd>()) lift->DestroyNow();
    if (auto* canvas = dragItem->Get<Canvas>()) canvas->DestroyNow();
    if (auto* guard = dragItem->Get<DragItemAutoDestroy>()) guard->DestroyNow();
    // The parent comes before the sibling index, which counts among that parent's children.
    if (dragItemParent) dragItem->SetParent(dragItemParent.Get());
    dragItem->SetSiblingIndex(oldIdx);
    dragItem->SetPlace(ownPlace);
  }
  if (disableButton) disableButton->SetEnabled(true);
}

// The listeners run while data, swapData and eventData are still set, so they can ask Used and
// take what the target left. Clearing these first would make each drop look refused.
void DragableUI::Finish() {
  onEndDrag(this);
  Owner().RaiseBound("endDrag", Argument(this));
  data = swapData = nullptr;
  eventData = nullptr;
}

}  // namespace game
