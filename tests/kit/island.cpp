/*
 * Signs a player in to the local server and plays the island by taps, so that a test can change
 * the player's record and see what the client makes of it. Changes are written straight into the
 * server's world; the client learns of them when Reload asks for the island, which EnterIsland
 * does for a player already signed in. A null MainData::role means that nobody is signed in, and
 * WithPlayer and EnterIsland then sign in first. A battle runs through WatchFight and then
 * LeaveFight, which needs the result still open.
 */
#include "kit/island.h"

#include <cmath>

#include "battle/fight_ui.h"
#include "battle/results/fight_result.h"
#include "core/root/sounds.h"
#include "core/root/static_root.h"
#include "data/player/daily_target.h"
#include "data/player/dungeon.h"
#include "data/player/ladder.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/server_config.h"
#include "data/seeds/tasks.h"
#include "engine/draw/groups.h"
#include "engine/draw/walk.h"
#include "engine/sound/sound.h"
#include "engine/widgets/selectable.h"
#include "login/enter_game.h"
#include "marriage/wedding/wedding_save.h"
#include "net/requests/manor.h"
#include "server/call.h"
#include "server/village/island.h"
#include "ui/lists/list_view_item.h"
#include "ui/widgets/small_widgets.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace kit {

using namespace game;

static Ref<AccountSaveData> Tester() {
  auto account = New<AccountSaveData>();
  account->platform = "Guest";
  account->id = "tester";
  account->auth = "token";
  return account;
}

void IslandTest::SignIn() {
  // Both callbacks hold this local by reference, so the function must wait for each answer before
  // it goes on.
  bool done = false;
  EnterGame::GetRoles(*Tester(), [&](GameCmdContext&) { done = true; });
  WaitForAnswer([&] { return done; });
  // Without this the second wait would end at once, on the flag left by the first answer.
  done = false;
  EnterGame enter{.clientver = MainData::VERSION, .lang = "cn", .account = Tester()};
  enter.done = [&](bool) { done = true; };
  enter.Start(*MainData::sd_allseeds2->servers.Get(1));
  WaitForAnswer([&] { return done; });
  ASSERT_TRUE(MainData::role);
  WeddingSave::Instance()->Load(MainData::role->uId);  // the last test's player had the same id
  MainData::role->显示公告 = false;                    // its window would cover the island
  // Comes after the role is there: SkipLessons goes through WithPlayer, which would call SignIn
  // again without one.
  if (!isNewcomer) SkipLessons();
}

void IslandTest::SkipLessons() {
  String finished = "";
  for (const auto& lesson : MainData::sd_allseeds()->Mission()->MissionGuide) {
    // A comma follows each id, the last one too: lessons 3 and 4 give "3,4,".
    finished = Concat(finished, lesson->mId, ",");
  }
  ChangePlayer([&](server::BonDocument player) {
    player.EnsureBonDocument("myMission").Set("finished", finished);
    for (const auto& building : player["mybuildings"].AsBonDocument())  // the nests have filled meanwhile
      building.value.AsBonDocument().Set("settlementDate", 0);
    server::BonDocument formations = player.EnsureBonDocument("mysave");
    // Eight commas part nine places, so ",,,,1,,,," puts 1 in the fifth, the middle one. A
    // formation that names someone already is left as it is.
    if (formations["1"].AsString() == ",,,,,,,,") formations.Set("1", ",,,,1,,,,");
    if (player["myformation"].AsString() == ",,,,,,,,") player.Set("myformation", ",,,,1,,,,");
  });
  Reload();
}

void IslandTest::ChangePlayer(const std::function<void(server::BonDocument)>& change) {
  WithPlayer([&](server::Call& call) { change(call.me); });
}

// Needs the role's uId to find the record, hence the sign-in. The documents are passed by value,
// yet what a callback sets in them reaches the player's record; ChangePlayer and Build rely on
// this.
void IslandTest::WithPlayer(const std::function<void(server::Call&)>& act) {
  if (!MainData::role) SignIn();
  server.WithWorld([&](server::World& world) {
    server::Call call{world, server::BonDocument(), world.Player(MainData::role->uId), ""};
    act(call);
  });
}

void IslandTest::Reload() {
  bool done = false;
  GSHttp::Instance()->Send(New<UL_manor_index>(), [&](GameCmdContext&) { done = true; });
  WaitForAnswer([&] { return done; });
}

server::BonDocument IslandTest::Building(int mybId, int bId, const char* place) {
  return {{"mybId", mybId}, {"bId", bId},          {"bLevel", 1},          {"coordinate", place},
          {"isConfirm", 1}, {"settlementDate", 0}, {"settlementMoney", 0}, {"inputcId", 0}};
}

// The kind also serves as the record's id, so building the same kind again replaces the first:
// Build(4001, 3) writes key "4001" at level 3. The record is stored before Open is called with it.
// The client is not told; that takes a Reload or EnterIsland.
void IslandTest::Build(int bId, int level) {
  WithPlayer([=](server::Call& call) {
    server::BonDocument building = Building(bId, bId, "18,18");
    building.Set("bLevel", level);
    call.me.EnsureBonDocument("mybuildings").Set(Concat(bId), building);
    server::Open(call, building);
  });
}

void IslandTest::EnterWith(std::initializer_list<server::BonDocument> buildings) {
  ChangePlayer([&](server::BonDocument player) {
    server::BonDocument byId;
    // Keyed by mybId, so of two records with the same one the later stays.
    for (const server::BonDocument& building : buildings) byId.Set(building["mybId"].AsString(), building);
    player.Set("mybuildings", byId);
  });
  // Emptied by hand, so that what the client holds after the reload has come from the server and
  // not from the sign-in.
  Me().mybuildings = Map<int, Ref<TD_Building>>::NewEmpty();
  EnterIsland();
}

// A ChangePlayer made beforehand has signed in already, so its changes arrive through the Reload
// here.
void IslandTest::EnterIsland() {
  if (!MainData::role)
    SignIn();
  else
    Reload();
  OpenText("VillageUILoader: VillageUILoader anchor=fill tag=GuideTask");  // as in the village's scene
  Frames(8);
}

Node* IslandTest::Panels() {
  return StaticRoot::Instance()->gameUIRoot();
}

// Asks for more than one unit each way, so a sliver left over by a mask does not count.
bool IslandTest::IsSeen(Node* node) {
  Rect seen = OnScreen(node);
  return seen.w > 1 && seen.h > 1 && CanvasGroup::AlphaOf(node) > 0;
}

std::vector<std::pair<std::string, Node*>> IslandTest::ButtonsIn(Node* panel) {
  std::vector<std::pair<std::string, Node*>> buttons;
  for (auto* button : panel->GetAllBelow<Selectable>()) {
    Node* node = &button->Owner();
    // A button counts only if the graphic at the middle of its visible part is its own; one that
    // is covered there is left out.
    Graphic* hit = button->IsInteractable() && IsSeen(node) ? GraphicAt(OnScreen(node).Centre()) : nullptr;
    if (!hit || !hit->Owner().IsBelow(node)) continue;
    std::string path;
    for (; node != panel; node = node->Parent()) {
      auto* row = node->Get<ListViewItem>();
      // A list row goes by its type, not its node's name, so that its rows share a path: a button
      // Buy in rows of type BagRow is "BagRow/Buy" in each, and only the first is kept.
      path = (row ? row->GetType().Name() : node->Name().str()) + (path.empty() ? "" : "/") + path;
    }
    bool isKnown = std::ranges::any_of(buttons, [&](const auto& each) { return each.first == path; });
    // Asks for the owner again, as the loop has moved `node` up to the panel.
    if (!isKnown) buttons.emplace_back(path, &button->Owner());
  }
  return buttons;
}

FarmWorldView& IslandTest::View() {
  return *FarmWorldView::instance;
}

GD_Role& IslandTest::Me() {
  return *MainData::role;
}

int IslandTest::CountedToday(std::string_view target) {
  if (!Me().myDailyTarget) Me().myDailyTarget = New<TD_DailyTarget>();
  Me().myDailyTarget->InitLoad();
  MainData::sd_allseeds()->DailyTarget()->showTime = 1;  // as on the island
  for (const auto& each : Me().myDailyTarget->myDailyTarget()) {
    if (each->op() == target) return each->CurTimes();
  }
  ADD_FAILURE() << "no such target: " << target;
  return 0;
}

BuildingLogic* IslandTest::Building(int bId) {
  for (BuildingLogic* building : View().Buildings()) {
    // Compared without the sign, so a building whose bId is -4001 is found as 4001 too.
    if (std::abs(building->buildingInfo->bId) == bId) return building;
  }
  ADD_FAILURE() << "no building " << bId;
  return nullptr;
}

void IslandTest::TapBuilding(int bId) {
  BuildingLogic* building = Building(bId);
  if (!building) return;
  Vec2 place = building->buildingInfo->GetGPos(), size = building->buildingInfo->GetSize();
  // The middle cell, rounded down: a building at 18 that is 3 wide gives 19.
  int gx = int(place.x + size.x / 2), gy = int(place.y + size.y / 2);
  View().CameraSetCenter(gx, gy);
  Wait(0.7f);
  // Half a cell below the point that GridToWorld gives. It is turned into a world position only
  // after the wait, when the camera has moved.
  Vec2 cell = FarmWorldView::GridToWorld(gx, gy) - Vec2{0, FarmWorldView::FARM_GRILD_HEIGHT / 2.f};
  TapAt(View().trsBuildingRoot->ToWorld(cell));
  Frames(2);
}

void IslandTest::TapMenu(const char* command) {
  ASSERT_TRUE(PopMenu::instance) << "no menu is open";
  Wait(0.7f);  // the buttons rise
  Node* button = PopMenu::instance->trsButtonGroup->Find(command);
  ASSERT_TRUE(button) << command;
  Tap(button);
  Frames(2);
}

void IslandTest::ReadDialogue() {
  WaitForAnswer([this] { return TryFind("Dialogue"); });
  // Looks again after the pause, since the dialogue may have closed by itself and a Tap on a
  // missing node fails the test. After twenty rounds it stops without a failure.
  for (int taps = 0; TryFind("Dialogue") && taps < 20; ++taps) {
    Wait(0.5f);
    if (TryFind("Dialogue")) Tap("Dialogue");
    Wait(0.3f);
  }
}

void IslandTest::Attack() {
  WaitForAnswer([this] { return TryFind("Buzhen") || TryFind("FightUI"); });
  if (!TryFind("Buzhen")) return;
  Wait(0.5f);
  // Chosen by what can be seen, not by what exists, because tapping a button that is switched off
  // fails the test.
  Tap(Sees("Buzhen/布阵") ? "Buzhen/布阵/Buzhen进攻/UI_按钮_绿l" : "Buzhen/副本/进攻/UI_按钮_绿l");
  WaitForServer();
}

// What a result can name.
static std::map<std::string, int64_t> Holdings() {
  const GD_Role& me = *MainData::role;
  std::map<std::string, int64_t> held{
      {"gold", me.money}, {"food", me.goodsNum}, {"crystals", me.YueLi}, {"orange diamonds", me.Orange}};
  // The prefix keeps ids apart from the currencies, and ExpectWhatIsNamed must build the same
  // keys: id 12 is "thing 12" in both.
  for (auto [id, count] : me.myGiftStuff) held[Concat("thing ", id)] = count;
  return held;
}

// The record counts only after a win, the reward in either case, and their gold is added up. With
// 100 gold before, 50 in the record and 20 in the reward, at least 170 must be there now; more is
// accepted, as other income may come in. Amounts of zero are skipped, and a thing not held before
// counts as 0.
static void ExpectWhatIsNamed(const FightConfig& fight, std::map<std::string, int64_t> before) {
  std::map<std::string, int64_t> named;
  if (const TD_DunFightRecord* won = fight.IsWin() ? fight.record.Get() : nullptr) {
    named = {{"gold", won->Amt}, {"food", won->Food}, {"crystals", won->YueLi}};
    for (auto [id, count] : won->giftStuff) named[Concat("thing ", id)] = count;
  }
  if (const TD_Reward* reward = fight.reward.Get())
    named["gold"] += reward->Gold, named["orange diamonds"] += reward->Orange;
  auto now = Holdings();
  for (auto& [what, amount] : named) {
    if (amount > 0 && now[what] < before[what] + amount)
      ADD_FAILURE() << "the result names " << amount << " " << what << ", and " << now[what] - before[what]
                    << " came";
  }
}

FightUI& IslandTest::WatchFight() {
  // Taken before the attack, so that nothing the battle brings is counted as already held.
  auto before = Holdings();
  Attack();
  Ptr<FightUI> battle;
  WaitForAnswer([&] {
    Node* window = TryFind("FightUI");
    battle = window ? window->Get<FightUI>() : nullptr;
    return battle && battle->fs;
  });
  // The skip is pressed only once the battle itself runs; the result then gets 300 seconds of game
  // time instead of the usual five.
  WaitUntil([&] { return battle->sm.curState == FightUI::State::战斗; });
  battle->OnSkipFightClick();
  WaitUntil([&] { return battle->sm.curState == FightUI::State::奖励; }, 300);
  Wait(0.6f);
  // A replay's result is not compared with what the player holds.
  if (!battle->cfg->isReplay) ExpectWhatIsNamed(*battle->cfg, before);
  if (auto* result = Panels()->GetBelow<FightResultUI>()) {
    EXPECT_EQ(result->winOrLoseSFX->Get<AudioSource>()->clip->path,
              battle->cfg->IsWin() ? "sounds/battle_won.wav" : "sounds/battle_lost.wav");
  }
  return *battle;
}

void IslandTest::LeaveFight() {
  auto* result = Panels()->GetBelow<FightResultUI>();
  ASSERT_TRUE(result) << "no result is shown";
  for (Node* page : result->winLoseRoot->Owner().Children()) {
    // Only the page switched on is tapped. Tap ignores a null node, so a page without this button
    // shows up as the wait below running out.
    if (page->IsActive()) Tap(page->FindDeep("确定"));
  }
  WaitUntil([this] { return !TryFind("FightUI"); });
  Wait(0.4f);
}

}  // namespace kit
