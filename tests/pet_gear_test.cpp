// Gems and artifacts on the pet screen.
#include "data/player/artifact.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "kit/calls.h"
#include "kit/fits.h"
#include "net/request.h"
#include "pets/gear/gem_boxes.h"
#include "pets/gear/gem_page.h"
#include "pets/gear/gem_rows.h"
#include "pets/gear/refine_box.h"
#include "pets/screen/pet_screen.h"
#include "ui/boxes/message_box.h"

namespace game {
namespace {

using server::BonDocument;

// The tests drive the pet screen's gem and artifact pages through taps, drags and direct page
// calls, then compare the client's records with what the server was told. Each fixture layers its
// data on the one before: the base gives the player a pet, and the derived ones call its SetUp
// first and then add gems or artifacts. These edits go to the stored player, so a page must be
// opened through OpenPage, which reloads them. After an action the tests wait for the answer
// before they look at the state.
class PetGearTest : public kit::IslandTest {
 protected:
  static constexpr int kPet = 60;
  void SetUp() override {
    ChangePlayer([](BonDocument player) {
      player.Set("level", 20);
      player["mypets"].AsBonDocument().Set(
          Concat(kPet), BonDocument{{"mypId", kPet}, {"pId", 10402}, {"pLevel", 35}, {"starLevel", 2}});
    });
  }
  // Reload comes first because it brings in what SetUp and the test wrote with ChangePlayer. The
  // two features are switched on after it, on the role that was just loaded, and before the screen
  // is shown. T has to be the page class that belongs to the type, since AwaitPanel looks for T.
  template <class T>
  T* OpenPage(PetInfo::PageType type) {
    Reload();
    MainData::role->Enable()->寻宝()->SetEnabled(true);
    MainData::role->Enable()->神器()->SetEnabled(true);
    PetInfo::ShowAsync(MainData::role->mypets.Get(kPet), nullptr, type);
    return AwaitPanel<T>();
  }
};

// Gem 1 is worn in slot 0 and the other five are free, which a pet id of 0 stands for. The pool of
// 100 experience pays for raising gems.
class PetGemTest : public PetGearTest {
 protected:
  void SetUp() override {
    PetGearTest::SetUp();
    ChangePlayer([](BonDocument player) {
      BonDocument gems;
      auto add = [&](int id, int kind, int level, int exp, int pet, int slot) {
        gems.Set(Concat(id), BonDocument{{"myGemId", id},
                                         {"GemId", kind},
                                         {"gLevel", level},
                                         {"exp", exp},
                                         {"mypId", pet},
                                         {"index", slot}});
      };
      add(1, 1113, 1, 0, kPet, 0);
      add(2, 1142, 1, 0, 0, 0);
      add(3, 1112, 1, 0, 0, 0);  // of the kind that the pet wears
      add(4, 1114, 1, 0, 0, 0);
      add(5, 1151, 1, 0, 0, 0);
      add(6, 1151, 2, 20, 0, 0);
      player.Set("myGems", gems);
      player.Set("myGemFind", BonDocument{{"exp", 100}});
    });
  }
  Ref<TD_Gem> Gem(int id) { return MainData::role->myGems.Get(id); }
};

TEST_F(PetGemTest, GemsAreWornRaisedAndDissolved) {
  auto* page = OpenPage<PetInfoPage_Gem>(PetInfo::PageType::宝石);
  ASSERT_TRUE(page);
  SavePicture("pet_gems");
  EXPECT_EQ(Reads("page前/宝石"),
            "1级|40级|50级|60级|70级|80级|100|拖到左边的空格里佩戴|力量之心|1级|力量宝石|1级|生命宝石|1级|"
            "坚甲碎石|2级|坚甲碎石|1级|1/1|寻宝");
  // Kind goes before level in this order: gem 6 has level 2 and still follows three gems of level
  // 1. Level decides only between 6 and 5, which are both of kind 1151.
  std::vector<int> free;
  for (const auto& item : page->Get空闲宝石()) free.push_back(item->gem->myGemId);
  EXPECT_EQ(free, (std::vector<int>{4, 3, 2, 6, 5})) << "the best first";
  // The pet has level 35. Slots 0 to 2 are open, and the five locked ones show the levels 40, 50,
  // 60, 70 and 80 in the text above, so slot 3 is the first that it can't use yet.
  auto slots = page->Get怪兽宝石信息();
  ASSERT_EQ(slots.Count(), 8);
  EXPECT_FALSE(slots[2]->isLocked);
  EXPECT_TRUE(slots[3]->isLocked);
  // Gem 3 is 1112 and the worn gem 1 is 1113. Their ids differ, yet they count as one kind, so a
  // check for equal GemId would let this through.
  EXPECT_FALSE(page->装配宝石(Gem(3), -1, {})) << "the pet has one of that kind";
  EXPECT_TRUE(page->背包宝石和怪兽宝石互换(Gem(3), Gem(1))) << "unless it is the one that goes";
  WaitForAnswer([&] { return Gem(3)->mypId == kPet; });
  EXPECT_EQ(Gem(1)->mypId, 0);
  // By hand: from the list into a slot.
  Wait(2);
  // Gem 1 is back in the list after the swap, so the row is picked by its place in the data source
  // and the gem is read from the row itself. That keeps the later checks on the gem that was
  // really dragged.
  auto* row = static_cast<ListViewItem*>(page->宝石列表->GetItemByData(page->宝石列表->GetDataSource()[2]));
  Ref<TD_Gem> dragged = As<GemItem>(row->Data())->gem;
  DragAt(row->Owner().WorldRect().Centre(), page->怪兽宝石列表->content->Child(2)->WorldPosition());
  WaitForAnswer([&] { return dragged->mypId == kPet; });
  // The gem lands in the slot it was dropped on, Child(2), and not in slot 1, which is free too.
  EXPECT_EQ(dragged->index, 2);
  Wait(0.5f);
  GemInfoBox::Show(page, Gem(5), {});
  Wait(0.8f);
  SavePicture("pet_gem_box");
  EXPECT_EQ(Reads("GemInfoBox"), "宝石|坚甲碎石|1级|10/30|普防|+6|+8|消耗|20/100|溶解|升级|佩戴");
  Tap("GemInfoBox/内容/钮/升");
  WaitForAnswer([&] { return Gem(5)->gLevel == 2; });
  // The box showed 10/30 for this gem, so 20 points are missing and the pool falls from 100 to 80.
  EXPECT_EQ(MainData::role->myGemFind->exp, 100 - 20);
  Wait(2);
  Tap("GemInfoBox/内容/钮/溶");
  Confirm();
  WaitForAnswer([&] { return !MainData::role->myGems.Has(5); });
  // Dissolving returns the 20 points spent on the level and the 10 that the gem was worth at level
  // 1: 80 + 30 = 110.
  EXPECT_EQ(MainData::role->myGemFind->exp, 80 + 20 + 10);
  server.WithWorld([](server::World& world) {
    EXPECT_EQ(world.Player(MainData::role->uId)["myGemFind"]["exp"].AsInt(), 110) << "both count the same";
  });
  kit::ExpectSameBooks(server);
}

TEST_F(PetGemTest, WornGemsTradePlacesAndComeOffByHand) {
  // Gem 5 goes into slot 1 in the stored record before the page is opened, so both slots are
  // filled without any dragging.
  ChangePlayer([](BonDocument player) {
    BonDocument second = player["myGems"]["5"].AsBonDocument();
    second.Set("mypId", kPet);
    second.Set("index", 1);
  });
  auto* page = OpenPage<PetInfoPage_Gem>(PetInfo::PageType::宝石);
  ASSERT_TRUE(page);
  // The position is looked up at every call, because the slots may have been laid out anew after
  // the last answer.
  auto slot = [&](int i) { return page->怪兽宝石列表->content->Child(i)->WorldPosition(); };
  DragAt(slot(0), slot(1));
  WaitForAnswer([&] { return Gem(1)->index == 1; });
  EXPECT_EQ(Gem(5)->index, 0);
  Wait(0.5f);
  DragAt(slot(1), page->宝石列表->Owner().WorldRect().Centre());
  WaitForAnswer([&] { return Gem(1)->mypId == 0; });
  // Reloading drops the client's own copy, so the checks below see what the server has kept of
  // both drags.
  Reload();
  EXPECT_EQ(Gem(1)->mypId, 0);
  EXPECT_EQ(Gem(5)->mypId, kPet);
  EXPECT_EQ(Gem(5)->index, 0);
}

// Artifact 1 is worn and the other five are free. There are two more swords of the worn kind, one
// better and one worse, and one artifact each for two other places. Stones, gold and crystals are
// there to pay for refining.
class PetArtifactTest : public PetGearTest {
 protected:
  void SetUp() override {
    PetGearTest::SetUp();
    ChangePlayer([](BonDocument player) {
      BonDocument artifacts;
      auto add = [&](int id, int kind, int level, int pet) {
        artifacts.Set(Concat(id), BonDocument{{"myArtifactsId", id},
                                              {"artifactsId", kind},
                                              {"artifactsLevel", level},
                                              {"mypId", pet},
                                              {"AId", 50051}});
      };
      add(1, 121, 3, kPet);
      add(2, 121, 1, 0);
      add(3, 121, 5, 0);
      add(4, 122, 0, 0);
      add(5, 123, 0, 0);
      add(6, 999, 0, 0);  // of a kind that doesn't exist
      player.Set("myArtifacts", artifacts);
      player.Set("myGiftStuff", BonDocument{{"900", 40}});
      player.Set("money", 100000);
      player.Set("YueLi", 1000);
      player.Set("vipLevel", 8);
    });
  }
  Ref<TD_Artifact> Mine(int id) { return MainData::role->myArtifacts.Get(id); }
  // Gives the ids in the order of the cells, with 0 for an empty one, so that holes show up in the
  // comparison. The count must not exceed the number of cells, which is 12 here.
  std::string Cells(PetInfoPage_Artifact* page, int count) {
    std::string ids;
    for (int i = 0; i < count; ++i) {
      auto& held = page->Get空闲神器()[i]->artifact;
      ids += Concat(held ? held->myArtifactsId : 0, " ");
    }
    return ids;
  }
};

TEST_F(PetArtifactTest, CellsStayWhileArtifactsMove) {
  auto* page = OpenPage<PetInfoPage_Artifact>(PetInfo::PageType::神器);
  ASSERT_TRUE(page);
  SavePicture("pet_artifacts");
  EXPECT_EQ(Reads("page前/神器"),
            "炎龙剑+3|35级|40|拖到左边佩戴，点一下精炼|炎龙剑+5|炎龙剑+1|玄龟盾|凤羽冠|龙血丹|1/1|锻造");
  EXPECT_EQ(page->Get空闲神器().Count(), 12);
  EXPECT_EQ(Cells(page, 6), "3 2 4 5 6 0 ");
  // Tells whether the icon at a place is drawn in grey, as it is while nothing is worn there.
  // Place 2 belongs to kind 123, the crown.
  auto isPale = [&](int place) {
    auto* row = page->怪兽神器列表->GetItemByData(page->怪兽神器[place].Get());
    return As<PetArtifactListItem>(row)->artifactInfoUI->图标->image->shade == Shade::Grey;
  };
  EXPECT_TRUE(isPale(2)) << "a crown that isn't there has no bright jewels";
  // A better one takes the place of the worn one, wherever it is dropped.
  DragAt(page->神器列表->GetItem(0)->Owner().WorldRect().Centre(),
         page->怪兽神器列表->content->Child(4)->WorldRect().Centre());
  WaitForAnswer([&] { return Mine(3)->mypId == kPet; });
  // Artifact 1 takes over the very cell that 3 has left. Sorting again would move the others under
  // the player's thumb.
  EXPECT_EQ(Cells(page, 6), "1 2 4 5 6 0 ");
  page->PutOn(page->空闲神器[3]);
  WaitForAnswer([&] { return Mine(5)->mypId == kPet; });
  // Nothing came back in exchange for 5, so its cell stays empty and 6 doesn't move up.
  EXPECT_EQ(Cells(page, 6), "1 2 4 0 6 0 ");
  EXPECT_FALSE(isPale(2));
  EXPECT_FALSE(page->PutOn(page->空闲神器[4])) << "there is no place for it";
  // Dropped on a cell of another kind it squeezes in; the next hole closes.
  page->TakeOff(Mine(5), page->空闲神器[1]);
  WaitForAnswer([&] { return Mine(5)->mypId == 0; });
  Frames(2);
  // Artifact 5 enters at cell 1 and pushes 2 and 4 one cell on. They fill the hole at cell 3, so 6
  // keeps its place.
  EXPECT_EQ(Cells(page, 6), "1 5 2 4 6 0 ");
  // Only the first half of a swap works: the free ones are looked up again.
  ChangePlayer([](BonDocument player) { player.Set("level", 1); });
  // Cell 0 holds artifact 1. The client still believes the old level and starts the swap: 3 comes
  // off, but 1 can't be put on at level 1.
  page->PutOn(page->空闲神器[0]);
  // All six are free now and sorted afresh, with +5, +3 and +1 in front.
  WaitForAnswer([&] { return Cells(page, 6) == "3 1 2 4 5 6 "; });
}

TEST_F(PetArtifactTest, WhatIsTradedGoesToItsOwnPetWhoeverIsShownMeanwhile) {
  auto* page = OpenPage<PetInfoPage_Artifact>(PetInfo::PageType::神器);
  ASSERT_TRUE(page);
  Vec2 worn = page->怪兽神器列表->content->Child(0)->WorldRect().Centre(),
       better = page->神器列表->GetItem(0)->Owner().WorldRect().Centre();
  // The first finger starts to drag the worn artifact, and a second one taps the button for the
  // next pet before the first lets go. The short move by 40 comes first so that the press becomes
  // a drag.
  Down(worn);
  Move(worn + Vec2{40, 0});
  Move(better);
  Vec2 next = OnScreen(In("PetInfo", "下一只")).Centre();
  Down(next, 1), Up(next, 1);
  Frames(3);
  ASSERT_NE(page->pet->mypId, kPet);
  Up(better);
  WaitForAnswer([&] { return Mine(1)->mypId == 0; });
  WaitForServer();
  // The trade was begun for kPet, so the better artifact must go there although the page shows
  // another pet by the time of the drop.
  EXPECT_EQ(Mine(3)->mypId, kPet);
}

TEST_F(PetArtifactTest, RefiningGoesOnUntilSomethingStopsIt) {
  auto* page = OpenPage<PetInfoPage_Artifact>(PetInfo::PageType::神器);
  RefineBox::Show(page, Mine(4), {});
  Wait(0.5f);
  auto* box = Get<RefineBox>("RefineBox");
  SavePicture("pet_refine");
  kit::Fits().Look(*Panels());
  EXPECT_EQ(Reads("RefineBox"),
            "精炼|玄龟盾|成功率 "
            "100%|分解|普通攻击|+10|+13|未激活|激活|未激活|激活|1/40|15/1000|200/"
            "10万|自动精炼到|1|级|保护精炼|精炼");
  Tap("RefineBox/窗口/按钮组/精炼");
  WaitForAnswer([&] { return Mine(4)->artifactsLevel == 1; });
  Wait(2);
  // The artifact has level 1, so one success ends this run.
  box->自动精炼等级->value = 2;
  Tap("RefineBox/窗口/自动/自动精炼");
  isServerSlow = true;
  // The late answer keeps the run going long enough to try the other controls in the meantime.
  server.Misbehave("villagecp/artifacts2/upLevel", server::LocalServer::Fault::Late);
  Vec2 thumb = Find("RefineBox/窗口/自动/自动精炼等级/加")->WorldRect().Centre();
  Down(thumb, 1);
  // The finger stays on the plus button while the run starts. The value read here must still be
  // there a second later, although a held button would go on counting. The exchange then sets 2
  // again, so that the run ends where the test expects it.
  int goal = box->自动精炼等级->value;
  Tap("RefineBox/窗口/按钮组/精炼");
  EXPECT_FALSE(box->自动精炼->interactable) << "the run's own rules stay as they are";
  Wait(1);
  EXPECT_EQ(std::exchange(box->自动精炼等级->value, 2), goal);
  Up(thumb, 1);
  // Taking apart and unlocking would both ask first, so a missing question shows that the tap did
  // nothing during the run.
  for (const char* other : {"RefineBox/窗口/分解", "RefineBox/窗口/一/激活1"}) {
    Tap(other);
    Wait(0.1f);
    EXPECT_FALSE(TryFind("MessageBox")) << other;
  }
  Tap("RefineBox/窗口/花费/购买精炼石");
  Wait(0.5f);
  EXPECT_FALSE(TryFind("ShopUI"));
  SavePicture("pet_refine_auto");
  isServerSlow = false;
  WaitForAnswer([&] { return box->按钮组->IsActiveSelf(); });
  EXPECT_EQ(Mine(4)->artifactsLevel, 2);
  kit::ExpectSameBooks(server);
  // An answer that names no artifact is not an error; one that takes it away closes the box.
  GameCmdContext answer;
  // This answer and the one below are made up and handed straight to the box. They change the
  // client alone, which is why the books are compared before them.
  answer.response = BonDocument{{"myArtifacts", server::BonArray()}};
  box->处理精炼结果(answer, {});
  EXPECT_TRUE(Mine(4));
  // A refused request ends it, too.
  box->自动精炼等级->value = 9;
  server.Misbehave("villagecp/artifacts2/upLevel", server::LocalServer::Fault::Denied);
  Wait(2);
  Tap("RefineBox/窗口/按钮组/精炼");
  // The buttons are hidden while a run lasts, so their return is the sign that it is over.
  EXPECT_FALSE(box->按钮组->IsActiveSelf());
  WaitForAnswer([&] { return box->按钮组->IsActiveSelf(); });
  answer.response = BonDocument{{"myArtifacts", server::BonArray{BonDocument{{"act", "del"}}}}};
  box->处理精炼结果(answer, {});
  EXPECT_FALSE(Mine(4));
  Wait(0.5f);
  EXPECT_FALSE(TryFind("RefineBox"));
}

TEST_F(PetArtifactTest, ARunWaitsForQuestionsAndEndsWithItsBox) {
  const char* kRoute = "gs villagecp/artifacts2/upLevel";
  auto* page = OpenPage<PetInfoPage_Artifact>(PetInfo::PageType::神器);
  RefineBox::Show(page, Mine(4), {});
  Wait(0.5f);
  Get<RefineBox>("RefineBox")->自动精炼等级->value = 15;
  Tap("RefineBox/窗口/自动/自动精炼");
  Tap("RefineBox/窗口/按钮组/精炼");
  Tap("RefineBox/窗口/自动/自动精炼等级/减");
  EXPECT_EQ(Get<RefineBox>("RefineBox")->自动精炼等级->value, 15);
  MessageBox::Show("退出游戏", "?", {});
  Wait(0.5f);
  // The count is taken while the question is open. It must stand still for a second and go on once
  // the question is answered.
  int asked = Asked(kRoute);
  Wait(1);
  EXPECT_EQ(Asked(kRoute), asked);
  Press("MessageBox", "b_ok");
  WaitForAnswer([&] { return Asked(kRoute) > asked; });
  // No answer arrives inside this block. The box is closed and opened again for the same artifact,
  // so the answer to the old run meets a new box.
  WhileSilent([&] {
    Tap("RefineBox/窗口/关");
    Wait(0.5f);
    EXPECT_FALSE(TryFind("RefineBox"));
    RefineBox::Show(page, Mine(4), {});  // sooner than the answer
    Wait(0.5f);
  });
  asked = Asked(kRoute);
  Wait(1);
  EXPECT_EQ(Asked(kRoute), asked);
  // The free ones are sorted as 3, 2, 4, so artifact 4 is in row 2. Both the row and the new box
  // must show the level that the late answer brought.
  Ptr<ArtifactInfoUI> shown = static_cast<ArtifactListItem*>(page->神器列表->GetItem(2))->artifactInfoUI;
  String name = Concat(Mine(4)->Name(), "+", Mine(4)->artifactsLevel);
  EXPECT_EQ(shown->名称_等级->GetText(), name);
  EXPECT_EQ(Get<RefineBox>("RefineBox")->artifactInfoUI->名称_等级->GetText(), name);
  kit::ExpectSameBooks(server);
}

TEST_F(PetArtifactTest, AnInsuredRunAsksOnlyWhenItCostsDiamonds) {
  auto* page = OpenPage<PetInfoPage_Artifact>(PetInfo::PageType::神器);
  RefineBox::Show(page, Mine(4), {});
  Wait(0.5f);
  auto* box = Get<RefineBox>("RefineBox");
  Tap("RefineBox/窗口/自动/自动精炼");
  int diamonds = Me().FBMoney;
  // Up to +6 no level can be lost, so insurance is free and nothing is asked. The run to 7 has to
  // ask first, and as the question stays unanswered, no diamonds are spent.
  for (int target : {6, 7}) {  // the first failure that costs a level is that of +6
    box->自动精炼等级->value = target;
    Tap("RefineBox/窗口/按钮组/高级精炼");
    Wait(0.3f);
    EXPECT_EQ(TryFind("MessageBox") != nullptr, target == 7);
    if (target == 6)
      WaitForAnswer([&] { return Mine(4)->artifactsLevel == 6 && box->按钮组->IsActiveSelf(); }, 30);
  }
  EXPECT_EQ(Me().FBMoney, diamonds);
}

TEST_F(PetArtifactTest, ARowIsUnlockedAndAnArtifactIsTakenApart) {
  auto* page = OpenPage<PetInfoPage_Artifact>(PetInfo::PageType::神器);
  RefineBox::Show(page, Mine(3), {});
  Wait(0.5f);
  // Both sums are noted before the row is unlocked, so the stones from taking the artifact apart
  // are measured against the same start.
  int diamonds = Me().FBMoney, stones = Me().精炼石();
  Tap("RefineBox/窗口/一/激活1");
  Confirm();
  EXPECT_NE(Mine(3)->BId, 0);
  EXPECT_EQ(Me().FBMoney, diamonds - MainData::sd_allseeds()->Artifacts()->unlockFBPrice);
  SavePicture("pet_refine_unlocked");
  Tap("RefineBox/窗口/分解");
  Confirm();
  EXPECT_FALSE(Mine(3));
  EXPECT_GT(Me().精炼石(), stones);
  EXPECT_FALSE(TryFind("RefineBox"));
  kit::ExpectSameBooks(server);
  // A refusal gives the price back.
  RefineBox::Show(page, Mine(4), {});
  Wait(0.5f);
  // The price is noted anew because the first unlocking has already cost diamonds.
  diamonds = Me().FBMoney;
  server.Misbehave("villagecp/artifacts2/unlock", server::LocalServer::Fault::Denied);
  Tap("RefineBox/窗口/一/激活1");
  Confirm();
  EXPECT_EQ(Me().FBMoney, diamonds);
}

}  // namespace
}  // namespace game
