// What a tap on a card means.
#include "cards/effects/forming.h"
#include "cards/manager.h"
#include "cards/table/fragment_item.h"
#include "cards/table/screen.h"
#include "core/lng.h"
#include "core/text_util.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/message_box.h"

namespace game {

using Manager = DataManager_BeastlordSkill;

// Sorts a tap first by the row the card lies in, then by the screen's state and the card's own. A
// tap that fits no case does nothing.
void SubScreen_RoleSkill::Callback_FragmentItemClicked(Node* item) {
  Card card = item->Get<BeastlordSkillFormFragmentListItem>()->beastlordSkillFragmentData();
  if (item->Parent()->Name() == trsContent庄的碎片->Name()) {
    if (curState == BeastlordSkillForm_state_海捞 && card->state == Manager::BeastlordSkill_碎片状态_扣牌)
      PickClosingCard(card);
    return;
  }
  bool isChosen = card->state == Manager::BeastlordSkill_碎片状态_准备出牌;
  // Several cards can be chosen for the exchange, and a second tap takes the choice back. The cast
  // to void gives both branches of the conditional the same type, as Unselect returns nothing.
  if (curState == BeastlordSkillForm_state_换牌)
    isChosen ? Unselect(card) : void(card->state = Manager::BeastlordSkill_碎片状态_准备出牌);
  else if (curState == BeastlordSkillForm_state_出牌)
    SelectOrPlay(card);
  else if (curState == BeastlordSkillForm_state_拾取技能 &&
           card->state == Manager::BeastlordSkill_碎片状态_亮了)
    RedeemSet(card);
  else if (curState == BeastlordSkillForm_state_选择二缺一 &&
           card->state == Manager::BeastlordSkill_碎片状态_二缺一)
    UsePair(card);
}

// --- choosing ---

void SubScreen_RoleSkill::SaveStates() {
  // Place i holds the state of hand card i, so the hand must keep its order for as long as these
  // states are used.
  list换牌前碎片状态备份.clear();
  for (const Card& card : Manager::instance()->list我的碎片) list换牌前碎片状态备份.push_back(card->state);
}

void SubScreen_RoleSkill::Unselect(const Card& card) {
  int place = IndexInHand(card);
  // A card that is not in the hand is the drawn one, whose state was saved last.
  card->state = place < 0 ? list换牌前碎片状态备份.back() : list换牌前碎片状态备份.at(size_t(place));
}

// The first tap chooses a card and a second tap on it plays it. The move is carried out in Do出牌,
// after the server has agreed.
void SubScreen_RoleSkill::SelectOrPlay(const Card& card) {
  if (card->state == Manager::BeastlordSkill_碎片状态_隐藏) return;
  if (card->state == Manager::BeastlordSkill_碎片状态_准备出牌) {
    data我的碎片点击 = card;
    Ask(this, New<UL_villagecp_roleskill_out>(card->GetID()), [this](GameCmdContext&) { Do出牌(); });
    return;
  }
  Cards chosen = Get当前准备出牌();
  // One card at most is chosen here, so the earlier one goes back to its saved state. The new card
  // is marked afterwards; marked sooner, it could itself be found as the chosen one.
  if (chosen.Count() > 0) Unselect(chosen[0]);
  card->state = Manager::BeastlordSkill_碎片状态_准备出牌;
}

static Cards WithState(int state) {
  Cards found = Cards::NewEmpty();
  for (const Card& card : Manager::instance()->list我的碎片) {
    if (card->state == state) found.Add(card);
  }
  return found;
}

Cards SubScreen_RoleSkill::Get当前准备出牌() const {
  Cards chosen = WithState(Manager::BeastlordSkill_碎片状态_准备出牌);
  // The drawn card lies outside list我的碎片 and must be looked at separately. It counts while its
  // item is shown.
  if (item摸牌->Owner().IsActiveSelf() && item摸牌->State() == Manager::BeastlordSkill_碎片状态_准备出牌)
    chosen.Add(item摸牌->beastlordSkillFragmentData());
  return chosen;
}

Cards SubScreen_RoleSkill::Get打出去的牌() const {
  return WithState(Manager::BeastlordSkill_碎片状态_打出去的牌);
}

// --- sets and pairs ---

bool SubScreen_RoleSkill::CheckIsHas麻将() const {
  return !Manager::Check麻将(Manager::instance()->list我的碎片).empty();
}

void SubScreen_RoleSkill::RedeemSet(const Card& card) {
  Cards set = Manager::SetWith(Manager::instance()->list我的碎片, card);
  // The tapped card may belong to no complete set, and then nothing is sent.
  if (set.Count() == 0) return;
  data我的碎片点击 = card;
  Ask(this, New<UL_villagecp_roleskill_exchange>(JoinIDs(set)),
      [](GameCmdContext&) { Effect_PickSkill::Show(); });
}

void SubScreen_RoleSkill::UsePair(const Card& card) {
  data我的碎片点击 = card;
  // The server gets the IDs of the pair found around the tapped card, and Do使用蓄能 goes on from its
  // reply.
  Ask(this,
      New<UL_villagecp_roleskill_magic>(JoinIDs(Manager::PairWith(Manager::instance()->list我的碎片, card))),
      [this](GameCmdContext&) { Do使用蓄能(); });
}

// --- the closing pick ---

void SubScreen_RoleSkill::PickClosingCard(const Card& card) {
  data我的碎片点击 = card;
  Manager& game = *Manager::instance();
  // While buyHDLTimes() is 0 the pick goes ahead without a question. After that the player is
  // asked about the price first.
  if (game.buyHDLTimes() == 0) return Do海底捞指令();
  int price = game.GetFBMoney海捞();
  // The price is copied, so the amount checked is the one the question named. The check waits
  // until the player agrees, when the screen may already be closed.
  auto pay = [price] {
    if (instance && MessageBox::Show满足钻石(price)) instance->Do海底捞指令();
  };
  MessageBox::Show(Lng::GetText("UI.海底捞月"),
                   Replace(Lng::GetText("BeastlordSkill.询问买海捞"), "$0", price), pay, [] {});
}

}  // namespace game
