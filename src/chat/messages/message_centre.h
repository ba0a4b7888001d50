// The panel with all that has been said to the player: private messages, friend requests, system
// messages, and what became of the player's diamonds. Each tab is a list. What the friend requests do is
// defined in social/friends/requests.cpp.
#pragma once

#include "chat/messages/system_messages.h"
#include "engine/draw/text.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/bars.h"

namespace game {

class ChargeView;
class GD_Role;

class Message : public Component {
  TYPE(Message, Component)
  FIELD(私信列表, Ptr<ListView>);
  FIELD(好友申请列表, Ptr<ListView>);
  FIELD(系统消息列表, Ptr<ListViewNotFixed>);
  FIELD(消费记录列表, Ptr<ChargeView>);
  FIELD(拒绝全部好友申请, Ptr<Node>);
  FIELD(空, Ptr<Node>);
  FIELD(标签_私信列表, Ptr<TabItem>);
  FIELD(标签_好友申请列表, Ptr<TabItem>);
  FIELD(标签_系统消息列表, Ptr<TabItem>);
  static void Show();
  void Refresh();
  ACTION(Refresh_私信列表, bool isOn);
  ACTION(Refresh_好友申请列表, bool isOn);
  ACTION(Refresh_系统消息列表, bool isOn);
  ACTION(Refresh_消费记录列表, bool isOn);
  ACTION(Button_拒绝全部好友申请_Clicked);
  void 玩家菜单_好友申请(Node* beside, const Ref<GD_Role>& user);
  void 私信(const Ref<GD_Role>& user);
  void 拒绝好友申请(const Ref<GD_Role>& user);
  void 同意好友申请(const Ref<GD_Role>& user);
  static void 删除系统消息(const Ref<SystemMessage>& message);
  static void 同意师徒申请(const Ref<SystemMessage>& message);
  ACTION(Close);
  void Enabled() override { Refresh(); }
  void Started() override;
  void Frame() override;

 private:
  void Fetch好友申请(bool isMode);
  void Fetch私信(bool isMode);
  Handler<> MarkLoaded(bool Message::* list);  // a callback: the server has sent this list
  bool hasChats = false, hasRequests = false, hasMessages = false;
  double lastTime = 0;  // when the server was asked for new ones last
};

class SystemMessageListItem : public ListRow<SystemMessage> {
  TYPE(SystemMessageListItem, ListViewItem)
  FIELD(文本, Ptr<Text>);
  FIELD(日期, Ptr<Text>);
  FIELD(isNew, Ptr<Node>);
  FIELD(同意, Ptr<Node>);
  FIELD(去交易所, Ptr<Node>);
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
