// Rows of the lists of accounts and of platforms.
#pragma once

#include "login/accounts/account.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class AccountListItemUI : public ListRow<AccountSaveData> {
  TYPE(AccountListItemUI, ListViewItem)
  FIELD(icon, Ptr<ContentSwitcherUI>);  // one for each platform, by its name
  FIELD(aName, Ptr<Text>);
  void Refresh() override;
  const Ref<AccountSaveData>& Account() const { return data; }
};

class PlatformData : public Object {
  TYPE(PlatformData, Object)
  FIELD(name, String);
  FIELD(showName, String);
};

class PlatformListItemUI : public ListRow<PlatformData> {
  TYPE(PlatformListItemUI, ListViewItem)
  FIELD(icon, Ptr<ContentSwitcherUI>);
  FIELD(pName, Ptr<Text>);
  void Refresh() override;
  const Ref<PlatformData>& Platform() const { return data; }
};

class PlatformListUI : public Component {
  TYPE(PlatformListUI, Component)
  FIELD(lv平台列表, Ptr<ListView>);
  List<Ref<PlatformData>> platformDatas;  // filled by whoever has the list
  void Started() override;
};

}  // namespace game
