// The chat servers: one that logs in ("us.ashx"), one for private messages, which also knows where channels
// are, and one for channels. They speak encrypted binary documents.
#pragma once

#include <string>

#include "server/world.h"

namespace server {

// `asked` becomes the request's name, "im UL_User_login"; empty when it can't be read.
std::string AnswerChatServer(World& world, const std::string& place, const std::string& body,
                             const std::string& host, std::string& asked);

// A voice message by its place, "20150102/ab/12/key"; empty when there is none.
std::string VoiceFile(World& world, const std::string& place);

}  // namespace server
