// The friend requests of the message centre.
#include "chat/messages/message_centre.h"
#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "engine/input/input.h"
#include "social/friends/invitations.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/players/role_head.h"
#include "ui/players/shown_name.h"

namespace game {
namespace {

// One friend request. The row only shows the player and hands each tap to the message centre,
// which talks to the server.
class InviteUserListItem : public ListRow<GD_Role> {
  TYPE(InviteUserListItem, ListViewItem)
  FIELD(message, Ptr<Message>);
  FIELD(头像, Ptr<RoleHeadUI>);
  FIELD(昵称, Ptr<Text>);
  FIELD(性别, Ptr<ImageGroupUI>);
  FIELD(lv, Ptr<Text>);
  ACTION(头像_Clicked) { message->玩家菜单_好友申请(&头像->Owner(), data); }
  ACTION(Button_私信_Clicked) { message->私信(data); }
  ACTION(Button_拒绝_Clicked) {
    // A second quick tap would otherwise answer the same invitation twice.
    if (!Input::IsDoubleTap()) message->拒绝好友申请(data);
  }
  ACTION(Button_同意_Clicked) {
    if (!Input::IsDoubleTap()) message->同意好友申请(data);
  }
  void Refresh() override {
    头像->SetUrl(data->uAvatar);
    昵称->SetText(ShownName(data->uName));
    性别->SetImage(int(data->sex));
    lv->SetText(GameUtil::多语言替换X级(Concat(data->level)));
  }
};

REGISTER(InviteUserListItem, "InviteUserListItem")

std::function<void()> RefreshLater(Message* centre) {
  // The centre may be closed before the server answers, so the pointer is tested when the callback
  // runs, not when it is made.
  return [centre = Ptr<Message>(centre)] {
    if (centre) centre->Refresh();
  };
}

}  // namespace

void Message::Fetch好友申请(bool isMode) {
  // Noted when asking, not when the reply arrives, so a fetch that fails counts as well.
  lastTime = MainData::ServerTime();
  InstructionManager_GUC::获得好友请求(MarkLoaded(&Message::hasRequests), {}, isMode);
}

void Message::Button_拒绝全部好友申请_Clicked() {
  String question = Lng::GetText("Message.拒绝全部申请");
  auto refuse = [refresh = RefreshLater(this)] {
    // The same callback serves success and failure: the centre is redrawn from the local list
    // either way.
    InstructionManager_GUC::拒绝所有好友邀请(refresh, refresh);
  };
  MessageBox::Show(question, question, refuse, [] {});
}

void Message::玩家菜单_好友申请(Node* beside, const Ref<GD_Role>& user) {
  GD_Role::Pop玩家菜单_好友申请(user, beside, RefreshLater(this));
}

void Message::私信(const Ref<GD_Role>& user) {
  GD_Role::私信(user, RefreshLater(this));
}

void Message::拒绝好友申请(const Ref<GD_Role>& user) {
  InstructionManager_GUC::拒绝好友邀请(user->uId, RefreshLater(this));
}

void Message::同意好友申请(const Ref<GD_Role>& user) {
  // Tested before the server is asked: with a full friend list the invitation stays where it is,
  // and the player only gets a notice with the limit.
  if (MainData::role->Is好友已满()) {
    int most = MainData::sd_allseeds2->FriendsSeed->MaxNum;
    InfoBox::Notice(Replace(Lng::GetText("User.好友不能超过N"), "$0", most));
    return;
  }
  auto refresh = RefreshLater(this);
  // Accepting only settles the invitation, so the new friend's record is fetched next and the
  // centre redrawn once it is there. If accepting fails, the invitation is reported as gone and
  // the list is fetched again quietly, so that outdated rows disappear.
  InstructionManager_GUC::接受好友邀请(
      user->uId, [refresh, id = user->uId] { InstructionManager_GUC::GetFriendInfo(id, refresh); },
      [refresh] {
        InfoBox::Notice(Lng::GetText("Message.邀请不在了"));
        InstructionManager_GUC::获得好友请求(refresh, {}, false);
      });
}

}  // namespace game
