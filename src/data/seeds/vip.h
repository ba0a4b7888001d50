// What VIP levels bring. Many conveniences open at a player's level too, without any VIP.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// Holds what each VIP level grants, and answers whether the player may use a convenience. A row's
// flags are plain data; the methods below combine them with the level of the current role, so a
// privilege can come from either side. The questions about the VIP level that brings a privilege
// search the whole table, not this row. Code elsewhere should ask the methods, since a flag alone
// misses players who qualify by level.
class TD_Reward;

// The flags are those of the row a method is called on, but the level is the current role's. Call
// the tests on the row of the player's own VIP level, or the two halves of the answer belong to
// different people.
class SD_VipPrivilege : public Base_SeedData {
  TYPE(SD_VipPrivilege, Base_SeedData)
  FIELD(DayLTimes, int);  // draws a day
  FIELD(refreshTTimes, int);
  FIELD(gPetTime, int);  // longest time of a guild pet's activity
  FIELD(autoDayL, bool);
  FIELD(sendFlower, bool);
  FIELD(artifactsReset, bool);
  FIELD(vipLevel, int);
  FIELD(vipExp, int);
  FIELD(vipDesc, String);    // "|" breaks the line, also in vipRewardDesc
  // Taken apart by vipReward_EX, which knows the keys Gold, monBall, Food, YueLi and pet; a pet
  // has an id and, after a comma, its stars.
  FIELD(vipReward, String);  // "Gold:5000|pet:1203,3"
  FIELD(vipRewardDesc, String);
  FIELD(GoldTTimes, int);
  FIELD(ManaTTimes, int);
  FIELD(GoodsTTimes, int);  // purchases a day
  FIELD(skipFight, bool);
  // Two privileges hang on this flag: 允许自动精炼神器, which a player level opens too, and 允许融合临时怪兽,
  // which it does not. Changing it in a row moves both.
  FIELD(easyStrengthen, bool);
  FIELD(easyCatch, bool);
  // Behind 允许一键溶解绿色宝石; the flag after it is behind 允许一键寻宝.
  FIELD(autoGem, bool);
  FIELD(autoGemFind, bool);
  FIELD(train1, bool);
  FIELD(train2, bool);
  FIELD(train3, bool);
  FIELD(shake, bool);
  FIELD(buyNPCTrade, bool);
  FIELD(buyNPCEscort, bool);
  FIELD(diamondSuccession, bool);
  // Behind 允许立即强化, while quickforge is behind 允许立即打造神器; neither has a player level as a second way
  // in.
  FIELD(quickevolution, bool);
  FIELD(quickforge, bool);
  FIELD(resetMineTimes, int);
  FIELD(buyRefineStone, bool);
  FIELD(tmRush, bool);
  FIELD(artifactsProtect, bool);
  FIELD(autoTrain, bool);
  // Behind 自动爬塔, which needs this flag whatever the player's level.
  FIELD(autoFurn, bool);
  FIELD(quickMine, bool);
  FIELD(quickWorship, bool);
  FIELD(areaTimes, int);

  // Each of these levels is used both in the test and in the hint, so players are told the number
  // that is really checked. The bound is inclusive: at 70 the role has 允许一键寻宝 without VIP, at 69
  // it does not.
  static constexpr int 允许一键捕捉怪兽玩家级别 = 100;
  static constexpr int 允许一键溶解绿色宝石_玩家级别 = 100;
  static constexpr int 允许一键寻宝_玩家级别 = 70;
  static constexpr int 允许自动精炼神器_玩家级别 = 80;
  static constexpr int 允许藏宝阁一往直前_玩家级别 = 90;
  static constexpr int 允许自动培养_玩家级别 = 80;
  static constexpr int 允许快速瞻仰_玩家级别 = 80;
  static constexpr int 允许自动挖矿_玩家级别 = 80;
  static constexpr int 允许摇一摇_玩家级别 = 80;

  // For each privilege: whether the player has it, the VIP level that brings it (0 for none), and what to
  // tell those who have not.
  bool 允许一键捕捉怪兽() const { return easyCatch || PlayerHasLevel(允许一键捕捉怪兽玩家级别); }
  // Gives the same answer on any row, because it looks through the whole table for the flag.
  int 允许一键捕捉怪兽_会员级别() const { return FirstLevelWith(&Self::easyCatch); }
  // Worth showing only after the test above has failed; it doesn't check that itself.
  String 允许一键捕捉怪兽_未开启提示() const { return Hint(&Self::easyCatch, 允许一键捕捉怪兽玩家级别); }
  bool 允许一键溶解绿色宝石() const { return autoGem || PlayerHasLevel(允许一键溶解绿色宝石_玩家级别); }
  int 允许一键溶解绿色宝石_会员级别() const { return FirstLevelWith(&Self::autoGem); }
  String 允许一键溶解绿色宝石_未开启提示() const {
    return Hint(&Self::autoGem, 允许一键溶解绿色宝石_玩家级别);
  }
  bool 允许一键寻宝() const { return autoGemFind || PlayerHasLevel(允许一键寻宝_玩家级别); }
  int 允许一键寻宝_会员级别() const { return FirstLevelWith(&Self::autoGemFind); }
  String 允许一键寻宝_未开启提示() const { return Hint(&Self::autoGemFind, 允许一键寻宝_玩家级别); }
  bool 允许自动精炼神器() const { return easyStrengthen || PlayerHasLevel(允许自动精炼神器_玩家级别); }
  int 允许自动精炼神器_会员级别() const { return FirstLevelWith(&Self::easyStrengthen); }
  String 允许自动精炼神器_未开启提示() const {
    return Hint(&Self::easyStrengthen, 允许自动精炼神器_玩家级别);
  }
  bool 允许藏宝阁一往直前() const { return tmRush || PlayerHasLevel(允许藏宝阁一往直前_玩家级别); }
  int 允许藏宝阁一往直前_会员级别() const { return FirstLevelWith(&Self::tmRush); }
  String 允许藏宝阁一往直前_未开启提示() const { return Hint(&Self::tmRush, 允许藏宝阁一往直前_玩家级别); }
  bool 允许自动培养() const { return autoTrain || PlayerHasLevel(允许自动培养_玩家级别); }
  int 允许自动培养_会员级别() const { return FirstLevelWith(&Self::autoTrain); }
  String 允许自动培养_未开启到提示() const { return Hint(&Self::autoTrain, 允许自动培养_玩家级别); }
  bool 允许快速瞻仰() const { return quickWorship || PlayerHasLevel(允许快速瞻仰_玩家级别); }
  int 允许快速瞻仰_会员级别() const { return FirstLevelWith(&Self::quickWorship); }
  String 允许快速瞻仰_未开启提示() const { return Hint(&Self::quickWorship, 允许快速瞻仰_玩家级别); }
  bool 允许自动挖矿() const { return quickMine || PlayerHasLevel(允许自动挖矿_玩家级别); }
  int 允许自动挖矿_会员级别() const { return FirstLevelWith(&Self::quickMine); }
  String 允许自动挖矿_未开启提示() const { return Hint(&Self::quickMine, 允许自动挖矿_玩家级别); }
  // The level stands here as a bare number, as no hint shares it.
  bool 允许跳过战斗() const { return skipFight || PlayerHasLevel(90); }
  bool 允许摇一摇() const { return shake || PlayerHasLevel(允许摇一摇_玩家级别); }
  String 允许摇一摇_未开启提示() const { return Hint(&Self::shake, 允许摇一摇_玩家级别); }
  // From here on the tests read the row alone, so the player's level opens none of these.
  bool 允许直接顶级跑商() const { return buyNPCTrade; }
  int 允许直接顶级跑商_会员级别() const { return FirstLevelWith(&Self::buyNPCTrade); }
  // Without a second argument the hint gets level 0 and names only the VIP level.
  String 允许直接顶级跑商_未开启提示() const { return Hint(&Self::buyNPCTrade); }
  bool 允许直接顶级押镖() const { return buyNPCEscort; }
  int 允许直接顶级押镖_会员级别() const { return FirstLevelWith(&Self::buyNPCEscort); }
  String 允许直接顶级押镖_未开启提示() const { return Hint(&Self::buyNPCEscort); }
  bool 自动爬塔() const { return autoFurn; }
  int 允许自动爬塔_会员级别() const { return FirstLevelWith(&Self::autoFurn); }
  String 允许自动爬塔_未开启提示() const { return Hint(&Self::autoFurn); }
  bool 允许融合临时怪兽() const { return easyStrengthen; }
  bool 允许黄金培养() const { return train1; }
  bool 允许白金培养() const { return train2; }
  bool 允许至尊培养() const { return train3; }
  bool 允许立即强化() const { return quickevolution; }
  bool 允许钻石传承() const { return diamondSuccession; }
  bool 允许立即打造神器() const { return quickforge; }
  bool 允许购买精炼石() const { return buyRefineStone; }
  bool 神器保护() const { return artifactsProtect; }
  // These counts come straight from the row; what has been used today is not subtracted.
  int 每日购买金币次数() const { return GoldTTimes; }
  int 每日购买体力次数() const { return ManaTTimes; }
  int 每日重置矿区次数() const { return resetMineTimes; }

  // Parsed on the first call and kept in _rewards; treat the result as read-only, since other
  // callers hold it too.
  Ref<TD_Reward> vipReward_EX();  // the same object each time

 private:
  static bool PlayerHasLevel(int level);
  // Taking the flag as a pointer to member lets one loop serve every privilege. 0 means that no
  // row has it.
  static int FirstLevelWith(bool SD_VipPrivilege::* flag);
  static String Hint(bool SD_VipPrivilege::* flag, int playerLevel = 0);

  // Null until vipReward_EX is first called.
  Ref<TD_Reward> _rewards;
};

}  // namespace game
