// A cover over the whole screen that fades between two alphas. Each call makes its own.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Image;
}

namespace game {

class CameraFadeUI : public Component {
  TYPE(CameraFadeUI, Component)
  static constexpr const char* UIPATH = "UI/CameraFadeUI/CameraFadeUI";
  using Callback = std::function<void()>;
  FIELD(image, Ptr<Image>);

  static CameraFadeUI* FadeOut(float duration, Callback onComplete, bool autoDestroy);  // to black
  static CameraFadeUI* FadeIn(float duration, Callback onComplete, bool autoDestroy);
  // Calls back at full black, so that the caller can change what is on the screen unseen.
  static CameraFadeUI* FadeOutIn(float duration, Callback outComplete, Callback inComplete);

  // During a fade this changes only what happens at its end.
  void Setup(float startAlpha, float endAlpha, float duration, Callback onComplete, float delayTime,
             bool autoDestroy);
  void Play();
  float FadeAlpha = 1;  // kept for whoever wants it; the cover does not use it

  void Started() override;

 private:
  static CameraFadeUI* Add(float startAlpha, float endAlpha, float duration, Callback onComplete,
                           bool autoDestroy);
  void End();

  float startAlpha = 1, endAlpha = 0, duration = 1, delayTime = 1;
  Callback onComplete;
  bool autoDestroy = true, isPlay = false;
};

}  // namespace game
