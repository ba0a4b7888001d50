/*
 * Sends the player's friendship requests to the world server and keeps the invitations held by the
 * message manager in step with the replies. Callers pass done and failed, either of which may be
 * empty. An invitation that was accepted or refused leaves the local list before done runs, so
 * that a screen redrawn there no longer shows it. Records of friends and of strangers come through
 * one shared request; the stranger's variant then tidies up where the reply has put the player.
 */
#include "social/friends/invitations.h"

#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "net/ask.h"
#include "net/requests/world.h"
#include "ui/boxes/info_box.h"

namespace game {

using GUC = InstructionManager_GUC;

static void Call(const GUC::Action& action) {
  if (action) action();
}

static MessageManager& Messages() {
  return *MainData::role->MessageManager();
}

// Until the list was fetched only the server knows how many are left.
void MessageManager::删除好友邀请(int uId) {
  bool isListed = false;
  // Backwards, since RemoveAt moves the later entries down: after removing index 2, index 1 is
  // next and hasn't moved. Duplicates of the same uId go too, and each lowers the count.
  for (int i = inviteUsers.Count() - 1; i >= 0; --i) {
    if (inviteUsers[i]->uId != uId) continue;
    isListed = true;
    inviteUsers.RemoveAt(i);
    addFriendNum = std::max(0, addFriendNum - 1);
  }
  // An invitation that isn't listed can't be taken off here, so the list and its count are fetched
  // anew, quietly. With a count of 0 there is nothing to correct.
  if (!isListed && addFriendNum > 0) GUC::获得好友请求({}, {}, false);
}

void GUC::获得好友请求(Action done, Action failed, bool isMode) {
  Ask(New<UL_user_friend_getMyFriendInvite>(),
      [done](GameCmdContext& ctx) {
        auto users = BonUtil::ToObj<List<Ref<GD_Role>>>(ctx.response["myFriendInvite"]);
        Messages().inviteUsers = users.Ensure();
        Messages().addFriendNum = users.Count();
        Call(done);
      },
      {.to = Server::World, .modal = isMode, .otherwise = failed, .isPoll = !isMode});
}

// AnyReply brings the server's refusals into the same handler, which therefore picks done or
// failed by the code itself.
void GUC::拒绝所有好友邀请(Action done, Action failed) {
  Ask(New<UL_user_friend_rejectAllAddFriend>(),
      [done, failed](GameCmdContext& ctx) {
        Messages().inviteUsers.Clear();
        if (ctx.code != 0) return Call(failed);
        Call(done);
        Messages().addFriendNum = 0;
      },
      {.to = Server::World, .on = On::AnyReply});
}

void GUC::拒绝好友邀请(int uId, Action done, Action failed) {
  Ask(New<UL_user_friend_rejectFriend>(Concat(uId)),
      [uId, done] {
        Messages().删除好友邀请(uId);
        Call(done);
      },
      {.to = Server::World, .otherwise = failed});
}

void GUC::接受好友邀请(int uId, Action done, Action failed) {
  Ask(New<UL_user_friend_acceptFriend>(Concat(uId)),
      [uId, done] {
        InfoBox::Notice(Lng::GetText("UI.成为好友"));
        Messages().删除好友邀请(uId);
        Call(done);
      },
      {.to = Server::World, .on = On::ZeroAndUp, .otherwise = failed});
}

// Quiet means no modal wait, no error messages and a request marked as a poll; failed is passed on
// either way.
static void Fetch(int uId, const GUC::Action& done, const GUC::Action& failed, bool isQuiet) {
  Ask(New<UL_user_friend_baseInfo>(Concat(uId)), done,
      {.to = Server::World,
       .modal = !isQuiet,
       .otherwise = failed,
       .showsErrors = !isQuiet,
       .isPoll = isQuiet});
}

void GUC::GetFriendInfo(int uId, Action done, Action failed, bool isQuiet) {
  auto arrived = [done] {
    MainData::role->TaskManager()->Progress_NewFriend();
    Call(done);
  };
  Fetch(uId, arrived, failed, isQuiet);
}

// isFriend is captured before the request goes out; after the reply the stranger would look like a
// friend. The record moves to TempUsers and leaves the friends. An entry that TempUsers already
// has is kept, and then only the removal happens.
void GUC::GetUserInfo(int uId, Action done, Action failed, bool isQuiet) {
  // The reply puts the stranger among the friends. Others may have become friends meanwhile.
  auto moveStranger = [uId, isFriend = MainData::role->IsFriend(uId), done] {
    GD_Role& me = *MainData::role;
    Ref<GD_Role> user = me.MyFriends_Ex().Get(uId);
    if (user && !isFriend) {
      if (!me.TempUsers.Has(uId)) me.TempUsers.Set(uId, user);
      me.MyFriends_Ex().Remove(uId);
    }
    Call(done);
  };
  Fetch(uId, moveStranger, failed, isQuiet);
}

void ChatUser::AskWho(int uId, Action done, Action failed, bool isQuiet) {
  GUC::GetUserInfo(uId, std::move(done), std::move(failed), isQuiet);
}

}  // namespace game
