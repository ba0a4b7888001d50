// Couples, their pets, proposals and weddings. The world server keeps them.
#pragma once

#include <optional>
#include <vector>

#include "core/reflect/base_data.h"

namespace game {

class SD_CouplePet;

enum class TD_CoupleStateEnum { 订婚, 结婚 };

enum class TD_WeddingStateEnum { 无, 已预订, 已举行, 已发奖 };

enum class TD_ProposeStateEnum { 未处理, 拒绝, 已婚, 非法 };

enum class TD_CouplePetStatusEnum { 正常, 睡觉, 烦躁, 口渴, 生病, 无聊 };

// The names, level and times are those of the partner.
class TD_Couple : public Base_TickData {
  TYPE(TD_Couple, Base_TickData)
  RECORD_KEY(cId)
  FIELD(cId, int);
  FIELD(sId, int);
  FIELD(uName, String);
  FIELD(sex, int);
  FIELD(uAvatar, String);
  FIELD(uLv, int);
  FIELD(lastLogin, int);
  FIELD(uId, int);
  FIELD(ring, int);
  FIELD(cTime, int);
  FIELD(state, TD_CoupleStateEnum);
  FIELD(lv, int);
  FIELD(exp, int);
  FIELD(expMax, int);
  FIELD(wsTime, int);  // wedding
  FIELD(wSize, int);
  FIELD(wState, TD_WeddingStateEnum);
  FIELD(wDesc1, String);
  FIELD(wDesc2, String);
  FIELD(wpCount, int);
  FIELD(wMoney, int);
};

class TD_CouplePetFeed : public Base_TickData {
  TYPE(TD_CouplePetFeed, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(fTimes, int);
  FIELD(fFB, int);
};

class TD_CouplePet : public Base_TickData {
  TYPE(TD_CouplePet, Base_TickData)
  RECORD_KEY(cId, pId)
  FIELD(cId, int);
  FIELD(pId, int);
  FIELD(lv, int);
  FIELD(exp, int);
  FIELD(expMax, int);
  FIELD(reward, int);
  FIELD(full, int);
  FIELD(full2, int);
  FIELD(status, TD_CouplePetStatusEnum);
  FIELD(hTime, int);
  FIELD(fsTime, int);
  FIELD(feTime, int);
  FIELD(feeded, List<Ref<TD_CouplePetFeed>>);
  FIELD(sTime, int);
  FIELD(rTime, int);
  FIELD(rewarded, String);  // partners who have taken the reward

  Ref<SD_CouplePet> Seed() const;
  bool IsFeeded(int uId) const;
  int FeedFB() const;  // diamonds that the player spent on it
  bool IsMeRewarded() const;
};

class TD_Propose : public Base_TickData {
  TYPE(TD_Propose, Base_TickData)
  RECORD_KEY(Id)
  FIELD(Id, int);
  FIELD(time, int);
  FIELD(sId1, int);
  FIELD(uId1, int);
  FIELD(uName1, String);
  FIELD(uAvatar1, String);
  FIELD(sId2, int);
  FIELD(uId2, int);
  FIELD(uAvatar2, String);
  FIELD(uName2, String);
  FIELD(msg, String);
  FIELD(state, TD_ProposeStateEnum);
  FIELD(ring, int);
};

class TD_Wedding : public Base_TickData {
  TYPE(TD_Wedding, Base_TickData)
  RECORD_KEY(cId)
  FIELD(cId, int);
  FIELD(wsTime, int);
  FIELD(weTime, int);
  FIELD(wSize, int);
  FIELD(wDesc1, String);
  FIELD(wDesc2, String);
  FIELD(wpCount, int);
  FIELD(uAvatar1, String);
  FIELD(uAvatar2, String);
  FIELD(uName1, String);
  FIELD(uName2, String);

  static Ref<TD_Wedding> FromCouple(const Ref<TD_Couple>& c);  // of the player and the partner
};

// How full the wedding hall is, hour by hour from sTime.
class TD_WeddingTimes : public Base_TickData {
  TYPE(TD_WeddingTimes, Base_TickData)
  RECORD_KEY()
  FIELD(sTime, int);
  FIELD(times, String);

  const std::vector<int>& times_EX() const;  // read once
  bool IsBusy(int time) const;               // more than 200 weddings in that hour

 private:
  mutable std::optional<std::vector<int>> times_;
};

}  // namespace game
