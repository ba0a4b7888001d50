// What each trainer skill shows after its name.
#include "battle/fight_ui.h"
#include "battle/playback/fight_screen.h"
#include "battle/trainer/role_skill.h"
#include "battle/trainer/skill_icons.h"

namespace game {
namespace {

// An effect on every target, then what it does to them.
class RoleSkillNormal : public IRoleSkill {
 public:
  // The first state must equal 开始释放, which ShowName asks for when the banner is gone.
  enum { RoleSkillNormal_STATE_显示效果 = 11, RoleSkillNormal_STATE_目标加血 };
  explicit RoleSkillNormal(bool alsoFriends = false) : alsoFriends_(alsoFriends) {}

  bool Logic() override {
    BaseLogic();
    if (TakeState()) {
      if (curState == RoleSkillNormal_STATE_显示效果) Show();
      if (curState == RoleSkillNormal_STATE_目标加血) HurtAll(alsoFriends_);
    }
    // Runs already in the tick that called Show. With a timer of 13, the 14th call asks for the
    // hurt state, which is entered one tick later.
    if (curState == RoleSkillNormal_STATE_显示效果) Wait();
    return curState == RoleSkillNormal_STATE_目标加血 && AllAreOver();
  }

 protected:
  // An override must set the timer, since Wait counts it down to decide when the targets are hurt.
  virtual void Show() {
    PlaySkillSound();
    ShowOnAll();
    timer = 13;
  }
  virtual void Wait() {
    if (CountDown()) nextState = RoleSkillNormal_STATE_目标加血;
  }

 private:
  bool alsoFriends_;
};

// From the first target to the others.
class RoleSkillLianHuanShanDian9506 : public RoleSkillNormal {
 public:
  // With true, targets on the caster's own side are marked as really hurt too.
  RoleSkillLianHuanShanDian9506() : RoleSkillNormal(true) {}

 protected:
  void Show() override {
    PlaySkillSound();
    if (!dests.empty()) ShowJueJiEffect(*dests[0]);
    timer = 30;
  }
  void Wait() override {
    constexpr int kJumps = 15;
    // Tested before the base lowers the timer in the same call, so it holds in one tick only: the
    // others light up halfway through the 30.
    if (timer == kJumps) {
      for (size_t i = 1; i < dests.size(); ++i) ShowJueJiEffect(*dests[i]);
    }
    RoleSkillNormal::Wait();
  }
};

// Shows an effect on the targets, then one at the newcomer's place, then adds the newcomer. The
// timed states move on by adding one to curState, so the enum's values must stay consecutive and
// in this order.
class RoleSkillCreate9502 : public IRoleSkill {
 public:
  enum {
    RoleSkillCreate9502_STATE_显示效果 = 11,
    RoleSkillCreate9502_STATE_产生幻影_效果,
    RoleSkillCreate9502_STATE_产生幻影
  };

  bool Logic() override {
    BaseLogic();
    if (TakeState()) {
      if (curState == RoleSkillCreate9502_STATE_显示效果) {
        PlaySkillSound();
        ShowOnAll();
        timer = 20;
      } else if (curState == RoleSkillCreate9502_STATE_产生幻影_效果) {
        ShowArrival();
        timer = 13;
      }
    }
    // Returns before the countdown below, which would otherwise ask for a state beyond the last.
    if (curState == RoleSkillCreate9502_STATE_产生幻影) return Arrive(), true;
    // The lower bound keeps this out of the opening: there the timer is still 0, so CountDown
    // would be true at once and push the opening on before its tweens are done.
    if (curState >= RoleSkillCreate9502_STATE_显示效果 && CountDown()) nextState = curState + 1;
    return false;
  }

 private:
  // The newcomer; none when the report names nobody.
  FightTo* Newcomer() const {
    // Only the first entry counts. Without one, or without its startData, both timers still run
    // but nothing arrives.
    FightTo* to = ri->tos.empty() ? nullptr : ri->tos[0].Get();
    return to && to->startData ? to : nullptr;
  }
  void ShowArrival() {
    FightTo* to = Newcomer();
    if (!to) return;
    QVSprite* effect = fs->CreateEffectWithSeed(*skillSpriteSeed);
    effect->SetCurAnimate(1, false);
    fs->AddWorldBuff(effect, fs->GetMonsterSpritePos(to->side, to->indexTo), IsMirrored(), true);
  }
  void Arrive() {
    if (FightTo* to = Newcomer()) fs->AddPhantom(to->startData, to->side, to->indexTo);
  }
};

// Lights up the place of the first entry in `tos`, waits, then puts that fighter back. With no
// entry it just waits and ends.
class RoleSkillFuHuo9505 : public IRoleSkill {
 public:
  enum { RoleSkillFuHuo9505_STATE_显示效果 = 11, RoleSkillFuHuo9505_STATE_复活 };

  bool Logic() override {
    BaseLogic();
    if (TakeState() && curState == RoleSkillFuHuo9505_STATE_显示效果) {
      PlaySkillSound();
      if (!ri->tos.empty()) ShowLight(*ri->tos[0]);
      timer = 13;
    }
    if (curState == RoleSkillFuHuo9505_STATE_显示效果 && CountDown())
      nextState = RoleSkillFuHuo9505_STATE_复活;
    if (curState != RoleSkillFuHuo9505_STATE_复活) return false;
    if (!ri->tos.empty()) Revive(*ri->tos[0]);
    return true;
  }

 private:
  void ShowLight(const FightTo& to) {
    QVSprite* effect = fs->CreateEffectWithSeed(*skillSpriteSeed);
    fs->AddWorldBuff(effect, fs->GetMonsterSpritePos(to.side, to.indexTo), IsMirrored(), true);
  }
  void Revive(const FightTo& to) {
    auto& fallen = fs->BackUp(to.side);
    // `index` is the place among the backups and `indexTo` the place in the group. An index that
    // is out of range or points to an empty entry revives nobody; the sign is tested first because
    // a negative number would turn huge as size_t.
    if (to.index < 0 || size_t(to.index) >= fallen.size() || !fallen[size_t(to.index)]) return;
    Ref<FightScreenMonster> fighter = fallen[size_t(to.index)];
    fighter->Reset();
    // Set after Reset, so that the report's value is the one that stands.
    fighter->curHp = to.hp;
    MoveTo(fighter->sprite->Owner(), fs->GetMonsterSpritePos(to.side, to.indexTo));
    auto& group = fs->Group(to.side);
    if (to.indexTo >= 0 && size_t(to.indexTo) < group.size()) group[size_t(to.indexTo)] = fighter;
  }
};

// Flies from the middle to the other side's icon that would be ready first.
class RoleSkillSilence9511 : public IRoleSkill {
 public:
  enum {
    RoleSkillSilence9511_STATE_显示效果 = 11,
    RoleSkillSilence9511_STATE_移动到目标点,
    RoleSkillSilence9511_STATE_到达目标播放效果,
    RoleSkillSilence9511_STATE_结束 = 15
  };
  Ptr<QVSprite> spriteEffect;
  Ptr<RSIconItem> destItem;

  ~RoleSkillSilence9511() override {
    // One sprite serves all the states, so it lives as long as the skill and is destroyed with it.
    if (spriteEffect) spriteEffect->Destroty();
  }

  bool Logic() override {
    BaseLogic();
    if (TakeState()) Enter();
    // A missing sprite counts as played, so that the skill does not wait for it forever.
    bool hasPlayed = !spriteEffect || spriteEffect->loopCount > 0;
    if (curState == RoleSkillSilence9511_STATE_显示效果 && hasPlayed)
      nextState = RoleSkillSilence9511_STATE_移动到目标点;
    if (curState == RoleSkillSilence9511_STATE_到达目标播放效果 && hasPlayed) {
      // destItem was found by then: without an icon, Fly goes straight to the last state and this
      // one is never entered.
      if (!ri->tos.empty() && ri->tos[0]->Silence == 1) destItem->isSilence = true;
      nextState = RoleSkillSilence9511_STATE_结束;
    }
    // Enter sets the timer to 5 in this same tick, so the skill is over at the sixth call.
    return curState == RoleSkillSilence9511_STATE_结束 && CountDown();
  }

 private:
  void Enter() {
    if (curState == RoleSkillSilence9511_STATE_显示效果) {
      PlaySkillSound();
      spriteEffect = fs->CreateEffectWithSeed(*skillSpriteSeed);
      fs->AddWorldBuff(spriteEffect.Get(), fs->GetWorldCenter(), IsMirrored(), false);
    } else if (curState == RoleSkillSilence9511_STATE_移动到目标点) {
      Fly();
    } else if (curState == RoleSkillSilence9511_STATE_到达目标播放效果) {
      spriteEffect->SetCurAnimate(2, false);
    } else {
      timer = 5;
    }
  }

  void Fly() {
    spriteEffect->SetPos({});
    spriteEffect->SetCurAnimate(1, false);
    // The caster's opponents: side 1 aims at group A, the other side at group B.
    destItem = (IsMirrored() ? fs->mainUI->rsIconGroupA : fs->mainUI->rsIconGroupB)->GetNextRSIconItem();
    if (!destItem) {
      nextState = RoleSkillSilence9511_STATE_结束;
      return;
    }
    // The skill may end before the flight does, so the callback checks that it is still there.
    Ptr<RoleSkillSilence9511> self = this;
    Tween(&spriteEffect->Owner(), 1)
        .WorldPosition(destItem->Owner().WorldRect().Centre())
        .Then([self] {
          if (self) self->nextState = RoleSkillSilence9511_STATE_到达目标播放效果;
        })
        .Start();
  }
};

}  // namespace

Ref<IRoleSkill> IRoleSkill::GetTrainerSkill(int id) {
  switch (id) {
    case 9502:
      return New<RoleSkillCreate9502>();
    case 9503:  // paralysis
      return New<RoleSkillNormal>(true);
    case 9505:
      return New<RoleSkillFuHuo9505>();
    case 9506:
      return New<RoleSkillLianHuanShanDian9506>();
    case 9511:
      return New<RoleSkillSilence9511>();
    default:
      // The other ids from 9501 to 9516 share the plain effect, which marks only the other side as
      // really hurt. Any other id gets the base class, whose Logic is true at the first call.
      return id >= 9501 && id <= 9516 ? Ref<IRoleSkill>(New<RoleSkillNormal>()) : New<IRoleSkill>();
  }
}

}  // namespace game
