// What has been said to the player: system messages, the line that scrolls over the island, friend requests.
// Lives with the player's record (GD_Role::MessageManager).
#pragma once

#include "chat/messages/scroll_messages.h"
#include "chat/messages/system_messages.h"

namespace game {

class GD_Role;

class MessageManager : public Object {
  TYPE(MessageManager, Object)
  MessageManager();
  Ref<SystemMessageManager> systemMessageManager;
  Ref<ScrollMessageManager> scrollMessageManager;
  int addFriendNum = 0;  // requests that wait
  int hasNewChat = 0;    // private messages that wait at the server
  bool hasNewFlowerLogs = false;
  List<Ref<GD_Role>> inviteUsers = List<Ref<GD_Role>>::NewEmpty();

  int GetNewCount() const;
  void 删除好友邀请(int uId);  // however often it is listed
};

struct InstructionManager_Message {
  using Callback = std::function<void()>;
  // Asks for whatever is new; sent once a minute, and after something that brings rewards.
  static void HeartBeat(Callback done = {}, Callback failed = {});
  static void 获取系统消息(Callback done = {}, Callback failed = {});
};

}  // namespace game
