// An egg comes to the middle of the screen and waits for a tap; a blessing flies between it and its bar.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/tween/curve.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class BreedAnim : public Component {
  TYPE(BreedAnim, Component)
  FIELD(rect_蛋, Ptr<Node>);  // its parent is what flies and grows
  FIELD(trs_蛋下, Ptr<Node>);
  FIELD(trs_蛋上, Ptr<Node>);
  FIELD(imageGroupUI_蛋下, Ptr<ImageGroupUI>);
  FIELD(imageGroupUI_蛋上, Ptr<ImageGroupUI>);
  FIELD(curve, Curve);  // how it wobbles
  FIELD_SET(range, 1, float);
  FIELD_SET(dTime, 1, float);

  static void Show(int eggId, Vec2 sPos, std::function<void()> onComplete);
  void SetData(int eggId, Vec2 sPos, std::function<void()> onComplete);
  ACTION(Btn_Clicked);
  void RemoveUI();
  void Frame() override;

 private:
  enum Phase { kIdle = -1, kFlyIn, kWobble, kCrack };
  void Enter(Phase phase);
  void FlyIn();
  void Crack();
  Phase step = kIdle;
  bool init = false;  // the phase has begun
  float rare = 0;     // part of a wobble
  Vec2 sPos;
  std::function<void()> onComplete;
};

class BreedLuckEffectAnim : public Component {
  TYPE(BreedLuckEffectAnim, Component)
  FIELD(obj_Eff, Ptr<Node>);
  static void Show(Vec2 startPosition, Vec2 endPosition, std::function<void()> onComplete);
  void SetData(Vec2 startPosition, Vec2 endPosition, std::function<void()> onComplete);
};

}  // namespace game
