/*
 * Runs the side panel with its three lists of players, one per tab. Opening slides the panel in
 * and picks a tab; the tab handlers then show one list and fill it, for the nearby players after a
 * reply from the server. Frame compares the friends' ids with those of the last refresh and
 * redraws when they differ, so changes made elsewhere show up without a call. A tap on a row opens
 * the player's menu with callbacks that lead back to this panel.
 */
#include "social/friends/user_list.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/couple.h"
#include "data/player/gps_manager.h"
#include "data/seeds/server_config.h"
#include "engine/tween/tween.h"
#include "social/card/user_card.h"
#include "social/friends/add_friend.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(UserListBox, "UserListBox")
REGISTER(UserListItem, "UserListItem")
SCREEN(UserListBox, [](const Argument&) { UserListBox::Show(); })

// --- opening ---

UserListBox* UserListBox::Open(float seconds) {
  Node* panel = UIManager::AddUI("UI/Social/UserListBox", UIManager::PopHideViewType::Alpha变换);
  auto* box = panel->Get<UserListBox>();
  Node* content = box->Content.Get();
  Vec2 place = content->Position();
  // The position given is where the slide begins, since the tween runs From it. A panel 300 wide
  // that belongs at x 500 starts at 800 and ends at 500.
  Tween(content, seconds).Position({place.x + content->Size().x, place.y}, Tween::From).Start();
  return box;
}

void UserListBox::Show(const Users& temporary) {
  if (instance && instance->IsActive()) return instance->SetData(temporary);  // it may lie below a window
  UserListBox* box = Open(0.2f);
  box->SetData(temporary);
  if (!temporary) box->标签_好友->SetOn(true);
}

void UserListBox::Show周围() {
  UserListBox* box = Open(0.18f);
  box->SetData(nullptr);
  box->标签_周围->SetOn(true);
}

// Without temporary players their tab is hidden and the current one is left alone. With them the
// list is filled before its tab is switched on, as the tab's own handler only shows it.
void UserListBox::SetData(const Users& temporary) {
  标签_临时->Owner().SetActive(!temporary.IsNone());
  if (!temporary) return;
  临时列表->SetDataSource(temporary);
  标签_临时->SetOn(true);
}

void UserListBox::Close() {
  constexpr float kSeconds = 0.18f;
  // A newer panel may have registered itself in the meantime, and its entry must survive the
  // closing of this one.
  if (instance == this) instance = nullptr;
  Vec2 place = Content->Position();
  Tween(Content.Get(), kSeconds).Position({place.x + Content->Size().x, place.y}).Start();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

// --- the lists ---

void UserListBox::ShowOnly(const Ptr<ListView>& list, bool isOn) {
  // Being switched off hides just the tab's own list, while being switched on also hides the other
  // two. So it doesn't matter which of the two tabs is told first.
  list->Owner().SetActive(isOn);
  if (!isOn) return;
  for (auto& other : {好友列表, 周围列表, 临时列表}) {
    if (other != list) other->Owner().SetActive(false);
  }
}

void UserListBox::Refresh_好友(bool isOn) {
  ShowOnly(好友列表, isOn);
  好友数量->Owner().SetActive(isOn);
  if (!isOn) return;
  好友列表->SetDataSource(GetDataSource_好友());
  WriteCount();
}

void UserListBox::Refresh_周围(bool isOn) {
  ShowOnly(周围列表, isOn);
  if (!isOn) return;
  MainData::gpsManager->Try刷新周围玩家([list = 周围列表] {
    // The panel may be gone when the reply comes, so the list is tested; the data comes from a
    // static method and needs no panel.
    if (list) list->SetDataSource(GetDataSource_周围());
  });
}

void UserListBox::Refresh_临时(bool isOn) {
  ShowOnly(临时列表, isOn);
}

void UserListBox::WriteCount() {
  String text = Replace(Lng::GetText("User.好友数量MN"), "$0", MainData::role->MyFriends_Ex().Count());
  const Ref<SD_Friends>& rule = MainData::sd_allseeds2->FriendsSeed;
  // Shows 0 as the limit if the seeds hold no rule for friends.
  好友数量->SetText(Replace(text, "$1", rule ? rule->MaxNum : 0));
}

std::vector<int> FriendIds() {
  std::vector<int> uIds;
  for (auto [uId, user] : MainData::role->MyFriends_Ex()) uIds.push_back(uId);
  return uIds;
}

void UserListBox::Frame() {
  // Compares whole lists, so one friend lost and another gained is noticed although the count is
  // the same.
  if (MainData::role && FriendIds() != friends) Refresh();
}

void UserListBox::Refresh() {
  // Remembered first; otherwise Frame would see a difference again and refresh on each frame.
  friends = FriendIds();
  好友列表->SetDataSource(GetDataSource_好友());
  if (!周围列表->GetDataSource().IsNone()) 周围列表->SetDataSource(GetDataSource_周围());  // fetched before
  for (auto& list : {好友列表, 周围列表, 临时列表}) list->Refresh();
  if (好友列表->Owner().IsActiveSelf()) WriteCount();
}

UserListBox::Users UserListBox::GetDataSource_周围() {
  return MainData::gpsManager->users;
}

UserListBox::Users UserListBox::GetDataSource_好友() {
  GD_Role& me = *MainData::role;
  int now = MainData::ServerTimeInt();
  auto friends = Users::NewEmpty();
  for (auto [id, user] : me.MyFriends_Ex()) {
    if (user) friends.Add(user);
  }
  // Tuples compare from left to right and the greater comes first: partner, seen within a day,
  // level, uId. A level 10 friend seen an hour ago thus precedes a level 50 friend last seen two
  // days ago. The uId gives equal friends a fixed order.
  friends.Sort([&](const Ref<GD_Role>& a, const Ref<GD_Role>& b) {
    auto rank = [&](const GD_Role& user) {
      return std::tuple(me.IsCouple(user.uId), int64_t(now) - user.lastLogin < kDay, user.level, user.uId);
    };
    return rank(*a) > rank(*b);
  });
  return friends;
}

// --- rows ---

void UserListBox::ItemClicked(UserListItem* row) {
  auto refresh = Handler<>(this, &UserListBox::Refresh);
  auto close = Handler<>(this, &UserListBox::Close);
  // A row without a player leads to the search for new friends instead of a menu.
  if (row->User())
    GD_Role::Pop玩家菜单_UserListBox(row->User(), &row->Owner(), refresh, close);
  else
    Btn_搜索();
}

void UserListBox::Btn_搜索() {
  AddFriendBox::Show(AddFriendBox::搜索, Handler<>(this, &UserListBox::Refresh));
}

void UserListItem::Refresh() {
  roleInfoUI->SetRole(data);
  禁言图标->SetActive(DataManager_UserCard::IsMuted(data->uId));
}

}  // namespace game
