// What moves on the board. Each effect lives on the screen's effect layer and takes itself away at its end.
#pragma once

#include <functional>

#include "engine/draw/figure.h"
#include "treasure/model/stage.h"
#include "ui/effects/animations.h"

namespace game {

class SD_TreasureReward;

// A copy of one of the screen's seeds on the effect layer.
Node* MakeEffect(const char* seed);

// Moves the board until a cell is in the middle.
class TMEffect_ToScreenCenter : public IAnimationEffect {
  TYPE(TMEffect_ToScreenCenter, IAnimationEffect)
  static void Show(std::function<void(int)> callback, Vec2 targetGrid, int num);
};

// A number below 0: chance decides, from 1 to 5.
class TMEffect_ThrowDice : public IAnimationEffect {
  TYPE(TMEffect_ThrowDice, IAnimationEffect)
  FIELD(face, Ptr<ImageGroupUI>);
  FIELD(bCurve, Curve);  // how it jumps, each second
  static void Show(std::function<void(int)> callback, int num);
  void Frame() override;

 private:
  void Bounce();
  int num = 1;
  float time = 0;
  int timer = 0;  // frames
  int curAngle = 0;
};

// One cell on.
class TMEffect_Walk : public IAnimationEffect {
  TYPE(TMEffect_Walk, IAnimationEffect)
  static void Show(std::function<void(int)> callback_removed, std::function<void()> callback_walking,
                   int steps, const TreasureMapNextGridInfo& nextGridInfo);
  void Frame() override;

 private:
  std::function<void(int)> callback_removed;
  std::function<void()> callback_walking;
  int steps = 0;
  Vec2 startPos, endPos;
  float frameHalf = 0, time = 0;
  TreasureMapNextGridInfo nextGridInfo;
};

// Each tells the server of the stop when it has played.
struct TMEffect_ShowRewardBox {
  static void Show();
};
struct TMEffect_ShowFight {
  static void Show(int fightLevel);  // 1 to 3
};
struct TMEffect_ForeplayBuff {
  static void Show(int buffID);
  static Vec2 GetNextBuffPos(int buffType);  // where it goes in the list, in the world
};
struct TMEffect_Trap {
  static void Show();
};

// All pets get well.
struct TMEffect_ForeplayHP {
  static void Show();
};
struct TMEffect_Portal {
  static void Show(Vec2 targetGrid);
};

}  // namespace game
