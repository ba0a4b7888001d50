// The chat client's way from received messages to conversations and listeners.
#include "chat/im/im.h"
#include "core/reflect/bon_util.h"
#include "core/save/save_data.h"

namespace game {

// Only queues the messages; they reach sessions and listeners through 处理新消息.
void IM::AddNewMsgs(const List<Ref<IMMsg>>& msgs) {
  for (const Ref<IMMsg>& msg : msgs) newMsgs.push_back(msg);
}

// Messages of unknown senders wait until these are looked up, and later ones with them, to keep the order.
void IM::处理新消息() {
  if (newMsgs.empty()) return;
  // With a request already under way no look-up is sent. The messages stay queued, and a later
  // call tries again.
  bool wasBusy = privateServer->http->IsBusy();
  auto unknown = List<int>::NewEmpty();
  std::vector<Ref<IMMsg>> waiting;
  // The queue is emptied before delivery, because a listener may add messages meanwhile. Those
  // that wait are later put in front of them.
  std::vector<Ref<IMMsg>> received = std::move(newMsgs);
  newMsgs.clear();
  for (const Ref<IMMsg>& msg : received) {
    if (!msg->Sender()->detailGot) unknown.Add(msg->sndId);
    // With senders known, unknown, known, the first message is delivered and the other two wait.
    if (unknown.Count() == 0)
      Deliver(msg);
    else
      waiting.push_back(msg);
  }
  newMsgs.insert(newMsgs.begin(), waiting.begin(), waiting.end());
  if (!wasBusy && unknown.Count() > 0) GetDetails(unknown);
}

void IM::Deliver(const Ref<IMMsg>& msg) {
  Ref<IMChatSession> session = GetSession(*msg);
  if (!session) return;  // its channel was left meanwhile
  LogInfo("[", msg->Sender()->name, "]: ", msg->text);
  // The session gets the message before the listeners hear of it, so one that reads the sessions
  // finds it there.
  session->AddMsg(msg);
  if (session->target && session->target->Target() == IMChatTarget::用户) needSaveSessions = true;
  newMsgReceived(msg);
}

void IM::GetDetails(const List<int>& uIds) {
  auto request = New<UL_User_getDetails>();
  request->uIds = uIds;
  // Holds the client until the answer has come.
  Ref<IM> self = this;
  privateServer->http->Send(request, [self, uIds](IMHttpContext& ctx) {
    if (!Guard("details", [&] { self->OnDetails(ctx, uIds); })) self->SetOffline();
  });
}

void IM::OnDetails(IMHttpContext& ctx, const List<int>& uIds) {
  if (ctx.code != 0) {
    LogWarning("获取用户信息失败");
    return SetOffline();
  }
  // Each element is named by the user's id. Its values are merged into the existing object, so
  // messages and sessions that hold this user see the new details.
  for (const BonElement& found : ctx.Part("users")) {
    Ref<IMUser> user = GetUser(found.name);
    BonUtil::Merge(found.value, *user);
    if (user->id == 0) user->id = std::atoi(found.name.c_str());
    user->detailGot = true;
  }
  // Users the server did not return would hold up the queue for good, since later messages wait
  // behind theirs. Their messages are dropped.
  for (int id : uIds) {
    if (GetUser(Concat(id))->detailGot) continue;
    std::erase_if(newMsgs, [id](const Ref<IMMsg>& msg) { return msg->sndId == id; });
  }
}

// --- conversations ---

std::vector<Ref<IMChatSession>> IM::GetAllSessions() {
  // The caller gets a vector of its own, so sessions added meanwhile do not disturb its loop.
  return *chatSessions.Values();
}

Ref<IMChatSession> IM::GetSession(const String& key, Ref<IIMChatTarget> target) {
  Ref<IMChatSession> session = chatSessions.Get(key);
  if (!session) {
    session = New<IMChatSession>();
    session->id = key;
    chatSessions.Set(key, session);
  }
  // The target is set on each call, also for a session that existed, so it follows the current
  // user or channel object.
  session->target = std::move(target);
  return session;
}

Ref<IMChatSession> IM::GetSession(IMChannel& channel) {
  return GetSession(Concat("channel.", channel.id), &channel);
}

// The player's own record holds secrets, and conversations are saved.
Ref<IMUser> IM::Partner(IMUser& user) const {
  if (user.id != me->id) return &user;
  auto plain = New<IMUser>();
  plain->id = me->id;
  plain->name = me->name;
  plain->head = me->head;
  return plain;
}

Ref<IMChatSession> IM::GetSession(IMUser& user) {
  // The smaller id comes first, so both directions share one session: 12 to 7 and 7 to 12 are both
  // private.7.12.
  String key = Concat("private.", std::min(me->id, user.id), ".", std::max(me->id, user.id));
  return GetSession(key, Partner(user));
}

Ref<IMChatSession> IM::GetSession(const IMMsg& msg) {
  if (msg.recTgt == IMChatTarget::频道) {
    Ref<IMChannel> channel = GetChannel(msg.recId);
    return channel ? GetSession(*channel) : nullptr;
  }
  Ref<IMUser> receiver = GetUser(msg.recId);
  // A private session is named after the other side: the sender if the player receives, else the
  // receiver. The test compares objects, not ids.
  return GetSession(receiver.Get() == me.Get() ? *msg.Sender() : *receiver);
}

static constexpr const char* kSaved = "privateChatSessions";

void IM::SaveSessions() {
  auto saved = List<Ref<IMChatSession>>::NewEmpty();
  for (const auto& session : *chatSessions.Values()) {
    // Channel sessions are left out; only those with a user are saved.
    if (session->target && session->target->Target() == IMChatTarget::用户) saved.Add(session);
  }
  SaveData::SaveObjPersistent(me->id, kSaved, saved);
}

void IM::LoadSessions() {
  // Loads once per client, as a second load would replace sessions that have grown since.
  if (std::exchange(hasSessions, true)) return;
  auto saved = SaveData::LoadObjPersistent<List<Ref<IMChatSession>>>(me->id, kSaved);
  saved.Ensure();
  for (int i = saved.Count(); i-- > 0;) {
    const Ref<IMChatSession>& session = saved[i];
    if (!session || session->id.IsEmpty()) continue;
    session->msgs.Ensure();
    chatSessions.Set(session->id, session);
    Ref<IMUser> user = As<IMUser>(session->target.Get());
    if (!user) continue;
    session->target = Partner(*user);
    // The player's saved record must not take the place of the live one in allUsers.
    if (user->id == me->id) continue;
    // Clearing this makes 处理新消息 look the user up before it delivers their next message.
    user->detailGot = false;  // name and head may have changed
    allUsers.Set(user->Id(), user);
  }
}

}  // namespace game
