// What the screen shows in each state.
#include "cards/effects/closing_pick.h"
#include "cards/effects/deal.h"
#include "cards/effects/lessons.h"
#include "cards/forms/fit.h"
#include "cards/manager.h"
#include "cards/table/buttons.h"
#include "cards/table/fragment_item.h"
#include "cards/table/mana.h"
#include "cards/table/screen.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "ui/boxes/message_box.h"
#include "ui/dialogue.h"

namespace game {

using Manager = DataManager_BeastlordSkill;
using Screen = SubScreen_RoleSkill;
using Buttons = RoleSkillButtonGroup;

namespace {

constexpr int kNoButtons = -1;

// What ShowLook sets up for a state. A state without a row leaves the instruction line, the
// buttons and the mana as the state before had them.
struct Look {
  int state;
  const char* text;  // of the instruction line; none hides it
  int buttons;
  bool canUseMana;
};

const Look kLooks[] = {
    {Screen::BeastlordSkillForm_state_换牌, "BeastlordSkill.换牌提示", Buttons::UIF_驯兽师技能_FRAME_换牌跳过,
     false},
    {Screen::BeastlordSkillForm_state_摸牌, "BeastlordSkill.还有N次抽牌机会",
     Buttons::UIF_驯兽师技能_FRAME_抽牌, true},
    {Screen::BeastlordSkillForm_state_出牌, "BeastlordSkill.双击出牌", kNoButtons, false},
    {Screen::BeastlordSkillForm_state_拾取技能, "BeastlordSkill.找到麻将", kNoButtons, false},
    {Screen::BeastlordSkillForm_state_选择买次数或者海捞, "BeastlordSkill.买次或海捞",
     Buttons::UIF_驯兽师技能_FRAME_买次海捞, true},
    {Screen::BeastlordSkillForm_state_海捞, nullptr, kNoButtons, false},
    {Screen::BeastlordSkillForm_state_技能装备, nullptr, kNoButtons, false},
    {Screen::BeastlordSkillForm_state_透视发牌, "BeastlordSkill.还有N次抽牌机会", kNoButtons, true},
    {Screen::BeastlordSkillForm_state_海捞发牌, nullptr, kNoButtons, false},
    {Screen::BeastlordSkillForm_state_选择二缺一, "BeastlordSkill.二缺一提示", kNoButtons, true},
};

// Fills "$1" with the free draws left, for the teacher's lines; the instruction line in ShowLook
// uses "$0" for the same number.
String WithDraws(const char* key) {
  return Replace(Lng::GetText(key), "$1", Manager::instance()->leftTimes免费抽取());
}

}  // namespace

void Screen::ShowLook() {
  for (const Look& look : kLooks) {
    if (look.state != curState) continue;
    lable描述->Owner().SetActive(look.text != nullptr);
    if (look.text)
      lable描述->SetText(Replace(Lng::GetText(look.text), "$0", Manager::instance()->leftTimes免费抽取()));
    frame按钮组->Owner().SetActive(look.buttons != kNoButtons);
    frame按钮组->SetFrameIndex(look.buttons);
    mana->_enabled = look.canUseMana;
  }
  // This line depends on the state alone, not on the table, so it is also hidden in states that
  // have no row there.
  lable海捞提示->Owner().SetActive(curState == BeastlordSkillForm_state_海捞 ||
                                   curState == BeastlordSkillForm_state_技能装备);
}

void Screen::EnterState() {
  timer = 0;
  // nextState is cleared before the state's own code runs, so a request made below survives and
  // the same state is not entered twice. curState must be set before ShowLook, which reads it.
  curState = std::exchange(nextState, -1);
  ShowLook();
  // States without a case, such as BeastlordSkillForm_state_摸牌, just show their look and wait for
  // the player.
  switch (curState) {
    case BeastlordSkillForm_state_新人到:
      return Greet();
    case BeastlordSkillForm_state_分配状态:
      return DispatchStatus();
    case BeastlordSkillForm_state_换牌:
      for (Node* line : {&lable描述->Owner(), &frame按钮组->Owner()})
        line->SetPosition({line->Position().x, 8});
      // Unselect later puts a card back into the state saved here.
      return SaveStates();
    case BeastlordSkillForm_state_出牌:
      SaveStates();
      // The drawn card is not part of the hand, so its state goes behind those of the hand. With 4
      // cards in hand they take places 0 to 3 and the drawn card place 4, which Unselect reads
      // with back().
      list换牌前碎片状态备份.push_back(item摸牌->State());
      if (Manager::instance()->isGuide())
        Effect_TeachOutputCard::Show(WithDraws("BeastlordSkill.NPC出牌提示"));
      return;
    case BeastlordSkillForm_state_拾取技能:
      if (Manager::instance()->isGuide()) Effect_TeachPickUpSk::Show(WithDraws("BeastlordSkill.NPC兑换提示"));
      return;
    case BeastlordSkillForm_state_技能装备:
      return EndDay();
    case BeastlordSkillForm_state_透视发牌:
      // The dealer's row is filled before the effect starts. What follows is chosen in the
      // effect's callback; until then nextState stays -1 and the screen rests.
      Init庄的碎片(true);
      return Effect_Preview::Show([] { instance->Do发完牌剧情(); });
    case BeastlordSkillForm_state_海捞发牌:
      Init庄的碎片(true);
      return Effect_HaiLao::Show([] { instance->nextState = BeastlordSkillForm_state_海捞; });
  }
}

// The greeting is for a lesson in which no cards have been exchanged yet; otherwise the screen
// moves on within the same step. While the dialogue is open no state is requested, so nothing
// advances until its callback, which may find the screen gone.
void Screen::Greet() {
  Manager& game = *Manager::instance();
  if (!game.isGuide() || game.Is换过牌了()) {
    nextState = BeastlordSkillForm_state_分配状态;
    return;
  }
  String script = Replace(Lng::GetText("BeastlordSkill.新手到"), "$0", NpcID);
  Dialogue::Show(Replace(script, "$1", MainData::role->uName), [] {
    if (instance) instance->nextState = BeastlordSkillForm_state_分配状态;
  });
}

// Clears the table after the last move of the day. The message box repeats the text just set on
// the hint line, so that line must be set first, and closing the box leads to the fitting form.
void Screen::EndDay() {
  lable海捞提示->SetText(Lng::GetText("BeastlordSkill.修炼完毕"));
  listView我的碎片->SetDataSource(nullptr);
  listView庄的碎片->SetDataSource(nullptr);
  Manager::instance()->listPool().Clear();
  MessageBox::Show(Lng::GetText("BeastlordSkill.魔法学院"), lable海捞提示->GetText(), [] {
    if (instance) instance->beastlordSkillFitForm->Show();
  });
}

// One step after a state was entered.
void Screen::ShowHints() {
  // Hints belong to lessons. The ones for playing a card and for redeeming a set start in
  // EnterState instead; the two below wait a step.
  if (timer != 1 || !Manager::instance()->isGuide()) return;
  if (curState == BeastlordSkillForm_state_摸牌)
    Effect_TeachGetNewCard::Show(WithDraws("BeastlordSkill.NPC抽版提示"));
  if (curState == BeastlordSkillForm_state_换牌)
    Effect_TeachChangeCard::Show(Lng::GetText("BeastlordSkill.NPC换牌提示"));
}

}  // namespace game
