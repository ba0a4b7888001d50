// What the rows of the design tables work out, by cases.
#include "core/codec/base64.h"
#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/gem.h"
#include "data/player/ladder.h"
#include "data/player/mission.h"
#include "data/player/pet.h"
#include "data/player/side_game.h"
#include "data/player/treasure_reward.h"
#include "data/seeds/activities.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/buildings.h"
#include "data/seeds/competition.h"
#include "data/seeds/dragons.h"
#include "data/seeds/dungeons.h"
#include "data/seeds/gems.h"
#include "data/seeds/pets.h"
#include "data/seeds/player_level.h"
#include "data/seeds/rewards.h"
#include "data/seeds/skills.h"
#include "data/seeds/talents.h"
#include "data/seeds/tasks.h"
#include "data/seeds/time_price.h"
#include "data/seeds/treasure.h"
#include "data/seeds/vip.h"
#include "data/seeds/worship.h"
#include "tests/data_seeds_kit.h"

namespace game {
namespace {

constexpr int kNoon = 1700049600;  // 12:00 UTC of a day

// Units are rounded up and the sign is dropped: 61 seconds are two units of 60, price 4, and so
// are -61. Two rows have the type "build", and the first one, with price 2, is used.
TEST_F(SeedsTest, SkippingTimeCostsEveryStartedUnit) {
  auto& rules = MainData::sd_allseeds2->TimeFBPrice;
  rules = {Row<SD_TimeFBPrice>({{"FBPrice", 2}, {"timeUnit", 60}}, {{"type", "build"}}),
           Row<SD_TimeFBPrice>({{"FBPrice", 9}, {"timeUnit", 60}}, {{"type", "build"}}),
           Row<SD_TimeFBPrice>({{"FBPrice", 5}}, {{"type", "breed"}})};
  struct {
    int seconds, price;
  } cases[] = {{0, 0}, {1, 2}, {60, 2}, {61, 4}, {120, 4}, {121, 6}, {-61, 4}};
  for (auto [seconds, price] : cases) EXPECT_EQ(SD_TimeFBPrice::getBuildTimeCost(seconds), price) << seconds;
  EXPECT_EQ(SD_TimeFBPrice::getBreedTimeCost(100), 0);  // a unit of 0 seconds
  EXPECT_EQ(SD_TimeFBPrice::getRadarTimeCost(100), 0);  // no rule
  // The type must match in case.
  EXPECT_TRUE(SD_TimeFBPrice::GetTimeFBPrice("Build").IsNone());
}

TEST_F(SeedsTest, OrangeSpeciesEvolveAlongTheirLine) {
  auto species = [](int id, int line, int rare, int age) {
    return Row<SD_Pet>({{"pId", id}, {"pBase", line}, {"rare", rare}, {"age", age}});
  };
  Ref<SD_Pet> first = species(2001, 300, 4, 1), green = species(5, 7, 1, 1);
  // The rows are out of order on purpose: the line is found by pBase and sorted by age, not by
  // place in the table.
  Tables().Setpet({species(2003, 300, 4, 3), first, species(2002, 300, 4, 2), green, species(6, 7, 1, 2)});
  Tables().SetpetEvolution({{1, Row<SD_petEvolution>({{"starLv", 5}, {"Gold", 3}, {"YueLi", 40}})}});

  EXPECT_EQ(first->is橙怪进化后种子()->pId, 2002);
  List<Ref<SD_Pet>> line = first->is橙怪进化列表();
  ASSERT_EQ(line.Count(), 3);
  EXPECT_EQ(line[2]->pId, 2003);
  EXPECT_TRUE(line[2]->is橙怪进化后种子().IsNone());
  // The green pair shares a line and has a next age too, but its rarity shuts it out of this
  // evolution.
  EXPECT_TRUE(green->is橙怪进化后种子().IsNone());
  EXPECT_EQ(green->is橙怪进化列表().Count(), 0);
  // The table's Gold is in units of 10000.
  EXPECT_EQ(first->is橙怪进化金币花费(), 30000);

  EXPECT_FALSE(first->is橙怪可进化());
  // The species alone does not suffice; the feature has to be open for the player too.
  Player().Enable()->进阶塔()->SetEnabled(true);
  EXPECT_TRUE(first->is橙怪可进化());
  EXPECT_FALSE(first->is橙怪满足星级进化条件(4));
  EXPECT_TRUE(first->is橙怪满足星级进化条件(5));
  EXPECT_EQ(Row<SD_Pet>({{"pId", 2003}, {"age", 2}})->Get血脉ID(), 12002);
}

TEST_F(SeedsTest, IncomeGrowsWithLevelAndStar) {
  Tables().SetPetMoney(Row<SD_PetMoney>({{"X", 5}}));
  Tables().SetpetUpStarAdd({{3, Row<SD_PetUpStarAdd>({{"money", 30}})}});
  Ref<SD_Pet> species = Row<SD_Pet>({{"outputMoneyH", 120}});
  // Each level adds X percent: 120 + 120 * 20 * 5 / 100 = 240. The star's 30 is added after that
  // as a fixed sum, and a star without a row adds nothing.
  EXPECT_EQ(species->小时产量(20, 3), 270);
  EXPECT_EQ(species->小时产量(20, 99), 240);  // no such star in the table
}

TEST_F(SeedsTest, TechsReadTheirEffect) {
  Ref<SD_Tech> tech = Row<SD_Tech>({{"A", 100}, {"B", 3}, {"C", 2}}, {{"effect", " Pg : 12"}});
  // Name and value are trimmed, and the name is made lower case.
  EXPECT_EQ(tech->GetEffectType(), "pg");
  EXPECT_EQ(tech->GetEffectValue(), 12);
  // The numbers fit A + B * level * level / C, cut to a whole number: 100 + 3 * 25 / 2 = 137. With
  // C at 0 there is no division and A remains.
  EXPECT_EQ(tech->GetPoint(5), 137);
  tech->C = 0;
  EXPECT_EQ(tech->GetPoint(5), 100);
  tech->effect = "hp";
  // Without a colon there is no value to read.
  EXPECT_EQ(tech->GetEffectValue(), 0);
  EXPECT_EQ(SD_Skill::GetSkillName(77), Lng::GetText("Pet.没有名字"));
}

TEST_F(SeedsTest, TalentFormulaHasCrystalsAndMaterials) {
  // The first part is the number of crystals, the rest are pairs of id and count. The attribute is
  // found in either case, as "hp" is here.
  Ref<SD_GiftFormula> row = Row<SD_GiftFormula>({}, {{"HP", "1500;2001|3;2002|1"}, {"PG", "many;7|x;9|2"}});
  auto need = row->GetStuffs("hp");
  EXPECT_EQ(need.魔晶, 1500);
  ASSERT_EQ(need.材料.size(), 2u);
  EXPECT_EQ(need.材料[0].id, 2001);
  EXPECT_EQ(need.材料[1].count, 1);
  EXPECT_EQ(row->GetStuffs("PG").材料.size(), 1u);  // what cannot be read is left out
  EXPECT_TRUE(row->GetStuffs("speed").材料.empty());
}

TEST_F(SeedsTest, GemFormulaNamesItsIngredients) {
  Ref<SD_GemComposeFormula> row = Row<SD_GemComposeFormula>({{"GemId", 9}}, {{"formula", "3,2|4,1"}});
  EXPECT_EQ(row->Gem()->GemId, 9);
  // Ingredients count from 0, so 1 means "4,1". An index past the end gives no gem.
  auto [gem, count] = row->Get素材(1);
  EXPECT_EQ(gem->GemId, 4);
  EXPECT_EQ(gem->gLevel, 1);
  EXPECT_EQ(count, 1);
  EXPECT_TRUE(row->Get素材(2).first.IsNone());
}

// The id of an attribute picks the column that answers. 50065 has no column here and gives 0.
TEST_F(SeedsTest, ArtifactLevelsAnswerByAttribute) {
  Ref<SD_ArtifactLevel> row =
      Row<SD_ArtifactLevel>({{"PG", 40}, {"HP", 300}, {"GD", 7}, {"color", 4}}, {{"stuff", "901|12"}});
  EXPECT_EQ(row->GetHoleValue(50051), 40);
  EXPECT_EQ(row->GetHoleValue(50057), 300);
  EXPECT_EQ(row->GetHoleValue(50064), 7);
  EXPECT_EQ(row->GetHoleValue(50065), 0);
  // The stuff text is an id and a count, and the count is the answer.
  EXPECT_EQ(row->精炼石(), 12);
  EXPECT_EQ(row->TextColor(), "ff8000");
  // The same colour as in the text, by channels: ff is 1, 80 is 128 / 255, 00 is 0. A colour
  // number without an entry falls back to white.
  EXPECT_EQ(row->Color(), (Colour{1, 128 / 255.0f, 0, 1}));
  EXPECT_EQ(Row<SD_ArtifactLevel>({{"color", 7}})->TextColor(), "ffffff");
  Ref<SD_Artifact> rules = Row<SD_Artifact>({}, {{"needPetLevel", "10|30|50"}});
  EXPECT_EQ(rules->GetNeedPetLevel(2), 50);
  // Places count from 0, so 3 lies past the three levels of the list.
  EXPECT_EQ(rules->GetNeedPetLevel(3), 0);
}

TEST_F(SeedsTest, VeinNodeTellsWhatItGivesAndNeeds) {
  auto pet = New<TD_Pet>();
  pet->pId = 2003;
  // ZhiYeId 2 is why the node below fills column z2: the pet's profession picks the column.
  Tables().Setpet({Row<SD_Pet>({{"pId", 2003}, {"ZhiYeId", 2}, {"age", 3}, {"JueZhaoId", 4100}},
                               {{"BeiDong", "3001,3002"}})});
  Name(4101, "火焰");
  Name(3002, "坚韧");
  Player().money = 40000;

  Ref<SD_DragonVenation> node = Row<SD_DragonVenation>({{"Gold", 5}}, {{"z2", "PF:12"}});
  String gives = Concat(Lng::GetText("UI.普通防御"), "+12");
  EXPECT_EQ(node->GetText(0, pet), gives);
  // The cost of 5 means 50000 and the player has 40000, so the amount is in red.
  EXPECT_EQ(node->GetText(1, pet), String(Concat(gives, "\n", Lng::GetText("Sky.需要"), "：\n<color=#00ff00>",
                                                 Lng::GetText("Main.金币"), " </color><color=#ff0000>5",
                                                 Lng::GetText("Main.万"), "</color>")));
  EXPECT_TRUE(node->Get职业对应的增值对像(7, pet).IsNone());
  EXPECT_FALSE(node->Is技能(2, pet));
  EXPECT_TRUE(node->Is有足够有龙血丹());  // none needed, no bag

  // 300000 * 10000 is exactly the player's 3000000000, and that is enough. The product does not
  // fit in 32 bits, so the comparison has to be made in a wider type.
  MainData::role->money = 3'000'000'000;
  node->Gold = 300'000;
  EXPECT_TRUE(node->Is有足够的金币()) << "in units of 10000";
  node->Gold = 300'001;
  EXPECT_FALSE(node->Is有足够的金币());
  // The number is a step from the species' first skill: 4100 + 2 - 1 = 4101.
  EXPECT_EQ(DragonVenationSeedAdd("JueZhao:2", pet).GetText(), "火焰");
  // Here the 2 picks the second id of the list "3001,3002", and the 3 is the skill's level. A
  // field name that is not known gives a fixed text instead of an empty one.
  EXPECT_EQ(DragonVenationSeedAdd("BeiDong:2:3", pet).GetText(),
            String(Concat(Lng::GetText("Sky.被动技能"), "：坚韧 ", GameUtil::多语言替换级别X("3"))));
  EXPECT_EQ(DragonVenationSeedAdd("Luck:2", pet).GetText(), "无法识别的字段");
  EXPECT_FALSE(New<SD_DragonEvolution>()->IsActivated(pet));  // at its last stage
}

TEST_F(SeedsTest, BuildingStepsAreRead) {
  BuildLevelUpNeed need;
  // The parts are player level, money, FBMoney, size as width*height, time and a sixth number; the
  // limit of money and the number of pets may follow. Here the pets are left out and stay 0.
  ASSERT_TRUE(need.Construct("12,5000,3,4*3,3600,80,900"));
  EXPECT_EQ(need.needFBMoney, 3);
  EXPECT_EQ(need.needSize, (Vec2{4, 3}));
  EXPECT_EQ(need.cycle, 3600);
  EXPECT_EQ(need.moneyBox, 900);
  EXPECT_EQ(need.petNumMax, 0);
  // Fails on too few parts, on a size without height and on a time that is no number. "5012" is
  // the form that ornaments use for their next building.
  for (const char* bad : {"", "5012", "12,5000,3,4,3600,80", "12,5000,3,4*3,soon,80"}) {
    EXPECT_FALSE(need.Construct(bad)) << bad;
  }
  EXPECT_EQ(need.needPlayerLevel, 12);
}

// Type 1 ignores the player's level. Other types open when the player reaches the row's level, and
// type 2 also asks for a pet of its race.
TEST_F(SeedsTest, BuildingsOpenWithLevelAndRace) {
  Player().level = 10;
  auto locked = [](int type, int level) {
    return Row<SD_Building>({{"bType", type}, {"level", level}, {"petRace", 6}})->IsLock();
  };
  EXPECT_FALSE(locked(1, 99));
  EXPECT_FALSE(locked(4, 10));
  EXPECT_TRUE(locked(4, 11));
  EXPECT_TRUE(locked(2, 1));  // no pet of that race
  Tables().Setpet({Row<SD_Pet>({{"pId", 2}, {"pFamilyId", 6}})});
  auto pet = New<TD_Pet>();
  // The race comes from the species, not from the pet: pId 2 leads to the row with pFamilyId 6.
  // Once such a pet is there, level alone decides.
  pet->pId = 2;
  Player().mypets = {{1, pet}};
  EXPECT_FALSE(locked(2, 1));
  EXPECT_TRUE(locked(2, 11));

  EXPECT_TRUE(Row<SD_Building>({{"bType", 5}, {"bId", 5066}})->Is栅栏());
  EXPECT_TRUE(Row<SD_Building>({{"bType", 5}}, {{"upLevel2", ""}})->Is装饰物());
  EXPECT_FALSE(Row<SD_Building>({{"bType", 5}}, {{"upLevel2", "5012"}})->Is装饰物());
}

TEST_F(SeedsTest, ExperienceCurve) {
  Ref<SD_UserUpLevel> curve = Row<SD_UserUpLevel>({{"B", 2}, {"D", 100}});
  curve->C1 = {Row<SD_UserUpLevelC1>({{"levelStart", 1}, {"levelEnd", 50}, {"value", 3}})};
  // The cost is C * level^B + D, so 3 * 100 + 100 = 400 at level 10 and 3 * 2500 + 100 = 7600 at
  // level 50. C comes from the range that holds the level, both ends included; outside the ranges
  // it is -1.
  EXPECT_EQ(curve->getNewUpLevelExp(10), 400);
  EXPECT_EQ(curve->getNewUpLevelExp(50), 7600);
  EXPECT_EQ(curve->getParamC(51), -1);
}

TEST_F(SeedsTest, StaminaGiftComesAtItsTimesOfTheDay) {
  auto gift = New<SD_ManaSetting>();
  SetServerTime(kNoon + 1);
  EXPECT_FALSE(gift->Has体力奖励());  // the feature is closed
  Player().Enable()->体力奖励()->SetEnabled(true);
  EXPECT_FALSE(gift->Has体力奖励());  // no times
  // Seconds since midnight: 12:00 and 18:00.
  gift->receiveTime = {43200, 64800};
  // The last gift was taken at 10:00, so the one of 12:00 is due. It opens a second after its
  // time: at exactly noon the answer is still no.
  Player().manaLastReceiveDate = kNoon - 7200;
  EXPECT_TRUE(gift->Has体力奖励());
  EXPECT_EQ(gift->下次兑奖时间, kNoon);
  SetServerTime(kNoon);
  EXPECT_FALSE(gift->Has体力奖励());
  Player().manaLastReceiveDate = kNoon + 7 * 3600;
  // Called for its side effect, since it also works out 下次兑奖时间. A gift taken at 19:00 lies behind
  // both times of the day, so the next is noon tomorrow.
  gift->Has体力奖励();
  EXPECT_EQ(gift->下次兑奖时间, kNoon + 86400);
}

TEST_F(SeedsTest, VipPrivilegesOpenByFlagOrLevel) {
  auto plain = New<SD_VipPrivilege>(), rich = New<SD_VipPrivilege>(), richer = New<SD_VipPrivilege>();
  richer->vipLevel = 5;
  rich->vipLevel = 3;
  rich->easyStrengthen = richer->easyStrengthen = true;
  rich->vipReward = "Gold:5000|pet:1203,3|Food|luck:1";
  // The row of level 5 stands before that of level 3, which matters for the levels asked for
  // below.
  Tables().SetVipPrivilege({plain, richer, rich});

  struct {
    int level;
    bool skipFight, rush, easyCatch;
  } cases[] = {
      {89, false, false, false}, {90, true, true, false}, {99, true, true, false}, {100, true, true, true}};
  for (auto [level, skipFight, rush, easyCatch] : cases) {
    Player().level = level;
    EXPECT_EQ(plain->允许跳过战斗(), skipFight) << level;
    EXPECT_EQ(plain->允许藏宝阁一往直前(), rush) << level;
    EXPECT_EQ(plain->允许一键捕捉怪兽(), easyCatch) << level;
  }
  Player().level = 1;
  EXPECT_TRUE(rich->允许自动精炼神器() && rich->允许融合临时怪兽());
  EXPECT_EQ(plain->允许自动精炼神器_会员级别(), 5);  // the first in the table's order
  // No row has this flag, and 0 says so.
  EXPECT_EQ(plain->允许自动爬塔_会员级别(), 0);
  // The text takes the VIP level as $0 and the player's level that opens the same thing as $1.
  EXPECT_EQ(plain->允许自动精炼神器_未开启提示(),
            Replace(Replace(Lng::GetText("UI.VIP特权开启条件说明"), "$0", 5), "$1", 80));

  // The text is read into a reward: "pet:1203,3" gives the species and its star, while parts
  // without a number or with an unknown name are passed over. The result is kept, so a second call
  // returns the same object.
  Ref<TD_Reward> reward = rich->vipReward_EX();
  EXPECT_EQ(reward->Gold, 5000);
  EXPECT_EQ(reward->pId, 1203);
  EXPECT_EQ(reward->pStar, 3);
  EXPECT_EQ(rich->vipReward_EX(), reward);
  EXPECT_EQ(plain->vipReward_EX()->Gold, 0);
}

TEST_F(SeedsTest, RewardTexts) {
  Name(77, "红宝石");
  Name(1203, "小火龙");
  String text = "Gold:500||pet:1203,03|gem:77|golden:1|gem:x|vipexp";
  List<String> shown = SD_Reward::GetRewrdShowTexts(text);
  // A part keeps its place even when it has no text, so the list has seven entries, the empty part
  // at 1 included. Callers can match texts and parts by index.
  ASSERT_EQ(shown.Count(), 7);
  EXPECT_EQ(shown[0], Replace(Lng::GetText("Main.获得M金币"), "$0", 500));
  EXPECT_EQ(shown[2], Replace(Replace(Lng::GetText("Main.获得M星N"), "$1", String("小火龙")), "$0", 3));
  EXPECT_EQ(shown[3], Replace(Lng::GetText("Main.获得M"), "$0", String("红宝石")));
  // "golden" is not taken for gold: the whole name has to match.
  for (int i : {1, 4, 5, 6}) EXPECT_TRUE(shown[i].IsNone()) << i;
  // This list keeps the part as written, with "03", while the text above shows the star as 3. The
  // gem list leaves out "gem:x".
  EXPECT_EQ(New<SD_Reward>()->GetPetRewardList(text)[0], "1203,03");
  List<int> gems = New<SD_Reward>()->GetGemList(text);
  ASSERT_EQ(gems.Count(), 1);
  EXPECT_EQ(gems[0], 77);
}

TEST_F(SeedsTest, GemsOfARewardNeedRoomInTheBag) {
  Tables().SetGem(Row<SD_Gem>({{"MaxNum", 3}}));
  auto gems = Player().MyGems_EX();
  // Gems with a mypId are on a pet and take no room. Two of the four remain, so with a limit of 3
  // there is room for one more.
  for (int i = 0; i < 4; ++i) gems.Set(i, Row<TD_Gem>({{"mypId", i < 2 ? 0 : 9}}));  // two are worn
  EXPECT_TRUE(SD_Reward::GemsFitInBag("gem:1||gold:5"));
  EXPECT_FALSE(SD_Reward::GemsFitInBag("gem:1|gem:2"));
  Tables().Gem()->MaxNum = 0;
  // A reward without gems fits even when the bag has no room at all.
  EXPECT_TRUE(SD_Reward::GemsFitInBag("gold:5"));
}

TEST_F(SeedsTest, StagesReadTheirEnemiesAndDrops) {
  auto tables = New<SD_Dungeon>();
  tables->dunEnemy = {Row<SD_DunEnemy>({{"EnemyId", 7}}), Row<SD_DunEnemy>({{"EnemyId", 8}})};
  tables->dunDiff = {Row<SD_DunDiff>({{"mana", 6}})};
  Tables().SetDungeon(tables);
  Tables().SetGiftStuff({Row<SD_GiftStuff>({{"giftStuffId", 901}})});
  Name(901, "铁");

  Ref<SD_DunDungeon> stage =
      Row<SD_DunDungeon>({}, {{"Enemys", "7,1|8,1|99,2|7,4|8"}, {"Drops", "50,901,1,2|"}});
  // Enemy 7 is named twice but listed once, and 99 has no row and is left out, so 2 remain.
  EXPECT_EQ(stage->EnemyDatas().Count(), 2);
  EXPECT_EQ(stage->EnemyDatas().Get(1)->EnemyId, 8);
  ASSERT_EQ(stage->DropDatas().size(), 1u);
  // A drop has four parts: the second is the item's id and the last the largest number. The bar at
  // the end adds no drop.
  EXPECT_EQ(stage->DropDatas()[0].max, 2);
  EXPECT_EQ(stage->GetItemString(), "<color=#0606c9ff>铁 </color>");
  EXPECT_EQ(stage->ManaCost(0), 6);
  // Mana is looked up by difficulty from 0, and one without a row costs 0.
  EXPECT_EQ(stage->ManaCost(1), 0);
  EXPECT_TRUE(SD_DunDrop::CreateListFromStr(nullptr).empty());

  struct {
    int id;
    bool hero;
  } cases[] = {{1285, true}, {1290, true}, {1275, false}, {80, true}, {7, false}};
  for (auto [id, hero] : cases) EXPECT_EQ(Row<SD_DunDungeon>({{"DunId", id}})->IsHeroDun(), hero) << id;
}

TEST_F(SeedsTest, WorshipOfferings) {
  Ref<SD_WorshipItems> level =
      Row<SD_WorshipItems>({{"upLevelExp", 0}}, {{"reward1", "reputation:15;times:2"},
                                                 {"expense1", "YueLi:500"},
                                                 {"reward2", "times:3"},
                                                 {"expense2", "Diamond:30"}});
  // Rewards and expenses are lists of name:number, split by semicolons. A name that the text lacks
  // counts as 0.
  EXPECT_EQ(level->GetRewardTimes1(), 2);
  EXPECT_EQ(level->GetRewardReputation1(), 15);
  EXPECT_EQ(level->GetRewardReputation2(), 0);
  EXPECT_EQ(level->GetexpenseDiamond2(), 30);
  EXPECT_EQ(level->GetexpenseYeli2(), 0);
  // No experience for a next level means this is the last one.
  EXPECT_TRUE(level->isMax());
  List<Ref<WorshipDonate>> offerings = level->GetDonateList();
  // The third offering is listed although its columns are unset, so an index stays tied to its
  // pair of columns.
  ASSERT_EQ(offerings.Count(), 3);
  EXPECT_EQ(offerings[0]->YueLi, 500);
  EXPECT_EQ(offerings[1]->times, 3);
  EXPECT_EQ(offerings[1]->Diamond, 30);
  EXPECT_EQ(offerings[2]->index, 2);
}

TEST_F(SeedsTest, TaskRewards) {
  Ref<SD_MissionAchievement> row =
      Row<SD_MissionAchievement>({}, {{"desc5", "最后"}, {"reward", "Diamond:5|10|20|30|50"}});
  // The name stands before the first number only. Stages count from 1, so 5 is the last number,
  // 50, and 6 gives 0.
  EXPECT_EQ(row->GetRewardDiamond(5), 50);
  EXPECT_EQ(row->GetRewardDiamond(6), 0);
  EXPECT_EQ(row->GetDesc(5), "最后");
  EXPECT_EQ(row->GetDesc(6), "");
  Map<String, String> items =
      Row<SD_DailyTargetReward>({}, {{"reward", "gold:5;stuff:901,2;gold:7"}})->items();
  EXPECT_EQ(items.Count(), 2);
  // When a name comes twice, the first value stays and the 7 is dropped.
  EXPECT_EQ(items.Get("gold"), "5");
}

TEST_F(SeedsTest, LevelRushStaysOpenForItsDays) {
  Ref<SD_LevelRush> first = Row<SD_LevelRush>({{"day", 2}}), fourth = Row<SD_LevelRush>({{"day", 2}});
  Tables().SetLevelRush({{1, first}, {2, New<SD_LevelRush>()}, {3, New<SD_LevelRush>()}, {4, fourth}});
  EXPECT_EQ(first->type(), 0);  // the player has no record of it
  Player().myNoviceLvReward = Row<TD_NoviceLvReward>({{"reward1", 2}});
  Player().registerDate = kNoon;
  // Two days after registration to the second, the rush is still open; one second later it is
  // closed. The first row answers with the player's reward1, which is 2, and the fourth with 3, as
  // nothing is recorded for it.
  SetServerTime(kNoon + 2 * 86400);
  EXPECT_EQ(first->type(), 2);
  // The row does not hold its key; the key is its place in the table.
  EXPECT_EQ(fourth->key(), 4);
  EXPECT_EQ(fourth->type(), 3);
  SetServerTime(kNoon + 2 * 86400 + 1);
  EXPECT_EQ(fourth->type(), 0);
}

TEST_F(SeedsTest, TreasureBoards) {
  auto plain = New<SD_TreasureMap>();
  // Without a file the board is one of 8 by 8. Positions outside it give none, negative ones
  // included.
  EXPECT_EQ(plain->gridLines().size(), 8u);
  EXPECT_EQ(plain->GetGridData(0, 0).GetInt("gridType"), 1);
  EXPECT_EQ(plain->GetGridData(7, 7).GetInt("gridType", -1), 0);
  EXPECT_TRUE(plain->GetGridData(8, 0).IsNone());
  EXPECT_TRUE(plain->GetGridData(-1, 0).IsNone());

  BonArray cells;
  for (int i = 0; i < 9; ++i) cells.Add(BonDocument{{"gridType", i}});
  auto stage = New<SD_TreasureMap>();
  // The layout is JSON in Base64, and it is read when the board is first asked for.
  stage->file = QVBase64::encode(
      BonDocument{{"gridCountV", 5}, {"gridCountH", 3}, {"styleID", 2}, {"grids", cells}}.ToJsonString());
  // Cells lie row by row with gridCountH to a row: 2 * 3 + 1 = 7. Cell (4, 2) would be number 14,
  // and the layout has nine.
  EXPECT_EQ(stage->GetGridData(2, 1).GetInt("gridType"), 7);
  EXPECT_TRUE(stage->GetGridData(4, 2).IsNone());  // a cell that the layout leaves out
  EXPECT_EQ(stage->styleID(), 2);
  EXPECT_EQ(stage->gridWidth(), 160);

  // The second text asks for 4000000000 cells, more than an int can count. After a failed load the
  // former board still answers, as cell (2, 1) shows.
  for (std::string json : {"no board", "{\"gridCountV\":2000000000,\"gridCountH\":2}"}) {
    EXPECT_FALSE(stage->LoadFile(QVBase64::encode(json))) << json;
  }
  EXPECT_EQ(stage->GetGridData(2, 1).GetInt("gridType"), 7);
  EXPECT_TRUE(stage->LoadFile(QVBase64::encode("{\"gridCountV\":0,\"gridCountH\":1,\"grids\":[{}]}")));
}

TEST_F(SeedsTest, TreasurePricesAndKinds) {
  Ref<SD_TreasureItem> item = Row<SD_TreasureItem>({{"FBPrice", 10}, {"FBPriceSpan", 5}, {"FBPriceMax", 30}});
  // The price is 10 + index * 5, held at 30: index 3 gives 25 and 4 reaches the limit. A negative
  // index costs the same as 0.
  for (auto [index, price] : {std::pair{0, 10}, {3, 25}, {4, 30}, {10, 30}, {-2, 10}}) {
    EXPECT_EQ(item->GetPrice(index), price) << index;
  }
  // Names are compared exactly, so "boss" is unknown and gives -1, while two different names may
  // share a kind.
  for (auto [name, kind] : {std::pair{"魔晶", 12}, {"小魔晶", 12}, {"Boss", 2}, {"boss", -1}}) {
    EXPECT_EQ(SD_TreasureReward::GetGridType(*Row<SD_TreasureReward>({}, {{"treasureName", name}})), kind)
        << name;
  }
  // Rewards are split by semicolons, and the name or id stands before the bar.
  List<Ref<TreasureMapRewardMember>> rewards =
      Row<SD_TreasureReward>({}, {{"reward", "gold|100;1203|2;food|50"}})->rewardlist();
  ASSERT_EQ(rewards.Count(), 3);
  EXPECT_EQ(rewards[1]->getItemID(), 1203);
  EXPECT_TRUE(rewards[2]->is食物());
}

TEST_F(SeedsTest, SmallRules) {
  Player().myMine = New<TD_Mine>();
  Player().myMine->isDouble = true;
  // isDouble doubles the yield, from 4 to 8.
  EXPECT_EQ(SD_MineItem::GetMineStuff(Row<SD_MineItem>({{"mineId", 3}, {"num", 4}}))->num, 8);
  EXPECT_TRUE(SD_MineItem::GetMineStuff(nullptr).IsNone());
  EXPECT_EQ(Row<SD_EscortNPC>({{"Id", 163}})->Index(), 2);
  EXPECT_EQ(Row<SD_DayLottery>({}, {{"influence", "reputation"}})->GetInfluenceType(), 4);
  EXPECT_EQ(Row<SD_DayLottery>({}, {{"influence", "Money"}})->GetInfluenceType(), -1);

  // Each prize has its own digit, so the string shows at a glance which column answered.
  Ref<SD_LadderLeagueReward> prizes =
      Row<SD_LadderLeagueReward>({{"top1", 1}, {"top10", 2}, {"top50", 3}, {"top100", 4}, {"other", 5}});
  std::string byRank;
  // The ranks stand on both sides of each limit: 10 still gets top10 and 11 gets top50. Rank 0
  // gets the prize of top10, not of the first place.
  for (int rank : {0, 1, 2, 10, 11, 50, 51, 100, 101}) byRank += char('0' + prizes->GetFBMoneyByRank(rank));
  EXPECT_EQ(byRank, "212233445");
}

TEST_F(SeedsTest, ServerConfiguration) {
  SD_AllSeeds2& config = *MainData::sd_allseeds2;
  // Rows of level and number, out of order on purpose. The row with the highest level that the
  // player has reached counts: level 15 takes the one of 10, and level 0 reaches none and may
  // build 0.
  config.BuildingLimitHabitat = {{20, 8}, {1, 3}, {10, 5}};
  struct {
    int level, habitats;
  } cases[] = {{0, 0}, {15, 5}, {25, 8}};
  for (auto [level, habitats] : cases) {
    Player().level = level;
    EXPECT_EQ(config.巢穴修建上限(), habitats) << level;
  }
  // While FBLotteryTimes is unset there is no limit. Set to 20, it lets 9 pass and stops 10.
  EXPECT_TRUE(config.MayDrawAgain(50));
  config.FBLotteryTimes = 20;
  EXPECT_TRUE(config.MayDrawAgain(9));
  EXPECT_FALSE(config.MayDrawAgain(10));

  EXPECT_FALSE(config.activityTimeInfo_挖矿().IsActivity());  // nothing received yet
  config.openingTime = New<SD_OpeningTime>();
  EXPECT_EQ(config.activityTimeInfo_挖矿().endTime, 0);
  EXPECT_EQ(config.openingTime->actMine, "0|0");
  EXPECT_FALSE(config.pay_充值功能尚未开启());
}

TEST_F(SeedsTest, ActivityWindows) {
  struct {
    const char* text;
    int start, end;
    String name;
  } cases[] = {{"100|200", 100, 200, nullptr},
               {"100|200|", 100, 200, nullptr},
               {"100|200|春节|x", 100, 200, "春节"},
               {"100", 0, 0, nullptr},
               {"now|200", 0, 0, nullptr}};
  for (const auto& [text, start, end, name] : cases) {
    ActivityTimeInfo window(text);
    EXPECT_EQ(window.startTime, start) << text;
    EXPECT_EQ(window.endTime, end) << text;
    EXPECT_EQ(window.actName, name) << text;
  }
  // Both ends belong to the window: it is open at 100 and at 200.
  for (auto [now, open] : {std::pair{99, false}, {100, true}, {200, true}, {201, false}}) {
    SetServerTime(now);
    EXPECT_EQ(ActivityTimeInfo("100|200").IsActivity(), open) << now;
  }
}

}  // namespace
}  // namespace game
