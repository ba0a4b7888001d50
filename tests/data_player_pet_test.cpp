/*
 * Checks how a pet's attributes, costs, level-ups, skills, gem slots and list order follow from
 * the design tables and the player's other records. The fixture fills one small set of tables for
 * the whole suite, and Pet() stores a pet under id 57, so that gems, contracts and other records
 * naming 57 belong to it. The pet looks these up when asked: records merged after it was made
 * still count.
 */
#include "data/player/artifact.h"
#include "data/player/gem.h"
#include "data/player/growth.h"
#include "data/player/pet.h"
#include "data/player/pet_order.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"
#include "tests/data_player_kit.h"

namespace game {
namespace {

using GiftType = TD_PetGift::GiftType;

struct Pets : PlayerWorld {
  Pets() {
    Tables(R"({
      "pet": [{"pId": 1, "ZhiYeId": 1, "HP": 500, "rare": 2, "BeiDong": "3001, 3002,,9999", "JueZhaoId": 4001, "outputMoneyH": 120},
              {"pId": 2, "ZhiYeId": 2, "WuLi": 100},
              {"pId": 3, "ZhiYeId": 3}, {"pId": 4, "ZhiYeId": 4},
              {"pId": 5, "ZhiYeId": 5, "WuLi": 120, "FaShu": 95},
              {"pId": 6, "ZhiYeId": 6}, {"pId": 7, "ZhiYeId": 9}],
      "petUpStarAdd": {"1": {"HP": 30, "money": 30}, "2": {"HP": 70}},
      "petUpStar": [{"rare": 2, "star1": 3, "YueLi1": 500, "star8": 9, "YueLi8": 900}],
      "petLevel": [{"pLevel": 5, "upLevelExp": 50, "feedExp": 30}, {"pLevel": 6, "upLevelExp": 80},
                   {"pLevel": 7, "upLevelExp": 100}],
      "PetMoney": {"X": 5},
      "bdskill": [{"bdsId": 3001}, {"bdsId": 3002}], "Skill": [{"skillId": 4001}, {"skillId": 4105}],
      "Contract": [{"contractId": 1, "HP": 100}, {"contractId": 2, "HP": 150}, {"contractId": 3, "HP": 200}],
      "GiftColor": [{"Color": 1, "PG": 30, "PGAdd": 5, "PF": 7}, {"Color": 2, "PG": 40, "PGAdd": 6, "pLevel": 20}],
      "GiftLevel": [{"gLevel": 3, "price": 999}, {"gLevel": 4, "price": 1000}],
      "Gem": {"Item": [{"GemId": 101, "PG": 20, "PGAdd": 4}]},
      "Artifacts": {"Level": [{"aLevel": 12, "PG": 40, "HP": 300}]},
      "Tech": [{"techId": 1, "effect": "pg:10"}, {"techId": 2, "effect": "HP:25"}]})");
    Config(R"({"petLevelMax": 100})");
  }
  // Id 57 is reused, so a second call replaces the pet in the map, while an earlier Ref still
  // holds the old object.
  static Ref<TD_Pet> Pet(int pId, int level) {
    Ref<TD_Pet> pet = New<TD_Pet>();
    pet->mypId = 57, pet->pId = pId, pet->pLevel = level, pet->starLevel = 1;
    MainData::role->mypets.Ensure().Set(57, pet);
    return pet;
  }
};

// From level 10 on, the HP bonus of pet 1 is 16 times a sum in which a level k adds k / 10 + 1,
// rounded down: level 20 has 9 * 1 + 10 * 2 + 3 = 32, so 512. Below level 10 there is one extra
// 16: level 9 gives 10 * 16 = 160.
TEST_F(Pets, ClassBonusesGrowWithTensOfLevels) {
  struct {
    int pId, level, hp, magic;
  } cases[] = {{1, 1, 32, 1},      {1, 9, 160, 9},       {1, 10, 176, 15},  {1, 11, 208, 21},
               {1, 19, 464, 69},   {1, 20, 512, 75},     {1, 21, 560, 86},  {1, 30, 1008, 185},
               {1, 50, 2480, 555}, {1, 100, 8960, 2355}, {5, 25, 470, 109}, {7, 25, 0, 25}};
  for (auto c : cases) {
    SCOPED_TRACE(c.level);
    EXPECT_EQ(Pet(c.pId, c.level)->职业等级加成_生命(), c.hp);
    EXPECT_EQ(Pet(c.pId, c.level)->职业等级加成_攻击(false), c.magic);
  }
  EXPECT_EQ(Pet(5, 25)->职业等级加成_攻击(true), 0);
  EXPECT_EQ(Pet(2, 15)->职业等级加成_攻击(true), 57);
}

TEST_F(Pets, AttributesAddUpFromEverySource) {
  EXPECT_EQ(Pet(1, 20)->生命(), 500 + 30 + 512);
  // Attack grows by a tenth of the row's value a level: 120 * 25 / 10 = 300. FaShu 95 gives 237.5,
  // cut to 237, and the class bonus adds 109.
  EXPECT_EQ(Pet(5, 25)->普通攻击(), 300);
  EXPECT_EQ(Pet(5, 25)->法术攻击(), 237 + 109);
  EXPECT_EQ(Pet(5, 25)->普通防御(), 210);

  Player(R"({"myGems": {"9": {"mypId": 57, "GemId": 101, "gLevel": 2}, "8": {"mypId": 1, "GemId": 101}},
             "myVenation": {"57": {"mypId": 57, "PG": 12}},
             "myArtifacts": {"1": {"mypId": 57, "artifactsLevel": 12, "AId": 50051, "CId": 50051}},
             "myTech": {"1": {"techId": 1, "techLevel": 2}, "2": {"techId": 2, "techLevel": 3}},
             "myContract": {"57": {"mypId": 57, "contractId": 2}}})");
  Ref<TD_Pet> pet = Pet(2, 15);
  pet->petGift = {{"PG", Make<TD_PetGift>(R"({"Color": 1, "Level": 3})")}};
  // The terms are talent 30 + 2 * 5, gem 20 + 4, venation 12, artifact 40, tech 2 * 10, class
  // bonus 57 and WuLi 100 * 15 / 10. Gem 8 is on pet 1 and stays out.
  EXPECT_EQ(pet->普通攻击(), 40 + 24 + 12 + 40 + 20 + 57 + 150);
  EXPECT_EQ(pet->普通防御(), 100 * 15 * 7 / 100) << "the talent under PG raises no other attribute";
  // Contracts add up to the current one, 100 + 150; the 300 HP in the artifact row do not count
  // here.
  EXPECT_EQ(pet->生命(), 30 + 75 + 250 + pet->职业等级加成_生命());
  EXPECT_EQ(pet->Attributes()[int(Attribute::普通攻击)], pet->普通攻击());
}

TEST_F(Pets, StarLevelBelowOneIsMended) {
  Ref<TD_Pet> pet = Pet(1, 1);
  pet->starLevel = 0;
  // Reading the value also writes the record: a star level of 0 is set to 1.
  pet->生命();
  EXPECT_EQ(pet->starLevel, 1);
}

TEST_F(Pets, MissingRowsCountAsNothing) {
  Ref<TD_Pet> pet = Pet(999, 20);
  pet->petGift = {{"HP", Make<TD_PetGift>(R"({"Color": 77, "Level": 3})")}};
  // The 30 come from star 1 alone; the unknown pet and talent colour add 0.
  EXPECT_EQ(pet->生命(), 30);
  EXPECT_EQ(pet->小时产量(), 30);
}

TEST_F(Pets, ExperienceLiftsLevels) {
  Ref<TD_Pet> pet = Pet(1, 5);
  pet->pLevelExp = 30;
  // 30 + 120 = 150 pays 50 for level 5 and 80 for level 6, leaving 20 at level 7. This call just
  // predicts; pLevel stays.
  EXPECT_EQ(pet->Get吸收经验后等级(120), 7);
  EXPECT_EQ(pet->pLevel, 5);
  bool up = false, effect = false;
  pet->吸收经验(120, up, effect);
  EXPECT_EQ(pet->pLevel, 7);
  EXPECT_EQ(pet->pLevelExp, 20);
  EXPECT_TRUE(up && effect);
  pet->吸收经验(1'000'000, up, effect);  // past the end of the table
  // Level 8 has no row, so the climb stops there whatever experience is left.
  EXPECT_EQ(pet->pLevel, 8);
}

TEST_F(Pets, StarsTrainingAndIncome) {
  Ref<TD_Pet> pet = Pet(1, 20);
  EXPECT_EQ(pet->Get升星怪兽花费(), 3);
  EXPECT_EQ(pet->Get升星魔晶花费(), 500);
  EXPECT_EQ(pet->升星生命加成(), 40);
  EXPECT_EQ(pet->小时产量(), 270);
  pet->starLevel = 9;
  EXPECT_FALSE(pet->is可以升星());
  EXPECT_EQ(pet->Get升星怪兽花费() + pet->Get升星魔晶花费(), 0);
  // Up to 60 the price doubles with ten levels: 200 * 32 = 6400 at 59 and 200 * 64 = 12800 at 60.
  // Above that another scale applies, and 61 costs less than 60.
  for (auto [level, gold] : std::initializer_list<std::pair<int, int>>{
           {9, 200}, {10, 400}, {59, 6400}, {60, 12800}, {61, 12400}, {100, 36400}})
    EXPECT_EQ(Pet(1, level)->TrainGold(), gold) << level;
}

TEST_F(Pets, SkillsAndContract) {
  Ref<TD_Pet> pet = Pet(1, 1);
  List<Ref<SD_BdSkill>> passive = pet->被动技();
  // The empty piece and 9999, which has no row, are dropped.
  ASSERT_EQ(passive.Count(), 2);
  EXPECT_EQ(passive[1]->bdsId, 3002);
  EXPECT_EQ(pet->主动技()->skillId, 4001);
  Player(R"({"myVenation": {"57": {"mypId": 57, "JueZhaoId": 4105}}})");
  EXPECT_EQ(pet->主动技()->skillId, 4105);

  EXPECT_EQ(pet->ContractLevel(), 0);
  EXPECT_EQ(pet->NextContractSeed()->contractId, 2);
  Player(R"({"myContract": {"57": {"contractId": 3}}})");
  EXPECT_EQ(pet->ContractSeed()->contractId, 3);
  EXPECT_FALSE(pet->NextContractSeed());
}

TEST_F(Pets, GemSlots) {
  Player(
      R"({"myGems": {"1": {"mypId": 57, "index": 5}, "2": {"mypId": 57, "index": 0}, "3": {"mypId": 57, "index": 8}}})");
  List<Ref<TD_Gem>> slots = Pet(1, 1)->宝石With位置();
  // Slots run from 0 to 7; the gem with index 8 is left out.
  ASSERT_EQ(slots.Count(), 8);
  EXPECT_TRUE(slots[0] && slots[5] && !slots[1] && !slots[7]);
  EXPECT_FALSE(Pet(1, 1)->可以分解());
}

TEST_F(Pets, Talents) {
  Ref<TD_Pet> pet = Pet(2, 4);
  pet->petGift = {{"PG", Make<TD_PetGift>(R"({"Color": 2, "Level": 4})")}};
  // The same talent type lives under PG or FG, depending on the pet's class.
  EXPECT_STREQ(pet->GerGiftTypeString(GiftType::攻击), "PG");
  EXPECT_STREQ(Pet(6, 4)->GerGiftTypeString(GiftType::攻击), "FG");
  EXPECT_EQ(pet->GetGift效果(GiftType::攻击), 58);
  EXPECT_EQ(pet->GetGift下级效果(GiftType::攻击), 64);
  EXPECT_EQ(pet->GetGift(GiftType::攻击)->Level, 4);
  EXPECT_EQ(pet->GetGift(GiftType::攻击)->生命(), 0);
  EXPECT_FALSE(pet->Gift是否能升级(GiftType::攻击));
  EXPECT_FALSE(pet->GetGift(GiftType::生命));
  EXPECT_EQ(pet->GetGift效果(GiftType::生命), 0);

  auto cost = [&](GiftType type, const char* key, int level) {
    pet->petGift = {{key, New<TD_PetGift>()}};
    pet->petGift[key]->Level = level;
    return pet->GetGift升级花费(type);
  };
  // The price is a share of the GiftLevel row, rounded down: 80 percent for HP, so 999 gives 799;
  // 55 percent for FF, double for JG and half for JF.
  EXPECT_EQ(cost(GiftType::生命, "HP", 4), 800);
  EXPECT_EQ(cost(GiftType::生命, "HP", 3), 799);
  EXPECT_EQ(cost(GiftType::法防, "FF", 4), 550);
  EXPECT_EQ(cost(GiftType::绝攻, "JG", 4), 2000);
  EXPECT_EQ(cost(GiftType::绝防, "JF", 4), 500);
}

TEST_F(Pets, OrderOfThePetLists) {
  GD_Role& player = Player(R"({"myformation": "3,,99", "mypets": {
      "1": {"mypId": 1, "pId": 2, "pLevel": 9}, "2": {"mypId": 2, "pId": 1, "pLevel": 9, "dateline": 150},
      "3": {"mypId": 3, "pId": 3, "pLevel": 1}, "4": {"mypId": 4, "pId": 1, "pLevel": 9, "dateline": 100}}})");
  auto ids = [](const List<Ref<TD_Pet>>& pets) {
    std::string text;
    for (const Ref<TD_Pet>& pet : pets) text += Concat(pet->mypId);
    return text;
  };
  // Pets 4 and 2 differ just in dateline, and the earlier one goes first.
  EXPECT_EQ(ids(player.我的怪兽Sorted(false)), "4213");
  // With true, pets in the formation lead, so 3 comes first despite its level 1; 99 is not owned
  // and changes nothing.
  EXPECT_EQ(ids(player.我的怪兽Sorted(true)), "3421");
  EXPECT_EQ(GameUtil::PetCompare(player.mypets[4], player.mypets[2], false), -50);
  EXPECT_EQ(GameUtil::ReplaceNameInText("$[petindex:3] $[x] $[12", false, ""), "3 $[x] $[12");
  EXPECT_EQ(GameUtil::ReplaceNameInText("$[user]", false, ""), "`cffff00岛主`C") << "nobody has asked yet";
  player.uName = "小明";
  EXPECT_EQ(GameUtil::ReplaceNameInText("$[user]", false, ""), "`cffff00小明`C");
}

}  // namespace
}  // namespace game
