// Friendship is kept by the world server: who wants to be a friend, and the answers.
#pragma once

#include <functional>

#include "core/game.h"

namespace game {

struct InstructionManager_GUC {
  using Action = std::function<void()>;
  static void 获得好友请求(Action done = {}, Action failed = {}, bool isMode = true);
  static void 拒绝所有好友邀请(Action done = {}, Action failed = {});
  static void 拒绝好友邀请(int uId, Action done = {}, Action failed = {});
  static void 接受好友邀请(int uId, Action done = {}, Action failed = {});
  // A friend's record; quietly when the player hasn't asked for it.
  static void GetFriendInfo(int uId, Action done = {}, Action failed = {}, bool isQuiet = false);
  // A stranger's record: afterwards the player is among GD_Role::TempUsers.
  static void GetUserInfo(int uId, Action done = {}, Action failed = {}, bool isQuiet = false);
};

}  // namespace game
