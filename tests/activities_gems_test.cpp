// The gem hunt.
#include <algorithm>

#include "activities/gems/find_gem.h"
#include "activities/gems/found_gem_box.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "data/seeds/gems.h"
#include "kit/island.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "pets/screen/pet_screen.h"

namespace game {
namespace {

using server::BonDocument;

class GemHuntTest : public kit::IslandTest {
 protected:
  // lit has one digit for each seeker, 1 for awake and 0 for asleep; gems is a list of ids with
  // commas. The 100 crystals are the base of the sums in the tests below.
  FindGem* OpenHunt(const char* lit, const char* gems = "", int money = 500000) {
    ChangePlayer([=](BonDocument player) {
      player.Set("money", money);
      player.Set("myGemFind", BonDocument{{"NPCStatus", lit}, {"GemIds", gems}, {"exp", 100}, {"times", 9}});
    });
    Reload();
    return OpenPanel<FindGem>("FindGem", true);
  }
  static int Found(const FindGem& hunt) {
    return int(std::ranges::count_if(hunt.gemItems.Data(), [](auto& cell) { return bool(cell->gem); }));
  }
  void TapGem(FindGem& hunt, int place) {
    Tap(&hunt.宝石列表->GetItem(place)->Owner());
    Wait(0.3f);
  }
};

TEST_F(GemHuntTest, AResultSaysWhatWasFoundAndWhatItCost) {
  SignIn();
  // The parts are the seekers' new state, the kind of find, its value and the seeker's place.
  // Seeker 1 costs 10000 and finds 500 gold, so the money changes by -9500; seeker 0 costs 8000.
  // Crystals count 30 whatever value is sent, so 7 becomes 37. An empty answer changes nothing.
  FindGemRecord gold("11000,0,500,1", 7), crystals(" 10000 ,2,999,0", 7), gem("10000,1,1112,0", 7),
      bad("", 7);
  EXPECT_EQ(gold.changeMoney, 500 - 10000);
  EXPECT_EQ(gold.Content(), "发现宝箱！得到 <color=#d98a1eff>500</color> 金币");
  EXPECT_EQ(crystals.npcState, "10000");
  EXPECT_EQ(crystals.exp, 30);
  EXPECT_EQ(crystals.allExp, 37);
  EXPECT_EQ(gem.gemType, 1112);
  EXPECT_EQ(gem.changeMoney, -8000);
  EXPECT_EQ(bad.allExp, 7);
}

TEST_F(GemHuntTest, ASeekerBringsSomethingForHisPrice) {
  FindGem* hunt = OpenHunt("11010");
  SavePicture("gem_hunt");
  ExpectNotAsked([&] { Tap(&hunt->寻宝列表->GetItem(2)->Owner()); });  // asleep
  Tap(&hunt->寻宝列表->GetItem(3)->Owner());
  WaitForAnswer([&] { return Me().money != 500000; });
  Wait(0.15f);
  SavePicture("gem_hunt_found");
  std::vector<std::string> prices = Texts("寻宝区");
  // Only texts that start with a digit are prices; the other labels are dropped.
  std::erase_if(prices, [](const std::string& text) { return !isdigit(text[0]); });
  EXPECT_EQ(prices, (std::vector<std::string>{"8000", "10000", "20000", "40000", "60000"}));
  int64_t money = Me().money;
  int crystals = Me().myGemFind->exp, gems = Me().myGemFind->FindGemCount();
  // Seeker 3 costs 40000, which leaves 460000. The find is random: gold brings more money than
  // that, crystals make 100 into 130, or there is a gem.
  EXPECT_TRUE(money > 460000 || crystals == 130 || gems == 1) << money << " " << crystals << " " << gems;
  EXPECT_EQ(Found(*hunt), gems);
  EXPECT_FALSE(hunt->findGemItems[3]->enabled) << "he rests";
  Reload();
  EXPECT_EQ(Me().money, money);
  EXPECT_EQ(Me().myGemFind->exp, crystals);
}

TEST_F(GemHuntTest, SeekersShowGemsThatTheBuildingAllows) {
  auto shown = [](FindGem* hunt, int place) {
    return static_cast<FindGemListItem*>(hunt->寻宝列表->GetItem(place))->图标2->GetIdx();
  };
  FindGem* low = OpenHunt("11111");
  // With a low building the dearest seeker shows the same gem as the cheapest. At level 6 the
  // pictures differ and rise with the price.
  EXPECT_EQ(shown(low, 4), shown(low, 0));
  low->Btn_关闭();
  Wait(1);
  Build(Building_宝石奇遇, 6);
  FindGem* high = OpenHunt("11111");
  EXPECT_GT(shown(high, 4), shown(high, 1));
  EXPECT_GT(shown(high, 1), shown(high, 0));
}

TEST_F(GemHuntTest, TheDearestSeekerFindsGemsForABeginner) {
  OpenHunt("00001");
  int gems = 0;
  for (int i = 0; i < 40; ++i) {
    ChangePlayer([](BonDocument player) {
      // Just the price of the last seeker. Money, gems and state are set back for every round, so
      // each hunt can be paid and its gem is counted once.
      player.Set("money", 60000);
      player["myGemFind"].AsBonDocument().Set("GemIds", "");
      player["myGemFind"].AsBonDocument().Set("NPCStatus", "00001");
    });
    bool isDone = false;
    Ask(New<UL_villagecp_gem_findGem>(0, 4, 0, 0, 0), [&] { isDone = true; });
    WaitForAnswer([&] { return isDone; });
    gems += Me().myGemFind->FindGemCount();
  }
  EXPECT_GT(gems, 20);
}

TEST_F(GemHuntTest, ManyHuntsAreShownOneAfterTheOther) {
  ChangePlayer([](BonDocument player) { player.Set("level", 70); });
  FindGem* hunt = OpenHunt("10000", "1111", 5000000);
  Tap("一键");
  WaitForAnswer([&] { return hunt->findGemRecords.size() > 1; });
  EXPECT_TRUE(hunt->Mask->IsActiveSelf() || hunt->findGemRecords.size() == 10);
  // The records are shown one by one and removed, so the cells are complete only when none is
  // left.
  WaitUntil([&] { return hunt->findGemRecords.empty(); });
  Wait(0.3f);
  SavePicture("gem_hunt_auto");
  EXPECT_EQ(Found(*hunt), Me().myGemFind->FindGemCount());
  EXPECT_EQ(hunt->宝石碎片数量->GetText(), String(Concat(Me().myGemFind->exp)));
}

TEST_F(GemHuntTest, GreenGemsCanBeDissolvedAtOnce) {
  ChangePlayer([](BonDocument player) { player.Set("level", 100); });
  FindGem* hunt = OpenHunt("10000", "", 5000000);
  Tap("自动溶解");
  ASSERT_TRUE(hunt->自动溶解->IsOn());
  Tap("一键");
  WaitForAnswer([&] { return Me().money < 5000000; });
  Wait(0.3f);
  EXPECT_TRUE(hunt->findGemRecords.empty()) << "nothing is watched";
  constexpr int kGreen = 2;
  // Only gems of quality 2 or more may still lie in a cell.
  for (const auto& cell : hunt->gemItems) EXPECT_FALSE(cell->gem && cell->gem->GetSeed()->Quality < kGreen);
  EXPECT_EQ(Found(*hunt), Me().myGemFind->FindGemCount());
}

TEST_F(GemHuntTest, FoundGemsArePickedUpOrDissolved) {
  FindGem* hunt = OpenHunt("10000", "1111,1113,1114,1111");
  EXPECT_EQ(hunt->gemItems.Count(), 14);
  TapGem(*hunt, 1);
  SavePicture("found_gem");
  EXPECT_EQ(Reads("FindGemInfoBox"),
            "宝石|力量晶石|1级|90/270|普攻|+40|+50|溶解|拾取|溶解可以得到 90 宝石结晶");
  int held = Me().myGems.Count();
  Tap("拾取");
  WaitForAnswer([&] { return !TryFind("FindGemInfoBox"); });
  EXPECT_EQ(Me().myGems.Count(), held + 1);
  // The second gem, 1113, has gone from the list and the others close up, so place 1 now holds
  // 1114.
  EXPECT_EQ(Me().myGemFind->GemIds, "1111,1114,1111");

  TapGem(*hunt, 1);  // orange: the player is asked first
  Tap("溶解");
  Wait(0.3f);
  ASSERT_TRUE(TryFind("MessageBox"));
  EXPECT_EQ(Me().myGemFind->exp, 100);
  Confirm();
  WaitForAnswer([&] { return !TryFind("FindGemInfoBox"); });
  // Dissolving 1114 gives 270 crystals on top of the 100, and only after the question. The two
  // gems of id 1111 then give 10 each, which makes 390.
  EXPECT_EQ(Me().myGemFind->exp, 370);

  Tap("全部溶解");
  WaitForAnswer([&] { return Found(*hunt) == 0; });
  SavePicture("gems_dissolved");
  EXPECT_EQ(Me().myGemFind->exp, 390);
  Reload();
  EXPECT_EQ(Me().myGemFind->exp, 390);
  EXPECT_EQ(Me().myGemFind->FindGemCount(), 0);
  Tap("装配宝石");
  AwaitPanel<PetInfo>();
  SavePicture("gems_to_wear");
}

TEST_F(GemHuntTest, NothingIsSentWithoutRoomOrGold) {
  FindGem* hunt =
      OpenHunt("10000", "1111,1111,1111,1111,1111,1111,1111,1111,1111,1111,1111,1111,1111,1111", 7999);
  Tap(&hunt->寻宝列表->GetItem(0)->Owner());
  Wait(0.2f);
  EXPECT_EQ(TextOf("InfoBox"), "放不下了，先拾取或溶解");
  // Emptied only on the client, which is enough because the hunt is refused before anything is
  // sent.
  Me().myGemFind->GemIds = "";
  Tap(&hunt->寻宝列表->GetItem(0)->Owner());
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), "金币不足，还差 1 金币");
  EXPECT_EQ(Me().money, 7999);
}

TEST_F(GemHuntTest, AGemOfARewardIsOnlyLookedAt) {
  SignIn();
  auto gem = New<TD_Gem>();
  gem->GemId = 1123;
  gem->gLevel = 1;
  // Opened with a gem that lies in no cell of the hunt, the box offers no picking up, just a
  // button to close it.
  OpenPanel<FindGemInfoBox>("FindGemInfoBox", gem.Get());
  SavePicture("reward_gem");
  EXPECT_FALSE(Find("拾取")->IsActive());
  Tap("确定");
  Wait(0.4f);
  EXPECT_FALSE(TryFind("FindGemInfoBox"));
}

}  // namespace
}  // namespace game
