// What shows above the island of another player: who it is, what can be done, the way to the next friend and
// home.
#pragma once

#include "data/player/role.h"
#include "engine/draw/text.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

enum class OthersAssistantType { 捐赠 };  // visiting the statue

class MenuViewUserHomeListData : public Object {
  TYPE(MenuViewUserHomeListData, Object)
  OthersAssistantType type = OthersAssistantType::捐赠;
  int value = -1;
};

class MneuViewUserHome : public Component {
  TYPE(MneuViewUserHome, Component)
  FIELD(assistantListView, Ptr<ListView>);
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(textName, Ptr<Text>);
  FIELD(textLevel, Ptr<Text>);
  FIELD(trs添加好友, Ptr<Node>);
  FIELD(trs私聊, Ptr<Node>);
  FIELD(好友切换, Ptr<Node>);
  FIELD(按钮, Ptr<Node>);
  static inline Ptr<Node> objUI;
  static void Show();
  static void Close();
  void AssistantItem_Clicked(const MenuViewUserHomeListData& entry);
  static List<Ref<GD_Role>> NextFriends();  // those whose statue can still be visited, otherwise all
  ACTION(Callback_Btn_Close);
  ACTION(Callback_Btn_头像);
  ACTION(Callback_Btn_私聊);
  ACTION(Callback_Btn_好友列表);
  ACTION(Callback_Btn_添加好友);
  ACTION(Callback_Btn_切换好友);
  void Enabled() override { init = false; }
  void FixedStep() override;

 private:
  void Init();
  void FollowFriendship();
  void RefreshAssistantListView();
  bool init = false, show小助手按钮_捐赠 = false;
};

class OthersAssistantListItem : public ListRow<MenuViewUserHomeListData> {
  TYPE(OthersAssistantListItem, ListViewItem)
  FIELD(menuView, Ptr<MneuViewUserHome>);
  FIELD(图标, Ptr<ImageGroupUI>);
  FIELD(文本, Ptr<Text>);
  void Refresh() override;
  ACTION(Clicked) { menuView->AssistantItem_Clicked(*data); }
};

}  // namespace game
