// Rewards: amounts for each resource, or several in one text such as "Gold:500|pet:1203,3|gem:77".
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_Reward : public Base_SeedData {
  TYPE(SD_Reward, Base_SeedData)
  FIELD(mana, int);
  FIELD(reputation, int);
  FIELD(money, int);
  FIELD(mojing, int);
  FIELD(Diamond, int);
  FIELD(FBMoney, int);
  FIELD(Gold, int);
  FIELD(build, int);
  FIELD(Food, int);
  FIELD(shopDesc, String);
  FIELD(pet, String);
  FIELD(gem, String);
  FIELD(stuff, String);

  static constexpr int RewardSeedItem_TYPE_Diamond = 0;
  static constexpr int RewardSeedItem_TYPE_Gold = 1;
  static constexpr int RewardSeedItem_TYPE_Reputation = 2;
  static constexpr int RewardSeedItem_TYPE_Food = 3;
  static constexpr int RewardSeedItem_TYPE_YueLi = 4;
  static constexpr int RewardSeedItem_TYPE_Mana = 5;
  static constexpr int RewardSeedItem_TYPE_Soul = 6;
  static constexpr int RewardSeedItem_TYPE_MonBall = 7;
  static constexpr int RewardSeedItem_TYPE_Gem = 8;
  static constexpr int RewardSeedItem_TYPE_Pet = 9;
  static constexpr int RewardSeedItem_TYPE_VipExp = 10;

  // These read a reward text; a piece without a value, or with one that is no number, is skipped.
  static int GetType(const String& word);  // -1 for an unknown word
  static String GetRewrdShowText(const String& rewards, int index);
  static List<String> GetRewrdShowTexts(const String& rewards);
  List<String> GetPetRewardList(const String& rewards) const;  // "pet id,stars"
  List<String> GetGemTypeList(const String& rewards) const;
  List<int> GetGemList(const String& rewards) const;
  static bool GemsFitInBag(const String& rewards);
  static bool 有领奖空间(const String& rewards);  // the same, and tells the player. Defined in shop/
};

// What a player gets on one day after registration; status is not 0 once it is claimed.
class SD_LoginReward : public Base_SeedData {
  TYPE(SD_LoginReward, Base_SeedData)
  FIELD(status, int);
  FIELD(FBAmt, int);
  FIELD(mana, int);
  FIELD(exp, int);
  FIELD(Amt, int);
  FIELD(goods, int);
  FIELD(monBall, int);
  FIELD(reputation, int);
};

// A row of the login reward as its screen shows it.
class LoginRewardItem : public Object {
  TYPE(LoginRewardItem, Object)
  FIELD(data, Ref<SD_LoginReward>);
  FIELD(index, int);  // day, from 0
  FIELD(已领, bool);
};

}  // namespace game
