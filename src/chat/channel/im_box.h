// The chat of the chat servers, with voice messages and emotes: one page for the world, one for the guild.
#pragma once

#include "chat/channel/chat_panel.h"
#include "chat/im/im.h"
#include "chat/voice/input_voice.h"
#include "engine/draw/text.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/toggle.h"
#include "ui/lists/list_dialog.h"
#include "ui/players/role_head.h"

namespace game {

class ChatChannelBox_IM_ListItem;

class ChatChannelBox_IM : public ChatPanel {
  TYPE(ChatChannelBox_IM, ChatPanel)
  static constexpr int 显示条数 = 50;
  FIELD(世界频道列表, Ptr<ListViewDialog>);
  FIELD(公会频道列表, Ptr<ListViewDialog>);
  FIELD(世界标签, Ptr<Toggle>);
  FIELD(公会标签, Ptr<Node>);
  FIELD(输入, Ptr<InputField>);
  FIELD(inputVoiceUI, Ptr<InputVoiceUI>);
  List<Ref<IMMsg>> worldMsgs, guildMsgs;

  static void Show();
  void SetListItem(ChatChannelBox_IM_ListItem* row);  // its voice is the one that plays
  void 世界频道滚到底() { 世界频道列表->ShowBottom(0); }
  void 公会频道滚到底() { 公会频道列表->ShowBottom(0); }
  void Refresh_世界频道(bool enabled);
  void Refresh_公会频道(bool enabled);
  ACTION(Button_选择世界频道_Clicked);
  ACTION(Button_选择公会频道_Clicked);
  ACTION(Button_发送_Clicked);
  ACTION(Btn_表情) { inputVoiceUI->Btn_表情(输入.Get()); }
  ACTION(去喊话);  // to the chat in which horns are heard
  void Started() override;
  void Frame() override;
  void Disabled() override;

 protected:
  void Closing() override;

 private:
  void OnMessage(const Ref<IMMsg>& msg);
  void FollowGuild();
  Ptr<ChatChannelBox_IM_ListItem> _listItem;
  Ref<Object> heard;  // what it played: rows serve other lines later
  int sendTime = 0;
};

class ChatChannelBox_IM_ListItem : public ListRow<IMMsg> {
  TYPE(ChatChannelBox_IM_ListItem, ListViewItem)
  static constexpr float 聊天最大宽度 = 510;
  FIELD(系统页, Ptr<Node>);
  FIELD(玩家页, Ptr<Node>);
  FIELD(玩家语音页, Ptr<Node>);
  FIELD(系统文本, Ptr<Text>);
  FIELD(玩家文本, Ptr<Text>);
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(玩家文本_语音, Ptr<Text>);
  FIELD(roleHeadUI_语音, Ptr<RoleHeadUI>);
  FIELD(弹出菜单位置, Ptr<Node>);
  FIELD(le, Ptr<LayoutElement>);
  FIELD(text_Name, Ptr<Text>);
  FIELD(text_NameVoice, Ptr<Text>);
  FIELD(obj_New, Ptr<Node>);
  FIELD(obj_动画, Ptr<Node>);
  FIELD(obj_图片, Ptr<Node>);
  FIELD(mainView, Ptr<ChatChannelBox_IM>);
  ACTION(Btn_播放音频);
  ACTION(Clicked);
  void ShowAnim(bool shown);
  void Refresh() override;

 private:
  void SetHeight();
  bool isVoice = false;
};

}  // namespace game
