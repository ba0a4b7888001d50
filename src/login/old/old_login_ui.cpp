/*
 * Carries a player from account login to a scene through a state machine: sign in, fetch the
 * roles, list the servers, enter the chosen one, switch scenes. Entering a state starts its work,
 * and the answer moves the machine on; a failure leads back to None, which clears MainData and
 * shows the login again. DebugLogin runs the same chain but replaces the last step, showing the
 * marked parts of its own scene instead of loading another.
 */
#include "login/old/old_login_ui.h"

#include "core/game_util.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/root/static_root.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "net/request.h"
#include "platform/credentials.h"
#include "platform/preferences.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(LoginUI, "LoginUI")
REGISTER(DebugLogin, "DebugLogin")
REGISTER(OutputMarker, "OutputMarker")

void LoginUI::Started() {
  username = platform::Preferences::Instance().GetText("DebugAccount", "");
  password = platform::LoadCredential("JQ", username);
  // Shared by the exit of 登录第三方 and the entry of None; the test covers a visit to None for which
  // no waiting panel was ever added.
  auto stopWaiting = [this] {
    if (wui) UIManager::RemoveUI(wui.Get());
  };
  sm.Register(
      State::None,
      [this, stopWaiting] {
        login3rd->SetActive(true);
        stopWaiting();
        MainData::Clear();
      },
      [this] { login3rd->SetActive(false); });
  sm.Register(
      State::登录第三方,
      [this] {
        wui = UIManager::AddWaittingUI();
        TollvaneLogin();
      },
      stopWaiting);
  sm.Register(State::登录GUC, [this] { GetRoles(); });
  sm.Register(
      State::选择服务器, [this] { ListServers(); },
      [this] {
        selectServer->SetActive(false);
        myRoles = nullptr;
      });
  sm.Register(State::进入游戏, [this] { Enter(); });
  // The call is virtual, so in a DebugLogin this state runs the override and loads no scene.
  sm.Register(State::切换场景, [this] { 切换场景_Enter(); });
  sm.ChangeState(State::None);
}

void LoginUI::OnLoginBtnClick() {
  sm.ChangeState(State::登录第三方);
}

void LoginUI::TollvaneLogin() {
  AccountCentre::kTollvane.Login(username, password, "IPHONE",
                                 Handler<const AccountCentre::Answer&>(this, &LoginUI::OnAnswer));
}

void LoginUI::OnAnswer(const AccountCentre::Answer& answer) {
  constexpr int kLoggedIn = 3;
  if (answer.Says(kLoggedIn)) {
    auto account = New<AccountSaveData>();
    account->platform = "JQ";
    account->id = answer.reply["uid"].AsString();
    account->auth = MainData::auth = answer.reply["auth"].AsString();
    // Must be set before the state changes, because GetRoles dereferences curAccount as soon as
    // 登录GUC is entered.
    MainData::curAccount = account;
    return sm.ChangeState(State::登录GUC);
  }
  MessageBox::Show("错误", answer.Complaint(), MessageBox::Callback());
  sm.ChangeState(State::None);
}

void LoginUI::GetRoles() {
  // The reply may come after this component is gone, so the handler holds a Ptr and tests it
  // before it touches a member.
  Ptr<LoginUI> self = this;
  EnterGame::GetRoles(*MainData::curAccount, [self](GameCmdContext& ctx) {
    if (!self) return;
    if (ctx.code != 0) return self->sm.ChangeState(State::None);
    self->myRoles = BonUtil::ToObj<List<Ref<GD_Role>>>(ctx.response["myRoles"]);
    self->sm.ChangeState(State::选择服务器);
  });
}

void LoginUI::ListServers() {
  selectServer->SetActive(true);
  Node* content = Part<ScrollView>(*selectServer, "List").content.Get();
  // The seed has to lie outside content: the loop below empties content before the seed is copied.
  // It takes the last child each time and ends because DestroyNow lowers the count at once.
  Node* seed = selectServer->FindDeep("ServerSeed");
  while (content->ChildCount() > 0) content->Child(content->ChildCount() - 1)->DestroyNow();
  for (auto [id, each] : MainData::sd_allseeds2->servers) {
    std::string text = Concat(each->serverId, " ", each->name);
    // Adds the name of the first role found on this server, so a server 7 called Oak with a role
    // Ann reads "7 Oak Ann", and one without a role reads "7 Oak".
    for (const Ref<GD_Role>& role : myRoles) {
      if (role->serverId != each->serverId) continue;
      text += Concat(" ", role->uName);
      break;
    }
    Node* row = seed->Copy(content);
    row->SetActive(true);
    Part<Text>(*row).SetText(text);
    // Each row captures its own server. It is stored before the state changes, since Enter
    // dereferences it on entry.
    row->Get<Button>()->onClick.Add({this, [this, chosen = each] {
                                       server = chosen;
                                       sm.ChangeState(State::进入游戏);
                                     }});
  }
}

void LoginUI::Enter() {
  constexpr int kOldVersion = 31;
  Ptr<LoginUI> self = this;
  EnterGame enter{.clientver = kOldVersion,
                  .lang = "Android",
                  .readsSecurityCode = false,
                  .setsLoginDay = false,
                  .done =
                      [self](bool sucess) {
                        if (self) self->sm.ChangeState(sucess ? State::切换场景 : State::None);
                      },
                  .account = MainData::curAccount};
  // A false return sends the player back to None directly; otherwise the outcome arrives through
  // done.
  if (!enter.Start(*server)) sm.ChangeState(State::None);
}

void LoginUI::切换场景_Enter() {
  GameUtil::LoadScene("Scenes/Village.scene");
}

void DebugLogin::Started() {
  // Taken before SetParent moves this node under the static root; afterwards Top would no longer
  // lead to the scene's own tree.
  gameUI = Owner().Top();
  gameUI->SetActive(false);
  Owner().SetParent(StaticRoot::Instance()->gameUIRoot());
  LoginUI::Started();
  // Skipping the login calls the last step directly, so the state machine stays in None.
  skipLogin ? 切换场景_Enter() : OnLoginBtnClick();
}

void DebugLogin::切换场景_Enter() {
  for (OutputMarker* marker : gameUI->GetAllBelow<OutputMarker>(Node::Which::All)) {
    // The marked nodes are copied under the static root because gameUI, which holds the originals,
    // is destroyed after the loop.
    Node* shown = marker->Owner().Copy(StaticRoot::Instance()->gameUIRoot());
    shown->SetActive(true);
    marker->Owner().SetActive(false);
  }
  gameUI->Destroy();
  Owner().Destroy();
}

}  // namespace game
