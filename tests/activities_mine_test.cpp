// The mine: its map, its rules, and a player who digs.
#include "activities/mining/mine_manager.h"
#include "activities/mining/mine_menu.h"
#include "activities/mining/mine_view.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "engine/draw/window.h"
#include "kit/calls.h"
#include "kit/flick.h"

namespace game {
namespace {

using server::BonDocument;

// Checks the mine from its map file up to whole digs by tap. Some tests work on MineMapData and
// the price rules alone; the others open the view, tap cells and wait until the answer has changed
// the map. Map data, menu and world view hang together through MineWorldView::instance, which
// becomes null when the player leaves, so a view must be fetched again after that. Digging has a
// delay: a cell counts as dug before its ore has left the list, and many tests wait for the
// remaining count for this reason.
class MineTest : public kit::IslandTest {
 protected:
  // A small map: "#" hides the next ore, "." nothing. Ores are 811, 812 … with the numbers 1, 2 …
  Ref<MineMapData> Map(std::initializer_list<const char*> rows) {
    // Both strings are filled in one pass, row by row, since the file wants all cells first and
    // the ores after them. Each piece brings its own leading bar.
    std::string types, ores;
    int count = 0, gy = 0, side = int(rows.size());
    for (const char* row : rows) {
      // The map is square: the number of rows is also the width, so every row must have at least
      // that many characters.
      for (int gx = 0; gx < side; ++gx) {
        types += row[gx] == '#' ? "|1" : "|0";
        if (row[gx] != '#') continue;
        ++count;
        // Four fields for each ore: id, number, column, row. The second ore in the middle of a 3
        // by 3 map becomes "|812|2|1|1".
        ores += Concat("|", 810 + count, "|", count, "|", gx, "|", gy);
      }
      ++gy;
    }
    // The text goes into the player's record because ConstructMap takes no argument and reads it
    // from there. A player must therefore be signed in before Map is called.
    Me().myMine->file = Concat(side, types, "|", count, ores);
    auto map = New<MineMapData>();
    map->ConstructMap();
    return map;
  }
  void BuildMine() {
    Build(Building_矿井, 5);
    Reload();
  }
  // The panel that is opened is the menu; the world view comes along with it and is reached
  // through its instance. The pointer is good only until the player leaves the mine.
  MineWorldView* OpenMine() {
    BuildMine();
    OpenPanel<MineMenuView>("MineWorldView");
    return MineWorldView::instance.Get();
  }
  // GridToWorld gives the top corner of a cell. Going 40 down leads to its middle, where a tap
  // can't slip into a neighbour.
  static Vec2 PlaceOf(int gx, int gy) {
    return MineWorldView::instance->trsTilesRoot->ToWorld(MineWorldView::GridToWorld(gx, gy) - Vec2{0, 40});
  }
  void TapCell(int gx, int gy) {
    TapAt(PlaceOf(gx, gy));
    Frames(2);
  }
};

TEST_F(MineTest, PricesGrowWithEveryDig) {
  BuildMine();
  DataManager_Mine& mine = *DataManager_Mine::instance();
  int free = mine.Get每图免费挖矿次数();
  // The last free dig still costs 0, the first one after it 2, and the one two digs later 4.
  for (auto [digs, price] : {std::pair{free - 1, 0}, {free, 2}, {free + 2, 4}}) {
    mine.Set本图已挖矿次数(digs);
    EXPECT_EQ(mine.GetBuyMineTimesFBPrice(), price) << digs;
  }
  // Entries read "number:id,count". 811 stands here twice: its number is 3, as the entry with 0 is
  // passed over, while its count is the 7 of the first entry. The "x" is skipped, and an id that
  // isn't listed counts 30.
  Me().myMine->speStuff = "0:811,7;3:811,9;x;2:812,4";
  EXPECT_EQ(mine.GetMineNumber(811), 3);
  EXPECT_EQ(mine.GetMineCountNew(811), 7);
  EXPECT_EQ(mine.GetMineCountNew(899), 30);
  EXPECT_EQ(DataManager_Mine::解码(DataManager_Mine::编码("8|挖矿")), "8|挖矿");
}

TEST_F(MineTest, AMapIsWrittenAndReadAgain) {
  BuildMine();
  Ref<MineMapData> map = Map({"#..", ".#.", "..#"});
  String plain = map->MakeFile(MineMapData::kAsItIs);
  // Side, nine cells, number of ores, four fields for each ore, and at the end one hint for each
  // cell, all 0 while nothing is dug.
  EXPECT_EQ(plain, "3|1|0|0|0|1|0|0|0|1|3|811|1|0|0|812|2|1|1|813|3|2|2|0|0|0|0|0|0|0|0|0");
  // ConstructMap has already read the plain text in Map; here it must read the encoded form to the
  // same result.
  Me().myMine->file = DataManager_Mine::编码(plain);
  map->ConstructMap();
  EXPECT_EQ(map->MakeFile(MineMapData::kAsItIs), plain);
  // Cells with an ore go from 1 to 2, empty ones stay 0, and the list of ores is gone.
  EXPECT_EQ(map->MakeFile(MineMapData::kAllDug), "3|2|0|0|0|2|0|0|0|2|0|0|0|0|0|0|0|0|0|0");

  // kDugHere writes the file as if curGrid were dug. This cell becomes 2 and its hint 1, because
  // the ore at 1, 1 is one diagonal step away.
  map->curGrid = map->GetGrid(2, 0);  // nothing there
  EXPECT_EQ(map->MakeFile(MineMapData::kDugHere),
            "3|1|0|2|0|1|0|0|0|1|3|811|1|0|0|812|2|1|1|813|3|2|2|0|0|1|0|0|0|0|0|0");
  // Ores are handed out in the order of the list, wherever one digs. 811 leaves from here, and 813
  // moves to 0, 0. The earlier cell 2, 0 is back at 0 in this file, so writing a file doesn't mark
  // cells as dug; the swap, however, stays in the map.
  map->curGrid = map->GetGrid(2, 2);  // the third ore changes places with the first
  EXPECT_EQ(map->MakeFile(MineMapData::kDugHere),
            "3|1|0|0|0|1|0|0|0|2|2|813|3|0|0|812|2|1|1|0|0|0|0|0|0|0|0|0");
  EXPECT_EQ(map->GetMineByGpos(2, 2)->mineId, 811);
  map->RemoveInfo(2, 2);
  EXPECT_EQ(map->Get剩余矿格数(), 2);
  EXPECT_EQ(map->GetDistance(2, 2), 1);
}

TEST_F(MineTest, AnUnreadableMapIsMadeAnew) {
  BuildMine();
  Me().myMine->speStuff = "1:811,5;2:812,4;3:813,3";
  // Among these are a map with two cells where nine are due, an ore at 7, 7 on a 2 by 2 map, and a
  // huge side with a single cell. Each must lead to a new map made from the three ores in
  // speStuff.
  for (const char* file : {"", "x|y", "3|0|0", "2|0|0|0|0|1|811|1|7|7", "99999|1", "***"}) {
    Me().myMine->file = file;
    auto map = New<MineMapData>();
    map->ConstructMap();
    // An ASSERT, since mineList[2] is read further down.
    ASSERT_EQ(map->Get剩余矿格数(), 3) << file;
    int hidden = 0;
    for (const auto& row : map->gridLines) {
      // The grid is counted as well as the list, as the two could disagree.
      for (const auto& cell : row) hidden += cell->HasOre();
    }
    EXPECT_EQ(hidden, 3) << file;
    EXPECT_EQ(map->mineList[2]->Number, 3);
  }
}

TEST_F(MineTest, TheCaveFillsAWindowThatIsResized) {
  auto* view = OpenMine();
  ASSERT_TRUE(view);
  for (Vec2 size : {Vec2{1700, 720}, {600, 800}, {1280, 720}}) {
    Window::Open({"tests", size, false, false});
    Frames(2);
    SavePicture(Concat("mine_resized_", int(size.x)));
    Rect cave = view->Owner().Child(0)->WorldRect();
    // One unit of slack for rounding.
    EXPECT_GE(cave.w + 1, Stage::ScreenSize().x);
    EXPECT_GE(cave.h + 1, Stage::ScreenSize().y);
  }
}

TEST_F(MineTest, DiggingFindsWhatIsSaid) {
  auto* view = OpenMine();
  ASSERT_TRUE(view);
  SavePicture("mine");
  EXPECT_EQ(Reads("MineUI/MineMenuUI"), "矿井|矿石 0/5|免费挖掘 8/8|背包|新矿区|2");
  MineMapData& map = *view->mapData;
  ASSERT_EQ(map.Get剩余矿格数(), 5);
  // A cell without an ore says how far the next one is.
  Ref<MineMapGrid> empty;
  for (const auto& row : map.gridLines) {
    for (const auto& cell : row) {
      // Takes the first empty cell in columns 2 to 5 of the diagonal where column and row add up
      // to 7.
      if (!cell->HasOre() && cell->gridX + cell->gridY == 7 && cell->gridX > 1 && cell->gridX < 6 && !empty)
        empty = cell;
    }
  }
  // A flick that ends on the cell is a drag of the map and must not dig.
  ExpectNotAsked([&] {
    Vec2 place = PlaceOf(empty->gridX, empty->gridY);
    kit::Flick(place - Vec2{0, 100}, place, 1);
  });
  TapCell(empty->gridX, empty->gridY);
  Wait(0.3f);
  SavePicture("mine_shovel");
  WaitForAnswer([&] { return empty->IsDug(); });
  Wait(0.2f);
  SavePicture("mine_hint");
  EXPECT_EQ(empty->d, map.GetDistance(empty->gridX, empty->gridY));
  EXPECT_EQ(Me().myMine->mineTimes, 1);
  EXPECT_EQ(TextOf("txtFreeTimes"), "免费挖掘 7/8");
  // The last ore of the list: the first in order comes to light, and into the bag.
  Ref<MineInfo> first = map.mineList[0], last = map.mineList[4];
  int id = first->mineId, before = Me().GetStuffCount(id);
  // The place is copied before the tap, because a dig lets ores change places and the list entry
  // can't be relied on afterwards.
  Vec2 cell{float(last->gx), float(last->gy)};
  TapCell(last->gx, last->gy);
  WaitForAnswer([&] { return map.GetGrid(int(cell.x), int(cell.y))->IsDug(); });
  Wait(0.15f);
  SavePicture("mine_ore");
  // The cell is dug first; the ore leaves the list and reaches the bag a little later.
  WaitUntil([&] { return map.Get剩余矿格数() == 4; });
  EXPECT_GT(Me().GetStuffCount(id), before);
  int held = Me().GetStuffCount(id);
  // The first round reopens the mine with what the client remembers. The reload at its end makes
  // the second round start from the server's record.
  for (const char* who : {"the player", "the server"}) {
    Tap("MineUI/MineMenuUI/回");
    WaitUntil([&] { return !MineWorldView::instance; });
    OpenPanel<MineMenuView>("MineWorldView");
    const MineMapData& again = *MineWorldView::instance->mapData;
    EXPECT_TRUE(again.GetGrid(empty->gridX, empty->gridY)->IsDug()) << who << " forgets it";
    EXPECT_EQ(again.GetGrid(empty->gridX, empty->gridY)->d, empty->d) << who;
    EXPECT_TRUE(again.GetGrid(int(cell.x), int(cell.y))->IsDug()) << who << " forgets it";
    Reload();
  }
  EXPECT_EQ(Me().GetStuffCount(id), held) << "the server gave the same";
  EXPECT_EQ(Me().myMine->mineNum, 1);
  // With eight free digs, the eighth shows no price and the ninth costs 2.
  for (auto [digs, price] : {std::pair(7, ""), {8, "2"}}) {
    Me().myMine->mineTimes = digs;
    Frames(2);
    EXPECT_EQ(Shows("MineUI", "obj_花费") ? TextOf("txtFBMoney") : "", price) << digs;
  }
}

TEST_F(MineTest, ADigThatFailsLeavesTheGroundAsItWas) {
  auto* view = OpenMine();
  Ref<MineInfo> ore = view->mapData->mineList[0];
  server.Misbehave("villagecp/mine/mine", server::LocalServer::Fault::Refused);
  int before = Me().GetStuffCount(ore->mineId);
  TapCell(ore->gx, ore->gy);
  // The cover that blocks input goes away once the failed dig has been dealt with; only then is it
  // worth looking at the ground.
  WaitForAnswer([&] { return !view->menuView->禁止操作->IsActiveSelf(); });
  EXPECT_EQ(Me().GetStuffCount(ore->mineId), before);
  EXPECT_FALSE(view->mapData->GetGrid(ore->gx, ore->gy)->IsDug());
  EXPECT_FALSE(DataManager_Mine::instance()->is正在发送挖掘指令);
}

TEST_F(MineTest, AllOresAtOnceAndThenANewMap) {
  ChangePlayer([](BonDocument player) {
    // From level 10 on no question about diamonds comes up, so a single tap digs everything.
    player.Set("vipLevel", 6);
    player.Set("level", 12);
  });
  auto* view = OpenMine();
  Tap("MineUI/MineMenuUI/trsButAutoMine_花费提示");
  WaitUntil([&] { return TryFind("MessageBox") != nullptr; });
  Wait(0.4f);
  SavePicture("mine_all");
  EXPECT_EQ(view->mapData->Get剩余矿格数(), 0);
  EXPECT_TRUE(view->menuView->isAutoMine);
  Tap("MessageBox/window/b_ok");
  Wait(0.4f);
  Tap("MineUI/MineMenuUI/trsResetBtn");
  Wait(0.4f);
  SavePicture("mine_reset");
  EXPECT_EQ(Reads("txtRestInfo"), "每天头两次免费，VIP还能多去，每次 10 钻石。 今天还能去 8 次。");
  Tap("MineUI/MineMenuUI/重置/窗口/确定");
  WaitForServer();
  EXPECT_EQ(view->mapData->Get剩余矿格数(), 5);
  EXPECT_EQ(Me().myMine->resetMapTimes, 1);
  EXPECT_FALSE(view->menuView->isAutoMine);
  EXPECT_TRUE(Sees("MineUI/MineMenuUI/trsResetBtn/数"));
  for (int left : {1, 0}) {
    // Eight new maps a day are allowed here: after 7 the form still opens, after 8 it stays shut.
    Me().myMine->resetMapTimes = 8 - left;
    Tap("MineUI/MineMenuUI/trsResetBtn");
    Wait(0.4f);
    EXPECT_EQ(view->menuView->trsResetForm->IsActiveSelf(), left > 0);
    view->menuView->trsResetForm->SetActive(false);
  }
  EXPECT_FALSE(Sees("MineUI/MineMenuUI/trsResetBtn/数")) << "none is left today";
}

TEST_F(MineTest, WhoAnswersTheFormTwiceDoesNotDigBelowIt) {
  OpenMine();
  for (const char* answer : {"取消", "确定"}) {
    SCOPED_TRACE(answer);
    Press("MineUI", "trsResetBtn");
    Node* button = Find("MineUI/MineMenuUI/重置/窗口")->Find(answer);
    // The place is noted while the button is there, since the answer closes the form and the same
    // spot then shows the ground.
    Vec2 at = OnScreen(button).Centre();
    int dug = Asked("gs villagecp/mine/mine");
    Tap(button);
    Wait(0.2f);
    TapAt(at);
    Wait(0.3f);
    EXPECT_EQ(Asked("gs villagecp/mine/mine"), dug);
    TapAt(at);  // this one means the ground
    WaitForAnswer([&] { return Asked("gs villagecp/mine/mine") > dug; });
    WaitForAnswer([] { return !MineWorldView::instance->menuView->禁止操作->IsActiveSelf(); });
    Wait(1);
  }
}

TEST_F(MineTest, WhoIsAskedAboutAllOresDigsNoSingleOne) {
  ChangePlayer([](BonDocument player) {
    player.Set("vipLevel", 6);
    player.Set("level", 9);
    player.Set("FBMoney", 100);
  });
  OpenMine();
  // Only the client is made poor. exchange hands back the old number, which is put back for the
  // rounds that follow.
  int diamonds = std::exchange(Me().FBMoney, 0);
  Press("MineUI", "trsButAutoMine_花费提示");
  DoubleTap("MessageBox/window/b_n", 0.2f);
  Wait(0.5f);
  EXPECT_EQ(Asked("gs villagecp/mine/mine"), 0) << "who can't pay";
  Me().FBMoney = diamonds;
  for (const char* answer : {"b_n", "b_y"}) {
    Press("MineUI", "trsButAutoMine_花费提示");
    // Below level 10 there are two questions; the first is confirmed here, so that the double tap
    // falls on the second.
    if (answer == std::string_view("b_y")) Confirm();
    DoubleTap(Concat("MessageBox/window/", answer), 0.2f);
    Wait(0.5f);
    EXPECT_EQ(Asked("gs villagecp/mine/mine"), 0) << answer;
  }
  EXPECT_EQ(Asked("gs villagecp/mine/quickMine"), 1);
}

TEST_F(MineTest, AnOreThatWasDugIsNoneOfTheRest) {
  ChangePlayer([](BonDocument player) {
    player.Set("vipLevel", 6);
    player.Set("level", 12);
  });
  auto* view = OpenMine();
  Ref<MineInfo> ore = view->mapData->mineList[0];
  Ref<MineMapGrid> cell = view->mapData->GetGrid(ore->gx, ore->gy);
  TapCell(ore->gx, ore->gy);
  WaitForAnswer([&] { return cell->IsDug(); });
  // The first tap comes as soon as the cell is dug, when its ore may still be on the way. That ore
  // must not be counted again among the rest.
  for (int left : {4, 0}) {
    Tap("MineUI/MineMenuUI/trsButAutoMine_花费提示");
    WaitForServer();
    WaitUntil([&] { return view->mapData->Get剩余矿格数() == left; });
    Wait(0.5f);
  }
  kit::ExpectSameBooks(server);
}

TEST_F(MineTest, OresThatStillFlyBelongToTheirOwnMap) {
  ChangePlayer([](BonDocument player) {
    player.Set("vipLevel", 6);
    player.Set("level", 12);
  });
  auto* view = OpenMine();
  // Holds view by reference, so after the mine is opened again it works on the new one.
  auto digAll = [&] {
    Tap("MineUI/MineMenuUI/trsButAutoMine_花费提示");
    WaitForAnswer([&] { return view->menuView->isAutoMine; });
  };
  digAll();
  view->mapData->Reset();
  WaitForServer();
  ASSERT_EQ(view->mapData->Get剩余矿格数(), 5);
  // Gives the ores of the old map time to land. None of them may be taken off the new map's five.
  Wait(3);
  EXPECT_EQ(view->mapData->Get剩余矿格数(), 5) << "nobody has dug in the new map";
  // Cleared by hand, or the wait in digAll would be satisfied by the flag of the run before.
  view->menuView->isAutoMine = false;
  digAll();
  Tap("MineUI/MineMenuUI/回");  // while they fly
  WaitUntil([&] { return !MineWorldView::instance; });
  Me().myMine->resetMapTimes = 0;
  view = OpenMine();
  view->mapData->Reset();
  WaitForServer();
  digAll();
  WaitUntil([&] { return view->mapData->Get剩余矿格数() == 0; });
}

TEST_F(MineTest, BelowLevelTenAllAtOnceCostsDiamonds) {
  ChangePlayer([](BonDocument player) {
    player.Set("vipLevel", 6);
    player.Set("level", 9);
    player.Set("FBMoney", 100);
  });
  auto* view = OpenMine();
  int price = MainData::sd_allseeds()->Mine()->quickMineFB;
  Tap("MineUI/MineMenuUI/trsButAutoMine_花费提示");
  for (int question = 0; question < 2; ++question) Confirm();
  WaitForAnswer([&] { return view->mapData->Get剩余矿格数() == 0; });
  EXPECT_EQ(Me().FBMoney, 100 - price);
}

TEST_F(MineTest, AFullBagTakesAllThatIsDugAtOnce) {
  ChangePlayer([](BonDocument player) {
    player.Set("vipLevel", 6);
    player.Set("level", 20);
    // There is room for one kind of thing and 801 already takes it, yet all five ores must come
    // in.
    player.Set("stuffNumMax", 1);
    player.Set("myGiftStuff", BonDocument{{"801", 1}});
  });
  auto* view = OpenMine();
  Tap("MineUI/MineMenuUI/trsButAutoMine_花费提示");
  WaitForAnswer([&] { return view->mapData->Get剩余矿格数() == 0; });
  kit::ExpectSameBooks(server);
}

TEST_F(MineTest, APinchDigsNothingThoughAThumbRests) {
  OpenMine();
  Vec2 thumb = PlaceOf(3, 3), from = PlaceOf(4, 4), to = PlaceOf(5, 5);
  for (bool thumbEndsFirst : {false, true}) {
    SCOPED_TRACE(thumbEndsFirst);
    ExpectNotAsked([&] {
      Down(thumb);
      Down(from, 1);
      Move(to, 1);
      // Both orders are tried: neither the first finger to go nor the last may count as a tap.
      thumbEndsFirst ? Up(thumb) : Up(to, 1);
      Frames(2);
      thumbEndsFirst ? Up(to, 1) : Up(thumb);
      Frames(2);
    });
  }
  // A plain tap must still dig afterwards, so the pinch has left nothing behind that blocks it.
  TapCell(3, 3);
  WaitForAnswer([&] { return Me().myMine->mineTimes == 1; });
}

TEST_F(MineTest, TapsHitTheCellBelowThem) {
  for (int gx : {0, 3, 7}) {
    for (int gy : {0, 4, 7}) {
      Vec2 top = MineWorldView::GridToWorld(gx, gy);
      // Four points just inside the top, left, right and bottom corners of the cell's diamond,
      // where a wrong slope would hit a neighbour first.
      for (Vec2 way : {Vec2{0, 2}, Vec2{-78, 40}, Vec2{78, 40}, Vec2{0, 78}}) {
        // World heights grow upwards, WorldToGrid counts downwards from 320, so the height is
        // turned round here.
        Vec2 cell = MineWorldView::WorldToGrid({top.x + way.x, 320 - top.y + way.y});
        EXPECT_EQ(cell, (Vec2{float(gx), float(gy)})) << way.x << "," << way.y;
      }
    }
  }
  // A point just outside the edge has to give -1. Cutting off towards zero would give 0 and dig in
  // the first cell.
  EXPECT_EQ(MineWorldView::PointToGrid(-1, 160), -1);
}

}  // namespace
}  // namespace game
