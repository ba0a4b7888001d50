/*
 * Plays a finished battle report entry by entry, one tick at a time. Building fills both sides
 * with fighters and parses the entries; each tick then takes over a requested state, ends or
 * starts an entry, and lets the fighters act. States are requested through nextState and take
 * effect on the following tick, with -1 for none. Likewise nextProecessIndex is -1 while an entry
 * is being played and otherwise names the one to start. After the last entry the fallen and the
 * phantoms leave before the battle counts as over. Skipping and replaying reset the same fields
 * and go back into this cycle.
 */
#include "battle/playback/fight_screen.h"

#include "battle/fight_ui.h"
#include "battle/report/fight_report.h"
#include "battle/trainer/role_skill.h"
#include "battle/trainer/skill_icons.h"

namespace game {

FightScreen::FightScreen(FightUI& ui) : mainUI(&ui) {}
FightScreen::~FightScreen() = default;

// --- building ---

void FightScreen::InitWithResult(const FightReport& report) {
  for (const char* name : {"yingzi", "zhuangtai1", "zhuangtai2"}) LoadSpriteSeed(name);
  spriteSeedNormalEffect = LoadSpriteSeed("fighteffectnormal");
  BuildSide(*report.a, SIDE_A);
  BuildSide(*report.b, SIDE_B);
  aWin = report.win;
  for (const BonValue& entry : report.process) {
    fightProcess.push_back(New<RoundItem>());
    fightProcess.back()->Parse(entry.AsBonDocument());
  }
  ShowSkillIcons(SIDE_A);
  ShowSkillIcons(SIDE_B);
}

void FightScreen::BuildSide(const FightReportRole& role, int side) {
  Skills(side).Parse(role);
  Group(side).resize(size_t(role.Monsters.Count()));
  for (int i = 0; i < role.Monsters.Count(); ++i) {
    const Ref<FightReportPet>& pet = role.Monsters[i];
    // An empty slot stays null, so that a fighter's index remains its place in the report.
    if (!pet) continue;
    auto fighter = New<FightScreenMonster>();
    fighter->InitWithJson(*pet);
    // The life left at the end of the battle is kept for QuikOver, which jumps straight to it.
    fighter->startData->hpRemain = pet->HpRemain;
    SetMonsterSprite(fighter, side, i);
  }
  // Copied before any phantom can join, so Replay gets back exactly the first line-up.
  BackUp(side) = Group(side);
}

void FightScreen::ShowSkillIcons(int side) {
  const auto& skills = Skills(side).rSkills;
  const auto& icons = (side == SIDE_A ? mainUI->rsIconGroupA : mainUI->rsIconGroupB)->items;
  // Icons beyond the number of skills are given nullptr.
  for (int i = 0; i < icons.Count(); ++i)
    icons[i]->SetData(size_t(i) < skills.size() ? skills[size_t(i)] : nullptr);
}

// --- a tick ---

void FightScreen::Logic() {
  TakeNextState();
  if (curState == FIGHT_STATE_WAITING) {
    if (timer > 0)
      --timer;
    else
      nextState = FIGHT_STATE_FIGHTING;
  } else if (curState == FIGHT_STATE_FIGHTING) {
    // The next entry starts in the same tick in which the last one ends, and before the fighters'
    // Logic below, so they begin to act on it at once.
    if (IsEntryOver()) nextProecessIndex = curProcessIndex + 1;
    if (nextProecessIndex >= 0) Advance();
  } else if (curState == FIGHT_STATE_等待结束) {
    WaitForEnd();
  }
  for (Fighters* group : {&groupA, &groupB}) {
    // The count is taken beforehand, so a fighter appended during the loop first acts on the next
    // tick.
    for (size_t i = 0, count = group->size(); i < count; ++i) {
      Ref<FightScreenMonster> fighter = (*group)[i];  // a slot may be given away meanwhile
      if (fighter) fighter->Logic();
    }
  }
}

void FightScreen::TakeNextState() {
  constexpr int kWait = 30;
  if (nextState < 0) return;
  curState = std::exchange(nextState, -1);
  if (curState == FIGHT_STATE_WAITING) timer = kWait;
  if (curState == FIGHT_STATE_FIGHOVER) isFightOver = true;
}

// An entry ends when its trainer skill is done, when a fighter reports the round over, or when
// there is no skill and all fighters are idle. The last case keeps the playback from standing
// still.
bool FightScreen::IsEntryOver() {
  if (nextProecessIndex >= 0) return false;  // no entry is being played
  if (fts && fts->Logic()) {
    UpdateSkill(*from);
    fts = nullptr;
    return true;
  }
  bool isIdle = !fts;  // then nobody is left who could end the entry
  for (const Fighters* group : {&groupA, &groupB}) {
    for (const auto& fighter : *group) {
      if (!fighter) continue;
      if (fighter->CheckRoundOver()) return true;
      isIdle &= fighter->IsIdle();
    }
  }
  return isIdle;
}

// Up to the next entry that takes time.
void FightScreen::Advance() {
  // Round marks, skill updates without silence and entries that Dispatch turns down take no time,
  // so the loop runs through them in one tick. If entry 5 is a round mark, 6 a skill update and 7
  // an attack that begins, all three are handled now, curProcessIndex is 7 and nextProecessIndex
  // is -1.
  while (size_t(nextProecessIndex) < fightProcess.size()) {
    ri = fightProcess[size_t(nextProecessIndex)];
    bool isSkill = ri->rsSkill == 1 && ri->from;
    if (ri->round > 0) {
      curRound = ri->round;
      // Nothing has passed yet when round 1 begins, so the skills are moved on only from round 2.
      if (curRound > 1) rskillA.NextRound(), rskillB.NextRound();
    } else if (isSkill && ri->from->Silence == 0) {
      UpdateSkill(*ri->from);
      if (RSIconItem* icon = GetRSIconItem(ri->from->side, ri->from->rsID)) icon->isSilence = false;
    } else {
      if (nextState == FIGHT_STATE_等待结束) return;
      curProcessIndex = nextProecessIndex;
      // Has to come before Dispatch, which hands the fighters the data of the new entry.
      ReSetRound();
      from = ri->from;
      if (Dispatch()) {
        nextProecessIndex = -1;
        return;
      }
    }
    ++nextProecessIndex;
  }
  nextState = FIGHT_STATE_等待结束;
}

void FightScreen::UpdateSkill(const FightFrom& caster) {
  Skills(caster.side).Update(caster.rsID, caster.cd);
}

void FightScreen::ReSetRound() {
  for (const Fighters* group : {&groupA, &groupB}) {
    for (const auto& fighter : *group) {
      if (fighter) fighter->ResetOneRound();
    }
  }
}

// --- the end ---

// Phantoms leave with the battle; whoever has no life left has fallen.
bool FightScreen::IsSettled(const Fighters& group) {
  // Returns at the first fighter that has not yet left, so those of one side fall one after
  // another, in slot order.
  for (const auto& fighter : group) {
    if (!fighter || fighter->curState == FightScreenMonster::STATE_DEAD) continue;
    if (fighter->isHuanXiang) {
      // A phantom is sent off whatever it is doing, while a fighter without life is first left to
      // finish until it stands idle.
      if (fighter->curState != FightScreenMonster::STATE_DEADING)
        fighter->nextState = FightScreenMonster::STATE_DEADING;
      return false;
    }
    if (fighter->curHp > 0) continue;
    bool isIdle = fighter->curState == FightScreenMonster::STATE_STAND && fighter->nextState < 0;
    if (isIdle) fighter->nextState = FightScreenMonster::STATE_DEADING;
    return false;
  }
  return true;
}

void FightScreen::WaitForEnd() {
  bool isSettled = IsSettled(groupB);
  // Not joined with &&, because the call also sends fighters off and has to run for both sides on
  // each tick.
  isSettled &= IsSettled(groupA);
  // The timer stands first in the condition, so it counts down whether or not the sides are
  // settled.
  if (--deadTimer < 1 && isSettled) nextState = FIGHT_STATE_FIGHOVER;
}

void FightScreen::JumpFight() {
  constexpr int kAtLeast = 30;
  QuikOver();
  // Set after QuikOver has put the fighters into their final condition. The 30 ticks then give
  // them time to fall or reappear, even if everybody is settled sooner.
  nextState = FIGHT_STATE_等待结束;
  deadTimer = kAtLeast;
}

void FightScreen::QuikOver() {
  fts = nullptr;
  nextProecessIndex = 0;
  isFightOver = false;
  for (const Fighters* group : {&groupA, &groupB}) {
    for (const auto& fighter : *group) {
      if (!fighter) continue;
      // Noted before FinishFight can change the state, so that one who already lay dead does not
      // fall a second time.
      bool isDead = fighter->curState == FightScreenMonster::STATE_DEAD;
      fighter->FinishFight();
      fighter->curHp = fighter->startData->hpRemain;
      if (fighter->curHp < 1)
        fighter->nextState = isDead ? FightScreenMonster::STATE_DEAD : FightScreenMonster::STATE_DEADING;
      else
        fighter->Reappear();
    }
  }
}

// --- again ---

void FightScreen::Replay() {
  ReplaySide(SIDE_A);
  ReplaySide(SIDE_B);
  // Both sides are restored first. With 0 here, IsEntryOver sees no entry in play and Advance
  // begins with the first; going straight to FIGHT_STATE_FIGHTING skips the opening wait.
  nextProecessIndex = 0;
  curRound = 0;
  fts = nullptr;
  isFightOver = false;
  nextState = FIGHT_STATE_FIGHTING;
}

void FightScreen::ReplaySide(int side) {
  for (const auto& fighter : Group(side)) {
    // Phantoms are not in the backup, so their figures must be removed before the group is
    // overwritten and the way to them is lost.
    if (fighter && fighter->isHuanXiang && fighter->sprite) fighter->sprite->Destroty();
  }
  Group(side) = BackUp(side);
  for (const auto& fighter : Group(side)) {
    if (fighter) fighter->Reset();
  }
  Skills(side).Reset();
  (side == SIDE_A ? mainUI->rsIconGroupA : mainUI->rsIconGroupB)->Reset();
}

}  // namespace game
