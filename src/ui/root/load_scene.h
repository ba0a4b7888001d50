// What the player sees between two scenes: a bar, while the next scene's packages are fetched and opened.
#pragma once

#include "core/game.h"
#include "core/state_machine.h"
#include "engine/tree/component.h"
#include "res/res2.h"

namespace engine {
class Image;
class Slider;
}  // namespace engine

namespace game {

// Stands in "Scenes/LoadScene.scene".
class InitLoadScene : public Component {
  TYPE(InitLoadScene, Component)
  void Started() override;
};

class LoadSceneUI : public Component {
  TYPE(LoadSceneUI, Component)
  static constexpr const char* UIPATH = "UI/LoadSceneUI/LoadSceneUI";
  static constexpr float FAKE_TIME = 10;  // seconds in which the last tenth of the bar fills
  enum class State { None, FadeIn, CheckNet, Loading, LoadFailed, WaitingDone, Done, Failed };

  FIELD(loadingSlider, Ptr<Slider>);
  FIELD(black, Ptr<Image>);

  void Started() override;
  void Frame() override { sm.Update(); }
  State Now() const { return sm.curState; }

 private:
  void Fade(float from, float to, std::function<void()> done);
  void EnterCheckNet();
  void EnterLoading();
  void EnterLoadFailed();
  void WaitForScene();
  void EnterDone();
  void EnterFailed();

  SimpleStateMachine<State> sm;
  Ref<LoadProgressOf<Ref<SceneLoad>>> lp;
  Ref<SceneLoad> load;
  float fakeTime = 0;
};

}  // namespace game
