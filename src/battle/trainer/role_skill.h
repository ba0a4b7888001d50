// Plays a trainer's skill: its icon shakes, its name flies in, then comes what it does.
//
// The playback makes one for each use, sets `fs`, `ri` and `dests`, and calls Logic once a tick until it is
// true.
#pragma once

#include <vector>

#include "battle/figures/qv_sprite.h"
#include "battle/report/round_item.h"

namespace game {

class FightScreen;
class FightScreenMonster;
class RSIconItem;

class IRoleSkill : public Object {
 public:
  enum {
    FightScreenTrainerSkill_STATE_初始化,
    FightScreenTrainerSkill_STATE_图标特效,
    FightScreenTrainerSkill_STATE_显示名字,
    FightScreenTrainerSkill_STATE_开始释放 = 11  // the first one of each skill's own
  };
  Ref<RoundItem> ri;
  int curState = 0;
  int nextState = 0;  // -1: no change
  int timer = 0;
  std::vector<Ptr<FightScreenMonster>> dests;
  Ptr<FightScreen> fs;
  Ref<Template> skillSpriteSeed;
  Ptr<RSIconItem> rsIconItem;  // the caster's

  // An unknown skill is over at once.
  static Ref<IRoleSkill> GetTrainerSkill(int id);
  virtual bool Logic();  // true when it is over

 protected:
  void BaseLogic();
  bool TakeState();  // true when one of its own begins
  bool CountDown();
  void ShowJueJiEffect(FightScreenMonster& target);
  void ShowOnAll();
  void PlaySkillSound();
  bool IsMirrored() const { return ri->from->side == 1; }
  void HurtAll(bool alsoFriends);
  bool AllAreOver() const;

 private:
  void ShakeIcon();
  void ShowName();
};

}  // namespace game
