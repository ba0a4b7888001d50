// Being hit, healed or given a state, and dodging.
#include "battle/fight_ui.h"
#include "battle/fighters/fighter.h"
#include "battle/playback/fight_screen.h"
#include "ui/effects/tweens.h"

namespace game {

// A value of 0 shows nothing. Smaller z is nearer, so z - 2 puts the number in front of the
// figure.
void FightScreenMonster::ShowNumber(int value, float y) {
  if (value != 0) FightJumpNumber::CreateAndJump(*mainUI, value, {{sprite->x(), y}, sprite->z() - 2});
}

// The change has to be taken before curHp is overwritten: from 300 to 180 gives -120, which is
// also the number shown. Below 1 the fighter goes on to STATE_DEADING.
void FightScreenMonster::ChangeHP(int finalHp) {
  hpChanged = finalHp - curHp;
  curHp = finalHp;
  ShowNumber(hpChanged, GetSpriteTopY());
  if (curHp < 1) Finish(STATE_DEADING);
}

void FightScreenMonster::StartShake() {
  constexpr float kStrength = 10, kSeconds = 0.2f;
  // StepHurt waits for this flag, so it is lowered before the tween starts and raised only when
  // the tween has ended.
  shakeDone = false;
  Ptr<FightScreenMonster> self = this;
  FadeShake shake;
  shake.magnitude = {-kStrength * float(Direction()), 0};
  fadeShake(&sprite->Owner(), kSeconds, shake).Then([self] { self->shakeDone = true; }).Start();
}

void FightScreenMonster::zhongduInit() {
  sprite->SetCurAnimate(0, false);
  hpChanged = fightTo->hp - curHp;
  curHp = fightTo->hp;
  StartShake();
  oldSpritePos = sprite->position();
  ShowNumber(hpChanged, sprite->y());
}

void FightScreenMonster::EnterHurt() {
  // Ended states go before new ones come, so an icon created below is not removed by the same
  // entry.
  if (fightTo) debuffManager.CheckAndClearDebuff(*fightTo);
  ClearBuTi();
  if (isRealHurt) Play("hurt");
  if (fightTo) debuffManager.CreatDebuff(*fightTo);
  hpChanged = 0;
  // For a fighter struck by a counter, the new life is in fanjiHP, put there by the StepHurt of
  // the one who counters. Otherwise it comes from fightTo: with curHp 500 and hp 380, hpChanged is
  // -120.
  if (isFanJied) {
    hpChanged = fanjiHP - curHp;
  } else if (fightTo) {
    // A negative qishi leaves the old value as it is.
    if (fightTo->qishi >= 0) qiShi = fightTo->qishi;
    if (fightTo->hpChanged) hpChanged = fightTo->hp - curHp;
    if (fightTo->GeDang())
      ShowGeDang();
    else if (fightTo->BaoJi())
      ShowBaoJi();
    else if (fightTo->ShanBi())
      hpChanged = 0;
  }
  curHp += hpChanged;
  oldSpritePos = sprite->position();
  // Without a real hurt there is no tween to raise the flag, so it is set here and StepHurt goes
  // on at once.
  if (isRealHurt)
    StartShake();
  else
    shakeDone = true;
  ShowNumber(hpChanged, GetSpriteTopY());
}

void FightScreenMonster::StepHurt() {
  if (!shakeDone) return;
  // The shake has moved the figure, so it is put back before any other state takes over.
  sprite->SetPos(oldSpritePos);
  // Death is checked first: a fighter without life does not get to hit back.
  if (curHp < 1) return Finish(STATE_DEADING);
  // One that was itself struck by a counter does not counter again, which keeps two fighters from
  // answering each other without end.
  if (!isFanJied && fightTo) {
    if (fightTo->qishiChanged) qiShi = fightTo->qishi;
    if (fightTo->FanJi()) {
      for (const Ref<FanJiItem>& hit : fightTo->fanjiItems) {
        // Each victim must have its new life before STATE_FANJI is requested, as its EnterHurt
        // works out the loss from it.
        if (FightScreenMonster* victim = fs->FighterAt(hit->Side, hit->Index)) victim->fanjiHP = hit->HP;
      }
      return Request(STATE_FANJI);
    }
  }
  Finish();
}

// Away from the attacker, and back.
void FightScreenMonster::EnterMiss() {
  constexpr int kSpeed = 1600, kPull = -512;
  if (fightTo->qishi >= 0) qiShi = fightTo->qishi;
  oldSpritePos = sprite->position();
  int way = roundItem->from->side == 0 ? 1 : -1;
  // In 64ths: a first step of 1600 is 25 units, and each step loses 8 units of speed. The offsets
  // are 25, 42, 51, 52, 45, 30 and 7; the eighth step would pass the start, so it ends there.
  tanhuang.Init(sprite->x(), way * kSpeed, way * kPull);
  ShowShanBi();
}

void FightScreenMonster::StepMiss() {
  bool isBack = tanhuang.Update();
  sprite->SetX(float(tanhuang.GetPos()));
  if (isBack) Finish();
}

// Takes no time: it removes what has ended and finishes on entry, without a step of its own.
void FightScreenMonster::EnterClearBuff() {
  if (fightTo) {
    debuffManager.CheckAndClearDebuff(*fightTo);
    if (fightTo->JueDuiFangYu == 0) DropAura(true);
    if (fightTo->YinShen == 0) sprite->SetColor(Colour{});
  }
  ClearBuTi();
  Finish();
}

}  // namespace game
