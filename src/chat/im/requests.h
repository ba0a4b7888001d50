// What the client asks the chat servers. A class's name is its route; unlike the game's requests they are
// not numbered, and are sent as one enciphered document (see IMHttpClient).
#pragma once

#include "chat/im/records.h"

namespace game {

class IMUpload : public Object {
  TYPE(IMUpload, Object)
};

class UL_User_login : public IMUpload {
  TYPE(UL_User_login, IMUpload)
  FIELD(name, String);
  FIELD(head, String);
  FIELD(pwd, String);
};

class UL_User_getDetails : public IMUpload {
  TYPE(UL_User_getDetails, IMUpload)
  FIELD_SET(uIds, List<int>::NewEmpty(), List<int>);
};

class UL_User_updateInfo : public IMUpload {
  TYPE(UL_User_updateInfo, IMUpload)
  FIELD(name, String);
  FIELD(head, String);
};

class UL_Chat_getChannels : public IMUpload {
  TYPE(UL_Chat_getChannels, IMUpload)
  FIELD_SET(chIds, List<String>::NewEmpty(), List<String>);
};

class UL_Chat_getNewChannelMsgs : public IMUpload {
  TYPE(UL_Chat_getNewChannelMsgs, IMUpload)
  FIELD_SET(lastIds, (Map<String, int64_t>::NewEmpty()), Map<String, int64_t>);
};

class UL_Chat_getNewPrivateMsgs : public IMUpload {
  TYPE(UL_Chat_getNewPrivateMsgs, IMUpload)
  FIELD(lastId, int64_t);
};

class UL_Chat_sendChannelMsg : public IMUpload {
  TYPE(UL_Chat_sendChannelMsg, IMUpload)
  FIELD(lastId, int64_t);
  FIELD(msg, Ref<IMMsgForSend>);
};

class UL_Chat_sendPrivateMsg : public IMUpload {
  TYPE(UL_Chat_sendPrivateMsg, IMUpload)
  FIELD(lastId, int64_t);
  FIELD(msg, Ref<IMMsgForSend>);
};

}  // namespace game
