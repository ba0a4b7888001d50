// Other players: their islands, cards and lists.
#include "data/player/role.h"
#include "kit/island.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

class SocialTest : public kit::IslandTest {
 protected:
  void Visit(int uId) {
    EnterIsland();
    FarmWorldView::ShowOthersFarm(1, uId);
    WaitForAnswer([&] { return MainData::othersRole && FarmWorldView::curRole()->uId == uId; });
    Wait(2);
  }
};

// --- neighbours ---

TEST_F(SocialTest, NeighboursHaveIslandsOfTheirLevel) {
  size_t before = 0;
  for (int uId : {501, 516, 532}) {
    Visit(uId);
    size_t buildings = View().Buildings().size();
    EXPECT_GT(buildings, before) << uId;
    before = buildings;
    View().SetZoom(0.4f, {0, 0});
    Frames(2);
    SavePicture(Concat("visit_", uId));
    MainData::othersRole = nullptr;
  }
}

}  // namespace
}  // namespace game
