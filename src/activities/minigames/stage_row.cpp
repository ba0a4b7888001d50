/*
 * Shows one stage as passed, being played or locked, and lets the row grow into view. Refresh
 * writes the state and only asks for the animation, which LateFrame then starts.
 */
#include "activities/minigames/stage_row.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "core/time_util.h"

namespace game {

REGISTER(MiniGamePointsData, "MiniGamePointsData")
REGISTER(MiniGamePointsListItem, "MiniGamePointsListItem")

using State = MiniGamePointsData::State;

void MiniGamePointsListItem::Refresh() {
  playAnim = true;
  bool isPassed = data->state == State::已打过, isLocked = data->state == State::未解锁;
  btn_按钮->interactable = !isLocked;
  obj_锁->SetActive(isLocked);
  // Also on for a locked stage, next to the lock; ShowCurrent is what singles out the stage being
  // played.
  obj_正在通关->SetActive(!isPassed);
  obj_已过关->SetActive(isPassed);
  ShowCurrent(data->state == State::正在打);
  text_关卡->Owner().SetActive(isPassed);
  text_关卡->SetText(Replace(Lng::GetText("UI.第N关"), "$0", data->level));
  text_步数->SetText(isPassed ? Replace(Lng::GetText("UI.N步"), "$0", data->step) : String(""));
  text_使用时间->SetText(isPassed ? TimeUtil::GetTimeText_HHMMSS(data->time) : String(""));
}

void MiniGamePointsListItem::LateFrame() {
  constexpr float kPause = 0.05f;
  // Clears the request while reading it, so the animation starts once for each Refresh.
  if (!std::exchange(playAnim, false)) return;
  // An earlier tween would otherwise go on scaling the same content.
  Tween::Stop(chain);
  content->SetScale(0);
  // Rows appear one after the other: level 1 at once, level 4 after 0.15 seconds.
  chain = Tween(content.Get(), 0.2f)
              .Delay(float(data->level - 1) * kPause)
              .Scale(1)
              .Easing(Ease::CubicOut)
              .Start();
}

void MiniGamePointsListItem::Btn_Click() {
  // A passed stage keeps its button active, but a click on it does nothing.
  if (data && data->state == State::正在打) Play();
}

}  // namespace game
