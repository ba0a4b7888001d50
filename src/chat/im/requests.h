// What the client asks the chat servers. A class's name is its route; unlike the game's requests they are
// not numbered, and are sent as one enciphered document (see IMHttpClient).
#pragma once

#include "chat/im/records.h"

namespace game::im {

class Base_Upload : public Object {
  TYPE(Base_Upload, Object)
};

}  // namespace game::im

namespace game {

class UL_User_login : public im::Base_Upload {
  TYPE(UL_User_login, im::Base_Upload)
  FIELD(name, String);
  FIELD(head, String);
  FIELD(pwd, String);
};

class UL_User_getDetails : public im::Base_Upload {
  TYPE(UL_User_getDetails, im::Base_Upload)
  FIELD_SET(uIds, List<int>::NewEmpty(), List<int>);
};

class UL_User_updateInfo : public im::Base_Upload {
  TYPE(UL_User_updateInfo, im::Base_Upload)
  FIELD(name, String);
  FIELD(head, String);
};

class UL_Chat_getChannels : public im::Base_Upload {
  TYPE(UL_Chat_getChannels, im::Base_Upload)
  FIELD_SET(chIds, List<String>::NewEmpty(), List<String>);
};

class UL_Chat_getNewChannelMsgs : public im::Base_Upload {
  TYPE(UL_Chat_getNewChannelMsgs, im::Base_Upload)
  FIELD_SET(lastIds, (Map<String, int64_t>::NewEmpty()), Map<String, int64_t>);
};

class UL_Chat_getNewPrivateMsgs : public im::Base_Upload {
  TYPE(UL_Chat_getNewPrivateMsgs, im::Base_Upload)
  FIELD(lastId, int64_t);
};

class UL_Chat_sendChannelMsg : public im::Base_Upload {
  TYPE(UL_Chat_sendChannelMsg, im::Base_Upload)
  FIELD(lastId, int64_t);
  FIELD(msg, Ref<IMMsgForSend>);
};

class UL_Chat_sendPrivateMsg : public im::Base_Upload {
  TYPE(UL_Chat_sendPrivateMsg, im::Base_Upload)
  FIELD(lastId, int64_t);
  FIELD(msg, Ref<IMMsgForSend>);
};

}  // namespace game
