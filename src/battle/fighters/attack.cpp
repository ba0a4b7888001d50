// Normal attacks, with a dash to the target and back, by magic, and in return for one.
#include "battle/fight_ui.h"
#include "battle/fighters/fighter.h"
#include "battle/playback/fight_screen.h"

namespace game {

namespace {
constexpr float kDash = 4 / 30.f, kPause = 2 / 30.f;  // seconds
}

// --- steps that all three have ---

void FightScreenMonster::EnterStrikeStep() {
  // Runs once as a step begins. The timer of 3 makes CountDown fail three times, the first in this
  // same tick, and succeed on the fourth. Magic is left out because EnterMagicAttack has already
  // started "info".
  if (curSubState == STATE_GONGJI_SUB_等待) {
    if (curState != STATE_MOFA_ATTACK) Play("info");
    timer = 3;
  } else if (curSubState == STATE_GONGJI_SUB_攻击) {
    Play("attack");
  }
}

// Goes to the target's height and to the depth of its row, a little offset; slot 7 lies in row 7 %
// 3 = 1. No step has work to do during the dash, so the fighter waits until the tween's end asks
// for the next one.
void FightScreenMonster::DashTo(const FightScreenMonster& target) {
  PlayDash();
  int row = target.index % 3;
  float depth = fs->GetMonsterSpritePos(target.side, row).z + AtkMoveOffsetZ;
  Vec2 place{GetPuTongGongJIDestPosXFP(curState == STATE_FANJI), target.sprite->y()};
  Ptr<FightScreenMonster> self = this;
  MoveOver(sprite->Owner(), {place, depth}, kDash)
      .Then([self] { self->nextSubState = STATE_GONGJI_SUB_等待; })
      .Start();
}

void FightScreenMonster::DashHome(std::function<void(FightScreenMonster&)> then) {
  FaceBySide(true);
  PlayDash();
  Ptr<FightScreenMonster> self = this;
  MoveOver(sprite->Owner(), spriteOriPos, kDash).Delay(kPause).Then([self, then] { then(*self); }).Start();
}

// The point with which the figure strikes lands on the other one.
float FightScreenMonster::GetPuTongGongJIDestPosXFP(bool isFanji) const {
  // The front is the right edge for side 0 and the left edge for side 1. With side 0 at x 100, its
  // right edge at 140 and the other at x 300, the result is 100 - 140 + 300 = 260, which puts the
  // edge at 300.
  Rect area = sprite->areaInWorld();
  float front = side == 0 ? area.Right() : area.x;
  return sprite->x() - front + (isFanji ? from : dest)->sprite->x();
}

// --- on foot ---

void FightScreenMonster::EnterAttack() {
  FaceBySide();
  ClearDebuff();
  Play("info");
  // Ten checks in StepAttack fail, the first in this same tick, and the eleventh asks for the
  // dash.
  waitTimer = 10;
}

void FightScreenMonster::StepAttack() {
  if (TakeSubState()) {
    EnterStrikeStep();
    if (curSubState == STATE_GONGJI_SUB_移动到位) DashTo(*dest);
    if (curSubState == STATE_GONGJI_SUB_归位) {
      DashHome([](FightScreenMonster& self) {
        // If the first target hits back, the attacker is not done yet. It only stands, which is
        // the sign StepCounter waits for, and with isOver still false CheckRoundOver keeps the
        // entry open.
        bool isHitBack = !self.dests.empty() && self.dests[0]->fightTo && self.dests[0]->fightTo->FanJi();
        if (!isHitBack) self.isOver = true;
        self.Request(STATE_STAND);
      });
    }
  }
  switch (curSubState) {
    case STATE_SUB_WAIT:
      if (waitTimer-- < 1) nextSubState = STATE_GONGJI_SUB_移动到位;
      return;
    case STATE_GONGJI_SUB_等待:
      if (CountDown()) nextSubState = STATE_GONGJI_SUB_攻击;
      return;
    case STATE_GONGJI_SUB_攻击:
      if (IsHitMoment()) StrikeTargets();
      return;
    case STATE_GONGJI_SUB_攻击后摇:
      if (sprite->loopCount > 0) nextSubState = STATE_GONGJI_SUB_归位;
      return;
  }
}

void FightScreenMonster::StrikeTargets() {
  TakeActorMomentum();
  bool isMagic = curState == STATE_MOFA_ATTACK, isFirst = true;
  for (const Ptr<FightScreenMonster>& target : dests) {
    const Ref<FightTo>& to = target->fightTo;
    // In a normal attack the attacker's own entry only sets its life, without a hurt or an effect.
    if (!isMagic && target == this) {
      if (to) ChangeHP(to->hp);
      continue;
    }
    // A block is looked at before a dodge and wins over it; magic cannot be blocked.
    bool isBlocked = !isMagic && to->GeDang();
    if (!isBlocked && to->ShanBi()) {
      target->Request(STATE_MISS);
      continue;
    }
    target->isRealHurt = !(target == this);  // a magician among its own targets gains life
    target->Request(STATE_HURT);
    // A blocked target is hurt without the usual effect. Magic shows its effect and sound once, on
    // the first target that does not dodge: if the first of three dodges, the second gets them and
    // the third is only hurt.
    if (isBlocked || (isMagic && !isFirst)) continue;
    fs->ShowNormalAttackEffect(*target);
    if (isMagic) mainUI->Play(FightUI::kMagic);
    isFirst = false;
  }
  nextSubState = STATE_GONGJI_SUB_攻击后摇;
}

// --- by magic ---

void FightScreenMonster::EnterMagicAttack() {
  FaceBySide();
  ClearDebuff();
  Play("info");
  nextSubState = STATE_GONGJI_SUB_等待;
}

void FightScreenMonster::StepMagicAttack() {
  // The checks below change only nextSubState, so at most one step acts in a tick. Magic never
  // leaves its place and finishes without a way home.
  if (TakeSubState()) EnterStrikeStep();
  if (curSubState == STATE_GONGJI_SUB_等待 && CountDown()) nextSubState = STATE_GONGJI_SUB_攻击;
  if (curSubState == STATE_GONGJI_SUB_攻击 && IsHitMoment()) StrikeTargets();
  if (curSubState == STATE_GONGJI_SUB_攻击后摇 && sprite->loopCount > 0) Finish();
}

// --- back at the attacker ---

void FightScreenMonster::StepCounter() {
  if (TakeSubState()) {
    EnterStrikeStep();
    if (curSubState == STATE_GONGJI_SUB_移动到位) {
      DashTo(*from);
      ShowFanJi();
    }
    if (curSubState == STATE_GONGJI_SUB_归位) DashHome([](FightScreenMonster& self) { self.Finish(); });
  }
  switch (curSubState) {
    case STATE_SUB_WAIT:  // until the attacker is home
      if (from->curState == STATE_STAND) nextSubState = STATE_GONGJI_SUB_移动到位;
      // A dead attacker will never stand again, so the counter is given up and the entry can end.
      if (from->curState == STATE_DEAD) Finish();
      return;
    case STATE_GONGJI_SUB_等待:
      if (CountDown()) nextSubState = STATE_GONGJI_SUB_攻击;
      return;
    case STATE_GONGJI_SUB_攻击:
      if (IsHitMoment()) StrikeBack();
      return;
    case STATE_GONGJI_SUB_攻击后摇:
      if (sprite->loopCount > 0) nextSubState = STATE_GONGJI_SUB_归位;
      return;
  }
}

void FightScreenMonster::StrikeBack() {
  Ref<FightTo> own = fightTo;  // a victim gets another one
  for (const Ref<FanJiItem>& hit : own->fanjiItems) {
    FightScreenMonster* victim = fs->FighterAt(hit->Side, hit->Index);
    if (!victim) continue;
    if (hit->Yun == 1) {
      // The new record carries nothing but yun, so nothing from an older one reaches the victim's
      // hurt.
      victim->fightTo = New<FightTo>();
      victim->fightTo->yun = 1;
    }
    victim->isRealHurt = true;
    victim->isFanJied = true;
    victim->Request(STATE_HURT);
    fs->ShowNormalAttackEffect(*victim);
  }
  // Asked for even if no slot held a victim, so the fighter still gets home and finishes.
  nextSubState = STATE_GONGJI_SUB_攻击后摇;
}

}  // namespace game
