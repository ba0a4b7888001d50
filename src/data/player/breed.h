// The hatchery and the meditation house.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_MeditationItem;

// One of the hatchery's four cells, as the screen shows it.
class BreedCellItem : public Object {
  TYPE(BreedCellItem, Object)
  FIELD(index, int);
  FIELD(opened, bool);
  FIELD(hasEgg, bool);
  FIELD(viewed, bool);
  FIELD(hatchedTime, int);
  FIELD(parentType, int);  // species, like petType
  FIELD(petType, int);

  int 孵化剩余时间() const;  // seconds until it hatches
  bool CanView() const { return 孵化剩余时间() < 1; }
  int EggType() const;  // race of the pet, which chooses the picture
};

class TD_Breed : public Base_TickData {
  TYPE(TD_Breed, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(cell1, int);  // 0 while locked
  FIELD(cdEndTime1, int);
  FIELD(status1, int);  // 0 no egg, 1 egg, 2 egg seen
  FIELD(pId1, int);
  FIELD(luckNum1, int);
  FIELD(pIdParent1, int);
  FIELD(cell2, int);
  FIELD(cdEndTime2, int);
  FIELD(status2, int);
  FIELD(pId2, int);
  FIELD(luckNum2, int);
  FIELD(pIdParent2, int);
  FIELD(cell3, int);
  FIELD(cdEndTime3, int);
  FIELD(status3, int);
  FIELD(pId3, int);
  FIELD(luckNum3, int);
  FIELD(pIdParent3, int);
  FIELD(cell4, int);
  FIELD(cdEndTime4, int);
  FIELD(status4, int);
  FIELD(pId4, int);
  FIELD(luckNum4, int);
  FIELD(pIdParent4, int);
  FIELD(breed, String);  // offspring found so far, as JSON
  FIELD(breedGold, String);
  FIELD(bLv, int);
  FIELD(breedTimes, int);

  // Cells count from 0 here; any other index than 0 to 3 changes nothing. The changes repeat what the server
  // did, until its next reply.
  List<Ref<BreedCellItem>> BreedCellItems() const;
  int FirstCellOpenedWithoutEggIndex() const;  // -1 for none
  int CellOpenedCount() const;
  bool HasCellOpenedWithoutEgg() const { return FirstCellOpenedWithoutEggIndex() >= 0; }
  void OpenCell(int index);
  void ViewEgg(int index);
  void ClearCD(int index);
  void SetEgg(int index, int pId);
  void 置空Egg(int index);
  bool NeedShowIcon(double curTime = 0) const;  // an egg has hatched, or a cell waits for one

 private:
  struct Cell;
  static const Cell* CellAt(int index);
};

class TD_Meditation : public Base_TickData {
  TYPE(TD_Meditation, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(lastDateline, int);
  FIELD(meditationTimes, int);
  FIELD(changeTimes, int);
  FIELD(file, String);  // the beads on the table: faces 0 to 5, separated by "|"

  int meditationCountMax() const;
  int usedCount() const { return meditationTimes; }
  List<int> Get冥想转念珠() const;  // none without beads
  bool IsNoIdea() const { return GetGoodIdearCount() == 0; }
  int GetGoodIdearCount() const;  // beads that show face 0
  List<String> GetCurMeditationRewards() const;
  static String GetMeditationRewardManager(const Ref<SD_MeditationItem>& seed, int count);
  String GetRewardShowText() const;  // none without a reward
  static String GetShowText(const String& text);
  int GetChangeDiamond() const;  // price of the next throw
  int GetFreeChangeCount() const;
};

}  // namespace game
