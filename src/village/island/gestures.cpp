// One finger moves the island, two zoom it, a tap opens a building.
#include <cmath>

#include "core/game_util.h"
#include "engine/draw/walk.h"
#include "engine/input/drag_start.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "village/buildings/building_logic.h"
#include "village/editing/create.h"
#include "village/editing/level_up.h"
#include "village/editing/move.h"
#include "village/input/touch_source.h"
#include "village/island/drag_layers.h"
#include "village/island/farm_world_view.h"
#include "village/island/render_queue.h"
#include "village/menu/pop_menu.h"

namespace game {

// --- one finger ---

void FarmWorldView::OnMouse_Down(ARPGTouch* touch) {
  constexpr float kSeen = 50;  // to glide, as lists
  // The exchange stops the glide and hands over the speed it had. A press that catches a gliding
  // island may still pan it, but no longer taps.
  hasCaught = std::exchange(speed, {}).Length() > kSeen;
  allowDraging = !isNiehe && !GameUtil::IsTouchOnUI(touch->id);
  allowClicking = allowDraging && !hasCaught;
  if (!allowDraging) return;
  posOnMouseDown = touch->nowPos;
  isDraging = false;
}

void FarmWorldView::OnMouse_Drag(ARPGTouch* touch) {
  constexpr float kEdgeStep = 15;
  if (!allowDraging || isNiehe || input->TouchCount() > 1) return;
  if (!isDraging) {
    // The island waits for the finger to go further than this before it moves. The allowance for a
    // shaking finger applies only if the island itself would be dragged.
    float tremble = AllowDragMap && dragLayers->IsTapExpected(posOnMouseDown) ? kShaking : kTremble;
    if ((touch->nowPos - posOnMouseDown).Length() <= tremble) return;
    isDraging = true;
    // The limits and the layers' start must be fixed before the first OnDrag, which counts from
    // them.
    dragLayers->OnBeginDrag();
    posOnMouseDown = DragStart(posOnMouseDown, touch->nowPos, tremble);
  }
  if (AllowDragMap) {
    dragLayers->OnDrag(touch->nowPos, posOnMouseDown);
  } else if (Is拖拽时鼠标接近屏幕边缘(touch->nowPos)) {
    // Positions count from the middle of the screen, so this is a step of 15 towards the finger,
    // and the island goes the other way: a finger at 600,0 moves it 15 to the left. The length
    // can't be 0, as the finger is outside dragArea.
    Vec2 way = touch->nowPos / touch->nowPos.Length() * kEdgeStep;
    dragLayers->SetMainLayerPos(dragLayers->mainLayer().obj->WorldPosition() - way);
  }
}

// The island glides on after a quick pan, to its edge at most. A finger that rests before it lets go stops
// it.
void FarmWorldView::Glide() {
  constexpr float kSlow = 20, kKept = 0.02f;  // of the speed after a second
  // The lower bound keeps the divisions by time below from blowing up.
  float time = std::max(Clock::RealDelta(), 0.001f);
  if (!dragLayers->dragAllow) speed = {};
  if (input->TouchCount() > 0) {
    const ARPGTouch& touch = *input->Touchs().front();
    bool isPan = isDraging && allowDraging && AllowDragMap;
    Vec2 now = isPan ? (touch.nowPos - touch.lastPos) / time : Vec2{};
    // The speed follows the finger smoothly: at 0.02 seconds a frame it takes over 0.4 of the new
    // value, so under a resting finger 100 falls to 60, then to 36. From 0.05 seconds on it takes
    // over all of it.
    speed = Lerp(speed, now, std::min(1.f, time * 20));
    return;
  }
  if (speed.Length() < kSlow) return;
  Node& island = *dragLayers->mainLayer().obj;
  Vec2 before = island.WorldPosition();
  dragLayers->SetMainLayerPos(before + speed * time);
  // The speed is taken from the way really gone, so an axis that hits the edge loses its speed.
  // The power makes the slowing independent of the frame rate: 1000 is down to about 141 after
  // half a second and 20 after a whole one.
  speed = (island.WorldPosition() - before) / time * std::pow(kKept, time);
}

bool FarmWorldView::Is拖拽时鼠标接近屏幕边缘(Vec2 nowPos) const {
  Vec2 half = dragArea->Size() * 0.5f;
  return std::abs(nowPos.x) > half.x || std::abs(nowPos.y) > half.y;
}

// First a building in the air, then the one on whose ground the tap is, then one whose picture is there.
BuildingLogic* FarmWorldView::TappedBuilding(Vec2 nowPos) const {
  Vec2 cell = WorldCenterToGrid(nowPos);
  bool isHere = clickBuilding && clickBuilding->IsBelow(trsBuildingRoot.Get());  // not on the island left
  auto* selected = isHere ? clickBuilding->Get<BuildingLogic>() : nullptr;
  if (selected && !selected->isOnTheGround &&
      (selected->GetGridRect(true).Contains(cell) || selected->IsPictureAt(nowPos)))
    return selected;
  if (BuildingLogic* found = getBuildingItembyGpos(int(cell.x), int(cell.y), true)) return found;
  BuildingLogic* nearest = nullptr;
  for (BuildingLogic* building : Buildings()) {
    // A smaller Z lies further in front. Testing it first spares the picture test for buildings
    // that could not win anyway.
    bool isInFront = !nearest || building->Owner().Z() < nearest->Owner().Z();
    if (isInFront && building->IsPictureAt(nowPos)) nearest = building;
  }
  return nearest;
}

// Where a lesson asks for a tap, it is meant for what lay under the finger at the press, wherever that
// slides.
void FarmWorldView::OnMouse_Up(ARPGTouch* touch) {
  bool isExpected = dragLayers->IsTapExpected(posOnMouseDown);
  Vec2 at = isExpected ? posOnMouseDown : touch->nowPos;
  bool isOnUI = isExpected ? GraphicAt(at) != nullptr : GameUtil::IsTouchOnUI(touch->id);
  // This must be read before isDraging is reset below, or the end of a pan would count as a tap.
  bool isTap = allowClicking && !isDraging && !isNiehe && !isOnUI && !Input::WasPointerCancelled();
  isDraging = false;
  if (!isTap) return;
  BuildingLogic* building = TappedBuilding(at);
  if (!building || !building->_GetPopMenuLookAtMe()) {
    // A tap beside the building in hand puts it down and then still reaches what was tapped. While
    // something is being created or raised, such a tap does nothing.
    if (Effect_BuildingMove::GetMover()) {
      Effect_BuildingMove::PutDown();
    } else if (Effect_BuildingLvUp::GetLevelup() || Effect_BuildingCreate::GetCreator()) {
      return;
    }
  }
  if (building) building->MyOnPointerClick();  // a menu knows by itself when the ground closes it
}

// --- two fingers, or the wheel ---

void FarmWorldView::FollowPinch() {
  int count = input->TouchCount();
  // Only the step from one finger to two starts a pinch. When one of them is lifted isNiehe stays
  // set, so the finger left over doesn't pan; it ends once all are gone.
  if (count > 1 && oldTouchCount <= 1) {
    StartNiehe();
  } else if (count == 0) {
    isNiehe = false;
  } else if (isNiehe && count > 1) {
    Niehe();
  }
  oldTouchCount = count;
  constexpr float kNotch = 1.12f;
  float wheel = Input::Wheel().y;
  if (wheel != 0 && !GameUtil::IsTouchOnUI() && dragLayers->dragAllow) {
    // Each notch multiplies the zoom, so two notches in give 1.12 * 1.12, about 1.25 times, and
    // two notches out undo them.
    SetZoom(scaleRate * std::pow(kNotch, wheel), ARPGTouch::TransPos(Input::MousePosition()));
  }
}

void FarmWorldView::StartNiehe() {
  auto touches = input->Touchs();
  isNiehe = true;
  allowDraging = allowClicking = false;
  // At least 1, because Niehe divides by it.
  oldDictanse = std::max(1.f, (touches[0]->nowPos - touches[1]->nowPos).Length());
  oldScaleRate = scaleRate;
}

void FarmWorldView::Niehe() {
  if (!dragLayers->dragAllow) return;
  auto touches = input->Touchs();
  Vec2 a = touches[0]->nowPos, b = touches[1]->nowPos;
  // Reckoned from the zoom at the start of the pinch, so no error adds up: fingers going from 200
  // to 300 apart turn zoom 1 into 1.5.
  SetZoom(oldScaleRate * (a - b).Length() / oldDictanse, (a + b) * 0.5f);
}

void FarmWorldView::SetZoom(float rate, Vec2 around) {
  float before = scaleRate;
  Vec2 way = dragLayers->mainLayer().obj->WorldPosition() - around;
  scaleRate = Clamp(rate, 最远视野距离, 最近视野距离);
  dragLayers->SetZoom(scaleRate);
  // The zoom must be set first, since the limits come from the scaled picture. The ratio uses the
  // clamped zoom: from 1 to 1.5 around x = 100, an island at 300 goes to 400, while at the end of
  // the range the ratio is 1 and nothing shifts.
  dragLayers->SetMainLayerPos(around + way * (scaleRate / before));
}

void FarmWorldView::CameraSetCenter(int gx, int gy, std::function<void()> callback_end) {
  constexpr float kZoom = 1.5f;
  MoveCamera(gx, gy, kZoom, std::move(callback_end));
}

void FarmWorldView::MoveCamera(int gx, int gy, float toZoom, std::function<void()> callback_end) {
  constexpr float kSeconds = 0.5f;
  // A glide still running would pull against the tween.
  speed = {};
  // The cell's offset grows with the zoom, so the goal is reckoned with the final one: cell 10,10
  // lies at 0,400, and at zoom 1.5 the island goes to 0,-600.
  Vec2 from = dragLayers->mainLayer().obj->WorldPosition(), to = -(GridToWorld(gx, gy) * toZoom);
  Ptr<FarmWorldView> self = this;
  Tween(this, kSeconds)
      .Step([self, from, to, toZoom, zoom = scaleRate](float part) {
        self->scaleRate = Lerp(zoom, toZoom, part);
        // In each step, too, the zoom comes before the position, so that the clamping fits the
        // size of that moment.
        self->dragLayers->SetZoom(self->scaleRate);
        self->dragLayers->SetMainLayerPos(Lerp(from, to, ApplyEase(Ease::QuadOut, part)));
      })
      .Then([callback_end] {
        if (callback_end) callback_end();
      })
      .Start();
}

}  // namespace game
