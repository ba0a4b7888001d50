// The village's small parts, and those that move in space.
#include <cmath>

#include "core/main_data.h"
#include "data/player/role.h"
#include "engine/draw/image.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "kit/island.h"
#include "village/buildings/building_logic.h"
#include "village/buildings/skin_clicks.h"
#include "village/editing/check_buildings.h"
#include "village/effects/beehive.h"
#include "village/effects/catch_line.h"
#include "village/island/dead_cells.h"
#include "village/island/farm_world_view.h"
#include "village/island/touch_rotation.h"
#include "village/walker/fps_camera.h"
#include "village/walker/player_controller.h"

namespace game {
namespace {

// The sum over the grid pins the size of the table of dead cells: a cell added or lost anywhere
// changes it, even where no single cell is named here.
TEST(VillageParts, DeadCells) {
  EXPECT_TRUE(IslandForbiddenZoneInfo::IsDeadGrid(0, 2));
  EXPECT_TRUE(IslandForbiddenZoneInfo::IsDeadGrid(29, 14));
  for (auto [x, y] : {std::pair(29, 13), {6, 0}, {1, 3}})
    EXPECT_FALSE(IslandForbiddenZoneInfo::IsDeadGrid(x, y));
  int dead = 0;
  // The running number becomes a column and a row on a grid 30 wide: cell 449 is (449 % 30, 449 /
  // 30) = (29, 14), one of the dead cells named above.
  for (int cell = 0; cell < 900; ++cell) dead += IslandForbiddenZoneInfo::IsDeadGrid(cell % 30, cell / 30);
  EXPECT_EQ(dead, 88);
}

class VillagePartsTest : public kit::IslandTest {};

TEST_F(VillagePartsTest, ADragTurnsAndATapRuns) {
  // rObj names the node that turns, the child 物, while the touch area is the parent 台. The angle
  // is therefore read from the child.
  OpenText("台: Image TouchRotation AutoRotation size=200,200 touchable=on rObj=物 autoRotation=.\n  物:");
  Wait(0.5f);
  auto* turning = Get<AutoRotation>("台");
  Vec2 middle = turning->Owner().WorldPosition();
  Node* thing = Find("台/物");
  Down(middle);
  Move(middle + Vec2{40, 0});
  // Its own turning has to pause while a finger holds it, or it would add to the angle between the
  // two readings below.
  EXPECT_FALSE(turning->IsEnabled());
  // The first 40 units may partly go into starting the drag, so the angle is read after them. The
  // next 30 units to the right lower it by exactly 30, one degree for a unit.
  float angle = thing->Angle();
  Move(middle + Vec2{70, 0});
  EXPECT_FLOAT_EQ(thing->Angle(), angle - 30);
  Up(middle + Vec2{70, 0});
  EXPECT_TRUE(turning->IsEnabled());

  int taps = 0;
  OpenText("皮: Image BuildingSkinLogic size=100,100 touchable=on");
  Get<BuildingSkinLogic>("皮")->Setting([&] { ++taps; });
  Tap("皮");
  EXPECT_EQ(taps, 1);
}

TEST_F(VillagePartsTest, BeesComeWhenTheyAreCalled) {
  OpenText(
      "巢: Effect_FengChaoPop\n  sprite: QVSprite\n    sa: Figure field=on picture=Village/Art/shadow.png\n  "
      "ps: Particles");
  Frames(2);
  auto* bees = Get<Particles>("巢/ps");
  auto* figure = Get<Figure>("巢/sprite/sa");
  // The particles wait for a named event of the figure. Another name must leave them at rest,
  // which is why "Other" is sent before "PopStart".
  EXPECT_FALSE(bees->IsPlaying());
  figure->named(String("Other"));
  EXPECT_FALSE(bees->IsPlaying());
  figure->named(String("PopStart"));
  EXPECT_TRUE(bees->IsPlaying());
  figure->named(String("PopEnd"));
  // PopEnd needn't stop them in the same frame, so the check leaves a second and a half.
  Wait(1.5f);
  EXPECT_FALSE(bees->IsPlaying());
}

TEST_F(VillagePartsTest, ARowIsMarked) {
  EnterWith({Building(1, 5064, "19,19"), Building(2, 4001, "21,19")});
  Ptr<Node> fence = &Building(5064)->Owner(), field = &Building(4001)->Owner();
  // Show takes the nodes to be marked and hangs a mark below them, which is how it can be found
  // under the field.
  auto* line = Effect_CatchLine::Show({fence, field});
  line->SetColor({0, 1, 0, 1});
  Frames(2);
  SavePicture("village_catch_line");
  Node* mark = field->Find("CursorCatchLine(Clone)");
  ASSERT_TRUE(mark);
  EXPECT_FLOAT_EQ(mark->Scale().x, 0.52f);
  // With its base plate shown the mark takes half of the given alpha, so 1 becomes 0.5. Without
  // the plate the colour arrives unchanged, which is checked after a new SetColor.
  EXPECT_EQ(mark->Child(0)->Get<Image>()->colour, (Colour{0, 1, 0, 0.5f}));
  line->Set显示底板(false);
  line->SetColor({1, 0, 0, 1});
  EXPECT_EQ(mark->Child(0)->Get<Image>()->colour, (Colour{1, 0, 0, 1}));
}

TEST_F(VillagePartsTest, AllBuildingsMoveByACell) {
  EnterWith({Building(1, 5064, "19,19"), Building(2, 4001, "18,18")});
  // Left to itself the tool takes itself off the node within two frames. The second one must
  // therefore be told to move the buildings before a frame passes.
  auto* tool = View().trsEffect->Add<ToolCheckBuilding>();
  Frames(2);
  EXPECT_FALSE(View().trsEffect->Get<ToolCheckBuilding>()) << "it only reports";
  tool = View().trsEffect->Add<ToolCheckBuilding>();
  tool->TryMoveAllBuilding();
  WaitForAnswer([&] { return !View().trsEffect->Get<ToolCheckBuilding>(); });
  // Both coordinates fall by one. The fence's new cell, 18,18, is the one that the field gives up,
  // so the two have to move together.
  EXPECT_EQ(MainData::role->mybuildings.Get(1)->coordinate, "18,18");
  EXPECT_EQ(MainData::role->mybuildings.Get(2)->coordinate, "17,17");
}

// --- in space ---

// A floor at height 0.
struct Floor : WalkerWorld {
  float across = 0, ahead = 0;
  bool jump = false;
  WalkerGround ground = WalkerGround::Other;
  Vec3 at, facing{0, 0, 1}, camera;
  std::string messages;
  bool runs = false;

  // The axis is told by its first letter: H is across, and whatever else is asked for counts as
  // ahead.
  float AxisRaw(const char* name) const override { return name[0] == 'H' ? across : ahead; }
  bool ButtonWentDown(const char*) const override { return jump; }
  Vec3 Position() const override { return at; }
  Vec3 Forward() const override { return facing; }
  // A quarter turn of the facing on the flat: {0, 0, 1} gives {1, 0, 0}.
  Vec3 Right() const override { return {facing.z, 0, -facing.x}; }
  // The floor stops a fall by setting the height back to 0 and reports a touch below. A height of
  // exactly 0 counts as touching, so standing still keeps reporting it.
  int Move(Vec3 way) override {
    at = at + way;
    if (at.y > 0) return kTouchesNothing;
    at.y = 0;
    return kTouchesBelow;
  }
  WalkerGround GroundWithin(float) const override { return ground; }
  void LookAlong(Vec3 direction) override { facing = direction.Unit(); }
  void SetAnimation(const char*, bool on) override { runs = on; }
  // Names are joined without a gap, so one string shows both their order and their number.
  void SendMessage(const char* name) override { messages += name; }
  // It looks down as well as ahead and isn't of unit length, so the walker has to flatten it
  // before it can serve as a direction.
  Vec3 CameraForward() const override { return {0, -1, 1}; }
  Vec3 CameraRight() const override { return {1, 0, 0}; }
  void PlaceCamera(Vec3 position, Vec3) override { camera = position; }
};

struct Walker : testing::Test {
  Floor floor;
  PlayerController walker;
  double now = 0;
  void Step(int frames = 1) {
    // Clock and frame length advance together, at 50 frames a second.
    for (int i = 0; i < frames; ++i) walker.Step(now += 0.02, 0.02f);
  }
  Walker() {
    // Step is given no world, so Begin has to come first.
    walker.Begin(floor);
    Step();  // until it has moved it hangs in the air
  }
};

TEST_F(Walker, RunsUpToItsSpeedAndStopsAtOnce) {
  floor.ahead = 1;
  Step();
  EXPECT_FLOAT_EQ(walker.GetSpeed(), 2.2f);
  EXPECT_TRUE(floor.runs);
  // The first frame gives 2.2, and thirty more, 0.6 seconds, are enough to reach the full 6.
  Step(30);
  EXPECT_FLOAT_EQ(walker.GetSpeed(), 6);
  EXPECT_NEAR(walker.GetDirection().z, 1, 0.001f);
  EXPECT_EQ(floor.camera, floor.at + Vec3(-5, 5, -5));
  // So small a push isn't moving for IsMoving, yet the ten frames that follow still turn him by
  // it.
  floor.ahead = -0.3f;
  EXPECT_FALSE(walker.IsMoving());
  Step(10);
  EXPECT_NEAR(floor.facing.z, -1, 0.001f) << "it turns right round";
  floor.ahead = 0;
  Step();
  EXPECT_EQ(walker.GetSpeed(), 0);
  EXPECT_EQ(walker.State(), PlayerController::CharacterState::Idle);
}

TEST_F(Walker, JumpsHalfAUnitAndLands) {
  floor.jump = true;
  Step();
  // The button counts as pressed for a single frame, or he would jump again on landing.
  floor.jump = false;
  EXPECT_TRUE(walker.IsJumping());
  EXPECT_EQ(walker.State(), PlayerController::CharacterState::Jumping);
  float top = 0;
  floor.across = 1;  // bends the way a little
  for (int i = 0; i < 15; ++i) Step(), top = std::max(top, floor.at.y);
  // Heights are sampled once a frame, so the top may be missed by a little.
  EXPECT_NEAR(top, 0.5f, 0.06f);
  EXPECT_GT(floor.at.x, 0);
  floor.across = 0;
  Step(20);
  EXPECT_EQ(floor.messages, "DidJumpDidLand");
  EXPECT_TRUE(walker.IsGrounded());
  float x = floor.at.x;
  Step();
  EXPECT_EQ(floor.at.x, x);
}

TEST_F(Walker, APressJustBeforeLandingCounts) {
  floor.jump = true;
  Step();
  floor.jump = false;
  while (floor.at.y > 0.1f || walker.VerticalSpeed() > 0) Step();
  // He is still up to 0.1 above the floor and falling, so the press can't be obeyed at once. It
  // has to be remembered until DidLand, after which the second DidJump follows.
  floor.jump = true;
  Step();
  floor.jump = false;
  Step(6);
  EXPECT_EQ(floor.messages, "DidJumpDidLandDidJump");
}

TEST_F(Walker, StairsPressItDown) {
  float before = walker.VerticalSpeed();
  Step();
  EXPECT_EQ(walker.VerticalSpeed(), before);
  floor.ground = WalkerGround::Stairs;
  Step();
  // On plain ground the downward speed stays the same from frame to frame; on stairs it is set to
  // -4, which holds him to the steps.
  EXPECT_FLOAT_EQ(walker.VerticalSpeed(), -4);
}

TEST_F(VillagePartsTest, TheFreeCameraMovesAndTurns) {
  OpenText("相机: FPSCamera");
  auto* camera = Get<FPSCamera>("相机");
  Press('w');
  EXPECT_EQ(camera->position, (Vec3{0, 0, 0.5f}));
  camera->yaw = 90;
  Press('w');
  EXPECT_NEAR(camera->position.x, 0.5f, 0.001f);
  Press('d');
  // At a yaw of 90 the right hand points along -z, so this step takes back the 0.5 that the first
  // one gained.
  EXPECT_NEAR(camera->position.z, 0, 0.001f);
}

}  // namespace
}  // namespace game
