// What can be done about another player, wherever one is shown.
#include "battle/choose_formation.h"
#include "battle/fight_config.h"
#include "battle/fight_ui.h"
#include "chat/messages/message_manager.h"
#include "chat/private/chat_box.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/couple.h"
#include "data/player/role.h"
#include "data/rules/invitations.h"
#include "data/seeds/server_config.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"
#include "net/requests/world.h"
#include "res/icons.h"
#include "social/card/user_card.h"
#include "social/card/user_card_ui.h"
#include "social/friends/invitations.h"
#include "social/friends/user_list.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/boxes/pop_button_group.h"
#include "ui/players/shown_name.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using Buttons = List<Ref<PopButtonGroupItem>>;
using Closed = GD_Role::Closed;
using User = GD_Role::User;

void Call(const Closed& closed) {
  if (closed) closed();
}

void Add(const Buttons& buttons, const char* key, std::function<void()> action) {
  buttons.Add(New<PopButtonGroupItem>(Lng::GetText(key), std::move(action)));
}

// Partners stay friends.
void AddFriendButton(const Buttons& buttons, User user, const Closed& closed) {
  if (MainData::role->IsCouple(user->uId)) return;
  // Decided when the menu is built, so one menu offers either adding or removing, never both.
  if (MainData::role->IsFriend(user->uId))
    Add(buttons, "User.删除好友", [user, closed] { GD_Role::删除好友(user, closed); });
  else
    Add(buttons, "User.加为好友", [user, closed] { GD_Role::加为好友(user, closed); });
}

// The four ways to meet a player, shared by the menus. The chat window passes false for
// withMessage, because its menu is opened from a conversation.
void AddMeetings(const Buttons& buttons, User user, const Closed& closed, bool withMessage = true) {
  Add(buttons, "User.拜访", [user, closed] { GD_Role::拜访(user, closed); });
  Add(buttons, "User.切磋", [user, closed] { GD_Role::切磋(user, closed); });
  if (withMessage) Add(buttons, "User.私信", [user, closed] { GD_Role::私信(user, closed); });
  Add(buttons, "User.个人空间", [user, closed] { GD_Role::个人空间(user, closed); });
}

void Show(const Buttons& buttons, Node* beside) {
  PopButtonGroup::Show(true, beside, buttons);
}

// Rows show whether a player is muted, so an open list has to be redrawn after a change. Without
// an open list there is nothing to do.
void RefreshList() {
  if (UserListBox::instance) UserListBox::instance->Refresh();
}

}  // namespace

// --- menus ---

void GD_Role::Pop玩家菜单_世界(User user, Node* beside, Closed closed) {
  auto buttons = Buttons::NewEmpty();
  AddFriendButton(buttons, user, closed);
  AddMeetings(buttons, user, closed);
  Show(buttons, beside);
}

// The general menu: friendship, meetings and muting, with the same closed callback for each of
// them.
void GD_Role::Pop玩家菜单(User user, Node* beside, Closed closed) {
  if (user->uId == MainData::role->uId) return;  // rankings and cards list the player, too
  auto buttons = Buttons::NewEmpty();
  AddFriendButton(buttons, user, closed);
  AddMeetings(buttons, user, closed);
  buttons.Add(禁言功能(user, closed));
  Show(buttons, beside);
}

// Takes two callbacks because the actions differ. Adding or removing a friend only refreshes the
// list behind the menu, while a meeting leads to another view and so closes the list as well.
// Muting gets no callback, since it refreshes the open list by itself.
void GD_Role::Pop玩家菜单_UserListBox(User user, Node* beside, Closed refresh, Closed closed) {
  auto buttons = Buttons::NewEmpty();
  AddFriendButton(buttons, user, refresh);
  AddMeetings(buttons, user, [refresh, closed] {
    Call(refresh);
    Call(closed);
  });
  buttons.Add(禁言功能(user));
  Show(buttons, beside);
}

// Has no button for adding a friend: the row of the request already offers to accept or refuse.
void GD_Role::Pop玩家菜单_好友申请(User user, Node* beside, Closed closed) {
  auto buttons = Buttons::NewEmpty();
  AddMeetings(buttons, user, closed);
  buttons.Add(禁言功能(user, closed));
  Show(buttons, beside);
}

void GD_Role::Pop玩家菜单_ChatBox(User user, Node* beside, Closed closed) {
  auto buttons = Buttons::NewEmpty();
  AddFriendButton(buttons, user, closed);
  AddMeetings(buttons, user, closed, false);
  buttons.Add(禁言功能(user, closed));
  Show(buttons, beside);
}

// --- friends ---

// Inviting somebody who has already invited the player makes them friends.
static void TakeFriend(int code, int uId) {
  // Other codes leave the invitations and friends as they were. If the two are friends now, the
  // pending invitation is used up and must go, and the friend's record is fetched because the
  // reply to the invitation isn't read for one.
  if (!InvitationCode::AreFriends(code)) return;
  MainData::role->MessageManager()->删除好友邀请(uId);
  InstructionManager_GUC::GetFriendInfo(uId);
}

// Checks the limit, asks the player, then invites. closed also runs when the friend list is full
// or the player declines, so a caller can rely on it in those cases; refresh runs only after a
// reply, with its code and the uId.
void GD_Role::加为好友(User user, Closed closed, std::function<void(int, int)> refresh) {
  if (MainData::role->Is好友已满()) {
    int most = MainData::sd_allseeds2->FriendsSeed->MaxNum;
    InfoBox::Notice(Replace(Lng::GetText("User.好友不能超过N"), "$0", most));
    return Call(closed);
  }
  auto invite = [closed, refresh, id = user->uId] {
    Ask(New<UL_user_friend_inviteFriend>(Concat(id)),
        [closed, refresh, id](GameCmdContext& ctx) {
          // Comes before the two callbacks, so that they find the used invitation already taken
          // off the list. The friend's record is still on its way at that moment.
          TakeFriend(ctx.code, id);
          if (refresh) refresh(ctx.code, id);
          Call(closed);
        },
        {.to = Server::World, .on = On::AnyReply});
  };
  String question = Replace(Lng::GetText("User.询问将M加为好友"), "$0", ShownName(user->uName));
  // Declining counts as finished, too, hence closed in the last argument.
  MessageBox::Show(Lng::GetText("User.加为好友"), question, invite, [closed] { Call(closed); });
}

void GD_Role::删除好友(User user, Closed closed) {
  auto remove = [closed, id = user->uId] {
    Ask(New<UL_user_friend_removeFriend>(Concat(id)),
        [closed, id] {
          // The friend is removed here only after the server has done so; until then the local
          // list still matches the server's.
          MainData::role->MyFriends_Ex().Remove(id);
          Call(closed);
        },
        {.to = Server::World});
  };
  // Unlike with adding, cancelling does not call closed, because nothing has changed that a caller
  // would have to redraw.
  MessageBox::Show(Lng::GetText("User.删除好友"), Lng::GetText("User.删除好友内容"), remove, [] {});
}

// --- meeting ---

void GD_Role::拜访(User user, Closed closed) {
  FarmWorldView::ShowOthersFarm(user->serverId, user->uId);
  Call(closed);
}

static void Spar(User user) {
  constexpr int kPlace = 316;
  constexpr auto kScene = GD_Role::SceneType::切磋场景;
  ChooseFormation(kScene, [user](std::function<void()> close) {
    // Read inside the callback and not when the menu opens, so the formation sent is the one
    // stored at the time of the choice.
    String formation = MainData::role->GetFormation(kScene);
    Ask(New<UL_villagecp_csfight_qiecuo>(user->uId, user->serverId, formation), [close](GameCmdContext& ctx) {
      BonDocument report = ctx.response["report"].AsBonDocument();
      FightUI::Show(FightConfig::Create切磋(report, ResLoad::LoadFightBg(kPlace), {}));
      // The window for choosing stays until the fight is on the screen, and is closed from the
      // reply.
      close();
    });
  });
}

void GD_Role::切磋(User user, Closed closed) {
  constexpr int kBeginner = 16;
  // Runs before the outcome is known, so the caller's window closes even if the challenge is then
  // turned down.
  Call(closed);
  // Levels 1 to 16 are turned down with a notice; level 17 goes on to the fight, and so does a
  // level of 0, which lies outside the range.
  if (user->level >= 1 && user->level <= kBeginner)
    InfoBox::Notice(Lng::GetText("UI.不能挑战16级及以下的玩家"));
  else
    Spar(user);
}

// closed is handed on to the chat window instead of being called here, as it is for a visit or a
// card.
void GD_Role::私信(User user, Closed closed) {
  ChatBox::Show(user->uId, closed);
}

void GD_Role::个人空间(User user, Closed closed) {
  UserCardUI::Show(user->serverId, user->uId);
  Call(closed);
}

// --- muting ---

static void Unmute(int uId, const Closed& closed) {
  // Needs only the uId, whereas muting also sends the server and the name. Both run the callback
  // first and then redraw the open list.
  Ask(New<UL_villagecp_nameCard_delBlacklist>(uId), [closed] {
    Call(closed);
    RefreshList();
  });
}

void GD_Role::禁言(User user, Closed closed) {
  Ask(New<UL_villagecp_nameCard_addBlacklist>(user->serverId, user->uId, user->uName), [closed] {
    Call(closed);
    RefreshList();
  });
}

// Returns the button that reverses the present state: unmuting for a muted player, muting for the
// others. The state is read once, when the menu is built.
Ref<PopButtonGroupItem> GD_Role::禁言功能(User user, Closed closed) {
  if (DataManager_UserCard::IsMuted(user->uId)) {
    return New<PopButtonGroupItem>(Lng::GetText("UserCard.解除禁言title"),
                                   [id = user->uId, closed] { Unmute(id, closed); });
  }
  return New<PopButtonGroupItem>(Lng::GetText("UserCard.禁言title"), [user, closed] { 禁言(user, closed); });
}

}  // namespace game
