// The bar below a chat: hold the button to speak, slide up to think better of it; and the emotes.
#pragma once

#include "core/game.h"
#include "engine/tree/node.h"
#include "engine/widgets/input_field.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// Messages carry emotes as codes such as #003.
String WithEmotes(const String& text);

class EmoteUI : public Component {
  TYPE(EmoteUI, Component)
  FIELD(表情包, Ptr<Node>);  // its children are the emotes
  FIELD(trs_Root, Ptr<Node>);
  void Show(InputField* input);
  ACTION(Hide);
  void Created() override;

 private:
  Ptr<InputField> input;
};

// Sits on the button that is held.
class InputVoiceUI : public Component, public HandlesPress {
  TYPE(InputVoiceUI, Component)
  FIELD(tips_手指上划取消操作, Ptr<Node>);
  FIELD(tips_松开手指取消操作, Ptr<Node>);
  FIELD(switcher_按下抬起, Ptr<ContentSwitcherUI>);
  FIELD(tips_松开手指取消操作2, Ptr<Node>);
  FIELD(tips_松开录音时间太短, Ptr<Node>);
  FIELD(emoteUI, Ptr<EmoteUI>);
  FIELD(取消区, Ptr<Node>);  // above the button

  void SetIMId(const String& id) { imId = id; }
  void Btn_表情(InputField* input);
  void Btn_PointDown();
  void Btn_Enter();
  void Btn_Exit();
  void Btn_PointUp();
  void Frame() override;
  void Disabled() override;

  void OnPointerDown(PointerEvent* event) override {
    press = event;
    Btn_PointDown();
  }
  void OnPointerUp(PointerEvent* event) override;

 private:
  void StartVoice();
  void SendVoiceOK();
  void SendVoiceCancel();
  void ShowHints(bool slideUp, bool release);
  Ref<PointerEvent> press;  // the one that holds the button
  bool isEnter = false, isPointDown = false, initStartVoice = false;
  String imId, key;
  float dutationTime = 0, dtime_录音时间 = 0;
  double endsAt = 0;  // real time: nothing is recorded after that
};

}  // namespace game
