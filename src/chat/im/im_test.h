// A developer's panel for the chat client alone: build/debug/src/client --scene Scenes/IMTest.scene opens it.
#pragma once

#include "chat/im/im.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"

namespace game {

class IMTest : public Component {
  TYPE(IMTest, Component)
  FIELD(input, Ptr<InputField>);
  FIELD(id, Ptr<InputField>);
  FIELD(uname, Ptr<InputField>);
  FIELD(login, Ptr<Button>);
  FIELD(heard, Ptr<Text>);
  FIELD(url, String);  // of the login server
  FIELD(head, String);
  FIELD(pwd, String);
  List<Ref<IMMsg>> msgs = List<Ref<IMMsg>>::NewEmpty();

  ACTION(Login);
  ACTION(Send);
  ACTION(SendVoice);
  void Im_newMsgReceived(const Ref<IMMsg>& msg);
  void Frame() override;
  void Destroyed() override { IM::Destroy(); }

 private:
  static Routine Talk(Ptr<IMTest> self);
  Ptr<IM> im;
};

}  // namespace game
