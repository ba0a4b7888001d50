// The panel at the right that lists friends, players nearby, and players that somebody wants to show.
#pragma once

#include "data/player/role.h"
#include "engine/draw/text.h"
#include "engine/widgets/toggle.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

class UserListItem;

std::vector<int> FriendIds();  // for lists that stay open while friendships begin and end

class UserListBox : public Component {
  TYPE(UserListBox, Component)
  FIELD(好友列表, Ptr<ListView>);
  FIELD(周围列表, Ptr<ListView>);
  FIELD(临时列表, Ptr<ListView>);
  FIELD(好友数量, Ptr<Text>);
  FIELD(标签_好友, Ptr<Toggle>);
  FIELD(标签_周围, Ptr<Toggle>);
  FIELD(标签_临时, Ptr<Toggle>);
  FIELD(Content, Ptr<Node>);
  static inline Ptr<UserListBox> instance;  // the one shown last
  using Users = List<Ref<GD_Role>>;

  static void Show(const Users& temporary = nullptr);
  static void Show周围();
  void SetData(const Users& temporary);
  static Users GetDataSource_好友();  // the partner, those seen in the last day, the others; each by level
  static Users GetDataSource_周围();
  void Refresh();
  void Enabled() override { instance = this; }
  void Started() override { friends = FriendIds(); }
  void Frame() override;
  void ItemClicked(UserListItem* row);
  ACTION(Refresh_好友, bool isOn);
  ACTION(Refresh_周围, bool isOn);
  ACTION(Refresh_临时, bool isOn);
  ACTION(Btn_搜索);
  ACTION(Close);

 private:
  static UserListBox* Open(float seconds);
  void ShowOnly(const Ptr<ListView>& list, bool isOn);
  void WriteCount();
  std::vector<int> friends;  // when it was filled
};

class UserListItem : public ListRow<GD_Role> {
  TYPE(UserListItem, ListViewItem)
  FIELD(userListBox, Ptr<UserListBox>);
  FIELD(roleInfoUI, Ptr<RoleInfoUI>);
  FIELD(禁言图标, Ptr<Node>);
  const Ref<GD_Role>& User() const { return data; }
  void Refresh() override;
  ACTION(Clicked) { userListBox->ItemClicked(this); }
};

}  // namespace game
