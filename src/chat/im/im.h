// The chat client. It logs the player in to the chat servers, finds the servers of the joined channels, sends
// what is queued, asks for what is new, and tells its listeners of every message, in the order of arrival.
//
//   IM* im = IM::Instance();
//   im->SendTextMsg(im->GetChannel(IM::kWorld), "大家好");
//   im->newMsgReceived.Add(Handler<const Ref<IMMsg>&>(this, &Box::OnMessage));
#pragma once

#include <set>

#include "chat/im/servers.h"
#include "core/cached.h"
#include "core/state_machine.h"

namespace game {

class IM : public Object {
 public:
  enum class State { 离线, 登录, 在线 };
  static constexpr const char* kWorld = "world_001";
  static String GuildChannel();  // of the player's guild

  static inline String LOGIN_URL;
  static IM* Instance();
  static void Destroy();

  void Login(int id, const String& name, const String& head, const String& pwd);
  void UpdateInfo(const String& name, const String& head);
  bool IsOnline() const { return sm.curState == State::在线; }
  void SetOffline() { sm.ChangeState(State::离线); }

  Ref<IMChannel> EnterChannel(const String& id);
  void ExitChannel(const String& id) { myChannels.Remove(id); }
  Ref<IMChannel> GetChannel(const String& id) const { return myChannels.Get(id); }
  Ref<IMUser> GetUser(const String& id);
  Ref<IIMChatTarget> GetChatTarget(IMChatTarget kind, const String& id);

  // To none, such as a channel that was left: nothing is sent.
  void SendMsg(const Ref<IIMChatTarget>& target, const Ref<IMMsgForSend>& msg);
  void SendTextMsg(const Ref<IIMChatTarget>& target, const String& text, const String& extra = nullptr);
  static bool IsSending();

  std::vector<Ref<IMChatSession>> GetAllSessions();
  Ref<IMChatSession> GetSession(const IMMsg& msg);  // none when its channel was left
  Ref<IMChatSession> GetSession(IMChannel& channel);
  Ref<IMChatSession> GetSession(IMUser& user);
  void AddNewMsgs(const List<Ref<IMMsg>>& msgs);

  // --- voice messages: chat/voice/voice_messages.cpp ---
  String StartTalk(int maxTime);  // the new recording's key; none when the disk is full
  bool StopTalk();
  static bool IsVoiceKey(const String& key);  // one that a sender made up must not lead elsewhere
  static String VoiceKeyToPath(const String& key);
  void SendVoiceMsg(const Ref<IIMChatTarget>& target, const String& voiceKey, bool voiceToText,
                    const String& extra = nullptr);
  void PlayMsg(const IMMsg& msg);  // after its download, if it is still the last one asked for
  bool IsVoiceDownloading(const String& key) const { return downloadingVoices.contains(key.str()); }
  bool IsVoiceDownloaded(const String& key) const;

  Event<const Ref<IMMsg>&> newMsgReceived;
  Ref<IMMe> me;  // none until Login

  IM();

 private:
  void Step() { sm.Update(); }
  void 离线_Enter();
  void 离线_Update();
  void 登录_Enter();
  void OnLogin(IMHttpContext& ctx);
  void 在线_Update();
  void 进入频道();
  void OnChannels(IMHttpContext& ctx);
  void 分发消息();
  void 处理新消息();
  void Deliver(const Ref<IMMsg>& msg);
  void GetDetails(const List<int>& uIds);
  void OnDetails(IMHttpContext& ctx, const List<int>& uIds);
  Ref<IMChatSession> GetSession(const String& key, Ref<IIMChatTarget> target);
  Ref<IMUser> Partner(IMUser& user) const;
  void LoadSessions();
  void SaveSessions();
  static Routine Transcribe(Ref<IM> im, Ref<IIMChatTarget> target, Ref<IMMsgForSend> msg);
  static Routine Download(Ref<IM> im, String key, String url);

  static inline Ref<IM> instance;
  CachedDictionary<String, Ref<IMChannel>> myChannels;
  CachedDictionary<String, Ref<IMChatServerChannel>> channelServers;
  Ref<IMChatServerPrivate> privateServer;
  Ref<IMHttpClient> loginHttp;
  Map<String, Ref<IMUser>> allUsers = Map<String, Ref<IMUser>>::NewEmpty();
  CachedDictionary<String, Ref<IMChatSession>> chatSessions;
  bool hasSessions = false;  // the saved ones are loaded
  std::vector<Ref<IMMsgForSend>> sendingMsgs;
  std::vector<Ref<IMMsg>> newMsgs;  // not delivered yet
  SimpleStateMachine<State> sm;
  bool needSaveSessions = false;
  double loginTime = 0, onlineUpdateTime = 0, distributedMsgTime = 0;  // of the real-time clock
  String voiceUrlRoot;
  String access_token;  // of the speech service
  double expiresTime = 0;
  std::set<std::string> downloadingVoices;
  String lastVoice;
};

}  // namespace game
