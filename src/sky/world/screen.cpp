/*
 * Lets islands pop up after a delay and report their number when touched, and gives screens a
 * cloud effect to show or fade. Begin stores the number and the callback, then calls Init and
 * PopView, which leads to ShowView at once or later.
 */
#include "sky/world/screen.h"

#include "core/game_util.h"
#include "engine/draw/groups.h"
#include "ui/effects/tweens.h"

namespace game {

REGISTER(SkyIsland, "SkyIsland")
REGISTER(SkyScreen, "SkyScreen")

// --- an island ---

void SkyIsland::Init() {
  // Taken as the resting size, so Init must not run while PopUp has the scale changed.
  localScale = Owner().Scale();
  canvasGroup = Owner().GetOrAdd<CanvasGroup>();
}

void SkyIsland::Begin(int number, std::function<void(int)> clicked, float delayTime) {
  data = number;
  onClicked = std::move(clicked);
  Init();
  PopView(delayTime);
}

void SkyIsland::PopView(float delayTime) {
  if (delayTime <= 0) return ShowView();
  // Hidden while waiting. The base ShowView is empty, so a derived one has to raise alpha again,
  // for instance through PopUp.
  canvasGroup->alpha = 0;
  GameUtil::RunDelay(delayTime, Handler<>(this, &SkyIsland::ShowView));
}

void SkyIsland::PopUp(float growing, float settling, std::function<void()> done) {
  constexpr float kOvershoot = 1.1f;
  canvasGroup->alpha = 1;
  // The tween runs from 0 to the values set here, so a scale of 1 grows to 1.1 and then settles
  // back to 1.
  Owner().SetScale(localScale * kOvershoot);
  Tween grow(&Owner(), growing);
  FadeGroup(grow.Scale(0, Tween::From), canvasGroup, 0, Tween::From)
      .Then(Tween(&Owner(), settling).Scale(localScale).Then(std::move(done)))
      .Start();
}

void SkyIsland::HideView() {
  canvasGroup->alpha = 0;
}

void SkyIsland::Clicked() {
  if (onClicked) onClicked(data);
}

// --- a screen ---

void SkyScreen::AddClouds() {
  effect_Clound = cloundSeed->Copy(cloundTrs.Get())->Get<Effect_Clound>();
}

void SkyScreen::Toggle_effHide(bool isOn) {
  // Turning the toggle off does nothing, and neither does a touch before AddClouds has run.
  if (isOn && effect_Clound) effect_Clound->ShowView(true);
}

void SkyScreen::HideEffWithAnim() {
  if (effect_Clound) effect_Clound->HideView(true);
}

}  // namespace game
