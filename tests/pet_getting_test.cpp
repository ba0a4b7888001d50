// Ways to get pets, and where they are listed: the bag, the handbook, the hunters, fragments.
#include "core/lng.h"
#include "data/player/pet.h"
#include "data/player/pet_market.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "kit/calls.h"
#include "pets/bag/pet_bag.h"
#include "pets/getting/fragments.h"
#include "pets/getting/gacha.h"
#include "pets/getting/gacha_pet.h"
#include "pets/handbook/handbook.h"
#include "pets/handbook/species_view.h"

namespace game {
namespace {

using server::BonArray;
using server::BonDocument;

// These tests get pets by hunting and from fragments, and check how the bag, the handbook and the
// fragment window list them. AddPet writes a pet into the stored player, so a test has to reload
// before the client knows it. The ids must not collide with the pets that a new player owns, since
// an equal key would replace one of them. Prices and sort orders are checked with numbers that the
// tests set themselves.
class PetGettingTest : public kit::IslandTest {
 protected:
  void AddPet(int mypId, int pId, int level, int star = 1, int formation = 0) {
    BonDocument pet{{"mypId", mypId},  {"pId", pId},
                    {"pLevel", level}, {"starLevel", star},
                    {"mybId", 0},      {"pStatusFormation", formation},
                    {"petNum", 0},     {"petGift", BonDocument()}};
    ChangePlayer([&](BonDocument player) { player["mypets"].AsBonDocument().Set(Concat(mypId), pet); });
  }
};

TEST_F(PetGettingTest, TheBagShowsEveryRace) {
  // Twenty pets with levels 5 to 24 join the four of a new player, which makes the 24 in the
  // title. Odd ones are 10202 and even ones 10402, so ten remain when the race is chosen below.
  for (int i = 0; i < 20; ++i) AddPet(20 + i, i % 2 ? 10202 : 10402, 5 + i, 1 + i % 3);
  Reload();
  auto* bag = OpenPanel<PetBag>("PetBag");
  ASSERT_TRUE(bag);
  SavePicture("pet_bag");
  EXPECT_EQ(TextOf("PetBag/内容/框/textEx_Index"), "已拥有：24");
  std::string levels;
  // After the fighter the levels fall from 24 to 5, and the three other pets of level 1 come last.
  for (const auto& item : bag->GetDataSource_我的()) levels += Concat(item->pet->pLevel, " ");
  EXPECT_EQ(levels, "1 24 23 22 21 20 19 18 17 16 15 14 13 12 11 10 9 8 7 6 5 1 1 1 ")
      << "who fights comes first";
  Tap("PetBag/内容/种族/火山");
  EXPECT_EQ(bag->GetDataSource_我的().Count(), 10);
  for (const auto& item : bag->GetDataSource_我的()) EXPECT_EQ(item->pet->pId, 10202);
  EXPECT_TRUE(bag->GetGuideItem());
  bag->Btn_图鉴();
  ASSERT_TRUE(AwaitPanel<IllustratedHandbook>());
  SavePicture("pet_handbook");
}

TEST_F(PetGettingTest, TheHandbookTellsTheLineOfASpecies) {
  AddPet(30, 10212, 9);
  Reload();
  auto* book = OpenPanel<IllustratedHandbook>("IllustratedHandbook");
  ASSERT_TRUE(book);
  std::vector<int> line;
  // All forms of one line share a pBase, so the line is collected by that and not by neighbouring
  // ids.
  for (const auto& species : IllustratedHandbook::DisplayOrder()) {
    if (species->pBase == 10210) line.push_back(species->pId);
  }
  EXPECT_GE(line.size(), 2u);
  Tap("IllustratedHandbook/内容/种族/火山");
  Wait(0.3f);
  EXPECT_EQ(TextOf("IllustratedHandbook/内容/框/text_拥有"), "见过 1/11");
  // The cell is found by the species it holds, since its place in the grid depends on the display
  // order.
  for (auto* cell :
       Find("IllustratedHandbook/内容/框/gridView/2")->GetAllBelow<IllustratedHandbookListItem>()) {
    if (As<IllustratedHandbookItem>(cell->Data())->petSeed->pId == 10212) Tap(&cell->Owner());
  }
  Wait(0.5f);
  SavePicture("pet_handbook_dragon");
  EXPECT_EQ(Reads("IllustratedHandbookPetView"),
            "怪兽资料|赤鳞飞龙|职业|幻兽|火山|生命|1930|武力|360|绝技|440|法术|410|绝招|龙吟|金币|178/"
            "小时|进化|赤鳞幼龙|赤鳞飞龙|赤鳞龙王");
  // The line has three forms, so there is a picture at index 2 and nothing at index 4.
  EXPECT_TRUE(Sees("IllustratedHandbookPetView/窗口/有后代或龙/obj_龙宠物/objs_龙宠物/2/PetShowerUI"));
  EXPECT_FALSE(Sees("IllustratedHandbookPetView/窗口/有后代或龙/obj_龙宠物/objs_龙宠物/4"));
  Tap("IllustratedHandbookPetView/窗口/关");
  Wait(0.5f);
  IllustratedHandbookPetView::Show(MainData::sd_allseeds()->pet_map().Get(10101));
  Wait(0.5f);
  SavePicture("pet_handbook_offspring");
  IllustratedHandbookHistoryPets::Show();
  Wait(0.5f);
  SavePicture("pet_handbook_history");
}

// The first paid hunt keeps its promise; free ones end the hunter's rest.
TEST_F(PetGettingTest, HuntersBringPets) {
  ChangePlayer([](BonDocument player) {
    player.Set("FBMoney", 1000);
    player.Set("reputation", 200);
  });
  Reload();
  auto* house = OpenPanel<Gacha>("Gacha");
  ASSERT_TRUE(house);
  // The cards are built from the server's answer, so the test must not touch them before all three
  // are there.
  WaitForAnswer([&] { return house->hunterItems.Count() == 3; });
  Wait(0.5f);
  SavePicture("pet_hunters");
  EXPECT_EQ(
      Reads("Gacha"),
      "1000|200|见习猎人|首次付费狩猎 必得绿色以上怪兽|今天还有 5 次免费|免费狩猎|资深猎人|首次声望狩猎 "
      "必得蓝色以上怪兽|这一次不收钱|免费狩猎|传奇猎人|首次付费狩猎 "
      "必得紫色以上怪兽|这一次不收钱|免费狩猎|怪兽碎片|猎人屋");
  const char* cards = "Gacha/内容/猎人列表/content";
  // The card is looked up at each use, so a list that was filled again in between does no harm.
  auto card = [&](int i) { return Find(cards)->Child(i)->Get<HunterListItem>(); };
  Tap(card(2)->免费狩猎.Get());
  // freeTime3 is the time from which the third hunter is free again. It is above 0 once the free
  // hunt has been answered.
  WaitForAnswer([&] { return MainData::role->mygacha->freeTime3 > 0; });
  Wait(1.5f);
  SavePicture("pet_hunters_free");
  while (Node* won = Stage::Find("StaticRoot/GameUI/GachaPetFragment")) won->DestroyNow();
  while (Node* won = Stage::Find("StaticRoot/GameUI/GachaPet")) won->DestroyNow();
  // The windows of the free hunt were destroyed directly, so that the wait for GachaPet below can
  // only be ended by the paid hunt. Two frames let the card switch to its paid button.
  Frames(2);
  EXPECT_TRUE(card(2)->狩猎->IsActive());
  EXPECT_EQ(kit::Plain({card(2)->免费时间->text.str(), card(2)->狩猎文本->text.str()}), "… 后免费|180");
  Tap(card(2)->狩猎.Get());
  Confirm();
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/GachaPet") != nullptr; });
  Wait(1.5f);
  SavePicture("pet_hunters_paid");
  EXPECT_EQ(MainData::role->FBMoney, 1000 - 180);
  bool isPurple = false;
  // A rarity of 3 or more counts as purple.
  for (auto [id, pet] : MainData::role->mypets) isPurple |= pet->Seed()->rare >= 3;
  EXPECT_TRUE(isPurple);
  Tap("GachaPet/mine_缩放节点/关闭按钮");
  kit::ExpectSameBooks(server);
  for (auto [left, isFree] : {std::pair(2.0, false), {0.5, false}, {-0.5, true}}) {
    // Moves the clock so that the server time becomes freeTime3 - left. With 0.5 seconds left the
    // hunter still rests, so the remainder must not be cut down to 0. At -0.5 the time has passed
    // and he is free.
    MainData::fixTime += MainData::role->mygacha->freeTime3 - left - MainData::ServerTime();
    Frames(2);
    EXPECT_EQ(card(2)->免费狩猎->IsActive(), isFree) << left;
  }
}

// The price of the hunter in the middle lies below the button of what was won.
TEST_F(PetGettingTest, WhoClosesTheWindowTwiceSendsNobody) {
  ChangePlayer([](BonDocument player) {
    player.Set("reputation", 500);
    // The middle hunter rests for another hour, so his card has the paid button that the second
    // tap could hit.
    player.Set("mygacha", BonDocument{{"freeTime2", server::Now() + kHour}});
  });
  Reload();
  auto* house = OpenPanel<Gacha>("Gacha");
  // The window is shown with a made-up prize, without any hunt, so the reputation can change only
  // through a tap that goes astray.
  auto won = New<LadderStarRewardPetData>();
  won->pId = 10101;
  GachaPet::Show(won, {});
  Wait(1);
  DoubleTap("GachaPet/mine_缩放节点/关闭按钮", 0.3f);
  WaitForServer();
  EXPECT_EQ(Me().reputation, 500);
  // A single tap that is meant for the button does send him, at a price of 200.
  Tap(house->猎人列表->Owner().FindDeep("content")->Child(1)->Get<HunterListItem>()->狩猎.Get());
  WaitForServer();
  EXPECT_EQ(Me().reputation, 300) << "he hears who means him";
}

TEST_F(PetGettingTest, FragmentsBecomeAPet) {
  ChangePlayer([](BonDocument player) {
    player.Set("uniFrag", 5);
    // The sets hold 5 of 10, 3 of 20, 5 of 20, 25 of 20 and 41 of 80 pieces, in the order written
    // here.
    player.Set("myPetFragment", BonDocument{{"6001", BonDocument{{"psId", 6001}, {"psNum", 5}}},
                                            {"6002", BonDocument{{"psId", 6002}, {"psNum", 3}}},
                                            {"6004", BonDocument{{"psId", 6004}, {"psNum", 5}}},
                                            {"6003", BonDocument{{"psId", 6003}, {"psNum", 25}}},
                                            {"6015", BonDocument{{"psId", 6015}, {"psNum", 41}}}});
  });
  AddPet(40, 10202, 3);
  // Pets 41 and 42 are of one species, so only their ids tell them apart in the checks below.
  AddPet(41, 10204, 9);
  AddPet(42, 10204, 2);
  // The saved formation names pet 41, whose own pStatusFormation is still 0. The window has to
  // find it through the save.
  ChangePlayer([](BonDocument player) { player.Set("mysave", BonDocument{{"1", "0,41,1"}}); });
  Reload();
  PetFragment::Show();
  Wait(0.5f);
  auto* window = Get<PetFragment>("PetFragment");
  std::vector<int> order;
  for (const auto& held : window->GetDataSource_兑换()) order.push_back(held->psId);
  // The order fits the number of missing pieces: none, 5, 15, 17 and 39. By share, 6015 with 41 of
  // 80 would stand before 6001 with 5 of 10.
  EXPECT_EQ(order, (std::vector<int>{6003, 6001, 6004, 6002, 6015})) << "what makes a pet comes first";
  SavePicture("pet_fragments");
  EXPECT_EQ(Reads("PetFragment"),
            "兑换|分解|海豚王子碎片|25/20|兑换|章鱼哥碎片|5/10|兑换|竹林武者碎片|5/20|兑换|烈焰小龙碎片|3/"
            "20|兑换|远古炎龙碎片|41/80|兑换|1/1|万能碎片 5");
  auto held = MainData::role->myPetFragment.Get(6001);
  PetFragmentBox::Show(window, held);
  Wait(0.5f);
  SavePicture("pet_fragments_box");
  Tap("PetFragmentBox/窗口/兑");
  // Species 10302 is no longer new once the player has had one, so this waits for the pet to
  // arrive.
  WaitForAnswer([&] { return GD_Role::IsNewPet(10302) == false; });
  EXPECT_EQ(MainData::role->uniFrag, 0) << "five made up for the missing ones, as many as may";
  // Five own pieces and five universal ones make the ten that are needed. The set is used up, and
  // its record goes away instead of staying with 0.
  EXPECT_FALSE(MainData::role->myPetFragment.Has(6001));
  Wait(2);
  Tap("PetFragment/窗口/标签/分");
  Wait(0.5f);
  SavePicture("pet_fragments_decompose");
  // A pet in the formation is shown as such, wherever else it works; its twin can go.
  EXPECT_EQ(
      Reads("PetFragment"),
      "兑换|分解|1/"
      "1|烈焰小龙|3级|分解|火烈鸟|2级|分解|绵绵羊|1级|分解|章鱼哥|1级|分解|火烈鸟|9级|正在阵型里|分解|"
      "团团兔|1级|正在阵型里|分解|小黄鸡|1级|正在巢穴里工作|分解|泡泡鱼|1级|正在巢穴里工作|分解|万能碎片 0");
  // Finds the row by the pet itself and tells whether its button can be pressed.
  auto canGo = [&](int mypId) {
    auto* row = window->gridPageView_分解->GetItemByData(MainData::role->mypets.Get(mypId).Get());
    return As<PetFenjieListviewItem>(row)->分解->interactable;
  };
  EXPECT_FALSE(canGo(41));
  EXPECT_TRUE(canGo(42));
  window->分解怪兽(MainData::role->mypets.Get(40));
  Confirm();
  WaitForAnswer([&] { return !MainData::role->mypets.Has(40); });
  // The exchange above left 0 universal fragments, so whatever is there now came from pet 40.
  EXPECT_GT(MainData::role->uniFrag, 0);
  kit::ExpectSameBooks(server);
}

}  // namespace
}  // namespace game
