/*
 * Makes a voice message out of holding a button, and emotes out of short codes in a text. Pressing
 * only sets flags; Frame starts the recording and follows the pointer, and letting go sends it or,
 * over the cancel area, drops it. isPointDown guards that path: whichever of release and Disabled
 * comes first clears it, and the other does nothing. Emotes are kept in texts as "#" and three
 * digits, written by EmoteUI and replaced by WithEmotes for showing.
 */
#include "chat/voice/input_voice.h"

#include "chat/im/im.h"
#include "chat/voice/amr_recorder_player.h"
#include "core/lng.h"
#include "core/text/split.h"
#include "engine/draw/text.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"
#include "engine/widgets/button.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(EmoteUI, "EmoteUI")
REGISTER(InputVoiceUI, "InputVoiceUI")

// --- speaking ---

void InputVoiceUI::ShowHints(bool slideUp, bool release) {
  tips_手指上划取消操作->SetActive(slideUp);
  tips_松开手指取消操作->SetActive(release);
  tips_松开手指取消操作2->SetActive(release);
}

void InputVoiceUI::Btn_PointDown() {
  ShowHints(true, false);
  tips_松开录音时间太短->SetActive(false);
  switcher_按下抬起->SetIdx(1);
  isEnter = false;
  isPointDown = true;
  StartVoice();
}

// Ends any earlier talk but leaves the new one to Frame. If the button is let go before that,
// initStartVoice is cleared and no recording begins.
void InputVoiceUI::StartVoice() {
  IM::Instance()->StopTalk();
  dutationTime = 0;
  endsAt = 0;
  initStartVoice = true;
}

void InputVoiceUI::Frame() {
  constexpr float kCounted = 10;
  constexpr int kLongest = 30;
  // Counting stops at ten seconds, as the value only has to tell whether the press was longer than
  // one. StartVoice resets it to 0, so a new press gets in here.
  if (dutationTime < kCounted) {
    dutationTime += Clock::Delta();
    if (std::exchange(initStartVoice, false)) {
      key = IM::Instance()->StartTalk(kLongest);
      endsAt = Clock::RealTime() + kLongest;
    }
  }
  // After an early release endsAt is still set; the check of IsRecording then keeps the notice
  // away.
  if (endsAt > 0 && Clock::RealTime() >= endsAt) {
    endsAt = 0;  // said once
    if (AmrRecorderPlayer::IsRecording()) InfoBox::Notice(Lng::GetText("ChatChannel.说满了"));
  }
  // isEnter is what the hints show now. Only crossing the edge of the area calls one of the two.
  if (isPointDown && press && 取消区->ContainsWorld(press->World()) != isEnter) {
    if (isEnter)
      Btn_Exit();
    else
      Btn_Enter();
  }
  if (!tips_松开录音时间太短->IsActiveSelf()) return;
  if (dtime_录音时间 > 0) dtime_录音时间 -= Clock::Delta();
  if (dtime_录音时间 <= 0) tips_松开录音时间太短->SetActive(false);
}

void InputVoiceUI::Btn_Enter() {
  if (!isPointDown) return;
  ShowHints(false, true);
  isEnter = true;
}

void InputVoiceUI::Btn_Exit() {
  if (!isPointDown) return;
  ShowHints(true, false);
  isEnter = false;
}

void InputVoiceUI::OnPointerUp(PointerEvent*) {
  // A press that the system takes away mustn't send anything, so it ends like a window that goes
  // away.
  Input::WasPointerCancelled() ? Disabled() : Btn_PointUp();
}

void InputVoiceUI::Btn_PointUp() {
  if (!std::exchange(isPointDown, false)) return;
  ShowHints(false, false);
  switcher_按下抬起->SetIdx(0);
  if (isEnter)
    SendVoiceCancel();
  else
    SendVoiceOK();
}

void InputVoiceUI::SendVoiceOK() {
  initStartVoice = false;
  IM* im = IM::Instance();
  im->StopTalk();
  // Too short to send: the hint appears instead, and Frame takes it away after a second.
  if (dutationTime <= 1) {
    tips_松开录音时间太短->SetActive(true);
    dtime_录音时间 = 1;
    return;
  }
  // Without a microphone, or room on the disk, there is nothing to send.
  if (!im->IsVoiceDownloaded(key)) {
    InfoBox::Notice(Lng::GetText("ChatChannel.没有录到声音"));
    return;
  }
  im->SendVoiceMsg(im->GetChannel(imId), key, true);
}

void InputVoiceUI::SendVoiceCancel() {
  initStartVoice = false;
  IM::Instance()->StopTalk();
}

// The box or the whole game may go away while the button is held.
void InputVoiceUI::Disabled() {
  // Without a press there is nothing to undo, and a recording begun elsewhere isn't stopped.
  if (!std::exchange(isPointDown, false)) return;
  initStartVoice = false;
  ShowHints(false, false);
  switcher_按下抬起->SetIdx(0);
  AmrRecorderPlayer::StopRecord();
}

// --- emotes ---

constexpr int kEmotes = 12;

static String Emote(int number) {
  return Lng::GetText(Concat("Emote.", number));
}

String WithEmotes(const String& text) {
  std::string shown = text.str();
  for (size_t at = 0; (at = shown.find('#', at)) != std::string::npos; ++at) {
    // "#005" becomes emote 5. "#012" stays as it is, since numbers end at 11, and so does "#05" at
    // the end of a text, being too short.
    std::optional<int> number = ParseInt(std::string_view(shown).substr(at + 1, 3));
    if (shown.size() < at + 4 || !number || *number < 0 || *number >= kEmotes) continue;
    // The search goes on one byte further, so an emote's text that begins with "#" isn't replaced
    // in turn.
    shown.replace(at, 4, Emote(*number).view());
  }
  return shown;
}

void InputVoiceUI::Btn_表情(InputField* input) {
  emoteUI->Show(input);
}

void EmoteUI::Created() {
  // Walks through a copy of the list, which the nodes made on the way can't change.
  for (Node* emote : std::vector<Node*>(表情包->Children())) {
    Node* button = emote->Copy(trs_Root.Get());
    button->SetActive(true);
    // The number is the place under trs_Root, so the first emote is 0 only if nothing stood there
    // before.
    int number = button->SiblingIndex();
    if (auto* label = button->GetBelow<Text>()) label->SetText(Emote(number));
    UIManager::AddButtonEvent(button, [this, number](Node*) {
      if (!input) return;
      char code[16];
      // Always three digits, as WithEmotes expects: 5 is written as "#005".
      std::snprintf(code, sizeof code, "#%03d", number);
      input->SetText(Concat(input->GetText(), code));
    });
  }
}

void EmoteUI::Show(InputField* field) {
  // The same button opens and closes the emotes. Closing leaves the field from before in place.
  if (Owner().IsActiveSelf()) return Hide();
  input = field;
  UIManager::PopView(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void EmoteUI::Hide() {
  UIManager::HideView(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

}  // namespace game
