// Who has to do what in an entry of the report.
#include "battle/playback/fight_screen.h"
#include "battle/trainer/role_skill.h"

namespace game {

bool FightScreen::Dispatch() {
  if (ri->rsSkill == 1 && ri->from) return StartSkill();
  return ri->from ? StartAction() : StartBuff();
}

// The fighters that the entry names, each with what happens to it. Empty slots are left out.
std::vector<FightScreenMonster*> FightScreen::Targets() {
  std::vector<FightScreenMonster*> targets;
  for (const Ref<FightTo>& to : ri->tos) {
    FightScreenMonster* target = FighterAt(to->side, to->index);
    if (!target) continue;
    target->fightTo = to;
    targets.push_back(target);
  }
  return targets;
}

bool FightScreen::StartSkill() {
  fts = IRoleSkill::GetTrainerSkill(ri->from->rsID);
  fts->fs = this;
  fts->ri = ri;
  for (FightScreenMonster* target : Targets()) fts->dests.push_back(target);
  return true;
}

bool FightScreen::StartAction() {
  FightScreenMonster* actor = FighterAt(from->side, from->index);
  bool hasFallen = actor && actor->curState == FightScreenMonster::STATE_DEAD && actor->nextState < 0;
  return actor && !hasFallen && actor->Begin(ri, Targets());
}

bool FightScreen::StartBuff() {
  auto targets = Targets();
  for (FightScreenMonster* target : targets) target->Begin(ri);
  return !targets.empty();
}

}  // namespace game
