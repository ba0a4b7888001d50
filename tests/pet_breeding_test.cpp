// The hatchery: from two parents to a new pet.
#include "core/random.h"
#include "core/save/game_save.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "kit/calls.h"
#include "pets/breeding/egg_effects.h"
#include "pets/breeding/parents.h"
#include "pets/getting/gacha_pet.h"
#include "pets/succession/succession.h"
#include "village/buildings/building_logic.h"
#include "village/buildings/custom_breed.h"

namespace game {
namespace {

using server::BonDocument;

class PetBreedingTest : public kit::IslandTest {
 protected:
  // Tests change the player at the server, so the client has to load him again before the panel is
  // built from his data.
  Breed* OpenHatchery() {
    Reload();
    return OpenPanel<Breed>("Breed");
  }
};

TEST_F(PetBreedingTest, TwoParentsHaveAnEgg) {
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 500); });
  Breed* house = OpenHatchery();
  EXPECT_EQ(house->GetDataSource父代().Count(), 4);
  EXPECT_EQ(Reads("Breed"),
            "繁殖中心 "
            "|可以繁殖的怪兽|绵绵羊|1级|1|团团兔|1级|1|小黄鸡|1级|1|泡泡鱼|1级|1|1/"
            "1|把两只怪兽拖到草地上|繁殖|孵化|祝福：0/100");
  SavePicture("pet_breed");
  ExpectNotAsked([&] { Tap("Breed/breed_SubScreen/右边/孵化/UI_按钮_绿l"); });  // there are no parents yet
  Wait(0.4f);
  // One by dragging, one from its box.
  auto* first = Find("Breed/breed_SubScreen/左边/父代列表")->GetBelow<BreedParentListItem>();
  DragAt(first->Owner().WorldRect().Centre(), Find("InfoBox")->WorldPosition());  // it doesn't mind a notice
  Wait(0.3f);
  ASSERT_EQ(house->父母.Count(), 1);
  // A pet on the meadow leaves the list, so of the four to choose from three remain.
  EXPECT_EQ(house->GetDataSource父代().Count(), 3);
  // The list is searched afresh, because its first row changed when the first pet was taken out.
  Tap(&Find("Breed/breed_SubScreen/左边/父代列表")->GetBelow<BreedParentListItem>()->Owner());
  Wait(0.5f);
  SavePicture("pet_breed_parent");
  EXPECT_EQ(Reads("BreedParentInfoBox"),
            "怪兽资料|团团兔|1级|职业|飞羽|草原|生命|332|武力|60|绝技|60|法术|45|绝招|飞羽箭|金币|31/"
            "小时|可能的后代|选择");
  DoubleTap("BreedParentInfoBox/窗口/选择", 0.25f);  // the box has gone by then
  Wait(0.5f);
  // The second of the two taps may neither start the breeding through the closed box nor add
  // another parent; two are chosen and the server has not been asked.
  EXPECT_EQ(Asked("gs villagecp/breed/breed"), 0);
  ASSERT_EQ(house->父母.Count(), 2);
  EXPECT_FALSE(house->父代上场(house->GetDataSource父代()[0])) << "two are enough";
  // A copy is needed, since it is compared with the panel's own list after closing and opening.
  // The entries are references, so the very same pets must be there.
  List<Ref<TD_Pet>> chosen = house->父母.Copy();
  Press("Breed", "UI_按钮_关闭2");
  // The panel is opened anew, so the old pointer must not be used any more.
  house = OpenPanel<Breed>("Breed");
  EXPECT_EQ(house->父母.Data(), chosen.Data()) << "they stay where they were put";
  Wait(2);
  Tap("Breed/breed_SubScreen/右边/孵化/UI_按钮_绿l");
  WaitForAnswer([&] { return house->第一蛋位有蛋(); });
  Wait(0.4f);
  SavePicture("pet_breed_hearts");
  // The egg can only be tapped when the hearts are gone, so the test waits for the animation to
  // switch itself off instead of for a fixed time.
  WaitUntil([&] { return !house->繁殖动画->Owner().IsActiveSelf(); });
  Wait(0.3f);
  SavePicture("pet_breed_egg");
  // The first tap on the egg, while it still has to wait, offers to skip the time; once cdEndTime1
  // is 0 the same tap opens the egg.
  Tap("Breed/breed_SubScreen/右边/孵化所/egg0");
  Confirm();
  WaitForAnswer([&] { return MainData::role->myBreed->cdEndTime1 == 0; });
  Wait(0.5f);
  // Both numbers are read before the egg is opened, because afterwards its place is empty. They
  // are needed for the handbook, which must not know this descendant yet.
  int species = MainData::role->myBreed->pId1, parent = MainData::role->myBreed->pIdParent1;
  EXPECT_FALSE(MainData::role->是否已经激活后代(parent, species));
  Tap("Breed/breed_SubScreen/右边/孵化所/egg0");
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/BreedAnim") != nullptr; });
  Wait(0.6f);
  SavePicture("pet_breed_hatch");
  Tap("BreedAnim/飞/rect_蛋");
  Wait(1.5f);
  SavePicture("pet_breed_new");
  EXPECT_TRUE(Stage::Find("StaticRoot/GameUI/GachaPet")) << "the first egg is never empty";
  EXPECT_FALSE(GD_Role::IsNewPet(species));
  EXPECT_TRUE(MainData::role->是否已经激活后代(parent, species)) << "the handbook notes it";
  EXPECT_FALSE(house->第一蛋位有蛋());
  kit::ExpectSameBooks(server);
}

TEST_F(PetBreedingTest, AnEmptyEggLeavesABlessing) {
  ChangePlayer([](BonDocument player) {
    // The egg has no end time set and can be opened at once. With breedTimes at 5 it is not the
    // first one, which would never be empty.
    player.Set("myBreed", BonDocument{{"cell1", 1}, {"status1", 1}, {"pId1", 10201}, {"breedTimes", 5}});
    player.Set("myLuck", BonDocument{{"breed", 90}});
  });
  Breed* house = OpenHatchery();
  // Asks for a draw in which a chance of 60 fails, and that is the case where the egg holds no
  // pet.
  SetLuck("villagecp/breed/claim", [] { return !Random::Chance(60); });
  Tap("Breed/breed_SubScreen/右边/孵化所/egg0");
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/BreedAnim") != nullptr; });
  // The server has already answered, but the panel must go on showing the old 90 until the
  // animation has brought the blessing over.
  EXPECT_EQ(house->text_祝福值->GetText(), "祝福：90/100") << "until the blessing arrives";
  EXPECT_LT(house->image_祝福值光->Owner().WorldRect().w, house->scrollBarUI_祝福值->Owner().WorldRect().w)
      << "only what is full will shine";
  Wait(0.6f);
  Tap("BreedAnim/飞/rect_蛋");
  Wait(0.5f);
  SavePicture("pet_breed_blessing");
  // Gives the blessing time to arrive. Its 10 points then take the bar from 90 to 100.
  Wait(2);
  EXPECT_FALSE(Stage::Find("StaticRoot/GameUI/GachaPet"));
  EXPECT_EQ(house->text_祝福值->GetText(), "祝福：100/100");
  kit::ExpectSameBooks(server);
}

TEST_F(PetBreedingTest, PlacesAndPatienceCostDiamonds) {
  ChangePlayer([](BonDocument player) {
    player.Set("FBMoney", 500);
    player.Set("myBreed", BonDocument{{"cell1", 1},
                                      {"status1", 1},
                                      {"pId1", 10201},
                                      {"breedTimes", 5},
                                      {"cdEndTime1", server::Now() + 7200}});
  });
  OpenHatchery();
  auto buy = [this](const char* egg) {
    Tap(egg);
    Confirm();
  };
  buy("Breed/breed_SubScreen/右边/孵化所/egg1");
  EXPECT_TRUE(Me().myBreed->cell2);
  EXPECT_EQ(Me().FBMoney, 500 - 50);
  // The last minute of the wait can be skipped for free, and then it is over.
  const std::string egg = "Breed/breed_SubScreen/右边/孵化所/egg0";
  Ptr<BreedCellListItem> cell = Get<BreedCellListItem>(egg);
  // The clock's correction is kept to be put back below. Left as the loop leaves it, the wait
  // would seem over and there would be nothing to pay for.
  double now = MainData::fixTime;
  // Just over a minute costs diamonds, just under a minute is free, and a second past the end
  // calls for neither, only for opening the egg.
  for (auto [left, isFree, isOver] : {std::tuple(65, false, false), {55, true, false}, {-1, false, true}}) {
    // Sets the correction so that the time of day plus fixTime comes to the end less the seconds
    // left: with 55 the client believes that 55 seconds remain.
    MainData::fixTime = Me().myBreed->cdEndTime1 - left - TimeUtil::UnixTimestampNow();
    Frames(2);
    EXPECT_EQ(cell->免费清除冷却时间提示->IsActive(), isFree) << left;
    EXPECT_EQ(cell->提醒->IsActive(), isOver) << left;
  }
  MainData::fixTime = now;
  buy("Breed/breed_SubScreen/右边/孵化所/egg0");
  EXPECT_EQ(Me().myBreed->cdEndTime1, 0);
  EXPECT_EQ(Me().FBMoney, 450 - 12);
  buy("Breed/breed_SubScreen/右边/孵化所/egg2");
  // The second place cost 50 and the third costs 150, so 500 come down to 288.
  EXPECT_EQ(Me().FBMoney, 450 - 12 - 150) << "each place costs more";
  kit::ExpectSameBooks(server);
}

TEST_F(PetBreedingTest, AnEggThatSaysSoCanBeTaken) {
  const int end = server::Now() + kHour;
  ChangePlayer([&](BonDocument player) {
    player.Set("myBreed", BonDocument{{"cell1", 1}, {"status1", 1}, {"pId1", 10201}, {"cdEndTime1", end}});
  });
  OpenHatchery();
  // The server stands a whole second before the end, so by its own clock the egg is not ready yet.
  server::TurnClock clock(end - 1 - server::Now());
  // The client is put half a second before the end, where the text already invites a tap. What the
  // egg promises there the server must grant, though its clock is further behind.
  MainData::fixTime += end - 0.5 - MainData::ServerTime();
  Frames(2);
  const char* egg = "Breed/breed_SubScreen/右边/孵化所/egg0";
  EXPECT_EQ(Get<BreedCellListItem>(egg)->信息->GetText(), "点击领养");
  Tap(egg);
  WaitForServer();
  // The state is back at 0, so the egg was really handed over and the tap was not turned down as
  // too early.
  EXPECT_EQ(Me().myBreed->status1, 0);
}

TEST_F(PetBreedingTest, EggsLieBesideTheHouse) {
  ChangePlayer([](BonDocument player) {
    // Three kinds of place at once: the first holds an egg, the second is bought but empty, and
    // the third is not bought. trsCells counts them from 0.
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

// --- succession ---

class PetSuccessionTest : public kit::IslandTest {
 protected:
  // All six talents get the same level and colour, so looking at one of them is enough to check
  // what was passed on.
  static BonDocument Talents(int level, int colour) {
    BonDocument talents;
    for (const char* key : {"HP", "PG", "PF", "JG", "JF", "FF"})
      talents.Set(key, BonDocument{{"ResId", 1}, {"Level", level}, {"Color", colour}});
    return talents;
  }
  // Puts the pet in at the server under its own number. The client knows nothing of it before the
  // next Reload.
  void AddPet(int mypId, int pId, int level, int talent, int colour, int trained) {
    ChangePlayer([&](BonDocument player) {
      player["mypets"].AsBonDocument().Set(Concat(mypId), BonDocument{{"mypId", mypId},
                                                                      {"pId", pId},
                                                                      {"pLevel", level},
                                                                      {"starLevel", 1},
                                                                      {"WuLi", trained},
                                                                      {"petGift", Talents(talent, colour)}});
    });
  }
};

TEST_F(PetSuccessionTest, AnHeirKeepsTheBetterOfBoth) {
  AddPet(50, 10201, 25, 12, 2, 40);
  AddPet(51, 10201, 5, 1, 3, 0);
  AddPet(52, 10201, 30, 5, 1, 0);  // its talents are too low to pass on
  AddPet(53, 10404, 3, 1, 1, 0);   // another class
  ChangePlayer([](BonDocument player) {
    player.Set("money", 20000);
    player.Set("YueLi", 1000);
  });
  Reload();
  auto* window = OpenPanel<SuccessionUI>("SuccessionUI");
  Tap("SuccessionUI/内容/滑动框/左");
  Wait(0.5f);
  // Only pet 50 may give. The talents of 51 and 53 are at level 1 and those of 52 at 5, too low in
  // spite of its level of 30.
  ASSERT_EQ(window->gridPageA->GetDataSource().Count(), 1);
  SavePicture("pet_succession_choose");
  Tap(&window->gridPageA->GetItem(0)->Owner());
  Wait(0.5f);
  Tap("SuccessionUI/内容/滑动框/右");
  Wait(0.5f);
  auto heirs = window->gridPageB->GetDataSource();
  int heir = heirs.IndexOf(MainData::role->mypets.Get(51).Get());
  ASSERT_GE(heir, 0);
  // IndexOf is negative for what is not in the list: 53 is of another class and cannot inherit
  // from 50.
  EXPECT_LT(heirs.IndexOf(MainData::role->mypets.Get(53).Get()), 0);
  SavePicture("pet_succession_heir");
  window->OnBSelect(static_cast<SuccessionPetGridItemUI*>(window->gridPageB->GetItemByData(heirs[heir])));
  Wait(0.5f);
  SavePicture("pet_succession");
  // A copy of what the window promises. It must be taken now, since the window lets go of the pair
  // once the succession is done.
  const SuccessionPetReplaceData after = *window->PetB()->pet2;
  // For gold a part is lost: level 25 becomes 20, talent level 12 becomes 9 and the trained 40
  // becomes 28. Only the colour is the heir's own, as his 3 is better than the giver's 2.
  EXPECT_EQ(after.lv, 25 * 80 / 100);
  EXPECT_EQ(after.gifts.Get("HP")->Level, 12 - 3);
  EXPECT_EQ(after.gifts.Get("HP")->Color, 3);
  EXPECT_EQ(after.wuli, 40 * 70 / 100);
  Tap("SuccessionUI/内容/底/btn_传承");
  Confirm();
  WaitForAnswer([&] { return MainData::role->mypets.Get(51)->is继承(); });
  const TD_Pet& raised = *MainData::role->mypets.Get(51);
  EXPECT_EQ(raised.pLevel, after.lv) << "as promised";
  EXPECT_EQ(raised.WuLi, after.wuli);
  EXPECT_EQ(raised.petGift.Get("HP")->Level, after.gifts.Get("HP")->Level);
  EXPECT_TRUE(MainData::role->mypets.Get(50)->is传承());
  // Level 25 holds two whole blocks and a begun one, which is not charged in gold. So 10000 are
  // paid and 10000 left.
  EXPECT_EQ(MainData::role->money, 20000 - 2 * 5000) << "two whole blocks of levels";
  EXPECT_FALSE(window->PetA());
  kit::ExpectSameBooks(server);
}

TEST_F(PetSuccessionTest, ForDiamondsNothingIsLost) {
  AddPet(50, 10201, 25, 12, 2, 40);
  AddPet(51, 10201, 5, 1, 3, 0);
  auto* window = OpenPanel<SuccessionUI>("SuccessionUI");
  // The window is already open when the pets and diamonds arrive, and it is hidden while they are
  // loaded. It has to take them up when it is shown again, without being opened anew.
  window->Owner().SetActive(false);  // the shop covers it
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 100), player.Set("vipLevel", 8); });
  Reload();
  window->Owner().SetActive(true);
  auto choose = [&](const char* side, const Ptr<GridPageView>& grid, int mypId) {
    Tap(side);
    Wait(0.5f);
    Tap(&grid->GetItemByData(MainData::role->mypets.Get(mypId).Get())->Owner());
    Wait(0.5f);
  };
  choose("SuccessionUI/内容/滑动框/左", window->gridPageA, 50);
  choose("SuccessionUI/内容/滑动框/右", window->gridPageB, 51);
  Tap("SuccessionUI/内容/底/is钻石传承/底");
  Wait(0.3f);
  SavePicture("pet_succession_diamonds");
  Tap("SuccessionUI/内容/底/btn_传承");
  Confirm();
  WaitForAnswer([&] { return MainData::role->mypets.Get(51)->is继承(); });
  // The full 25 and 40, where gold would have left 20 and 28.
  EXPECT_EQ(MainData::role->mypets.Get(51)->pLevel, 25);
  EXPECT_EQ(MainData::role->mypets.Get(51)->WuLi, 40);
  // In diamonds the begun block counts as well, so level 25 costs three times 30 and leaves 10.
  EXPECT_EQ(MainData::role->FBMoney, 100 - 3 * 30) << "three started blocks of levels";
  kit::ExpectSameBooks(server);
}

TEST_F(PetSuccessionTest, AnotherGiverHasOtherHeirs) {
  AddPet(50, 10201, 25, 12, 2, 40);
  AddPet(51, 10201, 5, 1, 3, 0);
  // Its talents are as high as those of 50, so it can give too, but only to 53.
  AddPet(52, 10404, 12, 12, 1, 0);  // of another class
  AddPet(53, 10404, 3, 1, 1, 0);
  Reload();
  auto* window = OpenPanel<SuccessionUI>("SuccessionUI");
  const char* giver = "SuccessionUI/内容/滑动框/左";
  auto choose = [&](const Ptr<GridPageView>& grid, int mypId) {
    Tap(&grid->GetItemByData(MainData::role->mypets.Get(mypId).Get())->Owner());
  };
  Tap(giver);
  Wait(0.5f);
  choose(window->gridPageA, 50);
  Wait(0.5f);
  Tap("SuccessionUI/内容/滑动框/右");
  Wait(0.5f);
  Tap(giver);  // its edge is still seen
  Wait(0.5f);
  SavePicture("pet_succession_other_giver");
  // While a giver is being chosen the heirs' side must not be marked as selected.
  EXPECT_FALSE(window->selectB->IsActive());
  choose(window->gridPageA, 52);
  Wait(0.5f);
  SavePicture("pet_succession_other_heirs");
  EXPECT_EQ(window->PetA()->pet->mypId, 52);
  // Choosing another giver must leave no heir behind, since one picked for 50 need not suit 52.
  EXPECT_FALSE(window->PetB());
  Tap("SuccessionUI/内容/滑动框/右");
  Wait(0.5f);
  auto heirs = window->gridPageB->GetDataSource();
  // The heirs are worked out again for the new giver: 51 was fit for 50 and is now gone, while 53
  // has come in.
  EXPECT_LT(heirs.IndexOf(MainData::role->mypets.Get(51).Get()), 0);
  EXPECT_GE(heirs.IndexOf(MainData::role->mypets.Get(53).Get()), 0);
}

// Diamonds are counted for started blocks, and a table without blocks does no harm.
TEST_F(PetSuccessionTest, Prices) {
  SignIn();
  SD_Succession& table = *MainData::sd_allseeds()->Succession();
  // Eleven levels are one whole block and the start of a second, so diamonds count two and gold
  // counts one.
  EXPECT_EQ(SuccessionPrice(11).diamonds, 2 * table.FBSuccession->N);
  EXPECT_EQ(SuccessionPrice(11).gold, table.Succession->N);
  // With a block size of 0 there is nothing to divide by. Each level then counts as a block of its
  // own, so three levels cost three times N.
  table.FBSuccession->M = table.Succession->M = 0;
  EXPECT_EQ(SuccessionPrice(3).diamonds, 3 * table.FBSuccession->N);
}

}  // namespace
}  // namespace game
