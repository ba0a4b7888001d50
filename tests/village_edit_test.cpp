// Moving, placing and upgrading buildings.
#include "core/text/split.h"
#include "data/player/growth.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "kit/island.h"
#include "res/res2.h"
#include "shop/window/building_list.h"
#include "shop/window/shop_ui.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "village/buildings/building_logic.h"
#include "village/editing/create.h"
#include "village/editing/cursor.h"
#include "village/editing/level_up.h"
#include "village/editing/move.h"
#include "village/forms/tech.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {
namespace {

using server::BonDocument;

// The footprints matter for the cells used below: a field covers 2 by 2, a habitat 4 by 4, and
// fences stand side by side one cell apart.
constexpr int kHabitat = 2001, kField = 4001, kTower = 3001, kFence = 5064, kRose = 5001;

// Each test fills an island on a local server, plays on it with touches, and compares what the
// client shows with what the server has stored. A tap on a building lifts it and opens its menu,
// DragCells carries it, and a tap on free ground puts it down and sends the move. The client shows
// the new place before the answer arrives; WhileSilent holds answers back so that this stretch can
// be examined, and WaitForAnswer lets them through.
class VillageEditTest : public kit::IslandTest {
 protected:
  // Where the middle of a cell is on the screen.
  Vec2 Screen(int gx, int gy) {
    // GridToWorld doesn't give the middle of the cell, and the 20 units make up the difference.
    return View().trsBuildingRoot->ToWorld(FarmWorldView::GridToWorld(gx, gy) - Vec2{0, 20});
  }
  void DragCells(int fromX, int fromY, int toX, int toY) {
    Vec2 from = Screen(fromX, fromY), to = Screen(toX, toY);
    Down(from);
    // The finger travels in eight equal steps, the last of them exactly on the target, so the
    // building sees a drag and not a jump.
    for (int i = 1; i <= 8; ++i) Move(from + (to - from) * (float(i) / 8));
    Up(to);
    Frames(3);
  }
  std::string PlaceAtServer(int id) {
    std::string place;
    server.WithWorld([&](server::World& world) {
      // This reads the server's own record, as text like "16,21", so it proves that a move was
      // stored and not just drawn.
      place = world.Player(Me().uId)["mybuildings"][Concat(id)]["coordinate"].AsString().str();
    });
    return place;
  }
};

TEST_F(VillageEditTest, ABuildingFollowsTheFinger) {
  EnterWith({Building(1, kField, "19,19"), Building(2, kTower, "24,19")});
  TapBuilding(kField);
  ASSERT_TRUE(Effect_BuildingMove::GetMover());
  DragCells(19, 19, 16, 21);
  SavePicture("village_move");
  EXPECT_TRUE(Effect_BuildingMove::GetMover()->isDownAllow);
  // Free ground puts the field down. The server's record changes first and the client's own record
  // follows with the answer, hence the second wait below.
  TapAt(Screen(20, 22));
  WaitForAnswer([&] { return PlaceAtServer(1) == "16,21"; });
  EXPECT_FALSE(PopMenu::instance);
  EXPECT_FALSE(Effect_BuildingMove::GetMover());
  WaitForAnswer([&] { return Me().mybuildings.Get(1)->GetGPos() == (Vec2{16, 21}); });

  // On top of another one it goes back.
  TapBuilding(kField);
  DragCells(16, 21, 24, 20);
  SavePicture("village_move_red");
  EXPECT_FALSE(Effect_BuildingMove::GetMover()->isDownAllow);
  // The field and the tower share this cell. The tap has to reach the carried field, not the tower
  // beneath it.
  TapAt(Screen(24, 20));
  Frames(3);
  EXPECT_EQ(FarmWorldView::clickBuilding, &View().getBuildingItembyMybid(1)->Owner()) << "it hangs in front";
  // Putting it down where it isn't allowed returns it to 16,21, its last valid place, and the
  // server's record stays as it was.
  TapAt(Screen(20, 22));
  Frames(3);
  EXPECT_EQ(View().getBuildingItembyMybid(1)->GetGridRect(true), (Rect{16, 21, 2, 2}));
  EXPECT_EQ(PlaceAtServer(1), "16,21");
}

// At the end of an upgrade, or when a lesson begins.
TEST_F(VillageEditTest, AMenuThatGoesPutsItsBuildingDown) {
  BonDocument habitat = Building(1, kHabitat, "19,19");
  // These two values make an upgrade that is under way and won't end by itself during the test.
  habitat.Set("isConfirm", 0);
  habitat.Set("finishDate", server::Now() + 1000);
  EnterWith({habitat, Building(2, kRose, "14,19")});
  // The building is lifted, and in the second round also carried away, before its menu is made to
  // go. In both cases it has to be back at 19,19 afterwards, with nothing left in the hand.
  auto rises = [&](bool isCarried, const std::function<void()>& hide) {
    Frames(3);
    TapBuilding(kHabitat);
    Wait(0.7f);
    if (isCarried) DragCells(20, 20, 17, 22);
    ASSERT_TRUE(Effect_BuildingMove::GetMover());
    hide();
    Frames(5);
  };
  for (bool isCarried : {false, true}) {
    rises(isCarried, [] { PopMenu::Hide(false); });
    EXPECT_FALSE(Effect_BuildingMove::GetMover()) << isCarried;
    EXPECT_EQ(Building(kHabitat)->GetGridRect(true), (Rect{19, 19, 4, 4})) << isCarried;
  }
  for (bool isCarried : {false, true}) {
    Ref<TD_Building> record = Me().mybuildings.Get(1);
    record->finishDate = MainData::ServerTimeInt() + 1000;
    // The round before has ended the upgrade, so the building is sent back to its waiting state.
    // Setting finishDate to 0 then lets the upgrade end while the menu is open, and the menu has
    // to go without a call to Hide.
    Building(kHabitat)->nextState = BuildingLogic::Base_STATE_升级时间槽;
    rises(isCarried, [&] { record->finishDate = 0; });
    EXPECT_FALSE(Effect_BuildingMove::GetMover()) << isCarried;
    EXPECT_EQ(Building(kHabitat)->GetGridRect(true), (Rect{19, 19, 4, 4})) << isCarried;
  }
  View().CameraSetCenter(17, 17);
  Wait(1);
  SavePicture("village_upgraded");
  // So far only the client's copy was finished. The server judges by its own record and must see
  // the upgrade as over before the icon is tapped.
  ChangePlayer([](BonDocument player) { player["mybuildings"]["1"].AsBonDocument().Set("finishDate", 0); });
  Tap(View().trsBuildingUp->Find("1"));
  WaitForAnswer([&] { return Me().mybuildings.Get(1)->bLevel == 2; });
}

// A lesson that is over lets any tap close the menu that it left open.
TEST_F(VillageEditTest, WhoeverCarriesABuildingKeepsItsMenu) {
  EnterWith({Building(1, kField, "19,19")});
  TapBuilding(kField);
  // With this flag a tap on empty ground closes the menu. The drag must not count as such a tap,
  // or the building would lose its menu while it is still carried.
  PopMenu::instance->closeWhenSpaceClicked = true;
  Wait(0.7f);
  DragCells(19, 19, 16, 21);
  EXPECT_TRUE(PopMenu::instance);
  TapAt(Screen(22, 22));
  WaitForAnswer([&] { return PlaceAtServer(1) == "16,21"; });
  EXPECT_FALSE(PopMenu::instance);
}

TEST_F(VillageEditTest, AMovedBuildingStaysWhereItWasPutUnlessTheServerRefuses) {
  EnterWith({Building(1, kField, "19,19"), Building(2, kFence, "24,20"), Building(3, kFence, "25,20")});
  auto place = [&](int id) {
    Rect ground = View().getBuildingItembyMybid(id)->GetGridRect(true);
    return Vec2{ground.x, ground.y};
  };
  auto pickUp = [&](Vec2 at) {
    TapAt(Screen(int(at.x), int(at.y)));
    Wait(0.7f);
  };
  auto move = [&](Vec2 from, Vec2 to) {
    DragCells(int(from.x), int(from.y), int(to.x), int(to.y));
    TapAt(Screen(22, 18));
    Frames(3);
  };
  // The client can't know that the server has lost a building.
  auto refuseMoves = [&](int id) {
    ExpectError("找不到这座建筑");
    server.WithWorld([&](server::World& world) {
      world.Player(Me().uId)["mybuildings"].AsBonDocument().Remove(std::to_string(id));
    });
  };
  const Vec2 old{19, 19}, next{16, 21};
  View().CameraSetCenter(20, 21);
  Wait(1);
  // Two moves go out before either is answered, there and back again. The answer to the first,
  // which names 16,21, must not pull the building away from 19,19 when it arrives late.
  WhileSilent([&] {
    pickUp(old);
    move(old, next);
    pickUp(next);
    TapMenu("msg建筑信息");
    Press("BuildingInfoUI", "关");
    EXPECT_EQ(place(1), next) << "the answer isn't there yet";
    // Opening and closing the building's window in between has put it out of the hand, so it must
    // be picked up again.
    pickUp(next);
    move(next, old);
  });
  WaitForAnswer([&] { return Asked("gs manorcp/layout/move") == 2; });
  WaitForServer();
  EXPECT_EQ(place(1), old) << "he has thought better of it";
  EXPECT_EQ(PlaceAtServer(1), "19,19");

  refuseMoves(1);
  // The refusal arrives while the field has been lifted again. It must not be torn out of the
  // hand, so it stays at 16,21 until it is let go.
  WhileSilent([&] {
    pickUp(old);
    move(old, next);
    pickUp(next);
  });
  WaitForAnswer([&] { return TryFind("MessageBox"); });
  EXPECT_EQ(place(1), next) << "it is in his hand";
  Press("MessageBox", "b_ok");
  // Cancelling would normally return it to where it was lifted, 16,21. As the server has refused
  // that place, it has to go to 19,19.
  Effect_BuildingMove::MoveCancel(false);
  EXPECT_EQ(place(1), old);
  PopMenu::Hide(false);

  // The server has lost just one fence of the row, yet both must return. The drag adds 3 to y, so
  // the second fence passes from 25,20 to 25,23 and back.
  refuseMoves(3);
  pickUp({24, 20});
  TapMenu("xzzh选择整行");
  Wait(0.8f);
  WhileSilent([&] {
    move({24, 20}, {24, 23});
    EXPECT_EQ(place(3), (Vec2{25, 23}));
  });
  WaitForAnswer([&] { return TryFind("MessageBox"); });
  EXPECT_EQ(place(2), (Vec2{24, 20}));
  EXPECT_EQ(place(3), (Vec2{25, 20}));
}

// The island is made again at midnight, for example.
TEST_F(VillageEditTest, ARefusedMoveIsTakenBackOnAnIslandThatWasMadeAnew) {
  EnterWith({Building(1, kField, "19,19")});
  TapBuilding(kField);
  ExpectError("找不到这座建筑");
  server.WithWorld(
      [&](server::World& world) { world.Player(Me().uId)["mybuildings"].AsBonDocument().Remove("1"); });
  WhileSilent([&] {
    DragCells(19, 19, 16, 21);
    TapAt(Screen(22, 18));
    Frames(3);
    // The old root is remembered because the instance exists before and after loading; a different
    // root is what shows that the new island is there.
    Node* old = &View().Owner();
    Res2::LoadLevel("Scenes/Village.scene");
    WaitUntil(
        [&] { return FarmWorldView::instance && &View().Owner() != old && !View().Buildings().empty(); });
    // The unanswered move survives the reload. The refusal that follows has to reach the new
    // building, as the one that was dragged no longer exists.
    EXPECT_EQ(Building(kField)->GetGridRect(true), (Rect{16, 21, 2, 2}));
  });
  WaitForAnswer([&] { return TryFind("MessageBox"); });
  EXPECT_EQ(Building(kField)->GetGridRect(true), (Rect{19, 19, 2, 2}));
}

TEST_F(VillageEditTest, ABonusComesOnlyWhereABuildingIsPutDown) {
  EnterWith({Building(1, kHabitat, "19,19"), Building(2, kRose, "14,19")});
  Me().mybuildings.Get(1)->settlementDate = MainData::ServerTimeInt();
  Wait(1.2f);
  TapBuilding(kHabitat);
  // Held at 20,20 and moved 4 cells, the habitat gets its corner at 15,19, right beside the rose
  // at 14,19. Cancelling must take the bonus away again.
  DragCells(20, 20, 16, 20);
  EXPECT_GT(Me().mybuildings.Get(1)->influenceRatio, 0) << "where it hangs";
  Effect_BuildingMove::MoveCancel(false);
  EXPECT_EQ(Me().mybuildings.Get(1)->influenceRatio, 0);
  PopMenu::Hide(false);
  TapBuilding(kRose);
  // Now the rose goes to 18,19, next to the habitat that begins at 19. The bonus is counted
  // without waiting for the server.
  DragCells(14, 19, 18, 19);
  WhileSilent([&] {
    TapAt(Screen(22, 26));
    Frames(3);
    EXPECT_GT(Me().mybuildings.Get(1)->influenceRatio, 0) << "the rose stands beside it now";
  });
}

TEST_F(VillageEditTest, ALargePieceAloneIsNoRow) {
  constexpr int kFountain = 5011;
  EnterWith(
      {Building(1, kFountain, "19,19"), Building(2, kFountain, "24,19"), Building(3, kFountain, "26,19")});
  // The second and third fountains touch, as each is two cells wide: 24 and 25, then 26 and 27.
  // The first has nothing beside it, so its menu must not offer to select a row.
  for (int id : {1, 2}) {
    TapAt(Screen(id == 1 ? 20 : 25, 20));
    Wait(0.5f);
    ASSERT_TRUE(PopMenu::instance);
    EXPECT_EQ(PopMenu::instance->trsButtonGroup->Find("xzzh选择整行") != nullptr, id == 2) << id;
  }
}

TEST_F(VillageEditTest, DecorationsArePlacedInAChain) {
  EnterWith({Building(1, kHabitat, "19,19")});
  int64_t gold = Me().money;
  Ref<SD_Building> rose = MainData::sd_allseeds()->buidings_map().Get(kRose);
  // The cell 18,19 touches the habitat, so the rose brings it a bonus once it is placed.
  Action_Build::Build(rose, 18, 19);
  Wait(1);
  SavePicture("village_place");
  ASSERT_TRUE(Effect_BuildingCreate::GetCreator());
  TapMenu("qdxj确定新建");
  WaitForAnswer([&] { return Me().money == gold - rose->price; });
  Wait(1);
  ASSERT_TRUE(Effect_BuildingCreate::GetCreator()) << "the next one is offered";
  EXPECT_GT(Me().mybuildings.Get(1)->influenceRatio, 0);
  // Refusing the next rose costs nothing and leaves no trace: the habitat and one rose remain, and
  // one price has been paid.
  TapMenu("qxxj取消新建");
  Frames(3);
  EXPECT_FALSE(Effect_BuildingCreate::GetCreator());
  EXPECT_EQ(View().Buildings().size(), 2u);
  EXPECT_EQ(Me().money, gold - rose->price);
}

TEST_F(VillageEditTest, QuickHandsLayOneDecorationAfterTheOther) {
  EnterWith({Building(1, kHabitat, "19,19")});
  int64_t gold = Me().money;
  Ref<SD_Building> rose = MainData::sd_allseeds()->buidings_map().Get(kRose);
  Action_Build::Build(rose, 18, 19);
  Wait(1);
  ASSERT_TRUE(PopMenu::instance);
  // The place of the button is noted once, because each confirmation brings a new menu. The second
  // tap 0.05 seconds later hits the same spot and must not buy again: after two rounds two roses
  // are paid for, not four.
  Vec2 confirm = OnScreen(PopMenu::instance->trsButtonGroup->Find("qdxj确定新建")).Centre();
  for (int laid = 1; laid < 4; ++laid) {
    TapAt(confirm);
    Wait(0.05f);
    TapAt(confirm);  // on the button that drops out of sight
    Wait(0.3f);
    EXPECT_EQ(Me().money, gold - laid * rose->price);
    EXPECT_TRUE(Effect_BuildingCreate::GetCreator()) << "the next one still waits";
  }
}

TEST_F(VillageEditTest, WhatIsStillBeingPlacedBringsNoBonusYet) {
  EnterWith({Building(1, kHabitat, "19,19")});
  View().CameraSetCenter(18, 20);
  Wait(0.7f);
  OpenPanel<ShopUI>("ShopUI", 0);
  Tap(In("ShopUI", "装饰"));
  Wait(0.5f);
  auto* catalogue = Get<ShopBuildingView>("ShopUI");
  // The rose is asked for twice with a pause between, so that the tap goes to where its entry
  // stands once the list has settled.
  catalogue->GetBuildingTrans(kRose);
  Wait(0.5f);
  Tap(catalogue->GetBuildingTrans(kRose));
  ASSERT_TRUE(WaitUntil([&] { return bool(Effect_BuildingCreate::GetCreator()); }));
  Wait(1);
  SavePicture("village_bonus");
  // The text already promises 2%, but the record has to stay at 0 until the rose is really placed.
  EXPECT_EQ(Me().mybuildings.Get(1)->influenceRatio, 0);
  EXPECT_EQ(Get<Text>("trsZengyi")->GetText(), "巢穴产量 0% > 2%");
}

TEST_F(VillageEditTest, AHabitatIsUpgraded) {
  ChangePlayer([](BonDocument player) { player.Set("level", 4), player.Set("money", 1000); });  // just enough
  EnterWith({Building(1, kHabitat, "19,19")});
  Me().mybuildings.Get(1)->settlementDate = MainData::ServerTimeInt();
  Wait(1.2f);
  TapBuilding(kHabitat);
  Wait(0.5f);
  // The habitat is held at 20,20, one cell inside its corner. Moving it by -3 and 2 takes the
  // corner from 19,19 to 16,21, the place expected below. The upgrade is then chosen without
  // putting it down first.
  DragCells(20, 20, 17, 22);
  TapMenu("sj升级");
  Wait(0.5f);
  SavePicture("village_info");
  EXPECT_EQ(
      Reads("BuildingInfoUI"),
      "草原巢穴 1级|草原怪兽喜欢的家，住在里面会赚金币。|1级：能住 2 只怪兽，存 1000 金币|2级：能住 3 "
      "只怪兽，存 8000 金币|3级：能住 4 只怪兽，存 18000 金币|4级：能住 5 只怪兽，存 32000 金币|5级：能住 6 "
      "只怪兽，存 50000 金币|6级：能住 7 只怪兽，存 72000 金币|升到 2级 玩家等级 4 金币 1000|升级");
  Tap("BuildingInfoUI/窗口/switcher/升级/升");
  Wait(0.8f);
  SavePicture("village_upgrade");
  ASSERT_TRUE(Effect_BuildingLvUp::GetLevelup());
  EXPECT_FALSE(CursorUnderBuilding::显示底板) << "nothing is in its way";
  EXPECT_EQ(View().getBuildingItembyMybid(1)->GetGridRect(true), (Rect{16, 21, 4, 4}))
      << "where it was dragged";
  int64_t gold = Me().money;
  TapMenu("qdsj确定升级");
  WaitForAnswer([&] { return Me().money == gold - 1000; });
  Wait(0.5f);
  // The answer only starts the waiting time; the level stays at 1 until the finished upgrade is
  // collected. The server has also learned the dragged place, though no tap on free ground sent
  // it.
  EXPECT_EQ(View().getBuildingItembyMybid(1)->curState, BuildingLogic::Base_STATE_升级时间槽);
  EXPECT_EQ(Me().mybuildings.Get(1)->bLevel, 1);
  EXPECT_EQ(PlaceAtServer(1), "16,21");
}

// A dialogue or a lesson closes the menu that could end it.
TEST_F(VillageEditTest, WhoTapsOnBeforeTheWindowIsThereUpgradesWhatItShows) {
  ChangePlayer([](BonDocument player) { player.Set("level", 10); });
  EnterWith({Building(1, kTower, "19,19"), Building(2, kHabitat, "24,19")});
  Me().mybuildings.Get(2)->settlementDate = MainData::ServerTimeInt();
  Wait(1.2f);
  TapBuilding(kHabitat);
  TapMenu("sj升级");
  // The click is delivered directly, as a touch could already land on the window. The tower
  // becomes the last building clicked, but the window speaks of the habitat, so building 2 must be
  // upgraded.
  Building(kTower)->MyOnPointerClick();  // in the moment before the window covers it
  Wait(0.6f);
  Tap("BuildingInfoUI/窗口/switcher/升级/升");
  Frames(3);
  ASSERT_TRUE(Effect_BuildingLvUp::GetLevelup());
  EXPECT_EQ(Effect_BuildingLvUp::GetLevelup()->activatedBuilding->buildingInfo->mybId, 2);
}

TEST_F(VillageEditTest, WhatHasNoMenuAnyMoreIsNotPlaced) {
  ChangePlayer([](BonDocument player) { player.Set("level", 10); });
  EnterWith({Building(1, kHabitat, "19,19")});
  Action_Build::Build(MainData::sd_allseeds()->buidings_map().Get(kRose), 14, 19);
  Wait(0.7f);
  ASSERT_TRUE(Effect_BuildingCreate::GetCreator());
  // What is unconfirmed depends on its menu: when that is hidden, the building to be placed, and
  // later the upgrade, must go too. Otherwise nothing would be left to confirm or cancel them
  // with.
  PopMenu::Hide(false);
  Frames(3);
  EXPECT_FALSE(Effect_BuildingCreate::GetCreator());

  TapBuilding(kHabitat);
  TapMenu("sj升级");
  Wait(0.5f);
  Tap("BuildingInfoUI/窗口/switcher/升级/升");
  Wait(0.8f);
  ASSERT_TRUE(Effect_BuildingLvUp::GetLevelup());
  PopMenu::Hide(false);
  Frames(3);
  EXPECT_FALSE(Effect_BuildingLvUp::GetLevelup());
  EXPECT_EQ(View().Buildings().size(), 1u);
  // The habitat itself must still answer a tap after its upgrade was dropped.
  TapBuilding(kHabitat);
  EXPECT_TRUE(PopMenu::instance);
}

TEST_F(VillageEditTest, WhatWasConfirmedWaitsForItsAnswer) {
  using Fault = server::LocalServer::Fault;
  ChangePlayer([](BonDocument player) { player.Set("level", 10); });
  EnterWith({Building(1, kHabitat, "19,19")});
  isServerSlow = true;
  // Once confirmed, neither a hidden menu nor a cancel may take away what the pending answer will
  // need. The late answer leaves time to try all of these between request and reply.
  auto disturb = [this] {
    PopMenu::Hide(false);
    Effect_BuildingCreate::CreateCancel(false);  // as a finished task does
    Effect_BuildingLvUp::LevelupCancel(false);
    Frames(5);
  };
  server.Misbehave("manorcp/layout/create", Fault::Late);
  Action_Build::Build(MainData::sd_allseeds()->buidings_map().Get(kField), 14, 19);
  Wait(0.7f);
  TapMenu("qdxj确定新建");
  disturb();
  EXPECT_TRUE(Effect_BuildingCreate::GetCreator());
  WaitForAnswer([&] { return Me().mybuildings.Count() == 2; });
  EXPECT_TRUE(Building(kField));
  EXPECT_FALSE(Effect_BuildingCreate::GetCreator());

  // The first late request has to be finished before the next one is delayed, so that the two
  // don't mix.
  WaitForServer();
  server.Misbehave("manorcp/layout/uplevel", Fault::Late);
  TapBuilding(kHabitat);
  TapMenu("sj升级");
  Wait(0.5f);
  Tap("BuildingInfoUI/窗口/switcher/升级/升");
  Wait(0.8f);
  TapMenu("qdsj确定升级");
  disturb();
  EXPECT_TRUE(Effect_BuildingLvUp::GetLevelup());
  WaitForAnswer([] { return !Effect_BuildingLvUp::GetLevelup(); });
  Frames(3);
  EXPECT_EQ(Building(kHabitat)->curState, BuildingLogic::Base_STATE_升级时间槽);
}

TEST_F(VillageEditTest, ARowOfFencesTurns) {
  EnterWith({Building(1, kFence, "18,20"), Building(2, kFence, "19,20"), Building(3, kFence, "20,20"),
             Building(4, kRose, "22,24")});  // in front of them
  TapBuilding(kFence);
  TapMenu("xzzh选择整行");
  Wait(0.8f);
  // The line holds the companions of the tapped fence, not the fence itself: two of three.
  EXPECT_EQ(View().activatedLine.size(), 2u);
  // The row turns about its first fence. A distance along x becomes the same distance along y, so
  // 19,20 goes to 18,21 and 20,20 to 18,22.
  TapMenu("zhxz整行旋转");
  Frames(3);
  SavePicture("village_row");
  TapAt(Screen(15, 17));
  WaitForAnswer([&] { return PlaceAtServer(3) == "18,22"; });
  EXPECT_EQ(PlaceAtServer(1), "18,20");
  EXPECT_EQ(PlaceAtServer(2), "18,21");
}

TEST_F(VillageEditTest, ARowKeepsTogetherBeyondTheEdge) {
  EnterWith({Building(1, kFence, "19,1"), Building(2, kFence, "19,2"), Building(3, kFence, "19,3")});
  View().CameraSetCenter(19, 3);
  Wait(0.7f);
  TapAt(Screen(19, 3));
  Frames(2);
  TapMenu("xzzh选择整行");
  Wait(0.8f);
  // The row moves from 1, 2, 3 to -1, 0, 1 and then by 4 to 3, 4, 5. If fences were held at the
  // edge one by one, these gaps would be lost on the way back.
  DragCells(19, 3, 19, 1);  // two of them hang over the water
  DragCells(19, 1, 19, 5);
  TapAt(Screen(12, 5));
  WaitForAnswer([&] { return PlaceAtServer(3) == "19,5"; });
  EXPECT_EQ(PlaceAtServer(2), "19,4");
  EXPECT_EQ(PlaceAtServer(1), "19,3");
}

TEST_F(VillageEditTest, AWindowPutsTheVillageToRest) {
  EnterIsland();
  Wait(0.7f);
  int icons = View().trsBuildingUp->ChildCount();
  Action_Build::Build(MainData::sd_allseeds()->buidings_map().Get(kRose), -999, -999);
  Wait(0.7f);
  ASSERT_TRUE(Effect_BuildingCreate::GetCreator());
  // A full window switches the village off and drops what was not yet placed. After closing it
  // there must be as many buildings as records, and no icon doubled or lost.
  OpenPanel<ShopUI>("ShopUI", 0);
  EXPECT_FALSE(View().IsActive());
  EXPECT_FALSE(Effect_BuildingCreate::GetCreator());
  EXPECT_FALSE(PopMenu::instance);
  FullWindowManager::Instence()->CloseImmediately();
  Wait(0.8f);
  EXPECT_TRUE(Sees("MenuView"));
  EXPECT_EQ(int(View().Buildings().size()), Me().mybuildings.Count());
  EXPECT_EQ(View().trsBuildingUp->ChildCount(), icons);
}

TEST_F(VillageEditTest, WhatIsPickedInTheListCanBePlaced) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 30), player.Set("money", 1000000), player.Set("FBMoney", 10000);
  });
  EnterWith({Building(1, kHabitat, "19,19")});
  // One tab is assumed to get the loop started; the real number is read from the open list. The
  // list is opened anew in each round because picking a building leads out of it.
  for (int tab = 0, tabs = 1; tab < tabs; ++tab) {
    Tap("清单");
    Wait(0.4f);
    SavePicture("village_list");
    auto* list = Get<BuildingListView>("BuildingView");
    ASSERT_TRUE(list);
    tabs = list->listViewTableBar->dataSource.Count();
    EXPECT_GE(tabs, 5);
    Tap(list->listViewTableBar->GetItem(tab)->content.Get());
    Frames(2);
    Tap(list->listViewBuilding->GetItem(0)->content.Get());
    Wait(0.8f);
    EXPECT_TRUE(Effect_BuildingCreate::GetCreator()) << "tab " << tab;
    ASSERT_TRUE(PopMenu::instance);
    TapMenu("qxxj取消新建");
    Wait(0.5f);
  }
}

TEST_F(VillageEditTest, TheMainScreenCountsWhatMayBeBuilt) {
  EnterIsland();
  Wait(0.3f);
  Text& count = *TryFind("MenuView")->FindDeep("修建提示数量")->Get<Text>();
  // A badge without a number counts as 0.
  int before = ParseInt(count.GetText()).value_or(0), buildings = Me().mybuildings.Count();
  Action_Build::Build(MainData::sd_allseeds()->buidings_map().Get(kField), -999, -999);
  Wait(0.7f);
  TapMenu("qdxj确定新建");
  WaitForAnswer([&] { return Me().mybuildings.Count() > buildings; });
  Frames(2);
  EXPECT_EQ(ParseInt(count.GetText()).value_or(0), before - 1);
  // The field above and the one here bring the island to its four. The next attempt must not even
  // offer a building, so there is nothing to confirm and the loop ends.
  for (bool isLast : {true, false}) {  // four fields are the most
    Action_Build::Build(MainData::sd_allseeds()->buidings_map().Get(kField), -999, -999);
    Wait(0.7f);
    EXPECT_EQ(Effect_BuildingCreate::GetCreator() != nullptr, isLast);
    if (!isLast) break;
    TapMenu("qdxj确定新建");
    WaitForAnswer([&] { return Me().mybuildings.Count() > buildings + 1; });
    Frames(2);
  }
}

TEST_F(VillageEditTest, ResearchIsPaidWithCrystals) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 5);
    player.Set("myTech", BonDocument{{"703", BonDocument{{"techId", 703}, {"techLevel", 1}}}});
  });
  EnterWith({Building(1, 3004, "19,19")});
  auto* hall = OpenPanel<Tech>("Tech");
  SavePicture("tech");
  EXPECT_EQ(Reads("Tech"),
            "全知馆 1级|强身术|0级|铁拳术|0级|坚甲术|1级|灵火术|0级|净水术|0级|1/1|强身术|现在 "
            "0级|所有怪兽的生命每级增加25点。|需要玩家 1级|需要 60 魔晶|100|升级");
  // The first art is chosen last, so it is the one that the steps below upgrade.
  for (int art : {1, 0}) {
    Tap(&hall->gridPageView_Main->GetItem(art)->Owner());
    Frames(2);
    EXPECT_EQ(hall->icon->picture, Load<Sprite>(Concat("UI/TechIcon/", 701 + art, ".png")));
  }
  int crystals = Me().YueLi;
  Vec2 button = Find("Tech/窗口/右/升级")->WorldRect().Centre();
  // One finger rests on the upgrade button while another picks a different art. Lifting the first
  // must send nothing, or the player would pay for an art he hadn't meant.
  ExpectNotAsked([&] {  // a thumb resting there meant the previous art
    for (int art : {1, 0}) {
      Down(button, 1);
      Tap(&hall->gridPageView_Main->GetItem(art)->Owner());
      Up(button, 1);
    }
  });
  Wait(0.5f);
  Tap("Tech/窗口/右/升级");
  WaitForAnswer([&] { return Me().YueLi < crystals; });
  Frames(2);
  EXPECT_EQ(TextOf("Tech/窗口/右/等级"), "现在 1级");
  // Each round leaves a single obstacle. First the art is at 5 like the player, with plenty of
  // crystals; then it is at 1 again, but there are no crystals.
  for (bool isPoor : {false, true}) {  // no higher than the player, and not without crystals
    Me().myTech.Get(701)->techLevel = isPoor ? 1 : 5;
    Me().YueLi = isPoor ? 0 : 9999;
    Wait(2);
    ExpectNotAsked([&] { Tap("Tech/窗口/右/升级"); });
  }
  // The player is raised along with the art, so that his own level isn't what stops it. Only then
  // does the text speak of the highest level, with a price of 0.
  Me().level = Me().myTech.Get(701)->techLevel = 120;
  Tap(&hall->gridPageView_Main->GetItem(0)->Owner());
  Frames(2);
  SavePicture("tech_highest");
  EXPECT_EQ(Reads("Tech/窗口/右"),
            "强身术|现在 120级|所有怪兽的生命每级增加25点。|已经达到最高等级了|0|升级");
}

}  // namespace
}  // namespace game
