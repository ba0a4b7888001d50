/*
 * Keeps the player's chat connection going as a state machine stepped by the updater. Offline
 * waits for Login and a pause, the login state asks the login server and sets up the private
 * server from its reply, and online makes a pass every 0.2 s or so: it finds servers for channels
 * that have none, hands queued messages to the servers, and lets these send and poll. Failures
 * lead back to offline through SetOffline, and sendingMsgs lives on across that, so unsent
 * messages can go out after the next login.
 */
#include "chat/im/im.h"

#include "core/game_util.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/reflect/bon_util.h"
#include "core/updater.h"
#include "data/player/guild.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "engine/tree/stage.h"
#include "login/login_ui2.h"
#include "net/request.h"
#include "ui/screens.h"

namespace game {

String IM::GuildChannel() {
  // Without a guild this gives guild_0, which is how LeaveOldGuild notices that the player is out.
  return Concat("guild_", MainData::role->HavaGuild() ? MainData::role->myGuild->gId : 0);
}

IM* IM::Instance() {
  if (!instance) instance = New<IM>();
  return instance.Get();
}

IM::IM() {
  loginHttp = New<IMHttpClient>(LOGIN_URL);
  Updater::Instance()->OnPreUpdate.Add(Handler<>(this, &IM::Step));
  sm.Register(State::离线, [this] { 离线_Enter(); }, {}, [this] { 离线_Update(); });
  sm.Register(State::登录, [this] { 登录_Enter(); });
  sm.Register(State::在线, {}, {}, [this] { 在线_Update(); });
  sm.ChangeState(State::离线);
}

void IM::Destroy() {
  if (!instance) return;
  // The local Ref keeps the object alive to the end of the teardown. instance is cleared last
  // because going offline can reach ClearAll, which calls IM::Instance(); with instance already
  // empty that would build a second client.
  Ref<IM> old = instance;
  old->newMsgReceived.Clear();
  old->SetOffline();
  old->loginHttp->Destroy();
  if (old->privateServer) old->privateServer->http->Destroy();
  Updater::Instance()->OnPreUpdate.Remove(Handler<>(old.Get(), &IM::Step));
  instance = nullptr;
}

void LoginUI2::LeaveChat() {
  IM::Destroy();
}

void LoginUI2::EnterChat() {
  const GD_Role& role = *MainData::role;
  // Has to come before Instance(): the constructor reads the address once for loginHttp, and an
  // existing client would not notice a later change.
  IM::LOGIN_URL = MainData::sd_allseeds2->urlIM;
  IM::Instance()->EnterChannel(IM::kWorld);
  IM::Instance()->Login(role.uId, role.uName, role.uAvatar, MainData::auth);
  if (role.HavaGuild()) GameUtil::EnterGuildIM();
}

static String guildChannel;  // the one that was entered

// The record shows another guild, or none: its members may have put the player out.
static void LeaveOldGuild(IM& im) {
  if (guildChannel.IsNone() || !MainData::role || guildChannel == IM::GuildChannel()) return;
  im.ExitChannel(guildChannel);
  guildChannel = nullptr;
}

void GameUtil::EnterGuildIM() {
  LeaveOldGuild(*IM::Instance());
  guildChannel = IM::GuildChannel();
  IM::Instance()->EnterChannel(guildChannel);
}

void GameUtil::ExitGuildIM() {
  // The name comes from the record as it stands now. If the guild there has already changed, the
  // channel that was entered is left by LeaveOldGuild instead, on the next online pass.
  IM::Instance()->ExitChannel(IM::GuildChannel());
}

// --- who and where ---

void IM::Login(int id, const String& name, const String& head, const String& pwd) {
  if (!me) me = New<IMMe>();
  me->id = id;
  me->name = name;
  me->head = head;
  me->pwd = pwd;
  me->auth = nullptr;
  me->detailGot = true;
  // GetUser with the player's own id now returns me itself, so what OnLogin merges into me shows
  // up in the sender of the player's messages too.
  allUsers.Set(me->Id(), me);
  LoadSessions();
}

void IM::UpdateInfo(const String& name, const String& head) {
  if (!me) return;
  me->name = name;
  me->head = head;
}

Ref<IMChannel> IM::EnterChannel(const String& id) {
  if (Ref<IMChannel> joined = myChannels.Get(id)) return joined;
  // The new channel has no url yet, which is what makes 进入频道 ask for its server.
  auto channel = New<IMChannel>();
  channel->id = id;
  myChannels.Set(id, channel);
  return channel;
}

Ref<IMUser> IM::GetUser(const String& id) {
  if (Ref<IMUser> known = allUsers.Get(id)) return known;
  auto user = New<IMUser>();
  user->id = std::atoi(id.c_str());
  allUsers.Set(id, user);
  return user;
}

Ref<IIMChatTarget> IM::GetChatTarget(IMChatTarget kind, const String& id) {
  if (kind == IMChatTarget::频道) return GetChannel(id);
  if (kind == IMChatTarget::用户) return GetUser(id);
  return nullptr;
}

void IM::SendMsg(const Ref<IIMChatTarget>& target, const Ref<IMMsgForSend>& msg) {
  if (!target) return;
  // Kind and id are kept instead of the target, so the channel is looked up afresh when the
  // message is handed out and may have been left by then.
  msg->RecTgt = target->Target();
  msg->recId = target->Id();
  sendingMsgs.push_back(msg);
  // Skips the rest of the one-second pause in 分发消息, so the next online pass hands the message out.
  distributedMsgTime = 0;
}

void IM::SendTextMsg(const Ref<IIMChatTarget>& target, const String& text, const String& extra) {
  auto msg = New<IMMsgForSend>();
  msg->text = text;
  msg->extra = extra;
  SendMsg(target, msg);
}

bool IM::IsSending() {
  // Looks at instance directly, since Instance() would create a client just to answer the
  // question.
  return instance && std::ranges::any_of(instance->sendingMsgs, [](auto& msg) { return !msg->Sent; });
}

NEWS(ChatSending, IM::IsSending)  // the game doesn't end meanwhile

// --- offline and login ---

void IM::离线_Enter() {
  for (const auto& server : *channelServers.Values()) {
    server->ClearAll();  // what it had not sent is handed over after the next login
    server->http->Destroy();
  }
  channelServers.Clear();
  // Unlike the channel servers, the private one is kept, with its lastId and its own queue, and
  // OnLogin gives it a new address.
  if (privateServer) privateServer->http->CancelAll();
  for (const auto& channel : *myChannels.Values()) channel->SetOffline();
  distributedMsgTime = 0;
}

void IM::离线_Update() {
  constexpr double kPause = 5;
  if (!me || Clock::RealTime() <= loginTime) return;
  // Counted from the start of the attempt: one begun at 12 s that fails at 13 s is repeated after
  // 17 s, and one that fails at 40 s is repeated at once.
  loginTime = Clock::RealTime() + kPause;
  sm.ChangeState(State::登录);
}

void IM::登录_Enter() {
  auto request = New<UL_User_login>();
  request->name = me->name;
  request->head = me->head;
  request->pwd = me->pwd;
  Ref<IM> self = this;
  loginHttp->Send(request, [self](IMHttpContext& ctx) {
    if (!Guard("chat login", [&] { self->OnLogin(ctx); })) self->SetOffline();
  });
}

void IM::OnLogin(IMHttpContext& ctx) {
  if (ctx.code != 0) {
    LogWarning("聊天服务器登录失败");
    return SetOffline();
  }
  BonUtil::Merge(ctx.Part("user"), *me);
  auto servers = BonUtil::ToObj<List<String>>(ctx.response["privateServers"]);
  if (servers.IsNone() || servers.Count() == 0) return SetOffline();
  voiceUrlRoot = ctx.response.GetString("voiceUrlRoot");
  String address = servers[size_t(Random::Below(servers.Count()))];
  if (privateServer) {
    // Queued requests carry the address they were queued with, so they are dropped before the
    // client is pointed at the new server.
    privateServer->http->CancelAll();
    privateServer->http->url = address;
  } else {
    privateServer = New<IMChatServerPrivate>(address);
  }
  sm.ChangeState(State::在线);
}

// --- online ---

void IM::在线_Update() {
  constexpr double kPause = 0.2;
  if (Clock::RealTime() < onlineUpdateTime) return;
  onlineUpdateTime = Clock::RealTime() + kPause;
  LeaveOldGuild(*this);
  // Runs before privateServer->Step because both use the same client and 进入频道 gives up while it is
  // busy; the other way round, polling could keep taking its turn. Handing out also comes before
  // the servers' steps, so a message can leave in the same pass.
  进入频道();
  分发消息();
  privateServer->Step();
  auto servers = channelServers.Values();
  for (size_t i = servers->size(); i-- > 0;) (*servers)[i]->Step();
  处理新消息();
  if (std::exchange(needSaveSessions, false)) SaveSessions();
}

void IM::进入频道() {
  if (privateServer->http->IsBusy()) return;
  auto request = New<UL_Chat_getChannels>();
  auto channels = myChannels.Values();
  for (size_t i = channels->size(); i-- > 0;) {
    if (!(*channels)[i]->IsOnline()) request->chIds.Add((*channels)[i]->id);
  }
  if (request->chIds.Count() == 0) return;
  Ref<IM> self = this;
  privateServer->http->Send(request, [self](IMHttpContext& ctx) {
    // Messages may have been waiting for a channel's server, so the next pass hands them out
    // without a pause.
    self->distributedMsgTime = 0;
    if (!Guard("channels", [&] { self->OnChannels(ctx); })) self->SetOffline();
  });
}

void IM::OnChannels(IMHttpContext& ctx) {
  if (ctx.code != 0) {
    LogWarning("获取频道服务器失败");
    return SetOffline();
  }
  for (const BonElement& found : ctx.Part("channels")) {
    Ref<IMChannel> channel = GetChannel(found.name);
    // The player may have left the channel while the request was under way.
    if (!channel) continue;
    channel->url = found.value["url"].AsString();
    if (!channel->IsOnline()) continue;
    // Channels with the same url share one server object: if world_001 and guild_12 both get
    // address A, one poll asks for both.
    Ref<IMChatServerChannel> server = channelServers.Get(channel->url);
    if (!server) {
      server = New<IMChatServerChannel>(channel->url);
      channelServers.Set(channel->url, server);
    }
    auto& served = server->channels;  // it is still there after a message was refused
    if (std::ranges::find(served, channel->id) == served.end()) served.push_back(channel->id);
  }
}

void IM::分发消息() {
  constexpr double kPause = 1;
  if (Clock::RealTime() < distributedMsgTime) return;
  distributedMsgTime = Clock::RealTime() + kPause;
  // Drops messages for channels that were left, besides those already sent. The loop below relies
  // on this when it uses GetChannel's result without a check.
  std::erase_if(sendingMsgs, [this](const Ref<IMMsgForSend>& msg) {
    return msg->Sent || (msg->RecTgt == IMChatTarget::频道 && !GetChannel(msg->recId));
  });
  for (const Ref<IMMsgForSend>& msg : sendingMsgs) {
    if (msg->Distributed) continue;
    if (msg->RecTgt == IMChatTarget::用户) {
      privateServer->AddMsg(msg);
      continue;
    }
    Ref<IMChannel> channel = GetChannel(msg->recId);
    // The message stays undistributed and is tried again on a later round, once the channel has a
    // server.
    if (!channel->IsOnline()) continue;
    if (Ref<IMChatServerChannel> server = channelServers.Get(channel->url)) server->AddMsg(msg);
  }
}

}  // namespace game
