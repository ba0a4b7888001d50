// What the screens of the sky have in common: clouds before a far background, and islands that pop up one
// after the other.
#pragma once

#include <functional>

#include "engine/draw/text.h"
#include "engine/template/template.h"
#include "engine/widgets/toggle.h"
#include "sky/world/clouds.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class SkyIsland : public Component {
  TYPE(SkyIsland, Component)
  FIELD(text_名字, Ptr<Text>);
  int data = 0;  // what it stands for
  std::function<void(int)> onClicked;
  Ptr<CanvasGroup> canvasGroup;
  Vec2 localScale;

  virtual void Init();
  virtual void PopView(float delayTime);
  virtual void ShowView() {}
  virtual void HideView();
  ACTION(Clicked);

 protected:
  void Begin(int number, std::function<void(int)> clicked, float delayTime);
  void PopUp(float growing, float settling, std::function<void()> done = {});
};

class SkyScreen : public FullScreenUI {
  TYPE(SkyScreen, FullScreenUI)
  FIELD(cloundSeed, Ref<Template>);
  FIELD(cloundTrs, Ptr<Node>);
  FIELD(bgToggle, Ptr<Toggle>);  // the background: touching it brings the clouds back
  Ptr<Effect_Clound> effect_Clound;

  ACTION(Toggle_effHide, bool isOn);
  ACTION(HideEffWithAnim);

 protected:
  static constexpr float kPause = 0.2f;  // between two islands
  void AddClouds();
};

}  // namespace game
