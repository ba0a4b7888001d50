// The panel with all that has been said to the player: private messages, friend requests, system messages,
// and what diamonds went for. Each tab is a page; features of other rooms fill theirs (see MessagePage).
#pragma once

#include "chat/messages/system_messages.h"
#include "engine/draw/text.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/widgets/bars.h"

namespace game {

class Message : public Component {
  TYPE(Message, Component)
  FIELD(系统消息列表, Ptr<ListViewNotFixed>);
  FIELD(空, Ptr<Node>);
  FIELD(标签_系统消息列表, Ptr<TabItem>);
  static void Show();
  void Refresh();
  void 删除系统消息(const Ref<SystemMessage>& message);
  void 同意师徒申请(const Ref<SystemMessage>& message);
  ACTION(Close);
  void Enabled() override { Refresh(); }
  void Started() override;
  void Frame() override;
};

class SystemMessageListItem : public ListRow<SystemMessage> {
  TYPE(SystemMessageListItem, ListViewItem)
  FIELD(message, Ptr<Message>);
  FIELD(文本, Ptr<Text>);
  FIELD(日期, Ptr<Text>);
  FIELD(isNew, Ptr<Node>);
  FIELD(同意, Ptr<Node>);
  FIELD(拒绝, Ptr<Node>);
  FIELD(删除, Ptr<Node>);
  void Refresh() override;
  ACTION(Button_同意_Clicked);
  ACTION(Button_拒绝_Clicked);
  ACTION(Button_删除系统消息_Clicked);

 private:
  void AnswerGuild(bool agree);
  void AnswerCouple(bool agree);
  void Delete();
};

}  // namespace game
