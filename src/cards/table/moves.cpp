// What is seen of a move once the server has agreed to it.
#include "cards/effects/closing_pick.h"
#include "cards/effects/deal.h"
#include "cards/effects/flights.h"
#include "cards/effects/forming.h"
#include "cards/manager.h"
#include "cards/table/buttons.h"
#include "cards/table/fragment_item.h"
#include "cards/table/pile.h"
#include "cards/table/screen.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"

namespace game {

using Manager = DataManager_BeastlordSkill;

// kReturn is passed to the flights of the returned cards and is also the wait in Do换牌; change the
// two together.
constexpr float kFlight = 0.2f, kReturn = 0.4f;

// --- dealing ---

void SubScreen_RoleSkill::Do发牌() {
  lable描述->Owner().SetActive(false);
  Effect_Deal::Show([] { instance->Do发完牌剧情(); });
}

void SubScreen_RoleSkill::Do补牌后移交手牌() {
  frame按钮组->Owner().SetActive(false);
  lable描述->Owner().SetActive(false);
  Effect_HoldDown::Show();
}

// --- the exchange ---

void SubScreen_RoleSkill::Do换牌() {
  // Gathered before the loop, which replaces the very state they are found by. With none returned,
  // the flights and the deal are skipped.
  Cards returned = Get打出去的牌();
  if (returned.Count() == 0) return Do补牌后移交手牌();
  for (const Card& card : returned) {
    // Hidden rather than removed, so the other cards keep their places and a gap waits for the new
    // card.
    card->state = Manager::BeastlordSkill_碎片状态_隐藏;
    Effect_DealSpriteMove::Show([this](int) { cardPool牌池->Add牌数量(1); }, HandSlot(IndexInHand(card)),
                                cardPool牌池->GetCardCenterPos(), card->GetScript(), kReturn);
  }
  frame按钮组->Owner().SetActive(false);
  Tween(this, kReturn).Then([this] { Callback_所有被换牌都返堆(); }).Start();
}

void SubScreen_RoleSkill::Callback_所有被换牌都返堆() {
  Effect_Deal::Show([] { instance->Do补牌后移交手牌(); });
}

// --- drawing and playing ---

void SubScreen_RoleSkill::Do摸牌() {
  Manager& game = *Manager::instance();
  const Card& drawn = game.listNew()[0];
  // Face down at first; the face is shown by the separate card that ShowDrawn makes on arrival.
  drawn->state = Manager::BeastlordSkill_碎片状态_扣牌;
  Vec2 from = TakeFromDealer();
  // The front of the queue is the card that TakeFromDealer has just taken from the row's end.
  // Without a row, the queue may be empty.
  if (game.list庄家碎片.Count() > 0) game.list庄家碎片.RemoveAt(0);
  Effect_DealSpriteMove::Show([this](int) { Do摸牌到位(); }, from, trsBtn摸牌->WorldPosition(),
                              drawn->GetScript(), kFlight);
  cardPool牌池->Set牌数量(game.poolNum());
}

void SubScreen_RoleSkill::Do摸牌到位() {
  ShowDrawn(*Manager::instance()->listNew()[0]);
  nextState = BeastlordSkillForm_state_出牌;
}

void SubScreen_RoleSkill::Do出牌() {
  // The drawn card shown beside the hand is a card of its own, so it isn't in the list and gives
  // false here.
  bool isOfHand = IndexInHand(data我的碎片点击) >= 0;
  Vec2 from = isOfHand ? HandSlot(IndexInHand(data我的碎片点击)) : item摸牌->Owner().WorldPosition();
  data我的碎片点击->state = Manager::BeastlordSkill_碎片状态_隐藏;
  if (!isOfHand) {
    item摸牌->Owner().SetActive(false);
    // The hand has no gap to close, so it goes on at once. When a card of the hand is played, this
    // waits until the card has landed and Effect_Insert has run.
    Do发完牌剧情();
  }
  auto landed = [this, isOfHand](int script) {
    cardPool废牌->Add牌数量(1);
    // The played card itself is hidden by now, so the pile gets a new, face-up one of the same
    // number.
    cardPool废牌->SetData(BeastlordSkillFragmentData::Make(script, Manager::BeastlordSkill_碎片状态_翻牌));
    if (isOfHand) Effect_Insert::Show([] { instance->Do发完牌剧情(); });
  };
  Effect_DealSpriteMove::Show(landed, from, cardPool废牌->GetCardCenterPos(), data我的碎片点击->GetScript(),
                              kFlight);
}

// --- sets and pairs ---

void SubScreen_RoleSkill::Do使用蓄能() {
  Effect_Mana::Show([] { instance->Do拾取技能后(); });
}

void SubScreen_RoleSkill::Do拾取技能后() {
  Manager& game = *Manager::instance();
  // The closing pick goes on without a refill; otherwise the new cards are queued before the deal
  // starts.
  if (game.status() == Manager::BeastlordSkill_state_已初始化海底捞) {
    nextState = BeastlordSkillForm_state_海捞;
    return;
  }
  Init我的技能();
  game.QueueNew();
  Do发牌();
}

// --- the closing pick ---

void SubScreen_RoleSkill::Do海底捞指令() {
  // The clicked card must lie in this list. Its place is sent counted from the other end, as
  // DispatchClosingPick reads it back: the first place is sent as kShown - 1.
  int place = Manager::instance()->list庄家碎片.IndexOf(data我的碎片点击);
  Ask(this, New<UL_villagecp_roleskill_HDL>(CardRules::kShown - 1 - place),
      [this](GameCmdContext&) { Do海捞(); });
}

void SubScreen_RoleSkill::Do海捞() {
  Effect_HaiLaoII::Show([] { instance->nextState = BeastlordSkillForm_state_技能装备; });
}

}  // namespace game
