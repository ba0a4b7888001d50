// What is made of gems, materials and luck: the gem workshop, the smithy, the gem merchant's wheel.
#include <cmath>

#include "data/player/artifact.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "kit/calls.h"
#include "ui/screens.h"
#include "ui/widgets/small_widgets.h"
#include "workshops/forge/forge.h"
#include "workshops/gem_compose/gem_compose.h"
#include "workshops/gem_machine/gem_machine.h"

namespace game {
namespace {

using server::BonDocument;

// Gives each test a player with both workshops and a little money, and opens the screen under
// test.
class WorkshopsTest : public kit::IslandTest {
 protected:
  template <class T>
  T* OpenWorkshop(const char* name, const std::function<void(BonDocument)>& change) {
    // Changes the player on the server; the Reload afterwards brings the new state to the client
    // before the screen is opened. T must be the class of the panel that "name" opens.
    ChangePlayer([&](BonDocument player) {
      player.Set("level", 20);
      player.Set("money", 1000);
      player.Set("FBMoney", 100);
      player["mybuildings"].AsBonDocument().Set("900", Building(900, 3012, "18,18"));
      player["mybuildings"].AsBonDocument().Set("901", Building(901, 3003, "24,24"));
      // Comes last, so a test can overwrite the values set above.
      change(player);
    });
    Reload();
    OpenScreenThen(name, [this] { ++reports; });
    return AwaitPanel<T>();
  }
  // Counts the calls of the callback given to OpenScreenThen. The gem workshop's test expects one
  // after closing, the smithy's one after forging, with the panel still open.
  int reports = 0;
};

// --- the gem workshop ---

BonDocument Gem(int id, int kind, int exp, int pet = 0) {
  // With "pet" left at 0 no pet wears the gem; any other number is the wearer.
  return {{"myGemId", id}, {"GemId", kind}, {"gLevel", 1}, {"exp", exp}, {"mypId", pet}};
}

TEST_F(WorkshopsTest, ThreeGemsBecomeABetterOne) {
  auto* panel = OpenWorkshop<GemCompose>("GemCompose", [](BonDocument player) {
    BonDocument gems;
    // Four gems of one kind. The comparison turns into 1 for 501, which a pet wears, and 0 for the
    // rest. So three are free, which is just what the recipe takes, and 504 differs by its 900
    // exp.
    for (int id = 501; id < 505; ++id) gems.Set(Concat(id), Gem(id, 1111, id == 504 ? 900 : 7, id == 501));
    player.Set("myGems", gems);
  });
  SavePicture("gem_workshop");
  EXPECT_EQ(Reads("GemCompose"),
            "首饰殿 "
            "1级|力量宝石|魔力宝石|绝技宝石|生命宝石|坚甲宝石|护法宝石|力量宝石|需要建筑等级：1|普攻|+20|"
            "需要的宝石|力量碎石|3/3|去寻宝|合成");
  ASSERT_EQ(panel->curGemComposeFormula->GemId, 1112) << "the first of the list";
  EXPECT_EQ(panel->需求数量A->GetText(), "3/3") << "a pet wears the fourth";
  EXPECT_FALSE(panel->素材B->IsActiveSelf());
  ASSERT_TRUE(panel->Btn_合成->interactable);
  Tap("GemCompose/窗口/Btn_合成");
  Confirm();
  SavePicture("gem_workshop_made");
  // Four less the three used, plus the new one, makes two. The worn gem 501 must be the other that
  // is left.
  EXPECT_EQ(Me().MyGems_EX().Count(), 2);
  EXPECT_TRUE(Me().MyGems_EX().Has(501));
  // Found at position 0, that is, the message begins with this word.
  EXPECT_EQ(TextOf("InfoBox").find("获得"), 0u);
  EXPECT_FALSE(panel->Btn_合成->interactable);
  Reload();
  EXPECT_EQ(Me().MyGems_EX().Count(), 2) << "the server remembers";
  Wait(3);
  SavePicture("gem_workshop_missing");
  // One that the workshop cannot make yet.
  panel->Item_Clicked(panel->GetDataSource配方().Data().back());
  Frames(2);
  SavePicture("gem_workshop_level");
  EXPECT_FALSE(panel->Btn_合成->interactable);
  Tap("GemCompose/窗口/关");
  Wait(0.4f);
  EXPECT_EQ(reports, 1);
  kit::ExpectSameBooks(server);
}

// --- the smithy ---

TEST_F(WorkshopsTest, MissingMaterialsCostDiamondsAtTheSmithy) {
  auto* panel = OpenWorkshop<Forge>("Forge", [](BonDocument player) {
    player.Set("vipLevel", 8);
    player.Set("myGiftStuff", BonDocument{{"811", 1}, {"801", 5}, {"802", 2}});
  });
  SavePicture("smithy");
  EXPECT_EQ(Reads("Forge"),
            "铁匠铺 "
            "1级|炎龙剑|玄龟盾|凤羽冠|流云靴|星辰戒|海神樽|炎龙剑|需要建筑等级：1|金币：800|需要的材料|"
            "铜矿石|1 / 3|青苔草|2 / 2|立即锻造|锻造");
  EXPECT_EQ(panel->stuffInfoUIs[0]->名称->GetText(), MainData::GetIdentifyName(811));
  EXPECT_EQ(panel->textEx_材料数量[0]->GetText(), "<color=#ff1800>1 / 3</color>");
  // The player has five of 801, yet 2 is shown: the count stops at what is needed. Green text
  // means enough, red means too little.
  EXPECT_EQ(panel->textEx_材料数量[1]->GetText(), "<color=#245000>2 / 2</color>");
  // Three needed less one at hand.
  EXPECT_EQ(panel->resNumNeed, 2);
  // The plain button refuses while something is missing; the other one, tapped later, takes
  // diamonds for it.
  Tap("Forge/switcher/开始锻造2/开始锻造");
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), "材料不够");
  Wait(2);
  Tap("Forge/switcher/开始锻造2/button_立即锻造");
  Confirm();
  SavePicture("smithy_made");
  EXPECT_EQ(Me().MyArtifacts_EX().Count(), 1);
  // Diamonds pay for the two missing pieces alone. The gold is paid in full, 1000 - 800, and the
  // materials at hand are used up as well: 801 falls from 5 to 3, 811 from 1 to 0.
  EXPECT_EQ(Me().FBMoney, 100 - 2 * MainData::sd_allseeds()->Artifacts()->StuffFBPrice);
  EXPECT_EQ(Me().money, 200);
  EXPECT_EQ(Me().GetStuffCount(801), 3);
  EXPECT_EQ(panel->textEx_材料数量[0]->GetText(), "<color=#ff1800>0 / 3</color>");
  EXPECT_EQ(reports, 1);
  Wait(2);
  // With 200 gold left against 800, the client must refuse by itself and not ask the server.
  ExpectNotAsked([&] { Tap("Forge/switcher/开始锻造2/开始锻造"); });
  Wait(0.5f);
  EXPECT_TRUE(TryFind("MessageBox") || TryFind("InfoBox")) << "the gold is gone";
  EXPECT_TRUE(panel->textEx_消耗金币->GetText().view().starts_with("<color=#ff1800>"));
  // Lent to the client alone, as if the player came back from the shop: 1200 covers the 800.
  // Switching the panel off and on makes it write the price anew.
  Me().money += 1000;
  panel->Owner().SetActive(false);  // for the shop
  panel->Owner().SetActive(true);
  EXPECT_TRUE(panel->textEx_消耗金币->GetText().view().starts_with("<color=#245000>"));
  // Taken back before the books are compared, since the server knows nothing of this gold.
  Me().money -= 1000;
  EXPECT_EQ(Me().MyArtifacts_EX().Count(), 1);
  kit::ExpectSameBooks(server);
}

TEST_F(WorkshopsTest, WithAllMaterialsAnArtifactIsMade) {
  auto* panel = OpenWorkshop<Forge>(
      "Forge", [](BonDocument player) { player.Set("myGiftStuff", BonDocument{{"811", 3}, {"802", 2}}); });
  Tap(panel->trs_itemParent->Child(1));
  Frames(2);
  ASSERT_EQ(panel->curForgeSeed->id, 122);
  // The large picture must be the same as the one in the row that was tapped.
  EXPECT_EQ(panel->imageGroupUI->GetIdx(),
            panel->trs_itemParent->Child(1)->GetBelow<ImageGroupUI>()->GetIdx());
  // Nothing is missing, so there is nothing to buy with diamonds.
  EXPECT_FALSE(panel->button_立即锻造->interactable);
  Tap("Forge/switcher/开始锻造1");
  WaitForServer();
  ASSERT_EQ(Me().MyArtifacts_EX().Count(), 1);
  EXPECT_EQ(Me().FBMoney, 100);
  bool closed = false;
  // Shown by hand for the artifact just made. A tap on it must close it and call back.
  Forge_ArtifactAnim::Show(122, [&] { closed = true; });
  Wait(0.8f);
  SavePicture("smithy_artifact");
  Tap("Forge_ArtifactAnim");
  EXPECT_TRUE(closed);
  kit::ExpectSameBooks(server);
}

// --- the wheel ---

void FinishTheJewellery(BonDocument player) {
  BonDocument tasks = player["myMission"].AsBonDocument();
  // The finished missions are one text with commas between the ids, so the new id is added at its
  // end.
  tasks.Set("finished", Concat(tasks["finished"].AsString(), ",50014"));
}

TEST_F(WorkshopsTest, TheWheelStopsAtTheGemWon) {
  ChangePlayer(FinishTheJewellery);
  // Turned before the workshop is opened, and kept in a variable that lives until the end of the
  // test.
  server::TurnClock tomorrow(kDay);
  auto* panel = OpenWorkshop<GemMachine>("GemMachine", [](BonDocument) {});
  Wait(0.3f);
  SavePicture("gem_wheel");
  ASSERT_EQ(panel->gems.Count(), 8);
  EXPECT_TRUE(panel->首次购买提示->IsActiveSelf());
  int gems = Me().MyGems_EX().Count();
  Tap("GemMachine/窗口/右/始");
  WaitForServer();
  ASSERT_TRUE(panel->Mask->IsActiveSelf());
  ASSERT_TRUE(panel->lastGem);
  int won = panel->lastGem->GemId;
  EXPECT_EQ(Me().MyGems_EX().Count(), gems + 1);
  // One turn takes 50 of the 100 diamonds.
  EXPECT_EQ(Me().FBMoney, 50);
  SavePicture("gem_wheel_turning");
  // The mask lies over the panel as long as the wheel turns, so its going marks the end.
  WaitUntil([&] { return !panel->Mask->IsActiveSelf(); }, 8);
  Wait(0.4f);
  SavePicture("gem_wheel_won");
  EXPECT_EQ(TextOf("今日次数"), "今天还能转 9 次");
  EXPECT_FALSE(panel->首次购买提示->IsActiveSelf());
  // Finds the sector of the gem won among the eight, each 45 degrees wide.
  int place = 0;
  while (panel->gems[place]->GemId != won) ++place;
  // The remainder leaves the distance from the sector's middle, however many turns were made. For
  // place 2 the middle is 2 * 45 + 180 = 270; at -2245 the difference is -2515, which is 5 degrees
  // off seven full turns. Up to 14.4 degrees are allowed, well inside the half sector of 22.5.
  double off = std::remainder(panel->curAngle - (place * 45 + 180), 360);
  EXPECT_LE(std::abs(off), 0.321 * 45);
  EXPECT_LT(panel->curAngle, -1900) << "a good five turns backwards";
  Reload();
  EXPECT_EQ(Me().myGemMachine->GetRemainCount(), 9) << "counted once";
  Tap(panel->宝石列表->content->Child(0));
  Wait(0.3f);
  SavePicture("gem_wheel_gem");
  // Set on the client only, which must then refuse the turn with a message.
  Me().myGemMachine->drawTimes = 10;
  Tap("GemMachine/窗口/右/始");
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), "今天的次数用完了");
  kit::ExpectSameBooks(server);
}

}  // namespace
}  // namespace game
