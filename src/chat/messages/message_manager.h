// What has been said to the player: system messages, the line that scrolls over the island, friend requests.
// Lives with the player's record (GD_Role::MessageManager).
#pragma once

#include "chat/channel/chat_channel_manager.h"
#include "chat/messages/scroll_messages.h"
#include "chat/messages/system_messages.h"
#include "chat/private/chat.h"

namespace game {

class GameCmdContext;
class GD_Role;

class MessageManager : public Object {
  TYPE(MessageManager, Object)
  MessageManager();
  Ref<SystemMessageManager> systemMessageManager;
  Ref<ScrollMessageManager> scrollMessageManager;
  Ref<ChatUserManager> chatUserManager;
  Ref<ChatChannelManager> chatChannelManager;
  int addFriendNum = 0;  // requests that wait
  int hasNewChat = 0;    // private messages that wait at the server
  bool hasNewFlowerLogs = false;
  List<Ref<GD_Role>> inviteUsers = List<Ref<GD_Role>>::NewEmpty();

  int GetNewCount() const;
  void 删除好友邀请(int uId);  // all invitations of that player; defined in social/
};

struct InstructionManager_Message {
  using Callback = std::function<void()>;
  // Asks for whatever is new; sent once a minute, and after something that brings rewards.
  static void HeartBeat(Callback done = {}, Callback failed = {});
  static void 获取系统消息(Callback done = {}, Callback failed = {});
  // Who has written; then what somebody has written.
  static void 获取新私信用户列表(Callback done, Callback failed, bool mode);
  static void 获取来自用户私信(int fromuid, Callback done, bool mode, Callback failed = {});
  static void 发送私信(int touid, int tosid, const String& message, Callback done, Callback failed);

 private:
  static bool Answered(GameCmdContext& ctx, const Callback& failed);
};

}  // namespace game
