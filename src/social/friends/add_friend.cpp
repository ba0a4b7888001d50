/*
 * Finds players to befriend, either nearby or by search and recommendation, in a box with one tab
 * per page. Both lists pass through Strangers, which leaves out present friends. The box watches
 * the friend ids each frame and filters the lists again when they change. The search page keeps
 * the full result in found and derives the visible users from it.
 */
#include "social/friends/add_friend.h"

#include "chat/messages/message_manager.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/gps_manager.h"
#include "data/rules/invitations.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "net/requests/world.h"
#include "social/friends/user_list.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(SearchUser, "SearchUser")
REGISTER(SearchUserListItem, "SearchUserListItem")
REGISTER(AddFriendBox, "AddFriendBox")
SCREEN(AddFriendBox, [](const Argument&) { AddFriendBox::Show搜索添加任务(); })

static List<Ref<GD_Role>> Strangers(const List<Ref<GD_Role>>& users) {
  // Builds a new list and leaves the given one whole, so somebody who stops being a friend can
  // show up again at the next filtering.
  auto strangers = List<Ref<GD_Role>>::NewEmpty();
  for (const Ref<GD_Role>& user : users) {
    if (!MainData::role->IsFriend(user->uId)) strangers.Add(user);
  }
  return strangers;
}

// --- the box ---

AddFriendBox* AddFriendBox::Show(int page, std::function<void()> closed) {
  Node* panel = UIManager::AddUI("UI/Social/AddFriendBox", UIManager::PopHideViewType::上下浮动);
  auto* box = panel->Get<AddFriendBox>();
  box->SetData(page, std::move(closed));
  return box;
}

void AddFriendBox::Show搜索添加任务() {
  // Searches at once with whatever text the input holds.
  Show(搜索, {})->搜索页->Button_搜索_Clicked();
}

void AddFriendBox::SetData(int page, std::function<void()> whenClosed) {
  closed = std::move(whenClosed);
  Ptr<Toggle> tabs[] = {标签_周围, 标签_搜索, 标签_短信};
  // All tabs go off first, so that switching one on is a change. The page constants serve as
  // indices and must follow the order of this array; a page outside the range leaves all tabs off.
  for (auto& tab : tabs) tab->SetOn(false);
  if (page >= 周围 && page <= 短信) tabs[page]->SetOn(true);  // which shows its page
}

void AddFriendBox::Refresh_周围(bool isOn) {
  周围列表->Owner().SetActive(isOn);
  if (!isOn) return;
  MainData::gpsManager->Try刷新周围玩家(Handler<>(this, &AddFriendBox::ShowNearby));
}

void AddFriendBox::ShowNearby() {
  周围列表->SetDataSource(Strangers(MainData::gpsManager->GetNearestUsers()));
}

void AddFriendBox::Started() {
  friends = FriendIds();
}

void AddFriendBox::Frame() {
  if (!MainData::role || FriendIds() == friends) return;
  friends = FriendIds();
  // The nearby list has no data until its page was first filled, and a change of friends shouldn't
  // fill it early. The search page makes the same test itself.
  if (!周围列表->dataSource.IsNone()) ShowNearby();
  搜索页->ShowUsers();
}

void AddFriendBox::Refresh_搜索(bool isOn) {
  搜索页->Owner().SetActive(isOn);
}

void AddFriendBox::Close() {
  if (auto call = std::exchange(closed, {})) call();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

// --- searching ---

void SearchUser::刷新推荐好友() {
  // Counted on the role before asking, so the number goes on rising when the box is opened again,
  // and a request that fails counts too.
  int times = ++MainData::role->SearchUserTimes;
  Ask(this, New<UL_user_friend_getRecommend>(times), [this](GameCmdContext& ctx) { Take(ctx); });
}

void SearchUser::Button_搜索_Clicked() {
  Ask(this, New<UL_user_friend_search>(输入->GetText()), [this](GameCmdContext& ctx) { Take(ctx); },
      {.to = Server::World});
}

void SearchUser::Take(GameCmdContext& ctx) {
  // A reply without users keeps the previous result.
  if (ctx.response.Contains("matchUser")) {
    found = BonUtil::ToObj<List<Ref<GD_Role>>>(ctx.response["matchUser"]);
    搜索列表->ShowStart();
  }
  ShowUsers();
}

void SearchUser::ShowUsers() {
  // Null means that no result has come yet; an empty result goes on and empties the list.
  if (!found) return;
  users = Strangers(found);
  搜索列表->SetDataSource(users);
}

void SearchUser::私信(const Ref<GD_Role>& user) {
  GD_Role::私信(user);
}
void SearchUser::玩家菜单(Node* beside, const Ref<GD_Role>& user) {
  GD_Role::Pop玩家菜单(user, beside);
}
void SearchUser::加为好友(const Ref<GD_Role>& user) {
  GD_Role::加为好友(user, {}, Handler<int, int>(this, &SearchUser::Refresh加为好友));
}

void SearchUser::删除搜索项(int uId) {
  // Runs backwards because RemoveAt moves the later entries down. The entry is taken from found,
  // since one removed only from users would return at the next ShowUsers.
  for (int i = found.Count() - 1; i >= 0; --i) {
    if (found[i]->uId == uId) found.RemoveAt(i);
  }
  ShowUsers();
}

void SearchUser::Refresh加为好友(int code, int uId) {
  // A settled code removes both the entry and the invitation, AreFriends alone just the entry, and
  // other codes leave the player in the list.
  bool isSettled = InvitationCode::IsSettled(code);
  if (!isSettled && !InvitationCode::AreFriends(code)) return;
  删除搜索项(uId);
  if (isSettled) MainData::role->MessageManager()->删除好友邀请(uId);
}

void SearchUserListItem::Refresh() {
  头像->SetUrl(data->uAvatar);
  昵称->SetText(ShownName(data->uName));
  性别->SetImage(int(data->sex));
  level->SetText(Concat(data->level));
}

}  // namespace game
