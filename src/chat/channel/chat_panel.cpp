/*
 * Slides the panel in from the left and out again, and judges a text before it is sent. The handle
 * of the running tween also tells that the panel is moving. Derived boxes must call Started of
 * this class, and set preText after sending, or repeats go unnoticed.
 */
#include "chat/channel/chat_panel.h"

#include "core/lng.h"
#include "core/text/utf8.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(ChatPanel, "ChatPanel")

void ChatPanel::Slide(Vec2 to) {
  constexpr float kDuration = 0.2f;
  Ptr<ChatPanel> self = this;
  go = Tween(content.Get(), kDuration)
           .Position(to)
           .Then([self] {
             if (self) self->go = {};
           })
           .Start();
}

void ChatPanel::Started() {
  Vec2 place = content->Position();
  content->SetPosition(place - Vec2{content->Size().x, 0});
  Slide(place);
}

void ChatPanel::Btn_关闭() {
  // A second press during the slide would otherwise close the panel twice.
  if (go) return;
  Closing();
  Slide(content->Position() - Vec2{content->Size().x, 0});
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void ChatPanel::Button_购买喇叭_Clicked() {
  constexpr int kHorns = 2;  // the shop's page
  OpenScreen("ShopUI", kHorns);
}

bool ChatPanel::MaySend(const String& text, bool isTooSoon) {
  constexpr size_t kLongest = 128;
  const char* fault = nullptr;
  // The limit counts UTF-16 units, so an emoji that needs a surrogate pair takes two of the 128.
  if (ToUtf16(text).size() > kLongest)
    fault = "UserCard.输入文本过长";
  else if (text == preText)
    fault = "ChatChannel.不能重复发言";
  else if (isTooSoon)
    fault = "ChatChannel.发言太频繁";
  if (fault) InfoBox::Notice(Lng::GetText(fault));
  return !fault;
}

}  // namespace game
