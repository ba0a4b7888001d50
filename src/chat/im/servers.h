// The servers that chat goes through after the login: one for private messages, and one for each address on
// which channels live. Each is polled more and more slowly while nobody says anything.
#pragma once

#include <deque>

#include "chat/im/http_client.h"

namespace game {

class IMChatServerBase : public Object {
 public:
  static constexpr float minHeartbeatTimeSpan = 2, maxHeartbeatTimeSpan = 10;
  explicit IMChatServerBase(const String& url) : http(New<IMHttpClient>(url)) {}

  void AddMsg(Ref<IMMsgForSend> msg);
  void Step();  // sends one message, or asks for new ones when it is time

  Ref<IMHttpClient> http;

 protected:
  virtual Ref<IMUpload> MakeUL(const Ref<IMMsgForSend>& msg) = 0;
  virtual Ref<IMUpload> MakeHeatbeatUL() = 0;
  virtual void OnSendDone(IMMsgForSend& msg, IMHttpContext& ctx) = 0;
  virtual bool OnHeatbeatDone(IMHttpContext& ctx) = 0;  // true when somebody said something
  virtual bool IsMsgValid(const IMMsgForSend& msg) = 0;
  // The messages of a channel's or the private block; their number.
  static int TakeMsgs(const BonDocument& block, IMChatTarget kind);

  std::deque<Ref<IMMsgForSend>> sendingMsgs;

 private:
  void SendNext();
  float heartbeatTimeSpan = minHeartbeatTimeSpan;
  double heatbeatTime = 0;  // of the real-time clock
};

class IMChatServerChannel : public IMChatServerBase {
 public:
  using IMChatServerBase::IMChatServerBase;
  std::vector<String> channels;
  void ClearInvalidChannels();  // those that were left, or moved
  void ClearAll();              // everything is looked up and handed over again

 protected:
  Ref<IMUpload> MakeUL(const Ref<IMMsgForSend>& msg) override;
  Ref<IMUpload> MakeHeatbeatUL() override;
  void OnSendDone(IMMsgForSend& msg, IMHttpContext& ctx) override;
  bool OnHeatbeatDone(IMHttpContext& ctx) override;
  bool IsMsgValid(const IMMsgForSend& msg) override;

 private:
  int SyncChannelMsgs(const BonDocument& block, IMChannel& channel);
};

class IMChatServerPrivate : public IMChatServerBase {
 public:
  using IMChatServerBase::IMChatServerBase;

 protected:
  Ref<IMUpload> MakeUL(const Ref<IMMsgForSend>& msg) override;
  Ref<IMUpload> MakeHeatbeatUL() override;
  void OnSendDone(IMMsgForSend& msg, IMHttpContext& ctx) override;
  bool OnHeatbeatDone(IMHttpContext& ctx) override;
  bool IsMsgValid(const IMMsgForSend&) override { return true; }

 private:
  int SyncPrivateMsgs(const BonDocument& block);
  bool Fail(const String& why);  // logs it and goes offline
  int64_t lastId = -1;
};

}  // namespace game
