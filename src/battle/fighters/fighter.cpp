/*
 * Carries one fighter through the entries of a battle as a machine of states and sub-steps. A
 * Begin stores the entry and asks for a state; Logic takes that up, lets Enter do what happens
 * once and Step what happens in every tick, until Finish marks the fighter as done. CheckRoundOver
 * reads that mark, and the actor answers for its targets too. ResetOneRound clears the links
 * between fighters that an entry has set. The start data must be in place before Init, whose title
 * reads it.
 */
#include "battle/fighters/fighter.h"

#include "battle/fight_ui.h"
#include "battle/playback/fight_screen.h"
#include "battle/report/fight_report.h"
#include "data/seeds/pets.h"
#include "engine/draw/image.h"

namespace game {

// --- the battle's beginning and end ---

void FightMonsterStartData::InitFingthMonster(FightScreenMonster& monster) const {
  // Used at the start and again by Reset, so a replay begins with the same life and momentum.
  monster.qiShi = qiShi;
  monster.hpMax = hpMax;
  monster.curHp = hp;
}

void FightScreenMonster::InitWithJson(const FightReportPet& pet) {
  startData->InitWithJson(pet);
  startData->InitFingthMonster(*this);
  seed = startData->GetPetSeed();
}

void FightScreenMonster::InitWithStartData(const Ref<FightMonsterStartData>& data) {
  startData = data;
  startData->hpRemain = 0;
  startData->InitFingthMonster(*this);
  seed = startData->GetPetSeed();
  // EnterDead goes by this: such a figure is destroyed when it falls, not hidden.
  isHuanXiang = true;
}

void FightScreenMonster::Init(FightScreen& screen, FightUI& ui, int slot) {
  // Both are needed first, since the shadow is made through fs and the title through mainUI.
  fs = &screen;
  mainUI = &ui;
  index = slot;
  spriteOriPos = SpotOf(sprite->Owner());
  CreateSpriteYingZi();
  AdjustFlyMonster();
  CreateTitle();
}

void FightScreenMonster::Reset() {
  // Tweens stop before anything else, or an old movement could still pull the figure away or ask
  // for a state at its end.
  Tween::StopAllOf(&sprite->Owner());
  Tween::StopAllOf(sprite.Get());
  startData->InitFingthMonster(*this);
  Request(STATE_STAND);
  debuffManager.ClearAll();
  DropAura(false);
  sprite->SetScale(1);
  isOver = false;
  Reappear();
  MoveTo(sprite->Owner(), spriteOriPos);
}

void FightScreenMonster::Reappear() {
  sprite->SetColor(Colour{});
  sprite->SetVisibled(true);
  // EnterDead has destroyed the shadow, so a fighter that comes back needs a new one.
  CreateSpriteYingZi();
}

void FightScreenMonster::TakeHome(Spot home) {
  spriteOriPos = home;
  // A busy fighter keeps its course, and the flag makes Enter move it to the new home when it next
  // stands.
  hasMoved = !IsIdle();
  if (!hasMoved) MoveTo(sprite->Owner(), home);
}

void FightScreenMonster::FinishFight() {
  Request(STATE_STAND);
  debuffManager.ClearAll();
  DropAura(false);
  isOver = false;
  // A fighter that appeared during the battle may have lost its figure by falling. Unlike Reset,
  // this leaves life and momentum as they are.
  if (!sprite) return;
  Tween::StopAllOf(&sprite->Owner());
  Tween::StopAllOf(sprite.Get());
  sprite->SetScale(1);
  MoveTo(sprite->Owner(), spriteOriPos);
}

void FightScreenMonster::ResetOneRound() {
  isFanJied = isOver = isFrom = false;
  dests.clear();
  dest = from = nullptr;
  roundItem = nullptr;
  fightTo = nullptr;
}

void FightScreenMonster::Begin(const Ref<RoundItem>& entry) {
  roundItem = entry;
  Request(entry->isClearBuff() ? STATE_ClearBuff : STATE_DoBuff);
}

bool FightScreenMonster::Begin(const Ref<RoundItem>& entry, const std::vector<FightScreenMonster*>& targets) {
  if (!sprite->visibled()) Reappear();  // it fell, but was hit or healed again; hidden figures stand still
  isFanJied = false;
  isFrom = true;
  roundItem = entry;
  for (FightScreenMonster* target : targets) {
    // The targets need the way back to the actor and the entry, for hitting back among other
    // things.
    target->from = this;
    target->roundItem = entry;
    dests.push_back(target);
  }
  // -1 means no special move. A special move starts even without targets, while a normal attack
  // then returns false.
  if (entry->from->JueZhaoId != -1) {
    Request(STATE_JUEJI);
    return true;
  }
  if (dests.empty()) return false;
  dest = dests[0];
  bool isMagic = seed && seed->ZhiYeId == SD_ZhiYe::Zhiye_术士;
  Request(isMagic ? STATE_MOFA_ATTACK : STATE_ATTACK);
  return true;
}

bool FightScreenMonster::CheckRoundOver() const {
  if (!isOver) return false;
  // A target answers false even when it is done, as the actor speaks for it below. Only in an
  // entry without an actor, or one that clears or applies a buff, does a fighter answer for
  // itself.
  if (!isFrom) return roundItem && (!roundItem->from || roundItem->isClearBuff() || roundItem->isDoBuff());
  return std::all_of(dests.begin(), dests.end(),
                     [](const auto& target) { return target->curHp <= 0 || target->isOver; });
}

bool FightScreenMonster::IsIdle() const {
  return nextState < 0 && (curState == STATE_STAND || curState == STATE_DEAD);
}

// --- a tick ---

void FightScreenMonster::Logic() {
  Logic气势();
  if (nextState >= 0) {
    // The request is emptied before Enter runs, so one made in there is kept for the next tick.
    // The sub-step is also set first, which lets EnterMagicAttack replace it and skip the wait.
    curState = std::exchange(nextState, -1);
    nextSubState = STATE_SUB_WAIT;
    Enter(curState);
  }
  Step();
  // 30 of 120 gives 0.25; a maximum of 0 gives an empty bar instead of a division by zero.
  auto part = [](int value, int of) { return of > 0 ? Clamp(float(value) / float(of), 0, 1) : 0; };
  if (!title) return;
  title->hp->fillAmount = part(curHp, hpMax);
  title->mp->fillAmount = part(qiShi, 100);
}

void FightScreenMonster::Enter(int state) {
  switch (state) {
    case STATE_STAND:
      if (std::exchange(hasMoved, false)) MoveTo(sprite->Owner(), spriteOriPos);
      FaceBySide();
      return Play("stand", true);
    case STATE_ATTACK:
      return EnterAttack();
    case STATE_HURT:
      return EnterHurt();
    case STATE_MISS:
      return EnterMiss();
    case STATE_JUEJI:
      return EnterUltimate();
    case STATE_GEDANG:
      if (fightTo->qishi >= 0) qiShi = fightTo->qishi;
      return ShowGeDang();
    case STATE_FANJI:
      return FaceBySide();
    case STATE_DEADING:
      return EnterDeading();
    case STATE_DEAD:
      return EnterDead();
    case STATE_MOFA_ATTACK:
      return EnterMagicAttack();
    case STATE_ClearBuff:
      return EnterClearBuff();
    case STATE_DoBuff:
      debuffManager.Init(*fightTo);
      return;
  }
}

void FightScreenMonster::Step() {
  switch (curState) {
    case STATE_ATTACK:
      return StepAttack();
    case STATE_HURT:
      return StepHurt();
    case STATE_MISS:
      return StepMiss();
    case STATE_JUEJI:
      return StepUltimate();
    case STATE_FANJI:
      return StepCounter();
    case STATE_MOFA_ATTACK:
      return StepMagicAttack();
    case STATE_DoBuff:
      // When the record is missing or its effects are through, the life that is left decides
      // between standing and dying.
      if (!fightTo || !debuffManager.Logic(*fightTo)) Finish(curHp > 0 ? STATE_STAND : STATE_DEADING);
      return;
  }
}

// --- what the states share ---

void FightScreenMonster::Finish(int state) {
  Request(state);
  // Set at once, although the state itself changes only in the next tick.
  isOver = true;
}

bool FightScreenMonster::TakeSubState() {
  // True only in the tick in which a sub-step begins, so callers can hang on it what must happen
  // once.
  if (nextSubState < 0) return false;
  curSubState = std::exchange(nextSubState, None);
  return true;
}

bool FightScreenMonster::CountDown() {
  if (timer < 1) return true;
  --timer;
  return false;
}

void FightScreenMonster::Play(const char* animation, bool loop) {
  sprite->SetCurAnimate(animation, loop);
}

void FightScreenMonster::PlayDash() {
  Play(sprite->HasAnimation("dash") ? "dash" : "info", true);
}

void FightScreenMonster::FaceBySide(bool away) {
  // Side 1 is flipped and side 0 is not; away turns both round for the way home.
  sprite->SetFlipX((side == 1) != away);
}

bool FightScreenMonster::IsHitMoment() {
  // Events are cleared after the look, so one "attack" cannot strike twice. An animation without
  // that event strikes when it has played through.
  bool hits = std::find(sprite->events.begin(), sprite->events.end(), "attack") != sprite->events.end();
  sprite->events.clear();
  return hits || sprite->loopCount > 0;
}

void FightScreenMonster::TakeActorMomentum() {
  // A negative value leaves the momentum as it is.
  if (roundItem->from->qishi >= 0) qiShi = roundItem->from->qishi;
}

// --- death ---

void FightScreenMonster::EnterDeading() {
  Ptr<FightScreenMonster> self = this;
  Ptr<QVSprite> figure = sprite;
  // Fades for half a second from the present colour, so a fighter that is already faint does not
  // flash up. Step does nothing meanwhile; the tween's end brings on STATE_DEAD.
  Tween(figure.Get(), 0.5f)
      .Step([figure, before = figure->color()](float part) {
        figure->SetColor(Lerp(before, Colour{}.WithAlpha(0), part));
      })
      .Then([self] { self->Request(STATE_DEAD); })
      .Start();
}

void FightScreenMonster::EnterDead() {
  curHp = qiShi = 0;
  debuffManager.ClearAll();
  // The pointers are emptied as well, since CreateSpriteYingZi and Logic气势 make a new part only
  // where none is held.
  for (Ptr<QVSprite>* part : {&spriteBuff, &yingzi, &qishiEffect}) {
    if (*part) (*part)->Destroty();
    *part = nullptr;
  }
  if (!sprite) return;
  // An ordinary figure is only hidden, because Reappear may have to show it again.
  if (isHuanXiang)
    sprite->Destroty();
  else
    sprite->SetVisibled(false);
}

}  // namespace game
