// The codes with which the server answers an invitation to be friends.
#pragma once

namespace game::InvitationCode {

enum { kAlreadyFriends = 13, kFull = 16, kSent = 30 };
// Never sent by our server, and named by what the client does: it fetches the new friend, or only takes the
// player off its lists.
enum { kFetchFriend = 29, kStrikeOff = 34 };

constexpr bool AreFriends(int code) {
  return code == kAlreadyFriends || code == kFetchFriend;
}
constexpr bool IsSettled(int code) {
  return code == kFull || code == kSent || code == kStrikeOff;
}

}  // namespace game::InvitationCode
