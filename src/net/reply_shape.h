// How the pieces of the player's record travel in replies. The client merges by this table; a server that
// writes replies asks the same one.
#pragma once

#include <string_view>

namespace game {

struct ReplyForm {
  enum How { InUser, Whole, List };
  How how = InUser;          // a field of "user"; a piece of its own; or a list of entries
  const char* id = nullptr;  // the entry's field that tells which one it is
};

ReplyForm FormInReply(std::string_view field);  // of the player's record

}  // namespace game
