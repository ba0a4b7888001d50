// The chat of the player's server, of all servers and of the guild, as the game server keeps it. Speaking to
// the world costs a horn.
#pragma once

#include "chat/channel/chat_channel_manager.h"
#include "chat/channel/chat_panel.h"
#include "engine/draw/text.h"
#include "engine/widgets/input_field.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/players/role_head.h"

namespace game {

class ChatChannel;

class ChatChannelBox : public ChatPanel {
  TYPE(ChatChannelBox, ChatPanel)
  FIELD(世界频道列表, Ptr<ListViewNotFixed>);
  FIELD(公会频道列表, Ptr<ListViewNotFixed>);
  FIELD(跨服标签, Ptr<Node>);
  FIELD(本服标签, Ptr<Node>);
  FIELD(公会标签, Ptr<Node>);
  FIELD(跨服输入区, Ptr<Node>);
  FIELD(输入区, Ptr<Node>);
  FIELD(跨服输入, Ptr<InputField>);
  FIELD(输入, Ptr<InputField>);
  FIELD(喇叭数量, Ptr<Text>);

  static void Show(ChatChannel* chatView);
  void Refresh();
  void Refresh_世界频道(bool enabled);
  void Refresh_公会频道(bool enabled);
  void 世界频道滚到底();
  void 公会频道滚到底();
  ACTION(Button_选择世界频道_Clicked);
  ACTION(Button_选择跨服频道_Clicked);
  ACTION(Button_选择公会频道_Clicked);
  ACTION(Button_发送_Clicked);
  void Started() override;
  void Enabled() override { Refresh(); }  // also when the shop above it closes
  void Frame() override;

 protected:
  void Closing() override;

 private:
  void FollowGuild();
  void ShowPage(ChatChannelType channel);
  void SendToWorld(const String& text);
  void SendToGuild(const String& text);
  Ptr<ChatChannel> chatView;
  int nextRefreshTime = 0;
  bool hasHeard = false;  // what was said; before that, an empty page says nothing
};

class ChatChannelListItem : public ListRow<ChatChannelItem> {
  TYPE(ChatChannelListItem, ListViewItem)
  FIELD(系统页, Ptr<Node>);
  FIELD(玩家页, Ptr<Node>);
  FIELD(系统文本, Ptr<Text>);
  FIELD(玩家文本, Ptr<Text>);
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(弹出菜单位置, Ptr<Node>);
  ACTION(Clicked);
  void Refresh() override;
};

}  // namespace game
