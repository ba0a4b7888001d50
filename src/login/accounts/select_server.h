// Picks a server, or one of the account's roles with the server that it lives on.
#pragma once

#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "ui/lists/grid_page_view.h"
#include "ui/lists/list_view.h"
#include "ui/lists/list_view_item.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class SelectServerRoleListItemUI : public ListRow<GD_Role> {
  TYPE(SelectServerRoleListItemUI, ListViewItem)
  FIELD(t角色服务器, Ptr<Text>);
  // Set by Refresh, so it belongs to the role last shown in this row; On选择角色 hands it on as the
  // chosen server.
  Ref<SD_Server> server;
  const Ref<GD_Role>& Role() const { return data; }
  void Refresh() override;
};

class SelectServerServerListItemUI : public ListRow<SD_Server> {
  TYPE(SelectServerServerListItemUI, ListViewItem)
  FIELD(t服务器名, Ptr<Text>);
  FIELD(ig服务器状态, Ptr<ImageGroupUI>);
  FIELD(t状态, Ptr<Text>);
  const Ref<SD_Server>& Server() const { return data; }
  void Refresh() override;
};

class SelectServerUI : public Component {
  TYPE(SelectServerUI, Component)
  FIELD(leftList, Ptr<ListView>);
  FIELD(rightList, Ptr<GridPageView>);
  // Filled by the opener. On选择服务器 searches this list too, so a role left out of it is never paired
  // with its server.
  List<Ref<GD_Role>> roles;
  List<Ref<SD_Server>> servers;
  // Called without a check, so it must be set before a row can be pressed. The role is null when
  // none is listed for the server.
  std::function<void(Ref<SD_Server>, Ref<GD_Role>)> selected;

  ACTION(OnClose);
  ACTION(On选择服务器, SelectServerServerListItemUI* row);
  ACTION(On选择角色, SelectServerRoleListItemUI* row);
  void Started() override;
};

}  // namespace game
