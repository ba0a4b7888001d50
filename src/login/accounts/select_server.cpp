/*
 * Shows the roles and servers that the opener put into the panel's lists, and reports the choice
 * through `selected` before closing. Picking a role passes on the server that its row looked up;
 * picking a server passes on a role that lives there, or null.
 */
#include "login/accounts/select_server.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(SelectServerRoleListItemUI, "SelectServerRoleListItemUI")
REGISTER(SelectServerServerListItemUI, "SelectServerServerListItemUI")
REGISTER(SelectServerUI, "SelectServerUI")

void SelectServerRoleListItemUI::Refresh() {
  // Kept for On选择角色, and null-checked below because a role's server may be missing from the
  // configuration.
  server = MainData::sd_allseeds2->servers.Get(data->serverId);
  t角色服务器->SetText(Concat(server ? server->name : String(""), "\n", ShownName(data->uName)));
}

void SelectServerServerListItemUI::Refresh() {
  t服务器名->SetText(data->name);
  ig服务器状态->SetImage(int(data->status));
  t状态->SetText(Lng::GetText(Concat("Login.状态", int(data->status))));
}

void SelectServerUI::Started() {
  leftList->SetDataSource(roles);
  rightList->SetDataSource(servers);
}

void SelectServerUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

void SelectServerUI::On选择服务器(SelectServerServerListItemUI* row) {
  Ref<GD_Role> role;
  for (const Ref<GD_Role>& candidate : roles) {
    // The first match wins, so the opener's order decides: LoginUI2 puts the newest login first.
    if (!role && candidate->serverId == row->Server()->serverId) role = candidate;
  }
  selected(row->Server(), role);
  OnClose();
}

void SelectServerUI::On选择角色(SelectServerRoleListItemUI* row) {
  selected(row->server, row->Role());
  OnClose();
}

}  // namespace game
