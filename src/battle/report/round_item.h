// One entry of a battle report: a new round, what a pet or a trainer does, or what a state does.
//
// Numbers that the report leaves out are -1, unless another default is given here. A state of 1 begins, one
// of 0 ends.
#pragma once

#include <vector>

#include "core/bon/bon.h"
#include "engine/object/object.h"

namespace game {

class FightReportPet;
class FightScreenMonster;
class SD_Pet;

// What a pet starts with.
class FightMonsterStartData : public Object {
 public:
  int hpMax = 0;
  String name;
  int level = 0;
  int resId = 0;
  int qiShi = 0;
  int jueZhaoId = 0;
  int ZhiYeId = 0;
  int hp = 0;
  int hpRemain = 0;  // at the end of the battle

  void InitWithJson(const BonDocument& element);  // of a pet that appears in the middle of a battle
  void InitWithJson(const FightReportPet& pet);
  Ref<SD_Pet> GetPetSeed() const;
  void InitFingthMonster(FightScreenMonster& monster) const;
};

// Who acts.
class FightFrom : public Object {
 public:
  int side = 0;  // 0 is A, 1 is B
  int qishi = -1;
  int index = 0;       // slot
  int JueZhaoId = -1;  // -1: a normal attack
  int bati = -1;       // super-armour, and which one
  int batiType = -1;
  int jueduifangyu = -1;
  int yinshen = -1;
  bool isHpChanged = false;
  int hp = 0;
  int rsID = -1;
  int cd = -1;
  int Silence = -1;  // 0: the trainer's skill was silenced and does nothing

  void Parse(const BonDocument& from);
};

// Who is hit back.
class FanJiItem : public Object {
 public:
  int Side = 0;
  int Index = 0;
  int HP = 0;
  int Yun = 0;

  void Parse(const BonDocument& element);
};

// Who is affected, and how.
class FightTo : public Object {
 public:
  int side = -1;  // plays as B
  int qishi = -1;
  bool qishiChanged = false;
  int index = 0;
  int indexTo = 0;  // where a new or revived pet stands
  int hp = 0;
  bool hpChanged = false;
  int baoji = 0, shanbi = 0, gedang = 0, fanji = 0;
  int shui = -1, yun = -1, zhongdu = -1, mabi = -1, huifu = -1, pgpf = -1, kongzhi = -1, huDun = -1;
  int Link = -1, JF = -1, shiMing = -1, shiHua = -1, zhuoshang = -1, liuxue = -1;
  int JueDuiFangYu = -1, YinShen = -1;
  int buffId = -1;
  int yueshi = -1, fangyu = -1;
  int JiangFangYu = 0, GongJi = 0;
  int bati = -1;
  int batiType = 0;
  std::vector<Ref<FanJiItem>> fanjiItems;
  int Silence = -1;
  int FenShen = -1;
  Ref<FightMonsterStartData> startData;  // of the pet that appears at `indexTo`
  int FengYin = 0;
  int ShiFuHuDun = -1;
  int Dong = -1;
  int jiaGong = -1, jiaFang = -1, jiaGF = -1, jiangGong = -1, jiangFang = -1, jiangGF = -1;  // never given

  virtual void Parse(const BonDocument& element) { BaseParse(*this, element); }
  static void BaseParse(FightTo& to, const BonDocument& element);
  bool GeDang() const { return gedang != 0; }
  bool BaoJi() const { return baoji != 0; }
  bool ShanBi() const { return shanbi != 0; }
  bool FanJi() const { return fanji != 0; }
};

// Of the trainer's skill that creates a phantom.
class FightToCreate9502 : public FightTo {
 public:
  void Parse(const BonDocument& element) override;
};

class RoundItem : public Object {
 public:
  int rsSkill = -1;  // 1: a trainer's skill
  int buffer = -1;
  int rSkillBuff = -1;
  int round = -1;  // from 1: this round begins
  Ref<FightFrom> from;
  std::vector<Ref<FightTo>> tos;

  void Parse(const BonDocument& entry);
  bool isClearBuff() const { return rSkillBuff == 0 || buffer == 0; }
  bool isDoBuff() const { return rSkillBuff == 1 || buffer == 1; }
};

}  // namespace game
