// One pet that the player owns.
#pragma once

#include <array>

#include "core/reflect/base_data.h"
#include "core/reflect/dirty.h"
#include "data/player/attribute.h"
#include "data/player/pet_gift.h"
#include "data/rules/pets.h"

namespace game {

class RE_Building;
class SD_BdSkill;
class SD_Contract;
class SD_Pet;
class SD_PetLevel;
class SD_Skill;
class TD_Artifact;
class TD_Building;
class TD_Contract;
class TD_DragonVenation;
class TD_Gem;

class TD_Pet : public Base_TickData, public IListViewItemDataDirtyable {
  TYPE(TD_Pet, Base_TickData)
  RECORD_KEY(uId, mypId)
  FIELD(zOnUI, float);  // depth of its row in the habitat panel
  FIELD(uId, int);
  FIELD(mypId, int);  // this pet; pId is its species
  FIELD(pId, int);
  FIELD(pLevel, int);
  FIELD(pLevelExp, int);
  FIELD(dateline, int);
  FIELD(pStatusHabitat, int);
  FIELD(pStatusFormation, int);
  FIELD(pStatusTemp, int);
  FIELD(mybId, int);                             // habitat it lives in
  FIELD(petGift, Map<String, Ref<TD_PetGift>>);  // talents by attribute: "HP", "PG", ...
  FIELD(WuLi, int);                              // trained, like the next two
  FIELD(JueJi, int);
  FIELD(FaShu, int);
  FIELD(Succession, int);  // 1, or the species that received its progress
  FIELD(Inherit, int);     // 1, or the species that it inherited from
  FIELD(starLevel, int);   // from 1; 0 counts as 1
  FIELD(petNum, int);      // spare copies of the species
  FIELD(deltaNum, int);

  using GiftType = TD_PetGift::GiftType;
  static inline bool hasFixdPetOnce = false;  // in this run

  // What belongs to it, found in the player's record and the tables at each call.
  Ref<SD_Pet> Seed() const;
  Ref<SD_PetLevel> PetLevel() const;
  Ref<TD_DragonVenation> DragonVenation() const;
  Ref<TD_Building> Habitat() const;
  List<Ref<TD_Gem>> 宝石() const;
  List<Ref<TD_Gem>> 宝石With位置() const;  // 8 slots, none where there is no gem
  List<Ref<TD_Artifact>> 神器() const;
  Ref<TD_Artifact> Get此类型神器(int artifactsId) const;
  Ref<SD_Skill> 主动技() const;
  List<Ref<SD_BdSkill>> 被动技() const;
  Ref<TD_Contract> Contract() const;
  int ContractLevel() const;  // place in the list of contracts; 0 without one, -1 for an unknown one
  String ContractName() const;
  Ref<SD_Contract> ContractSeed() const;
  Ref<SD_Contract> NextContractSeed() const;  // none after the last

  bool is继承() const { return Inherit != 0; }
  bool is传承() const { return Succession != 0; }
  int 继承者() const { return Inherit; }
  int 传承者() const { return Succession; }
  void Set继承者(int species) { Inherit = species; }
  void Set传承者(int species) { Succession = species; }

  bool 可以分解() const;
  bool 已有此类宝石(const Ref<TD_Gem>& gem, const Ref<TD_Gem>& gem排除) const;
  static bool IsOwned(int pid);
  // Tells the server of species that are held, but were never noted as owned. Defined in hud/.
  static void FixPetOnce();

  // Strength. A star level below 1 becomes 1 in the record once any of these is asked for.
  int 武力();
  int 绝技();
  int 法术();
  int 星级生命加成();
  int 星级武力加成();
  int 星级法术加成();
  int 星级绝技加成();
  int 职业等级加成_生命() const;
  int 职业等级加成_攻击(bool is普通攻击) const;
  int Value(Attribute attribute);
  std::array<int, kAttributeCount> Attributes();  // all of them, at little more than the cost of one
  ATTRIBUTES

  // Levels, stars, training and income.
  bool 已满级() const;
  void Get吸收经验后信息(int64_t exp, int& newLevel, int64_t& newLevelExp) const;
  int Get吸收经验后等级(int64_t exp) const;
  int Get喂食后等级() const;
  bool 能被喂食() const;  // no pet grows above its owner's level
  // These two change the record ahead of the server's answer; the flags are set, never cleared.
  void 吸收经验(int exp, bool& hasLevelup, bool& needEff);
  void 喂食(bool& hasLevelup, bool& needEff, int count);
  int Get升星怪兽花费() const;
  int Get升星魔晶花费() const;
  bool is可以升星() const;
  int 升星生命加成();
  int 升星武力加成();
  int 升星法术加成();
  int 升星绝技加成();
  int TrainMax() const { return PetRules::TrainedAtMost(pLevel); }
  int TrainGold() const { return PetRules::TrainingGold(pLevel); }
  int 小时产量();  // gold an hour in a habitat
  // For requests that change a level: who stands beside its habitat. Defined in village/.
  List<Ref<RE_Building>> Get升级影响的建筑() const;

  // Talents. A pet that lacks the talent answers 0 and false.
  const char* GerGiftTypeString(GiftType giftType) const;
  Ref<TD_PetGift> GetGift(GiftType giftType) const;
  String GetGiftName(GiftType giftType) const;
  int GetGift升级花费(GiftType giftType) const;
  int GetGift效果(GiftType giftType) const;
  int GetGift下级效果(GiftType giftType) const;
  int GetGift下品效果(GiftType giftType) const;
  bool Gift是否能升级(GiftType giftType) const;
  bool Gift是否能提升(GiftType giftType) const { return Gift是否能升级(giftType); }
  int Gift强化等级(GiftType giftType) const;  // that the pet needs; 0: there is no better grade
  bool Gift是否能强化(GiftType giftType) const;

 private:
  int Star() { return starLevel = starLevel < 1 ? 1 : starLevel; }
};

}  // namespace game
