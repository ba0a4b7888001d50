// What both chat boxes share: the panel that slides in from the left, and what may be sent.
#pragma once

#include "core/game.h"
#include "engine/tree/node.h"
#include "engine/tween/tween.h"

namespace game {

class ChatPanel : public Component {
  TYPE(ChatPanel, Component)
  FIELD(content, Ptr<Node>);
  ACTION(Btn_关闭);
  ACTION(Button_购买喇叭_Clicked);
  void Started() override;

 protected:
  virtual void Closing() {}
  // False, with a notice, for a text that is too long or the same as the last one, or when the player has
  // said too much just now.
  bool MaySend(const String& text, bool isTooSoon);
  String preText = "";

 private:
  void Slide(Vec2 to);
  TweenHandle go;
};

}  // namespace game
