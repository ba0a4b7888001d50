// What the player did today, as the server counts it.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_DailyTargetItem;
class SD_DailyTargetReward;

class RE_DailyTargetItems : public Base_TickData {
  TYPE(RE_DailyTargetItems, Base_TickData)
  RECORD_KEY()
  FIELD(rewardProgress, int);  // points of the last reward taken
  FIELD(collMoney, int);
  FIELD(collGoods, int);
  FIELD(feedPet, int);
  FIELD(upPetGift, int);
  FIELD(gem, int);
  FIELD(train, int);
  FIELD(dungeon, int);
  FIELD(dungeonHigh, int);
  FIELD(dungeonLegend, int);
  FIELD(arena, int);
  FIELD(catchPet, int);
  FIELD(sendTrade, int);
  FIELD(acceptTrade, int);
  FIELD(manaFree, int);
  FIELD(upTech, int);
  FIELD(worship, int);
  FIELD(lookup, int);
  FIELD(magicspace, int);
  FIELD(escort, int);
  FIELD(intercept, int);
  FIELD(furnace, int);
  FIELD(mine, int);
  FIELD(goldTrade, int);
  FIELD(manaTrade, int);
  FIELD(mcard, int);
  FIELD(breedPet, int);
};

class TD_DailyTarget : public RE_DailyTargetItems {
  TYPE(TD_DailyTarget, RE_DailyTargetItems)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(dateline, int);

  // How the day's points open the rewards; defined in src/tasks.
  enum RewardState { DailyTarget_reward_不能领取, DailyTarget_reward_还未领取, DailyTarget_reward_已经领取 };
  const List<Ref<SD_DailyTargetItem>>& myDailyTarget() const;
  const List<Ref<SD_DailyTargetReward>>& targetRewardList() const;
  void InitLoad();  // copies the counts into the table's rows, unless that was done
  void Load();
  void UpdateDailyTaget(const String& key, int time);
  // While the request for a new day is on its way, nobody knows to which day a count belongs: it waits for
  // the answer, and is the new day's.
  void AwaitDay() { isAwaitingDay_ = true; }
  void BeginDay();
  void refreshRewardGod();
  int getCurTotalScore() const;
  int getTotalScore() const;
  int getMaxRewardScore() const;
  Ref<SD_DailyTargetReward> getRewardRule(int index) const;
  Ref<SD_DailyTargetReward> findRewardRule(bool next) const;  // the first to take, or the next to reach
  bool Is当前有可领取奖品();
  bool isGotAllReward() const;
  void GetRewardDailyTarget(const Ref<SD_DailyTargetReward>& rewardRule);

  bool isLoaded = false;

 private:
  int TimesOf(const SD_DailyTargetItem& target) const;
  void send(const SD_DailyTargetItem& target);
  bool isAwaitingDay_ = false;
  std::vector<std::pair<String, int>> waiting_;
};

}  // namespace game
