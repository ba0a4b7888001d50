// The design tables. They arrive as one document; a table becomes rows when it is first asked for.
//
//   MainData::sd_allseeds()->pet()          the rows in their order
//   MainData::sd_allseeds()->pet_map()      the same by id
//
// A table that was never sent is none (0 for the number), and so is what is built from it.
#pragma once

#include "core/bon/bon.h"
#include "core/reflect/base_data.h"

namespace game {

class SD_ActMine;
class SD_Artifact;
class SD_ArtifactForge;
class SD_ArtifactLevel;
class SD_BdSkill;
class SD_Breed;
class SD_BreedCellFBPrice;
class SD_Building;
class SD_CatchCat;
class SD_Contract;
class SD_Couple;
class SD_CouplePet;
class SD_Crop;
class SD_CsChat;
class SD_CsFight;
class SD_DailyTarget;
class SD_DragonClone;
class SD_DragonEvolution;
class SD_DragonOther;
class SD_DragonVenation;
class SD_DunArea;
class SD_DunDungeon;
class SD_DunEnemy;
class SD_Dungeon;
class SD_Escort;
class SD_EscortNPC;
class SD_ExStone;
class SD_Flower;
class SD_Fruit;
class SD_Furnace;
class SD_FurnaceDoor;
class SD_GBoss;
class SD_Gate;
class SD_Gem;
class SD_GemCompose;
class SD_GemComposeFormula;
class SD_GemItem;
class SD_GemMachine;
class SD_Gift;
class SD_GiftColor;
class SD_GiftFormula;
class SD_GiftLevel;
class SD_GiftStuff;
class SD_Guild;
class SD_Identify;
class SD_InitBuildingLimit;
class SD_Ladder;
class SD_LadderLeagueReward;
class SD_LadderOther;
class SD_LevelRush;
class SD_MagicSpace;
class SD_MasterFight;
class SD_Meditation;
class SD_Mentor;
class SD_Mine;
class SD_Mission;
class SD_MonBall;
class SD_NPC;
class SD_Nation;
class SD_NewFight;
class SD_Pet;
class SD_PetCatch;
class SD_PetExchange;
class SD_PetFamily;
class SD_PetFragment;
class SD_PetHunter;
class SD_PetLevel;
class SD_PetMoney;
class SD_PetUpStar;
class SD_PetUpStarAdd;
class SD_Residence;
class SD_RoleSkill;
class SD_RoleSkillOther;
class SD_Skill;
class SD_StuffKnapsack;
class SD_Succession;
class SD_Tech;
class SD_Train;
class SD_Treasure;
class SD_UserUpLevel;
class SD_VipPrivilege;
class SD_Worship;
class SD_Yellow;
class SD_petEvolution;

// pet() and Setpet(): the table under that key of the document.
#define TABLE(name, ...)                                               \
 public:                                                               \
  template <class Table>                                               \
  static void DescribeMember(::engine::Line<__LINE__>, Table& table) { \
    table.AddField(#name, &Self::name##_);                             \
  }                                                                    \
  const __VA_ARGS__& name() {                                          \
    if (name##_ == __VA_ARGS__{}) Decode(#name);                       \
    return name##_;                                                    \
  }                                                                    \
  void Set##name(__VA_ARGS__ value) {                                  \
    Forget(#name);                                                     \
    name##_ = std::move(value);                                        \
  }                                                                    \
                                                                       \
 private:                                                              \
  __VA_ARGS__ name##_ = {}

// pet_map(): the rows of a table, or of one list in it, by one of their fields. Made on first use from the
// rows that are there then. Two rows with the same id leave it none.
#define BY_ID(name, Row, rows, id)                                     \
 public:                                                               \
  template <class Table>                                               \
  static void DescribeMember(::engine::Line<__LINE__>, Table& table) { \
    table.AddField(#name, &Self::name##_);                             \
  }                                                                    \
  const Map<int, Ref<Row>>& name() {                                   \
    if (name##_.IsNone()) BuildMap(#name, #rows, #id);                 \
    return name##_;                                                    \
  }                                                                    \
                                                                       \
 private:                                                              \
  Map<int, Ref<Row>> name##_

class SD_AllSeeds : public Base_SeedData {
  TYPE(SD_AllSeeds, Base_SeedData)

  // Pets.
  TABLE(pet, List<Ref<SD_Pet>>);
  TABLE(petfamily, List<Ref<SD_PetFamily>>);
  TABLE(petLevel, List<Ref<SD_PetLevel>>);
  TABLE(petUpStar, List<Ref<SD_PetUpStar>>);
  TABLE(petUpStarAdd, Map<int, Ref<SD_PetUpStarAdd>>);
  TABLE(petEvolution, Map<int, Ref<SD_petEvolution>>);
  TABLE(PetMoney, Ref<SD_PetMoney>);
  TABLE(Train, List<Ref<SD_Train>>);
  TABLE(Succession, Ref<SD_Succession>);
  BY_ID(pet_map, SD_Pet, pet, pId);
  BY_ID(petLevel_map, SD_PetLevel, petLevel, pLevel);
  BY_ID(petUpStar_map, SD_PetUpStar, petUpStar, rare);

  // Skills, research, contracts.
  TABLE(Skill, List<Ref<SD_Skill>>);
  TABLE(bdskill, List<Ref<SD_BdSkill>>);
  TABLE(Tech, List<Ref<SD_Tech>>);
  TABLE(Contract, List<Ref<SD_Contract>>);
  TABLE(roleSkill, List<Ref<SD_RoleSkill>>);
  TABLE(roleSkillOther, Ref<SD_RoleSkillOther>);
  BY_ID(skill_map, SD_Skill, Skill, skillId);
  BY_ID(bdSkill_map, SD_BdSkill, bdskill, bdsId);
  BY_ID(Contract_map, SD_Contract, Contract, contractId);
  BY_ID(roleSkill_map, SD_RoleSkill, roleSkill, Id);

  // Dragons.
  TABLE(dragon_venation, List<Ref<SD_DragonVenation>>);
  TABLE(dragon_evolution, List<Ref<SD_DragonEvolution>>);
  TABLE(dragon_clone, List<Ref<SD_DragonClone>>);
  TABLE(dragonOther, Ref<SD_DragonOther>);
  BY_ID(DragonVenation_map, SD_DragonVenation, dragon_venation, vId);
  BY_ID(dragon_evolution_map, SD_DragonEvolution, dragon_evolution, pId);

  // Talents, gems, artifacts.
  TABLE(Gift, Ref<SD_Gift>);
  TABLE(GiftLevel, List<Ref<SD_GiftLevel>>);
  TABLE(GiftColor, List<Ref<SD_GiftColor>>);
  TABLE(GiftStuff, List<Ref<SD_GiftStuff>>);
  TABLE(Gem, Ref<SD_Gem>);
  TABLE(gemCompose, Ref<SD_GemCompose>);
  TABLE(GemMachineSeed, List<Ref<SD_GemMachine>>);
  TABLE(Artifacts, Ref<SD_Artifact>);
  BY_ID(giftFormula_map, SD_GiftFormula, Gift.Formula, color);
  BY_ID(giftLevel_map, SD_GiftLevel, GiftLevel, gLevel);
  BY_ID(giftColor_map, SD_GiftColor, GiftColor, Color);
  BY_ID(GiftStuff_map, SD_GiftStuff, GiftStuff, giftStuffId);
  BY_ID(gem_map, SD_GemItem, Gem.Item, GemId);
  BY_ID(gemComposeFormula_map, SD_GemComposeFormula, gemCompose.formulas, GemId);
  BY_ID(artifactLevel_map, SD_ArtifactLevel, Artifacts.Level, aLevel);
  BY_ID(artifactForge_map, SD_ArtifactForge, Artifacts.Forge, id);

  // Getting pets.
  TABLE(petFragment, List<Ref<SD_PetFragment>>);
  TABLE(PetHunter, Ref<SD_PetHunter>);
  TABLE(PetCatch, Ref<SD_PetCatch>);
  TABLE(MonBall, List<Ref<SD_MonBall>>);
  TABLE(catchCat, Map<int, Ref<SD_CatchCat>>);
  TABLE(catchCatDesc, String);
  TABLE(catchCatDiff, String);
  TABLE(petExchange, Ref<SD_PetExchange>);
  TABLE(couplePet, List<Ref<SD_CouplePet>>);
  BY_ID(petFragment_map, SD_PetFragment, petFragment, psId);
  BY_ID(couplePet_map, SD_CouplePet, couplePet, Id);

  // The village. Each building is in one of five tables; buidings_map has them all, a later one wins.
  TABLE(habitats, List<Ref<SD_Building>>);
  TABLE(buildings, List<Ref<SD_Building>>);
  TABLE(farms, List<Ref<SD_Building>>);
  TABLE(ornamental, List<Ref<SD_Building>>);
  TABLE(roadblock, List<Ref<SD_Building>>);
  TABLE(crops, List<Ref<SD_Crop>>);
  TABLE(initBuildingLimit, List<Ref<SD_InitBuildingLimit>>);
  TABLE(exStone, Ref<SD_ExStone>);
  TABLE(Residence, Ref<SD_Residence>);
  TABLE(NPC, List<Ref<SD_NPC>>);
  TABLE(Nation, List<Ref<SD_Nation>>);
  BY_ID(crops_map, SD_Crop, crops, cId);

  // The player.
  TABLE(UserUpLevel, Ref<SD_UserUpLevel>);
  TABLE(VipPrivilege, List<Ref<SD_VipPrivilege>>);
  TABLE(Mission, Ref<SD_Mission>);
  TABLE(DailyTarget, Ref<SD_DailyTarget>);
  TABLE(Identify, List<Ref<SD_Identify>>);
  TABLE(StuffKnapsack, Ref<SD_StuffKnapsack>);
  TABLE(freeCDTime, int);  // a wait of at most this many seconds can be ended for free
  TABLE(mapServer, String);
  BY_ID(VipPrivilege_map, SD_VipPrivilege, VipPrivilege, vipLevel);
  BY_ID(identify_map, SD_Identify, Identify, id);

  // Dungeons. The difficulties are 0 (PT), 1 (H) and 2 (M).
  TABLE(Dungeon, Ref<SD_Dungeon>);
  TABLE(Furnace, Ref<SD_Furnace>);
  TABLE(gate, Ref<SD_Gate>);
  BY_ID(dunArea_map, SD_DunArea, Dungeon.dunArea, AreaId);
  BY_ID(dunDungeon_map_PT, SD_DunDungeon, Dungeon.dungeon, DunId);
  BY_ID(dunDungeon_map_H, SD_DunDungeon, Dungeon.dungeon1, DunId);
  BY_ID(dunDungeon_map_M, SD_DunDungeon, Dungeon.dungeon2, DunId);
  BY_ID(dunEnemy_map, SD_DunEnemy, Dungeon.dunEnemy, EnemyId);
  BY_ID(furnaceDoor_map, SD_FurnaceDoor, Furnace.furnaceDoor, AreaId);
  BY_ID(furnaceDungeon_map, SD_DunDungeon, Furnace.furnace, DunId);

  // Competition and company.
  TABLE(csfight, Ref<SD_CsFight>);
  TABLE(NewFight, Ref<SD_NewFight>);
  TABLE(MasterFight, Ref<SD_MasterFight>);
  TABLE(ladder, List<Ref<SD_Ladder>>);
  TABLE(ladderOther, Ref<SD_LadderOther>);
  TABLE(ladderLeague, List<Ref<SD_LadderLeagueReward>>);
  TABLE(cschat, Ref<SD_CsChat>);
  TABLE(couple, Ref<SD_Couple>);
  TABLE(guild, Ref<SD_Guild>);
  TABLE(gboss, Ref<SD_GBoss>);
  TABLE(Mentor, Ref<SD_Mentor>);

  // Side activities.
  TABLE(Worship, Ref<SD_Worship>);
  TABLE(Fruit, Ref<SD_Fruit>);
  TABLE(MagicSpace, Ref<SD_MagicSpace>);
  TABLE(Meditation, Ref<SD_Meditation>);
  TABLE(Mine, Ref<SD_Mine>);
  TABLE(actMine, Ref<SD_ActMine>);
  TABLE(Treasure, Ref<SD_Treasure>);
  TABLE(escort, Ref<SD_Escort>);
  TABLE(Breed, Ref<SD_Breed>);
  TABLE(LevelRush, Map<int, Ref<SD_LevelRush>>);
  TABLE(Yellow, Ref<SD_Yellow>);
  TABLE(flower, Ref<SD_Flower>);
  BY_ID(breedCellFBPrice_map, SD_BreedCellFBPrice, Breed.CellFBPrice, index);

 public:
  using DungeonGroups = Map<int, List<Ref<SD_DunDungeon>>>;

  // What is not decoded yet. Whoever makes the container puts the document here, and nothing else does.
  BonDocument __lazy = nullptr;

  const Map<int, Ref<SD_Building>>& buidings_map();
  const Map<int, Ref<SD_EscortNPC>>& EscortNPC_map();     // by place; puts the table in order of Id
  Map<int, Ref<SD_DunDungeon>> dunDungeon_map(int diff);  // a new empty one for another difficulty
  const DungeonGroups& dunGroupByArea_map_PT();           // an area's dungeons in order of DunId
  const DungeonGroups& dunGroupByArea_map_H();
  const DungeonGroups& dunGroupByArea_map_M();

  void UnLazy();  // decodes every table now

 private:
  void Decode(std::string_view name);
  void Forget(std::string_view name) {
    if (!__lazy.IsNone()) __lazy.Remove(name);
  }
  ListBase* FindRows(std::string_view path);  // "Gem", or "Gem.Item"
  void BuildMap(std::string_view map, std::string_view path, std::string_view id);
  const DungeonGroups& Group(DungeonGroups& groups, List<Ref<SD_DunDungeon>> SD_Dungeon::* rows);

  Map<int, Ref<SD_Building>> buidings_map_;
  Map<int, Ref<SD_EscortNPC>> EscortNPC_map_;
  DungeonGroups dunGroupByArea_map_PT_, dunGroupByArea_map_H_, dunGroupByArea_map_M_;
};

#undef TABLE
#undef BY_ID

}  // namespace game
