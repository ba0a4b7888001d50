/*
 * Holds private messages: encodes their text, sends them and keeps a conversation's history. Send
 * marks a message as under way, and the reply turns that into sent or failed. ChatManager turns a
 * conversation into a document and back, one Chat at a time, and depends on the order oldest first
 * when it cuts the history.
 */
#include "chat/private/chat.h"

#include "chat/messages/message_manager.h"
#include "core/codec/base64.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "core/text/utf8.h"
#include "data/player/role.h"
#include "engine/log.h"

namespace game {

REGISTER(Chat, "Chat")
REGISTER(ChatManager, "ChatManager")

String Chat::编码(const String& text) {
  return QVBase64::encode(text.view());
}
String Chat::解码(const String& text) {
  return TextFromBytes(AsText(QVBase64::decode(text.view())));
}
// This pair uses other QVBase64 functions than 编码 and 解码, so a text must be decoded by the partner
// of what encoded it. Chat::Save and Load use the plain pair.
String Chat::编码File(const String& text) {
  return QVBase64::encodeFile(text.view());
}
String Chat::解码File(const String& text) {
  return TextFromBytes(AsText(QVBase64::decodeFile(text.view())));
}

Chat::Chat(int from, int to, const String& words, bool need解码, int when, std::function<void()> sent)
    : fromUserID(from),
      toUserID(to),
      text(need解码 ? 解码(words) : words),
      date(when),
      发送完毕(std::move(sent)) {
  // A message made this way counts as received until Send changes its state.
  state = State::接收成功;
}

Ref<Chat> Chat::Load(const BonDocument& document) {
  auto chat = New<Chat>();
  chat->fromUserID = document.GetInt("fromUserID", -1);
  chat->toUserID = document.GetInt("toUserID", -1);
  chat->text = 解码(document.GetString("text", ""));
  chat->date = document.GetInt("date");
  // An entry without a state is taken as sent; missing user ids become -1.
  chat->state = State(document.GetInt("state", int(State::发送成功)));
  return chat;
}

BonDocument Chat::Save() const {
  State kept = state == State::正在发送 ? State::发送失败 : state;  // nobody would ever say how it ended
  return {{"fromUserID", fromUserID},
          {"toUserID", toUserID},
          {"text", 编码(text)},
          {"date", date},
          {"state", int(kept)}};
}

void Chat::Send() {
  // Here and below the method returns without a callback and with the state unchanged. The
  // partner's record is needed because the request takes his serverId.
  if (fromUserID == toUserID) return;
  Ref<ChatUser> partner = MainData::role->MessageManager()->chatUserManager->GetChatUser(toUserID);
  if (!partner || !partner->user) return;
  date = MainData::ServerTimeInt();
  state = State::正在发送;
  // The reference keeps the message alive until the reply, even if the conversation drops it
  // meanwhile. 发送完毕 is called only on success and may be empty.
  Ref<Chat> self = this;
  InstructionManager_Message::发送私信(
      toUserID, partner->user->serverId, 编码(text),
      [self] {
        self->state = State::发送成功;
        if (self->发送完毕) self->发送完毕();
      },
      [self] { self->state = State::发送失败; });
}

// --- a conversation ---

void ChatManager::Load(const BonDocument& document) {
  items.Clear();
  BonArray saved = document.GetBonArray("items");
  if (saved.IsNone()) return;
  for (const BonValue& each : saved) {
    // Each entry has its own Guard, so that one damaged message need not cost the rest of the
    // conversation.
    Guard("saved message", [&] { items.Add(Chat::Load(each.AsBonDocument())); });
  }
}

BonDocument ChatManager::Save() const {
  constexpr int kKept = 100;
  BonArray saved;
  // Keeps the last 100: of 130 messages it saves 30 to 129, and with 40 the start is held at 0.
  // These are the newest only while items is sorted oldest first.
  for (int i = std::max(0, items.Count() - kKept); i < items.Count(); ++i) saved.Add(items[i]->Save());
  return {{"items", saved}};
}

void ChatManager::Sort() {
  // Oldest first, the opposite of the system messages.
  items.Sort([](const auto& a, const auto& b) { return a->date < b->date; });
}

}  // namespace game
