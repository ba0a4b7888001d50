/*
 * Runs the login as a state machine. None offers the start button or a saved account; 登录第三方 signs
 * in through the channel; 登录GUC fetches the roles; 选择服务器 settles the server; 进入游戏 runs the
 * EnterGame chain; 切换场景 loads the village. Accounts from the panels skip the channel and join at
 * 登录GUC through On第三方登录完成. Failures lead back to None, which clears what the attempt left behind.
 * Answers can come after the panel has gone, so the lambdas that wait for them test their Ptr
 * before they use it.
 */
#include "login/login_ui2.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/save/save_data.h"
#include "engine/log.h"
#include "engine/template/template.h"
#include "engine/widgets/toggle.h"
#include "login/channel/sdk_interface.h"
#include "net/http_client.h"
#include "platform/device.h"
#include "platform/preferences.h"
#include "res/res2.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/lists/list_view.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/root/goodbye.h"

namespace game {

REGISTER(LoginUI2, "LoginUI2")

using View = UIManager::PopHideViewType;

namespace {

bool HasNetwork() {
  return platform::Device::Instance().network != platform::Network::None;
}

// False, with a notice, when there is none.
bool NeedNetwork(std::function<void()> afterNotice = {}) {
  if (HasNetwork()) return true;
  InfoBox::Show(Lng::GetText("UI.当前无网络连接"), 1.2f, InfoBox::BgColor::黑, InfoBox::Icon::信息,
                InfoBox::Sound::无, std::move(afterNotice));
  return false;
}

// Whether a saved account played last, not the channel's: the start page then waits for the player.
constexpr const char* kSavedPlays = "SavedAccountPlays";

// Saved at once, so the choice outlasts the process. None_Enter reads it: with 1 it offers a saved
// account, otherwise the channel's start.
void Note(bool savedPlays) {
  auto& preferences = platform::Preferences::Instance();
  preferences.SetInt(kSavedPlays, savedPlays ? 1 : 0);
  preferences.Save();
}

}  // namespace

void LoginUI2::Started() {
  Res2::GC();
  SaveData::Init();
  LeaveChat();
  // Set while `inited` is still false, so that On高清 takes no change made here for the player's.
  高清->SetOn(MainData::is高清);
  inited = true;
  sm.Register(State::None, [this] { None_Enter(); });
  // Lifting the block on exit covers every way out of the state: success, failure and timeout.
  sm.Register(State::登录第三方, [this] { 登录第三方_Enter(); }, [this] { block->SetActive(false); });
  sm.Register(State::登录GUC, [this] { 登录GUC_Enter(); });
  sm.Register(State::选择服务器, [this] { 选择服务器_Enter(); });
  sm.Register(State::进入游戏, [this] { 进入游戏_Enter(); });
  sm.Register(State::切换场景, [this] { 切换场景_Enter(); });
  LoadAccounts();
  lv帐号列表->SetDataSource(accountDatas);
  版本号->SetText(platform::Device::kVersion);
  // Comes last, because None_Enter reads the loaded accounts and may go straight on to 登录第三方,
  // which must be registered by then.
  sm.ChangeState(State::None);
}

// --- accounts ---

void LoginUI2::LoadAccounts() {
  accountDatas.Data() = ReadAccounts().Data();
  Ref<AccountSaveData> guest;
  for (const Ref<AccountSaveData>& account : accountDatas) {
    if (!guest && account->IsGuest()) guest = account;
  }
  // The device's id serves as the guest's, so the same device makes the same guest again. This one
  // is not added to accountDatas and so isn't saved here.
  if (!guest) {
    guest = New<AccountSaveData>();
    guest->platform = "Guest";
    guest->id = platform::Device::Instance().id;
    guest->showName = Lng::GetText("UI.游客");
  }
  AccountSaveData::guest = guest;
}

void LoginUI2::SetCurAccount(Ref<AccountSaveData> account) {
  curAccount_ = account;
  // Only a guest can be bound to an account; null is allowed and hides the button.
  btn_绑定帐号->SetActive(account && account->IsGuest());
}

void LoginUI2::SignIn(bool bind, bool opensRegister) {
  if (!NeedNetwork()) return;
  auto account = New<AccountSaveData>();
  account->platform = "Kestrin";
  account->bind = bind;
  account->opensRegister = opensRegister;
  Ptr<LoginUI2> self = this;
  account->Login([self, bind](Ref<AccountSaveData> data, bool sucess) {
    if (!self) return;
    // The guests go before On第三方登录完成 saves the list; a failed binding leaves them in place.
    if (sucess && bind) RemoveGuests(self->accountDatas);
    self->On第三方登录完成(data, sucess);
  });
}

void LoginUI2::On绑定帐号() {
  SignIn(true, false);
}

void LoginUI2::On登录帐号() {
  SignIn(false, false);
}

void LoginUI2::On注册帐号() {
  SignIn(false, true);
}

// Turns into a plain sign-in when there is no account to manage.
void LoginUI2::On帐号管理() {
  if (!NeedNetwork()) return;
  if (!curAccount_ && accountDatas.Count() > 0) SetCurAccount(accountDatas[0]);  // used last
  if (!curAccount_) return On登录帐号();
  Node* panel = UIManager::AddUI(*accountManagerUI, View::Alpha变换);
  auto* manager = panel->Get<AccountManagerUI>();
  manager->accountDatas = accountDatas;
  manager->curAccountData = curAccount_;
  // Holds the list and not this panel, so it needs no check of its own.
  manager->delGuest = [accounts = accountDatas] { RemoveGuests(accounts); };
  Ptr<LoginUI2> self = this;
  manager->loginDone = [self](Ref<AccountSaveData> data, bool sucess) {
    if (!self) return;
    // Set before the states move on, since 选择服务器_Enter reads it to decide whether to stop for the
    // player.
    self->asksForServer = true;
    self->On第三方登录完成(data, sucess);
  };
}

void LoginUI2::On第三方登录完成(Ref<AccountSaveData> account, bool sucess) {
  if (!sucess) return sm.ChangeState(State::None);
  ui登录第三方->SetActive(false);
  account->lastLogin = int(TimeUtil::UnixTimestampNow());
  // An earlier entry for the same platform and id gives way to the new one. Going backwards keeps
  // the indexes still to come valid after RemoveAt: removing entry 2 leaves 1 and 0 where they
  // were. The parameter keeps the account alive even if it was in the list itself.
  for (int i = accountDatas.Count(); i-- > 0;) {
    const AccountSaveData& old = *accountDatas[i];
    if (old.platform == account->platform && old.id == account->id) accountDatas.RemoveAt(i);
  }
  accountDatas.Add(account);
  SetCurAccount(account);
  MainData::curAccount = account;
  SaveAccounts();
  Note(true);
  go最后帐号->SetActive(false);
  sm.ChangeState(State::登录GUC);
  accountItem->SetData(account.Get());
}

void LoginUI2::On帐号列表下拉() {
  ToggleView(go帐号列表.Get());
}

void LoginUI2::On帐号选择(AccountListItemUI* row) {
  On帐号列表下拉();
  Ref<AccountSaveData> chosen = row->Account();
  if (Now() != State::None) sm.ChangeState(State::None);  // the islands shown are another account's
  // Follows the change to None, because None_Enter sets the current account to null.
  ShowAsLast(chosen);
}

// Null brings back the start button: exactly one of the two is shown.
void LoginUI2::ShowAsLast(Ref<AccountSaveData> account) {
  go最后帐号->SetActive(bool(account));
  startButton->SetActive(!account);
  SetCurAccount(account);
  if (account) accountItem->SetData(account.Get());
}

void LoginUI2::On登录最后帐号() {
  if (!NeedNetwork()) return;
  Ptr<LoginUI2> self = this;
  curAccount_->Login([self](Ref<AccountSaveData> data, bool sucess) {
    if (!self) return;
    self->asksForServer = true;
    self->On第三方登录完成(data, sucess);
  });
}

void LoginUI2::On换别的帐号() {
  ShowAsLast(nullptr);
}

void LoginUI2::删除帐号信息(AccountListItemUI* row) {
  // A reference of its own keeps the account alive for the comparisons after the list has dropped
  // it.
  Ref<AccountSaveData> account = row->Account();
  ForgetSecrets(*account);
  accountDatas.Remove(account);
  SaveAccounts();
  if (account == curAccount_) Note(false);
  // Deleting an account that isn't in use leaves the login where it stands, unless the list is now
  // empty.
  if (account == curAccount_ || accountDatas.Count() == 0) sm.ChangeState(State::None);
}

// --- the road into the game ---

void LoginUI2::None_Enter() {
  SetCurAccount(nullptr);
  asksForServer = false;
  if (wui) UIManager::RemoveUI(wui.Get());
  MainData::Clear();
  GSHttp::Clear();
  GWHttp::Clear();
  // A channel answer that comes after the timeout finds no callback and moves nothing.
  U8SDKInterface::Instance()->onLoginSuc = nullptr;
  go最后帐号->SetActive(false);
  go登录注册帐号->SetActive(false);
  switcher->SetIdx(1);
  // Static and cleared at the first visit, even if a saved account is then offered. Later returns
  // wait for the player, so a failing login can't restart itself endlessly.
  bool startsByItself = std::exchange(firstTime, false);
  if (accountDatas.Count() > 0 && platform::Preferences::Instance().GetInt(kSavedPlays) == 1) {
    return ShowAsLast(accountDatas[0]);
  }
  startButton->SetActive(!startsByItself);
  if (startsByItself) On开始游戏();
}

void LoginUI2::On开始游戏() {
  Ptr<LoginUI2> self = this;
  // Without a network, the end of the notice enters None again. By then firstTime is false, so the
  // start button, hidden on the automatic start, appears.
  bool connected = NeedNetwork([self] {
    if (self) self->sm.ChangeState(State::None);
  });
  if (connected) sm.ChangeState(State::登录第三方);
}

void LoginUI2::登录第三方_Enter() {
  constexpr float kPatience = 30;
  block->SetActive(true);
  U8SDKInterface* sdk = U8SDKInterface::Instance();
  sdk->Init();
  sdk->onLogout = &LogOut;
  wui = UIManager::AddWaittingUI();
  Ptr<LoginUI2> self = this;
  sdk->Login(Handler<const Ref<U8LoginResult>&>(this, &LoginUI2::OnSdkLogin));
  // Frees the player from a channel that doesn't answer. It does nothing once the login has left
  // this state; otherwise None_Enter removes the waiting panel and the callback.
  GameUtil::RunDelay(kPatience, [self] {
    if (self && self->Now() == State::登录第三方) self->sm.ChangeState(State::None);
  });
}

void LoginUI2::OnSdkLogin(const Ref<U8LoginResult>& user) {
  U8SDKInterface* sdk = U8SDKInterface::Instance();
  sdk->onLoginSuc = nullptr;
  if (wui) UIManager::RemoveUI(wui.Get());
  if (!user || !user->isSuc) return sm.ChangeState(State::None);
  auto account = New<AccountSaveData>();
  account->id = user->userID;
  account->platform = MainData::payBP = Concat(sdk->GetChannelID());
  account->auth = user->token;
  SetCurAccount(account);
  MainData::curAccount = account;
  // The channel's account isn't put into accountDatas; only the fact that it played last is kept.
  Note(false);
  sm.ChangeState(State::登录GUC);
}

void LoginUI2::登录GUC_Enter() {
  EnterGame::GetRoles(*curAccount_, Handler<GameCmdContext&>(this, &LoginUI2::OnRoles));
}

void LoginUI2::OnRoles(GameCmdContext& ctx) {
  if (ctx.code != 0) return sm.ChangeState(State::None);
  // A reply without clientVerMin passes, as the default is this client's own version. For a client
  // of version 120, a minimum of 120 goes on and 121 restarts into the upgrade scene.
  if (ctx.response.GetInt("clientVerMin", MainData::VERSION) > MainData::VERSION) return Restart();
  auto roles = BonUtil::ToObj<List<Ref<GD_Role>>>(ctx.response["myRoles"]);
  myRoles.Data() = roles.IsNone() ? std::vector<Ref<GD_Role>>() : roles.Data();
  myRoles.Sort([](const auto& a, const auto& b) { return a->lastLogin > b->lastLogin; });
  sm.ChangeState(State::选择服务器);
}

bool LoginUI2::ChooseServer() {
  const auto& servers = MainData::sd_allseeds2->servers;
  // OnRoles sorted the list, so the first role is the one that logged in last. Without roles, the
  // first server marked 新 is taken.
  selectedRole = myRoles.Count() > 0 ? myRoles[0] : nullptr;
  selectedServer = nullptr;
  if (selectedRole) {
    selectedServer = servers.Get(selectedRole->serverId);
  } else {
    for (auto [id, server] : servers) {
      if (!selectedServer && server->status == SD_ServerStatusEnum::新) selectedServer = server;
    }
  }
  return selectedServer && selectedServer->status == SD_ServerStatusEnum::新;
}

void LoginUI2::选择服务器_Enter() {
  if (!ChooseServer()) return NoServer();
  LogInfo("serverId:", selectedServer->serverId, " Name:", selectedServer->name);
  Refresh当前角色();
  // Stays in this state until On进入游戏, and the player may change the server meanwhile through
  // On服务器列表.
  if (asksForServer) return switcher->SetIdx(0);
  sm.ChangeState(State::进入游戏);
}

void LoginUI2::NoServer() {
  MessageBox::Show(Lng::GetText("UI.错误"), Lng::GetText("Login.所有服务器正在维护"), MessageBox::Callback());
  sm.ChangeState(State::None);
}

void LoginUI2::On服务器列表() {
  Node* panel = UIManager::AddUI(*selectServerUI, View::Alpha变换);
  auto* select = panel->Get<SelectServerUI>();
  const auto& servers = MainData::sd_allseeds2->servers;
  select->roles.Ensure();
  select->servers.Ensure();
  for (const Ref<GD_Role>& role : myRoles) {
    // A role whose server is unknown is left out: choosing it would make selectedServer null,
    // which Refresh当前角色 dereferences.
    if (servers.Has(role->serverId)) select->roles.Add(role);
  }
  for (auto [id, server] : servers) select->servers.Add(server);
  // Highest id first: 3, 2, 1.
  select->servers.Sort([](const auto& a, const auto& b) { return a->serverId > b->serverId; });
  Ptr<LoginUI2> self = this;
  select->selected = [self](Ref<SD_Server> server, Ref<GD_Role> role) {
    if (!self) return;
    self->selectedServer = server;
    self->selectedRole = role;
    self->Refresh当前角色();
  };
}

void LoginUI2::Refresh当前角色() {
  String name = selectedRole ? ShownName(selectedRole->uName) : Lng::GetText("Login.未建角色");
  t当前角色->SetText(Concat(selectedServer->name, "　<color=#ffff00ff>", name, "</color>"));
}

void LoginUI2::On进入游戏() {
  if (NeedNetwork()) sm.ChangeState(State::进入游戏);
}

void LoginUI2::进入游戏_Enter() {
  Ptr<LoginUI2> self = this;
  EnterGame enter{.clientver = MainData::VERSION, .lang = MainData::lang, .account = curAccount_};
  // Must be set before Start, whose callbacks carry a copy of the struct as it is at that moment.
  enter.done = [self](bool sucess) {
    if (self) self->sm.ChangeState(sucess ? State::切换场景 : State::None);
  };
  // Start returning false means that `done` will not come, so the failure is handled here.
  if (!selectedServer || !enter.Start(*selectedServer)) NoServer();
}

void LoginUI2::切换场景_Enter() {
  U8SDKInterface* sdk = U8SDKInterface::Instance();
  // From here on, a login that reaches this callback ends the session through LogOut. It clears
  // itself first and so runs once; OnLoginSuc calls a copy, which keeps the captured sdk valid.
  sdk->onLoginSuc = [sdk](const Ref<U8LoginResult>&) {
    sdk->onLoginSuc = nullptr;
    LogOut();
  };
  const GD_Role& role = *MainData::role;
  U8ExtraGameData data;
  data.dataType = U8ExtraGameData::TYPE_ENTER_GAME;
  data.moneyNum = role.FBMoney;
  data.roleCreateTime = Concat(role.registerDate);
  data.roleID = Concat(role.uId);
  data.roleLevel = Concat(role.level);
  data.roleLevelUpTime = Concat(role.lastLogin);
  data.roleName = role.uName;
  data.serverID = role.serverId;
  data.serverName = Concat(role.serverId);
  sdk->SubmitGameData(data);
  EnterChat();
  MainData::loginState = MainData::LoginState::已经登录;
  GameUtil::LoadScene("Scenes/Village.scene");
}

// --- picture quality ---

void LoginUI2::Restart() {
  Owner().Destroy();
  Res2::LoadLevel("Scenes/Upgrade.scene");
}

void LoginUI2::On高清(bool isOn) {
  constexpr int kEnough = 700;  // MB
  // The second test also stops the echo of the cancel branch below, which sets the toggle back to
  // the value in force.
  if (!inited || isOn == MainData::is高清) return;
  String text = Lng::GetText(isOn ? "UI.切换高清提示" : "UI.切换低清提示");
  // Devices with 700 MB or less get an extra warning in front, and only when switching on; 701 MB
  // gets none.
  if (isOn && platform::Device::Instance().memoryMB <= kEnough) text = Lng::GetText("UI.高清提示") + text;
  Ptr<LoginUI2> self = this;
  MessageBox::Show(
      Lng::GetText("UI.提示"), text,
      [self, isOn] {
        // The choice is kept even if the panel has gone meanwhile; only the restart needs it.
        MainData::is高清 = isOn;
        auto& preferences = platform::Preferences::Instance();
        preferences.SetInt("isGaoQing", isOn ? 1 : 0);
        preferences.Save();
        if (self) self->Restart();
      },
      [self] {
        if (self) self->高清->SetOn(MainData::is高清);
      });
}

}  // namespace game
