// The sky: its gate, the trials, and the houses in which dragons are made and grow.
#include "battle/fight_ui.h"
#include "core/lng.h"
#include "core/root/static_root.h"
#include "data/player/dungeon.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "engine/tree/stage.h"
#include "guide/guide_mask.h"
#include "guide/steps.h"
#include "kit/calls.h"
#include "pets/screen/pet_screen.h"
#include "sky/clone/sky_clone.h"
#include "sky/evolution/evolution.h"
#include "sky/trials/door_world.h"
#include "sky/veins/dragon_vein.h"
#include "sky/world/sky_door.h"
#include "sky/world/sky_world.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using server::BonDocument;

// Ids of two kinds of stuff. Prepare gives 60 of the first and 30 of the second under the same
// numbers, and the tests count down from there.
constexpr int kPills = 999, kFire = 20211;

// Prepare writes a player who can afford what the sky houses ask for and loads him again; tests
// that need more change the player once more and call Reload themselves. The ids from 900 on keep
// these pets apart from those a newcomer has.
class SkyTest : public kit::IslandTest {
 protected:
  // A pet as the server stores it: id is the pet's own number, species its kind and form. It has
  // one star and no experience towards the next level.
  static BonDocument Pet(int id, int species, int level) {
    return {{"mypId", id},    {"pId", species}, {"pLevel", level}, {"pLevelExp", 0},
            {"starLevel", 1}, {"petNum", 0},    {"mybId", 0}};
  }
  // What every test here needs, and these pets besides those of a newcomer.
  void Prepare(std::initializer_list<BonDocument> pets) {
    ChangePlayer([&](BonDocument player) {
      player.Set("level", 40);
      player.Set("money", 900000);
      // Replaces the whole stock instead of adding to it, so that later counts are exact: 60 less
      // 5 for a clone is 55.
      player.Set("myGiftStuff", BonDocument{{"999", 60}, {"20211", 30}});
      for (const BonDocument& pet : pets) player["mypets"].AsBonDocument().Set(pet["mypId"].AsString(), pet);
    });
    // Me() holds the old player until the client has loaded him again.
    Reload();
  }
  // Opens the trials and waits until the building stands. Once all trials are won the building
  // stays hidden, so the last test of the trials calls ShowAsync itself.
  DoorWorld* OpenTrials() {
    DoorWorld::ShowAsync();
    auto* screen = AwaitPanel<DoorWorld>();
    WaitForAnswer([&] { return screen->obj_建筑->IsActive(); });
    return screen;
  }
};

// --- the gate ---

TEST_F(SkyTest, TheGateShowsAtHomeOnceItIsOpen) {
  Prepare({});
  EnterIsland();
  // The search includes hidden nodes, since the gate may be switched off when it is looked for.
  auto* door = View().Owner().GetBelow<SkyDoor>(Node::Which::All);
  ASSERT_TRUE(door);
  Me().Enable()->天界试炼()->SetEnabled(false);
  // The gate looks at the feature by itself, so it gets two frames to notice the change.
  Frames(2);
  EXPECT_FALSE(door->trsContent->IsActiveSelf());
  // Even when called directly, a closed gate leads nowhere.
  door->Btn_Door();
  EXPECT_FALSE(TryFind("DoorWorld"));
  Me().Enable()->天界试炼()->SetEnabled(true);
  Frames(2);
  EXPECT_TRUE(door->trsContent->IsActiveSelf());
  View().SetZoom(0.5f, {});
  Frames(2);
  SavePicture("sky_gate_far");
  GuideTaskAction_SkyDoor()->Run({});
  Wait(0.8f);
  SavePicture("sky_gate");
  Tap("天门教学点击");
  WaitForServer();
  Wait(3);
  auto* screen = AwaitPanel<DoorWorld>();
  ASSERT_TRUE(screen);
  SavePicture("sky_trials");
  // The guide goes on inside the panel: its mask leaves a hole over the first trial.
  EXPECT_EQ(AwaitPanel<GuideMask>()->hole.Get(), &screen->items[0]->Owner());
}

// --- the trials ---

TEST_F(SkyTest, OneTrialAfterTheOther) {
  Prepare({Pet(900, 10213, 60), Pet(901, 10313, 60), Pet(902, 10713, 60)});
  ChangePlayer([](BonDocument player) {
    // The trials run from 49001 to 49009, so 49003 is items[2]: the two before it are won, and
    // only this one can be entered.
    player.Set("myGate", BonDocument{{"uId", player["uId"]}, {"DunId", 49003}, {"times", 5}});
    player.EnsureBonDocument("mysave").Set("4", "1");
    // The formation: nine places between commas, each with the mypId of a pet or empty. The three
    // strong pets stand in front, and the other six places are free.
    player.EnsureBonDocument("mysave").Set("1", "900,901,902,,,,,,");
  });
  Reload();
  DoorWorld* screen = OpenTrials();
  Tap(&screen->items[7]->Owner());
  // Taps during the entrance are ignored; the wait that follows lets it end, after which the third
  // trial can be chosen.
  EXPECT_FALSE(screen->items[7]->_obj_选中->IsActiveSelf()) << "it is still popping up";
  Wait(3);
  for (int i = 0; i < 9; ++i) {
    EXPECT_EQ(screen->items[i]->imageGroup_图腾->Owner().IsActiveSelf(), i >= 2) << i;
    EXPECT_EQ(screen->items[i]->btn_进入->Owner().IsActiveSelf(), i == 2) << i;
  }
  EXPECT_EQ(screen->text_闯关剩余次数->GetText(), "今天还能挑战 5 次");
  Tap(&screen->items[2]->Owner());
  Wait(0.5f);
  EXPECT_FALSE(screen->effect_Clound->Owner().IsActiveSelf()) << "the clouds make room";
  SavePicture("sky_trial_chosen");
  Tap(&screen->items[2]->btn_进入->Owner());
  WatchFight();
  SavePicture("sky_trial_won");
  EXPECT_FALSE(TextOf("drops2").empty()) << "what it brought";
  // A won fight costs one of the five attempts, moves the gate on to the next trial and adds pills
  // to the first 60.
  EXPECT_EQ(Me().myGate->times, 4);
  EXPECT_EQ(Me().myGate->DunId, 49004) << "the server knows who has won";
  EXPECT_GT(Me().GetStuffCount(kPills), 60);
  LeaveFight();
  Wait(2);
  EXPECT_TRUE(screen->effect_Clound->Owner().IsActiveSelf());
  EXPECT_TRUE(screen->items[3]->btn_进入->Owner().IsActiveSelf());
  // Only the client's count is cleared, which is enough for it to turn the player away.
  Me().myGate->times = 0;
  screen->OnClicked(49004);
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), "今天的次数已经用完了");
  kit::ExpectSameBooks(server);
}

TEST_F(SkyTest, ALostTrialCanBeSeenAgain) {
  Prepare({});
  ChangePlayer([](BonDocument player) {
    player.Set("myGate", BonDocument{{"uId", player["uId"]}, {"DunId", 49005}, {"times", 5}});
    player.EnsureBonDocument("mysave").Set("4", "1");
    // A single pet of a newcomer stands against the fifth trial, which makes sure that the fight
    // is lost.
    player.EnsureBonDocument("mysave").Set("1", "1,,,,,,,,");
  });
  Reload();
  DoorWorld* screen = OpenTrials();
  Wait(3);
  screen->OnClicked(49005);
  FightUI& battle = WatchFight();
  SavePicture("sky_trial_lost");
  // A defeat costs an attempt as a victory does, but the gate stays at the same trial.
  EXPECT_EQ(Me().myGate->DunId, 49005);
  EXPECT_EQ(Me().myGate->times, 4);
  Tap("lose/重播");
  // The replay must have begun before it is skipped. Its end is seen when the fight comes back to
  // its reward state.
  WaitUntil([&] { return battle.sm.curState == FightUI::State::战斗; });
  battle.OnSkipFightClick();
  WaitUntil([&] { return battle.sm.curState == FightUI::State::奖励; }, 300);
  Wait(0.6f);
  LeaveFight();
  EXPECT_EQ(Me().myGate->times, 4) << "a replay is no fight";
  Frames(2);
  EXPECT_EQ(TextOf("text_闯关剩余次数"), "今天还能挑战 4 次");
  Me().myGate->times = 0;
  // With no attempt left the client refuses by itself, without a request, and the trials stay
  // open.
  ExpectNotAsked([&] { screen->OnClicked(49005); });
  EXPECT_EQ(TextOf("InfoBox"), "今天的次数已经用完了");
  EXPECT_TRUE(TryFind("DoorWorld"));
}

TEST_F(SkyTest, TheLastTrialOpensTheSkyWorld) {
  Prepare({Pet(900, 10213, 99), Pet(901, 10313, 99), Pet(902, 10713, 99), Pet(903, 10212, 99)});
  ChangePlayer([](BonDocument player) {
    player.Set("myGate", BonDocument{{"uId", player["uId"]}, {"DunId", 49009}, {"times", 5}});
    player.EnsureBonDocument("mysave").Set("4", "1");
    player.EnsureBonDocument("mysave").Set("1", "900,901,902,903,,,,,");
  });
  Reload();
  DoorWorld* screen = OpenTrials();
  Wait(3);
  screen->OnClicked(49009);
  WatchFight();
  EXPECT_TRUE(Me().Is天界试炼Clean());
  LeaveFight();
  AwaitPanel<DoorWorldGoodbyeForm>();
  SavePicture("sky_farewell");
  Tap("DoorWorldGoodbyeForm/窗口/确");
  Wait(2);
  EXPECT_FALSE(TryFind("DoorWorld"));
  DoorWorld::ShowAsync();
  AwaitPanel<DoorWorldGoodbyeForm>();
  EXPECT_FALSE(AwaitPanel<DoorWorld>()->obj_建筑->IsActiveSelf()) << "nothing is left to fight";
  kit::ExpectSameBooks(server);
  // Counts the rewards in the server's own record whose text begins with "orange:", since each
  // true adds one.
  auto thanks = [&] {  // in the mailbox
    int count = 0;
    ChangePlayer([&](BonDocument player) {
      for (const server::BonValue& reward : player["myReward"].AsBonArray())
        count += reward["reward"].AsString().str().starts_with("orange:");
    });
    return count;
  };
  EXPECT_EQ(thanks(), 1) << "the sky shop takes nothing else";
  server::TurnClock nextWeek(server::kWeek);
  // The first load after a week brings the second letter, and loading again in the same week must
  // not bring a third.
  Reload();
  Reload();
  EXPECT_EQ(thanks(), 2);
}

// --- the sky world ---

TEST_F(SkyTest, DragonsClearTheFog) {
  Prepare({Pet(900, 10202, 30), Pet(901, 10203, 30)});
  SkyWorld::ShowAsync();
  auto* screen = AwaitPanel<SkyWorld>();
  Wait(4);
  SavePicture("sky_world_fog");
  // The second child of a building's switcher is its fog.
  auto isInFog = [&](int building) {
    return screen->items[building]->switcher_迷雾->Owner().Child(1)->IsActiveSelf();
  };
  EXPECT_TRUE(isInFog(2) && isInFog(4) && !isInFog(1));
  Tap(&screen->items[0]->Owner());
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), Lng::GetText("Sky.1暂未开放").str());
  Tap(&screen->items[3]->Owner());
  auto* clone = AwaitPanel<SkyClone>();
  ASSERT_TRUE(clone);
  SavePicture("sky_clone");
  // Taps the tick inside the second row and not the row itself, then goes back to the first row,
  // whose dragon the rest of the test makes.
  Tap(clone->listView->GetItem(1)->Owner().FindDeep("select"));
  EXPECT_NE(clone->data->pId, 10211) << "a row answers on its tick, too";
  Tap(&clone->listView->GetItem(0)->Owner());
  EXPECT_EQ(clone->data->pId, 10211) << "what can be made comes first";
  int64_t gold = Me().money;
  Tap("SkyClone/窗口/button克隆");
  WaitForServer();
  Wait(1);
  SavePicture("sky_cloned");
  EXPECT_TRUE(Me().我有龙());
  // The price shows in three places: 30000 gold, 5 of the 60 pills, and the panel's own count,
  // which has to follow without being opened again.
  EXPECT_EQ(gold - Me().money, 30000);
  EXPECT_EQ(Me().GetStuffCount(kPills), 55);
  EXPECT_EQ(clone->text材料数量A->GetText(), "5/55");
  Tap("关闭按钮");
  Wait(1);
  Tap("SkyClone/窗口/关");
  Wait(0.5f);
  // Owning a first dragon is what lifts the fog, and the sky world behind the panel shows it at
  // once.
  EXPECT_FALSE(isInFog(2) || isInFog(4));
  SavePicture("sky_world");
  kit::ExpectSameBooks(server);
}

TEST_F(SkyTest, ACloneMayFail) {
  Prepare({Pet(900, 10202, 30), Pet(901, 10203, 30)});
  SkyClone::Show({});
  auto* panel = AwaitPanel<SkyClone>();
  Wait(0.5f);
  EXPECT_EQ(Reads("SkyClone"),
            "克隆所|赤鳞幼龙|碧波幼龙|霜翼幼龙|赤鳞幼龙|生命|1485|武力|255|绝技|340|法术|290|绝招|龙吟|"
            "烈焰小龙|赤焰虎|龙血丹|5/60|赤鳞血脉|3/30|30000/90万|克隆");
  // The server answers without content. The client has to say that cloning failed and keep the
  // panel with its chosen recipe.
  server.Misbehave("villagecp/dragon/clone", server::LocalServer::Fault::Empty);
  Tap("SkyClone/窗口/button克隆");
  WaitForAnswer([&] { return TryFind("InfoBox") != nullptr; });
  EXPECT_EQ(TextOf("InfoBox"), Lng::GetText("Dragon.克隆失败").str());
  EXPECT_TRUE(panel->data);
}

TEST_F(SkyTest, ThreeCloudsDriftForEver) {
  Prepare({});
  auto* clouds = Open<Effect_Clound>("UI/Sky/Clouds.prefab");
  clouds->Init();
  // Twenty rounds of four seconds, long enough for clouds to leave and be replaced. Hidden
  // children don't count, so three visible ones must remain after each round.
  for (int i = 0; i < 20; ++i) {
    Wait(4);
    int count = 0;
    for (Node* cloud : clouds->Owner().Children()) count += cloud->IsActiveSelf();
    EXPECT_EQ(count, 3);
  }
  Node* entering = clouds->CreatSprite(false);
  // A cloud that enters starts beyond the right edge, with one unit left for rounding.
  EXPECT_GE(entering->WorldRect().x, clouds->Owner().WorldRect().Right() - 1);
}

TEST_F(SkyTest, NoCloudFollowsOnceTheSkyIsLeft) {
  Prepare({});
  auto* clouds = Open<Effect_Clound>("UI/Sky/Clouds.prefab");
  clouds->远处云速度 = clouds->近处云速度 = 1e6f;  // each is over within a frame
  clouds->Init();
  // The clouds are destroyed while their drift is about to end. There is nothing to compare: the
  // test passes if the frames after it run without touching what is gone.
  clouds->Owner().Destroy();
  Frames(2);
}

// --- the clone house ---

TEST_F(SkyTest, ARecipeShowsTheFormThatThePlayerHas) {
  Prepare({Pet(900, 10212, 30), Pet(901, 10213, 30)});
  // The player has both later forms of the first dragon, and the recipe shows the lower one,
  // 10212. Of the second he has none, so its own form 10311 is shown.
  EXPECT_EQ(SkyClone::GetShowPet(10211)->pId, 10212);
  EXPECT_EQ(SkyClone::GetShowPet(10311)->pId, 10311);
  SkyClone::Show({});
  auto* panel = AwaitPanel<SkyClone>();
  EXPECT_FALSE(panel->button克隆->interactable) << "there are no parents";
  EXPECT_FALSE(panel->selectable_配方怪兽A->interactable);
  Tap(&panel->listView->GetItem(2)->Owner());
  EXPECT_EQ(panel->data->pId, 10711);
  SavePicture("sky_clone_missing");
}

// --- the tower ---

TEST_F(SkyTest, ADragonGrowsUntilItsLastForm) {
  Prepare({Pet(900, 10211, 20), Pet(901, 10212, 50), Pet(902, 10311, 30)});
  Evolution::Show();
  auto* panel = AwaitPanel<Evolution>();
  ASSERT_TRUE(panel);
  // Pet 902 has the level, 30 of 25, but lacks the stuff, and 900 has only level 20, so both wait,
  // sorted by level. Pet 901 lacks nothing and comes last.
  EXPECT_EQ(panel->petInfo()->mypId, 902) << "those that are not ready come first, the strongest before";
  SavePicture("sky_evolution");
  EXPECT_EQ(panel->GetText等级需求(), "30/25");
  Tap("Evolution/窗口/内容/进");
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), "碧波血脉不足");
  Tap(&panel->curListItems[1]->Owner());
  EXPECT_EQ(panel->petInfo()->mypId, 900);
  // With true the text gives the pet's own level, in red since 20 is below 25; with false it gives
  // the level that is needed.
  EXPECT_EQ(panel->GetText等级需求(true), "<color=#ff0000>20级</color>");
  EXPECT_EQ(panel->GetText等级需求(false), "25级");
  Tap(&panel->curListItems[2]->Owner());
  EXPECT_EQ(panel->petInfo()->mypId, 901);
  Tap("Evolution/窗口/内容/进");
  WaitForServer();
  EXPECT_EQ(Me().mypets.Get(901)->pId, 10213);
  EXPECT_EQ(panel->curListItems.size(), 2u) << "it has reached its last form";
  // This step takes 20 of the 30. The dragon is then in form 10213, can't grow further and leaves
  // the list of three.
  EXPECT_EQ(Me().GetStuffCount(kFire), 10);
  EXPECT_TRUE(Me().IsOwned(10213));
  Reload();
  EXPECT_EQ(Me().mypets.Get(901)->pId, 10213);
  kit::ExpectSameBooks(server);
}

TEST_F(SkyTest, ACardShowsAPetOrAQuestionMark) {
  Prepare({Pet(900, 10211, 20)});
  // The card is built from text, one node to a line, with the names of its fields. Only these
  // nodes exist, so Texts gives its labels in just this order.
  OpenText(R"(
卡: EvolutionPetInfoView
  imageGroupUI_背光: Image ImageGroupUI images=UI/Common/row_white.png|UI/Common/row_green.png|UI/Common/row_blue.png|UI/Common/row_purple.png|UI/Common/row_orange.png
  imageGroupUI_种族: Image ImageGroupUI images=UI/PetFamily/101.png|UI/PetFamily/102.png
  imageGroupUI_职业: Image ImageGroupUI images=UI/ZhiYe/1.png|UI/ZhiYe/2.png|UI/ZhiYe/3.png|UI/ZhiYe/4.png|UI/ZhiYe/5.png|UI/ZhiYe/6.png
  petShower: PetShower
  text_名称: Text
  obj_详情:
    text_生命值: Text
    text_出战声望: Text
    text_小时产量: Text
    text_武力: Text
    text_绝技: Text
    text_法术: Text
)");
  auto* card = Get<EvolutionPetInfoView>("卡");
  card->Construct(Me().mypets.Get(900));
  EXPECT_EQ(Texts("卡"),
            (std::vector<std::string>{"赤鳞幼龙 20级", "1485", "290", "130", "255", "340", "290"}));
  // Both indices count from 0: 1 is the second picture, 102, and 5 is the sixth.
  EXPECT_EQ(card->imageGroupUI_种族->GetIdx(), 1);
  EXPECT_EQ(card->imageGroupUI_职业->GetIdx(), 5);
  // Without a pet the name turns into question marks and the details disappear with their labels,
  // so one text remains.
  card->Construct(nullptr);
  EXPECT_EQ(Texts("卡"), (std::vector<std::string>{"????"}));
  EXPECT_FALSE(card->petShower->Owner().IsActiveSelf());
}

// --- the veins ---

TEST_F(SkyTest, NodesAreUnlockedOneByOne) {
  Prepare({Pet(900, 10211, 50), Pet(901, 10311, 20)});
  DragonVein::Show(Me().mypets.Get(901));
  auto* panel = AwaitPanel<DragonVein>();
  ASSERT_TRUE(panel);
  EXPECT_EQ(panel->petInfo()->mypId, 901);
  // The panel opened with the pet it was given, though another stands first in the list; a tap on
  // the first one changes to it.
  Tap(panel->trs_listViewParent->Child(0));
  EXPECT_EQ(panel->petInfo()->mypId, 900);
  DragonVeinLineFrame& frame = *panel->dragonVeinLineFrame;
  EXPECT_FALSE(frame.text_级别->Owner().IsActiveSelf());
  Wait(0.5f);
  SavePicture("sky_vein");
  // Nodes are counted from 1 as in the game, the list from 0.
  auto node = [&](int number) {
    return static_cast<DragonVeinBallListItem*>(frame.dragonVeinMap->listView->GetItem(number - 1));
  };
  Tap(node(3)->obj_龙珠.Get());
  Wait(0.3f);
  EXPECT_FALSE(frame.lastTool->button->interactable) << "it is not its turn";
  Tap(node(1)->obj_龙珠.Get());
  Wait(0.3f);
  SavePicture("sky_vein_node");
  // Taken before the node is unlocked, so that the gain of 40 is measured on the pet itself and
  // not read from a label.
  int life = Me().mypets.Get(900)->生命();
  Tap("DragonVeinTooltip/bubble/激活");
  WaitForServer();
  EXPECT_EQ(Me().mypets.Get(900)->生命() - life, 40);
  EXPECT_EQ(frame.text_级别->GetText(), "天罡龙脉 1阶 1级");
  EXPECT_EQ(Me().GetStuffCount(kPills), 58);
  Tap(node(1)->obj_龙珠.Get());
  Wait(0.3f);
  EXPECT_EQ(TextOf("DragonVeinTooltip/bubble/tip"), "生命+40");
  Reload();
  // The vein's vId stands at 2 after one node, also when it is loaded from the server.
  EXPECT_EQ(Me().Get我的龙脉(900)->vId, 2);
  kit::ExpectSameBooks(server);
}

TEST_F(SkyTest, ADragonsScreenShowsWhatItsVeinBrought) {
  Prepare({Pet(900, 10211, 50)});
  PetInfo::ShowAsync(Me().mypets.Get(900), nullptr, PetInfo::PageType::信息);
  auto* screen = AwaitPanel<PetInfo>();
  Tap(screen->Button_龙脉.Get());
  auto* panel = AwaitPanel<DragonVein>();
  Tap(static_cast<DragonVeinBallListItem*>(panel->dragonVeinLineFrame->dragonVeinMap->listView->GetItem(0))
          ->obj_龙珠.Get());
  Wait(0.3f);
  Tap("DragonVeinTooltip/bubble/激活");
  WaitForServer();
  // The pet's screen was open underneath the whole time, so it must refresh its numbers when the
  // player comes back.
  Press("DragonVein", "回");
  Wait(0.5f);
  SavePicture("sky_vein_back");
  std::string life = Concat(Me().mypets.Get(900)->生命());
  // Only the beginning is compared, as more text may follow the number.
  EXPECT_EQ(screen->Owner().GetBelow<PetFightInfoUI>()->生命->GetText().view().substr(0, life.size()), life);
}

TEST_F(SkyTest, AVeinAddsUpAndEnds) {
  Prepare({Pet(900, 10211, 50)});
  ChangePlayer([](BonDocument player) {
    // A vein that has run its full course, written directly: with vId 31 the first line reads as
    // finished, while the second still stands in the middle.
    BonDocument vein{{"mypId", 900}, {"vId", 31}, {"vBeiDongId", 1012}, {"BeiDong1", 3}, {"BeiDong2", 3}};
    for (const char* gain : {"HP", "WuLi", "JueJi", "FaShu", "PG", "JG", "FG", "PF", "JF", "FF", "GeDang"})
      vein.Set(gain, 100);
    player.Set("myVenation", BonDocument{{"900", vein}});
  });
  Reload();
  // No pet is given, so the panel has to choose the dragon by itself.
  DragonVein::Show(nullptr);
  auto* panel = AwaitPanel<DragonVein>();
  Wait(0.5f);
  EXPECT_EQ(panel->dragonVeinLineFrame->text_级别->GetText(), "天罡龙脉 已全部打通");
  SavePicture("sky_vein_done");
  Tap("btn_展开");
  Wait(0.4f);
  EXPECT_EQ(panel->dragonVeinLineFrame->dragonVeinAddForm->rect().Size(), (Vec2{536, 254}));
  SavePicture("sky_vein_sum");
  Tap("地煞");
  Wait(0.5f);
  EXPECT_EQ(panel->dragonVeinLineFrame->text_级别->GetText(), "地煞龙脉 2阶 1级");
  EXPECT_EQ(panel->dragonVeinLineFrame->rect->ChildCount(), 2);
  SavePicture("sky_vein_passive");
}

TEST_F(SkyTest, TheHallTellsHowToGetTheFirstDragon) {
  Prepare({});
  DragonVein::Show(nullptr);
  auto* panel = AwaitPanel<DragonVein>();
  Wait(0.5f);
  SavePicture("sky_vein_none");
  // Without a dragon the hint takes the place of the vein, whose picture must stay hidden.
  EXPECT_TRUE(panel->没有龙->IsActive());
  EXPECT_FALSE(panel->dragonVeinLineFrame->image_血脉->Owner().IsActive());
}

}  // namespace
}  // namespace game
