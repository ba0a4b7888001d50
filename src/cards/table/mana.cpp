/*
 * Shows the energy as a bar and lets a full one be spent on a pair that lacks a card. The bar
 * follows the record by looking at it in each fixed step. A click marks the pairs of the hand and
 * sends the screen to the choice among them.
 */
#include "cards/table/mana.h"

#include "cards/manager.h"
#include "cards/table/screen.h"
#include "core/lng.h"
#include "ui/boxes/info_box.h"

namespace game {

REGISTER(BeastlordSkillMana, "BeastlordSkillMana")

using Manager = DataManager_BeastlordSkill;

void BeastlordSkillMana::RefreshUI() {
  oldCardCount = cardCount;
  float part = Clamp(cardCount / float(Manager::instance()->_EnergyMax()), 0, 1);
  rtBlue->SetSize({rtBlue->Size().x, maxHeight * part});
}

void BeastlordSkillMana::FixedStep() {
  cardCount = float(Manager::instance()->energy());
  // The old count starts at -1, so the first step draws the bar even at 0.
  if (cardCount != oldCardCount) RefreshUI();
  // Dimming uses the colour and pulsing the tint, so neither overwrites the other.
  rtBlue->Get<Image>()->colour.a = _enabled ? 1 : 0.5f;
  Pulse();
}

void BeastlordSkillMana::Pulse() {
  constexpr const char* kTag = "ManaAlphaPingpong";
  bool isFull = _enabled && cardCount >= float(Manager::instance()->_EnergyMax());
  // Either it pulses and should, or it doesn't and shouldn't; this also keeps a second tween from
  // starting.
  if (isFull == Tween::IsTagRunning(kTag)) return;
  Ptr<Graphic> bar = rtBlue->Get<Image>();
  if (!isFull) {
    Tween::StopTag(kTag);
    bar->tint.a = 1;
    return;
  }
  Tween(bar.Get(), 0.5f)
      .Value([bar] { return bar->tint.a; }, [bar](float alpha) { bar->tint.a = alpha; }, 0.4f)
      .Easing(Ease::SineInOut)
      .PingPong()
      .Tag(kTag)
      .Start();
}

void BeastlordSkillMana::Callback_BtnClicked() {
  Manager& game = *Manager::instance();
  SubScreen_RoleSkill& screen = *SubScreen_RoleSkill::instance;
  // The search for pairs comes last because it marks the cards it finds; a refusal for the wrong
  // time or too little energy must leave the hand unmarked.
  int status = game.status();
  bool isTime = status == Manager::BeastlordSkill_state_已换牌 ||
                status == Manager::BeastlordSkill_state_已出牌 ||
                status == Manager::BeastlordSkill_state_透视中;
  if (!_enabled || !isTime ||
      screen.curState == SubScreen_RoleSkill::BeastlordSkillForm_state_选择买次数或者海捞)
    InfoBox::Notice(Lng::GetText("BeastlordSkill.抽取状态使用"));
  else if (game.energy() < game._EnergyMax())
    InfoBox::Notice(Lng::GetText("BeastlordSkill.魔能不足"));
  else if (Manager::Do找出并标记二缺一(game.list我的碎片))
    screen.nextState = SubScreen_RoleSkill::BeastlordSkillForm_state_选择二缺一;
  else
    InfoBox::Notice(Lng::GetText("BeastlordSkill.没有二缺一"));
}

}  // namespace game
