// Where friends are found: nearby, by name, among the server's proposals.
#pragma once

#include <functional>

#include "data/player/role.h"
#include "engine/draw/text.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/toggle.h"
#include "net/request.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

class SearchUser : public Component {
  TYPE(SearchUser, Component)
  FIELD(输入, Ptr<InputField>);
  FIELD(搜索列表, Ptr<ListView>);
  List<Ref<GD_Role>> users = List<Ref<GD_Role>>::NewEmpty();  // the players found who aren't friends yet
  ACTION(Button_搜索_Clicked);
  ACTION(刷新推荐好友);
  void 私信(const Ref<GD_Role>& user);
  void 加为好友(const Ref<GD_Role>& user);
  void 玩家菜单(Node* beside, const Ref<GD_Role>& user);
  void Refresh加为好友(int code, int uId);  // what the server says of an invitation
  void Started() override { 刷新推荐好友(); }
  void ShowUsers();

 private:
  void Take(GameCmdContext& ctx);
  void 删除搜索项(int uId);
  List<Ref<GD_Role>> found;  // none before the first answer
};

// A row of the search, and of the nearby list.
class SearchUserListItem : public ListRow<GD_Role> {
  TYPE(SearchUserListItem, ListViewItem)
  FIELD(searchUser, Ptr<SearchUser>);
  FIELD(头像, Ptr<RoleHeadUI>);
  FIELD(昵称, Ptr<Text>);
  FIELD(性别, Ptr<ImageGroupUI>);
  FIELD(level, Ptr<Text>);
  void Refresh() override;
  ACTION(Button_私信_Clicked) { searchUser->私信(data); }
  ACTION(Button_加为好友_Clicked) { searchUser->加为好友(data); }
  ACTION(头像_Clicked) { searchUser->玩家菜单(&头像->Owner(), data); }
};

class AddFriendBox : public Component {
  TYPE(AddFriendBox, Component)
  enum Page { 周围, 搜索, 短信 };
  FIELD(标签_周围, Ptr<Toggle>);
  FIELD(标签_搜索, Ptr<Toggle>);
  FIELD(标签_短信, Ptr<Toggle>);
  FIELD(周围列表, Ptr<ListView>);
  FIELD(搜索页, Ptr<SearchUser>);
  static AddFriendBox* Show(int page, std::function<void()> closed);
  static void Show搜索添加任务();
  void SetData(int page, std::function<void()> closed);
  ACTION(Refresh_周围, bool isOn);
  ACTION(Refresh_搜索, bool isOn);
  ACTION(Refresh_短信邀请, bool isOn) {}
  ACTION(Close);
  void Started() override;
  void Frame() override;

 private:
  void ShowNearby();
  std::vector<int> friends;  // whom the two lists leave out
  std::function<void()> closed;
};

}  // namespace game
