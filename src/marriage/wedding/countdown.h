// The player's own wedding to come, with the vow that the player will say.
#pragma once

#include "engine/widgets/input_field.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class WeddingCountdownUI : public Component {
  TYPE(WeddingCountdownUI, Component)
  FIELD(bg, Ptr<ImageGroupUI>);
  FIELD(cs, Ptr<ContentSwitcherUI>);  // by size
  FIELD(time, Ptr<Text>);
  FIELD(editText1, Ptr<InputField>);
  FIELD(text1, Ptr<Text>);  // the player's vow, and the partner's
  FIELD(text2, Ptr<Text>);
  static WeddingCountdownUI* Show();
  void Refresh();
  ACTION(On修改宣言Click);
  ACTION(On修改宣言完成);
  ACTION(OnClose);
  void Started() override;
  void Frame() override;

 private:
  bool isTapSpent = false;  // it ended the editing; on the button it would start it again
};

}  // namespace game
