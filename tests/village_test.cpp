// The island: who stands where, what a tap does, what is earned.
#include "chat/channel/chat_box.h"
#include "core/time_util.h"
#include "data/player/activity.h"
#include "data/player/building_manager.h"
#include "data/player/catching.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "engine/draw/figure.h"
#include "engine/draw/text.h"
#include "engine/draw/window.h"
#include "engine/sound/mixer.h"
#include "engine/widgets/input_field.h"
#include "kit/flick.h"
#include "kit/island.h"
#include "kit/screens.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/building_logic.h"
#include "village/buildings/crop_list.h"
#include "village/buildings/farm.h"
#include "village/buildings/habitat.h"
#include "village/buildings/influence.h"
#include "village/buildings/obstacle.h"
#include "village/buildings/ornament.h"
#include "village/buildings/pet_info_manager.h"
#include "village/editing/move.h"
#include "village/forms/habitat_options.h"
#include "village/input/touch_source.h"
#include "village/island/drag_layers.h"
#include "village/island/farm_world_view.h"
#include "village/island/render_queue.h"
#include "village/island/spiral_matrix.h"
#include "village/menu/pop_menu.h"
#include "village/village_ui.h"

namespace game {
namespace {

using server::BonDocument;

// These are kinds of building (bId). Called with one of them, Building finds what stands on the
// island; called with a number, a kind and a cell, it makes the record of a building.
constexpr int kHabitat = 2001, kField = 4001, kLargeField = 4002, kTower = 3001, kFence = 5064, kTree = 1001;

class VillageTest : public kit::IslandTest {
 protected:
  VillageTest() { MainData::is高清 = true; }  // with all that moves
  // Looks up by the player's own number (mybId), not by the kind. The result is empty once the
  // building has been removed, which ClearsATree relies on.
  Ref<TD_Building> Mine(int id) { return Me().mybuildings.Get(id); }
};

// --- the grid ---

TEST(VillageGrid, CellsAndPoints) {
  // The expected points follow x = (gx - gy) * 40 and y = 800 - (gx + gy) * 20. Cell 3,5 gives -2
  // * 40 = -80 and 800 - 160 = 640.
  struct {
    int gx, gy;
    Vec2 at;
  } const cells[] = {
      {0, 0, {0, 800}}, {39, 39, {0, -760}}, {39, 0, {1560, 20}}, {0, 39, {-1560, 20}}, {3, 5, {-80, 640}}};
  for (auto& cell : cells) EXPECT_EQ(FarmWorldView::GridToWorld(cell.gx, cell.gy), cell.at);
  // The way back measures its height differently: for the same cell 3,5 it takes y = 20 + 8 * 20 =
  // 180, not the 640 that GridToWorld gives. The result of one can't be handed to the other as it
  // is.
  EXPECT_EQ(FarmWorldView::WorldToGrid({-80, 180}), (Vec2{3, 5}));
  EXPECT_EQ(FarmWorldView::WorldToGrid({0, 20}), (Vec2{0, 0}));
  // From zero upwards a cell is a plain division, and 80 already belongs to the next one. Below
  // zero it isn't a plain floor: -40 / 80 would floor to -1, but -2 is expected.
  struct {
    float at;
    int cell;
  } const points[] = {{79.9f, 0}, {80, 1}, {-1, -1}, {-40, -2}, {-80, -2}, {-81, -2}};
  for (auto& point : points) EXPECT_EQ(FarmWorldView::PointToGrid(point.at, 80), point.cell) << point.at;
}

TEST(VillageGrid, TheSearchWalksInASpiral) {
  // Index 0 is the centre, 1 to 8 go once round it, and 9 begins the next ring at -1,2. A search
  // that counts the index upwards thus tries near cells before far ones.
  const Vec2 expected[] = {{0, 0},   {0, 1},  {1, 1},  {1, 0},  {1, -1}, {0, -1},
                           {-1, -1}, {-1, 0}, {-1, 1}, {-1, 2}, {0, 2}};
  for (int i = 0; i < 11; ++i) EXPECT_EQ(SpiralMatrix::instance().GetGrid(i, 0, 0), expected[i]) << i;
}

TEST_F(VillageTest, FreePlaces) {
  EnterWith({Building(1, kHabitat, "10,10"), Building(2, kFence, "9,9")});
  auto two = New<TD_Building>();
  two->bId = kField;
  // With nothing on the map, only the edges can refuse. The field is two cells wide, so it fits at
  // 38 on a grid that ends at 39, and no longer at 39.
  CrashArray none;
  EXPECT_TRUE(FarmWorldView::CheckIsEmptySpace(none, 38, 38, *two));
  EXPECT_FALSE(FarmWorldView::CheckIsEmptySpace(none, 39, 38, *two));
  EXPECT_FALSE(FarmWorldView::CheckIsEmptySpace(none, 38, -1, *two));
  for (bool byRecord : {true, false}) {
    // The first argument is the building whose ground is left out, with -1 for none. The map can
    // be made in two ways, and both have to give the same answer.
    CrashArray all = FarmWorldView::MakeMapCrashArray(-1, {}, byRecord);
    // The habitat at 10,10 covers four cells each way, 10 to 13, so 13,13 is its last corner and
    // 14,13 lies outside.
    EXPECT_FALSE(all.IsFree(13, 13)) << byRecord;
    EXPECT_TRUE(all.IsFree(14, 13)) << byRecord;
    EXPECT_TRUE(FarmWorldView::MakeMapCrashArray(1, {}, byRecord).IsFree(13, 13)) << "its own ground is free";
  }
  // The search starts on the habitat's own ground and must walk off it. Which place it finds is
  // left open; it has to be one where the field fits.
  Vec2 place = FarmWorldView::就近找一块可放置空间(*two, 11, 11);
  EXPECT_TRUE(FarmWorldView::CheckIsEmptySpace(FarmWorldView::MakeMapCrashArray(-1, {}, true), int(place.x),
                                               int(place.y), *two));
}

TEST_F(VillageTest, DepthAndFences) {
  EnterWith({Building(1, kFence, "0,0"), Building(2, kField, "4,6"), Building(3, kFence, "3,3"),
             Building(4, kFence, "4,3"), Building(5, kFence, "3,4"), Building(6, 5065, "5,3")});
  auto z = [&](int id) { return View().getBuildingItembyMybid(id)->Owner().Z(); };
  EXPECT_NEAR(z(1), -44.4f, 0.001f);
  EXPECT_NEAR(z(2), -68, 0.001f);
  // A pair of left and right rail, as shown on the fence with this number.
  auto rails = [&](int id) {
    Node& node = View().getBuildingItembyMybid(id)->Owner();
    return std::pair(node.Find("content/skin/S1/H/left")->IsActiveSelf(),
                     node.Find("content/skin/S1/H/right")->IsActiveSelf());
  };
  EXPECT_EQ(rails(3), std::pair(false, false));
  // The rail between two fences belongs to the one with the higher coordinate: 4,3 reaches left to
  // 3,3, and 3,4 reaches right to it. The fence at 3,3 shows none itself, so no rail is drawn
  // twice.
  EXPECT_EQ(rails(4), std::pair(true, false));
  EXPECT_EQ(rails(5), std::pair(false, true));
  EXPECT_EQ(rails(6), std::pair(false, false)) << "another kind of fence";
}

TEST_F(VillageTest, TheIconOfANearerBuildingLiesAbove) {
  // Both corner cells have the same sum, 14 + 15 = 6 + 23 = 29, so the corner alone can't tell
  // which building is nearer.
  server::BonDocument behind = Building(1, kField, "14,15"), nearer = Building(2, kLargeField, "6,23");
  // The loop works on copies of the two documents and relies on a copy sharing its contents with
  // the original. Unconfirmed buildings have an icon above them, hence the two children below.
  for (server::BonDocument finished : {behind, nearer}) finished.Set("isConfirm", 0);
  EnterWith({behind, nearer});
  ASSERT_EQ(View().trsBuildingUp->ChildCount(), 2);
  // Later children are drawn over earlier ones, so the nearer building's icon has to come last.
  // Its name is the building's number.
  EXPECT_EQ(View().trsBuildingUp->Child(1)->Name(), "2");
}

// --- fingers ---

TEST_F(VillageTest, OneFingerPansAndTwoZoom) {
  EnterIsland();
  Node* island = View().dragLayers->mainLayer().obj.Get();
  Vec2 before = island->WorldPosition();
  DragAt({0, -200}, {4, -197});
  EXPECT_EQ(island->WorldPosition(), before) << "a trembling finger moves nothing";
  Down({0, -200});
  Move({60, -200});
  // The first 60 units start the drag and may not all reach the island. From here on it has to
  // follow the finger one to one.
  Vec2 grabbed = island->WorldPosition();
  Move({160, -150});
  EXPECT_NEAR(island->WorldPosition().x - grabbed.x, 100, 1);
  EXPECT_NEAR(island->WorldPosition().y - grabbed.y, 50, 1);
  Up({160, -150});
  Wait(3);  // it glides on
  // Two readings half a second apart tell a gliding island from one at rest.
  auto isStill = [&] {
    Vec2 now = island->WorldPosition();
    Wait(0.5f);
    return island->WorldPosition() == now;
  };
  // Leaves the finger down, so that the caller decides whether it rests, lifts or is lost.
  auto push = [&](int finger) {
    Down({0, -200}, finger);
    for (float x : {-30.f, -60.f, -90.f}) Move({x, -200}, finger);
  };
  push(0);
  // A rest before lifting uses up the speed of the push. Lifting straight after the same push, as
  // below, lets the island glide.
  Wait(0.5f);
  Up({-90, -200});
  EXPECT_TRUE(isStill()) << "the finger has rested";
  push(0);
  Up({-90, -200});
  EXPECT_FALSE(isStill());
  View().Owner().SetActive(false);
  View().Owner().SetActive(true);
  EXPECT_TRUE(isStill()) << "a window lay over it";
  push(kMouse);
  // No Up ever comes for this press. Losing the focus has to end it, or the next movement of the
  // mouse would drag the island along.
  LoseFocus();
  Wait(3);
  Vec2 left = island->WorldPosition();
  Move({200, -100}, kMouse);
  EXPECT_EQ(island->WorldPosition(), left) << "nobody holds it any more";

  View().SetZoom(1.2f, {0, 0});
  Down({-50, 0}, 0);
  Down({50, 0}, 1);
  Move({-100, 0}, 0);
  Move({100, 0}, 1);
  Frames();
  // The fingers go from 100 apart to 200, so the scale doubles from 1.2 to 2.4. At 300 it would be
  // 3.6, but 2.4 is the upper limit.
  EXPECT_NEAR(View().scaleRate, 2.4f, 0.01f);
  Move({200, 0}, 1);
  Frames();
  EXPECT_NEAR(View().scaleRate, 2.4f, 0.01f) << "no nearer";
  // Ten units apart would be a tenth of the starting distance and a scale of 0.12; the lower limit
  // holds it at 0.3.
  Move({-5, 0}, 0);
  Move({5, 0}, 1);
  Frames();
  EXPECT_NEAR(View().scaleRate, 0.3f, 0.01f);
  Up({-5, 0}, 0);
  Up({5, 0}, 1);
  TurnWheel(1);
  EXPECT_GT(View().scaleRate, 0.31f) << "the wheel leads nearer";

  // No window shows what lies beyond the edge, however its size changes.
  View().SetZoom(1, {0, 0});
  // A position far outside is pulled back until the island's left edge meets the window's.
  View().dragLayers->SetMainLayerPos({9999, 0});
  for (float width : {1280.f, 1600.f, 1080.f}) {
    Window::Open({"tests", {width, 720}, false, false});
    Frames();
    // Read before the position is set again: the change of size alone must already have brought
    // the island back over the edge. The middle of the window is 0, so its left side is at -width
    // / 2.
    EXPECT_LE(island->WorldRect().x, -width / 2) << "without a finger";
    View().dragLayers->SetMainLayerPos({9999, 0});
    EXPECT_NEAR(island->WorldRect().x, -width / 2, 1);
  }
  // None of the drags, pushes and pinches above may have been taken for a tap.
  EXPECT_FALSE(PopMenu::instance);
}

// However few frames it takes, and whatever stands where it ends.
TEST_F(VillageTest, AFlickMovesTheIslandAndTapsNothing) {
  EnterIsland();
  Node* island = View().dragLayers->mainLayer().obj.Get();
  for (int finger : {0, kMouse}) {
    for (int frames : {1, 2, 3}) {
      View().CameraSetCenter(15, 15);
      Wait(0.7f);
      // The flick ends on the middle of the tower, where lifting the finger could most easily pass
      // for a tap. The wait lets the view reach its new centre before the place is measured.
      Vec2 before = island->WorldPosition(), end = Building(kTower)->Get教学点击块()->WorldRect().Centre();
      kit::Flick(end - Vec2{0, 120}, end, frames, finger);
      // Nearly all of the 120 units have to arrive even when the whole flick takes a single frame.
      EXPECT_GE(island->WorldPosition().y - before.y, 110) << frames;
      Wait(1);
      EXPECT_FALSE(PopMenu::instance) << "opened by a flick in " << frames;
    }
  }
  // The counterpart: a real tap at this place does open the menu, so its absence above means
  // something.
  TapAt(Building(kTower)->Get教学点击块()->WorldRect().Centre());
  EXPECT_TRUE(PopMenu::instance);
}

TEST_F(VillageTest, AFingerThatStopsTheGlidingIslandTapsNothing) {
  EnterIsland();
  Node* island = View().dragLayers->mainLayer().obj.Get();
  Node* tower = Building(kTower)->Get教学点击块();
  // The flick starts from the same centre each time and away from the tower, leaving the island
  // gliding when it returns.
  auto push = [&] {
    View().CameraSetCenter(15, 15);
    Wait(0.7f);
    kit::Flick({-300, -60}, {-300, 60}, 3);
  };
  push();
  Vec2 at = tower->WorldRect().Centre();
  Down(at);
  // Read while the finger still holds the island. If lifting it let the glide go on, the two
  // positions would differ.
  Vec2 before = island->WorldPosition();
  Up(at);
  EXPECT_EQ(island->WorldPosition(), before);
  // Time for a tap that is recognised late to show itself.
  Wait(0.4f);
  EXPECT_FALSE(PopMenu::instance);
  TapAt(at);
  EXPECT_TRUE(PopMenu::instance);

  // A building that hangs in the air isn't carried, either.
  Wait(0.5f);
  ASSERT_TRUE(Effect_BuildingMove::GetMover());
  // The place is measured within the parent, so the island's own movement doesn't change it.
  Vec2 place = tower->Parent()->Position();
  push();
  at = tower->WorldRect().Centre();
  before = island->WorldPosition();
  // The building under the finger is lifted and could be carried, but this touch lands on a
  // gliding island and belongs to the island for its whole length.
  DragAt(at, at + Vec2{90, 0});
  EXPECT_GT(island->WorldPosition().x, before.x + 50);
  EXPECT_EQ(tower->Parent()->Position(), place);
  EXPECT_TRUE(Effect_BuildingMove::GetMover());
  PopMenu::Hide(false);

  // At its edge the island stops at once.
  for (int i = 0; i < 5; ++i) kit::Flick({-300, 200}, {-300, -200}, 3);
  Wait(3);
  before = island->WorldPosition();
  kit::Flick({-300, 200}, {-300, -200}, 3);
  EXPECT_EQ(island->WorldPosition(), before);
  // No glide is left to be stopped, so a tap straight after the flick has to count as one.
  TapAt(tower->WorldRect().Centre());
  Frames(2);
  EXPECT_TRUE(PopMenu::instance);
}

TEST_F(VillageTest, AFingerTapsFlicksHoldsOrMoves) {
  EnterIsland();
  // The touch source is reached through one shared instance, so the listeners added here stay on
  // it until they are cleared.
  ARPGInput_Touch* touch = ARPGInput2::Instance()->TouchInput();
  std::string heard;
  auto hear = [&](auto& event, char mark) { event.Add([&heard, mark](ARPGTouch*) { heard += mark; }); };
  hear(touch->onAction, 't');
  hear(touch->onRoll, 'f');
  hear(touch->onMoveBegin, 'm');
  hear(touch->onChargeBegin, 'h');
  // Distance and time decide together. 14 units are still a tap and 15 a move; 120 units are a
  // flick too if done in 3 frames, but not in 14; a finger that stays put for 18 frames holds.
  struct {
    float way;
    int frames;
    const char* heard;
  } const cases[] = {{14, 2, "t"}, {15, 12, "m"}, {120, 3, "mf"}, {0, 18, "h"}, {120, 14, "m"}};
  for (auto& each : cases) {
    heard.clear();
    Down({-130, -150});
    Move({-130 + each.way, -150});
    Frames(each.frames);
    Up({-130 + each.way, -150});
    Frames(3);
    EXPECT_EQ(heard, each.heard) << each.way << " in " << each.frames;
  }
  // The listeners write to a local string by reference. Left in place, they would write to it
  // after the test has ended.
  touch->onAction.Clear();
  touch->onRoll.Clear();
  touch->onMoveBegin.Clear();
  touch->onChargeBegin.Clear();
}

// --- what a newcomer does first ---

TEST_F(VillageTest, ShowsANewIsland) {
  EnterIsland();
  EXPECT_EQ(int(View().Buildings().size()), Me().mybuildings.Count());
  Wait(1);
  SavePicture("village");
  View().SetZoom(0.5f, {0, 0});
  Frames(2);
  SavePicture("village_far");
}

TEST_F(VillageTest, HarvestsAndSowsAgain) {
  EnterIsland();
  int food = Me().goodsNum;
  // The ripe picture is a child deep in the field's skin, found by position, so the test depends
  // on the order of the children.
  auto looksRipe = [&] { return Building(kField)->trsSkin()->Child(0)->Child(0)->Child(1)->IsActiveSelf(); };
  EXPECT_TRUE(looksRipe());
  TapBuilding(kField);
  SavePicture("village_harvest");
  // 50 is the yield that the list below gives for 青菜, the crop that stood ripe.
  WaitForAnswer([&] { return Me().goodsNum == food + 50; });
  Ref<TD_Building> field = Building(kField)->buildingInfo;
  // An input of 0 means that nothing is sown, so the next tap opens the menu instead of
  // harvesting.
  EXPECT_EQ(field->inputcId, 0);
  Wait(1.5f);

  int64_t gold = Me().money;
  TapBuilding(kField);
  SavePicture("village_menu");
  EXPECT_EQ(Reads("PopMenu"), "小农田|1级 |拆除|信息|升级|青菜|全部播种|播种");
  TapMenu("bz播种");
  Wait(0.5f);
  SavePicture("village_crops");
  EXPECT_EQ(Reads("CropView"),
            "播种|青菜|收获 50 食物 1分钟成熟|20|胡萝卜|收获 140 食物 5分钟成熟|2级|玉米|收获 330 食物 "
            "15分钟成熟|4级|草莓|收获 560 食物 30分钟成熟|7级|西瓜|收获 1000 食物 1小时成熟|11级|菠萝|收获 "
            "1850 食物 2小时成熟|16级");
  // The refusal has to come from the list itself, without a question to the server.
  ExpectNotAsked([&] { Tap(Get<CropListView>("CropView")->GetCropTrans(8002)); });  // for players of level 2
  Tap("CropView/窗口/listView/content/种子(Clone)");
  WaitForAnswer([&] { return Me().money == gold - 20; });
  EXPECT_EQ(field->inputcId, 8001);
  // The crop takes a minute; ten seconds are allowed for the answer and the waiting.
  EXPECT_GT(field->settlementDate, MainData::ServerTimeInt() + 50);
  EXPECT_GT(Me().levelExp, 0);
  Wait(1);
  EXPECT_FALSE(TryFind("CropView"));
  EXPECT_FALSE(looksRipe());
  SavePicture("village_growing");
  TapBuilding(kField);
  // Asks the open menu, so it may be called only while there is one.
  auto offersHaste = [] { return PopMenu::instance->trsButtonGroup->Find("jszz加速种植") != nullptr; };
  EXPECT_TRUE(offersHaste());
  EXPECT_EQ(Reads("PopMenu"), "小农田|1级 …|拆除|信息|升级|加速|1");
  // Set on the player's side alone, this makes the crop ripe at once. The menu is already open and
  // has to drop its button for haste without being opened again.
  field->settlementDate = 0;
  Wait(0.2f);
  EXPECT_FALSE(offersHaste()) << "it is ripe";
}

TEST_F(VillageTest, CollectsGold) {
  EnterIsland();
  int64_t gold = Me().money;
  TapBuilding(kHabitat);
  // The sound is waited for before the money.
  WaitForAnswer([] { return Mixer::Hears("sounds/coin.wav"); });
  WaitForAnswer([&] { return Me().money == gold + 1000; });
  Wait(1.2f);
  auto* habitat = As<BuildingLogic_Habitat>(Building(kHabitat));
  EXPECT_EQ(habitat->curSubState, BuildingLogic_Habitat::Habitat_STATE_生长过程);
  // The habitat has begun again from nothing. At 69 gold an hour the short wait yields far less
  // than 5.
  EXPECT_LT(habitat->outputMoney, 5);
  // With so little to collect, the same tap now opens the menu.
  TapBuilding(kHabitat);
  Wait(0.5f);
  SavePicture("village_habitat");
  EXPECT_EQ(Reads("PopMenu"), "草原巢穴|1级 每小时 69 金币 装饰加成 12%|拆除|收金币|0|升级|1000|安排|信息");
  EXPECT_TRUE(PopMenu::isPopmenuCatchMe(&habitat->Owner()));
}

TEST_F(VillageTest, ClearsATree) {
  EnterWith({Building(1, kTree, "19,19")});
  TapBuilding(kTree);
  TapMenu("ccqtjz铲除其他建筑");
  WaitForAnswer([&] { return Asked("gs manorcp/layout/dismantle"); });
  Wait(0.5f);
  SavePicture("village_clearing");
  // Server and player keep their own finishing dates, and both are set a second into the past.
  // With one of them alone, the tap or the answer to it would find the tree still being cleared.
  ChangePlayer([](BonDocument player) {
    player["mybuildings"]["1"].AsBonDocument().Set("finishDate", server::Now() - 1);
  });
  Mine(1)->finishDate = MainData::ServerTimeInt() - 1;
  Wait(0.5f);
  int experience = Me().levelExp;
  TapBuilding(kTree);
  WaitForAnswer([&] { return Me().levelExp == experience + 5; });
  // The record and the building on the screen must both be gone.
  EXPECT_FALSE(Mine(1));
  EXPECT_TRUE(View().Buildings().empty());
}

TEST_F(VillageTest, AFinishedBuildingWaitsForItsTap) {
  BonDocument tower = Building(1, kTower, "19,19");
  // Level 0, unconfirmed and 300 seconds from its finish: this is how the record of a building
  // under construction looks.
  tower.Set("isConfirm", 0);
  tower.Set("bLevel", 0);
  tower.Set("finishDate", server::Now() + 300);
  EnterWith({tower});
  Wait(0.7f);
  SavePicture("village_building");
  EXPECT_EQ(Building(kTower)->curState, BuildingLogic::Base_STATE_修建时间槽);
  TapBuilding(kTower);
  TapMenu("jsxj加速修建");
  Wait(0.5f);
  // The amount is read before the question is confirmed, since the answer takes the diamond away.
  int diamonds = Me().FBMoney;
  Confirm();
  WaitForAnswer([&] { return Me().FBMoney == diamonds - 1; });
  Wait(0.8f);
  ASSERT_EQ(Building(kTower)->curState, BuildingLogic::Base_STATE_等待确认);
  // The first answer is lost: the building waits for another tap.
  server.Misbehave("manorcp/layout/createconfirm", server::LocalServer::Fault::Denied);
  TapBuilding(kTower);
  // While the question is under way the building is in the state 指令确认. A refusal has to lead back
  // to waiting, or no later tap could confirm it.
  WaitForAnswer([&] { return Building(kTower)->curState != BuildingLogic::Base_STATE_指令确认; });
  EXPECT_EQ(Building(kTower)->curState, BuildingLogic::Base_STATE_等待确认);
}

// However tall the building and its neighbours are.
TEST_F(VillageTest, WhereTheGuidePointsTheBuildingAnswers) {
  // Every taught building gets a square of five cells, five squares to a row. The eighth, with i =
  // 7, stands at 2 + 2 * 5 = 12 and 2 + 1 * 5 = 7.
  constexpr int kFirst = 2, kStep = 5, kPerRow = 5;
  const int taught[] = {2001, 2002, 3001, 3002, 3003, 3004, 3006, 3007,
                        3008, 3009, 3010, 3011, 3013, 3016, 3019, 4001};
  ChangePlayer([&](BonDocument player) {
    BonDocument all;
    auto add = [&](int bId, int gx, int gy) {
      // Numbers follow the count, so they start at 1 and none is used twice.
      int id = all.Count() + 1;
      all.Set(Concat(id), Building(id, bId, Concat(gx, ",", gy).c_str()));
    };
    for (int i = 0; i < int(std::size(taught)); ++i)
      add(taught[i], kFirst + i % kPerRow * kStep, kFirst + i / kPerRow * kStep);
    for (int gx = kFirst - 1; gx < kFirst + kPerRow * kStep; ++gx) {
      for (int gy = kFirst - 1; gy < kFirst + 4 * kStep; ++gy) {
        // Trees fill the lines between the squares: 1, 6, 11 and so on in either direction. That
        // leaves the cells 2 to 5 for a building and puts trees on all its sides.
        if ((gx - kFirst + 1) % kStep == 0 || (gy - kFirst + 1) % kStep == 0) add(kTree, gx, gy);
      }
    }
    player.Set("mybuildings", all);
  });
  EnterIsland();
  for (int bId : taught) {
    BuildingLogic* building = Building(bId);
    Vec2 place = building->buildingInfo->GetGPos();
    View().CameraSetCenter(int(place.x), int(place.y));
    Wait(0.7f);
    // The tap goes to the place that the guide would point at, not to the building's cell, so a
    // tall neighbour in front could catch it.
    TapAt(building->Get教学点击块()->WorldRect().Centre());
    EXPECT_EQ(FarmWorldView::clickBuilding, &building->Owner()) << bId;
    // An open menu could cover the next building and take its tap.
    PopMenu::Hide(false);
  }
}

TEST_F(VillageTest, AMenuOpensAndCloses) {
  EnterIsland();
  TapBuilding(kTower);
  ASSERT_TRUE(PopMenu::instance);
  Wait(0.7f);
  SavePicture("village_tower");
  EXPECT_EQ(TextOf("PopMenu/trsUI/textName"), "黑暗传送门");
  auto* menu = PopMenu::instance.Get();
  // The kind of number given here decides whether a picture stands beside the price.
  menu->SetButtonNum(PopMenuButtonName::fb副本, "12", PopMneuButtonNumType::钻石);
  Node* button = menu->trsButtonGroup->Find("fb副本");
  EXPECT_EQ(button->FindDeep("num")->Get<Text>()->text, "12");
  EXPECT_TRUE(button->Find("价/图")->IsActive());
  // The menu's sign stays below the purse, until the building has left the screen.
  auto top = [&] { return menu->trsUI->WorldRect().Top(); };
  DragLayers& layers = *View().dragLayers;
  float height = Stage::ScreenSize().y / 2;
  // Moves the island by as much as the building is short of the wanted height. Heights count from
  // the middle of the screen, so its upper edge is at half the screen's height.
  auto lift = [&](float to) {
    float way = to - menu->activatedBuilding->WorldPosition().y;
    layers.SetMainLayerPos(layers.mainLayer().obj->WorldPosition() + Vec2{0, way});
    Frames();
  };
  // So near the edge, a sign that simply stood above the building would reach into the purse.
  lift(height - 50);
  SavePicture("village_sign");
  EXPECT_LE(top(), Find("金币")->WorldRect().y);
  // Now the building itself is beyond the edge, and the sign may follow it out instead of staying
  // behind.
  lift(height + 200);
  EXPECT_GT(top(), height);
  TapMenu("fb副本");
  EXPECT_FALSE(PopMenu::instance);
  Wait(1);
}

TEST_F(VillageTest, MenusTellHowLongToWait) {
  EnterWith({Building(1, kTower, "14,19"), Building(2, 3017, "19,19"), Building(3, 3020, "24,19"),
             Building(4, 3008, "19,24")});
  // Fresh records with nothing but an end date are enough for the two buildings to count down.
  Me().myCatch = New<TD_Catch>();
  Me().myTrade = New<TD_Trade>();
  // Ten minutes ahead, so that the hours of the countdown read 00: while the menus are looked at.
  Me().myCatch->cdEndTime = Me().myTrade->endDate = MainData::ServerTimeInt() + 600;
  Wait(0.6f);
  SavePicture("village_glow");
  for (int building : {kTower, 3008}) {
    TapBuilding(building);
    Wait(0.7f);
    SavePicture(Concat("village_wait_", building));
    EXPECT_NE(TextOf("PopMenu/trsUI/textInfo").find("00:"), std::string::npos) << building;
  }
  TapBuilding(3020);
  Wait(0.7f);
  SavePicture("village_treasure");
}

TEST_F(VillageTest, PetsAreSentToWorkAndToRest) {
  EnterIsland();
  // With its settlement cleared, the first tap still goes into collecting. It takes a second one
  // to open the menu.
  Building(kHabitat)->buildingInfo->settlementMoney = 0;
  TapBuilding(kHabitat);  // collects
  Wait(1.2f);
  TapBuilding(kHabitat);
  TapMenu("cxsz巢穴设置");
  auto* form = AwaitPanel<HabitatOptionForm>();
  SavePicture("village_habitat_form");
  // Asserted rather than expected, because the first of the idle is taken from the list below.
  ASSERT_EQ(form->工人.Count(), 2);
  ASSERT_EQ(form->闲汉.Count(), 1) << "the sheep; the fish belong elsewhere";
  EXPECT_TRUE(Sees("HabitatOptionForm/内容/闲/gridView/content/页(Clone)/闲怪(Clone)/content/obj_箭头"));
  Ref<TD_Pet> sheep = form->闲汉[0];
  EXPECT_FALSE(form->闲汉去场工作(sheep, true)) << "it is full";
  Wait(2);
  Tap("HabitatOptionForm/内容/obj_一键上怪");
  // The button picks by earnings, so the sheep gets a place although both were taken. The number
  // of workers stays 2, which means another pet had to leave.
  EXPECT_EQ(sheep->mybId, form->building->mybId) << "it earns the most";
  EXPECT_EQ(form->工人.Count(), 2);
  WaitForAnswer([&] { return Asked("gs manorcp/pet2/movetobuild"); });
  Tap("HabitatOptionForm/内容/闲/gridView/content/页(Clone)/闲怪(Clone)");
  Wait(0.5f);
  SavePicture("village_habitat_pet");
  form->Close();
  Wait(1.5f);
  // Pets on the building are named by their own number, and the move has to show there once the
  // form is closed.
  EXPECT_TRUE(Building(kHabitat)->Owner().Find(Concat("content/monsters/", sheep->mypId)));
  kit::ExpectNearerInFront<PetOnBuilding>(Building(kHabitat)->Owner());
  // A pet may look right only while x doesn't fall, and left only while it doesn't rise. Standing
  // still passes both ways, and a pet that turned during the frame is excused.
  for (auto* pet : Building(kHabitat)->Owner().GetAllBelow<PetOnBuilding>()) {
    auto* figure = pet->Get<Figure>();
    bool looksRight = figure->flip;
    float from = pet->Owner().Position().x;
    Frames();
    float way = pet->Owner().Position().x - from;
    bool hasTurned = figure->flip != looksRight;
    EXPECT_TRUE(hasTurned || (looksRight ? way >= 0 : way <= 0)) << "it walks backwards";
  }
}

TEST_F(VillageTest, MonstersHideInAWood) {
  // Thirty-one trees in one row; each tree's number is also its column.
  ChangePlayer([](BonDocument player) {
    BonDocument trees;
    for (int i = 1; i <= 31; ++i) trees.Set(Concat(i), Building(i, 1002, Concat(i, ",19").c_str()));
    player.Set("mybuildings", trees);
  });
  // Emptying the player's own list leaves none of the former buildings among the trees.
  Me().mybuildings = Map<int, Ref<TD_Building>>::NewEmpty();
  EnterIsland();
  Wait(1.2f);
  SavePicture("village_wood");
  int monsters = 0;
  // The peeking monsters are children of the same root as the buildings and are told apart by
  // name.
  for (Node* child : View().trsBuildingRoot->Children()) monsters += child->Name() == "peeking";
  EXPECT_EQ(monsters, 4);
}

// --- what is earned ---

TEST_F(VillageTest, DecorationsBesideAHabitatBringMore) {
  EnterWith({Building(1, kHabitat, "10,10"), Building(2, 5003, "14,14"), Building(3, 5004, "9,11"),
             Building(4, 5004, "15,14"), Building(5, kTree, "14,12")});
  // The habitat covers 10 to 13. The decorations at 14,14 and 9,11 touch that ground, the first
  // just at its corner, and bring 2 and 3 together. The one at 15,14 is a cell too far, and the
  // tree touches but brings nothing.
  EXPECT_EQ(Mine(1)->influenceRatio, 2 + 3);
  // Lists what would change if the decoration went to 30,30, without moving it.
  auto move = Influmybuilding::getBuidMoveParam(*Mine(2), 30, 30);
  ASSERT_EQ(move.Count(), 1) << "the habitat that loses it";
  EXPECT_EQ(move[0]->mybId, 1);
  // This one reaches no habitat before or after the move, so there is nothing to list.
  EXPECT_TRUE(Influmybuilding::getBuidMoveParam(*Mine(4), 30, 30).IsNone());
}

// --- midnight ---

TEST_F(VillageTest, ANewDayBegins) {
  EnterIsland();
  auto* village = TryFind("VillageUI")->Get<VillageUI>();
  constexpr int kDay = 86400;
  // A day after LoginDay the next one begins. Twenty seconds are left, and three of them are
  // waited for, so nothing may start yet.
  MainData::LoginDay = MainData::ServerTimeInt() - kDay + 20;  // seconds until midnight
  Wait(3);
  EXPECT_FALSE(village->IsChangingDay()) << "not yet";
  // Now the day has been over for 70 seconds and the change is due.
  MainData::LoginDay = MainData::ServerTimeInt() - kDay - 70;
  server.Misbehave("manor/index/refreshByDay", server::LocalServer::Fault::Denied);
  WaitUntil([&] { return village->IsChangingDay(); });
  Wait(0.8f);
  SavePicture("village_new_day");
  WaitForAnswer([&] { return !village->IsChangingDay(); });
  // The date moves on only when a refresh is accepted. The first is refused, so a recent date
  // proves that another was sent.
  EXPECT_GT(MainData::LoginDay, MainData::ServerTimeInt() - kDay) << "the second attempt succeeds";
}

TEST_F(VillageTest, WhoGetsNoNewDayIsAskedNoMoreUntilHeHasLeft) {
  const char* kRoute = "manor/index/refreshByDay";
  constexpr int kDay = 86400;
  EnterIsland();
  auto* village = TryFind("VillageUI")->Get<VillageUI>();
  // Two refusals in a row use up the attempts that the village makes.
  server.Misbehave(kRoute, server::LocalServer::Fault::Denied, 2);
  MainData::LoginDay = MainData::ServerTimeInt() - kDay - 70;
  WaitUntil([&] { return village->IsChangingDay(); });
  WaitForAnswer([&] { return !village->IsChangingDay(); });
  WhileSilent([&] {  // what the player did last is still on its way
    // A question that doesn't block the screen and gets no answer while the server is silent. The
    // village has to stay until it is settled, or the player's last deed would be lost.
    Ask(New<UL_villagecp_user_manaFree>(), [](GameCmdContext&) {}, {.modal = false});
    Wait(6);
    EXPECT_TRUE(TryFind("VillageUI"));
  });
  // The server answers again, and the way to the login is free.
  WaitForAnswer([] { return Stage::Find("Login") != nullptr; });
  // The two that were refused and no third, although the day was still due during the whole wait.
  EXPECT_EQ(Asked(Concat("gs ", kRoute)), 2);
}

// Even what is typed at midnight is still there.
TEST_F(VillageTest, MidnightsTakeNoPanelAway) {
  MainData::loginState = MainData::LoginState::已经登录;
  ChangePlayer([](BonDocument player) { player.Set("level", 30); });
  EnterIsland();
  // These pointers become empty when their object is destroyed, so they can tell the old island
  // from a new one and show that the box survived.
  Ptr<FarmWorldView> before = FarmWorldView::instance;
  Ptr<ChatChannelBox> chat = OpenPanel<ChatChannelBox>("ChatChannelBox");
  Tap(&chat->跨服输入->Owner());
  Type("一");
  for (int night = 1; night <= 2; ++night) {
    // Two days back puts the date well past its limit, whatever the time is now.
    MainData::LoginDay -= 2 * 86400;
    WaitUntil([&] { return TryFind("NewDay"); });
    Type("二");
    SavePicture("midnight_greeting");
    WaitForAnswer([&] { return !TryFind("NewDay"); });
    Wait(3);
    Type("三");
    SavePicture("midnight_chat");
    // A night costs one refresh; an open panel must not lead to a second.
    EXPECT_EQ(Asked("gs manor/index/refreshByDay"), night);
  }
  ASSERT_TRUE(chat && before);
  // 一 before midnight, then 二 during the greeting and 三 after it, on both nights. The field keeps
  // its text and goes on taking letters.
  EXPECT_EQ(chat->跨服输入->GetText(), "一二三二三");
  UIManager::RemoveUI(&chat->Owner());
  // The old island was kept for as long as the panel was open. Closing the panel lets it be
  // replaced.
  EXPECT_TRUE(WaitUntil([&] { return !before && FarmWorldView::instance; }));
}

TEST_F(VillageTest, TheDaysCountsBeginAnewOnBothSides) {
  constexpr int kDay = 86400;
  // One count is set on the server and the other, below, on the player's side. The new day has to
  // clear both.
  ChangePlayer([](BonDocument player) { player.Set("usedGoldTTimes", 3); });
  EnterIsland();
  EXPECT_EQ(Me().usedGoldTTimes, 3);
  Me().SetTimesSendFlower(3);  // since the login
  // The server's clock runs a day ahead while this object lives.
  server::TurnClock tomorrow(kDay);
  Reload();
  MainData::LoginDay = MainData::ServerTimeInt() - kDay - 70;
  auto* village = TryFind("VillageUI")->Get<VillageUI>();
  WaitUntil([&] { return village->IsChangingDay(); });
  WaitForAnswer([&] { return !village->IsChangingDay(); });
  EXPECT_EQ(Me().usedGoldTTimes, 0);
  EXPECT_EQ(Me().timesSendFlower(), 0) << "the next one costs as little as the first";
  // Read from the server's own record, so the zero above isn't just a display on the player's
  // side.
  ChangePlayer([](BonDocument player) { EXPECT_EQ(player.GetInt("usedGoldTTimes"), 0); });
}

}  // namespace
}  // namespace game
