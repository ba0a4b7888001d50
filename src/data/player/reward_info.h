// A reward that waits in the mailbox, as the screens describe it.
#pragma once

#include <functional>

#include "core/reflect/base_data.h"

namespace game {

class TD_RewardEntire;
class TD_RewardPrivate;

class RewardInfo : public Object {
  TYPE(RewardInfo, Object)
  RewardInfo() = default;
  explicit RewardInfo(const Ref<TD_RewardPrivate>& reward);
  explicit RewardInfo(const Ref<TD_RewardEntire>& reward);

  class RewardItem;
  FIELD(id, int);
  FIELD(is系统奖励, bool);  // for every player of the server
  FIELD(rewardItems, List<Ref<RewardItem>>);
  FIELD(desc, String);
  FIELD(startDateline, int);
  FIELD(endDateline, int);

  String GetRewardShowText() const;

  // Defined in shop/. 领取 asks the server for it, if the bag has room; what came is then shown line by line.
  void 领取(std::function<void()> onFinished);
  void 领取完毕(const std::function<void()>& onFinished);
};

// One entry of a reward text: "diamond:100", "stuff:905,3", "pet:10101,1".
class RewardInfo::RewardItem : public Object {
  TYPE(RewardItem, Object)
  enum class RewardItemType {
    diamond,
    gold,
    reputation,
    food,
    yueli,
    mana,
    soul,
    monball,
    gem,
    pet,
    vipexp,
    build,
    stuff,
    arti,
    orange
  };
  RewardItem() = default;
  explicit RewardItem(std::string_view entry);  // worth nothing, with a log line, when it cannot be read
  FIELD(rewardItemType, RewardItemType);
  FIELD(id, int);
  FIELD(name, String);
  FIELD(number, int);
  FIELD(petStarLevel, int);

  static List<Ref<RewardItem>> GewtRrewardItems(const std::vector<std::string_view>& entries);
  RewardItemType GetRewardItemType() const { return rewardItemType; }
  int Id() const { return id; }
  const String& Name() const { return name; }
  int Number() const { return number; }
  int PetStarLevel() const { return petStarLevel; }
  String NumberText() const;  // "" for 0
  String ShowText() const;
  String 得奖() const;  // books it on the player's record; returns what to tell the player. Defined in shop/
};

}  // namespace game
