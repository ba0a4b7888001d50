/*
 * Steps the lesson screen from state to state and answers its buttons. A new state is requested by
 * setting nextState, for example from the callback of an effect or a dialogue. FixedStep enters it
 * once no effect is playing and the fitting form does not cover a lesson. Buttons act outside this
 * waiting, so those that could disturb a game check for themselves whether they may run.
 */
#include "cards/table/screen.h"
#include "cards/effects/flights.h"

#include "cards/effects/effect.h"
#include "cards/forms/fit.h"
#include "cards/forms/info.h"
#include "cards/forms/show.h"
#include "cards/manager.h"
#include "cards/table/buttons.h"
#include "cards/table/fragment_item.h"
#include "cards/table/mana.h"
#include "cards/table/pile.h"
#include "core/lng.h"
#include "core/text_util.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "shop/money_gate.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

REGISTER(SubScreen_RoleSkill, "SubScreen_RoleSkill")
SCREEN(RoleSkill, [](const Argument& toFit) { SubScreen_RoleSkill::ShowAsync(toFit.AsBool()); })

using Manager = DataManager_BeastlordSkill;

void SubScreen_RoleSkill::ShowAsync(bool to装备界面) {
  FullWindowManager::Instence()->CreateAsync(UIPATH, [to装备界面](Node* panel) {
    BeastlordSkillFitForm& fit = *panel->Get<SubScreen_RoleSkill>()->beastlordSkillFitForm;
    // The whole `||` is the condition: the form opens when the caller asked for it or when today's
    // learning is done.
    to装备界面 || Manager::instance()->Is今天学习完成() ? fit.Show() : fit.Hide();
  });
}

// Hides whatever a state may show later. nextState begins at 0, so the first free FixedStep enters
// BeastlordSkillForm_state_新人到.
void SubScreen_RoleSkill::Started() {
  rectCur我的碎片 = rect碎片表开牌;
  beastlordSkillInfoForm->Owner().SetActive(false);
  beastlordSkillShowForm->Owner().SetActive(false);
  cardPool牌池->Set牌数量(0);
  cardPool废牌->Set牌数量(0);
  item摸牌->Owner().SetActive(false);
  frame按钮组->Owner().SetActive(false);
  lable描述->Owner().SetActive(false);
  lable海捞提示->Owner().SetActive(false);
  mana->_enabled = false;
}

void SubScreen_RoleSkill::GoOut() {
  if (callBack_closed) callBack_closed();
  // Enabled may already have put another screen into `instance`; that one must stay.
  if (instance == this) instance = nullptr;
}

bool SubScreen_RoleSkill::HasAnimation() const {
  return trsEffect->Get<IAnimationEffect>() != nullptr;
}

void SubScreen_RoleSkill::FixedStep() {
  bool isPlaying = HasAnimation();
  trsEffect->Get<Image>()->touchable = isPlaying;
  // A lesson would mask what the fitting form covers.
  bool isCovered = beastlordSkillFitForm->Owner().IsActiveSelf() && Manager::instance()->isGuide();
  if (!isPlaying && !isCovered) {
    // Entering a state can request the next one at once, as Greet does outside a lesson. The loop
    // follows such a chain within one step, so the states between are not left standing.
    do {
      if (nextState >= 0) EnterState();
      ShowHints();
    } while (nextState >= 0);
  }
  // EnterState sets the timer to 0, so it reads 1 in the following step, the one in which
  // ShowHints acts.
  ++timer;
}

// --- buttons ---

void SubScreen_RoleSkill::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}
void SubScreen_RoleSkill::Callback_Btn装备技能() {
  beastlordSkillFitForm->Show();
}
void SubScreen_RoleSkill::callback_testRotateEffect(int angle) {
  Effect_ManaFragmentRotate::Show(0, {-92, 0}, float(angle));
}

void SubScreen_RoleSkill::Callback_Btn_关于碎片() {
  beastlordSkillShowForm->Show();
}

void SubScreen_RoleSkill::Callback_Btn_Help() {
  if (HasAnimation()) return;
  MessageBox::Show(Lng::GetText("UI.帮助"),
                   GameUtil::AdjustOldTextWithColor(Lng::GetText("BeastlordSkill.帮助")), {});
}

void SubScreen_RoleSkill::Callback_Btn透视() {
  Manager& game = *Manager::instance();
  int status = game.status();
  if (status == Manager::BeastlordSkill_state_开局 || status == Manager::BeastlordSkill_state_已摸牌 ||
      status == Manager::BeastlordSkill_state_透视中) {
    InfoBox::Notice(Lng::GetText("BeastlordSkill.抽取状态使用"));
    return;
  }
  // A preview is also refused while the dealer's row still holds cards, since the preview would
  // deal into that same row.
  if (status == Manager::BeastlordSkill_state_已初始化海底捞 ||
      curState == BeastlordSkillForm_state_选择买次数或者海捞 || game.list庄家碎片.Count() > 0) {
    InfoBox::Notice(Lng::GetText("BeastlordSkill.当前状态不可用"));
    return;
  }
  int price = game._FBPrice天眼();
  // "$0" becomes the price and "$1" the number of cards to be shown, which is the whole pool when
  // fewer than kShown are left.
  String question = Replace(Replace(Lng::GetText("BeastlordSkill.询问买透视"), "$0", price), "$1",
                            std::min(CardRules::kShown, game.poolNum()));
  // Runs after the player has agreed to pay, by which time the screen may be closed. The state
  // changes in the server's reply, not before.
  auto buy = [] {
    if (!instance) return;
    Ask(instance.Get(), New<UL_villagecp_roleskill_preview>(), [](GameCmdContext&) { instance->Do透视(); });
  };
  Action_GiveMeMoney::NaQuHua(buy, {}, price, 0, true, Lng::GetText("UI.透视"), question);
}

}  // namespace game
