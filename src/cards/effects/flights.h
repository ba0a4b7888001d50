// The movements that all others are made of.
#pragma once

#include "cards/effects/effect.h"

namespace game {

// Something that is made for the effect, and gone with it.
class FlyingEffect : public CardEffect {
  TYPE(FlyingEffect, CardEffect)

 protected:
  void MakeCard(int script, int state, Vec2 place, Node* parent = nullptr);  // none: the effect node
  void Fly(Vec2 end, float duration, float timeStop, Callback done);
  void Remove();
  Ptr<Node> objNew;
};

// A card flies, and stays a while.
class Effect_DealSpriteMove : public FlyingEffect {
  TYPE(Effect_DealSpriteMove, FlyingEffect)
  static void Show(std::function<void(int script)> callback_Closed, Vec2 start, Vec2 end, int script,
                   float duration, float timeStop = 0, Node* trsParent = nullptr);
};

// So does a skill's icon.
class Effect_MakeSkillAndMove : public FlyingEffect {
  TYPE(Effect_MakeSkillAndMove, FlyingEffect)
  static void Show(Callback callback_Closed, Vec2 start, Vec2 end, int skillID, float duration,
                   float timeStop = 0);
};

// A card winds into the centre of the screen. Angle 0 is at the left.
class Effect_ManaFragmentRotate : public FlyingEffect {
  TYPE(Effect_ManaFragmentRotate, FlyingEffect)
  static void Show(int script, Vec2 start, float startAngle, Node* trsParent = nullptr);
  void FixedStep() override;

 private:
  double startTime = 0;
  float curFrame = 0, curAngleFP = 0, startR = 0;
};

// Half a circle: over the middle to the right, below it to the left. Below 0 the card is face down.
class Effect_ManaFragmentRotateII : public FlyingEffect {
  TYPE(Effect_ManaFragmentRotateII, FlyingEffect)
  static constexpr float duration = 0.4f;
  static void Show(Callback callback_removed, int script, Vec2 start, Vec2 end);
  void Frame() override;

 private:
  Callback callback_removed;
  Vec2 start, end;
  double startTime = 0;
};

}  // namespace game
