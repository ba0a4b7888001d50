// What stands on the player's island, and what is put away.
#pragma once

#include <optional>

#include "core/reflect/base_data.h"
#include "engine/geometry.h"

namespace game {

struct BuildLevelUpNeed;
class SD_Building;

class TD_Building : public Base_TickData {
  TYPE(TD_Building, Base_TickData)
  RECORD_KEY(uId, mybId)
  static constexpr int kNoBuilding = -99999;

  FIELD_SET(OldBid, kNoBuilding, int);  // its type before the last change of type; kNoBuilding at first
  FIELD(uId, int);
  FIELD(mybId, int);
  FIELD(bId, int);  // row of the building table; negative while it is being built
  FIELD(bType, int);
  FIELD(bLevel, int);
  FIELD(landId, int);
  FIELD(coordinate, String);  // "x,y" in grid cells
  FIELD(finishDate, int);     // end of the running construction, upgrade or crop
  FIELD(inputcId, int);       // crop in the ground, 0 for none
  FIELD(isConfirm, int);      // 1 once the last construction or upgrade was confirmed
  FIELD(petNum, int);
  FIELD(settlementDate, int);
  FIELD(settlementMoney, int);  // gold in store at settlementDate
  FIELD(usedTimes, int);
  FIELD(exTimes, int);
  FIELD(exOutputMoney, int);   // gold store won by extensions
  FIELD(exCost, int);          // stones for the next extension
  FIELD(tempbuilding, int);    // kNoBuilding marks one that is being created
  FIELD(influenceRatio, int);  // percent, from decorations around it
  FIELD(seed, Ref<SD_Building>);

  bool IsBusy() const { return busy_; }  // with an animation or a request
  void SetIsBusy(bool busy) { busy_ = busy; }
  bool IsConfirm() const { return isConfirm == 1; }

  Ref<SD_Building> GetSeed() const;  // none when the tables have no such building, like the next two
  Ref<SD_Building> GetOldSeed() const;
  static Ref<SD_Building> GetBuildingSeed(int bId);
  int GetSkinLevel() const;  // the level it shows

  // The step from a level to the next; none above the last, and for texts that cannot be read.
  std::optional<BuildLevelUpNeed> GetLeveupParm(int tmpLevel) const;
  std::optional<BuildLevelUpNeed> GetLeveupParm() const;
  int getLvupLevel() const;
  int getLvupMoney() const;
  int getLvupFBMoney(int buildLevel = 0) const;
  // 0: yes; -1: no further level; -2, -3, -4: the player lacks level, gold, diamonds.
  int canUplevel() const;

  int getOutputMoneyFull() const;
  int outputMoneyFull() const { return getOutputMoneyFull(); }
  int getGrowthCycle() const;
  int getPetMaxNum() const;
  int GetOutputGoods() const;  // food that the planted crop will give

  Vec2 GetGPos() const;
  // Until the last of its moves is answered, it stands where the player has put it.
  void BeginMove(Vec2 cell);
  void EndMove() { --moves_; }
  Vec2 GetSize() const;  // in grid cells; 0 x 0 when the tables cannot be read
  Rect GetGridRect() const;

  int money怪兽组每小时产量() const;  // gold an hour of the player's pets in it
  int GetBuildMoney() const;          // gold it holds now

 private:
  std::optional<BuildLevelUpNeed> ReachedBy() const;  // the step that led to its level
  bool busy_ = false;
  int moves_ = 0;  // that wait for their answers
  Vec2 movedTo_;
};

// A building put away.
class TD_BuildingStore : public Base_TickData {
  TYPE(TD_BuildingStore, Base_TickData)
  RECORD_KEY(id)
  FIELD(id, int);
  FIELD(uId, int);
  FIELD(bId, int);
  FIELD(dateline, int);
};

// A habitat and the decorations around it, as reported to the server after a move.
class RE_Building : public Base_TickData {
  TYPE(RE_Building, Base_TickData)
  RECORD_KEY()
  FIELD(around, String);
  FIELD(mybId, int);
};

}  // namespace game
