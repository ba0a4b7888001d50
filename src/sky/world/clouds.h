// Clouds that drift across a screen of the sky, from right to left. Lower ones are nearer: larger and faster.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"
#include "engine/tween/tween.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class Effect_Clound : public Component {
  TYPE(Effect_Clound, Component)
  FIELD(cloundSeed, Ptr<Node>);
  FIELD(canvasGroup, Ptr<CanvasGroup>);
  FIELD_SET(近处云缩放, 5, float);
  FIELD_SET(远处云缩放, 0.25f, float);
  FIELD_SET(缩放波动百分比, 10, float);
  FIELD_SET(速度波动最小值, -20, float);  // units a second, like the next three
  FIELD_SET(速度波动最大值, 20, float);
  FIELD_SET(远处云速度, 50, float);
  FIELD_SET(近处云速度, 100, float);

  void Init();
  void ShowView(bool hasAnim);
  void HideView(bool hasAnim);
  // Somewhere, or entering at the right edge. When it has left, another one enters.
  Node* CreatSprite(bool isRandomX);

 private:
  void Fade(float alpha);
  TweenHandle fade;
};

}  // namespace game
