// What the chat servers send and get: users, channels, messages. Their fields are the keys on the wire.
#pragma once

#include "core/game.h"
#include "engine/object/collections.h"
#include "engine/object/type.h"

namespace game {

enum class IMChatTarget { 用户, 频道 };

// Whatever a message can be addressed to.
class IIMChatTarget : public Object {
  TYPE(IIMChatTarget, Object)
  virtual IMChatTarget Target() const = 0;
  virtual String Id() const = 0;
};

class IMUser : public IIMChatTarget {
  TYPE(IMUser, IIMChatTarget)
  FIELD(id, int);
  FIELD(name, String);
  FIELD(head, String);
  FIELD(detailGot, bool);  // name and head are known
  IMChatTarget Target() const override { return IMChatTarget::用户; }
  String Id() const override { return Concat(id); }
};

// The player.
class IMMe : public IMUser {
  TYPE(IMMe, IMUser)
  FIELD(auth, String);  // from the login server
  FIELD(pwd, String);   // the game's own token
};

class IMChannel : public IIMChatTarget {
  TYPE(IMChannel, IIMChatTarget)
  FIELD(id, String);
  FIELD(url, String);  // of its server; none until it is known
  bool IsOnline() const { return !url.IsEmpty(); }
  void SetOffline() { url = nullptr; }
  IMChatTarget Target() const override { return IMChatTarget::频道; }
  String Id() const override { return id; }
};

class IMMsg : public Object {
  TYPE(IMMsg, Object)
  FIELD(id, int64_t);
  FIELD(time, int64_t);  // Unix seconds
  FIELD(text, String);
  FIELD(voice, String);  // the key of a recording
  FIELD(extra, String);
  FIELD(sndId, int);
  FIELD(recTgt, IMChatTarget);
  FIELD(recId, String);
  Ref<IMUser> Sender() const;
  Ref<IIMChatTarget> Receiver() const;  // none when the channel was left
};

class IMMsgForSend : public Object {
  TYPE(IMMsgForSend, Object)
  FIELD(text, String);
  FIELD(voice, String);
  FIELD(voiceData, Bytes);  // an AMR file
  FIELD(extra, String);
  FIELD(recId, String);
  IMChatTarget RecTgt = IMChatTarget::用户;
  bool Distributed = false;  // waits at a server
  bool Sent = false;         // a server took it
};

// One conversation.
class IMChatSession : public Object {
  TYPE(IMChatSession, Object)
  static constexpr int MAX = 100;
  FIELD(id, String);
  FIELD_SET(lastId, -1, int64_t);  // the server's number of the last message; channels only
  FIELD(target, Ref<IIMChatTarget>);
  FIELD_SET(msgs, List<Ref<IMMsg>>::NewEmpty(), List<Ref<IMMsg>>);  // oldest first
  void AddMsg(Ref<IMMsg> msg);
};

}  // namespace game
