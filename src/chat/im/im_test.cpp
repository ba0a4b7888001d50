/*
 * A panel that drives the chat client by hand: Login starts it and joins the world channel, Send
 * and SendVoice speak there, and Frame redraws the latest messages. Login has to come first, as it
 * sets im.
 */
#include "chat/im/im_test.h"

#include "core/text/split.h"
#include "engine/log.h"

namespace game {

REGISTER(IMTest, "IMTest")

void IMTest::Login() {
  std::optional<int> number = ParseInt(id->GetText());
  if (!number) return LogWarning("the id is no number");
  // Comes after the number check, so a mistyped id leaves the button usable.
  login->interactable = false;
  IM::LOGIN_URL = url;
  im = IM::Instance();
  im->Login(*number, uname->GetText(), head, pwd);
  im->EnterChannel(IM::kWorld);
  im->newMsgReceived.Add(Handler<const Ref<IMMsg>&>(this, &IMTest::Im_newMsgReceived));
}

void IMTest::Send() {
  if (im) im->SendTextMsg(im->GetChannel(IM::kWorld), input->GetText());
}

void IMTest::SendVoice() {
  if (im) StartRoutine(Talk(this));
}

Routine IMTest::Talk(Ptr<IMTest> self) {
  constexpr int kLongest = 30, kSpeaks = 5;
  String key = self->im->StartTalk(kLongest);
  co_await Seconds(kSpeaks);
  // The panel or the client may have gone during the five seconds, so both are checked again.
  if (!self || !self->im) co_return;
  self->im->StopTalk();
  self->im->SendVoiceMsg(self->im->GetChannel(IM::kWorld), key, true);
}

void IMTest::Im_newMsgReceived(const Ref<IMMsg>& msg) {
  constexpr int kKept = 10;
  im->PlayMsg(*msg);
  msgs.Add(msg);
  while (msgs.Count() > kKept) msgs.RemoveAt(0);
}

void IMTest::Frame() {
  if (im && im->IsOnline()) login->Owner().SetActive(false);
  std::string lines;
  for (const Ref<IMMsg>& msg : msgs) {
    lines += Concat(msg->Sender()->name, ": ", msg->text, msg->voice.IsNone() ? "" : "[语音]", "\n");
  }
  heard->SetText(lines);
}

}  // namespace game
