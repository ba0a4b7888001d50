// Dungeons in three difficulties, the furnace tower and the gate.
#pragma once

#include <optional>
#include <vector>

#include "core/reflect/base_data.h"

namespace game {

// One thing that a stage may drop.
struct SD_DunDrop {
  // CreateListFromStr fills the members by position, so their order must stay that of the text.
  int rate = 0;
  int sdId = 0;  // of a row of GiftStuff
  int min = 0;
  int max = 0;

  // An entry with fewer than four numbers is reported and left out, so the list can be shorter
  // than the text.
  static std::vector<SD_DunDrop> CreateListFromStr(const String& drops);  // "rate,stuff id,min,max|…"
};

// Stages refer to these rows by the first number of each entry in Enemys.
class SD_DunEnemy : public Base_SeedData {
  TYPE(SD_DunEnemy, Base_SeedData)
  FIELD(EnemyId, int);
  FIELD(pId, int);
  FIELD(pLevel, int);
  FIELD(ZhiYe, int);
  FIELD(JueZhaoId, int);
  FIELD(HP, int);
  FIELD(QiShi, int);
  FIELD(PuTongGongJi, int);
  FIELD(JueJiGongJi, int);
  FIELD(FaShuGongJi, int);
  FIELD(PuTongFangYu, int);
  FIELD(JueJiFangYu, int);
  FIELD(FaShuFangYu, int);
  FIELD(BaoJi, int);
  FIELD(MingZhong, int);
  FIELD(PoJi, int);
  FIELD(BiSha, int);
  FIELD(RenXing, int);
  FIELD(ShanBi, int);
  FIELD(GeDang, int);
};

class SD_DunArea : public Base_SeedData {
  TYPE(SD_DunArea, Base_SeedData)
  FIELD(mapId, int);
  // Serves twice: stages point to their area by it, and Name_EX looks up the area's name under the
  // same id.
  FIELD(AreaId, int);
  FIELD(desc, String);

  String Name_EX() const;
};

// A stage.
class SD_DunDungeon : public Base_SeedData {
  TYPE(SD_DunDungeon, Base_SeedData)
  FIELD(AreaId, int);
  // The tens digit carries meaning, see IsHeroDun, so ids cannot be renumbered freely.
  FIELD(DunId, int);
  // Name_EX finds the name by this id, not by DunId.
  FIELD(NameId, int);
  FIELD(HeroId, int);
  FIELD(DunLevel, int);
  FIELD(Enemys, String);  // "enemy id,position|…"
  FIELD(Drops, String);   // see SD_DunDrop
  FIELD(Money, int);
  FIELD(Food, int);
  // GetMoJingString shows this amount.
  FIELD(YueLi, int);
  FIELD(Exp, int);

  String Name_EX() const;
  // True when the tens digit is 8 or 9: 1285 / 10 is 128, whose last digit is 8, so it is a hero
  // stage; 1275 gives 7 and is not.
  bool IsHeroDun() const { return DunId / 10 % 10 > 7; }
  // diff is an index into SD_Dungeon::dunDiff, from 0. The cost depends on the difficulty alone
  // and is the same for every stage.
  int ManaCost(int diff) const;
  int Star3Reward(int diff) const;
  // The references point into this row, so they must not outlive it.
  const std::vector<SD_DunDrop>& DropDatas() const;      // this and the next are read once
  const Map<int, Ref<SD_DunEnemy>>& EnemyDatas() const;  // by position
  String GetExpString() const;
  String GetMoJingString() const;
  String GetMoneyString() const;
  String GetItemTitleString() const;
  String GetItemString() const;
  Ref<SD_DunArea> GetArea() const;

 private:
  // Derived from Drops and Enemys, hence not declared as fields. They are mutable because const
  // methods fill them, and a later change to either text does not reach them.
  mutable std::optional<std::vector<SD_DunDrop>> dropDatas_;
  mutable Map<int, Ref<SD_DunEnemy>> enemyDatas_;
};

// A row does not hold its own difficulty; that is its place in SD_Dungeon::dunDiff. Reordering the
// list changes what each difficulty costs and gives.
class SD_DunDiff : public Base_SeedData {
  TYPE(SD_DunDiff, Base_SeedData)
  FIELD(mana, int);
  FIELD(star3Reward, int);
};

// Areas, stages and enemies come in three sets, without a suffix and with 1 and 2, while dunDiff
// is one list for them all.
class SD_Dungeon : public Base_SeedData {
  TYPE(SD_Dungeon, Base_SeedData)
  FIELD(dunArea, List<Ref<SD_DunArea>>);
  FIELD(dungeon, List<Ref<SD_DunDungeon>>);
  FIELD(dunEnemy, List<Ref<SD_DunEnemy>>);
  FIELD(dunArea1, List<Ref<SD_DunArea>>);
  FIELD(dungeon1, List<Ref<SD_DunDungeon>>);
  FIELD(dunEnemy1, List<Ref<SD_DunEnemy>>);
  FIELD(dunArea2, List<Ref<SD_DunArea>>);
  FIELD(dungeon2, List<Ref<SD_DunDungeon>>);
  FIELD(dunEnemy2, List<Ref<SD_DunEnemy>>);
  FIELD(dunExpDoubDesc, String);
  FIELD(dunStuffCandyDesc, String);
  FIELD(dunDiff, List<Ref<SD_DunDiff>>);
};

class SD_FurnaceDoor : public Base_SeedData {
  TYPE(SD_FurnaceDoor, Base_SeedData)
  FIELD(AreaId, int);
  FIELD(desc, String);
  FIELD(level, int);

  String Name() const;
  // Matches stages to this door by an equal AreaId, and builds a new list on every call.
  List<Ref<SD_DunDungeon>> Floors() const;
};

class SD_Furnace : public Base_SeedData {
  TYPE(SD_Furnace, Base_SeedData)
  FIELD(furnace, List<Ref<SD_DunDungeon>>);
  FIELD(furnaceDoor, List<Ref<SD_FurnaceDoor>>);
  // SD_DunDungeon::EnemyDatas does not search this list itself but asks dunEnemy_map(), so a
  // furnace stage finds its enemies only if that map holds them.
  FIELD(furnaceEnemy, List<Ref<SD_DunEnemy>>);
};

class SD_Gate : public Base_SeedData {
  TYPE(SD_Gate, Base_SeedData)
  FIELD(dun, List<Ref<SD_DunDungeon>>);
  FIELD(enemy, List<Ref<SD_DunEnemy>>);
};

}  // namespace game
