// What raises pets beside their levels: techs, soul contracts and dragon veins.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_Contract;
class SD_Tech;

class TD_Tech : public Base_TickData {
  TYPE(TD_Tech, Base_TickData)
  RECORD_KEY(techId)
  FIELD(techId, int);
  FIELD(techLevel, int);

  Ref<SD_Tech> GetSeed() const;  // none when the tables have no such tech
};

class TD_Contract : public Base_TickData {
  TYPE(TD_Contract, Base_TickData)
  RECORD_KEY(uId, mypId)
  FIELD(uId, int);
  FIELD(mypId, int);
  FIELD(contractId, int);

  Ref<SD_Contract> Seed() const;
  String Name() const;
  int 生命() const;  // of all contract levels up to its own
};

// What the unlocked nodes of a pet's vein map give.
class TD_DragonVenation : public Base_TickData {
  TYPE(TD_DragonVenation, Base_TickData)
  RECORD_KEY(uId, mypId)
  FIELD(uId, int);
  FIELD(items, String);
  FIELD(mypId, int);
  FIELD(vId, int);         // next node of the vein map
  FIELD(vBeiDongId, int);  // 1000 + the next node of the passive-skill map
  FIELD(HP, int);
  FIELD(WuLi, int);
  FIELD(JueJi, int);
  FIELD(FaShu, int);
  FIELD(PG, int);
  FIELD(FG, int);
  FIELD(JG, int);
  FIELD(PF, int);
  FIELD(FF, int);
  FIELD(JF, int);
  FIELD(GeDang, int);
  FIELD(MingZhong, int);
  FIELD(ShanBi, int);
  FIELD(BaoJi, int);
  FIELD(PoJi, int);
  FIELD(RenXing, int);
  FIELD(BiSha, int);
  FIELD(JueZhaoId, int);  // active skill in place of the species' one, 0 for none
  FIELD(BeiDong1, int);
  FIELD(BeiDong2, int);
  FIELD(BeiDong3, int);
  FIELD(BeiDong4, int);
};

}  // namespace game
