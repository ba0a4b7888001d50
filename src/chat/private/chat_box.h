// The window in which two players write to each other, and the list of those one writes with.
#pragma once

#include "chat/private/chat.h"
#include "engine/draw/text.h"
#include "engine/widgets/input_field.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/players/role_head.h"

namespace game {

class ChatBox : public Component {
  TYPE(ChatBox, Component)
  using Action = std::function<void()>;
  FIELD(roleInfoUI, Ptr<RoleInfoUI>);
  FIELD(输入, Ptr<InputField>);
  FIELD(对话列表, Ptr<ListViewNotFixed>);

  static void Show(int withUserID, Action onClosed = {});
  void SetData(int withUserID, Action onClosed);
  void Refresh();
  ACTION(Button_发送_Clicked);
  ACTION(Button_详情_Clicked, Node* button);
  ACTION(Close);
  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 private:
  void Prepare();
  void AddListView();
  void Poll();
  Ref<ChatUser> chatUser;
  Action onClosed;
  double lastTime = 0;    // of the last poll
  bool hasAsked = false;  // the server, for what waits there
  bool needScrollToEnd = false;
};

// A bubble.
class ChatInfoUI : public Component {
  TYPE(ChatInfoUI, Component)
  FIELD(roleInfoUI, Ptr<RoleInfoUI>);
  FIELD(文本, Ptr<Text>);
  FIELD(日期, Ptr<Text>);
  FIELD(状态, Ptr<Text>);
  void SetData(const Ref<Chat>& chat);
};

class ChatListItem : public ListRow<Chat> {
  TYPE(ChatListItem, ListViewItem)
  FIELD(己, Ptr<ChatInfoUI>);
  FIELD(友, Ptr<ChatInfoUI>);
  void Refresh() override { oldState = Chat::State::初始; }
  void Frame() override;

 private:
  void LayOut();
  Ptr<ChatInfoUI> 当前;
  Chat::State oldState = Chat::State::初始;
};

// A swipe to the left offers to forget the conversation.
class ChatUserListItem : public ListRow<ChatUser>, public HandlesPress {
  TYPE(ChatUserListItem, ListViewItem)
  FIELD(头像, Ptr<RoleHeadUI>);
  FIELD(昵称, Ptr<Text>);
  FIELD(日期, Ptr<Text>);
  FIELD(文本, Ptr<Text>);
  FIELD(isNew, Ptr<Node>);
  FIELD(删除, Ptr<Node>);
  ACTION(Clicked);
  ACTION(Button_删除_Clicked);
  void Refresh() override;
  void Frame() override;
  void OnPointerDown(PointerEvent* event) override;
  void OnPointerUp(PointerEvent* event) override;

 private:
  void Write();
  bool hasNew = false, isKnown = false;
  int chatUserID = 0;
  const Chat* last = nullptr;  // only compared: it may be gone
  Vec2 pressed;
  int pressedID = 0;  // whose row it was then
};

}  // namespace game
