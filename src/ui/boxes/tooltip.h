// A short text in a bubble beside a point of the screen. It hides itself after a while.
#pragma once

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/tree/component.h"

namespace engine {
class Text;
}

namespace game {

class Tooltip : public Component {
  TYPE(Tooltip, Component)
  static constexpr const char* UI_PATH = "UI/Tooltip/Tooltip";
  // The side on which the bubble should stand; the other one when it would leave the screen.
  enum class PosStyle { Left, Right, Top, Bottom };
  FIELD(bubble, Ptr<Node>);
  FIELD(l, Ptr<Node>);  // the arrows on the bubble's edges
  FIELD(r, Ptr<Node>);
  FIELD(t, Ptr<Node>);
  FIELD(b, Ptr<Node>);
  FIELD(tip, Ptr<Text>);

  static Tooltip* Show(const String& text, Vec2 anchor, PosStyle posStyle, float widthMax, float showTime);
  void Hide();
  void AdjustPos(Node* rt, Vec2 anchor, PosStyle posStyle);
  void AutoHide(float showTime);

 private:
  RoutineHandle auto_;
};

}  // namespace game
