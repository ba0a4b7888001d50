// The login: signs the player in, chooses the server, fetches what the game needs, and goes to the village.
//
// An account comes from the channel or from one of the account panels; from then on both roads are one.
#pragma once

#include "core/state_machine.h"
#include "engine/template/template.h"
#include "login/accounts/account_manager.h"
#include "login/accounts/select_server.h"
#include "login/enter_game.h"

namespace engine {
class Toggle;
}

namespace game {

class U8LoginResult;

class LoginUI2 : public Component {
  TYPE(LoginUI2, Component)
  enum class State { None, 登录第三方, 登录GUC, 选择服务器, 进入游戏, 切换场景 };

  FIELD(ui登录第三方, Ptr<Node>);
  FIELD(go最后帐号, Ptr<Node>);
  FIELD(accountItem, Ptr<AccountListItemUI>);
  FIELD(accountManagerUI, Ref<Template>);
  FIELD(ui选择服务器, Ptr<Node>);
  FIELD(selectServerUI, Ref<Template>);
  FIELD(t当前角色, Ptr<Text>);
  FIELD(block, Ptr<Node>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);
  FIELD(startButton, Ptr<Node>);
  FIELD(lv帐号列表, Ptr<ListView>);
  FIELD(go帐号列表, Ptr<Node>);
  FIELD(go登录注册帐号, Ptr<Node>);
  FIELD(版本号, Ptr<Text>);
  FIELD(btn_绑定帐号, Ptr<Node>);
  FIELD(高清, Ptr<Toggle>);

  static inline bool firstTime = true;  // the first visit starts by itself
  AccountList accountDatas = AccountList::NewEmpty();
  List<Ref<GD_Role>> myRoles = List<Ref<GD_Role>>::NewEmpty();  // newest login first
  Ref<SD_Server> selectedServer;
  Ref<GD_Role> selectedRole;

  ACTION(On开始游戏);
  ACTION(On绑定帐号);
  ACTION(On登录帐号);
  ACTION(On注册帐号);
  ACTION(On帐号管理);
  ACTION(On登录最后帐号);
  ACTION(On换别的帐号);
  ACTION(On服务器列表);
  ACTION(On进入游戏);
  ACTION(On帐号列表下拉);
  ACTION(On帐号选择, AccountListItemUI* row);
  ACTION(删除帐号信息, AccountListItemUI* row);
  ACTION(On高清, bool isOn);
  void On第三方登录完成(Ref<AccountSaveData> account, bool sucess);

  void Started() override;
  void Frame() override { sm.Update(); }
  State Now() const { return sm.curState; }
  const Ref<AccountSaveData>& curAccount() const { return curAccount_; }

 protected:
  virtual void 切换场景_Enter();

 private:
  void LoadAccounts();
  void SaveAccounts() { WriteAccounts(accountDatas); }
  void SetCurAccount(Ref<AccountSaveData> account);
  void ShowAsLast(Ref<AccountSaveData> account);  // chosen, but not logged in yet
  void SignIn(bool bind, bool opensRegister);
  void Refresh当前角色();
  void Restart();  // from the start-up

  void None_Enter();
  void 登录第三方_Enter();
  void OnSdkLogin(const Ref<U8LoginResult>& user);
  void 登录GUC_Enter();
  void OnRoles(GameCmdContext& ctx);
  void 选择服务器_Enter();
  bool ChooseServer();
  void 进入游戏_Enter();
  void NoServer();
  // Defined in chat/.
  static void EnterChat();
  static void LeaveChat();

  SimpleStateMachine<State> sm;
  Ref<AccountSaveData> curAccount_;
  Ptr<Node> wui;
  bool inited = false;
  bool asksForServer = false;  // a player who chose the account by hand chooses the server, too
};

}  // namespace game
