// Decorations that the festival hands out.
#include "workshops/souvenirs/souvenirs.h"

#include "data/player/building.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "engine/tree/stage.h"
#include "kit/island.h"
#include "village/editing/create.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

// The tests drive the souvenir panel on a running island, from the listed rows through a tap to a
// placed building or a refusal. Festival() reaches the seed data behind the panel, and Row()
// reaches what the panel made of it. Changes to Items come before the panel opens, since the list
// is built from them.
class SouvenirTest : public kit::IslandTest {
 protected:
  SD_Souvenir& Festival() { return *MainData::sd_allseeds2->openingTime->Souvenir; }
  // Rows count from 0. The cast is unchecked, so the list may hold nothing but SouvenirFormItem.
  SouvenirFormItem* Row(SouvenirForm* form, int i) {
    return static_cast<SouvenirFormItem*>(form->listViewTarget->GetItem(i));
  }
};

TEST_F(SouvenirTest, ADecorationIsClaimedAndPlaced) {
  EnterIsland();
  TapBuilding(2001);  // its menu gives way
  SouvenirForm* form = OpenPanel<SouvenirForm>("SouvenirForm");
  ASSERT_EQ(form->listViewTarget->dataSource.Count(), 3);
  SavePicture("souvenirs");
  // The panel's title comes first, then four texts for each row: name, bonus, claimed of limit,
  // price.
  EXPECT_EQ(Reads("SouvenirForm"),
            "节日纪念品|节日松树|+8%|已领取 0/3|0|锦鲤旗|+10%|已领取 0/5|20|南瓜灯|+5%|已领取 0/10|5");
  // Read before the tap, because the tap closes the panel these rows belong to.
  int building = Row(form, 1)->souvenirItemData()->getID(),
      price = Row(form, 1)->souvenirItemData()->getFBPrice();
  int diamonds = Me().FBMoney;
  Tap(&Row(form, 1)->Owner());
  Wait(0.5f);
  EXPECT_FALSE(TryFind("SouvenirForm"));
  auto* placing = Effect_BuildingCreate::GetCreator();
  ASSERT_TRUE(placing);
  SavePicture("souvenir_placed");
  // The tapped row's +10% turns 12% into 22%.
  EXPECT_EQ(TextOf("trsZengyi"), "巢穴产量 12% > 22%");
  bool isBuilt = false;
  placing->BuildingCreateOk([&] { isBuilt = true; });
  WaitForAnswer([&] { return isBuilt; });
  EXPECT_EQ(diamonds - Me().FBMoney, price);
  form = OpenPanel<SouvenirForm>("SouvenirForm");
  EXPECT_EQ(Row(form, 1)->souvenirItemData()->count已领取, 1);
  EXPECT_EQ(Row(form, 1)->souvenirItemData()->getID(), building);
}

TEST_F(SouvenirTest, NotTooManyNotWithoutDiamondsNotAfterTheEnd) {
  EnterIsland();
  Festival().Items[0]->maxNum = 0;
  // The unknown id drops the last row, so three rows become two and row 1 stays the same souvenir.
  Festival().Items[2]->id = 999999;  // nobody knows it
  SouvenirForm* form = OpenPanel<SouvenirForm>("SouvenirForm");
  EXPECT_EQ(form->listViewTarget->dataSource.Count(), 2);
  EXPECT_EQ(form->rect_内容->Size().x, 540);
  EXPECT_TRUE(Row(form, 0)->trsGougou->IsActiveSelf());
  SavePicture("souvenirs_two");
  // A refusal leaves the panel open, so one form serves all three calls.
  auto expect = [&](int row, const char* text) {
    Tap(&Row(form, row)->Owner());
    Wait(0.3f);
    EXPECT_EQ(TextOf("InfoBox"), text);
    EXPECT_TRUE(TryFind("SouvenirForm"));
    Wait(1.5f);
  };
  expect(0, "这件纪念品已经领完了");
  Me().FBMoney = 0;
  expect(1, "钻石不够");
  // An end equal to the present second already counts as over. Diamonds are still 0 here, so the
  // end is checked before the price.
  Festival().End = MainData::ServerTimeInt();
  expect(1, "活动已经结束了");
}

}  // namespace
}  // namespace game
