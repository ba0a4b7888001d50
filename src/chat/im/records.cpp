/*
 * Registers the chat records and requests by name, and links messages to the users and channels
 * held by IM.
 */
#include "chat/im/records.h"

#include "chat/im/im.h"
#include "chat/im/requests.h"

namespace game {

// For requests the registered name also goes out: IMHttpClient::Body sends it as ul, so renaming
// one changes what the server is asked.
REGISTER(IIMChatTarget, "kestrin.lib.im.IIMChatTarget")
REGISTER(IMUser, "kestrin.lib.im.IMUser")
REGISTER(IMMe, "kestrin.lib.im.IMMe")
REGISTER(IMChannel, "kestrin.lib.im.IMChannel")
REGISTER(IMMsg, "kestrin.lib.im.IMMsg")
REGISTER(IMMsgForSend, "kestrin.lib.im.IMMsgForSend")
REGISTER(IMChatSession, "kestrin.lib.im.IMChatSession")
REGISTER(IMUpload, "kestrin.lib.im.Base_Upload")
REGISTER(UL_User_login, "kestrin.lib.im.UL_User_login")
REGISTER(UL_User_getDetails, "kestrin.lib.im.UL_User_getDetails")
REGISTER(UL_User_updateInfo, "kestrin.lib.im.UL_User_updateInfo")
REGISTER(UL_Chat_getChannels, "kestrin.lib.im.UL_Chat_getChannels")
REGISTER(UL_Chat_getNewChannelMsgs, "kestrin.lib.im.UL_Chat_getNewChannelMsgs")
REGISTER(UL_Chat_getNewPrivateMsgs, "kestrin.lib.im.UL_Chat_getNewPrivateMsgs")
REGISTER(UL_Chat_sendChannelMsg, "kestrin.lib.im.UL_Chat_sendChannelMsg")
REGISTER(UL_Chat_sendPrivateMsg, "kestrin.lib.im.UL_Chat_sendPrivateMsg")

Ref<IMUser> IMMsg::Sender() const {
  // Users are keyed by their id as text, so 42 is looked up as "42"; an unknown sender gets a new
  // record there.
  return IM::Instance()->GetUser(Concat(sndId));
}

Ref<IIMChatTarget> IMMsg::Receiver() const {
  return IM::Instance()->GetChatTarget(recTgt, recId);
}

void IMChatSession::AddMsg(Ref<IMMsg> msg) {
  // With 100 messages held, the 101st pushes out the one at index 0, the oldest.
  msgs.Add(std::move(msg));
  while (msgs.Count() > MAX) msgs.RemoveAt(0);
}

}  // namespace game
