// Somebody who taps whatever can be touched, in any order, on a phone's slow line, across midnights, and
// while the server refuses all changes. He begins at any hour of the week, in one of three zones, closes the
// game wherever he is, and shares the device with another player. After every hundred taps the way home must
// be open, and client and server agree there.
//
//   ISLAND_SEED=7 ISLAND_TAPS=5000 scripts/run-tests build/debug/tests/tests --gtest_filter='*RandomPlayer*'
//
// lives another life, and a longer one. The same seed is the same life: its clock, its chance and its answers
// depend on nothing else. When something goes wrong, or with ISLAND_TELL=1, all taps are listed, the last one
// last, and build/debug/pictures/random_player_….png shows what the player saw.
#include <map>
#include <regex>

#include "battle/results/fight_result.h"
#include "core/random.h"
#include "core/root/static_root.h"
#include "core/test_clock.h"
#include "data/player/building.h"
#include "data/player/pet.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/draw/walk.h"
#include "engine/draw/window.h"
#include "engine/resource/resource.h"
#include "engine/widgets/input_field.h"
#include "guide/demo.h"
#include "guide/task_util.h"
#include "kit/calls.h"
#include "kit/own_clock.h"
#include "kit/screens.h"
#include "login/channel/sdk_interface.h"
#include "login/login_ui2.h"
#include "places.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/http.h"
#include "res/res2.h"
#include "server/activities/activities.h"
#include "server/marriage/marriage.h"
#include "server/neighbours/neighbours.h"
#include "server/test_disk.h"
#include "server/village/island.h"
#include "tasks/model/task.h"
#include "ui/boxes/message_box.h"
#include "ui/root/goodbye.h"
#include "village/buildings/building_logic.h"
#include "village/island/drag_layers.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

using namespace game;

namespace {

class RandomPlayerTest : private kit::OwnClock,
                         public kit::ServerCallTest,
                         public testing::WithParamInterface<int> {
 protected:
  // --- the life's beginning ---

  void Begin(int level) {
    setenv("TZ", std::array{"UTC", "CST-8", "EST5EDT,M3.2.0,M11.1.0"}[size_t(Below(3))], 1);
    tzset();
    GoOn(Below(7 * 24) * kHour);  // at any hour of the week
    constexpr int kTaught = 10;   // below it all lessons are still to come
    isNewcomer = level < kTaught;
    SignIn();
    WithPlayer([](server::Call& call) {  // so that a login leads back to the same island
      Account(call.world).Set("roles", server::BonDocument{{call.me["serverId"].AsString(), call.uId()}});
    });
    LoginUI2::firstTime = false;  // and it waits for him
    MainData::loginState = MainData::LoginState::已经登录;
    if (level > 1) {
      WithPlayer([&](server::Call& call) {
        call.me.Set("level", level);
        if (!isNewcomer) server::GrowUp(call.world, call.me, level);
        for (const char* what : {"money", "goodsNum", "YueLi"}) call.me.Set(what, level * 10000);
        for (const char* what : {"FBMoney", "mana", "monBallNum"}) call.me.Set(what, level * 100);
        server::NoteLevelRush(call);  // as with each new level
        if (level > 30) FinishTasks(call);
      });
      Me().mybuildings = Map<int, Ref<TD_Building>>::NewEmpty();
      Me().mypets = Map<int, Ref<TD_Pet>>::NewEmpty();
      Reload();
    }
    Res2::LoadLevel("Scenes/Village.scene");
    Wait(2);
  }

  // All that they open is his. He has a guild, and somebody who raises a pet with him.
  static void FinishTasks(server::Call& call) {
    constexpr int kMainRoad = 51000;
    constexpr int kPartner = 520, kCat = 20802;
    server::Found(call, "友谊之岛");
    server::NewCouplePet(call.world, server::Unite(call.world, call.uId(), kPartner, 2), kCat);
    server::BonDocument mission = call.me.EnsureBonDocument("myMission");
    String finished = mission["finished"].AsString();
    for (const auto& task : MainData::sd_allseeds()->Mission()->Mission) {
      if (task->mId < kMainRoad) finished = Concat(finished, task->mId, ",");
    }
    mission.Set("finished", finished);
    for (const auto& building : server::CopyOf(call.me["mybuildings"].AsBonDocument()))
      server::Open(call, call.me["mybuildings"][building.name].AsBonDocument());
  }
  static server::BonDocument Account(server::World& world) {
    String channel = Concat(U8SDKInterface::Instance()->GetChannelID());
    return world.Account(channel, platform::Device::Instance().id);
  }

  // --- time and answers ---

  void BeforeFrame() override {
    GoOn(kFrame);
    if (slowFrames > 0 && --slowFrames == 0) platform::HttpRequest::HoldAnswers(false);
    ServerCallTest::BeforeFrame();
  }
  void SlowDown() {  // up to 9 seconds; now and then up to 19; much longer, and it counts as lost
    if (slowFrames > 0) return;
    bool isLong = Below(20) == 0;
    Note(isLong ? "very slow answers" : "slow answers");
    slowFrames = Below(isLong ? 570 : 270) + 1;
    platform::HttpRequest::HoldAnswers(true);
  }
  void AnswerNow() {  // and well
    slowFrames = 0;
    platform::HttpRequest::HoldAnswers(false);
    server::FillDisk(false);
  }
  void BeginRefusals() {
    CheckHome();  // afterwards the record comes again, and what was wrong before would be lost
    Note("refusals");
    Refuse();
  }
  void Refuse() {  // but never a new day: two refusals of that force a new login
    constexpr int kUntilHome = 5 * kMinute;
    wasRefused = true;
    server::FillDisk(TimeUtil::LocalMidnight(int64_t(now) + kUntilHome) == MainData::LoginDay);
  }
  void Sleep() {  // now and then until a few seconds before midnight
    AnswerNow();  // else the question would count as lost
    Frames(3);
    double night = double(TimeUtil::NextLocalMidnight(int64_t(now))) - 5;
    const double lengths[] = {kMinute, 10 * kMinute, kHour, night - now};
    now += std::max(0., lengths[Below(4)]);
    Frames(3);
  }

  static int Below(int count) {
    Random::Dice own("random player");
    return Random::Below(count);
  }

  // --- what can be touched ---

  static constexpr const char* kBuilding = "building ";
  struct Target {
    std::string path;
    Vec2 at;
  };
  static std::string PathOf(const Node* node) {
    std::string path;
    for (; node && node != Panels(); node = node->Parent())
      path = node->Name().str() + (path.empty() ? "" : "/") + path;
    return path;
  }
  static bool Answers(Node* node) { return node->GetAbove<HandlesPress>() || node->GetAbove<HandlesClick>(); }
  static bool IsFree(Node* node) {  // a finger would meet it
    Rect seen = OnScreen(node);
    Graphic* hit = seen.w > 4 && seen.h > 4 ? GraphicAt(seen.Centre()) : nullptr;
    return hit && hit->Owner().IsBelow(node);
  }
  // The least tapped of a few that a finger would meet, so that a long list doesn't take all taps.
  std::optional<Target> Choose() {
    std::vector<Graphic*> all;
    Node* menu = PopMenu::instance && Below(2) ? &PopMenu::instance->Owner() : nullptr;
    if (!menu && Below(5)) menu = Begun();
    for (Node* top : menu ? std::vector{menu} : Stage::TopNodes()) {
      for (Graphic* graphic : top->GetAllBelow<Graphic>()) {
        if (graphic->touchable && (Answers(&graphic->Owner()) || Below(20) == 0)) all.push_back(graphic);
      }
    }
    std::optional<Target> best;
    for (int tries = 0, met = 0; tries < 60 && met < 6 && !all.empty(); ++tries) {
      Graphic* graphic = all[size_t(Below(int(all.size())))];
      Rect seen = OnScreen(&graphic->Owner());
      if (seen.w < 2 || seen.h < 2 || GraphicAt(seen.Centre()) != graphic) continue;
      Target target{PathOf(&graphic->Owner()), seen.Centre()};
      ++met;
      if (!best || TimesTapped(target) < TimesTapped(*best)) best = target;
    }
    return best;
  }
  // The window opened last: most things take several taps there.
  static Node* Begun() {
    Node* last = nullptr;
    for (Node* panel : Panels()->Children()) {
      if (panel->IsActive() && panel->Name() != "VillageUILoader" && !panel->Get<PopMenu>()) last = panel;
    }
    return last;
  }
  int& TimesTapped(const Target& target) {
    std::string kind = target.path;
    if (!kind.starts_with(kBuilding)) std::erase_if(kind, isdigit);  // rows are numbered
    return tapped[kind];
  }
  std::optional<Target> ChooseBuilding() {
    if (!TaskUtil::IsVillageShown()) return {};
    std::vector<Target> free;
    for (BuildingLogic* building : View().Buildings()) {
      Rect seen = OnScreen(building->Get教学点击块());
      if (seen.w < 2 || seen.h < 2 || GraphicAt(seen.Centre())) continue;
      free.push_back({Concat(kBuilding, building->buildingInfo->bId), seen.Centre()});
    }
    std::optional<Target> best;
    for (int tries = 0; tries < 6 && !free.empty(); ++tries) {
      const Target& target = free[size_t(Below(int(free.size())))];
      if (!best || TimesTapped(target) < TimesTapped(*best)) best = target;
    }
    return best;
  }

  // --- the player's hands ---

  static Vec2 Anywhere() {
    Vec2 size = Stage::ScreenSize();
    return {(float(Below(1000)) / 1000 - 0.5f) * size.x, (float(Below(1000)) / 1000 - 0.5f) * size.y};
  }
  void Note(std::string what) { deeds.push_back(std::move(what)); }
  void TapTarget(const std::optional<Target>& target) {
    if (!target) return;
    ++TimesTapped(*target);
    Note(target->path);
    TapAt(target->at);
  }
  void TapSomewhere() {  // some windows read the finger themselves
    Vec2 at = Anywhere();
    Graphic* hit = GraphicAt(at);
    Note("somewhere: " + (hit ? PathOf(&hit->Owner()) : "the island"));
    TapAt(at);
  }
  void TapAndAgain(const std::optional<Target>& target) {
    TapTarget(target);
    Wait(float(Below(4)) * 0.1f);
    if (target) Note("once more: " + target->path), TapAt(target->at);
  }
  // What waits for a tap may have to come into view first.
  std::optional<GuideTouch> Told() {
    auto touch = NextTouch();
    auto isSeen = [&] {
      Vec2 half = Stage::ScreenSize() * 0.5f;
      return std::abs(touch->from.x) < half.x && std::abs(touch->from.y) < half.y;
    };
    if (!touch || isSeen()) return touch;
    Wait(0.6f);
    touch = NextTouch();
    return touch && isSeen() ? touch : std::nullopt;
  }
  void Obey(const GuideTouch& touch) {
    Graphic* hit = GraphicAt(touch.from);
    Note("as told: " + (hit ? PathOf(&hit->Owner()) : "the island"));
    touch.from == touch.to ? TapAt(touch.from) : DragAt(touch.from, touch.to);
  }
  void Act() {
    if (Below(3) == 0) SlowDown();
    int what = Below(100);
    auto told = Told();
    if (told && what < 30) return Obey(*told);
    bool isFree = !Begun() || Below(5) == 0;  // else he goes on where he is
    if (what < 40 && isFree && VisitBuilding()) return;
    if (what < 76) return TapTarget(Choose());
    if (what < 82) return TapAndAgain(Choose());
    if (what < 84) return TapTwice();
    if (what < 88) return Leave();
    if (what < 89) return GoBack();
    if (what < 90) return TapSomewhere();
    if (what < 92) {
      auto from = Choose();
      Vec2 to = Anywhere();
      Note("drag " + (from ? from->path : "the island"));
      return DragAt(from ? from->at : Anywhere(), to);
    }
    if (what < 93) return TapTwice();
    if (what < 94) return Disturb();
    if (what < 96) return Note("type"), Type(std::array{"1", "小岛", "99999"}[size_t(Below(3))]);
    if (what < 97) return Note("wheel"), TurnWheel(float(Below(7) - 3), Anywhere());
    if (what < 98) return ChangePlayers(), LogOut();
    if (what < 99) return BeginRefusals();
    Note("sleep");
    Sleep();
  }
  // Or any screen: with everything open, some task or shortcut leads there.
  bool VisitBuilding() {
    if (GetParam() == 60 && TaskUtil::IsVillageShown() && Below(3) == 0) {
      std::vector<std::string_view> screens = kit::Screens();
      std::erase(screens, "BuildingListView");  // it leads to a building, and waits for that
      std::erase(screens, "EscortRewardBox");   // it greets a ship that has come back
      std::erase(screens, "GuildActPetUI");     // its building opens with a higher hall
      std::string_view name = screens[size_t(Below(int(screens.size())))];
      return Note("open " + std::string(name)), OpenScreen(name), true;
    }
    GoAbout();
    auto building = ChooseBuilding();
    TapTarget(building);
    if (building && Below(10) == 0) Note("move it"), DragAt(building->at, Anywhere());
    return building.has_value();
  }
  void GoAbout() {
    if (TaskUtil::IsVillageShown() && Below(2)) LookAt(5 + Below(30), 5 + Below(30));
  }
  void LookAt(int gx, int gy) {  // what covers the island keeps it still, and so does a lesson
    if (!GraphicAt({}) && View().dragLayers->dragAllow) View().CameraSetCenter(gx, gy);
  }
  void Leave() {
    if (Node* end = Closing()) TapTarget(Target{PathOf(end), OnScreen(end).Centre()});
  }
  void TapTwice() {  // with two fingers, of which one may rest until the other has tapped
    auto one = Choose(), other = Choose();
    if (!one || !other) return;
    Note("two fingers: " + one->path + " and " + other->path);
    Down(one->at, 0);
    Down(other->at, 1);
    bool restsFirst = Below(2) == 0;
    restsFirst ? Up(other->at, 1) : Up(one->at, 0);
    Wait(float(Below(4)) * 0.2f);
    restsFirst ? Up(one->at, 0) : Up(other->at, 1);
  }

  void Disturb() {
    if (Below(2)) return ChangePlayers(), CloseGame();
    Note("another program"), LoseFocus();
  }
  void GoBack() {  // and says whether he leaves; or presses again, and the question stays open
    Note("back key");
    Press(kKeyBack);
    Wait(0.5f);
    if (Below(4) == 0) return Press(kKeyBack);
    const char* answer = Below(2) ? "b_y" : "b_n";
    for (auto* box : Panels()->GetAllBelow<MessageBox>()) {
      Node* button = box->Owner().FindDeep(answer);
      if (IsFree(button)) return TapTarget(Target{PathOf(button), OnScreen(button).Centre()});
    }
  }

  void LogOut() {
    for (const char* button : {"设置", "Setting/窗口/listTrs/系统/出"}) {
      Node* node = TryFind(button);
      if (!node || !IsFree(node)) return;
      TapTarget(Target{PathOf(node), OnScreen(node).Centre()});
      Wait(0.6f);
    }
  }
  // Even in the middle of something. It reopens with the login.
  void CloseGame() {
    Note("close the game");
    SayGoodbye();
    AnswerNow();  // an answer that is still on its way ends with the program, and so does a window
    WaitForServer();
    Wait(1);
    Window::Open({"tests", Window::Size(), false, false});
    Res2::LoadLevel("Scenes/Login.scene");
    LogIn();
  }
  // Whoever leaves by the settings comes back by the login's own button.
  void ComeBack() {
    if (Window::IsClosing()) return CloseGame();
    if (deeds.empty() || deeds.back().find("Setting/窗口/listTrs/系统/出") == std::string::npos) return;
    AnswerNow();  // the game waits for what is on its way
    WaitForServer();
    if (!Stage::Find("Village")) LogIn();
  }
  void LogIn() {
    Note("log in");
    AnswerNow();
    const char* start = "LoginUI/switcher/开始页/start";
    WaitForAnswer([&] { return TryFind(start); });
    Wait(0.5f);
    Tap(start);
    WaitForAnswer([] { return Stage::Find("Village"); });
    Wait(2);
  }

  // Two share the device, and the next login is the other one's: first a newcomer's.
  void ChangePlayers() {
    if (GetParam() == 60 || Below(3) > 0) return;  // a life checked after a restart has one player
    Note("another player");
    WithPlayer([&](server::Call& call) {
      server::BonDocument account = Account(call.world);
      account.Set("roles", std::exchange(others, server::CopyOf(account["roles"].AsBonDocument())));
    });
  }

  // --- the way home ---

  // The topmost button that closes a window or a battle's result, or leads back or home.
  static Node* Closing() {
    // Anew each time: a login forgets the pictures of before.
    const Ref<Sprite> ends[] = {Load<Sprite>("UI/Common/close.png"), Load<Sprite>("UI/Common/back.png")};
    Node* last = nullptr;
    for (auto* button : Panels()->GetAllBelow<Selectable>()) {
      Node* node = &button->Owner();
      auto* image = node->Get<Image>();
      bool isEnd = image && (image->picture == ends[0] || image->picture == ends[1]);
      isEnd |= node->Name() == "回家" || (node->Name() == "确定" && node->GetAbove<FightResultUI>());
      if (!isEnd) continue;
      if (IsFree(node)) last = node;
    }
    return last;
  }
  bool IsHome() {
    if (!TaskUtil::IsVillageShown() || MainData::othersRole) return false;
    for (int tries = 0; tries < 8; ++tries) {
      auto building = ChooseBuilding();
      if (tries == 3) LookAt(18, 18);  // he may have moved to the island's edge
      if (!building) {
        Wait(0.2f);
        continue;
      }
      Ptr<PopMenu> before = PopMenu::instance;
      TapTarget(building);
      Wait(0.5f);
      if (PopMenu::instance && PopMenu::instance != before) return true;
    }
    return false;
  }
  void StepHome(int step) {
    if (TryFind("WaittingUI")) return;
    bool isLost = step % 8 == 7;  // what he has tried leads nowhere
    if (Node* end = isLost ? nullptr : Closing())
      TapTarget(Target{PathOf(end), OnScreen(end).Centre()});
    else if (auto told = Told(); told && !isLost)
      Obey(*told);
    else
      TapTarget(Choose());
  }
  bool GoHome() {
    Note("--- home");
    AnswerNow();
    for (int step = 0; step < 100 && !HasFailed(); ++step) {
      if (IsHome()) return true;
      StepHome(step);
      ComeBack();
      Wait(0.8f);
    }
    return false;
  }

  // --- what must hold ---

  bool HasFailed() {
    if (!HasFailure() && TryFind("LoginUI")) ADD_FAILURE() << "thrown out to the login";
    return !kit::FirstError().empty() || HasFailure();
  }
  void CheckHome() {
    bool isHome = GoHome();
    if (HasFailed()) return;
    ASSERT_TRUE(isHome) << "no way home; open: " << OpenScreens();
    if (std::exchange(wasRefused, false)) {  // what is booked before the answer stays until a new login
      Me().myGiftStuff = Map<int, int>::NewEmpty();
      Reload();
    }
    std::vector<std::string> differences;
    for (int seconds = 0; seconds < 20; ++seconds) {  // what has been won may still be on its way
      Wait(1);
      differences = kit::DifferentBooks(server);
      if (differences.empty()) return;
    }
    for (const std::string& difference : differences) ADD_FAILURE() << difference;
  }

  // --- after a restart ---

  // What each screen says, at a moment and with a luck of its own.
  std::map<std::string_view, std::string> ReadScreens(double from) {
    // Of what is left: an answer may fall into the next one.
    static const std::regex seconds(":\\d\\d\\b(?!:)");
    std::map<std::string_view, std::string> said;
    for (std::string_view name : kit::Screens()) {
      SetClock(now = from += kMinute);
      Frames(2);
      Random::Seed(kit::Seed() + uint32_t(from / kMinute));  // requests with the same salt are taken for one
      OpenScreen(name);
      WaitForServer();
      Wait(1);
      for (Node* panel : Panels()->Children()) {
        if (panel->IsActive() && panel->Name() != "VillageUILoader")
          said[name] += std::regex_replace(kit::Read(*panel), seconds, "");
      }
      kit::CloseAll();
      Wait(0.5f);
    }
    return said;
  }
  static void Copy(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::filesystem::remove_all(to);
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
  }
  // The player saw changes that the server then refused.
  void ForgetRefused() {
    kit::CloseAll();
    Wait(0.5f);
    // A first tap may close a building's menu, and no more.
    for (int tries = 0; tries < 3 && Stage::Find("Village"); ++tries) LogOut();
    ComeBack();
    kit::CloseAll();
  }
  // Client and server start again from what they have saved, and the player looks again.
  void ExpectTheSameAfterARestart() {
    constexpr kit::MayDiffer kMayDiffer[] = {
        {"AddFriendBox", ""},               // who is recommended
        {"ChatChannelBox", ""},             // it opens with the page that was seen last
        {"ChatChannelBox_IM", ""},          // a test's player joins the chat by the login's button alone
        {"CoupleHouseUI", "loginTime1"},    // the restart is a login, too
        {"DailyTarget", "每日目标倒计时"},  // it follows leaps of the clock later
        {"Guild", "tx最后上线时间"},        // others have come meanwhile
        {"GuildMain", "tx最后上线时间"},
        {"LoveHouse", "loginTime1"},
        {"Message", "数字"},  // what the system told counts as read
        {"Message", "新 shows"},
    };
    now = double(TimeUtil::NextLocalMidnight(int64_t(now))) + 10 * kHour;
    CheckHome();
    if (std::ranges::count(deeds, "refusals") > 0) ForgetRefused();
    ReadScreens(now);  // looking takes marks away
    const double then = now + kHour;
    const std::filesystem::path kept = std::filesystem::temp_directory_path() / "kept";
    std::filesystem::create_directories(kept);
    server.WithWorld([&](server::World& world) { ASSERT_TRUE(world.SaveTo(kept / "world.json")); });
    Copy(platform::PersistentFolder(), kept / "data");
    Copy(platform::CacheFolder(), kept / "cache");
    // As they were accepted; from the next login on by their numbers.
    Me().TaskManager()->tasks_已接.Sort([](const auto& a, const auto& b) { return a->id < b->id; });
    auto before = ReadScreens(then);
    LogOut();
    WaitForAnswer([&] { return TryFind("LoginUI"); });
    Copy(kept / "data", platform::PersistentFolder());
    Copy(kept / "cache", platform::CacheFolder());
    server::LocalServer next({.data = SOURCE_DIR "/server", .file = kept / "world.json", .isWatched = true});
    setenv("ISLAND_SERVER", next.Host().c_str(), 1);
    GSHttp::Clear(), GUCHttp::Clear(), GWHttp::Clear();
    SetClock(now = then);
    ComeBack();
    kit::CloseAll();  // the notices
    auto after = ReadScreens(then);
    for (const auto& [name, said] : before) {
      std::string difference = kit::Difference(name, said, after[name], kMayDiffer);
      EXPECT_TRUE(difference.empty()) << name << difference;
    }
  }

  void Tell() {
    std::printf("The player of level %d:\n", GetParam());
    for (const std::string& deed : deeds) std::printf("  %s\n", deed.c_str());
    std::string picture = SavePicture(Concat("random_player_", GetParam(), "_", kit::Seed()));
    std::printf("  and saw %s\n", picture.c_str());
  }

  int slowFrames = 0;
  bool wasRefused = false;
  server::BonDocument others;  // islands
  std::map<std::string, int> tapped;
  std::vector<std::string> deeds;
};

TEST_P(RandomPlayerTest, FindsHomeWithTheRightPurse) {
  const char* asked = getenv("ISLAND_TAPS");
  const int taps = asked ? std::atoi(asked) : 100;
  Begin(GetParam());
  for (int i = 1; i <= taps && !HasFailed(); ++i) {
    Act();
    ComeBack();
    Wait(float(Below(5)) * 0.2f);  // sometimes at once
    if (i % 100 == 0) CheckHome();
  }
  if (GetParam() == 60 && !HasFailed()) ExpectTheSameAfterARestart();
  if (HasFailed() || getenv("ISLAND_TELL")) Tell();
}

INSTANTIATE_TEST_SUITE_P(Levels, RandomPlayerTest, testing::Values(1, 8, 20, 60, 120));

}  // namespace
