// Chooses among the accounts of this device, logs in with another platform, or gives the guest a real
// account.
#pragma once

#include "login/accounts/account_rows.h"

namespace game {

class AccountManagerUI : public Component {
  TYPE(AccountManagerUI, Component)
  FIELD(ui帐号列表, Ptr<Node>);
  FIELD(t当前帐号名, Ptr<Text>);
  FIELD(lv帐号列表, Ptr<ListView>);
  FIELD(ai当前帐号, Ptr<AccountListItemUI>);
  FIELD(go帐号列表, Ptr<Node>);
  FIELD(cs登录或绑定, Ptr<ContentSwitcherUI>);
  FIELD(platformList, Ptr<PlatformListUI>);
  FIELD(ui绑定列表, Ptr<Node>);
  FIELD(platformList2, Ptr<PlatformListUI>);
  AccountSaveData::LoginDone loginDone;
  std::function<void()> delGuest;
  AccountList accountDatas;  // the login panel's own
  Ref<AccountSaveData> curAccountData;

  void Refresh当前帐号();
  ACTION(OnClose);
  ACTION(On帐号列表下拉);
  ACTION(On帐号选择, AccountListItemUI* row);
  ACTION(On登录);
  ACTION(On其他帐号登录, PlatformListItemUI* row);
  ACTION(On绑定);
  ACTION(On绑定Close);
  ACTION(On帐号绑定, PlatformListItemUI* row);
  void Started() override;

 private:
  void Login(Ref<AccountSaveData> account);
};

void ToggleView(Node* view);  // fades it in or out

}  // namespace game
