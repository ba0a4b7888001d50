// The island: who stands where, what a tap does, what is earned.
#include "data/player/role.h"
#include "kit/island.h"
#include "village/buildings/building_logic.h"
#include "village/buildings/farm.h"
#include "village/buildings/habitat.h"
#include "village/island/drag_layers.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {
namespace {

class VillageTest : public kit::IslandTest {};

TEST_F(VillageTest, ShowsANewIsland) {
  EnterIsland();
  EXPECT_EQ(int(View().Buildings().size()), Me().mybuildings.Count());
  Wait(1);
  SavePicture("village");
  View().SetZoom(0.5f, {0, 0});
  Frames(2);
  SavePicture("village_far");
}

}  // namespace
}  // namespace game
