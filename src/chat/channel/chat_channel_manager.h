// The channel chat of the player's server and of all servers, as far as the player has heard it. Views hold
// the lists and see them grow.
#pragma once

#include "core/bon/bon.h"
#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class GD_Role;

enum class ChatChannelType { 未知 = -1, 跨服, 区域, 公会, 系统, 私人 };

class ChatChannelItem : public Object {
  TYPE(ChatChannelItem, Object)
  int crId = 0, time = 0, sId = 0, uId = 0;
  String uName = "", uAvatar = "noavatar";
  int uLv = 0, rId = 0;
  String rName;
  ChatChannelType channel = ChatChannelType::跨服;
  String msg = "";
  int cscrId = 0;

  void Parse(const BonDocument& data);
  Ref<GD_Role> User() const;  // a record of its own, for the player menu
  const char* GetColorStr() const;
  const char* GetMiniColorStr() const;
  String MergeColorStr(const String& str) const;
  String MergeMiniColorStr(const String& str) const;
  String GetColorLine() const;       // in the chat box
  String GetMiniClolorLine() const;  // in the ticker
};

class ChatChannelManager : public Object {
  TYPE(ChatChannelManager, Object)
  using Items = List<Ref<ChatChannelItem>>;
  int lastId = -1, lastCsId = -1;  // what the server is asked to go on from
  Items allItems = Items::NewEmpty(), guildItems = Items::NewEmpty();
  Items whisperItems = Items::NewEmpty();                  // the player's own
  Items worldItems = Items::NewEmpty();                    // all but the guild's
  String showText = "";                                    // the ticker's
  ChatChannelType curChatChannel = ChatChannelType::跨服;  // where the chat box's world page speaks

  void LoadDataFromRoot(const BonDocument& data);  // a reply of the chat routes
  void Load(const BonArray& data);
  void DataResize(int sum);
  static ChatChannelType GetChannelByName(const String& channelName);
  static String GetChannelShowNameByInt(ChatChannelType channelIndex);
  static int HornCount();
};

struct InstructionManager_ChatChannel {
  using Callback = std::function<void()>;
  static void 获取聊天消息(Callback done = {}, Callback failed = {});
  static void 发送聊天消息(ChatChannelType channel, const String& text, Callback done = {},
                           Callback failed = {});
  static void 发送聊天消息_跨服(const String& text, Callback done = {}, Callback failed = {});
  static void 买喇叭(int num, Callback done = {}, Callback failed = {});
};

}  // namespace game
