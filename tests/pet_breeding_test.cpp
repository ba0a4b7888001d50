// The hatchery: from two parents to a new pet.
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "kit/island.h"
#include "pets/breeding/egg_effects.h"
#include "pets/breeding/parents.h"
#include "pets/getting/gacha_pet.h"
#include "ui/screens.h"
#include "village/buildings/building_logic.h"
#include "village/buildings/custom_breed.h"

namespace game {
namespace {

using server::BonDocument;

class PetBreedingTest : public kit::IslandTest {
 protected:
  Breed* OpenHatchery() {
    Reload();
    OpenScreen("Breed");
    WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/Breed") != nullptr; });
    Wait(1.2f);
    return Stage::Find("StaticRoot/GameUI/Breed")->Get<Breed>();
  }
};

TEST_F(PetBreedingTest, TwoParentsHaveAnEgg) {
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 500); });
  Breed* house = OpenHatchery();
  EXPECT_EQ(house->GetDataSource父代().Count(), 4);
  SavePicture("pet_breed");
  Tap("Breed/breed_SubScreen/右边/孵化/UI_按钮_绿l");
  EXPECT_FALSE(house->第一蛋位有蛋()) << "there are no parents yet";
  Wait(2);
  // One by dragging, one from its box.
  auto* first = Find("Breed/breed_SubScreen/左边/父代列表")->GetBelow<BreedParentListItem>();
  DragAt(first->Owner().WorldRect().Centre(), Find("Breed/breed_SubScreen/右边/草地/中间")->WorldPosition());
  Wait(0.3f);
  ASSERT_EQ(house->父母.Count(), 1);
  EXPECT_EQ(house->GetDataSource父代().Count(), 3);
  Tap(&Find("Breed/breed_SubScreen/左边/父代列表")->GetBelow<BreedParentListItem>()->Owner());
  Wait(0.5f);
  SavePicture("pet_breed_parent");
  Tap("BreedParentInfoBox/窗口/选");
  Wait(0.5f);
  ASSERT_EQ(house->父母.Count(), 2);
  EXPECT_FALSE(house->父代上场(house->GetDataSource父代()[0])) << "two are enough";
  Wait(2);
  Tap("Breed/breed_SubScreen/右边/孵化/UI_按钮_绿l");
  WaitForAnswer([&] { return house->第一蛋位有蛋(); });
  Wait(0.4f);
  SavePicture("pet_breed_hearts");
  WaitUntil([&] { return !house->繁殖动画->Owner().IsActiveSelf(); });
  Wait(0.3f);
  SavePicture("pet_breed_egg");
  Tap("Breed/breed_SubScreen/右边/孵化所/egg0");
  Wait(0.5f);
  Tap("MessageBox/window/b_y");
  WaitForAnswer([&] { return MainData::role->myBreed->cdEndTime1 == 0; });
  Wait(0.5f);
  int species = MainData::role->myBreed->pId1;
  Tap("Breed/breed_SubScreen/右边/孵化所/egg0");
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/BreedAnim") != nullptr; });
  Wait(0.6f);
  SavePicture("pet_breed_hatch");
  Tap("BreedAnim/飞/rect_蛋");
  Wait(1.5f);
  SavePicture("pet_breed_new");
  EXPECT_TRUE(Stage::Find("StaticRoot/GameUI/GachaPet")) << "the first egg is never empty";
  EXPECT_FALSE(GD_Role::IsNewPet(species));
  EXPECT_FALSE(house->第一蛋位有蛋());
}

TEST_F(PetBreedingTest, EggsLieBesideTheHouse) {
  ChangePlayer([](BonDocument player) {
    player.Set("myBreed", BonDocument{{"cell1", 1}, {"status1", 1}, {"pId1", 10201}, {"cell2", 1}});
  });
  EnterWith({Building(1, 3013, "18,18")});
  auto* eggs = Building(3013)->Owner().GetBelow<CustomBreed>();
  ASSERT_TRUE(eggs);
  auto picture = [&](int cell) { return eggs->trsCells[cell]->Find("egg")->Get<Image>()->picture; };
  EXPECT_EQ(picture(0), eggs->res[2]) << "a pet of the second race";
  EXPECT_EQ(picture(1), eggs->res[0]);
  EXPECT_FALSE(eggs->trsCells[1]->Find("lock")->IsActiveSelf());
  EXPECT_TRUE(eggs->trsCells[2]->Find("lock")->IsActiveSelf());
  SavePicture("village_eggs");
}

}  // namespace
}  // namespace game
