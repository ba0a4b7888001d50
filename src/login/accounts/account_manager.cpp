/*
 * Runs the panel on which the player picks a remembered account, logs in with another platform or
 * binds the guest. All three ways end in the private Login, which hides the list and opens the
 * platform's own panel; failure brings the list back, success reports through loginDone and
 * closes. The opener must set accountDatas and curAccountData before Started, which reads both.
 */
#include "login/accounts/account_manager.h"

#include "ui/lists/list_view.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(AccountManagerUI, "AccountManagerUI")

using View = UIManager::PopHideViewType;

void ToggleView(Node* view) {
  view->IsActiveSelf() ? UIManager::HideView(view, View::Alpha变换)
                       : UIManager::PopView(view, View::Alpha变换);
}

static Ref<PlatformData> Platform(const char* name, const char* shown) {
  auto platform = New<PlatformData>();
  platform->name = name;
  platform->showName = shown;
  return platform;
}

static Ref<AccountSaveData> NewAccount(const PlatformListItemUI& row) {
  auto account = New<AccountSaveData>();
  // Only the platform is filled in. With no name and password the platform's panel starts on a
  // form instead of logging in by itself.
  account->platform = row.Platform()->name;
  return account;
}

void AccountManagerUI::Started() {
  Ref<PlatformData> makers = Platform("Kestrin", "岚石");
  platformList->platformDatas = {Platform("JQ", "托文"), makers};
  platformList2->platformDatas = {makers};  // the partner's can't take over a guest
  lv帐号列表->SetDataSource(accountDatas);
  Refresh当前帐号();
  UIManager::PopView(ui帐号列表.Get(), View::上下浮动);
}

void AccountManagerUI::Refresh当前帐号() {
  ai当前帐号->SetData(curAccountData.Get());
  t当前帐号名->SetText(curAccountData->showName);
  // A guest gets index 1, any other account index 0.
  cs登录或绑定->SetIdx(curAccountData->IsGuest() ? 1 : 0);
}

void AccountManagerUI::OnClose() {
  UIManager::RemoveUI(&Owner(), View::Alpha变换);
}

void AccountManagerUI::On帐号列表下拉() {
  ToggleView(go帐号列表.Get());
}

void AccountManagerUI::On帐号选择(AccountListItemUI* row) {
  curAccountData = row->Account();
  // The list is open while a row is being picked, so toggling it folds it away.
  On帐号列表下拉();
  Refresh当前帐号();
}

void AccountManagerUI::On登录() {
  Login(curAccountData);
}

void AccountManagerUI::On其他帐号登录(PlatformListItemUI* row) {
  Login(NewAccount(*row));
}

void AccountManagerUI::On绑定() {
  UIManager::PopView(ui绑定列表.Get(), View::Alpha变换);
}

void AccountManagerUI::On绑定Close() {
  UIManager::HideView(ui绑定列表.Get(), View::Alpha变换);
}

void AccountManagerUI::On帐号绑定(PlatformListItemUI* row) {
  Ref<AccountSaveData> account = NewAccount(*row);
  // Makes KestrinUI start on its registration form and link the guest after the login.
  account->bind = true;
  Login(account);
}

void AccountManagerUI::Login(Ref<AccountSaveData> account) {
  UIManager::HideView(ui帐号列表.Get(), View::Alpha变换);
  Ptr<AccountManagerUI> self = this;
  // bind is copied now because data may be another record: the panel makes a new one on
  // registration, and that one doesn't carry the flag.
  account->Login([self, bind = account->bind](Ref<AccountSaveData> data, bool sucess) {
    if (!self) return;
    if (!sucess) {
      // Login may call back at once, while the list is still fading out; that tween would work
      // against the one that brings it back.
      Tween::StopAllOf(self->ui帐号列表.Get());
      return UIManager::PopView(self->ui帐号列表.Get(), View::上下浮动);
    }
    if (bind) self->delGuest();
    self->loginDone(data, true);
    self->OnClose();
  });
}

}  // namespace game
