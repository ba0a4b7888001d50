// The treasure boards: cells, ways, saves, and a stage played to its last chest.
#include "data/seeds/treasure.h"
#include "battle/fight_ui.h"
#include "core/random.h"
#include "core/root/static_root.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/all_seeds.h"
#include "engine/tree/stage.h"
#include "kit/calls.h"
#include "server/treasure/stage.h"
#include "treasure/board/board_view.h"
#include "treasure/board/effects.h"
#include "treasure/board/screen.h"
#include "treasure/forms/daily_box.h"
#include "treasure/forms/direction.h"
#include "treasure/forms/remote_dice.h"
#include "treasure/forms/reward_pick.h"
#include "treasure/forms/rows.h"
#include "treasure/forms/select_area.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/root/goodbye.h"

namespace game {
namespace {

using server::BonDocument;

// Plays treasure boards on map 421, partly on the board's data alone and partly through the
// screen, its forms and the local server. Fresh makes a board in memory and Open enters one on the
// screen; StepOnto then brings the player to a wanted kind of cell, and WaitForTurn or AwaitForm
// waits until the board is free or asks something. A board exists as the client's CurStage, as its
// saved text, and as the file in the server's myTreasure record, and many checks hold one against
// another. Changes made through ChangePlayer touch the server's record, those to CurStage the
// client's, so some tests must set both. Restart signs in anew and shows what was really kept.
constexpr int kMap = 421;

// Each test starts with a player of level 40 who has 900 diamonds and four pets of level 60 in the
// formation; the empty fields of mysave are empty places.
class TreasureTest : public kit::IslandTest {
 protected:
  TreasureTest() {
    ChangePlayer([](BonDocument player) {
      player.Set("level", 40);
      player.Set("FBMoney", 900);
      player.Set("mysave", BonDocument{{"1", "1,,2,,3,,,4"}});
      for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 60);
    });
    Reload();
  }
  DataManager_TreasureMap& Manager() { return *DataManager_TreasureMap::instance(); }
  // The item counts are reset first, so prices and free uses start over with the board. The
  // reference is to the manager's current map: after a board is loaded from its text, ask CurStage
  // again.
  TreasureMap& Fresh() {
    Manager().RefreshItem();
    Manager().CreateMap(kMap);
    return *Manager().curMapData;
  }
  SubScreen_TreasureMap& Open() {
    Random::Seed(11);  // a board with two monsters and all else that the tests step on
    DataManager_TreasureMap::Show();
    AwaitPanel<SelectArea>();
    // The list shows several maps, so the row is found by its MapId and not by its position.
    for (auto* row : StaticRoot::Instance()->root()->GetAllBelow<SelectAreaListItem>()) {
      if (static_cast<SD_TreasureMap*>(row->Data())->MapId == kMap) row->But_OK();
    }
    if (!Manager().is本地存档可用()) Attack();
    WaitForAnswer([] { return bool(SubScreen_TreasureMap::instance); });
    Wait(1);
    // The screen already stands while the server is still being asked, as a refused entry shows,
    // so its presence alone doesn't mean that the board may be used.
    WaitForAnswer([] { return !Stage::Find("WaittingUI"); });
    return *SubScreen_TreasureMap::instance;
  }
  // Used cells stay on the board but are inactive, and they don't count here.
  bool HasCell(int kind) {
    for (auto& row : CurStage().gridLines) {
      if (std::ranges::any_of(row, [&](auto& grid) { return grid->type == kind && grid->IsActive(); }))
        return true;
    }
    return false;
  }
  // Puts the player before a cell of that kind and lets one step be taken.
  void StepOnto(int kind) {
    TreasureMap& stage = CurStage();
    for (auto& row : stage.gridLines) {
      for (auto& grid : row) {
        if (grid->type != kind || !grid->IsActive()) continue;
        // The player is set on the wanted cell only to list its neighbours. DIRECT_NONE matters:
        // with a heading, the way back would be left out.
        stage.player.onGrid = grid;
        stage.player.direct = DIRECT_NONE;
        for (auto& way : stage.GetNextDirect()) {
          if (!way.grid) continue;
          // From the neighbour, the opposite direction leads onto the wanted cell. If the
          // neighbour lies to the east, the single step goes west.
          stage.player.onGrid = way.grid;
          Manager().SetPlayerOnCurGrid();
          SubScreen_TreasureMap::instance->Walk({grid, TreasureMap::GetOpposite(way.direct)}, 1);
          return;
        }
      }
    }
    // Also reached when the cell exists but no way leads from it to a neighbour.
    FAIL() << "no cell of kind " << kind;
  }
  // Parses a copy of the server's text. Changing the returned stage changes nothing at the server
  // unless its text is written back to the record.
  server::Stage AtServer() {
    String file;
    ChangePlayer([&](BonDocument player) { file = player["myTreasure"]["file"].AsString(); });
    return server::Stage(file);
  }
  void WaitForTurn() {
    WaitForAnswer([] { return SubScreen_TreasureMap::instance->tryOperation(); });
  }
  // Closes the game as it stands, and comes back to the board.
  SubScreen_TreasureMap& Restart() {
    SayGoodbye();
    MainData::Clear();
    SignIn();
    DataManager_TreasureMap::Show();
    WaitForAnswer([] { return bool(SubScreen_TreasureMap::instance); });
    Wait(1);
    // Fetched again, since a reference taken before the restart belongs to the screen that was
    // closed.
    return *SubScreen_TreasureMap::instance;
  }
  void AwaitForm(const char* page) {
    WaitForAnswer([&] { return Sees(page); });
    Wait(0.3f);
  }
};

TEST_F(TreasureTest, WaysLeadOnAndNotBack) {
  TreasureMap& stage = Fresh();
  stage.player.onGrid = stage.GetGrid(4, 0);  // "S++++.": down is open
  // Heading east, the way west is the one the player came by, so south is the only way left.
  stage.player.direct = DIRECT_E;
  auto ways = stage.GetNextDirect();
  ASSERT_EQ(ways.size(), 1u);
  EXPECT_EQ(ways[0].direct, DIRECT_S);
  stage.player.onGrid = stage.GetGrid(0, 0);
  stage.player.direct = DIRECT_W;
  ways = stage.GetNextDirect();
  EXPECT_EQ(ways[0].direct, DIRECT_E) << "a dead end sends back";
}

TEST_F(TreasureTest, SavesAreReadBack) {
  TreasureMap& stage = Fresh();
  stage.player.direct = DIRECT_E;
  stage.player.onGrid = stage.GetGrid(2, 0);
  // One change for each part of the save: heading and place, a used cell, a pet's life and an
  // item's count. Each is looked for again after loading.
  stage.GetGrid(1, 0)->SetActive(false);
  if (stage.petInfos.Count() > 0) stage.petInfos[0]->hp = 5;
  Manager().UseItem(TreasureMap_item_id_遥控色子);
  String save = stage.Save地图本地存档();
  std::vector<int> kinds;
  for (auto& row : stage.gridLines) {
    for (auto& grid : row) kinds.push_back(grid->type);
  }
  // No text is passed in: it is read from where the save left it. The broken texts below go into
  // myStageSave for the same reason.
  Manager().CreateMapWithFile();
  TreasureMap& loaded = CurStage();
  size_t i = 0;
  for (auto& row : loaded.gridLines) {
    for (auto& grid : row) EXPECT_EQ(grid->type, kinds[i++]) << i;
  }
  EXPECT_FALSE(loaded.GetGrid(1, 0)->IsActive());
  EXPECT_EQ(loaded.player.onGrid, loaded.GetGrid(2, 0));
  EXPECT_EQ(Manager().Get道具已使用次数(TreasureMap_item_id_遥控色子), 1);
  // Saving the loaded board must give the same text, which also catches a field that none of the
  // checks above names.
  EXPECT_EQ(loaded.Save地图本地存档(), save);
  // A damaged save has to throw and not yield half a board: an empty text, bare separators, cells
  // or a start that cannot be read.
  for (const char* broken : {"", ";;;;;;;", "0,1,2;0,0,0;;421;1,2;0,0,0;0;", "x;0,0,0;;9;1;0,0,0;0;"}) {
    Manager().myStageSave = broken;
    EXPECT_ANY_THROW(Manager().CreateMapWithFile()) << broken;
  }
}

TEST_F(TreasureTest, CellsFromTheirEntries) {
  Fresh();
  // A minus sign gives the same kind of cell already used: 7 and -7 are both kind 7. What follows
  // a colon can change the kind, as 42105 is kind 9 but 42105:5 is kind 5.
  struct {
    const char* entry;
    int kind;
    bool isActive;
  } const cases[] = {{"7", 7, true},         {"-7", 7, false},   {"-1", 1, true},      {"105", 4, true},
                     {"-107:300", 4, false}, {"42105", 9, true}, {"-42102", 2, false}, {"42105:5", 5, true}};
  for (auto& each : cases) {
    Ref<TreasureMapGrid> grid = TreasureMapGrid::CreateGridByInfo(each.entry);
    EXPECT_EQ(grid->type, each.kind) << each.entry;
    EXPECT_EQ(grid->IsActive(), each.isActive) << each.entry;
  }
  // The number before the colon is not enough: 42105:5 is read above, while 42105:9 must throw.
  for (const char* broken : {"29", "x", "99999", "42105:9", ""})
    EXPECT_ANY_THROW(TreasureMapGrid::CreateGridByInfo(broken)) << broken;
  EXPECT_TRUE(TreasureMapGrid_Buff::GetBuffText(18, 5).IsNone());
}

TEST_F(TreasureTest, PricesGrowAndTheFirstDiceIsFree) {
  Manager().RefreshItem();
  EXPECT_EQ(Manager().GetItemLeftTimes(601), 1);
  EXPECT_EQ(Manager().GetPrice(602), 5);
  // The free use doesn't raise the price: it is 2 before any use, still 2 after the free one, then
  // 4 and 6 after the paid ones.
  for (int uses : {2, 2, 4, 6}) {
    EXPECT_EQ(Manager().GetPrice(601), uses);
    Manager().UseItem(601);
  }
}

TEST_F(TreasureTest, AStageIsPlayed) {
  SubScreen_TreasureMap& screen = Open();
  SavePicture("treasure_board");
  EXPECT_EQ(Me().myTreasure->enterTimes, 1);
  Tap("遥控");
  Wait(0.3f);
  SavePicture("treasure_dice");
  Tap("窗口/obj_免费按钮");
  Wait(2.5f);
  // Where the dice lead is left open: a box asks for a choice, other cells simply give the turn
  // back.
  WaitForAnswer([&] { return screen.selectRewardForm->Owner().IsActiveSelf() || screen.tryOperation(); });
  // The screen fades before a fight appears, so looking for FightUI any earlier could miss it.
  WaitUntil([&] { return !TryFind("CameraFadeUI"); });
  if (TryFind("FightUI")) WatchFight(), LeaveFight();  // chance put an enemy there
  if (screen.selectRewardForm->Owner().IsActiveSelf()) screen.selectRewardForm->Btn_Ok();

  // Counts up through the kinds until the board has an active cell of one, so it needs a cell of
  // this kind or of a higher one.
  int purse = TREASUREMAP_GRID_TYPE_小钱箱;
  while (!HasCell(purse)) ++purse;  // the dice may have led to the only small one
  // Read only now, because the cell the dice led to may have paid something too.
  int64_t money = Me().money;
  StepOnto(purse);
  WaitForAnswer([&] { return screen.selectRewardForm->Owner().IsActiveSelf(); });
  Wait(1.8f);
  SavePicture("treasure_boxes");
  // The money is booked on arrival, before any of the boxes is opened.
  EXPECT_GT(Me().money, money);
  screen.selectRewardForm->Open(2);
  Wait(0.5f);
  SavePicture("treasure_boxes_open");
  Tap("trsBtnOk");

  // At half their life the pets can both lose some to the trap and gain some from the healing
  // cell.
  for (const auto& pet : CurStage().petInfos) pet->hp = pet->hpMax / 2;
  StepOnto(TREASUREMAP_GRID_TYPE_陷阱);
  Wait(1);
  WaitForTurn();
  EXPECT_LT(CurStage().petInfos[0]->hp, CurStage().petInfos[0]->hpMax / 2);
  StepOnto(TREASUREMAP_GRID_TYPE_恢复);
  Wait(1);
  WaitForTurn();
  EXPECT_EQ(CurStage().petInfos[0]->hp, CurStage().petInfos[0]->hpMax);

  StepOnto(TREASUREMAP_GRID_TYPE_终极宝箱);
  WaitForAnswer([&] { return screen.dailyBoxForm->Owner().IsActiveSelf(); });
  SavePicture("treasure_end");
  kit::ExpectSameBooks(server);
  // A finished map can be swept from now on, even before the player has left the board.
  EXPECT_GE(Manager().sweepMapId().IndexOf(kMap), 0);
  screen.dailyBoxForm->Callback_Btn_确定();
  WaitForAnswer([] { return !SubScreen_TreasureMap::instance; });
  // With the save gone, the next Show leads to the list of maps and not back to this board.
  EXPECT_FALSE(Manager().is本地存档可用());
  DataManager_TreasureMap::Show();
  AwaitPanel<SelectArea>();
  SavePicture("treasure_maps");
}

TEST_F(TreasureTest, ARefusedStopCanBeMadeAgain) {
  SubScreen_TreasureMap& screen = Open();
  for (int kind : {TREASUREMAP_GRID_TYPE_小钱箱, TREASUREMAP_GRID_TYPE_终极宝箱}) {
    // The server refuses the stop once. The player stays on the cell, the cell stays active, and
    // the map isn't counted as won, so the same stop can be asked for again.
    server.Misbehave("villagecp/treasure2/goto", server::LocalServer::Fault::Denied);
    StepOnto(kind);
    Wait(2);
    WaitForTurn();
    EXPECT_EQ(CurStage().player.onGrid->type, kind);
    EXPECT_TRUE(CurStage().player.onGrid->IsActive()) << kind;
    EXPECT_FALSE(Manager().GetMapState(kMap));
  }
  StepOnto(TREASUREMAP_GRID_TYPE_终极宝箱);
  WaitForAnswer([&] { return screen.dailyBoxForm->Owner().IsActiveSelf(); });
}

// The client was closed before the player had left the stage.
TEST_F(TreasureTest, ANewDayClosesTheLastChestOfAStageThatIsKept) {
  constexpr int kInside = 5;  // diamonds
  Reload();
  // A text, not a reference to the board: both rounds start from it, after the client's data has
  // been cleared.
  String fresh = Fresh().Save地图本地存档();
  int days = 0;
  for (const char* yesterday : {"-42101", "27"}) {  // opened, or a way out since it had been opened before
    ChangePlayer([&](BonDocument player) {
      BonDocument record = player["myTreasure"].AsBonDocument();
      // Marks the last chest as already opened, so diamonds can come from it again only if the new
      // day takes the mark away.
      record.Set("speReward", ",42101");
      record.Set("file", Replace(fresh, "42101", String(yesterday)));
    });
    // One day ahead in the first round and two in the second, so each round signs in on a day of
    // its own.
    server::TurnClock later(++days * kDay);
    MainData::Clear();
    SignIn();
    int diamonds = Me().FBMoney;
    DataManager_TreasureMap::Show();
    WaitForAnswer([] { return bool(SubScreen_TreasureMap::instance); });
    SubScreen_TreasureMap& screen = *SubScreen_TreasureMap::instance;
    WaitForTurn();
    // Finds the chest only if it is there and active again, although the saved text had it opened
    // or replaced by a way out.
    StepOnto(TREASUREMAP_GRID_TYPE_终极宝箱);
    WaitForAnswer([&] { return screen.dailyBoxForm->Owner().IsActiveSelf(); });
    EXPECT_EQ(Me().FBMoney, diamonds + kInside) << yesterday;
    screen.dailyBoxForm->Callback_Btn_确定();
    WaitForAnswer([] { return !SubScreen_TreasureMap::instance; });
  }
}

TEST_F(TreasureTest, DiceThatWereThrownCostAtMostWhatIsLeft) {
  auto& screen = Open();
  // The purse is set at the server and on the client, as both take part in the payment.
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 3); });
  Me().FBMoney = 3;
  // The free throw leaves 3, the next takes 2, the third takes the single diamond that is left,
  // and the fourth goes through with none.
  for (int left : {3, 1, 0, 0}) {  // the first throw is free
    // Dice that are thrown but not yet walked. Moving has to clear the flag, or the same throw
    // would be walked again.
    CurStage().onDic = true;
    screen.InstructionGridMove();
    WaitForServer();
    EXPECT_FALSE(CurStage().onDic);
    EXPECT_EQ(Me().FBMoney, left);
  }
}

TEST_F(TreasureTest, ARefusedEntryLeadsBackToTheMaps) {
  server.Misbehave("villagecp/treasure2/enter", server::LocalServer::Fault::Denied);
  DataManager_TreasureMap::Show();
  AwaitPanel<SelectArea>();
  StaticRoot::Instance()->root()->GetAllBelow<SelectAreaListItem>().front()->But_OK();
  Attack();
  WaitForAnswer([] { return bool(SubScreen_TreasureMap::instance); });
  // The board opens first and closes when the refusal arrives, so both moments are waited for in
  // this order.
  WaitForAnswer([] { return !SubScreen_TreasureMap::instance; });
  Wait(0.5f);
  EXPECT_TRUE(Sees("SelectArea"));
  EXPECT_FALSE(Manager().is本地存档可用());
  EXPECT_EQ(Me().myTreasure->enterTimes, 0);
}

TEST_F(TreasureTest, TheDiceStopWhenThePlayerLeaves) {
  auto& screen = Open();
  screen.Btn_Go();
  WaitUntil([&] { return screen.trsEffect->ChildCount() > 0; });
  Wait(0.9f);  // just before they lie still
  screen.Callback_带指令退出关卡();
  WaitForAnswer([] { return !SubScreen_TreasureMap::instance; });
  // Used only to look into the server's record. A throw that ended after the player had left would
  // have saved the board again.
  ChangePlayer([](BonDocument player) {
    EXPECT_FALSE(player["myTreasure"].AsBonDocument().Contains("file")) << "nor does the board come back";
  });
}

TEST_F(TreasureTest, AFightIsWonAndOneIsLost) {
  SubScreen_TreasureMap& screen = Open();
  StepOnto(TREASUREMAP_GRID_TYPE_怪);
  FightUI& battle = WatchFight();
  ASSERT_TRUE(battle.cfg->IsWin());
  SavePicture("treasure_won");
  EXPECT_FALSE(Sees("TreasureMapFightResultUI/winLoseRoot/win/重播")) << "there is nothing to see again";
  LeaveFight();
  WaitForTurn();
  EXPECT_FALSE(CurStage().player.onGrid->IsActive());
  // Both lists hold the pets in the same order, so client and server are compared index by index.
  for (int i = 0; i < CurStage().petInfos.Count(); ++i)
    EXPECT_EQ(CurStage().petInfos[i]->hp, AtServer().pets[size_t(i)].life);

  ChangePlayer([](BonDocument player) {
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 1);
  });
  // The level is lowered at the server and the life on the client, which makes sure that the
  // second monster wins.
  for (const auto& pet : CurStage().petInfos) pet->hp = 2;
  StepOnto(TREASUREMAP_GRID_TYPE_怪);
  WatchFight();
  WaitForAnswer([&] { return screen.dailyBoxForm->Owner().IsActiveSelf(); });
  Wait(0.5f);
  SavePicture("treasure_lost");
  Tap("trs战斗失败/复活");
  Wait(0.5f);
  // The question comes up only when the revival has to be confirmed, so it is answered if it is
  // there.
  if (TryFind("MessageBox")) Confirm();
  Wait(1);
  EXPECT_EQ(Manager().Get道具已使用次数(TreasureMap_item_id_全体复活), 1) << "the next one costs more";
  SavePicture("treasure_revived");
  WaitForTurn();
  for (const auto& pet : CurStage().petInfos) EXPECT_EQ(pet->hp, pet->hpMax);
}

// Whatever the board was lost by, and whichever pets are in the formation by then.
TEST_F(TreasureTest, ALostBoardAsksForARevivalAgainAfterARestart) {
  enum Cause { kFight, kTime, kTrap };
  constexpr const char* kLost = "SubScreen_TreasureMap/dailyBoxForm/trs战斗失败";
  // One board serves the three rounds, restarts included, so each round goes on from what the last
  // one left.
  Open();
  for (Cause cause : {kFight, kTime, kTrap}) {
    SCOPED_TRACE(cause);
    ChangePlayer([&](BonDocument player) {
      for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 1);
      // Leaves the lambda only: the blessings below are for the round that is lost by time.
      if (cause != kTime) return;
      BonDocument record = player["myTreasure"].AsBonDocument();
      server::Stage stage(record.GetString("file"));
      constexpr int kHarmless = -100'000'000;  // on both sides: nobody falls
      for (int kind = TreasureMapBuff_type_加普攻; kind <= TreasureMapBuff_type_加绝防; ++kind)
        stage.Bless(kind, kHarmless);
      // The stage above is a copy, so the blessings count only once its text is back in the
      // record.
      record.Set("file", stage.Text());
    });
    if (cause != kTime) {
      // Two points of life are little enough for a trap or a fight to fell the pets. In the round
      // lost by time they keep theirs and must outlast the fight.
      for (const auto& pet : CurStage().petInfos) pet->hp = 2;
    }
    StepOnto(cause == kTrap ? TREASUREMAP_GRID_TYPE_陷阱 : TREASUREMAP_GRID_TYPE_怪);
    if (cause != kTrap) {
      const FightReport& report = *WatchFight().cfg->report;
      EXPECT_FALSE(report.win);
      // A fight lost by time leaves the first pet alive, so the board cannot be judged lost by
      // counting fallen pets.
      EXPECT_EQ(report.a->Monsters[0]->HpRemain > 0, cause == kTime);
    }
    AwaitForm(kLost);
    // The first two pets change places in each round: 2 leads after the first, 1 after the second,
    // 2 again after the third. The restart thus always meets another formation than the round
    // began with.
    ChangePlayer([&](BonDocument player) {
      player["mysave"].AsBonDocument().Set("1", cause == kTime ? "1,,2,,3,,,4" : "2,,1,,3,,,4");
    });
    Restart();
    AwaitForm(kLost);
    SavePicture("treasure_lost_again");
    int diamonds = Me().FBMoney;
    Press("SubScreen_TreasureMap", "复活");
    WaitForTurn();
    EXPECT_LT(Me().FBMoney, diamonds);
    for (const auto& pet : CurStage().petInfos) EXPECT_EQ(pet->hp, pet->hpMax);
    // A second restart shows that the server has stored the revival and not only the client.
    Restart();
    WaitForTurn();
    EXPECT_FALSE(Sees(kLost)) << "it was paid for";
  }
}

TEST_F(TreasureTest, WhatEndsABoardComesBackWhenTheServerRefusesOrTheGameWasClosed) {
  constexpr const char *kLost = "SubScreen_TreasureMap/dailyBoxForm/trs战斗失败",
                       *kOut = "SubScreen_TreasureMap/dailyBoxForm/trs副本出口";
  Open();
  for (const auto& pet : CurStage().petInfos) pet->hp = 2;
  StepOnto(TREASUREMAP_GRID_TYPE_陷阱);
  AwaitForm(kLost);
  // Each pair is the request that gets refused and the button that sends it.
  for (auto [route, button] : {std::pair("useItem", "复活"), {"exit", "离开"}}) {
    SCOPED_TRACE(route);
    server.Misbehave(Concat("villagecp/treasure2/", route), server::LocalServer::Fault::Denied);
    Tap(Concat(kLost, "/", button));
    WaitForAnswer([&] { return TryFind("MessageBox"); });
    Wait(0.4f);
    // Where the question's button lies above the form's own.
    Rect ok = OnScreen(Find("MessageBox/window/b_ok"));
    // Off the centre towards the form's button, left for 复活 and right for 离开. At 0.3 of the width
    // and 0.4 of the height the point is still inside the question's button.
    Vec2 at =
        ok.Centre() + Vec2{button == std::string_view("复活") ? -0.3f * ok.w : 0.3f * ok.w, -0.4f * ok.h};
    int asked = Asked(Concat("gs villagecp/treasure2/", route));
    // The first tap answers the question; the second falls on the same spot at once and must not
    // press the form's button behind it and send another request.
    for (int taps = 0; taps < 2; ++taps) TapAt(at), Wait(0.2f);
    AwaitForm(kLost);
    EXPECT_EQ(Asked(Concat("gs villagecp/treasure2/", route)), asked);
    EXPECT_TRUE(CurStage().IsAllDied());
  }
  Tap(Concat(kLost, "/复活"));
  WaitForTurn();
  StepOnto(TREASUREMAP_GRID_TYPE_终极宝箱);
  AwaitForm("SubScreen_TreasureMap/dailyBoxForm/trs完美通关");
  // Closed with the stage won but not left: the board returns with the way out in place of the
  // chest's form.
  Restart();
  AwaitForm(kOut);
  SavePicture("treasure_out");
  Tap(Concat(kOut, "/离开"));
  WaitForAnswer([] { return !SubScreen_TreasureMap::instance; });
  EXPECT_FALSE(Manager().is本地存档可用());
}

// As the shop does when something is to be built.
TEST_F(TreasureTest, ABoardThatAnotherWindowClosedGoesOn) {
  SubScreen_TreasureMap& screen = Open();
  int purse = TREASUREMAP_GRID_TYPE_小钱箱;
  while (!HasCell(purse)) ++purse;
  StepOnto(purse);
  WaitForAnswer([&] { return screen.selectRewardForm->Owner().IsActiveSelf(); });
  screen.selectRewardForm->Btn_Ok();
  WaitForTurn();
  // Kept for its coordinates. The board is loaded anew below, so the cell must be looked up there
  // by place.
  Ref<TreasureMapGrid> used = CurStage().player.onGrid;
  for (const auto& pet : CurStage().petInfos) pet->hp = 2;
  StepOnto(TREASUREMAP_GRID_TYPE_陷阱);
  constexpr const char* kLost = "SubScreen_TreasureMap/dailyBoxForm/trs战斗失败";
  AwaitForm(kLost);
  // Takes the window away with no word from the board, which has to be rebuilt from its save: on
  // the trap, still lost, the purse used.
  FullWindowManager::Instence()->CloseImmediately();
  WaitForAnswer([] { return !SubScreen_TreasureMap::instance; });
  DataManager_TreasureMap::Show();
  AwaitForm(kLost);
  EXPECT_EQ(CurStage().player.onGrid->type, TREASUREMAP_GRID_TYPE_陷阱);
  EXPECT_FALSE(CurStage().GetGrid(used->gridX, used->gridY)->IsActive());
}

TEST_F(TreasureTest, NobodyComesBackWithoutPets) {
  Open();
  SayGoodbye();
  MainData::Clear();
  SignIn();
  // Eight commas make nine empty places, so the formation names no pet while the board itself is
  // still kept.
  ChangePlayer([](BonDocument player) { player["mysave"].AsBonDocument().Set("1", ",,,,,,,,"); });
  Reload();
  DataManager_TreasureMap::Show();
  WaitForServer();
  EXPECT_EQ(TextOf("InfoBox"), "至少要有一只怪兽上阵");
  EXPECT_FALSE(SubScreen_TreasureMap::instance);
}

// The result also closes by itself.
TEST_F(TreasureTest, ALostFightIsLeftOnceWheneverItsButtonIsTapped) {
  // The smallest report the window takes: two empty sides, no moves and an empty result, which is
  // shown as a loss.
  auto report = BonDocument::FromJsonString(R"({"Init": {"A": {}, "B": {}}, "Process": [], "Result": {}})");
  for (float moment = 0.05f; moment < 0.85f; moment += 0.05f) {
    int left = 0;
    auto* result =
        kit::ScreenTest::Open<TreasureMapFightResultUI>("UI/Fight/TreasureMapFightResultUI.prefab");
    result->SetData(FightConfig::Create藏宝阁(report, nullptr, 0, {}), {}, [&] { ++left; });
    Wait(moment);
    // At some moments the button may not be there. Then nothing is tapped, and the window has to
    // close by itself.
    if (Ptr<Node> ok = TryFind("lose/确定")) TapAt(ok->WorldPosition());
    Wait(1);
    // Zero would mean that the window got stuck, two that both the tap and the closing by itself
    // had called back.
    EXPECT_EQ(left, 1) << "after " << moment;
  }
}

TEST_F(TreasureTest, BlessingsPortalsAndForks) {
  TreasureMap& stage = Fresh();
  Ref<TreasureMapGrid> start = stage.GetStartGrid();
  auto put = [&](int way, const char* entry) {
    // A reference into the board's row, so the assignment below replaces the cell itself; the old
    // one is held for its position and index.
    Ref<TreasureMapGrid>& place = stage.gridLines[size_t(start->gridY)][size_t(start->gridX + way)];
    Ref<TreasureMapGrid> grid = TreasureMapGrid::CreateGridByInfo(entry), old = place;
    // A cell made from an entry knows nothing of the board, so position, owner and index are
    // carried over by hand.
    grid->gridX = old->gridX, grid->gridY = old->gridY;
    grid->ownerMap = &stage;
    grid->index = old->index;
    place = grid;
    return grid;
  };
  // 104:2000 is blessing 4 with the strength 2000, and it lies one cell east of the start.
  put(1, "104:2000");
  auto portal = put(2, "8"), hidden = put(3, "42105:5");
  // The portal leads back to the start, so its effect shows in where the player stands. The cast
  // throws if the entry made another kind of cell.
  dynamic_cast<TreasureMapGrid_Portal&>(*portal).sendToGridX = start->gridX;
  dynamic_cast<TreasureMapGrid_Portal&>(*portal).sendToGridY = start->gridY;
  SubScreen_TreasureMap& screen = Open();
  // Opening must go on with the board prepared here; a new one would have none of the three cells.
  ASSERT_EQ(&CurStage(), &stage);
  StepOnto(TREASUREMAP_GRID_TYPE_BUFF);
  Wait(1.5f);
  WaitForTurn();
  ASSERT_TRUE(stage.GetBuff(4));
  EXPECT_EQ(stage.GetBuff(4)->param, 2000);
  EXPECT_EQ(AtServer().blessings, (std::map<int, int>{{4, 2000}}));
  StepOnto(TREASUREMAP_GRID_TYPE_传送门);
  Wait(1.5f);
  WaitForTurn();
  EXPECT_EQ(stage.player.onGrid, start);
  StepOnto(TREASUREMAP_GRID_TYPE_随机);
  WaitForAnswer([&] { return screen.selectRewardForm->Owner().IsActiveSelf(); });
  screen.selectRewardForm->Btn_Ok();
  WaitForTurn();
  EXPECT_FALSE(hidden->IsActive());
  for (auto& row : stage.gridLines) {
    for (auto& grid : row) {
      stage.player.onGrid = grid;
      stage.player.direct = DIRECT_NONE;
      // With no heading, three ways mean a real fork; one such cell is enough for the test.
      if (grid->IsBlock() || stage.GetNextDirect().size() < 3) continue;
      Manager().SetPlayerOnCurGrid();
      screen.TryWalk(1);
      Wait(0.4f);
      SavePicture("treasure_fork");
      int direct = stage.GetNextDirect()[0].direct;
      // Worked out before the tap, because afterwards the player stands elsewhere and the same
      // direction leads to another cell.
      auto next = stage.GetNextGridByDirect(direct).grid;
      // The direction serves as an index here, so the names must stand in the order south, east,
      // north, west.
      Tap(screen.trsEffect->FindDeep(
          std::array{"trsBtn_S", "trsBtn_E", "trsBtn_N", "trsBtn_W"}[size_t(direct)]));
      Wait(1.2f);
      EXPECT_EQ(stage.player.onGrid, next);
      return;
    }
  }
}

// Cell by cell without a hand on the dice; only boxes and forks ask.
TEST_F(TreasureTest, StraightOnToTheEnd) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 90);
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 90);
  });
  Reload();
  SubScreen_TreasureMap& screen = Open();
  Tap(screen.trsBtnRush.Get());
  Confirm();
  // The condition also does the player's part: at each look it closes a box or picks an arrow at a
  // fork, until the last form is open. A whole board gets up to 60 seconds.
  WaitForAnswer(
      [&] {
        EXPECT_FALSE(TryFind("FightUI")) << "fights are not shown";
        if (screen.selectRewardForm->Owner().IsActiveSelf()) screen.selectRewardForm->Btn_Ok();
        if (auto* fork = screen.trsEffect->GetBelow<SelectDirect>()) {
          std::vector<Node*> arrows;
          for (const auto& arrow : {fork->trsBtn_S, fork->trsBtn_E, fork->trsBtn_N, fork->trsBtn_W}) {
            if (arrow->IsActive()) arrows.push_back(arrow.Get());
          }
          Tap(Random::Pick(arrows));
        }
        return screen.dailyBoxForm->Owner().IsActiveSelf();
      },
      60);
  Wait(0.5f);
  SavePicture("treasure_rushed");
  // A lost board opens the same form, so only the map's state proves that the end was reached.
  EXPECT_TRUE(Manager().GetMapState(kMap));
}

TEST_F(TreasureTest, TheWayBackEndsARush) {
  ChangePlayer([](BonDocument player) { player.Set("level", 90); });
  Reload();
  SubScreen_TreasureMap& screen = Open();
  Tap(screen.trsBtnRush.Get());
  Confirm();
  // The rush counts as begun when its question has gone and an effect is running; a tap before
  // that would not interrupt anything.
  WaitUntil([&] { return !TryFind("MessageBox") && screen.HasEffect(); });
  Tap("SubScreen_TreasureMap/回");
  // The first tap only ends the rush. A box the player has just reached still asks, and a stop at
  // a fork also counts as the end.
  WaitForAnswer([&] {
    if (screen.selectRewardForm->Owner().IsActiveSelf()) screen.selectRewardForm->Btn_Ok();
    return screen.buttonGo->Owner().IsActive() || screen.trsEffect->GetBelow<SelectDirect>();
  });
  EXPECT_FALSE(TryFind("MessageBox"));
  // With the rush over, the same button now asks whether to leave.
  Tap("SubScreen_TreasureMap/回");
  EXPECT_TRUE(TryFind("MessageBox"));
}

TEST_F(TreasureTest, AFullBagStopsTheRushUntilThereIsRoom) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 90);
    // Three kinds of things in a bag of two cells, so there is no room from the start.
    player.Set("stuffNumMax", 2);
    player.Set("myGiftStuff", BonDocument{{"801", 5}, {"802", 5}, {"905", 5}});
  });
  Reload();
  SubScreen_TreasureMap& screen = Open();
  // Counts all open questions, so that a second one lying over the first is noticed.
  auto questions = [] { return StaticRoot::Instance()->root()->GetAllBelow<MessageBox>().size(); };
  auto rush = [&] {
    Tap(screen.trsBtnRush.Get());
    Confirm();
    Wait(0.5f);
  };
  rush();
  // The rush's own question was confirmed inside rush, so the one left is about the full bag.
  ASSERT_EQ(questions(), 1u);
  Tap("MessageBox/window/b_n");
  Wait(1);
  EXPECT_EQ(questions(), 0u) << "a no is taken for an answer";
  EXPECT_TRUE(screen.buttonGo->Owner().IsActive());
  rush();
  int cells = Me().stuffNumMax;
  Confirm();
  Frames(3);
  EXPECT_LE(questions(), 1u) << "asked once while the cell is being bought";
  WaitForAnswer([&] { return Me().stuffNumMax > cells; });
  Wait(0.5f);
  EXPECT_EQ(questions(), 0u);
  EXPECT_EQ(Me().stuffNumMax, cells + 1);
}

TEST_F(TreasureTest, AMapIsSwept) {
  ChangePlayer([](BonDocument player) {
    // Replaces the whole record: the map counts as won before, no entry is used up today, and no
    // board is kept.
    player.Set("myTreasure", BonDocument{{"sweepMapId", server::BonArray{kMap}}, {"enterTimes", 0}});
    player.Set("stuffNumMax", 0);
    player.Set("myGiftStuff", BonDocument{{"981", 1}});  // the bag is too full, but what was won is kept
  });
  Reload();
  int64_t gold = Me().money;
  DataManager_TreasureMap::Show();
  AwaitPanel<SelectArea>();
  for (auto* row : StaticRoot::Instance()->root()->GetAllBelow<SelectAreaListItem>()) {
    // The button is active only on rows that can be swept, and here that is the one map in
    // sweepMapId.
    if (row->trsBtnSweep->IsActiveSelf()) Tap(row->trsBtnSweep.Get());
  }
  Confirm();
  WaitForAnswer([&] { return Me().myTreasure->enterTimes == 1; });
  Wait(0.5f);
  SavePicture("treasure_swept");
  std::string won = TextOf("MessageBox/window/msg");
  // The space after the number keeps a shorter sum from matching the start of a longer one, such
  // as 12 in 123.
  EXPECT_NE(won.find(Concat("金币+", Me().money - gold, " ")), won.npos) << won << ", " << Me().money - gold;
  EXPECT_FALSE(Manager().is本地存档可用());
  kit::ExpectSameBooks(server);
  Reload();
  EXPECT_EQ(Me().myTreasure->enterTimes, 1);
}

TEST_F(TreasureTest, AMonthCardClearsTheCooldownForNothing) {
  for (bool hasCard : {false, true}) {
    ChangePlayer([&](BonDocument player) {
      player["myTreasure"].AsBonDocument().Set("enterDateline", server::Now());
      player.Set("FBMoney", 100);
      // An endTime of 0 means no card; the other round has one that runs for another 900 seconds.
      player.Set("mymcard", BonDocument{{"endTime", hasCard ? server::Now() + 900 : 0}});
    });
    Reload();
    Me().Enable()->月卡()->SetEnabled(true);
    SelectArea::Show();
    AwaitPanel<SelectArea>();
    SavePicture(hasCard ? "treasure_rest_free" : "treasure_rest");
    EXPECT_TRUE(Reads("SelectArea").find("今天还能寻宝 3 次") != std::string::npos);
    Tap(Get<SelectArea>("SelectArea")->button_加速.Get());
    // With the card no question appears and the 100 diamonds stay; without it the confirmed price
    // is 10.
    if (!hasCard) Confirm();
    WaitForAnswer([&] { return Manager().Get冷确倒计时() <= 0; });
    EXPECT_EQ(Me().FBMoney, hasCard ? 100 : 90);
    EXPECT_EQ(Reads("seedListView"),
              "天空神殿|通关奖：钻石25|寻宝|沙漠遗迹|通关奖：钻石15|寻宝|古树迷宫|通关奖：钻石10|寻宝|"
              "沉船小岛|通关奖：钻石5|寻宝");
    // Three is the whole day's number, as the panel offered three with none used, so the entry
    // must be turned down.
    Me().myTreasure->enterTimes = 3;
    StaticRoot::Instance()->root()->GetAllBelow<SelectAreaListItem>().front()->But_OK();
    EXPECT_EQ(TextOf("InfoBox"), "今天的寻宝次数用完了");
    kit::ExpectSameBooks(server);
    Get<SelectArea>("SelectArea")->Btn_关闭();
    Wait(0.5f);
  }
}

// --- what the server makes of a stage ---

TEST_F(TreasureTest, ABoardComesBackWithItsBlessingsAndPets) {
  TreasureMap& stage = Fresh();
  stage.GetGrid(1, 0)->SetActive(false);
  server::Stage kept(stage.Save地图本地存档());
  // Client and server write the same board as the same text, on which the exchange between them
  // rests.
  EXPECT_EQ(kept.Text(), stage.Save地图本地存档());
  kept.Bless(1, 2);
  kept.Bless(5, 2000);
  // A second blessing of the same kind replaces the first: 3000 is read back, not 5000.
  kept.Bless(5, 3000);
  // A trap uses up one count of blessing 1: two become one, and the trap sprung at the end removes
  // the entry.
  kept.SpringTrap();
  kept.pets[0].life = 7;
  Manager().myStageSave = kept.Text();
  Manager().CreateMapWithFile();
  EXPECT_EQ(CurStage().GetBuff加无敌()->param, 1);
  EXPECT_EQ(CurStage().GetBuff(5)->param, 3000);
  EXPECT_EQ(CurStage().petInfos[0]->hp, 7);
  kept.SpringTrap();
  EXPECT_FALSE(kept.blessings.contains(1));
}

TEST_F(TreasureTest, PetsFightWhereTheyStandBlessedAndHurt) {
  server.WithWorld([&](server::World& world) {
    BonDocument player = world.Player(Me().uId);
    server::Stage stage(String(";0,0,0;;421;1;0,0,0;0;"));
    // Groups of place, pet and life: pet 4 on place 1 with 300, pet 2 on place 3 with 1, pet 1 on
    // place 5 with 90000. A life of 1 counts as down, so two pets line up.
    stage.SetPets("1,4,300,3,2,1,5,1,90000");  // the second is down
    server::LineUp plain = stage.PetsLineUp(world, player);
    EXPECT_EQ(plain.Count(), 2);
    ASSERT_TRUE(plain.slots[1] && plain.slots[5]);
    EXPECT_EQ(plain.slots[1]->species, player["mypets"]["4"]["pId"].AsInt());
    EXPECT_EQ(plain.slots[1]->traits[server::kLife] - plain.slots[1]->lifeLost, 300);
    // 90000 is more than the pet can have, so it is cut to the full life and nothing counts as
    // lost.
    EXPECT_EQ(plain.slots[5]->lifeLost, 0);
    // Blessing 4 works in ten-thousandths, so 5000 adds half to the attack; 10 and 13 add their
    // plain amounts to momentum and block.
    for (auto [kind, amount] : {std::pair(4, 5000), {10, 50}, {13, 100}}) stage.Bless(kind, amount);
    server::LineUp blessed = stage.PetsLineUp(world, player);
    const server::Combatant &before = *plain.slots[1], &after = *blessed.slots[1];
    EXPECT_EQ(after.traits[server::kAttack], before.traits[server::kAttack] * 3 / 2);
    EXPECT_EQ(after.traits[server::kBlock], before.traits[server::kBlock] + 100);
    EXPECT_EQ(after.momentum, before.momentum + 50);
    EXPECT_EQ(after.traits[server::kDefence], before.traits[server::kDefence]);
  });
}

}  // namespace
}  // namespace game
