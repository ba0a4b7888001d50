// The panels of the two account centres: log in, register, or play as this device's guest. A record with a
// name and a password is tried before any form shows.
#pragma once

#include "core/state_machine.h"
#include "engine/tree/component.h"
#include "login/accounts/account.h"
#include "login/accounts/account_centre.h"

namespace engine {
class InputField;
}

namespace game {

// The flow that both centres share. A subclass names its centre and platform and may change the
// first state, the checks, the wording and the step after registration; the requests and the
// states stay here.
class AccountPanel : public Component {
  TYPE(AccountPanel, Component)
  enum class State { None, 自动登录, 岚石登录, 注册岚石帐号 };
  using LoginDone = AccountSaveData::LoginDone;

  FIELD(ui岚石登录, Ptr<Node>);
  FIELD(if用户名, Ptr<InputField>);
  FIELD(if密码, Ptr<InputField>);
  FIELD(ui注册岚石帐号, Ptr<Node>);
  FIELD(if注册用户名, Ptr<InputField>);
  FIELD(if注册密码, Ptr<InputField>);
  FIELD(if注册密码2, Ptr<InputField>);
  // Emptied by ForceClose when it runs, so it is called at most once.
  LoginDone loginDone;
  // Not always the record passed to Show: another name typed in, a registration or playing as
  // guest replaces it. Callers should use the one that loginDone brings.
  Ref<AccountSaveData> accountData;

  ACTION(On登录);
  ACTION(On跳转注册);
  ACTION(On注册岚石帐号);
  ACTION(OnClose);
  ACTION(On游客登录);
  void ForceClose(bool sucess);
  void Started() override;
  void Frame() override { sm.Update(); }
  // The waiting sign is a UI of its own and would stay on the screen if the panel went during a
  // request.
  void Destroyed() override { ShowWaiting(false); }

 protected:
  using Callback = std::function<void(bool)>;
  // Returns null after calling done with false, so the caller must not call it again.
  static AccountPanel* Open(const char* path, Ref<AccountSaveData> account, LoginDone done);
  virtual const AccountCentre& Centre() const { return AccountCentre::kKestrin; }
  virtual const char* PlatformName() const { return ""; }
  virtual State First() const;
  // The text to show the player, or an empty one to let the registration go ahead.
  virtual String FaultOf(const String& name, const String& password, const String& repeated) const {
    return {};
  }
  // Runs when accountData is already the new record, so the default can log straight in with it.
  virtual void AfterRegister() { Do登录(); }
  virtual String ComplaintOf(const AccountCentre::Answer& answer) const { return answer.Complaint(); }
  // Without a readable answer, the box's title doesn't come from the table of texts.
  virtual bool HasPlainTitle(const AccountCentre::Answer& answer, bool isLogin) const {
    return answer.reply.IsNone();
  }
  void Login(Callback callback);
  void Do登录();

 private:
  void Register();
  void Complain(const AccountCentre::Answer& answer, bool isLogin) const;
  void ShowForm(const Ptr<Node>& form, bool show);
  void ShowWaiting(bool show);

  SimpleStateMachine<State> sm;
  // States to go back to, the latest at the end. Only On跳转注册 adds one, and OnClose takes it off.
  std::vector<State> history;
  // The waiting sign, null while no request is running.
  Ptr<Node> wt;
};

class KestrinUI : public AccountPanel {  // the maker's
  TYPE(KestrinUI, AccountPanel)
  static constexpr const char* UI_PATH = "UI/LoginUI/KestrinUI";
  // The UI at UI_PATH must carry a KestrinUI, as the panel found there is cast to one.
  static void Show(Ref<AccountSaveData> account, LoginDone done);

 protected:
  const char* PlatformName() const override { return "Kestrin"; }
  State First() const override;
  String FaultOf(const String& name, const String& password, const String& repeated) const override;
  void AfterRegister() override;
  String ComplaintOf(const AccountCentre::Answer& answer) const override;
  bool HasPlainTitle(const AccountCentre::Answer& answer, bool isLogin) const override;

 private:
  void Do登录绑定帐号();
  static void 删除原来的游客帐号记录();
  // Either one makes First choose the registration form; 绑定 also decides whether the guest is
  // linked afterwards.
  bool 绑定 = false, 注册 = false;
};

class TollvaneUI : public AccountPanel {  // the partner's
  TYPE(TollvaneUI, AccountPanel)
  static constexpr const char* UI_PATH = "UI/LoginUI/TollvaneUI";
  static void Show(Ref<AccountSaveData> account, LoginDone done);

 protected:
  // Login and Register go through this, so overriding it is enough to send both to the other
  // centre.
  const AccountCentre& Centre() const override { return AccountCentre::kTollvane; }
  // Must match the name that AccountSaveData::Login compares with, or a newly registered account
  // would not find this panel again.
  const char* PlatformName() const override { return "JQ"; }
  String FaultOf(const String& name, const String& password, const String& repeated) const override;
};

}  // namespace game
