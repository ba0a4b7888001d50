// Gems, the search for them, and the merchant's machine.
#pragma once

#include "core/reflect/base_data.h"
#include "data/player/attribute.h"
#include "data/rules/gem_hunt.h"

namespace game {

class SD_GemItem;
class SD_GemMachine;

// One line of what a gem does, with its value now and at the next level.
class GemFunctionItem : public Object {
  TYPE(GemFunctionItem, Object)
  GemFunctionItem() = default;
  GemFunctionItem(String text, String now, String next)
      : name(std::move(text)), curValue(std::move(now)), nextValue(std::move(next)) {}
  FIELD(name, String);
  FIELD(curValue, String);
  FIELD(nextValue, String);
};

class TD_Gem : public Base_TickData {
  TYPE(TD_Gem, Base_TickData)
  RECORD_KEY(uId, myGemId)
  FIELD(uId, int);
  FIELD(myGemId, int);
  FIELD(GemId, int);  // kind
  FIELD(exp, int);    // within the level
  FIELD(gLevel, int);
  FIELD(mypId, int);  // pet that wears it, 0 for none
  FIELD(index, int);  // slot on that pet, 0 to 7

  Ref<SD_GemItem> GetSeed() const;
  String Name() const;
  String GetColor() const;  // of its quality, "30e304"
  String NameWithColor() const;
  bool 已满级() const;
  int 升级经验值() const;  // missing for the next level
  int 溶解经验值() const;  // given when it is dissolved
  int Value(Attribute attribute) const { return ValueAt(attribute, gLevel); }
  ATTRIBUTES
  int 气势() const { return Value(Attribute::气势); }
  int 先攻() const { return 0; }
  List<Ref<GemFunctionItem>> 效果() const;
  String TotalDes() const;
  bool HaveSameType(const Ref<TD_Gem>& other) const;

 private:
  int ValueAt(Attribute attribute, int level) const;
  List<int> Levels() const;  // experience of each level of its quality
};

class TD_GemFind : public Base_TickData {
  TYPE(TD_GemFind, Base_TickData)
  RECORD_KEY()
  FIELD(NPCStatus, String);
  FIELD(exp, int);
  FIELD(GemIds, String);  // found and not yet picked up
  FIELD(times, int);
  FIELD(bLv1, int);
  FIELD(bLv2, int);

  List<int> GetFindGemTypes() const;  // of the player
  int FindGemCount() const { return GetFindGemTypes().Count(); }
  bool IsFull() const { return FindGemCount() >= GemHuntRules::kSpace; }
};

class TD_GemMachine : public Base_TickData {
  TYPE(TD_GemMachine, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(createDateline, int);
  FIELD(createLevel, int);
  FIELD(resetDateline, int);
  FIELD(drawTimes, int);
  FIELD(gems, String);
  FIELD(drawTotalTimes, int);

  Ref<SD_GemMachine> CurGemMachine() const;  // the tier that the player's level gives; none without tiers
  int GetRemainDay() const;
  int GetRemainCount() const;
  int GetPrice() const;
  bool IsFirst() const { return gems.IsEmpty(); }
  List<Ref<TD_Gem>> GetGems() const;  // what the tier offers; none without a tier
  // Whether the merchant is there. Asking renews a machine of a lower tier.
  bool IsShow();
  bool IsShow2();

 private:
  bool needsRenewal_ = false;
};

}  // namespace game
