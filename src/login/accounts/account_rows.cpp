/*
 * Copies each row's record into its widgets whenever the row refreshes: the platform's internal
 * name picks the icon, while showName is the text that the player reads.
 */
#include "login/accounts/account_rows.h"

#include "ui/lists/list_view.h"

namespace game {

REGISTER(AccountListItemUI, "AccountListItemUI")
REGISTER(PlatformData, "PlatformData")
REGISTER(PlatformListItemUI, "PlatformListItemUI")
REGISTER(PlatformListUI, "PlatformListUI")

void AccountListItemUI::Refresh() {
  icon->SetName(data->platform);
  aName->SetText(data->showName);
}

void PlatformListItemUI::Refresh() {
  icon->SetName(data->name);
  pName->SetText(data->showName);
}

void PlatformListUI::Started() {
  lv平台列表->SetDataSource(platformDatas);
}

}  // namespace game
