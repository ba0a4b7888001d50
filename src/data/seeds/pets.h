// Pet species, their levels and stars, the market price of their income, training and succession.
#pragma once

#include <array>

#include "core/reflect/base_data.h"
#include "engine/geometry.h"

namespace game {

class SD_PetFamily : public Base_SeedData {
  TYPE(SD_PetFamily, Base_SeedData)
  FIELD(pFamilyId, int);
  FIELD(mId, int);
  FIELD(mcId, int);
};

// A species.
class SD_Pet : public Base_SeedData {
  TYPE(SD_Pet, Base_SeedData)
  FIELD(pFamilyId, int);  // race
  FIELD(pId, int);
  FIELD(pBase, int);     // orange species with the same one are stages of one evolution line
  FIELD(rare, int);      // 4 = orange; indexes the rarity colours
  FIELD(takeType, int);  // how it is obtained; 8 = dragon
  FIELD(reputation, int);
  FIELD(outputMoneyH, int);  // gold an hour in a habitat
  FIELD(isOnline, bool);
  FIELD(position, int);  // in battle; 2 = flying
  FIELD(ZhiYeId, int);   // one of SD_ZhiYe
  FIELD(HP, int);
  FIELD(WuLi, int);
  FIELD(JueJi, int);
  FIELD(FaShu, int);
  FIELD(JueZhaoId, int);  // its active skill
  FIELD(BaoJi, int);
  FIELD(MingZhong, int);
  FIELD(PoJi, int);
  FIELD(BiSha, int);
  FIELD(RenXing, int);
  FIELD(ShanBi, int);
  FIELD(GeDang, int);
  FIELD(QiShi, int);
  FIELD(BeiDong, String);  // ids of passive skills, "3001,3002"
  FIELD(age, int);         // stage of its evolution line
  FIELD(breed, String);    // "a:b;c:d", none when it cannot be bred

  String Name() const;
  bool is橙怪() const { return rare == 4; }
  bool IsDragon() const { return takeType == 8; }
  bool AttacksByMagic() const;  // by its class
  // Evolution along the line of species with the same pBase, by ascending age.
  bool is橙怪可进化() const;
  int is橙怪进化星级要求() const;
  int is橙怪进化金币花费() const;
  int is橙怪进化魔晶花费() const;
  bool is橙怪满足星级进化条件(int starLv) const;
  Ref<SD_Pet> is橙怪进化后种子() const;  // the next stage, or none
  List<Ref<SD_Pet>> is橙怪进化列表() const;
  int 小时产量(int level, int starLevel) const;
  int Get血脉ID() const { return pId - age + 10001; }  // its bloodline item
};

// What feeding gives and costs at a level, and what the next level needs.
class SD_PetLevel : public Base_SeedData {
  TYPE(SD_PetLevel, Base_SeedData)
  FIELD(pLevel, int);
  FIELD(feedExp, int);
  FIELD(feedGoods, int);
  FIELD(upLevelExp, int);
};

// What the step from one stage (age) to the next needs; Gold in units of 10000.
class SD_petEvolution : public Base_SeedData {
  TYPE(SD_petEvolution, Base_SeedData)
  FIELD(starLv, int);
  FIELD(Gold, int);
  FIELD(YueLi, int);
};

// What a star costs species of one rarity: spare copies, and crystals.
class SD_PetUpStar : public Base_SeedData {
  TYPE(SD_PetUpStar, Base_SeedData)
  FIELD(rare, int);
  FIELD(star1, int);
  FIELD(YueLi1, int);
  FIELD(star2, int);
  FIELD(YueLi2, int);
  FIELD(star3, int);
  FIELD(YueLi3, int);
  FIELD(star4, int);
  FIELD(YueLi4, int);
  FIELD(star5, int);
  FIELD(YueLi5, int);
  FIELD(star6, int);
  FIELD(YueLi6, int);
  FIELD(star7, int);
  FIELD(YueLi7, int);
  FIELD(star8, int);
  FIELD(YueLi8, int);

  static constexpr int starLevelMax() { return 9; }
  int Get怪兽花费(int starLv) const;  // 0 outside 1 to 8
  int Get魔晶花费(int starLv) const;
};

// What a pet of this star has on top of its species, and its gold an hour.
class SD_PetUpStarAdd : public Base_SeedData {
  TYPE(SD_PetUpStarAdd, Base_SeedData)
  FIELD(starLv, int);
  FIELD(WuLi, int);
  FIELD(JueJi, int);
  FIELD(FaShu, int);
  FIELD(HP, int);
  FIELD(money, int);
};

class SD_PetMoney : public Base_SeedData {
  TYPE(SD_PetMoney, Base_SeedData)
  FIELD(X, int);  // percent of the base income for each level
  FIELD(starLevelAddRate, String);

  int Get星级产量比例(int startLevel) const;  // gold an hour, added
};

class SD_Train : public Base_SeedData {
  TYPE(SD_Train, Base_SeedData)
  FIELD(trainId, int);
  FIELD(valueMin, int);
  FIELD(FBPrice, int);
};

class SD_SuccessionFBSuccession : public Base_SeedData {
  TYPE(SD_SuccessionFBSuccession, Base_SeedData)
  FIELD(pLevel_B, int);
  FIELD(gLevel_B, int);
  FIELD(gColor_B, int);
  FIELD(WuLi, int);
  FIELD(JueJi, int);
  FIELD(FaShu, int);
  FIELD(contract, int);
  FIELD(M, int);
  FIELD(N, int);
};

class SD_SuccessionSuccession : public Base_SeedData {
  TYPE(SD_SuccessionSuccession, Base_SeedData)
  FIELD(pLevel_B, int);
  FIELD(gLevel_B, int);
  FIELD(gColor_B, int);
  FIELD(WuLi, int);
  FIELD(JueJi, int);
  FIELD(FaShu, int);
  FIELD(contract, int);
  FIELD(M, int);
  FIELD(N, int);
  FIELD(O, int);
};

class SD_Succession : public Base_SeedData {
  TYPE(SD_Succession, Base_SeedData)
  FIELD(gLevel, int);
  FIELD(FBSuccession, Ref<SD_SuccessionFBSuccession>);
  FIELD(Succession, Ref<SD_SuccessionSuccession>);
};

class SD_PetDecompose : public Base_SeedData {
  TYPE(SD_PetDecompose, Base_SeedData)
  FIELD(pId, int);
  FIELD(uniFrag, int);
};

class SD_PetKnapsack : public Base_SeedData {
  TYPE(SD_PetKnapsack, Base_SeedData)
  FIELD(start, int);
  FIELD(end, int);
  FIELD(FBPrice, int);
};

class SD_PetTrade : public Base_SeedData {
  TYPE(SD_PetTrade, Base_SeedData)
  int Get冷确倒计时() const;  // seconds left of the player's pet-trade cooldown; negative once it is over
};

class SD_TradePetPrice : public Base_SeedData {
  TYPE(SD_TradePetPrice, Base_SeedData)
  FIELD(A, int);
  FIELD(B, int);

  int getMoney(int reputation) const { return A * reputation + B; }
};

// Colours by rarity, from 0.
struct SD_Color {
  static constexpr Colour rare1{0, 0.69803923f, 0.03137255f};
  static constexpr Colour rare2{0, 0.40392157f, 0.7764706f};
  static constexpr Colour rare3{0.98039216f, 0.023529412f, 0.69803923f};
  static constexpr Colour rare4{0.96862745f, 0.31764707f, 0.03137255f};
  static constexpr Colour rare5{255, 255, 0};
  static constexpr Colour rare6{0, 1, 0.03137255f};
  static constexpr Colour rare7{0, 0.5f, 1};
  static constexpr Colour rare8 = rare3;
  static constexpr Colour rare9 = rare4;
  static constexpr Colour rare10{255, 255, 0};
  static constexpr std::array<Colour, 7> rareColors = {Colour{}, rare1, rare2, rare3, rare4, rare5, rare5};
  static constexpr std::array<Colour, 7> rareColors2 = {Colour{}, rare6, rare7, rare8, rare9, rare10, rare10};
};

// Classes of pets, the values of ZhiYeId.
struct SD_ZhiYe {
  static constexpr int Zhiye_剑灵 = 1;
  static constexpr int Zhiye_飞羽 = 2;
  static constexpr int Zhiye_武圣 = 3;
  static constexpr int Zhiye_将星 = 4;
  static constexpr int Zhiye_术士 = 5;
  static constexpr int Zhiye_幻兽 = 6;
};

}  // namespace game
