/*
 * Drives the login and registration panels through three states: automatic login, login form and
 * registration form. Open hands a new panel its record and callback, Started enters the state that
 * First chooses, and Login and Register ask the Centre and fill accountData. ForceClose reports
 * the result and removes the panel. Started must not run before the subclass's Show has finished,
 * since First reads what Show sets.
 */
#include "login/accounts/account_panel.h"

#include "core/lng.h"
#include "core/sensitive_words.h"
#include "engine/tree/node.h"
#include "engine/tween/tween.h"
#include "engine/widgets/input_field.h"
#include "net/ask.h"
#include "net/requests/user_centre.h"
#include "platform/device.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(AccountPanel, "AccountPanel")
REGISTER(KestrinUI, "KestrinUI")
REGISTER(TollvaneUI, "TollvaneUI")

using View = UIManager::PopHideViewType;

static void ShowError(const String& text) {
  MessageBox::Show(Lng::GetText("UI.错误"), text, MessageBox::Callback());
}

AccountPanel* AccountPanel::Open(const char* path, Ref<AccountSaveData> account, LoginDone done) {
  Node* node = UIManager::AddUI(path);
  auto* panel = node ? node->Get<AccountPanel>() : nullptr;
  if (!panel) {
    // The caller hears of the failure even when no panel could be made, so Show has nothing more
    // to report.
    done(account, false);
    return nullptr;
  }
  panel->accountData = std::move(account);
  panel->loginDone = std::move(done);
  return panel;
}

// Both a name and a password are needed for the automatic try; a record with the name alone goes
// to the form.
AccountPanel::State AccountPanel::First() const {
  bool known = !accountData->username.IsEmpty() && !accountData->password.IsEmpty();
  return known ? State::自动登录 : State::岚石登录;
}

void AccountPanel::Started() {
  Ptr<AccountPanel> self = this;
  sm.Register(State::自动登录, [self] {
    // This state has no form of its own. A failed try falls back to the login form, after Login
    // has shown the complaint.
    self->Login(
        [self](bool sucess) { sucess ? self->ForceClose(true) : self->sm.ChangeState(State::岚石登录); });
  });
  sm.Register(
      State::岚石登录,
      [this] {
        // Only the name is taken over from the record; the player types the password again.
        if (!accountData->username.IsEmpty()) if用户名->SetText(accountData->username);
        if密码->SetText("");
        ShowForm(ui岚石登录, true);
      },
      [this] { ShowForm(ui岚石登录, false); });
  sm.Register(
      State::注册岚石帐号, [this] { ShowForm(ui注册岚石帐号, true); },
      [this] { ShowForm(ui注册岚石帐号, false); });
  // Comes last, as the state entered here must already be registered.
  sm.ChangeState(First());
}

void AccountPanel::ShowForm(const Ptr<Node>& form, bool show) {
  if (!show) return UIManager::HideView(form.Get(), View::Alpha变换);
  form->MoveToFront();
  UIManager::PopView(form.Get(), View::上下浮动);
}

void AccountPanel::ShowWaiting(bool show) {
  // Takes down the old sign first, so there is at most one, and a call with false is harmless when
  // none is up.
  if (wt) UIManager::RemoveUI(wt.Get());
  wt = show ? UIManager::AddWaittingUI() : nullptr;
}

void AccountPanel::ForceClose(bool sucess) {
  // Emptied before the call, so a second ForceClose, even one made from inside done, reports
  // nothing.
  LoginDone done = std::exchange(loginDone, {});
  if (done) done(accountData, sucess);
  UIManager::RemoveUI(&Owner(), View::Alpha变换);
}

void AccountPanel::OnClose() {
  // With nowhere to go back to, closing counts as a failed login. From the login form, On跳转注册
  // stores 岚石登录, so closing the registration returns there; a panel that began on registration
  // ends instead.
  if (history.empty()) return ForceClose(false);
  State back = history.back();
  history.pop_back();
  sm.ChangeState(back);
}

void AccountPanel::On跳转注册() {
  history.push_back(sm.curState);
  sm.ChangeState(State::注册岚石帐号);
}

void AccountPanel::On游客登录() {
  Ptr<AccountPanel> self = this;
  // A record of platform "Guest" opens no panel and calls back inside this call, so self is still
  // there.
  AccountSaveData::guest->Login([self](Ref<AccountSaveData> guest, bool sucess) {
    self->accountData = guest;
    self->ForceClose(sucess);
  });
}

void AccountPanel::On登录() {
  String name = if用户名->GetText(), password = if密码->GetText();
  if (name.IsEmpty() || password.IsEmpty()) return;
  if (name != accountData->username) {  // another account: the old one's id and token are not its own
    auto fresh = New<AccountSaveData>();
    fresh->platform = accountData->platform;
    accountData = fresh;
  }
  accountData->username = accountData->showName = name;
  accountData->password = password;
  Do登录();
}

// On failure the current form stays open for another try.
void AccountPanel::Do登录() {
  Ptr<AccountPanel> self = this;
  Login([self](bool sucess) {
    if (sucess) self->ForceClose(true);
  });
}

void AccountPanel::Complain(const AccountCentre::Answer& answer, bool isLogin) const {
  String title = HasPlainTitle(answer, isLogin) ? String("错误") : Lng::GetText("UI.错误");
  MessageBox::Show(title, ComplaintOf(answer), MessageBox::Callback());
}

// Asks the centre with the record's name and password. The id and token are written only on
// success, so a refused login leaves the record's old ones in place.
void AccountPanel::Login(Callback callback) {
  constexpr int kLoggedIn = 3;
  ShowWaiting(true);
  Ptr<AccountPanel> self = this;
  // Holds the record that the request was made for, so the answer goes into that one even if
  // accountData is replaced meanwhile.
  Ref<AccountSaveData> account = accountData;
  Centre().Login(account->username, account->password, platform::Device::Instance().model,
                 [self, account, callback](const AccountCentre::Answer& answer) {
                   // When the panel has gone before the answer, nothing is written and callback
                   // doesn't run.
                   if (!self) return;
                   self->ShowWaiting(false);
                   bool sucess = answer.Says(kLoggedIn);
                   if (sucess) {
                     account->id = answer.reply["uid"].AsString();
                     account->auth = answer.reply["auth"].AsString();
                   } else {
                     self->Complain(answer, true);
                   }
                   callback(sucess);
                 });
}

void AccountPanel::On注册岚石帐号() {
  String name = if注册用户名->GetText(), password = if注册密码->GetText();
  String fault = FaultOf(name, password, if注册密码2->GetText());
  // An empty text from FaultOf means that nothing is wrong.
  if (fault.IsEmpty()) return Register();
  ShowError(fault);
}

void AccountPanel::Register() {
  constexpr int kRegistered = 1;
  ShowWaiting(true);
  Ptr<AccountPanel> self = this;
  // Copied into the callback, so the new record gets what was sent, even if the player edits the
  // fields while waiting.
  String name = if注册用户名->GetText(), password = if注册密码->GetText();
  Centre().Register(name, password, [self, name, password](const AccountCentre::Answer& answer) {
    if (!self) return;
    self->ShowWaiting(false);
    if (!answer.Says(kRegistered)) return self->Complain(answer, false);
    // The new record has no id or token yet; the login that AfterRegister starts brings them.
    auto made = New<AccountSaveData>();
    made->platform = self->PlatformName();
    made->username = made->showName = name;
    made->password = password;
    self->accountData = made;
    self->AfterRegister();
  });
}

// --- the maker's ---

void KestrinUI::Show(Ref<AccountSaveData> account, LoginDone done) {
  // Read before the record is moved into Open. The panel keeps its own copies, because accountData
  // may be replaced later.
  bool bind = account->bind, opensRegister = account->opensRegister;
  auto* panel = static_cast<KestrinUI*>(Open(UI_PATH, std::move(account), std::move(done)));
  if (!panel) return;
  panel->绑定 = bind;
  panel->注册 = opensRegister;
}

AccountPanel::State KestrinUI::First() const {
  return 绑定 || 注册 ? State::注册岚石帐号 : AccountPanel::First();
}

// The first fault found is the one shown: an empty field, then a forbidden word in the name, then
// two passwords that differ.
String KestrinUI::FaultOf(const String& name, const String& password, const String& repeated) const {
  if (name.IsEmpty() || password.IsEmpty() || repeated.IsEmpty())
    return Lng::GetText("UI.用户名和密码不能为空");
  if (DataManager_Sensitiveword::instance()->敏感词命中(name).Count() > 0)
    return Lng::GetText("UI.不能输入敏感词汇");
  return password == repeated ? String() : Lng::GetText("Login.两次密码输入不一致");
}

String KestrinUI::ComplaintOf(const AccountCentre::Answer& answer) const {
  // A transport error is shown as the general network text rather than in its own words.
  return answer.transportError.IsNone() ? answer.Complaint() : Lng::GetText("UI.网络错误");
}

bool KestrinUI::HasPlainTitle(const AccountCentre::Answer& answer, bool isLogin) const {
  // Narrower than the base: only for a login that got something back which could not be read. A
  // failed registration or a lost connection takes the title from the table.
  return isLogin && answer.transportError.IsNone() && answer.reply.IsNone();
}

void KestrinUI::AfterRegister() {
  绑定 ? Do登录绑定帐号() : Do登录();
}

// The guest's island becomes the new account's.
void KestrinUI::Do登录绑定帐号() {
  Ptr<KestrinUI> self = this;
  // The login comes first because the link request needs the new account's id and token. If it
  // fails, the guest's records stay untouched.
  Login([self](bool sucess) {
    if (!sucess) return;
    const AccountSaveData &old = *AccountSaveData::guest, &now = *self->accountData;
    Ask(New<UL_user_base_linkbpaccount>(old.platform, old.auth, old.id, now.platform, now.auth, now.id, 0,
                                        "Android"),
        [self] {
          // Only this step needs the panel; the guest's records are removed and the notice shown
          // even if it has closed meanwhile.
          if (self) self->ForceClose(true);
          删除原来的游客帐号记录();
          InfoBox::Notice(Lng::GetText("UI.绑定成功"));
        },
        {.to = Server::Accounts});
  });
}

void KestrinUI::删除原来的游客帐号记录() {
  // Reads the list afresh, because ForceClose has run its callback by now and the saved list may
  // have changed.
  AccountList accounts = ReadAccounts();
  RemoveGuests(accounts);
  WriteAccounts(accounts);
}

// --- the partner's ---

void TollvaneUI::Show(Ref<AccountSaveData> account, LoginDone done) {
  Open(UI_PATH, std::move(account), std::move(done));
}

String TollvaneUI::FaultOf(const String& name, const String& password, const String& repeated) const {
  if (name.IsEmpty() || password.IsEmpty() || repeated.IsEmpty()) {
    return Lng::GetText("Login.用户名和密码不能为空");
  }
  // The name isn't compared with the forbidden words here, unlike in KestrinUI.
  return password == repeated ? String() : Lng::GetText("Login.两次密码输入不一致");
}

}  // namespace game
