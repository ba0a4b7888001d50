/*
 * Plays the game by itself: finds the touch that is waited for and feeds it to the raw input as a
 * press, moves and a release, one event a frame. NextTouch asks the start screen first, then open
 * boxes and dialogues, then the guide, and finished buildings only when no guide is there. Frame
 * asks it only when no finger is down and the rest is over.
 */
#include "guide/demo.h"

#include "core/main_data.h"
#include "core/root/static_root.h"
#include "data/player/building.h"
#include "engine/input/raw.h"
#include "engine/tree/stage.h"
#include "guide/guide_mask.h"
#include "guide/task_util.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace game {

static Vec2 Centre(const Node& node) {
  return node.WorldRect().Centre();
}

static GuideTouch Tap(Vec2 at) {
  return {at, at};
}

// A finished building waits for a tap.
static std::optional<GuideTouch> NextBuilding() {
  if (!TaskUtil::IsVillageShown()) return {};
  for (BuildingLogic* building : FarmWorldView::instance->Buildings()) {
    const TD_Building& record = *building->buildingInfo;
    bool isReady = record.finishDate <= MainData::ServerTimeInt() && !record.IsBusy();
    if (record.IsConfirm() || !isReady) continue;
    Vec2 place = record.GetGPos();
    // Brings the building into view before its place is measured for the tap.
    FarmWorldView::instance->CameraSetCenter(int(place.x), int(place.y));
    return Tap(Centre(*building->Get教学点击块()));
  }
  return {};
}

std::optional<GuideTouch> NextTouch() {
  // What the first screen says or asks lies on it.
  Node* start = Stage::Find("Upgrade");
  for (const char* yes : {"b_ok", "b_y"}) {
    Node* button = start ? start->FindDeep(yes) : nullptr;
    if (button && button->IsActive()) return Tap(Centre(*button));
  }
  if (TaskUtil::GetUIActive("CameraFadeUI")) return {};  // nothing can be touched
  for (const char* next :
       {"MessageBox/b_ok", "MessageBox/b_y", "Dialogue", "GachaPet/关闭按钮", "NoticeUI/关"}) {
    if (TaskUtil::GetUIActive(next)) {
      return Tap(Centre(*TaskUtil::GetUIRectTransform(next)));
    }
  }
  auto* guide = TaskUtil::GetUIByNameInChild<GuideMask>("GuideMask");
  if (!guide) return NextBuilding();
  // The guide is there but points at nothing yet; buildings must not be tapped meanwhile.
  if (!guide->hole) return {};
  if (guide->arrowStart && guide->arrowEnd)
    return GuideTouch{Centre(*guide->arrowStart), Centre(*guide->arrowEnd)};
  return Tap(Centre(*guide->hole));
}

bool IsOnIsland() {
  return TaskUtil::IsVillageShown() && !TaskUtil::GetUIActive("CameraFadeUI");
}

std::string OpenScreens() {
  std::string names;
  auto add = [&names](const std::vector<Node*>& nodes) {
    for (Node* node : nodes) {
      if (node->IsActive()) names += (names.empty() ? "" : ", ") + node->Name().str();
    }
  };
  add(Stage::TopNodes());
  add(StaticRoot::Instance()->gameUIRoot()->Children());
  return names;
}

void DemoPlayer::Frame() {
  constexpr int kRest = 15, kSteps = 8;
  auto push = [](RawEvent::Kind kind, Vec2 world) {
    RawEvent event;
    event.kind = kind;
    // World points count from the middle of the screen, raw ones from its corner: on 1280 by 720,
    // (0, 0) becomes (640, 360).
    event.at = world + Stage::ScreenSize() * 0.5f;
    RawInput::Push(event);
  };
  // A finger that is down finishes its way first, and rest_ stands still meanwhile. The last point
  // is the release.
  if (!way_.empty()) {
    Vec2 at = way_.back();
    way_.pop_back();
    push(way_.empty() ? RawEvent::Up : RawEvent::Move, at);
    return;
  }
  // After a look for a touch, 14 frames pass and the 15th looks again, whether or not one was
  // found.
  if (--rest_ > 0) return;
  rest_ = kRest;
  std::optional<GuideTouch> touch = NextTouch();
  if (!touch) return;
  push(RawEvent::Down, touch->from);
  way_.push_back(touch->to);
  if (touch->from == touch->to) return;
  // Pushed backwards, as the way is taken from its end. A drag from 0 to 80 moves to 10, 20 and so
  // on up to 80, then lets go at 80.
  for (int i = kSteps; i > 0; --i)
    way_.push_back(touch->from + (touch->to - touch->from) * (float(i) / kSteps));
}

}  // namespace game
