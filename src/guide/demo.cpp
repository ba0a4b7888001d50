#include "guide/demo.h"

#include "engine/input/raw.h"
#include "engine/tree/stage.h"
#include "guide/guide_mask.h"
#include "guide/task_util.h"

namespace game {

static Vec2 Centre(const Node& node) {
  return node.WorldRect().Centre();
}

std::optional<GuideTouch> NextTouch() {
  if (TaskUtil::GetUIActive("CameraFadeUI")) return {};  // nothing can be touched
  for (const char* next : {"Dialogue", "GachaPet/关闭按钮"}) {
    if (TaskUtil::GetUIActive(next)) {
      Vec2 at = Centre(*TaskUtil::GetUIRectTransform(next));
      return GuideTouch{at, at};
    }
  }
  auto* guide = TaskUtil::GetUIByNameInChild<GuideMask>("GuideMask");
  if (!guide || !guide->hole) return {};
  if (guide->arrowStart && guide->arrowEnd)
    return GuideTouch{Centre(*guide->arrowStart), Centre(*guide->arrowEnd)};
  Vec2 at = Centre(*guide->hole);
  return GuideTouch{at, at};
}

void DemoPlayer::Frame() {
  constexpr int kRest = 15, kSteps = 8;
  auto push = [](RawEvent::Kind kind, Vec2 world) {
    RawEvent event;
    event.kind = kind;
    event.at = world + Stage::ScreenSize() * 0.5f;
    RawInput::Push(event);
  };
  if (!way_.empty()) {
    Vec2 at = way_.back();
    way_.pop_back();
    push(way_.empty() ? RawEvent::Up : RawEvent::Move, at);
    return;
  }
  if (--rest_ > 0) return;
  rest_ = kRest;
  std::optional<GuideTouch> touch = NextTouch();
  if (!touch) return;
  push(RawEvent::Down, touch->from);
  way_.push_back(touch->to);
  if (touch->from == touch->to) return;
  for (int i = kSteps; i > 0; --i)
    way_.push_back(touch->from + (touch->to - touch->from) * (float(i) / kSteps));
}

}  // namespace game
