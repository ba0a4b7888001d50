/*
 * The short forms of Show all lead to the long one, which adds the panel, hands the callbacks to
 * the box and lets SetData fit the window to the text. A click goes through Answer, which runs the
 * callback while the box is still there and then closes it. Captions are read and written through
 * the Text found below each button.
 */
#include "ui/boxes/message_box.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/input/input.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(MessageBox, "MessageBox")

Node* MessageBox::Show(const String& title, const String& msg, Callback okOnly) {
  return Show(title, msg, Mode::OK, {}, {}, std::move(okOnly), nullptr, nullptr, false, nullptr);
}

Node* MessageBox::Show(const String& title, const String& msg, Callback onYes, Callback onNo,
                       const String& yesText, const String& noText, bool hasBtnTips, const String& btnTips) {
  return Show(title, msg, Mode::YesNo, std::move(onYes), std::move(onNo), {}, yesText, noText, hasBtnTips,
              btnTips);
}

// Gives null, and drops the callbacks, when the panel can't be added.
Node* MessageBox::Show(const String& title, const String& msg, Mode mode, Callback onYes, Callback onNo,
                       Callback onOk, const String& yesText, const String& noText, bool hasBtnTips,
                       const String& btnTips) {
  Node* panel = UIManager::AddUI(UIPATH, UIManager::PopHideViewType::上下浮动, 0.2f);
  if (!panel) return nullptr;
  auto* box = panel->Get<MessageBox>();
  box->onYes = std::move(onYes);
  box->onNo = std::move(onNo);
  box->onOk = std::move(onOk);
  box->SetData(title, msg, mode, hasBtnTips, btnTips);
  // One text is enough to get here; SetCaption leaves the button whose text is empty as it was.
  if (!yesText.IsNone() || !noText.IsNone()) box->ChangeButtonName(yesText, noText);
  return panel;
}

Node* MessageBox::Show花费钻石确认(int fbMoney, Callback onYse, Callback onNo) {
  return Show(Lng::GetText("UI.提示"), Replace(Lng::GetText("UI.是否花费X钻石进行此次操作"), "$0", fbMoney),
              std::move(onYse), std::move(onNo));
}

// Buttons are only switched off here, so a second call with the other mode would leave none of
// them on.
void MessageBox::SetData(const String& titleText, const String& msgText, Mode newMode, bool hasBtnTips,
                         const String& tips) {
  title->SetText(titleText);
  msg->SetText(msgText);
  mode = newMode;
  if (mode == Mode::OK) {
    b_y->SetActive(false);
    b_n->SetActive(false);
  } else {
    b_ok->SetActive(false);
  }
  Node& text = msg->Owner();
  // An OffsetMin of 60 and an OffsetMax of -40 make margins of 100. A text 50 high then counts as
  // 70, and the window becomes 170 high.
  float margins = text.OffsetMin().y - text.OffsetMax().y;
  window->SetSize({window->Size().x, std::max(msg->PreferredHeight(), 70.f) + margins});
  if (!hasBtnTips || !btnTips || tips.IsEmpty()) return;
  btnTips->Owner().SetActive(true);
  btnTips->SetText(tips);
  if (黄色底板) {  // grows downwards, 20 beyond its parent's lower edge
    float height = 黄色底板->Size().y + 20;
    Node::Placement place = 黄色底板->Place();
    place.anchorMin.y = place.anchorMax.y = 0;
    place.size.y = height;
    // With a size of 80 and a pivot of 0.5, height is 100 and the position -20 + 50 = 30, which
    // puts the lower edge at -20 and the upper one at 80.
    place.position.y = -20 + height * place.pivot.y;
    黄色底板->SetPlace(place);
    黄色底板->SetActive(true);
  }
}

void MessageBox::ChangeButtonName(const String& Yes, const String& No) {
  SetYesText(Yes);
  SetNoText(No);
}

String MessageBox::Caption(const Ptr<Node>& button) {
  auto* text = button->GetBelow<Text>(Node::Which::All);
  return text ? text->GetText() : String();
}

void MessageBox::SetCaption(const Ptr<Node>& button, const String& caption) {
  auto* text = button->GetBelow<Text>(Node::Which::All);
  if (text && !caption.IsEmpty()) text->SetText(caption);
}

void MessageBox::BlockColor() {
  if (imgae_BlockColor) imgae_BlockColor->colour = {0, 0, 0, 0.6f};
  // Every call lifts the box by one more.
  Owner().GetOrAdd<Canvas>()->order += 1;
}

void MessageBox::Answer(const Callback& callback) {
  if (Input::IsDoubleTap(0.5f)) return;  // nobody has read the question yet
  Ptr<MessageBox> self = this;
  // The callback may destroy the box and onYes, onNo or onOk with it, so a copy runs, and self is
  // asked before closing.
  Callback kept = callback;
  if (kept) kept();
  if (self) self->Close();
}

void MessageBox::OnOKClick() {
  Answer(onOk);
}
void MessageBox::OnYesClick() {
  Answer(onYes);
}
void MessageBox::OnNoClick() {
  Answer(onNo);
}

void MessageBox::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动, 0.2f);
}

}  // namespace game
