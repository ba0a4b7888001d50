/*
 * Lays four covers around one control so that it alone can be touched, and marks it with a ring,
 * or with an arrow that travels between two nodes. SetHole stores the control and the arrow's
 * ends; Follow then lays out everything anew, at once and in LateFrame, as long as there is a
 * control. FixedStep counts how long something else has lain over the control, and Follow shows
 * neither covers nor marks once that count is too high. The held list and the island's drag layers
 * lie outside the mask, so Clear and Destroyed must release them.
 */
#include "guide/guide_mask.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/walk.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"
#include "guide/task_util.h"
#include "ui/guide_pointer.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/building_logic.h"
#include "village/island/drag_layers.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(GuideMask, "GuideMask")
REGISTER(GuideMaskHandAnim, "GuideMaskHandAnim")

GuideMask* GuideMask::Show() {
  auto* mask = UIManager::AddUI("UI/Task/GuideMask")->Get<GuideMask>();
  mask->FullScreen();
  return mask;
}

// --- what is covered ---

void GuideMask::Cover(const Rect& open) {
  // On a mask of 1000 by 600 at the origin, an opening at (300, 200) of 100 by 50 gives low 200
  // and high 250: the upper cover is 350 high, the lower 200, the left one 300 wide and the right
  // one 600. The clamps keep sizes from going negative when the opening lies beyond the edge.
  Rect all = Owner().WorldRect();
  float low = std::clamp(open.y - all.y, 0.f, all.h), high = std::clamp(open.y + open.h - all.y, low, all.h);
  上->SetSizeDelta({0, all.h - high});
  下->SetSizeDelta({0, low});
  左->SetSizeDelta({std::max(0.f, open.x - all.x), high - low});
  右->SetSizeDelta({std::max(0.f, all.x + all.w - open.x - open.w), high - low});
  for (Node* side : {左.Get(), 右.Get()}) side->SetPosition({0, low});
  for (Node* side : {上.Get(), 下.Get(), 左.Get(), 右.Get()}) side->SetActive(true);
}

void GuideMask::Uncover() {
  for (Node* side : {上.Get(), 下.Get(), 左.Get(), 右.Get()}) side->SetActive(false);
}

void GuideMask::SetHole(Node* control) {
  SetHole(control, nullptr, nullptr);
}

void GuideMask::SetHole(Node* control, Node* from, Node* to) {
  if (!control) return FullScreen();
  // The arrow starts over only when its ends change. A repeated call with the same ends lets it
  // travel on.
  if (!(arrowStart == from) || !(arrowEnd == to)) arrowWay = 0;
  hole = control;
  arrowStart = from;
  arrowEnd = to;
  Follow();
}

Rect GuideMask::HoleArea() const {
  constexpr float kShortcuts = 160;  // of the main screen, along the upper edge: they stay covered
  Rect ground = hole->WorldRect();
  auto* building = hole->GetAbove<BuildingLogic>();
  if (!building) return ground;
  Rect seen = building->GetSeenRect();
  // With the screen's upper edge at 600 the opening stops at 440, unless the building's ground
  // reaches higher; then it stops at the top of the ground.
  float top = std::max(ground.Top(), Owner().WorldRect().Top() - kShortcuts);
  seen.h = std::min(seen.h, top - seen.y);
  return seen;
}

void GuideMask::Follow() {
  constexpr int kMoment = 25;  // panels come and go
  constexpr float kRing = 120;
  Rect open = HoleArea();
  // Up to 24 fixed steps under something else change nothing; from the 25th on the covers and
  // marks vanish, so that the player can deal with what lies there.
  bool isMet = unmet < kMoment, isCovered = isMet && cg->blocksTouches;
  isCovered ? Cover(open) : Uncover();
  HoldList(isCovered);
  bool hasRing = isMet && !arrowStart;
  TaskEffectCircle->SetActive(hasRing);
  TaskEffectArrow->SetActive(isMet && arrowStart);
  TaskEffectCircle->SetWorldPosition(hole->WorldRect().Centre());
  // The ring shrinks to fit but doesn't grow: an opening of 60 by 90 gives a scale of 0.5. The
  // size below is read back after this, so it must stay in this order.
  TaskEffectCircle->SetScale(std::min({1.f, open.w / kRing, open.h / kRing}));
  Vec2 size = TaskEffectCircle->WorldScale() * kRing,
       corner = TaskEffectCircle->WorldPosition() - size * 0.5f;
  HoldIsland(isCovered, hasRing ? Rect{corner.x, corner.y, size.x, size.y} : Rect{});
}

// Needs a hole. The first graphic that isn't the mask's own, nor a skipped icon, decides: it must
// belong to the control or be something that the control lies in.
bool GuideMask::IsHoleMet(Vec2 finger, bool looksThroughIcons) const {
  FarmWorldView* village = FarmWorldView::instance.Get();
  Node* icons = looksThroughIcons && village ? village->trsBuildingUp.Get() : nullptr;
  for (Graphic* met : GraphicsAt(finger)) {
    Node& node = met->Owner();
    if (node.IsBelow(&Owner()) || (icons && node.IsBelow(icons))) continue;
    return node.IsBelow(hole.Get()) || hole->IsBelow(&node);
  }
  return hole->GetAbove<BuildingLogic>();  // the island takes what the panels leave
}

bool GuideMask::IsHoleOnScreen() const {
  return Owner().WorldRect().Contains(hole->WorldRect().Centre());
}

void GuideMask::FixedStep() {
  if (!hole || Input::IsPointerHeld()) return;  // what is dragged lies over everything
  bool isForNow = TaskUtil::GetUIActive("WaittingUI") || TaskUtil::GetUIActive("CameraFadeUI");
  bool isMet = IsHoleOnScreen() && IsHoleMet(hole->WorldRect().Centre(), true);
  // One good step sets the count back to 0, so only an unbroken run of bad ones lifts the mask.
  // Waiting panels and camera fades don't count as bad.
  unmet = isForNow || isMet ? 0 : unmet + 1;
}

void GuideMask::FullScreen() {
  Clear();
  if (!cg->blocksTouches) return;
  // An opening without height at the lower edge makes the upper cover fill the whole mask. Clear
  // has set the hole to null, so LateFrame won't lay it out again.
  Cover({Owner().WorldRect().x, Owner().WorldRect().y, Owner().WorldRect().w, 0});
  HoldIsland(true);
}

void GuideMask::Clear() {
  hole = arrowStart = arrowEnd = nullptr;
  HoldList(false);
  unmet = 0;
  Uncover();
  HoldIsland(false);
  TaskEffectCircle->SetActive(false);
  TaskEffectArrow->SetActive(false);
}

void GuideMask::HoldIsland(bool isHeld, const Rect& ring) {
  FarmWorldView* village = FarmWorldView::instance.Get();
  if (!village || !village->dragLayers) return;
  village->dragLayers->dragAllow = !isHeld;
  village->dragLayers->ring = ring;
}

void GuideMask::HoldList(bool isHeld) {
  ScrollView* list = isHeld ? hole->GetAbove<ScrollView>() : nullptr;
  // Releases the former list before another is held. Without this a list would stay still after
  // the lesson had moved on.
  if (heldList && !(heldList == list)) heldList->isStill = heldList->areRowsStill = false;
  heldList = list;
  if (!list) return;
  list->isStill = true;
  list->areRowsStill = !arrowStart;  // only a tap is asked for
}

void GuideMask::Destroyed() {
  HoldIsland(false);
  HoldList(false);
}

// --- the arrow, and the hand ---

void GuideMask::LateFrame() {
  constexpr float kSpeed = 250;
  if (hole) Follow();
  if (!arrowStart || !arrowEnd) return;
  auto foot = [](const Node& node) {
    Rect area = node.WorldRect();
    return Vec2{area.x + area.w / 2, area.y};
  };
  Vec2 start = foot(*arrowStart), end = foot(*arrowEnd);
  // The way is a fraction, so the distance divides the speed: over 500 units a Delta of 0.1 adds
  // 0.05. The lower bound of 1 prevents a division by zero when both ends coincide.
  arrowWay += kSpeed * Clock::Delta() / std::max(1.f, (end - start).Length());
  TaskEffectArrow->SetWorldPosition(start + (end - start) * std::min(1.f, arrowWay));
  if (arrowWay >= 1) arrowWay = 0;
}

void GuideMaskHandAnim::LateFrame() {
  constexpr float kHand = 150;  // room that it needs
  Vec2 half = Stage::ScreenSize() * 0.5f, at = Owner().WorldPosition();
  // Positions count from the middle of the screen. On 1000 by 600, a hand at y = -200 has too
  // little room below, and at x = 400 too little on the right as well, so it gets 180.
  Owner().SetAngle(at.y > kHand - half.y ? 0 : at.x < half.x - kHand ? 90 : 180);
}

// --- for rooms below ---

namespace {

class MaskPointer : public GuidePointer {
 public:
  MaskPointer() : mask_(GuideMask::Show()) {}
  ~MaskPointer() override {
    if (mask_) mask_->Owner().Destroy();
  }
  void PointAt(Node* control) override {
    if (mask_) mask_->SetHole(control);
  }
  void LetTouchesThrough() override { mask_->SetBlocksRaycasts(false); }

 private:
  Ptr<GuideMask> mask_;
};

// The constant exists for its initializer, which sets the maker before any lesson runs. Code that
// knows just GuidePointer gets this mask through it.
const bool registered = [] {
  GuidePointer::maker = []() -> std::unique_ptr<GuidePointer> { return std::make_unique<MaskPointer>(); };
  return true;
}();

}  // namespace
}  // namespace game
