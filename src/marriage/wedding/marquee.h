// What happens to couples everywhere, shown on the main screen one line at a time. The line of a wedding
// leads there.
#pragma once

#include "data/player/marriage_message.h"
#include "engine/draw/text.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class MarryNoticeView : public Component {
  TYPE(MarryNoticeView, Component)
  FIELD(obj_求婚_跑马灯按钮, Ptr<Node>);
  FIELD(imageGroupUI_ring, Ptr<ImageGroupUI>);
  FIELD(text_信息, Ptr<Text>);
  Ref<TD_CsMsg> curMsg;
  int endFrame = 0, curFrame = 0;
  String showStr = "";

  void SetActiveFalse();
  ACTION(UIFCID_求婚_跑马灯_BTN);
  static bool IsStringNullOrZeroLen(const String& text) { return text.IsEmpty(); }
  void Created() override { SetActiveFalse(); }
  void Frame() override;

 private:
  void Next();
};

}  // namespace game
