// The events with stages: a monster to fence in, and treasures to dig up.
#include <algorithm>

#include "activities/catching/ranking.h"
#include "activities/catching/screen.h"
#include "activities/digging/ranking.h"
#include "activities/digging/screen.h"
#include "activities/mining/mine_menu.h"
#include "core/game_util.h"
#include "core/random.h"
#include "core/reflect/bon_util.h"
#include "data/player/catching.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "kit/calls.h"
#include "net/client_saves.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/root/goodbye.h"

namespace game {
namespace {

using server::BonDocument;
using Logic = MiniGame001_Logic;

// --- the monster's mind ---

std::vector<int> Board(std::initializer_list<int> blocked, int monster = 60) {
  // The board has 11 rows of 11 cells, and a cell's index is row * 11 + column, so 60 is the
  // centre at row 5, column 5. The monster is set last and wins over a block on the same cell.
  std::vector<int> cells(121, Logic::kFree);
  for (int i : blocked) cells[size_t(i)] = Logic::kBlocked;
  cells[size_t(monster)] = Logic::kMonster;
  return cells;
}

TEST(MonsterMind, HeadsForTheBorder) {
  Logic logic;
  logic.InitData(Board({}));
  for (int i : {0, 1, 2, 3, 4}) {
    // path is the number of steps to the nearest border: in row 5, column 3 has 3, and so has
    // column 7 on the other side.
    EXPECT_EQ(logic.At(5, i).path, i);
    EXPECT_EQ(logic.At(5, 10 - i).path, i);
  }
  EXPECT_EQ(logic.At(5, 4).cost, 5) << "one neighbour is the monster";
  std::map<int, int> ways;
  // From the centre six neighbours are equally good. 1600 of 3200 is a half and 100 is 1/32, which
  // fits a coin toss for each later candidate: the first one found has to survive five of them.
  for (int i = 0; i < 3200; ++i) ++ways[logic.getBestLocation()->Index()];
  ASSERT_EQ(ways.size(), 6u);
  EXPECT_NEAR(ways[50], 1600, 200) << "the later ones more often";
  EXPECT_NEAR(ways[49], 100, 60);
  // One step from the border there is no doubt.
  logic.InitData(Board({}, 12));
  // Cell 12 is row 1, column 1, so a border cell is right beside it.
  EXPECT_TRUE(Logic::IsBorder(logic.getBestLocation()->Index()));
}

TEST(MonsterMind, IsCaughtOnceItIsFencedIn) {
  Logic logic;
  // The neighbours of 60 are 49, 50, 59, 61, 71 and 72. Five are blocked here, so 72 is the only
  // way out, and updateCost(72) closes it.
  logic.InitData(Board({49, 50, 59, 61, 71}));
  EXPECT_FALSE(logic.IsCaught());
  ASSERT_EQ(logic.getBestLocation()->Index(), 72);
  logic.updateCost(72);
  EXPECT_TRUE(logic.IsCaught());
  EXPECT_EQ(logic.getBestLocation(), nullptr);
  // In a larger pen it can still walk, to where it has the most room.
  logic.InitData(Board({37, 38, 39, 40, 48, 51, 58, 62, 69, 74, 70, 81, 82, 83, 84, 73, 47, 36, 41}));
  // Caught means that no way leads to the border, not that the monster can't move: inside a closed
  // pen it still gets a next cell, one marked as cut off.
  if (logic.IsCaught()) {
    ASSERT_TRUE(logic.getBestLocation());
    EXPECT_TRUE(logic.getBestLocation()->IsCutOff());
  }
}

TEST(MonsterMind, LeavesAFreeCellBehind) {
  Logic logic;
  logic.InitData(Board({}, 60));
  // A copy, because its row and column are needed after the move has changed the board.
  const Logic::Location next = *logic.getBestLocation();
  logic.catAutoGo(next);
  logic.updateCost(0);
  // A path of 100 marks a cell that can't be entered, such as the one the monster stands on. The
  // cell it has left must be below that again, and its new cell must have it.
  EXPECT_GE(logic.At(5, 5).path, 0);
  EXPECT_LT(logic.At(5, 5).path, 100) << "free again";
  EXPECT_EQ(logic.At(next.row, next.col).path, 100);
}

// --- treasures ---

TEST(Treasures, TheNearestOneCounts) {
  // Nine cells make a board of 3 by 3, and 99 means that no treasure is left to find. The distance
  // is the larger of the row and column differences: from cell 1 (row 0, column 1) to cell 8 (row
  // 2, column 2) it is 2, not 3.
  std::vector<int> cells(9, kCovered);
  EXPECT_EQ(Get最近宝藏距离(cells, 5), 99);
  cells[8] = kTreasure;
  EXPECT_EQ(Get最近宝藏距离(cells, 1), 2);
  EXPECT_EQ(Get最近宝藏距离(cells, 5), 1);
  cells[8] = kFoundTreasure;
  EXPECT_EQ(Get最近宝藏距离(cells, 5), 99);
  for (int i = 0; i < 20; ++i) {
    // The places are drawn at random, hence the repeats. The first cell must stay without a
    // treasure, and other tests dig there when they need an empty one.
    std::vector<int> hidden = HideTreasures(4, 9);
    EXPECT_EQ(std::ranges::count(hidden, kTreasure), 4);
    EXPECT_EQ(hidden[0], kCovered);
  }
}

// --- the events ---

class EventsTest : public kit::IslandTest {
 protected:
  // Closes the game if it is still open, loads the player again and opens the game anew. Tests
  // change the player on the server, or the kept progress, between two calls and count on that
  // reload.
  template <class T>
  T* OpenGame(const char* name, const Argument& argument = {}) {
    if (T* open = Panels()->GetBelow<T>()) {
      open->Btn_关闭();
      WaitForAnswer([] { return !Panels()->GetBelow<T>(); });
    }
    MainData::role ? Reload() : SignIn();
    T* screen = OpenPanel<T>(name, argument);
    // The screen is ready for taps only after its state machine has left None.
    WaitForAnswer([&] { return screen->sm.curState != T::State::None; });
    if (Node* rules = TryFind("活动说明面板"); rules && rules->IsActive())
      SavePicture(Concat(name, "_rules"));
    Wait(1);
    return screen;
  }
  // Blocks cells, so that the monster stands alone.
  void TouchCell(MiniGame001& game, int index) {
    Tap(&game.customAreaView->GetItemByData(game.itemList[index].Get())->Owner());
    Wait(0.1f);
    // One pass with the mask switched off is enough to make this false for good; a missing mask
    // counts as covered, since outside a lesson there is none. The loop ends when the game takes
    // input again.
    bool isCovered = true;
    WaitUntil([&] {
      Node* cover = TryFind("GuideMask/上");
      isCovered &= !cover || cover->IsActive();
      return !game.block->IsActiveSelf();
    });
    EXPECT_TRUE(isCovered) << "the lesson's mask blinks";
  }
  void DigAt(MiniGame002& game, int index) {
    // The map counts its cells from 1, logicData from 0.
    Tap(&game.map->At(index + 1).selectable->Owner());
    WaitForAnswer([&] { return !game.block->IsActiveSelf(); });
  }
  void CheckRanking(const char* panel) {
    Tap("排行榜");
    WaitForServer();
    auto* ranking = Get<ListView>(panel);
    ASSERT_TRUE(ranking);
    EXPECT_GT(ranking->dataSource.Count(), 3);
    int own = 0, rank = 0;
    for (int i = 0; i < ranking->dataSource.Count(); ++i) {
      auto* row = As<MiniGameRankData>(ranking->dataSource[i]);
      own += row->role->uId == Me().uId;
      // Equal ranks may follow each other, so 1, 2, 2, 4 passes, but a rank must not be lower than
      // the one before it.
      EXPECT_GE(row->rank, rank);
      rank = row->rank;
    }
    EXPECT_EQ(own, 1) << "who has passed a stage has a place";
    SavePicture(panel);
    Tap(&Get<RoleHeadUI>(panel)->Owner());
    Wait(0.4f);
    EXPECT_TRUE(TryFind("PopButtonGroup"));
  }
  // Without such a cell this returns the size of the board, which is no valid index, so callers
  // must know that one is left.
  static int FirstOf(const MiniGame002& game, int kind) {
    return int(std::ranges::find(game.logicData, kind) - game.logicData.begin());
  }
};

TEST_F(EventsTest, AMonsterIsFencedInForAPet) {
  auto* game = OpenGame<MiniGame001>("MiniGame001");
  SavePicture("catch_rules");
  Tap("好");
  Wait(0.5f);
  SavePicture("catch_main");
  Tap("开始");
  WaitForAnswer([&] { return game->sm.curState == MiniGame001::State::游戏; });
  Wait(0.5f);
  SavePicture("catch_ready");
  WaitUntil([&] { return !TryFind("MiniGameReady"); });
  SavePicture("catch_board");
  EXPECT_FALSE(game->gameIsOver);
  // Leaving keeps the board.
  int before = game->monsertIndex;
  // Taps the first free cell and stops as soon as a step has been counted, so exactly one cell
  // gets blocked and the monster answers with one move.
  for (int i = 0; i < 121 && game->recordData().curStep == 0; ++i) {
    if (game->itemList[i]->mapData() == Logic::kFree) TouchCell(*game, i);
  }
  EXPECT_NE(game->monsertIndex, before);
  SavePicture("catch_step");
  // A copy, to be compared with the board after leaving the game and coming back.
  std::vector<int> board = game->recordData().gameDatas.Data();
  Tap("回");
  Wait(0.4f);
  Tap("开始");
  Wait(0.4f);
  EXPECT_EQ(game->recordData().gameDatas.Data(), board);
  EXPECT_EQ(game->recordData().curStep, 1);
  // All around it, but for one cell.
  int at = game->monsertIndex, pets = Me().mypets.Count();
  std::vector<int> fence(121, Logic::kBlocked);
  fence[size_t(at)] = Logic::kMonster;
  int gap = at + 1;
  fence[size_t(gap)] = Logic::kFree;
  // The board is put into the record, and leaving and starting again makes the game take it up.
  // The monster has one free cell beside it and all the others are blocked, so the stage is won
  // without another tap.
  game->recordData().gameDatas.Data() = fence;
  Tap("回");
  Wait(0.4f);
  Tap("开始");
  Wait(0.2f);
  ReadDialogue();
  SavePicture("catch_won");
  // maxStage is the stage to be played next: 1 for a beginner, 2 after the first win.
  EXPECT_EQ(Me().myCatchCat->maxStage, 2);
  EXPECT_GE(Me().mypets.Count(), pets);
  WaitUntil([&] { return Sees("GachaPet/mine_缩放节点/关闭按钮"); });
  Tap("GachaPet/mine_缩放节点/关闭按钮");
  Wait(1);
  SavePicture("catch_second");
  EXPECT_EQ(game->sm.curState, MiniGame001::State::主界面);
  // There is one entry for each stage won, holding the steps it took. The only tap of this test
  // makes it 1.
  EXPECT_EQ(game->recordData().steps.Data(), std::vector<int>{1});
  CheckRanking("MiniGame001_Rank");
  Reload();
  EXPECT_EQ(Me().myCatchCat->maxStage, 2);
}

TEST_F(EventsTest, AMonsterAtTheBorderIsGone) {
  auto* game = OpenGame<MiniGame001>("MiniGame001");
  Tap("好");
  Wait(0.3f);
  Tap("开始");
  WaitForAnswer([&] { return game->sm.curState == MiniGame001::State::游戏; });
  WaitUntil([&] { return !TryFind("MiniGameReady"); }, 8);
  std::vector<int> open(121, Logic::kFree);
  // The monster stands one step from the border, and the cell blocked below, 60, is far away, so
  // its next move takes it there.
  open[12] = Logic::kMonster;
  game->recordData().gameDatas.Data() = open;
  Tap("回");
  Wait(0.4f);
  Tap("开始");
  Wait(0.4f);
  TouchCell(*game, 60);
  // Closing the game doesn't save it.
  SayGoodbye();
  // Without a role OpenGame signs in again, as after a real restart, so what follows rests on what
  // was kept before.
  MainData::Clear();
  game = OpenGame<MiniGame001>("MiniGame001");
  Tap("好");
  Wait(0.3f);
  // Measured while the button can be seen, because the dialogue covers it during the taps below.
  Vec2 start = OnScreen(Find("开始")).Centre();
  Tap("开始");
  WaitForAnswer([&] { return TryFind("Dialogue"); });
  // Each round taps twice on the button's place, so a tap that ends the dialogue is followed by
  // one that could start the game again by accident. The limit of 20 keeps a dialogue that never
  // ends from hanging the test.
  for (int taps = 0; TryFind("Dialogue") && taps < 20; ++taps) {
    Wait(0.5f);
    TapAt(start);
    Wait(0.2f);
    TapAt(start);  // the button lies there again once the dialogue has ended
  }
  Wait(0.5f);
  EXPECT_EQ(game->sm.curState, MiniGame001::State::主界面);
  // The escape has cost one attempt, the stage stays the same and the lost board is not kept.
  EXPECT_EQ(Me().myCatchCat->rebornTimes, 4);
  EXPECT_EQ(TextOf("text_复活次数"), "剩余机会：4");
  EXPECT_EQ(Me().myCatchCat->maxStage, 1);
  EXPECT_FALSE(game->recordData().HasBoard());
  // Without attempts one can be bought.
  ChangePlayer([](BonDocument player) { player["myCatchCat"].AsBonDocument().Set("rebornTimes", 0); });
  game = OpenGame<MiniGame001>("MiniGame001");
  Tap("好");
  Wait(0.3f);
  Tap("开始");
  Wait(0.2f);
  EXPECT_EQ(TextOf("InfoBox"), "机会用完了，可以买一次");
  SavePicture("catch_buy");
  int diamonds = Me().FBMoney;
  Tap("obj_购买按钮");
  Confirm();
  // Five diamonds buy one attempt, and with an attempt in hand the button to buy is hidden again.
  EXPECT_EQ(Me().FBMoney, diamonds - 5);
  EXPECT_EQ(Me().myCatchCat->rebornTimes, 1);
  EXPECT_FALSE(game->obj_购买按钮->IsActiveSelf());
}

TEST_F(EventsTest, TheMainScreenLeadsToThem) {
  EnterIsland();
  Wait(1);
  SavePicture("events_listed");
  std::vector<std::string> listed = Texts("活动列表");
  for (const char* name : {"怪兽抓抓乐", "宝藏挖挖乐"}) EXPECT_TRUE(std::ranges::count(listed, name)) << name;
  auto* list = Get<ListView>("活动列表");
  // The monster's event has to be the first entry of the list, since the wait below expects that
  // very game.
  Tap(&list->GetItem(0)->Owner());
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/MiniGame001") != nullptr; });
}

TEST_F(EventsTest, AtTheWeekendTheMainScreenShowsMore) {
  for (bool isWeekend : {false, true}) {
    // The second pass turns the clock three days on, the first leaves it alone. The object lives
    // for one pass, so the shifts don't add up.
    server::TurnClock saturday(isWeekend ? 3 * 86400 : 0);
    EnterIsland();
    Wait(1);
    EXPECT_EQ(std::ranges::count(Texts("活动列表"), "藏宝阁"), isWeekend);
    EXPECT_EQ(Find("obj_玩家加成_双倍经验")->IsActive(), isWeekend);
  }
}

TEST_F(EventsTest, PractisingIsFree) {
  auto* game = OpenGame<MiniGame001>("MiniGame001");
  Tap("好");
  Wait(0.3f);
  Tap("教学");
  Wait(0.5f);
  SavePicture("catch_lesson");
  EXPECT_EQ(game->sm.curState, MiniGame001::State::教学);
  for (int i : {49, 73, 93, 60, 72}) {
    // The monster may have moved onto a listed cell, and the lesson may end before the list does,
    // so both are checked before each tap.
    if (game->itemList[i]->mapData() == Logic::kFree && !game->gameIsOver) TouchCell(*game, i);
  }
  SavePicture("catch_learnt");
  ReadDialogue();
  EXPECT_EQ(game->sm.curState, MiniGame001::State::主界面);
  // A lesson must leave no kept record behind, or the real game would go on from it.
  EXPECT_TRUE(Me().客户端保存数据获取(GD_Role::MySaveType::小游戏抓猫).IsEmpty());
}

TEST_F(EventsTest, TreasuresAreDugUpAndGoIntoTheBag) {
  auto* game = OpenGame<MiniGame002>("MiniGame002");
  Tap("好");
  Wait(0.5f);
  SavePicture("dig_main");
  Tap("开始");
  Wait(0.3f);
  WaitUntil([&] { return !TryFind("MiniGameReady"); }, 8);
  SavePicture("dig_board");
  ASSERT_EQ(game->logicData.size(), 25u);
  // The first cell never hides a treasure, so this dig shows a number.
  DigAt(*game, 0);
  Wait(0.2f);
  SavePicture("dig_number");
  EXPECT_EQ(game->logicData[0], kDugEmpty);
  int treasure = FirstOf(*game, kTreasure);
  // Not DigAt, which waits until the game takes input again: the picture is to be taken while the
  // found treasure is still being shown.
  Tap(&game->map->At(treasure + 1).selectable->Owner());
  WaitForAnswer([&] { return game->map->At(treasure + 1).state == kFoundTreasure; });
  Wait(0.3f);
  SavePicture("dig_treasure");
  WaitUntil([&] { return !game->block->IsActiveSelf(); });
  EXPECT_EQ(Me().myActMine->isEntry, 1);
  Frames(2);
  // One of two treasures is left after two digs, the empty cell and the treasure.
  EXPECT_EQ(TextOf("text_游戏中信息"), "剩余宝藏：1/2\n总步数：2");

  // Another day, it goes on where it was left.
  game = OpenGame<MiniGame002>("MiniGame002");
  Tap("好");
  Wait(0.3f);
  Tap("开始");
  Wait(0.5f);
  SavePicture("dig_again");
  EXPECT_EQ(game->logicData[size_t(treasure)], kFoundTreasure);
  // The number under the first cell is kept under key 0, while the map knows that cell as 1.
  EXPECT_EQ(game->map->At(1).text_最近距离->GetText(),
            String(Concat(game->recordData().gameDatasNumDic.Get(0))));
  DigAt(*game, FirstOf(*game, kTreasure));
  ReadDialogue();
  SavePicture("dig_second");
  EXPECT_EQ(game->recordData().maxStage, 2);
  // Two digs before the game was opened again and one after it: the count of steps goes on with
  // the board.
  EXPECT_EQ(game->recordData().steps.Data(), std::vector<int>{3});
  kit::ExpectSameBooks(server);
  CheckRanking("MiniGame002_Rank");
}

// A player gets what the chest holds even if he leaves at once, and only once if he stays.
TEST_F(EventsTest, ATreasureIsBookedWhoeverSeesIt) {
  constexpr int kThings = 80;  // of 100 draws the first ones are money
  enum { Stays, LeavesBeforeTheAnswer, LeavesAfterIt };
  for (int hand : {Stays, LeavesBeforeTheAnswer, LeavesAfterIt}) {
    ChangePlayer([](BonDocument player) {  // who has dug nothing yet
      player.EnsureBonDocument("mysave").Set("11", "");
      player.Remove("myActMine");
    });
    auto* game = OpenGame<MiniGame002>("MiniGame002");
    if (Sees("活动说明面板")) Tap("好");
    Wait(0.5f);
    Tap("开始");
    Wait(0.3f);
    WaitUntil([&] { return !TryFind("MiniGameReady"); }, 8);
    // other falls only on draws that fit, so hand 0 takes the first draw of 80 or more, hand 1 the
    // second and hand 2 the third.
    int other = hand;  // or the same numbers would make new requests look like old ones
    SetLuck("villagecp/actMine/digUp", [&] { return Random::Below(100) >= kThings && other-- == 0; });
    // The things held before are added and those held afterwards taken away, so a gain makes the
    // sum negative.
    int things = 0;
    for (auto [id, count] : Me().myGiftStuff) things += count;
    Node* cell = &game->map->At(FirstOf(*game, kTreasure) + 1).selectable->Owner();
    // The server gives no answer inside this block, so going back here surely comes before the
    // answer.
    WhileSilent([&] {
      Tap(cell);
      if (hand != LeavesBeforeTheAnswer) return;
      FullWindowManager::Instence()->Back();
      Wait(1);
    });
    Frames(3);
    if (hand == LeavesAfterIt) FullWindowManager::Instence()->Back();
    Wait(5);
    EXPECT_EQ(!TryFind("MiniGame002"), hand != Stays);
    for (auto [id, count] : Me().myGiftStuff) things -= count;
    EXPECT_LT(things, 0) << hand;
    kit::ExpectSameBooks(server);
  }
}

TEST_F(EventsTest, WhoAnswersAQuestionTwiceTouchesNoCellBelowIt) {
  auto answer = [&] {  // such as whether he leaves the game
    // Both buttons are tried, and the box has empty callbacks, so a counted step can only come
    // from a tap that went through to the board.
    for (const char* button : {"MessageBox/window/b_n", "MessageBox/window/b_y"}) {
      MessageBox::Show("", "", [] {}, [] {});
      Wait(0.5f);
      DoubleTap(button, 0.2f);
      Wait(0.7f);
    }
  };
  auto begin = [&] {
    Tap("好");
    Wait(0.5f);
    Tap("开始");
    WaitForAnswer([&] { return TryFind("MiniGameReady"); });
    WaitUntil([&] { return !TryFind("MiniGameReady"); }, 8);
  };
  auto* digging = OpenGame<MiniGame002>("MiniGame002");
  begin();
  answer();
  EXPECT_EQ(digging->recordData().totalStep, 0);
  digging->Btn_关闭();
  Wait(1);
  auto* catching = OpenGame<MiniGame001>("MiniGame001");
  begin();
  // With the blocks removed, a stray tap would land on a free cell and count as a step, instead of
  // being ignored on a blocked one.
  for (const auto& cell : catching->itemList) {
    if (cell->mapData() == Logic::kBlocked) cell->SetMapData(Logic::kFree);
  }
  answer();
  EXPECT_EQ(catching->recordData().curStep, 0);
}

TEST_F(EventsTest, ATreasureIsFoundThoughTheServerRefuses) {
  auto* game = OpenGame<MiniGame002>("MiniGame002");
  Tap("好");
  Wait(0.5f);
  Tap("开始");
  Wait(0.3f);
  WaitUntil([&] { return !TryFind("MiniGameReady"); }, 8);
  // The fault is set before the tap, so the dig itself is refused. The cell must still turn into a
  // found treasure and the board must take input again.
  server.Misbehave("villagecp/actMine/digUp", server::LocalServer::Fault::Denied);
  int treasure = FirstOf(*game, kTreasure);
  Tap(&game->map->At(treasure + 1).selectable->Owner());
  WaitForAnswer([&] { return game->map->At(treasure + 1).state == kFoundTreasure; });
  WaitUntil([&] { return !game->block->IsActiveSelf(); });
  if (TryFind("MessageBox")) {
    Wait(0.4f);
    Tap("MessageBox/window/b_ok");
    Wait(0.4f);
  }
  DigAt(*game, 0);
  EXPECT_EQ(game->logicData[0], kDugEmpty) << "play goes on";
  // As if the server had never heard of the treasure.
  ChangePlayer([](server::BonDocument player) { player["myActMine"].AsBonDocument().Set("found", 0); });
  DigAt(*game, FirstOf(*game, kTreasure));
  ReadDialogue();
  CheckRanking("MiniGame002_Rank");
}

// A kept board counts only for its own event and stage.
TEST_F(EventsTest, OldBoardsAreForgotten) {
  SignIn();
  MiniGame002RecordData digging;
  digging.maxStage = 4;
  digging.gameDatas = List<int>{kTreasure, kCovered, kCovered, kCovered};
  // Written without the event's time, this record belongs to another event, so the game starts at
  // stage 1. KeepProgress then saves the same record for the current one, and stage 4 is accepted.
  String kept = GameUtil::字符串加密(BonUtil::ToBon(digging).ToJsonString());  // of the time 0
  客户端保存数据(GD_Role::MySaveType::小游戏挖矿, kept, 2);
  auto* game = OpenGame<MiniGame002>("MiniGame002");
  EXPECT_EQ(game->recordData().maxStage, 1);
  KeepProgress(GD_Role::MySaveType::小游戏挖矿, digging, 2);
  game = OpenGame<MiniGame002>("MiniGame002");
  EXPECT_EQ(game->recordData().maxStage, 4);
  if (Sees("好")) Tap("好");
  Wait(0.4f);
  Tap("开始");
  Wait(0.4f);
  // Four cells are too few for stage 4, so the stage is kept but a new board is laid out.
  EXPECT_GT(game->logicData.size(), 4u) << "that board was no whole one";

  MiniGameRecordData catching;  // won, but the client died before it could be written down
  catching.gameDatas = List<int>::NewEmpty();
  catching.gameDatas.Data() = Board({49, 50, 59, 61, 71, 72});
  OpenGame<MiniGame001>("MiniGame001");
  KeepProgress(GD_Role::MySaveType::小游戏抓猫, catching, 2);
  // The kept record has to reach the server before the player is changed there.
  WaitForServer();
  // The server is at stage 2 while the kept board, with the monster fenced in, is from stage 1. If
  // that board were used, the second stage would be won at once.
  ChangePlayer([](BonDocument player) { player["myCatchCat"].AsBonDocument().Set("maxStage", 2); });
  auto* hunt = OpenGame<MiniGame001>("MiniGame001");
  ASSERT_TRUE(hunt->recordData().HasBoard());
  Tap(hunt->Owner().FindDeep("开始"));
  WaitForAnswer([&] { return hunt->sm.curState == MiniGame001::State::游戏; });
  Wait(0.5f);
  EXPECT_FALSE(TryFind("Dialogue")) << "nothing is won yet";
  EXPECT_EQ(hunt->recordData().maxStage, 2);
}

TEST_F(EventsTest, AfterTheLastStageItBeginsAnewForDiamonds) {
  SignIn();
  MiniGame002RecordData done;
  // With ten stages done only the reset is left, which costs 20 diamonds and goes back to stage 1.
  done.maxStage = 10;
  KeepProgress(GD_Role::MySaveType::小游戏挖矿, done, 2);
  auto* game = OpenGame<MiniGame002>("MiniGame002");
  SavePicture("dig_done");
  int diamonds = Me().FBMoney;
  Tap("obj_重置按钮");
  Confirm();
  WaitForAnswer([&] { return game->recordData().maxStage == 1; });
  EXPECT_EQ(Me().FBMoney, diamonds - 20);
}

TEST_F(EventsTest, TwoFingersZoomTheBoard) {
  auto* game = OpenGame<MiniGame002>("MiniGame002", true);
  float whole = game->map->Zoom();
  Vec2 centre = game->map->Owner().WorldRect().Centre();
  // Puts two fingers at equal distances left and right of the centre and moves them, so the zoom
  // changes by to / from. 100 to 120 gives 1.2 times; 50 to 250 would give 5 times but stops at
  // 1.5; 250 to 20 stops at the whole board.
  auto spread = [&](float from, float to) {
    for (float side : {-1.f, 1.f}) Down(centre + Vec2{side * from, 0}, side > 0);
    for (float side : {-1.f, 1.f}) Move(centre + Vec2{side * to, 0}, side > 0);
    Frames(2);
    for (float side : {-1.f, 1.f}) Up(centre + Vec2{side * to, 0}, side > 0);
    Frames(2);
  };
  spread(100, 120);
  EXPECT_NEAR(game->map->Zoom(), whole * 1.2f, 0.01f);
  spread(50, 250);
  EXPECT_EQ(game->map->Zoom(), 1.5f) << "no nearer";
  spread(250, 20);
  EXPECT_EQ(game->map->Zoom(), whole) << "no farther";
  Down(centre);  // the thumb rests
  Down(centre + Vec2{60, 0}, 1);
  Move(centre + Vec2{90, 0}, 1);
  // Only one finger moves here: the gap grows from 60 to 90, which is 1.5 times.
  EXPECT_NEAR(game->map->Zoom(), whole * 1.5f, 0.01f);
  Up(centre + Vec2{90, 0}, 1);
  Frames(2);
  Up(centre);
  Frames(2);
  EXPECT_EQ(game->recordData().totalStep, 0) << "that was no digging";
  // A plain tap afterwards must dig, which shows that the zooming has left no finger behind.
  TapAt(centre);
  EXPECT_EQ(game->recordData().totalStep, 1);
}

TEST_F(EventsTest, TheMineTeachesWithMarks) {
  SignIn();
  OpenPanel<MineMenuView>("MineWorldView");
  Tap("But_Help");
  auto* game = AwaitPanel<MiniGame002>();
  EXPECT_EQ(game->sm.curState, MiniGame002::State::练习);
  // A board with a single treasure in the middle, at row 2, column 2, so that the marks can be
  // worked out. The map must be built again, as it still shows the old board.
  game->logicData = std::vector<int>(25, kCovered);
  game->logicData[12] = kTreasure;
  game->map->CrateMap(game->logicData);
  DigAt(*game, 0);
  Wait(0.2f);
  SavePicture("dig_lesson");
  for (int i = 0; i < 25; ++i) {
    // The distance from the cell just dug, which shows a 2. Cells at exactly 2 may hide the
    // treasure and get a mark, nearer ones can't and are locked, and farther ones stay open
    // without a mark.
    int distance = std::max(i / 5, i % 5);
    EXPECT_EQ(game->map->At(i + 1).教学问号->IsActiveSelf(), distance == 2) << i;
    EXPECT_EQ(game->map->At(i + 1).selectable->interactable, distance >= 2) << i;
  }
  DigAt(*game, 12);
  ReadDialogue();
  WaitUntil([&] { return !Stage::Find("StaticRoot/GameUI/MiniGame002"); });
  EXPECT_TRUE(Stage::Find("StaticRoot/GameUI/MineUI")->IsActive());
}

}  // namespace
}  // namespace game
