/*
 * Lets a finger carry the edited building, and its row, over the grid. A touch that begins on one
 * of them records where it was held and sets go; moves then carry the lead by whole cells and the
 * others at fixed distances from it. The island's own dragging is switched off meanwhile through
 * FarmWorldView::AllowDragMap. A touch that ends without having moved counts as another tap on the
 * building.
 */
#include "village/editing/drag.h"

#include "core/game_util.h"
#include "engine/input/input.h"
#include "village/buildings/building_logic.h"
#include "village/editing/building_edit.h"
#include "village/editing/cursor.h"
#include "village/editing/move.h"
#include "village/island/drag_layers.h"
#include "village/island/render_queue.h"

namespace game {

REGISTER(Bd_DragByRay, "Bd_DragByRay")

void Bd_DragByRay::Enabled() {
  input = ARPGInput2::Instance()->TouchInput();
  input->onTouchBegin.Add({this, &Bd_DragByRay::OnMouse_Down});
  input->onTouchMove.Add({this, &Bd_DragByRay::OnMouse_Drag});
  input->onTouchEnd.Add({this, &Bd_DragByRay::OnMouse_Up});
  // Kept so that Disabled can put back whatever was allowed before the edit.
  BackupMapFingerGesturesState = FarmWorldView::AllowDragMap;
}

void Bd_DragByRay::Disabled() {
  // What Enabled added is removed pair by pair, so the input doesn't call a component that is
  // gone.
  input->onTouchBegin.Remove({this, &Bd_DragByRay::OnMouse_Down});
  input->onTouchMove.Remove({this, &Bd_DragByRay::OnMouse_Drag});
  input->onTouchEnd.Remove({this, &Bd_DragByRay::OnMouse_Up});
  if (std::exchange(go, false) && FarmWorldView::instance)
    FarmWorldView::instance->StopDrag();  // the finger that held it doesn't pull the island now
  FarmWorldView::AllowDragMap = BackupMapFingerGesturesState;
}

bool Bd_DragByRay::IsOverlapAnyone(const ARPGTouch& touch) const {
  Vec2 cell = FarmWorldView::instance->WorldCenterToGrid(touch.nowPos);
  for (const Ptr<Node>& node : EditedBuildings()) {
    auto* building = node->Get<BuildingLogic>();
    // Either the ground or the picture will do, as a picture can reach beyond its cells.
    if (building && (building->GetGridRect(true).Contains(cell) || building->IsPictureAt(touch.nowPos)))
      return true;
  }
  return false;
}

void Bd_DragByRay::OnMouse_Down(ARPGTouch* touch) {
  FarmWorldView& view = *FarmWorldView::instance;
  bool isGuided = !view.dragLayers->dragAllow;
  if (input->TouchCount() > 1 || isGuided || view.HasCaught() || GameUtil::IsTouchOnUI(touch->id) ||
      !IsOverlapAnyone(*touch))
    return;
  Vec2 base = view.WorldCenterToGridEx(Owner().WorldPosition());
  // Keeps the building from jumping to the finger: held at 12,11 with its base at 10,10, the
  // offset is 2,1, and a finger at 15,11 brings the base to 13,10.
  offset = view.WorldCenterToGrid(touch->nowPos) - base;
  go = true;
  isDraging = false;
  FarmWorldView::AllowDragMap = false;
  auto edited = EditedBuildings();
  for (const Ptr<Node>& node : edited)
    Effect_BuildingMove::拖动起始规范装饰物造型(*node->Get<BuildingLogic>());
  RenderQueueSetting::链接给定栅栏(edited);
  // Measured once from the lead and in the order of activatedLine, because CarryTo pairs the two
  // lists by index.
  posDeltaList.clear();
  for (const Ptr<Node>& other : view.activatedLine) {
    posDeltaList.push_back(view.CellInRow(*other) - base);
  }
}

void Bd_DragByRay::CarryTo(Vec2 cell) {
  auto put = [](Node& node, Vec2 to) {
    // Cutting to whole numbers makes the building snap from cell to cell.
    Vec2 place = FarmWorldView::GridToWorld(int(to.x), int(to.y));
    node.SetPosition(place);
    node.SetZ(place.y / 1000 - 450);
  };
  put(Owner(), cell);
  auto& row = FarmWorldView::instance->activatedLine;
  // The shorter length counts, in case the row has changed since the touch began.
  for (size_t i = 0; i < std::min(row.size(), posDeltaList.size()); ++i) {
    if (row[i]) put(*row[i], cell + posDeltaList[i]);
  }
}

void Bd_DragByRay::OnMouse_Drag(ARPGTouch* touch) {
  if (!go) {
    // The touch didn't take hold of a building, so it may pull the island.
    FarmWorldView::AllowDragMap = true;
    return;
  }
  if (input->TouchCount() > 1) {
    // A second finger ends the carrying until a new touch begins; the next move finds go unset and
    // gives the island back.
    go = false;
    return;
  }
  if (touch->nowPos != touch->lastPos) {
    Vec2 cell = FarmWorldView::instance->WorldCenterToGrid(touch->nowPos) - offset;
    Vec2 size = Get<BuildingLogic>()->buildingInfo->GetSize();
    // The far limit leaves room for the building's size: on a grid 40 cells wide, one of 4 cells
    // stops at 36.
    CarryTo({Clamp(cell.x, 0, FarmWorldView::MAP_MAX_GH - size.x),
             Clamp(cell.y, 0, FarmWorldView::MAP_MAX_GV - size.y)});
    isDraging = true;
  }
  CursorUnderBuilding::显示底板 = true;
}

void Bd_DragByRay::OnMouse_Up(ARPGTouch* touch) {
  // While another finger is still down, nothing is settled.
  if (input->TouchCount() > 0) return;
  // Worked out before go is cleared, since a tap has to have begun on the building too.
  bool wasTap = go && !isDraging && IsOverlapAnyone(*touch) && !Input::WasPointerCancelled();
  go = false;
  FarmWorldView::AllowDragMap = true;
  // The solid look shown during the drag gives way to whether the building may stand here.
  CursorUnderBuilding::显示底板 = !CursorUnderBuilding::IsAllowDown();
  if (wasTap) Get<BuildingLogic>()->Do建筑选中时被再次点击();
}

}  // namespace game
