/*
 * Puts a cover panel on the screen and tweens its image's alpha, then runs a callback. The static
 * calls make the panel and pass their values through Setup, which starts Play; Play's tween leads
 * to End, and End destroys the cover or leaves it for another Setup. The flag isPlay keeps a
 * second tween from starting while one runs.
 */
#include "ui/panels/camera_fade.h"

#include "core/game_util.h"
#include "engine/draw/image.h"
#include "engine/tween/tween.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(CameraFadeUI, "CameraFadeUI")

CameraFadeUI* CameraFadeUI::Add(float startAlpha, float endAlpha, float duration, Callback onComplete,
                                bool autoDestroy) {
  Node* panel = UIManager::AddUI(UIPATH);
  auto* fade = panel ? panel->Get<CameraFadeUI>() : nullptr;
  if (!fade) throw Fault("the fade's template is missing");
  fade->Setup(startAlpha, endAlpha, duration, std::move(onComplete), 0, autoDestroy);
  return fade;
}

CameraFadeUI* CameraFadeUI::FadeOut(float duration, Callback onComplete, bool autoDestroy) {
  return Add(0, 1, duration, std::move(onComplete), autoDestroy);
}

CameraFadeUI* CameraFadeUI::FadeIn(float duration, Callback onComplete, bool autoDestroy) {
  return Add(1, 0, duration, std::move(onComplete), autoDestroy);
}

CameraFadeUI* CameraFadeUI::FadeOutIn(float duration, Callback outComplete, Callback inComplete) {
  // Each half takes half the time, 0.2 of 0.4, and the first must not destroy the cover that the
  // second needs.
  CameraFadeUI* fade = Add(0, 1, duration / 2, {}, false);
  Ptr<CameraFadeUI> self = fade;
  fade->onComplete = [self, duration, outComplete, inComplete] {
    if (outComplete) outComplete();
    if (self) self->Setup(1, 0, duration / 2, inComplete, 0, true);
  };
  return fade;
}

void CameraFadeUI::Setup(float from, float to, float seconds, Callback done, float delay, bool removeItself) {
  startAlpha = from, endAlpha = to, duration = seconds, delayTime = delay;
  onComplete = std::move(done);
  autoDestroy = removeItself;
  // A running tween already has its alphas and its duration, while End reads onComplete and
  // autoDestroy only when it comes.
  if (!isPlay) Play();
}

void CameraFadeUI::Play() {
  isPlay = true;
  Ptr<CameraFadeUI> self = this;
  auto set = [self](float alpha) {
    if (self->image) self->image->colour.a = alpha;
  };
  set(startAlpha);
  Tween(this, duration)
      .Delay(delayTime)
      .Value([from = startAlpha] { return from; }, set, endAlpha)
      .Then([self] {  // on a later frame than the last change, so that full black is seen
        GameUtil::RunDelay(0.0001f, [self] {
          if (self) self->End();
        });
      })
      .Start();
}

void CameraFadeUI::End() {
  // Cleared before the callback: a Setup from there would otherwise start no tween, and the screen
  // would stay black.
  isPlay = false;
  if (autoDestroy) Owner().Destroy();
  Callback done = onComplete;  // it may set up the next fade
  if (done) done();
}

void CameraFadeUI::Started() {
  // Only a cover that no Setup has started yet begins here, with the values of its fields.
  if (!isPlay) Play();
}

}  // namespace game
