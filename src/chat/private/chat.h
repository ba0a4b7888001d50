// What two players write to each other. Conversations live on this device; the server only hands messages
// over.
#pragma once

#include <functional>

#include "core/bon/bon.h"
#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class GD_Role;

class Chat : public Object {
  TYPE(Chat, Object)
  enum class State { 接收成功, 发送成功, 正在发送, 发送失败, 初始 };
  int fromUserID = -1, toUserID = -1;
  String text = "";
  int date = 0;
  State state = State::发送成功;
  std::function<void()> 发送完毕;

  Chat() = default;
  // A new message, to be sent or just received.
  Chat(int fromUserID, int toUserID, const String& text, bool need解码, int date,
       std::function<void()> 发送完毕);
  static Ref<Chat> Load(const BonDocument& document);
  BonDocument Save() const;
  void Send();
  bool IsOwn() const { return state != State::接收成功; }

  // How texts travel and are kept.
  static String 编码(const String& text);
  static String 解码(const String& text);
  static String 编码File(const String& text);
  static String 解码File(const String& text);
};

class ChatManager : public Object {
  TYPE(ChatManager, Object)
  List<Ref<Chat>> items = List<Ref<Chat>>::NewEmpty();  // oldest first
  void Load(const BonDocument& document);
  BonDocument Save() const;  // the newest 100
  void Sort();
};

// Somebody the player writes with. Who it is, and what was said before, is known once prepared.
class ChatUser : public Object {
  TYPE(ChatUser, Object)
  using Action = std::function<void()>;
  int userID = 0;
  Ref<GD_Role> user;
  Ref<ChatManager> chatManager = New<ChatManager>();
  bool hasNew = false;  // something waits at the server
  String unsent = "";   // what the player has begun to write

  String GetPath() const;
  void Load();
  void Save() const;
  void Clear() const;
  void Delete() const { Clear(); }
  const Chat* Last() const;
  String GetShowText() const;
  String GetDateText() const;
  String GetUserName() const;
  String GetUserNameWithServerName() const { return GetUserName(); }
  String GetServerName() const { return GetUserName(); }
  String GetUserAvatar() const;
  void Prepare(Action done, Action failed, bool isQuiet = false);
  void PrepareSoon();            // for lists: without a word, and again after a while when it fails
  bool PrepareNew(Action done);  // fetches what waits; false until prepared
  bool SendChat(const String& text, Action done = {});
  void ReceiveChat(const String& codedText, int date);
  void Add(Ref<Chat> chat);

 private:
  void Prepared(Ref<GD_Role> found, const Action& done);
  double nextTry = 0;  // of the real-time clock
  // Asks the world server who that is; the answer is among the player's TempUsers. Defined in social/.
  static void AskWho(int uId, Action done, Action failed, bool isQuiet);
};

class ChatUserManager : public Object {
  TYPE(ChatUserManager, Object)
  int newChatCount = 0;                                         // partners with something new
  List<Ref<ChatUser>> items = List<Ref<ChatUser>>::NewEmpty();  // the one last heard from is first
  static String GetPath();
  void Load();
  void Save() const;
  void Delete();
  void RefreshNewChatCount();
  Ref<ChatUser> GetChatUser(int userID) const;
  Ref<ChatUser> CreateChatUser(int userID);  // brought to the front
  void Add(Ref<ChatUser> partner);
  void Remove(const Ref<ChatUser>& partner);
  void SendChat(int userID, const String& text);
  void ReceiveChat(int fromUserID, const String& codedText, int date);
};

}  // namespace game
