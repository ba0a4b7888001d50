// The worship statue: what its levels need, and what the three offerings cost and give.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// One of the three offerings.
class WorshipDonate : public Object {
  TYPE(WorshipDonate, Object)
  FIELD(index, int);
  FIELD(name, String);
  FIELD(Experience, int);
  FIELD(YueLi, int);
  FIELD(Diamond, int);
  FIELD(reputation, int);
  FIELD(times, int);

  void setReward(const String& text);   // "times:2;reputation:15": the number in the first piece
  void setExpense(const String& text);  // "YueLi:500" or "Diamond:30"
};

// A level of the statue.
class SD_WorshipItems : public Base_SeedData {
  TYPE(SD_WorshipItems, Base_SeedData)
  FIELD(wId, int);
  FIELD(name, String);
  FIELD(wLevel, int);
  FIELD(upLevelExp, int);  // to the next level; below 1 at the top
  FIELD(dungeonExpRatio, int);
  FIELD(worshipExp1, int);
  FIELD(worshipExp2, int);
  FIELD(worshipExp3, int);
  FIELD(reward1, String);
  FIELD(reward2, String);
  FIELD(reward3, String);
  FIELD(expense1, String);
  FIELD(expense2, String);
  FIELD(expense3, String);
  FIELD(worshipExpFriend, int);

  static int GetexpenseYeli(const String& expense);
  static int GetexpenseDiamond(const String& expense);
  static int GetRewardTimes(const String& reward);
  static int GetRewardReputation(const String& reward);
  int GetexpenseYeli1() const { return GetexpenseYeli(expense1); }
  int GetexpenseYeli2() const { return GetexpenseYeli(expense2); }
  int GetexpenseYeli3() const { return GetexpenseYeli(expense3); }
  int GetexpenseDiamond1() const { return GetexpenseDiamond(expense1); }
  int GetexpenseDiamond2() const { return GetexpenseDiamond(expense2); }
  int GetexpenseDiamond3() const { return GetexpenseDiamond(expense3); }
  int GetRewardTimes1() const { return GetRewardTimes(reward1); }
  int GetRewardTimes2() const { return GetRewardTimes(reward2); }
  int GetRewardTimes3() const { return GetRewardTimes(reward3); }
  int GetRewardReputation1() const { return GetRewardReputation(reward1); }
  int GetRewardReputation2() const { return GetRewardReputation(reward2); }
  int GetRewardReputation3() const { return GetRewardReputation(reward3); }
  bool isMax() const { return upLevelExp < 1; }
  List<Ref<WorshipDonate>> GetDonateList() const;
};

class SD_Worship : public Base_SeedData {
  TYPE(SD_Worship, Base_SeedData)
  FIELD(worshipTimes, int);
  FIELD(friendWorshipNum, int);
  FIELD(vfriendFromWorshipNum, int);
  FIELD(Items, List<Ref<SD_WorshipItems>>);
};

}  // namespace game
