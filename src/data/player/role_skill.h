// Skills of the player, and the game in which their fragments are drawn.
#pragma once

#include "core/reflect/base_data.h"
#include "engine/geometry.h"

namespace game {

class SD_RoleSkill;

class TD_RoleSkill : public Base_TickData {
  TYPE(TD_RoleSkill, Base_TickData)
  RECORD_KEY(uId, rkId)
  FIELD(uId, int);
  FIELD(rkId, int);
  FIELD(lv, int);
  FIELD(exp, int);  // over all levels
  FIELD(index, int);

  int state() const { return state_; }  // of its slot on the screen
  void SetState(int state) { state_ = state; }
  Ref<SD_RoleSkill> seed() const;
  Vec2 GetCurExp() const;  // x of y within the level; 0, 0 at the highest
  void SettingEx(const Ref<TD_RoleSkill>& newData);
  bool IsOpened() const { return lv > 0 || exp > 0; }

 private:
  int state_ = 0;
};

class TD_RoleSkillGM : public Base_TickData {
  TYPE(TD_RoleSkillGM, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(resetDateline, int);
  FIELD(pool, String);
  FIELD(hold, String);
  FIELD(discard, String);
  FIELD(times, int);
  FIELD(buyTimes, int);
  FIELD(status, int);
  FIELD(buyHDLTimes, int);
  FIELD(HDLindex, String);
  FIELD(energy, int);
  FIELD(isGuide, bool);
  FIELD(poolNum, int);
  FIELD(news, String);
};

}  // namespace game
