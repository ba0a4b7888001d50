/*
 * Draws one conversation and the rows that list the conversations, both from the ChatUser objects
 * that the partner manager owns. Show opens the window and SetData gives it a partner, which the
 * button handlers rely on. After that Frame drives it: it polls the server and scrolls down once
 * the list is laid out. Rows work the same way without being notified: they remember what they
 * last drew, compare it with the data each frame and draw again on a difference.
 */
#include "chat/private/chat_box.h"

#include "chat/messages/message_manager.h"
#include "core/due.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text/utf8.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "engine/input/pointer.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(ChatBox, "ChatBox")
REGISTER(ChatInfoUI, "ChatInfoUI")
REGISTER(ChatListItem, "ChatListItem")
REGISTER(ChatUserListItem, "ChatUserListItem")
SCREEN(ChatBox, [](const Argument& uId) { ChatBox::Show(uId.AsInt()); })

static ChatUserManager& Partners() {
  // Needs MainData::role to be set, and so does everything here that goes through it.
  return *MainData::role->MessageManager()->chatUserManager;
}

// --- the window ---

void ChatBox::Show(int withUserID, Action onClosed) {
  // When no panel comes back, onClosed is dropped without being called.
  Node* panel = UIManager::AddUI("UI/Social/ChatBox", UIManager::PopHideViewType::Alpha变换);
  if (panel) panel->Get<ChatBox>()->SetData(withUserID, std::move(onClosed));
}

// CreateChatUser also moves the partner to the front of the list, so opening a conversation
// reorders the rows. Enabled is called by hand because without a partner it does nothing, and the
// draft must still get into the field.
void ChatBox::SetData(int withUserID, Action closed) {
  chatUser = Partners().CreateChatUser(withUserID);
  onClosed = std::move(closed);
  Enabled();
  AddListView();
  Prepare();
}

// The window may be hidden with its island while another one shows the conversation: they share the text.
void ChatBox::Enabled() {
  if (chatUser) 输入->SetText(chatUser->unsent);
}
// The draft stays in the partner's object. ChatUser::Save doesn't write it, so it is gone when
// that object is.
void ChatBox::Disabled() {
  if (chatUser) chatUser->unsent = 输入->GetText();
}

// Only asks for the scroll. Frame carries it out when the list reports that it is in step with its
// data.
void ChatBox::AddListView() {
  needScrollToEnd = true;
  Refresh();
}

void ChatBox::Refresh() {
  if (chatUser->user) roleInfoUI->SetRole(chatUser->user);
  const auto& chats = chatUser->chatManager->items;
  // An empty list without a source says nothing: the first letter may wait at the server.
  if (hasAsked || chats.Count() > 0) 对话列表->SetDataSource(chats);
  对话列表->Refresh();
}

// The callbacks may run before Prepare returns, when the partner is known already, or much later,
// when the window may be gone. Hence the check of self in both.
void ChatBox::Prepare() {
  Ptr<ChatBox> self = this;
  chatUser->Prepare(
      [self] {
        if (self) self->AddListView();  // the saved conversation is there now
      },
      [self] {
        if (!self) return;
        InfoBox::Notice(Lng::GetText("Message.找不到玩家"));
        self->Close();
      });
}

void ChatBox::Frame() {
  if (!chatUser) return;
  constexpr int kPause = 20;
  // lastTime moves only when a request went out. While the partner isn't prepared, Poll therefore
  // tries again without a new pause.
  if (IsDue(lastTime + kPause, kPause)) Poll();
  if (!needScrollToEnd || !对话列表->已经同步()) return;
  needScrollToEnd = false;
  const auto& chats = chatUser->chatManager->items;
  // Items are oldest first, so the last one is the newest.
  if (chats.Count() > 0) 对话列表->ShowData(chats[chats.Count() - 1].Get());
}

// hasAsked is set by the answer, not by the asking. Until then Refresh gives an empty list no
// source.
void ChatBox::Poll() {
  Handler<> answered(this, [this] {
    hasAsked = true;
    Refresh();
  });
  if (chatUser->PrepareNew(answered)) lastTime = MainData::ServerTime();
}

void ChatBox::Button_发送_Clicked() {
  String text = Trim(输入->GetText());
  // SendChat refuses until the partner is prepared. The text then stays in the field and can be
  // sent later.
  if (text.IsEmpty() || !chatUser->SendChat(text)) return;
  输入->SetText("");
  Refresh();
  needScrollToEnd = true;
}

void ChatBox::Button_详情_Clicked(Node* button) {
  if (!chatUser->user) return;
  GD_Role::Pop玩家菜单_ChatBox(chatUser->user, button, Handler<>(this, &ChatBox::Refresh));
}

void ChatBox::Close() {
  // Runs while the window is still there, before its removal starts.
  if (onClosed) onClosed();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

// --- messages ---

void ChatInfoUI::SetData(const Ref<Chat>& chat) {
  // Own messages show their progress in 状态, and one that was sent shows an empty text there. For
  // received ones the partner is looked up with GetChatUser, as CreateChatUser would reorder the
  // partners while a row is drawn.
  if (chat->IsOwn()) {
    const char* key = chat->state == Chat::State::正在发送   ? "Message.发送中"
                      : chat->state == Chat::State::发送失败 ? "Message.发送失败"
                                                             : nullptr;
    Write(状态, key ? Lng::GetText(key) : "");
    roleInfoUI->SetRole(MainData::role);
  } else if (Ref<ChatUser> partner = Partners().GetChatUser(chat->fromUserID)) {
    if (partner->user) roleInfoUI->SetRole(partner->user);
  }
  Write(日期, TimeUtil::GetDateText_YYMMDD_HHMM(chat->date));
  Write(文本, chat->text);
}

// Refresh sets oldState to 初始, which differs from the state of a sent or received message and so
// brings about a new layout here. A change from 正在发送 to 发送失败 does the same.
void ChatListItem::Frame() {
  if (data && data->state != oldState) LayOut();
}

void ChatListItem::LayOut() {
  constexpr float kBeside = 76 + 18, kAround = 30 + 13;  // the head and the bubble's edges
  oldState = data->state;
  己->Owner().SetActive(data->IsOwn());
  友->Owner().SetActive(!data->IsOwn());
  当前 = data->IsOwn() ? 己 : 友;
  Node& bubble = 当前->Owner();
  // The bubble is first made as wide as it may get, filled, and only then measured, so SetData has
  // to come before PreferredWidth. With a parent 600 wide the limit is 400: a text that wants 200
  // gives a bubble of 294, one that wants 350 is held at 400. A text 40 high makes the row 83
  // high.
  float widest = Owner().Parent()->Size().x * 2 / 3;
  bubble.SetSize({widest, bubble.Size().y});
  当前->SetData(data);
  bubble.SetSize({std::min(widest, 当前->文本->PreferredWidth() + kBeside), bubble.Size().y});
  Owner().SetSize({Owner().Size().x, 当前->文本->PreferredHeight() + kAround});
}

// --- partners ---

// As much as a row has room for, in one line.
static String BeginningOf(const String& letter) {
  constexpr int kRoom = 32;
  // A text of 32 fits whole. A longer one gives up one place to the ellipsis, so of 33 plain
  // letters 31 are shown.
  int room = letter.Length() > kRoom ? kRoom - 1 : kRoom;
  std::string line;
  const char *at = letter.c_str(), *end = at + letter.size();
  for (int step = 0; at < end; at += step) {
    // At least one byte per step, or the loop would never end.
    step = std::max(1, Utf8Step(at, end));
    room -= step > 3 ? 2 : 1;  // as Length counts
    if (room < 0) return line + "…";
    line += *at == '\n' ? " " : std::string_view(at, size_t(step));
  }
  return line;
}

// New letters reorder the partners, but rows stay: what a row offered for one partner mustn't apply to the
// next.
void ChatUserListItem::Refresh() {
  if (data->userID != chatUserID) 删除->SetActive(false);
  Write();
}

// Whatever Frame compares must be stored here, or the row would be written again every frame.
void ChatUserListItem::Write() {
  hasNew = data->hasNew;
  isKnown = bool(data->user);
  last = data->Last();
  chatUserID = data->userID;
  头像->SetUrl(data->GetUserAvatar());
  昵称->SetText(data->GetUserName());
  isNew->SetActive(hasNew);
  文本->SetText(BeginningOf(data->GetShowText()));
  日期->SetText(data->GetDateText().IsNone() ? "" : data->GetDateText());
}

void ChatUserListItem::Frame() {
  if (!data) return;
  // Can be called each frame, as PrepareSoon keeps its own pause between attempts.
  data->PrepareSoon();
  if (data->hasNew != hasNew || data->userID != chatUserID || bool(data->user) != isKnown ||
      data->Last() != last)
    Write();
}

void ChatUserListItem::Clicked() {
  ChatBox::Show(data->userID, {});
}

void ChatUserListItem::OnPointerDown(PointerEvent* event) {
  pressed = event->position;
  pressedID = data ? data->userID : 0;
  删除->SetActive(false);
}

void ChatUserListItem::OnPointerUp(PointerEvent* event) {
  Vec2 way = event->position - pressed;
  // The row may have passed to another partner between press and release. The swipe then counts
  // for neither.
  if (!data || data->userID != pressedID) return;
  // The way must go left and be more level than steep: (-30, 10) shows the button, (-30, 40)
  // doesn't.
  if (way.x < 0 && -way.x > std::abs(way.y)) 删除->SetActive(true);
}

void ChatUserListItem::Button_删除_Clicked() {
  // An own reference, so that the partner lives on while Remove takes it out of the list.
  Ref<ChatUser> partner = data;
  删除->SetActive(false);
  partner->Clear();
  Partners().Remove(partner);
}

}  // namespace game
