// One reward of the treasure map: "gold|500", or an item and its count "1203|2".
#pragma once

#include "core/game.h"
#include "engine/object/type.h"

namespace game {

class TreasureMapRewardMember : public Object {
  TYPE(TreasureMapRewardMember, Object)
  FIELD(rewardType, String);  // lower case
  FIELD(num, int);

  // False, and nothing changed, when the entry cannot be read. The second takes "gold,500".
  bool Construct(const String& param) { return Read(param, '|'); }
  bool Construct2(const String& param) { return Read(param, ','); }

  bool isGold() const { return isThis("gold"); }
  bool isEXP() const { return isThis("exp"); }
  bool is魔晶() const { return isThis("yueli"); }
  bool is声望() const { return isThis("reputation"); }
  bool is体力() const { return isThis("mana"); }
  bool is灵识() const { return isThis("soul"); }
  bool is食物() const { return isThis("food"); }
  bool is钻石() const { return isThis("diamond"); }
  bool 怪兽球() const { return isThis("monball"); }
  bool isProp() const;
  int getItemID() const;
  bool isThis(const String& key) const { return rewardType == key; }
  String GetName() const;

 private:
  bool Read(std::string_view entry, char separator);
};

}  // namespace game
