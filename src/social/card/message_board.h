// The board of a card: what other players wrote, the newest first. The card's owner may delete every message
// and mute its author, authors may delete their own. Older messages come when the list is pulled up beyond
// its end.
#pragma once

#include "data/player/name_card.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/players/role_head.h"

namespace game {

class Page_UserCard_RightViewItem;

// A message of the list, by the template that shows it.
class Page_UserCard_RightItemData : public Object {
  TYPE(Page_UserCard_RightItemData, Object)
  String prefabName = "Bar_Message";
  Ref<TD_NameCard_Msgs> data;
};

class Page_UserCard_RightView : public Component {
  TYPE(Page_UserCard_RightView, Component)
  FIELD(listRightBar, Ptr<ListViewNotFixed>);
  FIELD(trsContent, Ptr<Node>);
  FIELD(text上拉刷新, Ptr<Text>);
  FIELD(inputField, Ptr<InputField>);
  FIELD(btnSend, Ptr<Button>);
  int LastChatId = 0;  // the newest message that is shown
  void refreshTableView();
  void FetchPage();
  ACTION(Callback_Btn_我要留言);
  ACTION(Callback_Input_输入内容改变);
  void Callback_ItemClicked(const Page_UserCard_RightViewItem* row);
  void Started() override { Callback_Input_输入内容改变(); }
  void Frame() override;

 private:
  float PullLength() const;
  bool canRefresh = false;
};

// One view for the player's own messages, one for those of others.
class Message_InfoUI : public Component {
  TYPE(Message_InfoUI, Component)
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(textBox, Ptr<Text>);
  FIELD(nameLabel, Ptr<Text>);
  FIELD(删除按钮, Ptr<Node>);
  FIELD(禁言按钮, Ptr<Node>);
  void SetData(const Ref<TD_NameCard_Msgs>& message);
  void SetCheck(bool checked);

 private:
  Ref<TD_NameCard_Msgs> data;
};

class Bar_Message : public Component {
  TYPE(Bar_Message, Component)
  FIELD(info我的发言, Ptr<Message_InfoUI>);
  FIELD(info别人发言, Ptr<Message_InfoUI>);
  void SetData(const Ref<TD_NameCard_Msgs>& message);
  void SetCheck(bool checked) { curInfo->SetCheck(checked); }
  ACTION(Callback_Btn_禁言);
  ACTION(Callback_Btn_删除留言);
  ACTION(Callback_Btn_头像);

 private:
  Ref<TD_NameCard_Msgs> data;
  Ptr<Message_InfoUI> curInfo;
};

// Fetches older messages.
class Bar_Refresh : public Component {
  TYPE(Bar_Refresh, Component)
  ACTION(Callback_Btn_刷新消息);
};

class Page_UserCard_RightViewItem : public ListRow<Page_UserCard_RightItemData> {
  TYPE(Page_UserCard_RightViewItem, ListViewItem)
  FIELD(rightView, Ptr<Page_UserCard_RightView>);
  void Refresh() override;
  void SetCheck(bool checked);
  ACTION(Callback_ItemClicked) { rightView->Callback_ItemClicked(this); }

 private:
  Ptr<Node> barItem;
};

}  // namespace game
