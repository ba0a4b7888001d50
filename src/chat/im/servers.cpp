/*
 * Talks to the chat servers: Step sends one waiting message if the client is free, and otherwise
 * polls for news when the time has come. Replies to both can bring new messages, which pass
 * through TakeMsgs to IM, while lastId moves on to mark where the next request continues. The two
 * kinds differ in how they fail: a channel server gives up its channels, which IM then looks up
 * again, while the private server takes the whole client offline. Distributed and Sent on a
 * message tell IM whether to hand it out again.
 */
#include "chat/im/servers.h"

#include "chat/im/im.h"
#include "core/reflect/bon_util.h"
#include "engine/tree/stage.h"

namespace game {

void IMChatServerBase::AddMsg(Ref<IMMsgForSend> msg) {
  msg->Distributed = true;
  sendingMsgs.push_back(std::move(msg));
}

void IMChatServerBase::Step() {
  if (!http->IsBusy()) SendNext();
  // A message just sent makes the client busy, so sending goes before polling.
  if (http->IsBusy() || Clock::RealTime() <= heatbeatTime) return;
  Ref<IMChatServerBase> self = this;
  http->Send(MakeHeatbeatUL(), [self](IMHttpContext& ctx) {
    bool hasNews = self->OnHeatbeatDone(ctx);
    // News brings the span back to the minimum, and a quiet or failed poll adds one second up to
    // the maximum, so idle servers are asked less and less often.
    self->heartbeatTimeSpan =
        hasNews ? minHeartbeatTimeSpan : std::min(self->heartbeatTimeSpan + 1, maxHeartbeatTimeSpan);
    self->heatbeatTime = Clock::RealTime() + self->heartbeatTimeSpan;
  });
}

void IMChatServerBase::SendNext() {
  while (!sendingMsgs.empty()) {
    Ref<IMMsgForSend> msg = sendingMsgs.front();
    sendingMsgs.pop_front();
    if (!IsMsgValid(*msg)) {
      // 分发消息 then gives it to the server that now has the channel, or drops it if the channel was
      // left.
      msg->Distributed = false;  // it is handed over again
      continue;
    }
    Ref<IMChatServerBase> self = this;
    http->Send(MakeUL(msg), [self, msg](IMHttpContext& ctx) {
      // The reply to a message counts as a poll, so the next one is due a minimum span from now.
      self->heartbeatTimeSpan = minHeartbeatTimeSpan;
      self->heatbeatTime = Clock::RealTime() + self->heartbeatTimeSpan;
      self->OnSendDone(*msg, ctx);
    });
    return;
  }
}

int IMChatServerBase::TakeMsgs(const BonDocument& block, IMChatTarget kind) {
  auto msgs = BonUtil::ToObj<List<Ref<IMMsg>>>(block["msgs"]);
  msgs.Ensure();
  // The kind comes from the caller and overrides whatever the reply held, since Receiver looks the
  // target up by it.
  for (const Ref<IMMsg>& msg : msgs) msg->recTgt = kind;
  IM::Instance()->AddNewMsgs(msgs);
  return msgs.Count();
}

// --- channels ---

void IMChatServerChannel::ClearInvalidChannels() {
  // An id goes when the player left the channel or when its url is no longer this server's.
  // Afterwards GetChannel finds a channel for the ids that remain, which MakeHeatbeatUL relies on.
  std::erase_if(channels, [this](const String& id) {
    Ref<IMChannel> channel = IM::Instance()->GetChannel(id);
    return !channel || channel->url != http->url;
  });
}

void IMChatServerChannel::ClearAll() {
  // Taking back the mark lets IM hand these messages out again, and setting the channels offline
  // makes it ask for their servers anew.
  for (const Ref<IMMsgForSend>& msg : sendingMsgs) msg->Distributed = false;
  sendingMsgs.clear();
  for (const String& id : channels) {
    if (Ref<IMChannel> channel = IM::Instance()->GetChannel(id)) channel->SetOffline();
  }
  channels.clear();
}

bool IMChatServerChannel::IsMsgValid(const IMMsgForSend& msg) {
  ClearInvalidChannels();
  // A match also means that the channel exists, so MakeUL can use it without a check.
  return std::find(channels.begin(), channels.end(), msg.recId) != channels.end();
}

Ref<IMUpload> IMChatServerChannel::MakeUL(const Ref<IMMsgForSend>& msg) {
  auto request = New<UL_Chat_sendChannelMsg>();
  request->lastId = IM::Instance()->GetSession(*IM::Instance()->GetChannel(msg->recId))->lastId;
  request->msg = msg;
  return request;
}

Ref<IMUpload> IMChatServerChannel::MakeHeatbeatUL() {
  ClearInvalidChannels();
  auto request = New<UL_Chat_getNewChannelMsgs>();
  for (const String& id : channels) {
    request->lastIds.Set(id, IM::Instance()->GetSession(*IM::Instance()->GetChannel(id))->lastId);
  }
  return request;
}

void IMChatServerChannel::OnSendDone(IMMsgForSend& msg, IMHttpContext& ctx) {
  Ref<IMChannel> channel = IM::Instance()->GetChannel(msg.recId);
  if (!channel) return;
  ClearInvalidChannels();
  // Three outcomes: below zero no readable reply came and the whole server is given up; above zero
  // the message was refused and only its channel goes offline; zero means it was taken, even if
  // the block turns out to be missing or unreadable.
  if (ctx.code < 0) {
    LogWarning("发送聊天致命错误");
    msg.Distributed = false;
    return ClearAll();
  }
  if (ctx.code > 0) LogWarning("发送聊天错误");
  msg.Sent = ctx.code == 0;
  BonDocument block = ctx.code == 0 ? ctx.response.GetBonDocument("channel") : BonDocument(nullptr);
  if (!block.IsNone() && Guard("channel", [&] { SyncChannelMsgs(block, *channel); })) return;
  msg.Distributed = false;
  channel->SetOffline();
}

bool IMChatServerChannel::OnHeatbeatDone(IMHttpContext& ctx) {
  ClearInvalidChannels();
  BonDocument blocks = ctx.code == 0 ? ctx.response.GetBonDocument("channels") : BonDocument(nullptr);
  if (blocks.IsNone()) {
    if (ctx.code != 0) LogWarning("获取频道新聊天失败");
    ClearAll();
    return false;
  }
  int received = 0;
  // Works on a copy, so the loop doesn't depend on the list staying unchanged while messages are
  // taken in. A bad block costs only its own channel.
  for (const String& id : std::vector<String>(channels.rbegin(), channels.rend())) {
    Ref<IMChannel> channel = IM::Instance()->GetChannel(id);
    BonDocument block = blocks.GetBonDocument(id);
    bool good = !block.IsNone() && Guard("channel", [&] { received += SyncChannelMsgs(block, *channel); });
    if (!good) channel->SetOffline();
  }
  return received > 0;
}

int IMChatServerChannel::SyncChannelMsgs(const BonDocument& block, IMChannel& channel) {
  // Moved on before the messages are read: if the block says 57, the next request sends 57.
  IM::Instance()->GetSession(channel)->lastId = block["lastId"].AsLong();
  return TakeMsgs(block, IMChatTarget::频道);
}

// --- private messages ---

Ref<IMUpload> IMChatServerPrivate::MakeUL(const Ref<IMMsgForSend>& msg) {
  auto request = New<UL_Chat_sendPrivateMsg>();
  request->lastId = lastId;
  request->msg = msg;
  return request;
}

Ref<IMUpload> IMChatServerPrivate::MakeHeatbeatUL() {
  auto request = New<UL_Chat_getNewPrivateMsgs>();
  request->lastId = lastId;
  return request;
}

// The result is false so that a failed poll can return it directly as no news. None as the reason
// goes offline without a log line.
bool IMChatServerPrivate::Fail(const String& why) {
  if (!why.IsNone()) LogWarning(why);
  IM::Instance()->SetOffline();
  return false;
}

void IMChatServerPrivate::OnSendDone(IMMsgForSend& msg, IMHttpContext& ctx) {
  msg.Sent = ctx.code == 0;
  // Only a message that wasn't taken is released for another try; one that was taken stays Sent
  // even if its block fails and the client goes offline.
  if (!msg.Sent) msg.Distributed = false;
  BonDocument block = msg.Sent ? ctx.response.GetBonDocument("private") : BonDocument(nullptr);
  if (block.IsNone()) {
    Fail(msg.Sent ? String() : String("发送聊天致命错误"));
  } else if (!Guard("private", [&] { SyncPrivateMsgs(block); })) {
    Fail(nullptr);
  }
}

bool IMChatServerPrivate::OnHeatbeatDone(IMHttpContext& ctx) {
  if (ctx.code != 0) return Fail("获取私聊失败");
  BonDocument block = ctx.response.GetBonDocument("private");
  int received = 0;
  if (block.IsNone() || !Guard("private", [&] { received = SyncPrivateMsgs(block); })) return Fail(nullptr);
  return received > 0;
}

int IMChatServerPrivate::SyncPrivateMsgs(const BonDocument& block) {
  // Kept in the server object instead of a session, so it carries on after another login.
  lastId = block["lastId"].AsLong();
  return TakeMsgs(block, IMChatTarget::用户);
}

}  // namespace game
