// The special move: a strike from afar that may hit many, protect its owner or create a clone.
#include "battle/fight_ui.h"
#include "battle/fighters/fighter.h"
#include "battle/playback/fight_screen.h"

namespace game {

void FightScreenMonster::EnterUltimate() {
  FaceBySide();
  Play("info");
  ClearDebuff();
  LoadBaTiEffectSeed();
  LoadJiEffectSeed();
}

// Each phase names the next one in nextSubState. The upper block prepares a phase when it is
// entered, and the switch runs it on each step: wait, strike, play out, hold, then Resolve.
void FightScreenMonster::StepUltimate() {
  if (TakeSubState()) {
    if (curSubState == STATE_SUB_WAIT) timer = 10;
    // Figures without a "skill" animation replay "info", so the phases that wait for the hit
    // moment and the loop have something to follow.
    if (curSubState == STATE_JUEJI_SUB_攻击) Play(sprite->HasAnimation("skill") ? "skill" : "info");
    if (curSubState == STATE_JUEJI_SUB_保持) timer = 8;
  }
  switch (curSubState) {
    case STATE_SUB_WAIT:
      if (!CountDown()) return;
      nextSubState = STATE_JUEJI_SUB_攻击;
      if (roundItem->from->bati == 1 && roundItem->from->batiType < 7) {
        ShowBaTiEffect();
        sprite->ScaleTo(0.1f, 1.05f);
      }
      return;
    case STATE_JUEJI_SUB_攻击:
      if (!IsHitMoment()) return;
      mainUI->Play(FightUI::kSkill);
      // Only the effects appear at the hit moment. What happens to the targets waits for Resolve,
      // after the animation has played through and 8 more ticks have been counted.
      for (const Ptr<FightScreenMonster>& target : dests) ShowJueJiEffect(*target);
      nextSubState = STATE_JUEJI_SUB_后摇;
      return;
    case STATE_JUEJI_SUB_后摇:
      if (sprite->loopCount > 0) nextSubState = STATE_JUEJI_SUB_保持;
      return;
    case STATE_JUEJI_SUB_保持:
      if (CountDown()) Resolve();
      return;
    case STATE_JUEJI_SUB_产生分身效果:
      if (CountDown()) CreateClone();
      return;
  }
}

// Picks one outcome in a fixed order: a clone comes before absolute protection, that before
// invisibility, and a strike is what remains. The actor's own life and momentum are taken over in
// every case.
void FightScreenMonster::Resolve() {
  const FightFrom& actor = *roundItem->from;
  if (fightTo && fightTo->FenShen == 1) {
    AnnounceClone();
  } else if (actor.jueduifangyu == 1) {
    Finish();
    ShowJueDuiFangYuEffect();
  } else if (actor.yinshen == 1) {
    Finish();
    ShowYinShenYuEffect();
  } else {
    HitWithUltimate();
  }
  // Comes after the branches, so that when the actor's life is below 1 the request for
  // STATE_DEADING is the last one made here.
  if (actor.isHpChanged) ChangeHP(actor.hp);
  qiShi = actor.qishi;
  // AnnounceClone still uses the seed, so it is let go only now.
  jueJiEffectSeed = nullptr;
}

// --- hits ---

static const char* ExtraMark(const FightTo& to) {
  // The order decides when several fields are 1: yueshi wins over fangyu, for example.
  if (to.yueshi == 1) return "jiangGong";
  if (to.fangyu == 1) return "jiaFang";
  if (to.JiangFangYu == 1) return "jiangFang";
  if (to.GongJi == 1) return "jiaGong";
  return nullptr;
}

void FightScreenMonster::HitWithUltimate() {
  Ref<Template> mark;  // the first one found is shown on all further targets, too
  bool isHitBack = false, hitsItself = false;
  for (const Ptr<FightScreenMonster>& target : dests) {
    const FightTo& to = *target->fightTo;
    // Targets on the actor's own side also go through STATE_HURT, but without the hurt animation
    // and the shake.
    target->isRealHurt = target->side != side;
    target->Request(STATE_HURT);
    // Once a mark is found, later targets are not asked. If the first target has none and the
    // second has fangyu 1, the second and those after it show "jiaFang", and the first shows
    // nothing. A dodging target shows no mark but can still supply the one for the rest.
    const char* extra = mark ? nullptr : ExtraMark(to);
    if (extra) mark = fs->LoadSpriteSeed(extra);
    if (to.ShanBi())
      target->Request(STATE_MISS);
    else if (mark)
      ShowJueJiEffectAdd(*target, mark);
    isHitBack |= to.FanJi();
    hitsItself |= target == this;
  }
  // When a target hits back, the entry is not declared over here, since the counter still has to
  // be played.
  if (!isHitBack) isOver = true;
  if (hitsItself)
    isOver = false;  // its own hurt ends it
  else
    Request(STATE_STAND);
}

// --- clones ---

void FightScreenMonster::AnnounceClone() {
  QVSprite* arrival = fs->CreateEffectWithSeed(*jueJiEffectSeed);
  arrival->SetCurAnimate(0, false);
  fs->AddWorldBuff(arrival, fs->GetMonsterSpritePos(fightTo->side, fightTo->indexTo), side == 1, true);
  // The timer is set here because StepUltimate prepares nothing for this phase. The arrival effect
  // gets 13 ticks before the clone takes the same slot.
  timer = 13;
  nextSubState = STATE_JUEJI_SUB_产生分身效果;
}

void FightScreenMonster::CreateClone() {
  fs->AddPhantom(fightTo->startData, fightTo->side, fightTo->indexTo);
  Finish();
}

}  // namespace game
