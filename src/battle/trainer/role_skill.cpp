/*
 * Runs the opening that trainer skills share, as a state machine stepped by Logic: load the
 * effect's template, shake the caster's icon, fly in the name, then ask for state 11, where a
 * skill's own states begin. A step or a finished tween asks for the next state through nextState.
 * BaseLogic accepts only the opening states and TakeState only later ones, so a skill can call
 * both in each tick.
 */
#include "battle/trainer/role_skill.h"

#include "battle/fight_ui.h"
#include "battle/playback/fight_screen.h"
#include "battle/trainer/skill_icons.h"
#include "core/main_data.h"
#include "core/root/logic_screen.h"
#include "engine/draw/text.h"

namespace game {

bool IRoleSkill::Logic() {
  BaseLogic();
  return true;
}

// --- what comes first ---

void IRoleSkill::BaseLogic() {
  if (nextState < 0 || nextState > FightScreenTrainerSkill_STATE_显示名字) return;
  // Taking the request resets it to -1, so a state is entered once however many ticks it lasts.
  curState = std::exchange(nextState, -1);
  if (curState == FightScreenTrainerSkill_STATE_初始化) {
    nextState = FightScreenTrainerSkill_STATE_图标特效;
    skillSpriteSeed = fs->LoadSpriteSeed(Concat(ri->from->rsID));
  } else if (curState == FightScreenTrainerSkill_STATE_图标特效) {
    ShakeIcon();
  } else {
    ShowName();
  }
}

void IRoleSkill::ShakeIcon() {
  rsIconItem = fs->GetRSIconItem(ri->from->side, ri->from->rsID);
  if (!rsIconItem) {
    // Without an icon to shake, the name follows in the next tick.
    nextState = FightScreenTrainerSkill_STATE_显示名字;
    return;
  }
  // The skill may be gone when the shake ends, so the callback tests this pointer before it
  // writes.
  Ptr<IRoleSkill> self = this;
  rsIconItem->StartShake()
      .Then([self] {
        if (self) self->nextState = FightScreenTrainerSkill_STATE_显示名字;
      })
      .Start();
}

void IRoleSkill::ShowName() {
  constexpr float kSlides = 1 / 3.f, kStays = 2 / 3.f;
  FightUI& ui = *fs->mainUI;
  Node* banner = ui.fightRoleSkillText->Owner().Copy(&ui.Owner());
  banner->SetActive(true);
  banner->Get<FightRoleSkillText>()->text->SetText(MainData::GetIdentifyName(ri->from->rsID));
  Vec2 place = ui.rsShowPos->WorldPosition();
  banner->SetWorldPosition(place);
  float edge = float(LogicScreen::width()) / 2;
  // The banner already stands at its place; From makes it start at the edge instead. At a width of
  // 960, side 1 comes from x = 480 and the other from -480.
  Tween(banner, kSlides).WorldPosition({IsMirrored() ? edge : -edge, place.y}, Tween::From).Start();
  Ptr<IRoleSkill> self = this;
  Ptr<Node> shown = banner;
  // Runs alongside the slide, so the name rests for 1/3 s after it has arrived.
  Tween(banner, kStays)
      .Then([self, shown] {
        shown->Destroy();
        if (self) self->nextState = FightScreenTrainerSkill_STATE_开始释放;
      })
      .Start();
}

// --- what the skills share ---

bool IRoleSkill::TakeState() {
  if (nextState <= FightScreenTrainerSkill_STATE_显示名字) return false;
  curState = std::exchange(nextState, -1);
  return true;
}

bool IRoleSkill::CountDown() {
  // A timer of 2 gives false, false, then true, and stays at 0.
  if (timer < 1) return true;
  --timer;
  return false;
}

void IRoleSkill::PlaySkillSound() {
  fs->mainUI->Play(FightUI::kSkill);
}

void IRoleSkill::ShowJueJiEffect(FightScreenMonster& target) {
  QVSprite* effect = fs->CreateEffectWithSeed(*skillSpriteSeed);
  effect->SetCurAnimate(0, false);
  fs->AddWorldBuff(effect, SpotOf(target.sprite->Owner()), IsMirrored(), true);
}

void IRoleSkill::ShowOnAll() {
  for (const Ptr<FightScreenMonster>& target : dests) ShowJueJiEffect(*target);
}

void IRoleSkill::HurtAll(bool alsoFriends) {
  for (const Ptr<FightScreenMonster>& target : dests) {
    target->isRealHurt = alsoFriends || target->side != ri->from->side;
    target->nextState = FightScreenMonster::STATE_HURT;
  }
}

bool IRoleSkill::AllAreOver() const {
  // Also true without targets, so such a skill does not wait.
  return std::all_of(dests.begin(), dests.end(),
                     [](const auto& target) { return target->isOver || target->IsIdle(); });
}

}  // namespace game
