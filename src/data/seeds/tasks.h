// Missions, achievements and daily targets.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_MissionMission : public Base_SeedData {
  TYPE(SD_MissionMission, Base_SeedData)
  FIELD(mId, int);
  FIELD(npcId, int);
  FIELD(parent, String);
  FIELD(dialog, String);
  FIELD(desc, String);
  FIELD(dialogEnd, String);
  FIELD(Dundialog, String);
  FIELD(DunDialogEnd, String);
  FIELD(enable, String);
  FIELD(reward, String);
  FIELD(condition, String);
};

class SD_MissionGuide : public Base_SeedData {
  TYPE(SD_MissionGuide, Base_SeedData)
  FIELD(mId, int);
  FIELD(npcId, int);
  FIELD(parent, String);
  FIELD(dialog, String);
  FIELD(reward, String);
  FIELD(enable, String);
};

// An achievement with five grades.
class SD_MissionAchievement : public Base_SeedData {
  TYPE(SD_MissionAchievement, Base_SeedData)
  FIELD(index, int);
  FIELD(mId, int);
  FIELD(name, String);
  FIELD(desc1, String);
  FIELD(condition1, String);
  FIELD(desc2, String);
  FIELD(condition2, String);
  FIELD(desc3, String);
  FIELD(condition3, String);
  FIELD(desc4, String);
  FIELD(condition4, String);
  FIELD(desc5, String);
  FIELD(condition5, String);
  FIELD(reward, String);  // diamonds of each grade, "Diamond:5|10|20|30|50"

  String GetDesc(int grade) const;  // empty outside 1 to 5
  String GetCondition(int grade) const;
  int GetRewardDiamond(int grade) const;
};

class SD_Mission : public Base_SeedData {
  TYPE(SD_Mission, Base_SeedData)
  FIELD(Mission, List<Ref<SD_MissionMission>>);
  FIELD(MissionGuide, List<Ref<SD_MissionGuide>>);
  FIELD(MissionAchievement, List<Ref<SD_MissionAchievement>>);
};

class SD_DailyTargetItem : public Base_SeedData {
  TYPE(SD_DailyTargetItem, Base_SeedData)
  FIELD(index, int);    // from 101
  FIELD(item, String);  // title
  FIELD(name, String);  // what the player has to do, such as "arena"
  FIELD(timesMax, int);
  FIELD(score, int);

  int Index() const { return index - 101; }
  String op() const { return name; }
  String title() const { return item; }
  int CurTimes() const { return curTimes_; }
  void SetCurTimes(int times) { curTimes_ = times; }
  int Score() const { return score; }
  int TimesMax() const { return timesMax; }

 private:
  int curTimes_ = 0;
};

class SD_DailyTargetReward : public Base_SeedData {
  TYPE(SD_DailyTargetReward, Base_SeedData)
  FIELD(got, int);
  FIELD(index, int);
  FIELD(isEnd, bool);
  FIELD(actPercent, int);  // points needed
  FIELD(reward, String);   // "key:value;key:value"

  Map<String, String> items() const;
};

class SD_DailyTarget : public Base_SeedData {
  TYPE(SD_DailyTarget, Base_SeedData)
  FIELD(is激活, bool);   // the day's record exists, or was asked for
  FIELD(showTime, int);  // seconds left of the server's day; 0 before the first frame
  FIELD(items, List<Ref<SD_DailyTargetItem>>);
  FIELD(reward, List<Ref<SD_DailyTargetReward>>);

  // Defined in src/tasks.
  void Logic();  // every frame
  void CreateDailyTaget();
  static int Get金币(float n);  // a share of what the player's level is worth
};

}  // namespace game
