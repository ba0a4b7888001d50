// Raising pets, as a player does it: the pet screen and its pages, stars, new forms.
#include "data/seeds/pets.h"
#include "core/main_data.h"
#include "data/player/daily_target.h"
#include "data/player/enable.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "engine/draw/text.h"
#include "engine/draw/window.h"
#include "engine/tree/stage.h"
#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"
#include "kit/calls.h"
#include "kit/fits.h"
#include "net/ask.h"
#include "net/http_client.h"
#include "net/requests/village_a_to_f.h"
#include "pets/growth/evolution.h"
#include "pets/growth/exp_effect.h"
#include "pets/growth/feeding.h"
#include "pets/growth/star_screen.h"
#include "pets/growth/star_up.h"
#include "pets/screen/contract_page.h"
#include "pets/screen/detail_page.h"
#include "pets/screen/pet_box.h"
#include "pets/talents/evolution_box.h"
#include "pets/talents/talent_page.h"
#include "pets/training/auto_train.h"
#include "pets/training/train_page.h"
#include "server/test_disk.h"
#include "ui/boxes/message_box.h"
#include "ui/pets/open_pet_info.h"
#include "ui/root/goodbye.h"

namespace game {
namespace {

using server::BonDocument;

// Each test prepares the stored player, opens the pet screen through OpenPet and plays on one of
// its pages. Meals and talent levels take effect in the client at once and are reported to the
// server later, in one go, so many tests compare the two before and after a pause, a change of
// pet, a refusal or a new login. Stars, new forms, contracts and training are asked for directly.
// Changes made with ChangePlayer or ChangePet reach the client only with the next load, and some
// tests use that gap to make the two disagree.
class PetsTest : public kit::IslandTest {
 protected:
  static constexpr int kSheep = 4;  // of a new player; free

  // Signed in, with every feature open, on the pet screen.
  PetInfo* OpenPet(int mypId, PetInfo::PageType page = PetInfo::PageType::信息) {
    Enter();
    OpenPetInfo(Pet(mypId), nullptr, int(page));
    return AwaitPanel<PetInfo>();
  }
  // Loads the player, signing in if nobody is yet. The features are switched on in the client's
  // role, so this has to be done again after each load.
  void Enter() {
    MainData::role ? Reload() : SignIn();
    for (auto [id, feature] : Me().Enable()->enableInfos) feature->SetEnabled(true);
  }
  // Looks the pet up by id in the current role each time, so the result belongs to the role that
  // is loaded now.
  Ref<TD_Pet> Pet(int mypId) { return Me().mypets.Get(mypId); }
  // Sets only the named fields of the stored pet and leaves the others as they are. The pet must
  // exist already. Call it before OpenPet, which loads the result.
  void ChangePet(int mypId, std::initializer_list<std::pair<const char*, int>> values) {
    ChangePlayer([&](BonDocument player) {
      BonDocument pet = player["mypets"][Concat(mypId)].AsBonDocument();
      for (auto [field, value] : values) pet.Set(field, value);
    });
  }
};

// --- the screen ---

TEST_F(PetsTest, CardsFitAWindowThatIsResized) {
  PetInfo* screen = OpenPet(kSheep, PetInfo::PageType::培养);
  PetInfoPage& page = *screen->pages[3];
  // One size is narrower than the others and one is wider. In each of them the two cards must stay
  // on the screen and must not overlap. World positions count from the middle, so the edges lie at
  // half the width on either side.
  for (Vec2 size : {Vec2{960, 720}, {1600, 720}, {1280, 720}}) {
    Window::Open({"tests", size, false, false});
    Wait(0.4f);
    SavePicture(Concat("pets_resized_", int(size.x)));
    Rect left = page.leftPad->WorldRect(), right = page.rightPad->WorldRect();
    EXPECT_GE(left.x, -Stage::ScreenSize().x / 2);
    EXPECT_LE(left.Right(), right.x);
    EXPECT_LE(right.Right(), Stage::ScreenSize().x / 2);
  }
}

TEST_F(PetsTest, PagesThroughPets) {
  PetInfo* screen = OpenPet(kSheep, PetInfo::PageType::天赋);
  SavePicture("pets_talents");
  EXPECT_TRUE(screen->pages[2]->Owner().IsActive()) << "the page that was asked for";
  ASSERT_EQ(screen->pets.Count(), 4);
  // From the first pet one step back leads to the last, 4/4, and one step on leads round to 1/4
  // again.
  screen->petIndex = 0;
  Tap("上一只");
  EXPECT_EQ(TextOf("序号"), "4/4");
  Tap("下一只");
  EXPECT_EQ(TextOf("序号"), "1/4");
  EXPECT_FALSE(Sees("小助手/龙脉")) << "no dragon";
  Ref<TD_Pet> first = screen->pets[0], second = screen->pets[1];
  screen->Remove(first);
  EXPECT_EQ(screen->pets[screen->petIndex], second) << "the next one takes its place";
  // Three pets are left, so index 2 is the last one. Nothing follows it, and the index has to step
  // back to 1.
  screen->petIndex = 2;
  screen->Remove(screen->pets[2]);
  EXPECT_EQ(screen->petIndex, 1);
  // Takes the whole list away at once, which closes the screen.
  screen->Remove(screen->pets);
  Wait(1);
  EXPECT_FALSE(TryFind("PetInfo")) << "nobody is left";
}

TEST_F(PetsTest, ATemporaryPetHasAPageOfItsOwn) {
  Enter();
  Pet(kSheep)->pStatusTemp = 1;
  PetInfo* screen = OpenPet(kSheep);
  SavePicture("pets_temporary");
  EXPECT_EQ(screen->pageIndex, 0);
  EXPECT_FALSE(Sees("小助手/信息"));
}

TEST_F(PetsTest, ABoxOffersAPet) {
  Enter();
  Ref<TD_Pet> chosen;
  bool isClosed = false;
  // The box has one callback for the choice and one for its closing. A tap on the button must lead
  // to both.
  PetInfoBox::Show(Pet(kSheep), [&](const Ref<TD_Pet>& pet) { chosen = pet; }, [&] { isClosed = true; });
  Wait(0.5f);
  SavePicture("pets_box");
  Tap(In("PetInfoBox", "选"));
  EXPECT_EQ(chosen, Pet(kSheep));
  EXPECT_TRUE(isClosed);
}

// --- meals ---

TEST_F(PetsTest, FeedingStopsAtItsLimits) {
  Enter();
  // This pet belongs to nobody, so the steps can be worked out for any level without touching the
  // player.
  auto pet = New<TD_Pet>();
  pet->pId = 10101;
  // A step is a whole level or nothing. From 0 of 46 points it takes four meals, 4 * 14 = 56, and
  // 32 food, so 31 food gives no meal at all. With 33 points one meal is enough: 33 + 14 = 47. A
  // pet that is already above its player is refused for its level even when there is no food.
  struct {
    int level, experience, playerLevel, food, meals;
    const char* refusal;
  } const cases[] = {
      {1, 0, 9, 500, 4, nullptr},  // 46 points, 14 a meal, 8 food each
      {1, 33, 9, 8, 1, nullptr},
      {1, 0, 9, 31, 0, "Pet.食物不足"},
      {1, 0, 1, 500, 0, "Pet.怪兽等级不能大于主角等级"},
      {1, 0, 1, 20, 0, "Pet.食物不足"},  // the food runs out first
      {9, 0, 5, 0, 0, "Pet.怪兽等级不能大于主角等级"},
      {100, 0, 100, 9999, 0, "Contract.已经达到满级"},
  };
  for (auto& each : cases) {
    pet->pLevel = each.level;
    pet->pLevelExp = each.experience;
    FeedingStep step = NextFeedingStep(*pet, each.playerLevel, each.food);
    EXPECT_EQ(step.meals, each.meals) << "level " << each.level << ", food " << each.food;
    EXPECT_STREQ(step.refusal, each.refusal);
  }
  kit::ExpectSameBooks(server);
}

TEST_F(PetsTest, MealsAreReportedWhenThePlayerTurnsAway) {
  // Level 3 is the limit for the pet as well, so holding the button has to stop there.
  ChangePlayer([](BonDocument player) { player.Set("level", 3); });
  OpenPet(kSheep);
  EXPECT_EQ(Reads("page前/信息"),
            "0/1|1|0/46|喂食|32|升星|基本信息|详细信息|被动技能|生命|519 +100|武力|115 +20|绝技|80 "
            "+20|法术|60 +20|金币产量|57/小时 +4|后代|有|重拳 把全身的力气都放在这一拳上。");
  Tap("喂食");
  EXPECT_EQ(Pet(kSheep)->pLevel, 2);
  // One tap feeds a whole level: four meals of 8 food.
  EXPECT_EQ(Me().goodsNum, 500 - 4 * 8);
  Wait(0.2f);
  SavePicture("pets_feeding");
  Hold("喂食", 1);
  EXPECT_EQ(Pet(kSheep)->pLevel, 3) << "not above the player's";
  EXPECT_TRUE(TryFind("InfoBox"));
  // Two levels have been eaten and the server has heard of neither. Turning to the next pet sends
  // them in a single report.
  EXPECT_EQ(Asked("gs manorcp/pet2/feed"), 0);
  // Food and experience are noted before the report, so that the values after the reload can be
  // held against the client's own count.
  int food = Me().goodsNum, experience = Pet(kSheep)->pLevelExp;
  Tap("下一只");
  WaitForServer();
  EXPECT_EQ(Asked("gs manorcp/pet2/feed"), 1);
  Reload();
  EXPECT_EQ(Pet(kSheep)->pLevel, 3) << "the server counts the same";
  EXPECT_EQ(Pet(kSheep)->pLevelExp, experience);
  EXPECT_EQ(Me().goodsNum, food);
  kit::ExpectSameBooks(server);
}

// Whatever ends the game: all is reported once the player pauses, or else at the end.
TEST_F(PetsTest, WhatWasDoneLastIsThereAtTheNextStart) {
  ChangePlayer([](BonDocument player) { player.Set("level", 9), player.Set("money", 100000); });
  OpenPet(kSheep);
  // Reads the pet's level and its life talent from the stored player. The client may be ahead of
  // both.
  auto levels = [&] {
    std::pair<int, int> kept;
    ChangePlayer([&](BonDocument player) {
      BonDocument pet = player["mypets"][Concat(kSheep)].AsBonDocument();
      kept = {pet.GetInt("pLevel"), pet["petGift"]["HP"]["Level"].AsInt()};
    });
    return kept;
  };
  for (int level : {2, 3}) {
    Tap("喂食");
    Wait(1);
    // One second after the meal the stored level is still the old one. After 2.5 seconds in all
    // the report has gone out.
    EXPECT_EQ(levels().first, level - 1) << "he may go on";
    Wait(1.5f);
    WaitForServer();
    EXPECT_EQ(levels().first, level);
    EXPECT_EQ(Pet(kSheep)->pLevel, level);
    kit::ExpectSameBooks(server);
  }
  Tap("喂食");
  Tap("小助手/天赋");
  Wait(1);
  // The talent is read after the pause, and the tap that follows must leave it alone for now.
  int talent = levels().second;
  Tap("升级");
  EXPECT_EQ(levels().second, talent);
  // Leaving sends what is still waiting, so the last talent level is stored without the usual
  // pause.
  SayGoodbye();
  EXPECT_EQ(levels(), std::pair(4, talent + 1));
  kit::ExpectSameBooks(server);
}

// What a player does while a report is on its way stays, and so does what he did before an older answer came.
TEST_F(PetsTest, MealsAndTalentsOnASlowLine) {
  for (auto [page, button] :
       {std::pair(PetInfo::PageType::信息, "喂食"), {PetInfo::PageType::天赋, "升级"}}) {
    SCOPED_TRACE(button);
    ChangePlayer([](BonDocument player) {
      player.Set("level", 9);
      // The field gives the test something to ask about that has nothing to do with pets or
      // talents.
      BonDocument field = Building(900, 4001, "2,2");
      field.Set("inputcId", 8001);
      player["mybuildings"].AsBonDocument().Set("900", field);
    });
    ChangePet(kSheep, {{"pLevel", 5}});
    PetInfo* screen = OpenPet(kSheep, page);
    // Adds the pet's level and its life talent, so one number serves both rounds: each tap raises
    // one of the two by 1.
    auto raised = [&] { return Pet(kSheep)->pLevel + Pet(kSheep)->GetGift(TD_Pet::GiftType::生命)->Level; };
    int before = raised();
    WhileSilent([&] {
      // This request leaves before the first tap. Its answer is older than what the player does
      // next and must not set it back.
      Ask(New<UL_villagecp_building_maturing>(MainData::ServerTimeInt(), "900", 0), [] {}, {.modal = false});
      Tap(button);
      Wait(3);  // it is reported
      EXPECT_FALSE(TryFind("WaittingUI"));
      // The second tap comes while the first report is still unanswered, so it belongs to the next
      // report.
      Tap(button);
    });
    WaitForAnswer([] { return !HttpClient::IsAnythingAsked(); });
    // Both taps still count after the answers are in, although neither answer could know of the
    // second one.
    EXPECT_EQ(raised(), before + 2);
    int food = Me().goodsNum;
    int64_t gold = Me().money;
    // Long enough for the second report. If it repeated the first tap, the levels, the food or the
    // gold would change here.
    Wait(3);
    WaitForServer();
    EXPECT_EQ(raised(), before + 2);
    EXPECT_EQ(Me().goodsNum, food);
    EXPECT_EQ(Me().money, gold);
    kit::ExpectSameBooks(server);
    screen->Btn_关闭();
    Wait(1);
  }
}

TEST_F(PetsTest, WhoseMealsOrTalentsAreRefusedSeesWhatHeHas) {
  for (auto [page, button, purse] : {std::tuple(PetInfo::PageType::信息, "喂食", "goodsNum"),
                                     {PetInfo::PageType::天赋, "升级", "money"}}) {
    SCOPED_TRACE(button);
    ChangePlayer([](BonDocument player) { player.Set("level", 9), player.Set("goodsNum", 500); });
    ChangePet(kSheep, {{"pLevel", 5}});
    PetInfo* screen = OpenPet(kSheep, page);
    auto* talents = As<PetInfoPage_Tianfu>(screen->pages[2].Get());
    // Joins the pet's level on the screen with the level of the talent shown, so that one
    // comparison covers both rounds.
    auto levels = [&] { return Concat(screen->petInfoUI->lv->text, " ", talents->当前天赋->等级->text); };
    std::string before = levels();
    // Only the stored purse is emptied. The client still thinks that it can pay, raises the level
    // at once and learns of the refusal from the report.
    ChangePlayer([&](BonDocument player) { player.Set(purse, 3); });
    ExpectError("不足");
    Tap(button);
    EXPECT_NE(levels(), before);
    Wait(3);
    Confirm("b_ok");
    EXPECT_EQ(levels(), before);
    kit::ExpectSameBooks(server);
    screen->Btn_关闭();
    Wait(1);
  }
  PetInfo* screen = OpenPet(kSheep);
  ChangePlayer([](BonDocument player) { player.Set("goodsNum", 500); });
  Reload();
  // The stored pet is full while the client still shows a lower level, so the client feeds it and
  // the server refuses.
  ChangePet(kSheep, {{"pLevel", 100}});  // it eats no more
  ExpectError("已经达到最高等级");
  WhileSilent([&] {
    Tap("喂食");
    Wait(3);
    Tap("下一只");
    Tap("喂食");
  });
  // The second meal went to this pet while the report for the sheep was under way. The refusal may
  // take back only the sheep's meal.
  Ref<TD_Pet> next = screen->pets[screen->petIndex];
  int level = next->pLevel;
  Confirm("b_ok");
  EXPECT_EQ(next->pLevel, level);
  Wait(3);
  WaitForServer();
  EXPECT_EQ(next->pLevel, level) << "another one's meals count";
  kit::ExpectSameBooks(server);
}

// --- stars ---

TEST_F(PetsTest, AStarTakesCopiesAndCrystals) {
  // One copy is what the first star takes. The 100 crystals that it takes as well are the ones a
  // new player has.
  ChangePet(kSheep, {{"petNum", 1}});
  OpenPet(kSheep);
  int life = Pet(kSheep)->生命();
  Tap("融合");
  Wait(0.5f);
  SavePicture("pets_star_box");
  EXPECT_EQ(Reads("PetInfoUpStar"),
            "升星|绵绵羊|1级|职业|武圣|草原|生命|519|武力|115|绝技|80|法术|60|绝招|重拳|金币|57/"
            "小时|每来一只同样的（进化前也算），进度加 1|1/1|1|拥有|100|升星|100");
  // Only the client's count is lowered, so the refusal comes from the client's own check.
  Me().YueLi = 99;
  AskForStar(Pet(kSheep), [] {});
  EXPECT_TRUE(TryFind("InfoBox")) << "one crystal is missing";
  Me().YueLi = 100;
  Wait(2);
  // The first answer comes back empty. The star must still be given, and paid for, just once.
  server.Misbehave("manorcp/pet2/upstar", server::LocalServer::Fault::Empty);  // it is asked again
  ExpectError("下行数据解析错误");
  Tap(In("PetInfoUpStar", "升星"));
  WaitForServer();
  Wait(0.3f);
  EXPECT_FALSE(TryFind("PetInfoUpStar"));
  EXPECT_EQ(Pet(kSheep)->starLevel, 2);
  EXPECT_EQ(Pet(kSheep)->petNum, 0);
  EXPECT_EQ(Me().YueLi, 0);
  EXPECT_EQ(Pet(kSheep)->生命(), life + 100);
  kit::ExpectSameBooks(server);
}

TEST_F(PetsTest, AStarKeepsTheLevelsOfTheMealsBefore) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 3);
    player.Set("YueLi", 100);
  });
  ChangePet(kSheep, {{"petNum", 1}});
  OpenPet(kSheep);
  // Holding raises the pet to level 3, the player's own, and the pause after it lets the meals be
  // reported before the star is asked for.
  Hold("喂食", 1);
  Wait(2);
  int level = Pet(kSheep)->pLevel, food = Me().goodsNum;
  EXPECT_EQ(level, 3);
  Tap("融合");
  Wait(0.5f);
  Tap(In("PetInfoUpStar", "升星"));
  WaitForServer();
  EXPECT_EQ(Pet(kSheep)->starLevel, 2);
  // The first round checks the client as the star's answer left it, the second one what a new
  // login brings.
  for (int login : {1, 2}) {
    EXPECT_EQ(Pet(kSheep)->pLevel, level) << login;
    EXPECT_EQ(Me().goodsNum, food) << login;
    Reload();
  }
  kit::ExpectSameBooks(server);
}

TEST_F(PetsTest, WhoIsReadyForAStarComesFirst) {
  ChangePlayer([](BonDocument player) { player.Set("YueLi", 1000); });
  // Pet 1 has all its stars. Pet 2 has a copy but not enough for its next star. Pet 3 is ready,
  // and is taken out of its building so that it counts among the idle ones.
  ChangePet(1, {{"starLevel", 9}});
  ChangePet(2, {{"starLevel", 2}, {"petNum", 1}});
  ChangePet(3, {{"petNum", 2}, {"pStatusHabitat", 0}, {"mybId", 0}});
  EnterWith({Building(1, 3002, "18,18")});
  TapBuilding(3002);
  TapMenu("hczx合成中心");
  auto* screen = AwaitPanel<PetUpStarUI>();
  std::vector<int> order;
  for (const Ref<TD_Pet>& pet : screen->idleMonsters) order.push_back(pet->mypId);
  // Pet 3 leads with a single star because it is ready. The others follow with 9, 2 and 1 stars.
  EXPECT_EQ(order, (std::vector<int>{3, 1, 2, kSheep})) << "then by stars, then by copies";
  Tap(In("PetUpStarUI", "升星"));
  WaitForAnswer([&] { return screen->curPet->starLevel == 2; });
  Wait(0.2f);
  SavePicture("pets_star_screen");
  EXPECT_EQ(screen->curPet->mypId, 3);
  EXPECT_TRUE(screen->effect->Owner().IsActive()) << "values count up";
  // The button was in use for pet 3 a moment ago and has to disappear for a pet with nine stars.
  screen->RefreshCurPet(Pet(1));
  Wait(1);
  EXPECT_FALSE(Sees("升星")) << "it has them all";
}

// --- new forms ---

TEST_F(PetsTest, AnOrangePetTakesItsNextForm) {
  ChangePlayer([](BonDocument player) { player.Set("YueLi", 3000), player.Set("money", 50000); });
  // Pet 1 has the higher level but only four of the five stars, so it must come second although it
  // was there first.
  ChangePet(1, {{"pId", 10210}, {"starLevel", 4}, {"pLevel", 9}});
  ChangePet(kSheep, {{"pId", 10210}, {"starLevel", 5}});
  OpenPet(kSheep);
  std::string name = TextOf("mName");
  Tap("obj_橙怪进化");
  auto* screen = AwaitPanel<PetEvolutionUI>();
  SavePicture("pets_evolution");
  EXPECT_EQ(screen->dataSource[0]->mypId, kSheep) << "who is ready comes first";
  EXPECT_EQ(Reads("PetEvolutionUI"),
            "谁能进化|0/5|5|0/4|4|1/"
            "1|远古炎龙|烈焰龙息|炎龙王|灭世龙息|+385|+60|+90|+70|+40|生命|1835|法攻|40|武力|355|绝攻|44|"
            "绝技|395|法术|395|需要 5 星、50000 金币、3000 魔晶|进化|怪兽进化|3000|50000");
  Tap(In("PetEvolutionUI", "btn_进化"));
  WaitForServer();
  Wait(0.5f);
  EXPECT_EQ(Pet(kSheep)->pId, 10215) << "as the merged record says";
  EXPECT_EQ(Me().money, 0);
  EXPECT_EQ(Me().YueLi, 0);
  // The sheep stays in the list in its new form, next to pet 1. The button is off because gold and
  // crystals are both used up.
  EXPECT_EQ(screen->dataSource.Count(), 2) << "there is one more form";
  EXPECT_FALSE(screen->btn_进化->interactable);
  Tap(In("PetEvolutionUI", "回"));
  Wait(1);
  EXPECT_NE(TextOf("mName"), name) << "the pet screen shows it";
  kit::ExpectSameBooks(server);
}

TEST_F(PetsTest, NobodyMayBeAbleToEvolve) {
  Enter();
  PetEvolutionUI::ShowAsync(Pet(kSheep), {});
  AwaitPanel<PetEvolutionUI>();
  EXPECT_TRUE(Sees("obj_无怪兽提示"));
  EXPECT_FALSE(Sees("obj_信息面板"));
}

// --- contracts ---

TEST_F(PetsTest, ContractsTakeSoulAndGiveLife) {
  // 80 soul pays for exactly two levels. The third would take 120 and a pet of level 15.
  ChangePlayer([](BonDocument player) { player.Set("soul", 80); });
  ChangePet(kSheep, {{"pLevel", 12}, {"Inherit", 1}, {"Succession", 10101}});
  OpenPet(kSheep, PetInfo::PageType::契约);
  SavePicture("pets_contract");
  EXPECT_EQ(TextOf("传承情况"), "已继承\n传承至团团兔");
  int life = Pet(kSheep)->生命();
  // The second level adds 75 to the 45 of the first. Life goes from 805 to 850 and then to 925, as
  // the text below shows.
  for (int raised : {45, 45 + 75}) {
    Tap("升级按钮");
    WaitForServer();
    Wait(0.3f);
    EXPECT_EQ(Pet(kSheep)->生命(), life + raised);
  }
  SavePicture("pets_contract_2");
  EXPECT_EQ(Me().soul, 0);
  EXPECT_EQ(Reads("PetInfo"),
            "绵绵羊|武圣|草原|12级|2/4|生命|925|普攻|164|武力|115|绝攻|101|绝技|80|法术|60|相伴之约|已继承 "
            "传承至团团兔|冥想|相伴之约|925|信任之约|1045|+|120|怪兽达到 15级 消耗灵识 120（现有 "
            "0）|升级契约|怪兽|500|5000|200|信息|天赋|培养|契约|宝石|神器");
  // Without the client's own contracts the level can come back only from the server.
  Me().myContract = nullptr;
  Reload();
  EXPECT_EQ(Pet(kSheep)->ContractLevel(), 2) << "the server knows it";
  ExpectNotAsked([&] { Tap("升级按钮"); });  // the pet is too young
  kit::ExpectSameBooks(server);
}

TEST_F(PetsTest, ARefusedContractCostsNoSoul) {
  ChangePlayer([](BonDocument player) { player.Set("soul", 80); });
  ChangePet(kSheep, {{"pLevel", 12}});
  OpenPet(kSheep, PetInfo::PageType::契约);
  std::string before = Reads("PetInfo");
  // While the disk is full the server can't store the contract and refuses it. The soul that the
  // client counts must be 80 again.
  server::FillDisk(true);
  Tap("升级按钮");
  Confirm("b_ok");
  server::FillDisk(false);
  EXPECT_EQ(Reads("PetInfo"), before);
  EXPECT_EQ(Me().soul, 80);
  kit::ExpectSameBooks(server);
  // The same button works once there is room, so the refusal has left nothing locked.
  Tap("升级按钮");
  WaitForServer();
  EXPECT_EQ(Pet(kSheep)->ContractLevel(), 1);
}

// --- talents ---

TEST_F(PetsTest, TalentLevelsAreReportedTogether) {
  ChangePet(kSheep, {{"pLevel", 4}});
  PetInfo* screen = OpenPet(kSheep, PetInfo::PageType::天赋);
  auto* page = As<PetInfoPage_Tianfu>(screen->pages[2].Get());
  // From level 1 three taps lead to 4, the pet's own level, and there the button goes off.
  for (int i = 0; i < 3; ++i) Tap("升级");
  EXPECT_FALSE(page->升级->interactable) << "no talent is above its pet";
  EXPECT_EQ(Reads("PetInfo"),
            "绵绵羊|武圣|草原|4级|2/"
            "4|生命|603|普攻|55|武力|115|绝攻|37|绝技|80|法术|60|生命|白色4级|普通攻击|白色1级|普通防御|"
            "白色1级|绝技攻击|白色1级|绝技防御|白色1级|法术防御|白色1级|生命|白色4级|4级|5|38|44|104|升级|"
            "白色|绿色|效果|67|怪兽要先达到5级|强化|怪兽|500|4824|200|信息|天赋|培养|契约|宝石|神器");
  Tap(In("PetInfo", "六/绝攻"));
  Tap("升级");
  // The first three sums are the life talent, which leaves the 4824 in the text above. The 100 is
  // the first level of the other talent.
  EXPECT_EQ(Me().money, 5000 - 40 - 56 - 80 - 100);
  EXPECT_EQ(Asked("gs villagecp/petgift/uppetgift"), 0);
  Tap("下一只");
  WaitForServer();
  // Levels of two different talents travel in one report.
  EXPECT_EQ(Asked("gs villagecp/petgift/uppetgift"), 1);
  Reload();
  EXPECT_EQ(Pet(kSheep)->GetGift(TD_Pet::GiftType::生命)->Level, 4);
  EXPECT_EQ(Pet(kSheep)->GetGift(TD_Pet::GiftType::绝攻)->Level, 2);
  EXPECT_EQ(Me().money, 5000 - 40 - 56 - 80 - 100);
  kit::ExpectSameBooks(server);
}

TEST_F(PetsTest, ARefusedTalentLevelDoesNotCountAsATargetOfTheDay) {
  ChangePet(kSheep, {{"pLevel", 9}});
  PetInfo* screen = OpenPet(kSheep, PetInfo::PageType::天赋);
  auto* page = As<PetInfoPage_Tianfu>(screen->pages[2].Get());
  Me().myDailyTarget = New<TD_DailyTarget>();
  MainData::sd_allseeds()->DailyTarget()->showTime = 1;
  server.Misbehave("villagecp/petgift/uppetgift", server::LocalServer::Fault::Denied);
  // The first report carries three levels and is refused, the second carries one and is accepted.
  // Only the second may count.
  for (int levels : {3, 1}) {
    for (int i = 0; i < levels; ++i) page->Button_升级_Clicked();
    page->Try上传升级信息();
    WaitForServer();
  }
  // Starts at -1, so a list without this target fails the check as well and isn't taken for a
  // count of 0.
  int counted = -1;
  for (const Ref<SD_DailyTargetItem>& target : Me().myDailyTarget->myDailyTarget()) {
    if (target->op() == "upPetGift") counted = target->CurTimes();
  }
  EXPECT_EQ(counted, 1);
  kit::ExpectSameBooks(server);
}

TEST_F(PetsTest, ABetterTalentTakesMaterials) {
  ChangePlayer([](BonDocument player) {
    player.Set("YueLi", 200), player.Set("vipLevel", 8), player.Set("FBMoney", 600);
    player.Set("myGiftStuff", BonDocument{{"801", 5}});
  });
  ChangePet(kSheep, {{"pLevel", 12}});
  OpenPet(kSheep, PetInfo::PageType::天赋);
  auto life = [&] { return Pet(kSheep)->GetGift(TD_Pet::GiftType::生命)->Color; };
  Tap("强化");
  Wait(0.5f);
  SavePicture("pets_talent_box");
  EXPECT_EQ(Reads("PetGiftEvolutionBox"), "天赋强化|生命|白色|绿色|20|43|150/200|青苔草|5/3|立即强化|强化");
  // The first attempt fails on the full disk. Colour and materials must be as before, or the
  // second attempt would not end with the sums below.
  server::FillDisk(true);
  Tap(In("PetGiftEvolutionBox", "强化"));
  Confirm("b_ok");
  server::FillDisk(false);
  EXPECT_EQ(life(), 1);
  kit::ExpectSameBooks(server);
  Tap(In("PetGiftEvolutionBox", "强化"));
  WaitForServer();
  Wait(0.5f);
  EXPECT_EQ(life(), 2);
  // The first step takes 150 crystals and three plants: 200 - 150 = 50 and 5 - 3 = 2.
  EXPECT_EQ(Me().YueLi, 50);
  EXPECT_EQ(Me().GetStuffCount(801), 2);
  // 350 crystals and 2 plants are missing now.
  Tap(In("PetInfo", "强化"));
  Wait(0.5f);
  auto* box = TryFind("PetGiftEvolutionBox")->Get<PetGiftEvolutionBox>();
  // The next step needs 400 crystals and four plants. A missing crystal costs one diamond and a
  // missing plant five, so the price is 350 + 10 = 360.
  EXPECT_EQ(box->Get立即强化花费(), 350 + 2 * 5);
  // Being shown again is what makes the box read the crystals anew. The last value is 50, which is
  // also what the server has.
  for (int crystals : {90, 50}) {  // bought in the shop, which covers the box meanwhile
    box->Owner().SetActive(false);
    Me().YueLi = crystals;
    box->Owner().SetActive(true);
    EXPECT_EQ(box->魔晶->GetText(), Concat("400/", crystals).c_str());
  }
  // The ordinary button doesn't fill the gap with diamonds, so the colour stays.
  Tap(In("PetGiftEvolutionBox", "强化"));
  EXPECT_EQ(life(), 2);
  // The client and the stored player get the same 360 diamonds, because nothing is reloaded here.
  // It is the exact price and leaves 0.
  Me().FBMoney = 360;
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 360); });
  Wait(2);
  Tap("立即强化");
  Confirm();
  Wait(0.5f);
  EXPECT_EQ(life(), 3);
  EXPECT_EQ(Me().FBMoney, 0);
  EXPECT_EQ(Me().GetStuffCount(801), 0);
  kit::ExpectSameBooks(server);
}

// --- training ---

TEST_F(PetsTest, AThumbThatRestsOnAButtonMeansWhatItSaw) {
  OpenPet(kSheep, PetInfo::PageType::培养);
  Vec2 button = In("PetInfo", "pet_Page_Train_主板/培养")->WorldRect().Centre();
  auto trained = [this] { return Asked("gs villagecp/pettrain2/train"); };
  for (const char* meanwhile : {"下一只", "加强培养"}) {
    // The first finger goes down while one pet and one kind of training are shown, and another
    // finger changes one of them before it lifts. The release must not train what was never seen.
    Down(button, 1);
    Tap(In("PetInfo", meanwhile));
    Up(button, 1);
    WaitForServer();
    EXPECT_EQ(trained(), 0) << meanwhile;
  }
  Wait(0.5f);
  // A plain tap afterwards must still work, so the button isn't left dead.
  TapAt(button);
  WaitForServer();
  EXPECT_EQ(trained(), 1);
}

TEST_F(PetsTest, TrainingIsSavedOrAbandoned) {
  PetInfo* screen = OpenPet(kSheep, PetInfo::PageType::培养);
  auto* page = As<PetInfoPage_Train>(screen->pages[3].Get());
  WaitForServer();
  // The page asks once, when it opens, whether an offer is waiting.
  EXPECT_EQ(Asked("gs villagecp/pettrain2/getInfo"), 1);
  Tap(In("PetInfo", "白金培养"));
  EXPECT_EQ(page->培养类型, 1) << "for VIPs only";
  EXPECT_TRUE(page->toggles_培养类型[0]->IsOn());
  Tap(In("PetInfo", "pet_Page_Train_主板/培养"));
  WaitForServer();
  EXPECT_EQ(Me().money, 5000) << "paid when the offer is taken";
  kit::ExpectSameBooks(server);
  ASSERT_TRUE(page->HasTrainInfo());
  // A copy, because the page drops its offer when it is saved and the values are needed after
  // that.
  TD_TrainInfo offer = *page->TrainInfo();
  SavePicture("pets_training");
  EXPECT_EQ(page->法术增加->text.str(), (offer.新法术 > 0 ? "+" : "") + std::to_string(offer.新法术));
  std::string said = Reads("PetInfo");
  EXPECT_NE(said.find("普通培养|200|加强培养|2|白金培养|10|钻石培养|20|至尊培养|100"), said.npos) << said;
  // The client forgets its offers and the page is set to the same pet again, so it has to ask the
  // server.
  screen->trainInfos.reset();
  page->SetPet(Pet(kSheep));
  WaitForServer();
  EXPECT_TRUE(page->HasTrainInfo()) << "the server remembers what waits";
  // The offer's might is the new value itself and not an addition, so starting from 0 the pet must
  // end at exactly that number.
  Pet(kSheep)->WuLi = 0;
  Tap("保存");
  WaitForServer();
  Wait(0.3f);
  if (TryFind("MessageBox")) Confirm();  // something would be lost
  WaitForServer();
  EXPECT_EQ(Pet(kSheep)->WuLi, offer.新武力);
  EXPECT_FALSE(page->HasTrainInfo());
  EXPECT_EQ(Me().money, 5000 - 200);
  Reload();
  EXPECT_EQ(Pet(kSheep)->FaShu, offer.新法术);
  int paid = 0;
  // Each roll costs two diamonds. The first round gives the offer up and keeps the old might, so
  // paid is 2 there. The second saves it, and paid is 4.
  for (const char* button : {"放弃", "保存"}) {  // either way the roll is paid
    Tap(In("PetInfo", "加强培养"));
    Tap(In("PetInfo", "pet_Page_Train_主板/培养"));
    WaitForServer();
    int might = Pet(kSheep)->WuLi, offered = page->TrainInfo()->新武力;
    Tap(button);
    Wait(0.3f);
    if (TryFind("MessageBox")) Press("MessageBox", "b_y");
    WaitForServer();
    EXPECT_EQ(Me().FBMoney, 200 - (paid += 2));
    EXPECT_EQ(Pet(kSheep)->WuLi, paid == 2 ? might : offered);
    EXPECT_FALSE(page->HasTrainInfo());
    Wait(2);
  }
  EXPECT_EQ(Me().money, 5000 - 200);
  kit::ExpectSameBooks(server);
  kit::Fits().Look(*Panels());  // bars that are partly full
}

// The buttons for training and for saving take turns at one place, and either way a training has its price.
TEST_F(PetsTest, WhoTapsTwiceNeitherSavesUnseenNorTrainsAgain) {
  PetInfo* screen = OpenPet(kSheep, PetInfo::PageType::培养);
  auto* page = As<PetInfoPage_Train>(screen->pages[3].Get());
  WaitForServer();
  Vec2 centre = OnScreen(In("PetInfo", "pet_Page_Train_主板/培养")).Centre();
  // Each first tap is meant: train, save, train, save. The second tap of each round hits the
  // button that has just appeared at the same place and must do nothing.
  for (bool hasOffer : {true, false, true, false}) {
    // With all values at 0 an offer can't lower anything, so saving goes ahead without a question
    // that would catch the next tap.
    Pet(kSheep)->WuLi = Pet(kSheep)->JueJi = Pet(kSheep)->FaShu = 0;  // nothing to ask about
    TapAt(centre);                                                    // 0.4 s after the one before, and meant
    WaitForAnswer([&] { return page->HasTrainInfo() == hasOffer; });
    Wait(0.2f);
    TapAt(centre);
    Wait(0.1f);
    EXPECT_EQ(page->HasTrainInfo(), hasOffer);
  }
  // Two trainings were saved, and none of the second taps added a third.
  EXPECT_EQ(Me().money, 5000 - 2 * 200);
}

TEST_F(PetsTest, WhoSpentTheGoldMeanwhileCanOnlyLeaveTheTraining) {
  PetInfo* screen = OpenPet(kSheep, PetInfo::PageType::培养);
  auto* page = As<PetInfoPage_Train>(screen->pages[3].Get());
  WaitForServer();
  Tap(In("PetInfo", "pet_Page_Train_主板/培养"));
  WaitForServer();
  // The client still counts 5000 and offers to save. The server has only 150 of the 200 and
  // refuses.
  ChangePlayer([](BonDocument player) { player.Set("money", 150); });
  ExpectError("金币不足");
  Tap("保存");
  WaitForServer();
  Press("MessageBox", "b_ok");
  // This is the server's sum, with nothing taken off. The offer stays, so the player can still
  // give it up for free.
  EXPECT_EQ(Me().money, 150) << "the price has come back";
  EXPECT_TRUE(page->HasTrainInfo());
  Tap("放弃");
  WaitForServer();
  EXPECT_FALSE(page->HasTrainInfo());
  kit::ExpectSameBooks(server);
}

TEST_F(PetsTest, WhatAutomaticTrainingKeeps) {
  PetInfo* screen = OpenPet(kSheep, PetInfo::PageType::培养);
  auto* page = As<PetInfoPage_Train>(screen->pages[3].Get());
  WaitForServer();
  AutoTrain* loop = AutoTrain::Show(page);
  // Keeps the loop from acting by itself, so that only its decision is tested.
  loop->state = AutoTrain::State::None;
  // A copy carries the test's values, so the player's own pet is left alone.
  auto pet = New<TD_Pet>(*Pet(kSheep));
  pet->WuLi = pet->JueJi = pet->FaShu = 10;  // of 24
  page->pet = pet;
  // Only ticked values are judged, and the others may drop to 0. One ticked value has to rise: 10
  // to 10 is not enough, 10 to 11 is. With might and ultimate ticked, 10 and 11 is kept, while 11
  // and 10 or 9 and 11 is not.
  struct {
    bool might, ultimate, magic;
    TD_TrainInfo offer;
    bool isKept;
  } const cases[] = {
      {true, false, false, {10, 0, 0}, false}, {true, false, false, {11, 0, 0}, true},
      {true, true, false, {10, 11, 0}, true},  {true, true, false, {11, 10, 0}, false},
      {true, true, false, {9, 11, 0}, false},  {false, true, false, {0, 24, 0}, true},
      {false, true, true, {0, 11, 9}, false},
  };
  for (auto& each : cases) {
    page->自动培养_武力->SetOn(each.might);
    page->自动培养_绝技->SetOn(each.ultimate);
    page->自动培养_法术->SetOn(each.magic);
    (*screen->trainInfos)[pet->mypId] = each.offer;
    EXPECT_EQ(loop->目标达成(), each.isKept) << each.offer.新武力 << " " << each.offer.新绝技;
  }
}

TEST_F(PetsTest, AutomaticTrainingEndsByItself) {
  ChangePlayer([](BonDocument player) { player.Set("vipLevel", 8), player.Set("money", 100000); });
  OpenPet(kSheep, PetInfo::PageType::培养);
  WaitForServer();
  Tap("自动培养");
  Wait(0.5f);
  SavePicture("pets_auto_training_box");
  Tap(In("AutoTrainSettingBox", "勾选_武力"));
  Tap(In("AutoTrainSettingBox", "勾选_自动保存"));
  Tap(In("AutoTrainSettingBox", "确定"));
  Wait(0.3f);
  // Three requests show that the loop goes on by itself after the first answer.
  WaitForAnswer([&] { return Asked("gs villagecp/pettrain2/train") >= 3; }, 9);
  SavePicture("pets_auto_training");
  MessageBox::Show("退出游戏", "?", {});  // over its stop button
  Wait(0.5f);
  // An open question holds the loop back. In three seconds no request may leave, and it has to go
  // on after the answer.
  int asked = Asked("gs villagecp/pettrain2/train");
  Wait(3);
  EXPECT_EQ(Asked("gs villagecp/pettrain2/train"), asked);
  Press("MessageBox", "b_ok");
  WaitForAnswer([&] { return Asked("gs villagecp/pettrain2/train") > asked; }, 9);
  // Whatever is refused, the loop must not wait for ever.
  server.Misbehave("villagecp/pettrain2/train", server::LocalServer::Fault::Denied);
  WaitForAnswer([&] { return !TryFind("AutoTrain"); }, 9);
  EXPECT_FALSE(Sees("page自动培养"));
}

TEST_F(PetsTest, AutomaticTrainingWithDiamondsSaysWhenGoldEndsIt) {
  ChangePlayer([](BonDocument player) { player.Set("vipLevel", 8), player.Set("money", 0); });
  OpenPet(kSheep, PetInfo::PageType::培养);
  WaitForServer();
  auto* page = Get<PetInfoPage_Train>("PetInfo");
  // This kind of training is paid with diamonds, so the first roll succeeds even with no gold.
  page->Set培养类型(2);
  page->自动培养_武力->SetOn(true);
  page->自动培养_自动保存 = true;
  AutoTrain::Show(page);
  WaitForAnswer([&] { return !TryFind("AutoTrain"); }, 9);
  // The offer that gold was missing for is still there when the loop ends, so the player doesn't
  // lose the roll.
  EXPECT_TRUE(page->HasTrainInfo());
  EXPECT_EQ(Get<MessageBox>("MessageBox")->title->GetText(), Lng::GetText("UI.金币不足"));
}

// --- experience ---

TEST_F(PetsTest, TheBarFillsLevelByLevel) {
  Enter();
  // A small tree with just the parts that the effect uses, so the bar is tested without the pet
  // screen.
  OpenText(R"(
e: PetExpEffect 等级前缀=Lv
  经验值: Text size=200,30
  经验条: Image size=200,30
  等级: Text at=0,50 size=200,30
  挡板: active=off
)");
  auto* effect = Get<PetExpEffect>("e");
  // Half a level is left on the first bar and half is to be filled on the second, one bar in three
  // seconds. After one second the first is not yet full, and after two the second has begun.
  effect->SetData({1, 23}, {2, 42}, 3);  // half of 46, to half of 84
  Wait(1);
  EXPECT_EQ(TextOf("等级"), "Lv1");
  // The blocker is up while the bar moves.
  EXPECT_TRUE(effect->挡板->IsActive());
  Wait(1);
  EXPECT_EQ(TextOf("等级"), "Lv2");
  Wait(1.2f);
  EXPECT_FALSE(effect->IsRunning());
  EXPECT_EQ(TextOf("经验值"), "42/84");
  EXPECT_FLOAT_EQ(effect->经验条->fillAmount, 0.5f);
  // Level 100 has no next level to measure against, so the effect has to end at once instead of
  // looking one up.
  effect->SetData({100, 0}, {100, 0}, 3);  // the tables end there
  Frames(2);
  EXPECT_FALSE(effect->IsRunning());
  effect->SetData({1, 0}, {5, 7}, 0);
  // Ending early jumps to the last state, level 5, without passing through the levels between.
  effect->Btn_快速结束();
  EXPECT_EQ(TextOf("等级"), "Lv5");
}

}  // namespace
}  // namespace game
