// From the start of the client to the island, against the local server.
#include <filesystem>

#include "core/codec/encrypt_decrypt.h"
#include "core/game_util.h"
#include "core/root/static_root.h"
#include "core/save/save_data.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/server_config.h"
#include "engine/sound/sound.h"
#include "engine/template/template.h"
#include "engine/widgets/input_field.h"
#include "kit/server.h"
#include "login/accounts/account_panel.h"
#include "login/channel/sdk_interface.h"
#include "login/login_ui2.h"
#include "login/old/old_login_ui.h"
#include "login/security/role_protection.h"
#include "login/security/security_forms.h"
#include "login/start/upgrade_ui.h"
#include "platform/credentials.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/preferences.h"

namespace game {
namespace {

// Takes the client from its start or login scene to the village, against the local server, and
// checks which account and island it ends up with. OpenLogin loads the scene, the helpers below it
// fill in forms or choose an island, and WaitForIsland waits until the player has really arrived.
// StartAnew stands for closing the client: it clears what is in memory but leaves the files on the
// device, which is how a test sees what a later start remembers. Faults are ordered from the
// server before the login that is to meet them.
class LoginTest : public kit::ServerTest {
 protected:
  using Fault = server::LocalServer::Fault;
  // The flag is static, so a login in one test would otherwise change how the next one starts.
  LoginTest() { LoginUI2::firstTime = true; }
  // Saved accounts would be offered to the next test, and change what its login panel shows.
  ~LoginTest() override { std::filesystem::remove(platform::PersistentFolder() + "/accounts.sav"); }

  // Searched for at each call, as loading a scene replaces the panel; null while there is none.
  LoginUI2* Panel() { return StaticRoot::Instance()->root()->GetBelow<LoginUI2>(); }
  bool IsInVillage() { return Stage::Find("Village") != nullptr; }
  static std::string Music() {
    const AudioSource& music = *StaticRoot::Instance()->GlobleAudioSourceBackground();
    return music.IsPlaying() ? music.clip->path.str() : "silence";
  }
  // Opens the login scene, and lets it do what it does by itself.
  LoginUI2* OpenLogin(bool startsByItself = false) {
    // Has to be set before the scene is loaded, since it decides whether the login begins without
    // a tap.
    LoginUI2::firstTime = startsByItself;
    Res2::LoadLevel("Scenes/Login.scene");
    WaitForAnswer([&] { return Panel() != nullptr; });
    Frames(2);
    return Panel();
  }
  // Clears the scene, the requests and the player's data. The files on the device stay.
  void StartAnew() {
    Stage::Clear();
    GUCHttp::Clear();
    MainData::Clear();
    Frames();
  }
  // Takes the button's method as an argument, so that registering, signing in and binding share
  // one way to the same forms.
  AccountPanel* OpenMakersForms(void (LoginUI2::*by)()) {
    (OpenLogin()->*by)();
    WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/KestrinUI") != nullptr; });
    Wait(0.5f);
    return Stage::Find("StaticRoot/GameUI/KestrinUI")->Get<AccountPanel>();
  }
  void Register(AccountPanel& forms, const char* name) {
    // The password has characters with a meaning of their own in a form's text: unescaped, & would
    // end the value and + would turn into a blank.
    forms.if注册用户名->SetText(name);
    forms.if注册密码->SetText("pass&word=+1");
    forms.if注册密码2->SetText("pass&word=+1");
    forms.On注册岚石帐号();
  }
  int WaitForIsland() {
    // The village alone is not enough: the player counts as arrived when his record has the time
    // of this login. Gives 0 if no role came, which no island has as its id.
    WaitForAnswer([&] { return IsInVillage() && MainData::role && MainData::role->lastLogin > 0; });
    return MainData::role ? MainData::role->uId : 0;
  }
  // With the account used last.
  void SignInByHand() {
    // Stops at the choice of islands; GoTo goes on from there.
    OpenLogin();
    Wait(1);
    Tap("LoginUI/帐号");
    Wait(0.5f);
    Tap("cs登录或绑定/登录");
    WaitForAnswer([&] { return Panel()->Now() == LoginUI2::State::选择服务器; });
    Wait(0.5f);
  }
  // Needs the panel at the choice of islands. Chooses the row by its id and then enters; the list
  // must show all three islands.
  void GoTo(int island) {
    Panel()->On服务器列表();
    Wait(0.5f);
    SavePicture("login_servers");
    std::string islands;
    for (auto* row : StaticRoot::Instance()->root()->GetAllBelow<SelectServerServerListItemUI>())
      islands += Concat(row->Server()->serverId, " ");
    EXPECT_EQ(islands, "3 2 1 ") << "the newest first";
    for (auto* row : StaticRoot::Instance()->root()->GetAllBelow<SelectServerServerListItemUI>()) {
      if (row->Server()->serverId == island) Tap(&row->Owner());
    }
    Wait(0.5f);
    Tap("选择页/进入");
  }
  // Changes the status of all servers in the world's settings, so it has to come before the login
  // that reads them.
  void SetServerStatus(int status) {
    server.WithWorld([&](server::World& world) {
      for (const BonElement& each : world.Config()["servers"].AsBonDocument()) {
        each.value.AsBonDocument().Set("status", status);
      }
    });
  }
};

TEST_F(LoginTest, NewPlayerGoesFromStartToIsland) {
  // Without the stored tables the first start must fetch them. That is why the request for them is
  // counted once here, and still once after the second login.
  std::filesystem::remove(SaveData::seedpath().str());
  Res2::skip = true;
  Res2::LoadLevel("Scenes/Upgrade.scene");
  WaitForAnswer([&] { return IsInVillage(); });
  ASSERT_TRUE(MainData::role);
  EXPECT_GT(MainData::role->uId, 1000);
  EXPECT_EQ(MainData::role->serverId, 1);
  EXPECT_GT(MainData::role->money, 0);
  EXPECT_EQ(MainData::loginState, MainData::LoginState::已经登录);
  EXPECT_TRUE(MainData::sd_allseeds());
  int first = MainData::role->uId;
  EXPECT_EQ(Asked("gs manor/pet/allPet"), 1);
  EXPECT_EQ(Music(), "sounds/village.wav");

  // The second time, the tables are at hand and the island is the same.
  OpenLogin(true);
  EXPECT_EQ(Music(), "sounds/login.wav");
  WaitForAnswer([&] { return IsInVillage() && MainData::role && MainData::role->lastLogin > 0; });
  EXPECT_EQ(MainData::role->uId, first);
  EXPECT_EQ(Asked("gs manor/pet/allPet"), 1);
}

// The channel gives him a new token then; his island is the one of his device.
TEST_F(LoginTest, WhoNeverRegisteredKeepsHisIslandWithoutHisCredentials) {
  OpenLogin(true);
  int first = WaitForIsland();
  // Announced ahead, because an error line that nobody expects fails the test.
  ExpectError("can't read");  // without its key the store is set aside
  // Loses first the store and then its key. Both times the device must lead back to the same
  // island.
  for (const char* lost : {"credentials", "credentials.key"}) {
    StartAnew();
    std::filesystem::remove(Concat(platform::PersistentFolder(), "/", lost));
    OpenLogin(true);
    EXPECT_EQ(WaitForIsland(), first) << lost;
  }
}

// An empty reply is reported; the next login asks again, and finds the island whole.
TEST_F(LoginTest, WrongTablesAndPlayersAreNotTaken) {
  for (const char* route : {"user/base/syncLoginInsId", "manor/index", "manor/pet/allPet"}) {
    // With the tables still on the device they wouldn't be asked for, and the fault would never be
    // met.
    std::filesystem::remove(SaveData::seedpath().str());
    // The number of faults and of announced errors belong together: three empty replies, three
    // lines.
    server.Misbehave(route, Fault::Empty, 3);
    for (int i = 0; i < 3; ++i) ExpectError("下行数据解析错误");
    OpenLogin(true);
    WaitForAnswer([&] { return TryFind("MessageBox") != nullptr; });
    Wait(0.4f);
    // Set again before the tap, so that the login which follows the message runs by itself to the
    // island.
    LoginUI2::firstTime = true;
    Tap("MessageBox/window/b_ok");
    WaitForIsland();
    EXPECT_GT(MainData::sd_allseeds()->pet().Count(), 0) << route;
    EXPECT_GT(MainData::role->mybuildings.Count(), 0) << route;
  }
}

// Other servers have sent the whole player before; their index brings only the time.
TEST_F(LoginTest, AnIndexMayBringNothingButTheTime) {
  server.Misbehave("user/base/getMyUserBaseInfo", server::LocalServer::Fault::Empty);
  // Leaves just the time in the reply. The client must take it, ask no second time, and still know
  // the day of the login.
  server.Misbehave("manor/index", server::LocalServer::Fault::OnlyTime);
  OpenLogin(true);
  WaitForAnswer([&] { return IsInVillage(); });
  WaitForServer();
  EXPECT_EQ(Asked("gs manor/index"), 1);
  EXPECT_FALSE(MainData::isError);
  EXPECT_NE(MainData::LoginDay, 0);
  SavePicture("index_time_only");
}

TEST_F(LoginTest, AnEndedLoginLeavesNoRecordsBehind) {
  OpenLogin(true);
  WaitForAnswer([&] { return IsInVillage() && MainData::role && MainData::role->lastLogin > 0; });
  Wait(1);
  // These pointers don't keep their objects alive, so they turn empty as soon as the last owner
  // lets go. One still set at the end means that something holds on to the old login.
  Ptr<GD_Role> role = MainData::role.Get();
  Ptr<Template> scene = Load<Template>("Scenes/Login.scene").Get();
  Ptr<AudioClip> sound = Load<AudioClip>("Sounds/login.wav").Get();
  // The data goes first and the resources after it, as what is still in use could not be
  // forgotten.
  StartAnew();
  ForgetResources();
  Frames(2);
  EXPECT_FALSE(role);
  EXPECT_FALSE(scene);
  EXPECT_FALSE(sound);
}

TEST_F(LoginTest, OnlyNewServersAreEntered) {
  // With any of these the login must end in a message, with the start button back for another try.
  for (int status : {0, 1, 3}) {
    SetServerStatus(status);
    OpenLogin(true);
    WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/MessageBox") != nullptr; });
    EXPECT_EQ(Panel()->Now(), LoginUI2::State::None) << status;
    EXPECT_TRUE(Panel()->startButton->IsActive());
    StartAnew();
  }
}

TEST_F(LoginTest, EveryLostStepLeadsBack) {
  // The requests of a login in their order, each refused once. Wherever it breaks off, the panel
  // must return to its beginning and leave no half-loaded player.
  for (const char* route : {"user/base/getallmyroles", "user/base/syncLoginInsId",
                            "user/base/getMyUserBaseInfo", "manor/index"}) {
    server.Misbehave(route, Fault::Refused);
    OpenLogin(true);
    WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/MessageBox") != nullptr; });
    EXPECT_EQ(Panel()->Now(), LoginUI2::State::None) << route;
    EXPECT_FALSE(MainData::role);
    StartAnew();
  }
}

TEST_F(LoginTest, RegistersAndSignsInAtTheMakersCentre) {
  AccountPanel* forms = OpenMakersForms(&LoginUI2::On注册帐号);
  SavePicture("login_register");
  forms->if注册用户名->SetText("岛主一号");
  forms->if注册密码->SetText("pass&word=+1");
  // The two passwords differ, so the form has to object at once; there is no wait for an answer
  // here.
  forms->if注册密码2->SetText("another");
  forms->On注册岚石帐号();
  Frames();
  ASSERT_TRUE(Stage::Find("StaticRoot/GameUI/MessageBox"));
  // Removed, or the later search for a message would find this one.
  Stage::Find("StaticRoot/GameUI/MessageBox")->DestroyNow();
  forms->if注册密码2->SetText("pass&word=+1");
  forms->On注册岚石帐号();
  WaitForAnswer([&] { return IsInVillage(); });
  EXPECT_EQ(MainData::curAccount->showName, "岛主一号");

  // The list remembers it, and its password signs in without a form.
  AccountList accounts = ReadAccounts();
  ASSERT_EQ(accounts.Count(), 1);
  EXPECT_EQ(accounts[0]->password, "pass&word=+1");

  // Whichever island was visited, the way back stays open.
  for (int island : {2, 1}) {
    // Ends with island 1 on purpose: it is the one that must be offered again below, after the
    // visit to island 3 has failed.
    SignInByHand();
    GoTo(island);
    WaitForIsland();
    EXPECT_EQ(MainData::role->serverId, island);
  }
  SignInByHand();
  ExpectError("小岛正在维护");
  GoTo(3);
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/MessageBox") != nullptr; });
  EXPECT_EQ(Panel()->Now(), LoginUI2::State::None);
  StartAnew();
  SignInByHand();
  // A failed visit doesn't count: the choice is still the last island that was entered.
  EXPECT_EQ(Panel()->selectedServer->serverId, 1);
}

// A guest comes back to the same island, and keeps it when he registers. The account takes the
// guest's place in the list, which is why one entry is left and not two.
TEST_F(LoginTest, AGuestComesBackAndBecomesAnAccount) {
  OpenMakersForms(&LoginUI2::On登录帐号)->On游客登录();
  int island = WaitForIsland();
  OpenMakersForms(&LoginUI2::On登录帐号)->On游客登录();
  EXPECT_EQ(WaitForIsland(), island);
  Register(*OpenMakersForms(&LoginUI2::On绑定帐号), "岛主二号");
  EXPECT_EQ(WaitForIsland(), island);
  AccountList accounts = ReadAccounts();
  ASSERT_EQ(accounts.Count(), 1);
  EXPECT_EQ(accounts[0]->showName, "岛主二号");
}

TEST_F(LoginTest, TheAccountManagerTakesTheGuestsIslandAlong) {
  OpenMakersForms(&LoginUI2::On登录帐号)->On游客登录();
  int island = WaitForIsland();
  OpenLogin();
  Wait(1);
  Tap("LoginUI/帐号");
  Wait(0.5f);
  Tap("cs登录或绑定/绑定");
  Wait(0.5f);
  SavePicture("account_binding");
  auto rows = Find("ui绑定列表")->GetAllBelow<PlatformListItemUI>();
  ASSERT_EQ(rows.size(), 1u) << "the partner's accounts take no island over";
  EXPECT_EQ(rows[0]->Platform()->showName, "岚石");
  Tap(&rows[0]->Owner());
  Wait(0.5f);
  // Opening the form must not drop the guest yet: if the registration were given up, he would lose
  // the way to his island.
  EXPECT_EQ(ReadAccounts().Count(), 1) << "the guest is still there";
  Register(*Get<AccountPanel>("KestrinUI"), "岛主六号");
  WaitForAnswer([&] { return Panel()->Now() == LoginUI2::State::选择服务器; });
  Wait(0.5f);
  Tap("选择页/进入");
  EXPECT_EQ(WaitForIsland(), island);
  ASSERT_EQ(ReadAccounts().Count(), 1);
  EXPECT_EQ(ReadAccounts()[0]->showName, "岛主六号");
}

// The server may have bound the island by then, or not.
TEST_F(LoginTest, WhoseBindingFailsBindsAgain) {
  // Tries to bind and gives the message that came up, or an empty text when the player reached the
  // village.
  auto answer = [&](const char* name) {
    Register(*OpenMakersForms(&LoginUI2::On绑定帐号), name);
    WaitForAnswer([&] { return IsInVillage() || TryFind("MessageBox"); });
    return TryFind("MessageBox") ? TextOf("MessageBox/window/msg") : "";
  };
  // One denial is final, while a dropped connection must happen three times before the player
  // hears of it.
  for (auto [fault, times, name] :
       {std::tuple(Fault::Denied, 1, "岛主七号"), {Fault::Dropped, 3, "岛主八号"}}) {
    OpenMakersForms(&LoginUI2::On登录帐号)->On游客登录();
    int island = WaitForIsland();
    server.Misbehave("user/base/linkbpaccount", fault, times);
    // Each drop writes an error line, a denial none: three announcements in the second round, none
    // in the first.
    for (int i = 0; fault == Fault::Dropped && i < times; ++i) ExpectError("Err:");
    EXPECT_NE(answer(name), "");
    StartAnew();
    // The same name must work the second time, although the first attempt may have got as far as
    // creating the account.
    EXPECT_EQ(answer(name), "");
    EXPECT_EQ(WaitForIsland(), island) << name;
  }
  // A new guest asks for the account that got its island in the first round, and must be told so
  // instead of taking it over.
  OpenMakersForms(&LoginUI2::On登录帐号)->On游客登录();
  WaitForIsland();
  EXPECT_EQ(answer("岛主七号"), "这个帐号已经有自己的小岛了");
}

TEST_F(LoginTest, ADeletedAccountLeavesNoSecret) {
  Register(*OpenMakersForms(&LoginUI2::On注册帐号), "岛主三号");
  WaitForIsland();
  // Copied, because the next registration makes another account the current one.
  String id = MainData::curAccount->id;
  // An account leaves two secrets: the password under its name, and the token under its id.
  // Deleting must remove both.
  ASSERT_FALSE(platform::LoadCredential("Kestrin", "岛主三号").IsNone());
  ASSERT_FALSE(platform::LoadCredential("Kestrin auth", id).IsNone());
  Register(*OpenMakersForms(&LoginUI2::On注册帐号), "岛主五号");
  WaitForIsland();
  AccountList accounts = ReadAccounts();
  // Both logins may have the same time. Moving the other one ahead by 9 makes the order certain,
  // so that the account to delete is in the second row.
  for (const Ref<AccountSaveData>& account : accounts) account->lastLogin += account->id == id ? 0 : 9;
  WriteAccounts(accounts);
  OpenLogin();
  Wait(1);
  Tap("LoginUI/已存");
  Wait(0.5f);
  SavePicture("login_known_accounts");
  EXPECT_EQ(Reads("lv帐号列表"), "岛主五号|岛主三号") << "who played last comes first";
  Node* row = Find("go帐号列表/lv帐号列表/content")->Child(1);
  // The name's right edge may touch the bin's left one but not pass it, or a tap on the bin could
  // meet the name.
  Rect name = row->FindDeep("aName")->WorldRect(), bin = row->FindDeep("删")->WorldRect();
  EXPECT_LE(name.x + name.w, bin.x) << "a long name ends before it";
  Tap(row->FindDeep("删"));
  Wait(0.5f);
  ASSERT_EQ(ReadAccounts().Count(), 1);
  EXPECT_EQ(ReadAccounts()[0]->showName, "岛主五号");
  EXPECT_TRUE(platform::LoadCredential("Kestrin", "岛主三号").IsNone());
  EXPECT_TRUE(platform::LoadCredential("Kestrin auth", id).IsNone());
}

TEST_F(LoginTest, TheSavedAccountThatPlayedLastPlaysOn) {
  // Two accounts with an island each; the second plays last and is therefore the one offered.
  Register(*OpenMakersForms(&LoginUI2::On注册帐号), "岛主九号");
  int other = WaitForIsland();
  Register(*OpenMakersForms(&LoginUI2::On注册帐号), "岛主四号");
  int own = WaitForIsland();
  OpenLogin(true);
  Wait(1);
  SavePicture("login_last_account");
  Tap("go最后帐号/登录");
  WaitForAnswer([&] { return Panel()->Now() == LoginUI2::State::选择服务器; });
  Wait(0.5f);

  // Choosing an account while islands are shown starts over; else the previous one would enter.
  Tap("LoginUI/已存");
  Wait(0.5f);
  for (auto* row : Find("lv帐号列表")->GetAllBelow<AccountListItemUI>()) {
    if (row->Account()->showName == "岛主九号") Tap(row->content.Get());
  }
  Wait(0.5f);
  // The choice of islands belonged to the account before, so the panel goes back to its beginning,
  // and offers the newly chosen account.
  EXPECT_EQ(Panel()->Now(), LoginUI2::State::None);
  EXPECT_FALSE(Panel()->startButton->IsActive());
  EXPECT_EQ(Reads("go最后帐号"), "岛主九号|登录|换别的帐号");
  Tap("go最后帐号/登录");
  WaitForAnswer([&] { return Panel()->Now() == LoginUI2::State::选择服务器; });
  Wait(0.5f);
  Tap("选择页/进入");
  EXPECT_EQ(WaitForIsland(), other) << "who is shown enters";

  OpenLogin(true);
  Wait(1);
  Tap("go最后帐号/换");
  Wait(0.5f);
  Tap("开始页/start");
  EXPECT_NE(WaitForIsland(), own);
}

TEST_F(LoginTest, WrongPasswordLeavesTheForm) {
  OpenLogin();
  auto account = New<AccountSaveData>();
  account->platform = "JQ";
  account->username = "nobody", account->password = "wrong";
  int answers = 0;
  // Counts the answers: a refused password must not answer again when the form is closed, so there
  // is one in all.
  account->Login([&](Ref<AccountSaveData>, bool) { ++answers; });
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/MessageBox") != nullptr; });
  EXPECT_EQ(TextOf("StaticRoot/GameUI/MessageBox/window/msg"), "用户名或密码错误");
  auto* forms = Stage::Find("StaticRoot/GameUI/TollvaneUI")->Get<AccountPanel>();
  EXPECT_TRUE(forms->ui岚石登录->IsActive());
  EXPECT_EQ(forms->if用户名->GetText(), "nobody");
  // The name is kept for the next try, the password is not.
  EXPECT_TRUE(forms->if密码->GetText().IsEmpty());
  Stage::Find("StaticRoot/GameUI/MessageBox")->DestroyNow();
  Wait(0.5f);
  SavePicture("login_form");
  forms->OnClose();
  EXPECT_EQ(answers, 1);
}

TEST_F(LoginTest, OlderPanelListsServers) {
  // This panel takes its account from the preferences and the credential store, so both are filled
  // first, and the account must exist at the centre before the button is pressed.
  platform::SaveCredential("JQ", "dev", "devpass");
  platform::Preferences::Instance().SetText("DebugAccount", "dev");
  bool registered = false;
  AccountCentre::kTollvane.Register("dev", "devpass",
                                    [&](const AccountCentre::Answer&) { registered = true; });
  WaitForAnswer([&] { return registered; });
  auto* panel = Open<LoginUI>("UI/LoginUI/OldLoginUI.prefab");
  Frames(2);
  panel->OnLoginBtnClick();
  WaitForAnswer([&] { return panel->Now() == LoginUI::State::选择服务器; });
  Frames(2);
  EXPECT_EQ(Texts("List").size(), 3u);
  SavePicture("login_older");
  Tap("List/content/ServerSeed");
  WaitForAnswer([&] { return IsInVillage(); });
}

TEST_F(LoginTest, SecretsStayInTheCredentialStore) {
  std::string log;
  // Setting a listener returns the one before. It is fetched first, so that the new listener can
  // pass each line on to it and errors are still noticed.
  LogListener before = SetLogListener(nullptr);
  SetLogListener([&](LogLevel level, std::string_view text) {
    log.append(text).append("\n");
    if (before) before(level, text);
  });
  OpenLogin(true);
  WaitForAnswer([&] { return IsInVillage(); });
  String token = MainData::curAccount->auth, session = MainData::auth;
  MainData::userRoleSCode()->SetSCodeInfo("7x2k9q", true);
  // Put back before the first ASSERT: that may leave the test early, while the listener still
  // refers to the local log.
  SetLogListener(before);
  // An empty secret would be found in any text, so the search makes sense only with a real token.
  ASSERT_GT(token.size(), 10u);
  for (const String& secret : {token, session, String("7x2k9q"), String("pass&word=+1")}) {
    EXPECT_EQ(log.find(secret.view()), std::string::npos);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(platform::PersistentFolder())) {
      if (!entry.is_regular_file()) continue;
      auto bytes = platform::ReadFile(entry.path().string());
      std::string text(bytes->begin(), bytes->end());
      // Saved files are encrypted, and a search through their bytes would find nothing. They are
      // searched as they read after decryption.
      if (entry.path().extension() == ".sav") {
        Bytes plain = EncryptDecrypt::Decrypt(*bytes);
        text.assign(plain.begin(), plain.end());
      }
      EXPECT_EQ(text.find(secret.view()), std::string::npos) << entry.path();
    }
  }
}

TEST_F(LoginTest, SecurityCodeIsAskedForOnce) {
  OpenLogin(true);
  WaitForAnswer([&] { return IsInVillage(); });
  Wait(1);
  auto protection = MainData::dataManager_RoleProtection();
  protection->Accept("", false);  // whatever an earlier test left on this device
  // Without a code there is nothing to ask for, and the check must let the player pass.
  protection->has安全码 = false;
  EXPECT_TRUE(InputSecurityCodeForm::TryCheck());
  SetSecurityCodeForm::Show({});
  Wait(0.5f);
  SavePicture("security_set");
  auto* set = StaticRoot::Instance()->root()->GetBelow<SetSecurityCodeForm>();
  set->安全码->SetText("a1b7c9");
  set->重复安全码->SetText("a1b7c9");
  set->手机号->SetText("13800000000");
  set->Btn_确定();
  WaitForAnswer([&] { return protection->has安全码; });
  // Who has just set the code counts as having entered it in this login.
  EXPECT_TRUE(InputSecurityCodeForm::TryCheck());

  protection->本次登录已经输入成功 = false;  // as after the next login
  // Besides refusing, the check opens the form that is looked up below.
  EXPECT_FALSE(InputSecurityCodeForm::TryCheck());
  Wait(0.5f);
  SavePicture("security_enter");
  auto* enter = StaticRoot::Instance()->root()->GetBelow<InputSecurityCodeForm>();
  // A wrong code must leave the player locked out but the form usable, as the right one goes into
  // the same form.
  enter->安全码->SetText("wrong1");
  enter->Btn_确定();
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/MessageBox") != nullptr; });
  EXPECT_FALSE(protection->本次登录已经输入成功);
  enter->安全码->SetText("a1b7c9");
  enter->Btn_确定();
  WaitForAnswer([&] { return protection->本次登录已经输入成功; });
}

TEST_F(LoginTest, WeakSecurityCodesAreRefused) {
  for (const char* weak :
       {"", "12345", "abcdef", "fedcba", "121212", "777777", "Abc123", "1234567890123456789"}) {
    EXPECT_FALSE(SetSecurityCodeForm::检查安全码是否合法(weak)) << weak;
  }
  EXPECT_TRUE(SetSecurityCodeForm::检查安全码是否合法("a1b7c9"));
  // The refusals above have shown notes of their own. They must be gone, or the text read below
  // could be one of theirs.
  Wait(4);
  SetSecurityCodeForm::检查安全码是否合法("Abc123");
  Frames(4);
  EXPECT_EQ(TextOf("InfoBox"), "只能用数字和小写字母") << "it is long enough";
}

}  // namespace
}  // namespace game
