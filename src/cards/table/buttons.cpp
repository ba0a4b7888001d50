/*
 * Shows one of three button groups and turns a press into a request to the server or a change of
 * the screen's state. The moves seen on the table start from the answer, when the record has been
 * renewed. The exchange marks its cards before asking, because the move finds them by that mark
 * afterwards.
 */
#include "cards/table/buttons.h"

#include "cards/manager.h"
#include "cards/table/screen.h"
#include "core/lng.h"
#include "core/text_util.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "shop/money_gate.h"
#include "ui/boxes/message_box.h"

namespace game {

REGISTER(RoleSkillButtonGroup, "RoleSkillButtonGroup")

using Manager = DataManager_BeastlordSkill;
using Screen = SubScreen_RoleSkill;

void RoleSkillButtonGroup::SetFrameIndex(int index) {
  _frameIndex = index;
  trsGroup抽牌->SetActive(index == UIF_驯兽师技能_FRAME_抽牌);
  trsGroup换牌跳过->SetActive(index == UIF_驯兽师技能_FRAME_换牌跳过);
  trsGroup买次海捞->SetActive(index == UIF_驯兽师技能_FRAME_买次海捞);
}

void RoleSkillButtonGroup::Callback_Btn换牌() {
  // A request that failed has left its cards marked.
  for (const Card& card : Screen::instance->Get打出去的牌())
    card->state = Manager::BeastlordSkill_碎片状态_翻牌;
  Cards chosen = Screen::instance->Get当前准备出牌();
  // Do换牌 collects the cards by this state once the answer is there. An empty choice is sent as
  // well and means that nothing is exchanged.
  for (const Card& card : chosen) card->state = Manager::BeastlordSkill_碎片状态_打出去的牌;
  Ask(Screen::instance.Get(), New<UL_villagecp_roleskill_change>(JoinIDs(chosen)), [](GameCmdContext&) {
    // Queued first, for Do换牌 starts the moves that lead to the next deal.
    Manager::instance()->QueueNew();
    Screen::instance->Do换牌();
  });
}

void RoleSkillButtonGroup::Callback_Btn抽牌() {
  if (Manager::instance()->poolNum() == 0) {
    Screen::instance->nextState = Screen::BeastlordSkillForm_state_选择买次数或者海捞;
    return;
  }
  Ask(Screen::instance.Get(), New<UL_villagecp_roleskill_draw>(),
      [](GameCmdContext&) { Screen::instance->Do摸牌(); });
}

void RoleSkillButtonGroup::Callback_Btn买次数() {
  Manager& game = *Manager::instance();
  String title = Lng::GetText("UI.购买次数");
  int times = game._times一次性购买次数(), price = game.GetFBMoney购买次数();
  // A purchase isn't offered when the pool holds fewer cards than the draws it would bring, say 4
  // cards for 5 draws.
  if (game.poolNum() < times) {
    MessageBox::Show(title, Replace(Lng::GetText("BeastlordSkill.不建议购买"), "$0", times), {});
    return;
  }
  String question = Replace(Replace(Lng::GetText("BeastlordSkill.询问买次数"), "$0", price), "$1", times);
  auto buy = [] {
    // The question may outlast the screen, and the request needs it as its owner.
    if (!Screen::instance) return;
    Ask(Screen::instance.Get(), New<UL_villagecp_roleskill_buyTimes>(),
        [](GameCmdContext&) { Screen::instance->Do发完牌剧情(); });
  };
  Action_GiveMeMoney::NaQuHua(buy, {}, price, 0, true, title, question);
}

void RoleSkillButtonGroup::Callback_Btn海底捞月() {
  Ask(Screen::instance.Get(), New<UL_villagecp_roleskill_HDLInit>(),
      [](GameCmdContext&) { Screen::instance->Do海捞洗牌(); });
}

}  // namespace game
