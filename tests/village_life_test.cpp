// What players do day after day: harvest everything at once, send pets to work, let buildings grow.
#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "data/seeds/pet_hunt.h"
#include "engine/draw/text.h"
#include "kit/calls.h"
#include "pets/screen/pet_screen.h"
#include "server/test_disk.h"
#include "shop/window/shop_ui.h"
#include "ui/panels/full_window.h"
#include "ui/pets/open_pet_info.h"
#include "village/buildings/farm.h"
#include "village/buildings/habitat.h"
#include "village/editing/level_up.h"
#include "village/editing/move.h"
#include "village/effects/shake_and_reap.h"
#include "village/forms/building_info.h"
#include "village/forms/habitat_options.h"
#include "village/forms/habitat_options_old.h"
#include "village/forms/habitat_pets.h"
#include "village/island/drag_layers.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {
namespace {

using server::BonDocument;

// These are kinds of building (bId), not single ones (mybId). Building(kField) looks up a building
// that stands on the island by its kind, Building(1, kField, "19,19") makes the data for a new
// one, and Mine(1) finds the player's record by its own id.
constexpr int kHabitat = 2001, kField = 4001, kLargeField = 4002, kTree = 1001, kFence = 5064, kHall = 3004;

// The player's state exists twice here: ChangePlayer edits the server's document, while Me() and
// Mine() reach the game's own copy. A change made before the island is entered is needed on the
// server alone. Once the island is open both copies must be changed, or the next answer and the
// screen disagree.
class VillageLifeTest : public kit::IslandTest {
 protected:
  Ref<TD_Building> Mine(int id) { return Me().mybuildings.Get(id); }
  void SetLevel(int level) {
    ChangePlayer([=](BonDocument player) {
      player.Set("level", level);
      player.Set("money", 1000000);
    });
  }
  void Finish(int id) {  // a wait, on both sides
    ChangePlayer([=](BonDocument player) {
      player["mybuildings"][Concat(id)].AsBonDocument().Set("finishDate", server::Now() - 1);
    });
    // The game judges by its own copy whether the work is over, so that copy gets a finishDate one
    // second in the past too. The wait below gives the island time to notice it.
    Mine(id)->finishDate = MainData::ServerTimeInt() - 1;
    Wait(0.5f);
  }
  // Returns the first pet whose mybId is this building, or null if nobody works there. The callers
  // use the result unchecked, so the player they start with must have a worker in that nest.
  Ref<TD_Pet> WorkerOf(int building) {
    for (auto [id, pet] : Me().mypets) {
      if (pet->mybId == building) return pet;
    }
    return nullptr;
  }
  // ShowAsync doesn't hand back the window, so the form is fetched with AwaitPanel before anyone
  // touches it. The id is that of one nest (mybId), not its kind.
  HabitatOptionForm& OpenHabitat(int id) {
    HabitatOptionForm::ShowAsync({}, Mine(id));
    return *AwaitPanel<HabitatOptionForm>();
  }
  // The box is looked for first, so a notice that hasn't appeared gives false and its text isn't
  // read.
  bool IsNoticed(const char* key) {
    return TryFind("InfoBox") && TextOf("InfoBox") == Lng::GetText(key).str();
  }
};

TEST_F(VillageLifeTest, TheIslandOpensAtItsZoom) {
  EnterIsland();
  EXPECT_FLOAT_EQ(View().dragLayers->mainLayer().obj->Scale().x, 1.2f);
  FarmWorldView::ShowOthersFarm(1, 526);
  WaitForAnswer([&] { return FarmWorldView::curRole()->uId == 526; });
  Wait(1);
  EXPECT_FLOAT_EQ(View().dragLayers->mainLayer().obj->Scale().x, 0.5f);
}

TEST_F(VillageLifeTest, ASwingHarvestsEverything) {
  SetLevel(80);
  EnterIsland();
  int food = Me().goodsNum;
  int64_t gold = Me().money;
  // The finger goes down on the island and is dragged to and fro without being lifted: 0, 40, 80,
  // then back to 20, on to 90, back to 10 and up to 80. That makes four changes of direction at
  // one height.
  Down({0, -200});
  for (float x : {40.f, 80.f, 20.f, 90.f, 10.f, 80.f}) Move({x, -200});
  Up({80, -200});
  // Both must rise: food comes from the fields and gold from the nests, so one of them alone
  // wouldn't show that everything was gathered.
  WaitForAnswer([&] { return Me().goodsNum > food && Me().money > gold; });
  EXPECT_EQ(Building(kField)->buildingInfo->inputcId, 0);
  EXPECT_GT(View().trsEffect->ChildCount(), 0) << "numbers rise";
  Wait(1.5f);
  EXPECT_EQ(View().trsEffect->ChildCount(), 0) << "and are gone";

  // What grew last is sown again, in one field and in all.
  int fields = 0;
  // Sowing everything costs 20 for each small field, so they are counted first. With three fields
  // the gold must fall by exactly 60.
  for (auto [id, build] : Me().mybuildings) fields += build->bId == kField;
  gold = Me().money;
  TapBuilding(kField);
  TapMenu("bzsy播种所有");
  WaitForAnswer([&] { return Me().money == gold - fields * 20; });
  for (auto [id, build] : Me().mybuildings) EXPECT_TRUE(build->bId != kField || build->inputcId == 8001);
}

TEST_F(VillageLifeTest, SoDoesAShakeOfThePhone) {
  SetLevel(80);
  ChangePlayer([](BonDocument player) {
    BonDocument field = player["mybuildings"]["6"].AsBonDocument();  // it is being upgraded
    // An isConfirm of 0 with a finishDate an hour ahead means that work is going on. A
    // settlementDate of 1 is long past, so the crop in this field is ripe all the same. Field 900
    // below has 300 seconds left to grow and must come through the shake untouched.
    field.Set("isConfirm", 0), field.Set("finishDate", server::Now() + 3600);
    field.Set("inputcId", 8001), field.Set("settlementDate", 1);
    BonDocument green = Building(900, kField, "2,2");
    green.Set("inputcId", 8002), green.Set("settlementDate", server::Now() + 300);
    player["mybuildings"].AsBonDocument().Set("900", green);
  });
  EnterIsland();
  int food = Me().goodsNum;
  constexpr int kShakeKey = kKeyF1 + 11;  // stands in for it
  RawInput::Push({.kind = RawEvent::KeyDown, .key = kShakeKey});
  Frames(3);
  RawInput::Push({.kind = RawEvent::KeyUp, .key = kShakeKey});
  WaitForAnswer([&] { return Me().goodsNum > food; });
  EXPECT_EQ(Building(kField)->buildingInfo->inputcId, 0);
  // The answer may come while the shake is still being shown. The nest's state and the plants are
  // looked at after the effect has removed itself.
  WaitForAnswer([&] { return !View().trsEffect->Get<Effect_ShakeAndReap>(); });
  auto& home = *As<BuildingLogic_Habitat>(Building(kHabitat));
  EXPECT_EQ(home.curSubState, BuildingLogic_Habitat::Habitat_STATE_生长过程) << "it isn't full any more";
  Wait(0.5f);
  SavePicture("village_shaken");
  EXPECT_EQ(Mine(900)->inputcId, 8002) << "it isn't ripe";
  for (BuildingLogic* building : View().Buildings()) {
    // Field 900 still has its plants, so it is left out. In the other small fields each place must
    // be bare, the one under upgrade included.
    if (building->buildingInfo->bId != kField || building->buildingInfo->mybId == 900) continue;
    for (Node* place : building->trsSkin()->Children())
      EXPECT_EQ(place->ChildCount(), 0) << "field " << building->buildingInfo->mybId;
  }
}

// What lies below an open menu can change: by a harvest of everything, or because the server refuses.
TEST_F(VillageLifeTest, AnOpenMenuFollowsItsField) {
  SetLevel(80);
  // Field 1 is empty and its menu is the one that stays open. Field 2 needs another hour and field
  // 3 is ripe, so the first harvest brings in crop 8001 alone and the menu goes on to offer 青菜.
  BonDocument carrots = Building(2, kField, "14,19"), cabbage = Building(3, kField, "19,14");
  carrots.Set("inputcId", 8002), carrots.Set("settlementDate", server::Now() + 3600);
  cabbage.Set("inputcId", 8001), cabbage.Set("settlementDate", 1);
  EnterWith({Building(1, kField, "19,19"), carrots, cabbage});
  // Gathers what is ripe without touching the open menu. Something must be ripe when it is called,
  // since it waits for the food to rise; then it waits until the effect is gone and the numbers
  // have flown off.
  auto harvest = [&] {
    int food = Me().goodsNum;
    Effect_ShakeAndReap::Show({});
    WaitForAnswer([&] { return Me().goodsNum > food && !View().trsEffect->Get<Effect_ShakeAndReap>(); });
    Wait(1.5f);
  };
  // Makes a crop ripe on the server and in the game alike. If the game's copy were left out, the
  // menu wouldn't learn of it; if the server's were, the harvest would be answered for another
  // crop.
  auto ripen = [&](int id, int crop) {
    ChangePlayer([=](BonDocument player) {
      BonDocument field = player["mybuildings"][Concat(id)].AsBonDocument();
      field.Set("inputcId", crop), field.Set("settlementDate", 1);
    });
    Mine(id)->inputcId = crop, Mine(id)->settlementDate = 1;
    Wait(0.5f);
  };
  TapBuilding(kField);
  EXPECT_EQ(Reads("PopMenu"), "小农田|1级 |拆除|信息|升级|播种") << "nothing was sown yet";
  harvest();
  EXPECT_EQ(Reads("PopMenu"), "小农田|1级 |拆除|信息|升级|青菜|全部播种|播种");
  SavePicture("village_menu_followed");
  ripen(2, 8002);
  harvest();
  EXPECT_EQ(Reads("PopMenu"), "小农田|1级 |拆除|信息|升级|胡萝卜|全部播种|播种");
  EXPECT_TRUE(View().trsEffect->Get<Effect_BuildingMove>()) << "it can still be moved";
  int64_t gold = Me().money;
  TapMenu("ksbz快束播种");
  // One field of crop 8002 costs 40. That the money fell by this much shows that the quick button
  // sowed what was harvested last, not the 8001 from before.
  WaitForAnswer([&] { return Me().money == gold - 40; });
  EXPECT_EQ(Mine(1)->inputcId, 8002);

  Wait(1);
  TapBuilding(kField);
  EXPECT_EQ(Reads("PopMenu"), "小农田|1级 …|拆除|信息|升级|加速|1");
  // The crop ripens under the open menu: speeding up makes no sense any more, and sowing isn't
  // possible before the harvest, so both kinds of button are gone.
  ripen(1, 8002);
  EXPECT_EQ(Reads("PopMenu"), "小农田|拆除|信息|升级");
  harvest();
  EXPECT_EQ(Reads("PopMenu"), "小农田|1级 |拆除|信息|升级|胡萝卜|全部播种|播种");

  PopMenu::Hide(false);
  ripen(1, 8001);
  server::FillDisk(true);
  // While the server is silent the game already shows the field as harvested, and the second tap
  // opens a menu that offers to sow. The full disk then makes the server refuse, and the menu must
  // go back to that of a ripe field. The disk is freed after the refusal has been confirmed, not
  // earlier.
  WhileSilent([&] {
    TapBuilding(kField);  // harvests
    Wait(1);
    TapBuilding(kField);
    EXPECT_EQ(Reads("PopMenu"), "小农田|拆除|信息|升级|青菜|全部播种|播种");
  });
  Confirm("b_ok");
  server::FillDisk(false);
  EXPECT_EQ(Reads("PopMenu"), "小农田|拆除|信息|升级") << "it wasn't harvested after all";
}

// All was harvested while the player aimed at 升级: 全部播种 has taken its place.
TEST_F(VillageLifeTest, WhoAimsAtAButtonThatMakesRoomSowsNothing) {
  SetLevel(80);
  BonDocument cabbage = Building(2, kField, "19,14");
  cabbage.Set("inputcId", 8001), cabbage.Set("settlementDate", 1);
  EnterWith({Building(1, kField, "19,19"), cabbage});
  TapBuilding(kField);
  Wait(1);
  // The place is remembered before the harvest. The taps below go to this spot on the screen and
  // not to a button, because a different button will stand there by then.
  Vec2 upgrade = Find("PopMenu")->FindDeep("sj升级")->WorldRect().Centre();
  int64_t gold = Me().money;
  Effect_ShakeAndReap::Show({});
  WaitUntil([&] { return Find("PopMenu")->FindDeep("bzsy播种所有"); });
  // This tap follows in the moment the new button appears, so it was meant for the old one and
  // must send nothing. The same tap 0.4 seconds later counts.
  ExpectNotAsked([&] { TapAt(upgrade); });
  EXPECT_EQ(Mine(1)->inputcId, 0);
  EXPECT_TRUE(TryFind("PopMenu"));
  Wait(0.4f);
  TapAt(upgrade);  // now he has seen it
  // Two empty fields at 20 each make 40. It is the same sum as one field of 8002, but here it is
  // crop 8001 sown in both.
  WaitForAnswer([&] { return Me().money == gold - 40; });

  // Another crop has taken the place of the cheap one.
  Wait(1);
  for (int id : {1, 2}) {
    // Field 1 is emptied and field 2 gets a ripe 8002. The last crop is still 8001, so the menu
    // starts with 青菜 and changes to 胡萝卜 when field 2 is harvested.
    ChangePlayer([=](BonDocument player) {
      BonDocument field = player["mybuildings"][Concat(id)].AsBonDocument();
      field.Set("inputcId", id == 1 ? 0 : 8002), field.Set("settlementDate", 1);
    });
    Mine(id)->inputcId = id == 1 ? 0 : 8002, Mine(id)->settlementDate = 1;
  }
  Wait(0.5f);
  TapBuilding(kField);
  Wait(1);
  // The buttons found below are used without a check, so the test stops here if the menu isn't the
  // expected one.
  ASSERT_EQ(Reads("PopMenu"), "小农田|1级 |拆除|信息|升级|青菜|全部播种|播种");
  Vec2 sow = Find("PopMenu")->FindDeep("bz播种")->WorldRect().Centre();
  Effect_ShakeAndReap::Show({});
  // A second finger presses 播种 before the harvest changes the menu and stays down throughout.
  // Finger 0 remains free for the tap on 全部播种, which must do nothing: it stands where it stood,
  // but would now sow a dearer crop.
  Down(sow, 1);
  WaitUntil([&] { return Reads("PopMenu").find("胡萝卜") != std::string::npos; });
  ExpectNotAsked([&] { TapAt(upgrade); });
  EXPECT_EQ(Mine(1)->inputcId, 0);
  Up(sow, 1);  // that one has stayed where it was
  WaitUntil([&] { return TryFind("CropView"); });
}

TEST_F(VillageLifeTest, OneFieldIsSownAgain) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 2);
    BonDocument carrots = player["mybuildings"]["5"].AsBonDocument();
    carrots.Set("inputcId", 8002), carrots.Set("bLevel", 2);
    player["mybuildings"].AsBonDocument().Set("900", Building(900, kLargeField, "2,2"));
  });
  EnterIsland();
  // The yield is read before the tap, while the crop is still in the field. The food is compared
  // after the answer and after the flying numbers, so that neither can add to it later unseen.
  int food = Me().goodsNum, crop = Building(kField)->buildingInfo->GetOutputGoods();
  TapBuilding(kField);
  WaitForAnswer([&] { return Building(kField)->buildingInfo->inputcId == 0; });
  WaitForServer();
  Wait(1.5f);
  EXPECT_EQ(Me().goodsNum - food, crop) << "what flies up comes";
  int64_t gold = Me().money;
  TapBuilding(kField);
  TapMenu("ksbz快束播种");
  WaitForAnswer([&] { return Me().money == gold - 40; });
  Ref<TD_Building> field = Building(kField)->buildingInfo;
  EXPECT_EQ(field->inputcId, 8002);
  Wait(1.5f);
  int diamonds = Me().FBMoney;
  TapBuilding(kField);
  TapMenu("jszz加速种植");
  Confirm();
  // Speeding up costs one diamond and moves settlementDate to now or earlier. The field is then
  // ripe like one that grew by itself, and the next tap harvests it.
  EXPECT_EQ(Me().FBMoney, diamonds - 1);
  EXPECT_LE(field->settlementDate, MainData::ServerTimeInt());
  Wait(0.5f);
  TapBuilding(kField);
  WaitForAnswer([&] { return field->inputcId == 0; });
  Wait(1.5f);
  TapBuilding(kField);
  TapMenu("bz播种");
  Wait(0.5f);
  Tap("CropView/窗口/listView/content/种子(Clone)");
  WaitForAnswer([&] { return field->inputcId == 8001; });
  Wait(1.5f);
  TapBuilding(kLargeField);
  // The crop sown last belongs to the island, not to one field or one kind of field: 8001 was
  // chosen for the small field and is offered here on the large one.
  EXPECT_EQ(Reads("PopMenu"), "农田|1级 |拆除|信息|升级|青菜|全部播种|播种") << "what was sown last";
  TapMenu("ksbz快束播种");
  WaitForServer();
  EXPECT_EQ(Building(kLargeField)->buildingInfo->inputcId, 8001);
}

// The answer to the harvest says that the field is empty.
TEST_F(VillageLifeTest, WhatIsSownBeforeTheHarvestIsAnsweredStays) {
  SetLevel(30);
  BonDocument cabbage = Building(1, kField, "19,14");
  cabbage.Set("inputcId", 8001), cabbage.Set("settlementDate", 1);
  EnterWith({cabbage});
  auto* field = As<BuildingLogic_Farm>(Building(kField));
  for (const char* sow : {"ksbz快束播种", "bzsy播种所有"}) {
    SCOPED_TRACE(sow);
    // The harvest and the sowing are both sent before either is answered. When the answers arrive,
    // the first one describes an empty field although the game already shows a new crop there.
    WhileSilent([&] {
      TapBuilding(kField);  // harvests
      Wait(0.5f);
      TapBuilding(kField);
      TapMenu(sow);
      Frames(3);
    });
    bool stays = true;
    WaitForAnswer([&] {
      // The state is checked at each look until the waiting sign is gone, and &= keeps a failure.
      // A field that was bare for a moment between the two answers is caught even if it looks
      // right at the end.
      stays &= field->curSubState == BuildingLogic_Farm::Farm_STATE_生长过程;
      return !TryFind("WaittingUI");
    });
    EXPECT_TRUE(stays);
    kit::ExpectSameBooks(server);
    // The new crop is made ripe on both sides, so that the second way of sowing also begins with a
    // harvest.
    ChangePlayer(
        [](BonDocument player) { player["mybuildings"]["1"].AsBonDocument().Set("settlementDate", 1); });
    Mine(1)->settlementDate = 1;
    Wait(1);
  }
}

TEST_F(VillageLifeTest, APetIsCarriedToWork) {
  EnterIsland();
  int home = Building(kHabitat)->buildingInfo->mybId;
  Ref<TD_Pet> worker = WorkerOf(home);
  HabitatOptionForm& form = OpenHabitat(home);
  form.工人下场休息(worker, true);
  Wait(0.3f);
  // 闲汉 holds the idle pets and 工人 those at work. Sending the worker to rest moves it from one list
  // to the other, which leaves one of the two places free.
  EXPECT_EQ(form.闲汉.Count(), 2);
  EXPECT_EQ(Reads("HabitatOptionForm"),
            "1级|工作中 1/2|每小时 69->34 金币|合适的怪兽住在里面，会不停地赚金币。 最多存放 1000 "
            "金币，满了记得来收。|升级条件：4级，1000 "
            "金币|空闲的怪兽|绵绵羊|1级|1|团团兔|1级|1|1/1|一键安排|草原巢穴");
  std::string rows = "HabitatOptionForm/内容/闲/gridView/content/页(Clone)";
  for (Node* row : Find(rows)->Children()) {
    if (row->IsActive()) {
      EXPECT_TRUE(row->Find("content/obj_箭头")->IsActive()) << "there is room for each";
    }
  }
  SavePicture("village_habitat_free");
  Ref<TD_Pet> other = form.工人[0];
  // One pet already rests and the other already works. Asking for what is so already must not
  // reach the server.
  ExpectNotAsked([&] { form.工人下场休息(worker, true), form.闲汉去场工作(other, true); });
  Drag(rows + "/闲怪(Clone)", "HabitatOptionForm/内容/家");
  Wait(0.3f);
  EXPECT_EQ(form.工人.Count(), 2);
  EXPECT_EQ(form.闲汉.Count(), 1);
  // Both places are taken again, so the arrow no longer means a free place. It would show for a
  // pet that earns more than one of the workers, and this one doesn't.
  EXPECT_FALSE(Find(rows)->Child(0)->Find("content/obj_箭头")->IsActive()) << "the others earn more";
  form.Close();
  Wait(1);
}

TEST_F(VillageLifeTest, ANestsWindowShowsWhoWorksThereAfterAll) {
  EnterWith({Building(1, kHabitat, "10,10")});
  HabitatOptionForm& form = OpenHabitat(1);
  Ref<TD_Pet> pet = form.闲汉[0], other = form.闲汉[1];
  server::FillDisk(true);
  form.闲汉去场工作(pet, true);
  Confirm("b_ok");
  server::FillDisk(false);
  EXPECT_EQ(form.工人.Count(), 0) << "the server has refused it";
  EXPECT_TRUE(form.闲汉.Contains(pet));

  // The answer that sets a pet to work arrives when it has already left.
  WhileSilent([&] {
    form.闲汉去场工作(pet, true);
    form.工人下场休息(pet, true);
  });
  WaitForAnswer([&] { return pet->mybId == 1; });
  form.闲汉去场工作(other, true);
  WaitForAnswer([&] { return pet->mybId == 0 && !GSHttp::IsAsked(); });
  Frames(2);
  EXPECT_EQ(form.工人.Count(), 1);
  EXPECT_TRUE(form.闲汉.Contains(pet));
}

TEST_F(VillageLifeTest, WhoIsCarriedToTheNextNestWorksWhereHeFits) {
  EnterWith({Building(1, kHabitat, "10,10"), Building(2, 2003, "16,10")});
  HabitatOptionForm& form = OpenHabitat(1);
  Ref<TD_Pet> pet = form.闲汉[0];
  Vec2 from = OnScreen(Find("HabitatOptionForm/内容/闲/gridView/content/页(Clone)/闲怪(Clone)")).Centre(),
       to = OnScreen(Find("HabitatOptionForm/内容/家")).Centre();
  // The pet is held with one finger while a second one turns to nest 2. It is dropped on a nest of
  // another kind, which must refuse it in the game without asking the server. Back in nest 1 the
  // same pet is accepted.
  ExpectNotAsked([&] {
    Down(from);
    Move(from - Vec2{0, 60});
    Move(to);
    Vec2 arrow = OnScreen(Find("HabitatOptionForm/内容/右箭头")).Centre();
    Down(arrow, 1), Up(arrow, 1);
    Frames(3);
    EXPECT_EQ(form.building->mybId, 2);
    Up(to);
    Wait(0.3f);
  });
  EXPECT_EQ(pet->mybId, 0) << "it is of another race";
  form.Btn_Left();
  Wait(0.3f);
  Drag("HabitatOptionForm/内容/闲/gridView/content/页(Clone)/闲怪(Clone)", "HabitatOptionForm/内容/家");
  WaitForServer();
  EXPECT_EQ(pet->mybId, 1);
}

TEST_F(VillageLifeTest, OneCardOfANestIsOpenAtATime) {
  SetLevel(60);
  BonDocument habitat = Building(1, kHabitat, "19,19");
  habitat.Set("bLevel", 6), habitat.Set("exCost", 1);
  EnterWith({habitat});
  HabitatOptionForm& form = OpenHabitat(1);
  Ref<TD_Pet> worker = form.闲汉[0];
  form.闲汉去场工作(worker, true);
  Wait(0.5f);
  // Lists the cards that can be seen, each followed by a space. If two were open at once, both
  // names would be in the result and the comparison would fail.
  auto open = [&] {
    std::string seen;
    for (const char* card : {"habitatFreePetInfoForm", "habitatWorkingPetInfoForm", "habitatNewExtForm"})
      if (Sees(Concat("HabitatOptionForm/内容/", card))) seen += Concat(card, " ");
    return seen;
  };
  Tap("HabitatOptionForm/内容/家/customAreaView/content/工人(Clone)/petShower");
  Wait(0.5f);
  SavePicture("village_habitat_card");
  EXPECT_EQ(open(), "habitatWorkingPetInfoForm ");
  Node* second = Find("HabitatOptionForm/内容/闲/gridView/content/页(Clone)")->Child(1);
  TapAt(OnScreen(second).Centre() + Vec2{50, 0});  // the first card doesn't reach that far
  Wait(0.5f);
  SavePicture("village_habitat_next_card");
  EXPECT_EQ(open(), "habitatFreePetInfoForm ");
  Tap("HabitatOptionForm/内容/btn扩容");
  Wait(0.5f);
  EXPECT_EQ(open(), "habitatNewExtForm ");
}

TEST_F(VillageLifeTest, WhoGrewMeanwhileIsSeenAsHeIs) {
  EnterIsland();
  Ref<TD_Building> home = Building(kHabitat)->buildingInfo;
  Ref<TD_Pet> worker = WorkerOf(home->mybId);
  HabitatOptionForm& form = OpenHabitat(home->mybId);
  form.habitatWorkingPetInfoForm->Show(worker);
  Wait(0.4f);
  OpenPetInfo(worker, form.工人);
  AwaitPanel<PetInfo>();
  // The pet gains twelve levels and becomes another species while the full window covers the nest.
  // The card must be filled anew on the way back, and the figure on the island must follow pId
  // once the form is closed.
  worker->pLevel += 12;
  ++worker->pId;
  FullWindowManager::Instence()->BackImmediately();
  Wait(1);
  SavePicture("village_habitat_back");
  EXPECT_EQ(form.habitatWorkingPetInfoForm->petInfoUI->lv->GetText(),
            GameUtil::多语言替换X级(Concat(worker->pLevel)));
  form.Close();
  Wait(1);
  Node* figure = Building(kHabitat)->trsContent()->Find("monsters")->Find(Concat(worker->mypId));
  EXPECT_EQ(figure->Get<PetOnBuilding>()->species, worker->pId);
}

TEST_F(VillageLifeTest, APriceIsRightAfterTheShop) {
  SetLevel(20);
  EnterWith({Building(1, kHall, "19,19")});
  // The price is coloured by the game's own copy of the money, so that copy alone is changed. With
  // 0 gold the text holds the red FF0000; after the shop closes with 1000000 it must not.
  Me().money = 0;
  auto* info = BuildingInfoUI::Show(Mine(1), false, {})->Get<BuildingInfoUI>();
  Wait(0.4f);
  EXPECT_NE(info->text_NeedTips->GetText().str().find("FF0000"), std::string::npos);
  OpenPanel<ShopUI>("ShopUI", 6);
  Me().money = 1000000;
  FullWindowManager::Instence()->CloseImmediately();
  Wait(0.5f);
  EXPECT_EQ(info->text_NeedTips->GetText().str().find("FF0000"), std::string::npos);
  // The hall's next level needs player level 11. With 10 the button must leave the window open.
  Me().level = 10;  // one too low
  Tap("BuildingInfoUI/窗口/switcher/升级/升");
  Wait(0.5f);
  EXPECT_TRUE(Sees("BuildingInfoUI"));
}

TEST_F(VillageLifeTest, ArrowsLeadFromHabitatToHabitat) {
  EnterWith({Building(1, kHabitat, "10,10"), Building(2, 2002, "16,10"), Building(3, kHabitat, "10,16")});
  HabitatOptionForm& form = OpenHabitat(1);
  std::string seen;
  for (int i = 0; i < 3; ++i) {
    form.Btn_Right();
    seen += Concat(form.building->mybId);
  }
  form.Btn_Left();
  // Going right from 1 leads to 3, then 2, then round to 1 again, and one step left from there is
  // 2. That gives "321" and "2"; the kinds 2001 and 2002 are part of the same round.
  EXPECT_EQ(seen + Concat(form.building->mybId), "3212");
  form.Close();
  Wait(1);
}

TEST_F(VillageLifeTest, AHabitatEarnsWhatItsPetsAreWorthNow) {
  EnterIsland();
  Ref<TD_Building> habitat = Building(kHabitat)->buildingInfo;
  Ref<TD_Pet> worker = WorkerOf(habitat->mybId);
  int before = habitat->money怪兽组每小时产量(), own = worker->小时产量();
  worker->pLevel += 12;
  // The pet's old share is taken out and its new one put in, so the test needn't know what the
  // others earn. The sum must be worked out from the pets as they are, not remembered from before.
  EXPECT_EQ(habitat->money怪兽组每小时产量(), before - own + worker->小时产量());
  // One that lived in a building that is gone can work again.
  worker->mybId = 9999;
  EXPECT_TRUE(OpenHabitat(habitat->mybId).闲汉.Contains(worker));
}

TEST_F(VillageLifeTest, AnUpgradedHabitatHoldsMore) {
  SetLevel(20);
  EnterWith({Building(1, kHabitat, "19,19")});
  EXPECT_EQ(Mine(1)->outputMoneyFull(), 1000);
  TapBuilding(kHabitat);
  TapMenu("sj升级");
  Wait(0.5f);
  Tap("BuildingInfoUI/窗口/switcher/升级/升");
  Wait(0.8f);
  TapMenu("qdsj确定升级");
  WaitForAnswer([&] { return Mine(1)->isConfirm == 0 && Mine(1)->finishDate > MainData::ServerTimeInt(); });
  Wait(0.5f);
  TapBuilding(kHabitat);
  Wait(0.7f);
  SavePicture("village_upgrading");
  EXPECT_EQ(Reads("PopMenu"), "草原巢穴|…|加速|1|收金币|0|安排|信息");
  PopMenu::Hide(false);
  // The end of the time doesn't raise the level by itself. The tap on the finished nest does, and
  // with level 2 its store grows from 1000 to 8000.
  Finish(1);
  TapBuilding(kHabitat);
  WaitForAnswer([&] { return Mine(1)->bLevel == 2; });
  EXPECT_EQ(Mine(1)->outputMoneyFull(), 8000);
}

TEST_F(VillageLifeTest, AHallAndAFenceAreUpgraded) {
  SetLevel(20);
  EnterWith({Building(1, kHall, "19,19"), Building(2, kFence, "14,19")});
  for (auto [id, needs] :
       {std::pair(1, "升到 2级 玩家等级 11 金币 5000"), {2, "升到 2级 玩家等级 8 金币 80"}}) {
    TapBuilding(Mine(id)->bId);
    TapMenu("sj升级");
    Wait(0.5f);
    if (id == 1) SavePicture("village_info_hall");
    EXPECT_EQ(kit::Plain({TextOf("text_NeedTips")}), needs);
    Tap("BuildingInfoUI/窗口/switcher/升级/升");
    Wait(0.8f);
    TapMenu("qdsj确定升级");
    WaitForAnswer([] { return !Effect_BuildingLvUp::GetLevelup(); });
    // The hall keeps its kind and is busy for a while, with isConfirm at 0. The fence has a kind
    // of its own for the next level, so the same record turns from 5064 into 5065.
    EXPECT_TRUE(id == 1 ? Mine(1)->isConfirm == 0 : Mine(2)->bId == 5065);
    Wait(0.5f);
    PopMenu::Hide(false);
  }
  EXPECT_EQ(Building(kHall)->curState, BuildingLogic::Base_STATE_升级时间槽);
}

// Speeding it up would cost the visitor.
TEST_F(VillageLifeTest, AVisitorReadsAboutAHallThatIsUpgraded) {
  EnterIsland();
  FarmWorldView::ShowOthersFarm(1, 526);
  WaitForAnswer([&] { return FarmWorldView::curRole()->uId == 526; });
  Wait(1);
  BuildingLogic* hall = Building(kHall);
  // This hall belongs to somebody else, so the upgrade is staged in the game alone. The state is
  // given as nextState, and two frames let the building take it on.
  hall->buildingInfo->finishDate = MainData::ServerTimeInt() + 100;
  hall->nextState = BuildingLogic::Base_STATE_升级时间槽;
  Frames(2);
  TapBuilding(kHall);
  ASSERT_TRUE(PopMenu::instance);
  EXPECT_EQ(PopMenu::instance->trsButtonGroup->ChildCount(), 1);
  Wait(0.7f);
  SavePicture("village_visit_upgrading");
  EXPECT_FALSE(Sees("MneuViewUserHome/按钮")) << "the menu stands there";
  TapMenu("msg建筑信息");
  Wait(0.5f);
  EXPECT_TRUE(Sees("BuildingInfoUI"));
}

TEST_F(VillageLifeTest, TheIslandMayGoBeforeAnUpgradeIsAnswered) {
  SetLevel(20);
  EnterWith({Building(1, kHall, "19,19")});
  TapBuilding(kHall);
  TapMenu("sj升级");
  Wait(0.5f);
  Tap("BuildingInfoUI/窗口/switcher/升级/升");
  Wait(0.8f);
  // The fault must be set before the tap that sends the request. Nothing waits for the answer
  // afterwards, so the upgrade is still open when the island is taken down.
  server.Misbehave("manorcp/layout/upLv", server::LocalServer::Fault::Late);
  isServerSlow = true;
  TapMenu("qdsj确定升级");
  EXPECT_TRUE(Effect_BuildingLvUp::GetLevelup());  // the test ends, and the game with it
}

TEST_F(VillageLifeTest, AHabitatOfTheHighestLevelIsExpanded) {
  SetLevel(60);
  ChangePlayer([](BonDocument player) { player.Set("exStone", 5); });
  BonDocument habitat = Building(1, kHabitat, "19,19");
  habitat.Set("bLevel", 6);
  habitat.Set("exCost", 1);
  EnterWith({habitat});
  HabitatOptionForm& form = OpenHabitat(1);
  int before = Mine(1)->outputMoneyFull();
  // The second tap comes 0.1 seconds after the first, when the card has just opened under the
  // finger. The text below still shows five stones and a store of 72000, so it bought nothing.
  DoubleTap("HabitatOptionForm/内容/btn扩容", 0.1f);  // 普通扩容 comes below the finger
  Wait(0.6f);
  SavePicture("village_expansion");
  EXPECT_EQ(Reads("HabitatOptionForm"),
            "6级|工作中 0/7|每小时 0 金币|合适的怪兽住在里面，会不停地赚金币。 最多存放 72000 "
            "金币，满了记得来收。|扩容|空闲的怪兽|绵绵羊|1级|1|团团兔|1级|1|小黄鸡|1级|1|1/"
            "1|一键安排|巢穴扩容|金币容量：72000|扩容石|1 / 5|普通扩容增加 500-1500 金币|精工扩容增加 "
            "1000-2500 金币|50|普通扩容|精工扩容|草原巢穴");
  DoubleTap("HabitatOptionForm/内容/habitatNewExtForm/普", 0.1f);
  WaitForAnswer([&] { return Mine(1)->outputMoneyFull() > before; });
  // Two quick taps must buy once: one stone of five is spent. Then the player gets one stone less
  // than the next expansion costs, and the button must not ask.
  EXPECT_EQ(Me().exStone, 4);
  Me().exStone = Mine(1)->exCost - 1;
  ExpectNotAsked([&] { Tap("HabitatOptionForm/内容/habitatNewExtForm/普"); });
  form.Close();
  Wait(1);
}

TEST_F(VillageLifeTest, SomeObstaclesMustWait) {
  BonDocument tree = Building(1, kTree, "19,19");
  EnterWith({tree, Building(2, kTree, "16,19"), Building(3, kTree, "19,16")});
  // The needed level is changed in the game's seed table, which serves each tree of this kind. It
  // is set down to 1 again below, or the limit on clearing couldn't be reached.
  MainData::sd_allseeds()->buidings_map().Get(kTree)->level = 9;
  TapBuilding(kTree);
  TapMenu("ccqtjz铲除其他建筑");
  Frames(3);
  EXPECT_TRUE(IsNoticed("Main.主角等级不够"));
  MainData::sd_allseeds()->buidings_map().Get(kTree)->level = 1;
  Wait(2);
  // Trees 2 and 3 are made to look as if they were being cleared, which uses up both places.
  // Setting isConfirm back to 1 on one of them frees a place, and then the request goes out.
  for (int id : {2, 3}) Mine(id)->isConfirm = 0, Mine(id)->finishDate = MainData::ServerTimeInt() + 100;
  TapMenu("ccqtjz铲除其他建筑");
  Frames(3);
  EXPECT_TRUE(IsNoticed("UI.铲除上限提示"));
  Mine(2)->isConfirm = 1;  // two at a time
  TapMenu("ccqtjz铲除其他建筑");
  WaitForRoute("gs manorcp/layout/dismantle");
}

TEST_F(VillageLifeTest, AnObstacleThatTheServerKeepsStandsAgain) {
  EnterWith({Building(1, kTree, "19,19")});
  server::FillDisk(true);
  TapBuilding(kTree);
  TapMenu("ccqtjz铲除其他建筑");
  Confirm("b_ok");
  server::FillDisk(false);
  EXPECT_TRUE(Mine(1)->IsConfirm());
  Wait(1);
  EXPECT_EQ(View().trsBuildiingProgress->ChildCount(), 0);
  TapBuilding(kTree);
  TapMenu("ccqtjz铲除其他建筑");  // again, as if nothing had happened
  WaitForServer();
  // A tree that is being cleared has a negative bId but keeps its mybId. The first attempt must
  // leave no trace that would stop this second one.
  EXPECT_LT(Mine(1)->bId, 0);
}

TEST_F(VillageLifeTest, WhatIsRefusedOnAFieldStandsAsBefore) {
  EnterWith({Building(1, kField, "19,19")});
  // Nothing has been harvested yet, so the quick button would be missing from the menu. Naming a
  // last crop makes it appear.
  View().lastCropId = 8001;
  // Does something while the server can't save, confirms the message, and checks that the game and
  // the server agree again. The disk must be full before the hands move and is freed after the
  // refusal.
  auto refused = [&](const std::function<void()>& hands) {
    server::FillDisk(true);
    hands();
    Confirm("b_ok");
    server::FillDisk(false);
    Wait(1);
    kit::ExpectSameBooks(server);
  };
  refused([&] { TapBuilding(kField), TapMenu("ksbz快束播种"); });
  PopMenu::Hide(true);
  EXPECT_EQ(Mine(1)->inputcId, 0);
  ChangePlayer([](BonDocument player) {
    player["mybuildings"]["1"].AsBonDocument().Set("inputcId", 8001);
    player["mybuildings"]["1"].AsBonDocument().Set("settlementDate", 1);
  });
  // The ripe crop was written on the server alone. Loading again brings it into the game.
  Reload();
  Wait(1);
  refused([&] { TapBuilding(kField); });
  EXPECT_EQ(Mine(1)->inputcId, 8001);
}

TEST_F(VillageLifeTest, AClearedTreeWaitsUntilTheServerKnowsOfIt) {
  EnterWith({Building(1, kTree, "19,19")});
  TapBuilding(kTree);
  WhileSilent([&] {
    TapMenu("ccqtjz铲除其他建筑");
    // The game believes the time is over although the server hasn't answered the request to clear.
    // A tap in this state must open no menu and offer nothing to finish.
    Mine(1)->finishDate = MainData::ServerTimeInt();
    Wait(1);
    TapBuilding(kTree);
    Wait(0.5f);
    SavePicture("village_cleared_too_early");
    EXPECT_FALSE(PopMenu::instance);
    EXPECT_EQ(View().trsBuildingUp->ChildCount(), 0);
    ASSERT_TRUE(Mine(1));
  });
  WaitForAnswer([&] { return !Mine(1)->IsBusy(); });
  // The server counts from the moment it hears of the clearing, so its later finishDate replaces
  // the one set above and the progress bar comes back.
  EXPECT_GT(Mine(1)->finishDate, MainData::ServerTimeInt()) << "it was told late";
  EXPECT_EQ(View().trsBuildiingProgress->ChildCount(), 1);
  Finish(1);
  EXPECT_EQ(View().trsBuildiingProgress->ChildCount(), 0);
  EXPECT_EQ(View().trsBuildingUp->ChildCount(), 1);
  TapBuilding(kTree);
  WaitForRoute("gs manorcp/layout/dismantleconfirm");
  Wait(1);
  kit::ExpectSameBooks(server);
}

TEST_F(VillageLifeTest, TearingDownIsAskedFor) {
  EnterIsland();
  int home = Building(kHabitat)->buildingInfo->mybId, buildings = Me().mybuildings.Count();
  TapBuilding(kHabitat);  // collects
  Wait(1.5f);
  TapBuilding(kHabitat);
  TapMenu("cc铲除");
  Frames(3);
  EXPECT_TRUE(IsNoticed("Popmenu.拆迁公告")) << "somebody lives there";
  for (auto [id, pet] : Me().mypets) pet->mybId = 0;
  ChangePlayer([&](BonDocument player) {
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("mybId", 0);
    player["mybuildings"][Concat(home)].AsBonDocument().Set("settlementMoney", 231);
  });
  Mine(home)->settlementMoney = 231;
  int64_t gold = Me().money;
  Wait(2);
  for (const char* answer : {"b_n", "b_y"}) {
    // The number of buildings is checked at the start of both rounds. In the second round this
    // shows that the "no" of the first one tore nothing down.
    EXPECT_EQ(Me().mybuildings.Count(), buildings);
    TapMenu("cc铲除");
    Confirm(answer);
  }
  WaitForAnswer([&] { return !Mine(home); });
  EXPECT_EQ(Me().money, gold + 231) << "what was left in it";
  SavePicture("village_nest_torn_down");

  int field = Building(kField)->buildingInfo->mybId;
  TapBuilding(kField);  // harvests
  // A field with a crop is harvested by a tap, so the menu comes with the second one. The harvest
  // must be answered before that, as the field is busy until then.
  WaitForAnswer([&] { return Mine(field)->inputcId == 0 && !Mine(field)->IsBusy(); });
  Wait(1.5f);
  TapBuilding(kField);
  TapMenu("cc铲除");
  Confirm();
  WaitForAnswer([&] { return !Mine(field); });
}

TEST_F(VillageLifeTest, AClosedExchangeSaysSo) {
  SetLevel(20);
  EnterWith({Building(1, 3023, "19,19")});
  MainData::sd_allseeds()->petExchange()->isOpen = 0;
  TapBuilding(3023);
  TapMenu("jys交易所");
  Frames(3);
  EXPECT_TRUE(IsNoticed("Main.功能尚未开启"));
}

TEST_F(VillageLifeTest, TheOlderWindowSendsToWork) {
  EnterIsland();
  auto* home = Building(kHabitat);
  Ref<TD_Pet> pet = WorkerOf(home->buildingInfo->mybId);
  ChangePlayer(
      [&](BonDocument player) { player["mypets"][Concat(pet->mypId)].AsBonDocument().Set("mybId", 0); });
  pet->mybId = 0;
  auto* view = OpenPanel<HabitatOptionViewOld>("HabitatOptionViewOld", Argument(home));
  SavePicture("village_habitat_old");
  // The icon is looked up anew at each call, because it is gone once the pet works. A kept pointer
  // couldn't show that.
  auto icon = [&] { return view->trsBuildingLayout->Owner().FindDeep(Concat(pet->mypId)); };
  Vec2 from = icon()->WorldPosition();
  // A pull of 80 to the left is too short, so the icon returns to exactly where it was and no work
  // is given. A pull of 300 is enough.
  DragAt(from, from - Vec2{80, 10});
  Wait(0.5f);
  EXPECT_EQ(pet->mybId, 0) << "not far enough";
  EXPECT_EQ(icon()->WorldPosition(), from);
  DragAt(from, from - Vec2{300, 10});
  WaitForAnswer([&] { return pet->mybId == home->buildingInfo->mybId; });
  Wait(0.3f);
  EXPECT_FALSE(icon());
  Tap("HabitatOptionView/Right/Close");
  Wait(0.3f);
  EXPECT_FALSE(HabitatOptionViewOld::instance);
}

}  // namespace
}  // namespace game
