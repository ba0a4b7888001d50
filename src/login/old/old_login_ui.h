// The older login: one account of the partner's, and every server as a button. "LoginUI" in templates.
//
// The account is that of whoever works on the game: its name is the preference "DebugAccount", its password
// lies in the credential store for the platform "JQ".
#pragma once

#include <vector>

#include "core/state_machine.h"
#include "engine/tree/component.h"
#include "login/accounts/account_centre.h"
#include "login/enter_game.h"

namespace game {

class GD_Role;

class LoginUI : public Component {
  TYPE(LoginUI, Component)
  static constexpr const char* UIPATH = "UI/LoginUI/OldLoginUI";
  enum class State { None, 登录第三方, 登录GUC, 选择服务器, 进入游戏, 切换场景 };

  FIELD(login3rd, Ptr<Node>);
  FIELD(selectServer, Ptr<Node>);
  String username, password;

  ACTION(OnLoginBtnClick);
  void Started() override;
  void Frame() override { sm.Update(); }
  State Now() const { return sm.curState; }

 protected:
  virtual void 切换场景_Enter();

 private:
  void TollvaneLogin();
  void OnAnswer(const AccountCentre::Answer& answer);
  void GetRoles();
  void ListServers();
  void Enter();

  SimpleStateMachine<State> sm;
  Ptr<Node> wui;
  List<Ref<GD_Role>> myRoles;
  Ref<SD_Server> server;
};

// Lets one screen run in a scene of its own, with a player who is logged in: once that is so, what
// OutputMarker marks in the scene is shown.
class DebugLogin : public LoginUI {
  TYPE(DebugLogin, LoginUI)
  FIELD(skipLogin, bool);
  void Started() override;

 protected:
  void 切换场景_Enter() override;

 private:
  Ptr<Node> gameUI;
};

class OutputMarker : public Component {
  TYPE(OutputMarker, Component)
};

}  // namespace game
