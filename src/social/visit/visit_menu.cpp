/*
 * Drives the bar above another player's island. A single panel, kept in objUI, is reused by Show;
 * FixedStep then compares it with the game on every step: it closes when the visited role is gone,
 * fills in the host once after each enabling, and follows friendship, building menu and statue
 * visits. The buttons act on the host, and the switch button draws the next friend from
 * NextFriends.
 */
#include "social/visit/visit_menu.h"

#include "core/main_data.h"
#include "core/random.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "net/request.h"
#include "social/card/user_card_ui.h"
#include "social/friends/user_list.h"
#include "social/worship/look_up.h"
#include "social/worship/worship_data.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(MenuViewUserHomeListData, "MenuViewUserHomeListData")
REGISTER(MneuViewUserHome, "MneuViewUserHome")
REGISTER(OthersAssistantListItem, "OthersAssistantListItem")
SCREEN(MneuViewUserHome, [](const Argument&) { MneuViewUserHome::Show(); })

static Ref<GD_Role> Host() {
  return FarmWorldView::curRole();
}

void MneuViewUserHome::Show() {
  if (!objUI) objUI = UIManager::AddUI("Village/MneuViewUserHome", UIManager::PopHideViewType::Alpha变换);
  objUI->SetActive(true);
  objUI->MoveToFront();  // the next island lies over what was there
}

// objUI is emptied as well, so that the next Show builds a new panel.
void MneuViewUserHome::Close() {
  if (objUI) UIManager::RemoveUI(objUI.Get());
  objUI = nullptr;
}

// --- what it shows ---

void MneuViewUserHome::FixedStep() {
  // Must come first: what follows reads the host.
  if (!MainData::othersRole) return Close();  // something else has closed the island
  if (!std::exchange(init, true)) Init();
  FollowFriendship();
  按钮->SetActive(!PopMenu::instance);  // a building's menu stands there
  RefreshAssistantListView();
}

void MneuViewUserHome::Init() {
  roleHeadUI->SetUrl(Host()->uAvatar);
  textName->SetText(ShownName(Host()->uName));
  textLevel->SetText(Concat(Host()->level));
}

// A friendship can begin or end during the visit.
void MneuViewUserHome::FollowFriendship() {
  bool isFriend = MainData::role->IsFriend(Host()->uId);
  trs添加好友->SetActive(!isFriend);
  trs私聊->SetActive(isFriend);
  // The host is one of the friends counted here, so a count of 1 leaves nobody to switch to.
  好友切换->SetActive(isFriend && MainData::role->MyFriends_Ex().Count() > 1);
}

// The entry is there while the host's statue can be visited and also when the daily limit is
// reached. The list is set again when the entry appears or disappears, and at the limit on every
// step, so that its number is up to date; otherwise the rows are left alone.
void MneuViewUserHome::RefreshAssistantListView() {
  if (!assistantListView->Owner().IsActive()) return;
  auto check = DataManager_Worship::instance()->is该好友家显示瞻仰(*Host());
  bool isLeft = check == DataManager_Worship::可瞻仰, isOver = check == DataManager_Worship::已达上限;
  bool wasShown = std::exchange(show小助手按钮_捐赠, isLeft || isOver);
  if (!isOver && wasShown == show小助手按钮_捐赠) return;
  auto entries = List<Ref<MenuViewUserHomeListData>>::NewEmpty();
  if (show小助手按钮_捐赠) {
    auto entry = New<MenuViewUserHomeListData>();
    entry->value = DataManager_Worship::get剩下可瞻仰神像尊数();
    entries.Add(entry);
  }
  assistantListView->SetDataSource(entries);
}

// The enum's value serves as the picture's index. A number below 1, such as the default -1, hides
// the text.
void OthersAssistantListItem::Refresh() {
  图标->SetImage(int(data->type));
  文本->Owner().SetActive(data->value >= 1);
  文本->SetText(Concat(data->value));
}

// --- what it does ---

void MneuViewUserHome::AssistantItem_Clicked(const MenuViewUserHomeListData& entry) {
  if (entry.type == OthersAssistantType::捐赠) WorshipInFriendsHomeForm::Show();
}

// Clearing othersRole ends the visit for whoever asks for it; the panel is removed before that and
// the former window comes back last.
void MneuViewUserHome::Callback_Btn_Close() {
  Close();
  MainData::othersRole = nullptr;
  FullWindowManager::Instence()->Back();
}

void MneuViewUserHome::Callback_Btn_头像() {
  UserCardUI::Show(Host()->serverId, Host()->uId);
}
void MneuViewUserHome::Callback_Btn_私聊() {
  GD_Role::私信(Host());
}
void MneuViewUserHome::Callback_Btn_好友列表() {
  UserListBox::Show();
}
void MneuViewUserHome::Callback_Btn_添加好友() {
  GD_Role::加为好友(Host());
}

// Goes through the friends other than the host and collects two lists. A friend counts as having a
// statue when their level is above that of the building's seed: with a seed level of 20, level 20
// does not count and 21 does. Without a seed nobody is worth a visit, so the full list is
// returned; it is empty when the host is the only friend.
List<Ref<GD_Role>> MneuViewUserHome::NextFriends() {
  Ref<SD_Building> statue = TD_Building::GetBuildingSeed(Building_兽神殿);
  auto all = List<Ref<GD_Role>>::NewEmpty(), worth = all.Copy();
  for (auto [id, user] : MainData::role->MyFriends_Ex()) {
    if (user->uId == Host()->uId) continue;
    all.Add(user);
    bool hasStatue = statue && user->level > statue->level;
    if (hasStatue && !DataManager_Worship::instance()->is好友神像今日已参拜(user->uId)) worth.Add(user);
  }
  return worth.Count() > 0 ? worth : all;
}

void MneuViewUserHome::Callback_Btn_切换好友() {
  auto friends = NextFriends();
  // The button can still be tapped when no other friend is left, and there would be nothing to
  // pick from.
  if (friends.Count() == 0) return;
  Ref<GD_Role> next = Random::Pick(friends);
  FarmWorldView::ShowOthersFarm(next->serverId, next->uId);  // the menu stays: that may be refused
}

}  // namespace game
