/*
 * Counts the seconds down on a panel, shows the start text for one more second, then removes the
 * panel and calls back.
 */
#include "activities/minigames/countdown.h"

#include "core/lng.h"
#include "engine/tree/stage.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(MiniGameReady, "MiniGameReady")

void MiniGameReady::Show(float seconds, std::function<void()> done) {
  auto* panel = UIManager::AddUI("UI/MiniGame002/MiniGameReady")->Get<MiniGameReady>();
  panel->time = seconds;
  panel->onComplete = std::move(done);
}

void MiniGameReady::Started() {
  block->SetActive(true);
}

// Each digit fades during its second.
void MiniGameReady::Frame() {
  time -= Clock::Delta();
  // With 2.4 seconds left it shows 3.
  text_数字->SetText(time <= 0 ? Lng::GetText("UI.开始") : String(Concat(int(time) + 1)));
  // At 2.4 the opacity is 0.4. Below zero the cast rounds towards zero, so -0.3 gives -0.3, and
  // adding 1 makes it 0.7.
  float part = time - float(int(time));
  text_数字->colour.a = text_数字->outline.a = text_数字->shadow.a = part < 0 ? part + 1 : part;
  if (time > -1) return;
  // Taken out first, because the panel that holds it is removed before the call.
  auto done = std::exchange(onComplete, {});
  UIManager::RemoveUI(&Owner());
  if (done) done();
}

}  // namespace game
