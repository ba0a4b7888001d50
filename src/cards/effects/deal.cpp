/*
 * Animates what happens to the cards on the table: dealing, laying the hand down, inserting a
 * drawn card, previewing the dealer's row and refilling the pile. Flying copies show the movement
 * while the lists and views behind them change, so the order of hiding, flying and replacing
 * matters. Each effect is started by its Show, and the callback, where there is one, lets the
 * caller go on afterwards.
 */
#include "cards/effects/deal.h"

#include "cards/manager.h"
#include "cards/table/buttons.h"
#include "cards/table/fragment_item.h"
#include "cards/table/pile.h"
#include "engine/tree/stage.h"

namespace game {

REGISTER(Effect_Deal, "Effect_Deal")
REGISTER(Effect_HoldDown, "Effect_HoldDown")
REGISTER(Effect_Insert, "Effect_Insert")
REGISTER(Effect_Preview, "Effect_Preview")
REGISTER(Effect_RrefreshTable, "Effect_RrefreshTable")

using Manager = DataManager_BeastlordSkill;

constexpr float kFlight = 0.2f;

static SubScreen_RoleSkill& Screen() {
  return *SubScreen_RoleSkill::instance;
}
static Manager& Game() {
  return *Manager::instance();
}

// Builds a new list and leaves the given one as it is.
static Cards Visible(const Cards& cards) {
  Cards visible = Cards::NewEmpty();
  for (const Card& card : cards) {
    if (card->state != Manager::BeastlordSkill_碎片状态_隐藏) visible.Add(card);
  }
  return visible;
}

// The cards of the hand move on to their places in the new one.
static void MoveHandTo(const Cards& arranged, float timeStop) {
  const Cards& hand = Game().list我的碎片;
  for (int i = 0; i < hand.Count(); ++i) {
    // Cards that the new arrangement lacks, and hidden ones, get no copy.
    int place = arranged.IndexOf(hand[i]);
    if (place < 0 || hand[i]->state == Manager::BeastlordSkill_碎片状态_隐藏) continue;
    Effect_DealSpriteMove::Show({}, Screen().HandSlot(i), Screen().HandSlot(place), hand[i]->GetScript(),
                                kFlight, timeStop);
  }
}

// --- dealing ---

enum { 等待发牌, 收起手牌, 稍等, 结束 };

void Effect_Deal::Show(Callback closed) {
  Add<Effect_Deal>()->callback_Closed = std::move(closed);
}

void Effect_Deal::Frame() {
  // Loops so that a state which sets nextState at once is followed within the same frame.
  while (EnterNext()) {
  }
}

void Effect_Deal::Enter() {
  Card next = Game().Get第一个庄牌();
  switch (curState) {
    case 等待发牌:
      // Ends when the dealer has no card left or the hand is full: with a _HoldNum of 4, three
      // visible cards still get another.
      if (!next || Visible(Game().list我的碎片).Count() >= Game()._HoldNum()) {
        nextState = 结束;
        return;
      }
      if (Game().list预览碎片.Count() == 0) {
        next->state = Manager::BeastlordSkill_碎片状态_翻牌;
        Screen().cardPool牌池->SetData(next);
      }
      return After(kFlight, [this] { Callback_延迟发牌(); });
    case 收起手牌:  // only the flying copies are seen
      Screen().listView我的碎片->SetDataSource(nullptr);
      // Drops the card that Callback_延迟发牌 has just put into the hand, so that the next turn takes
      // a new one.
      Game().list庄家碎片.RemoveAt(0);
      Screen().cardPool牌池->SetData(nullptr);
      Screen().cardPool牌池->Add牌数量(-1);
      nextState = 稍等;
      return;
    case 稍等:
      return After(kFlight, [this] { nextState = 等待发牌; });
    case 结束:
      return After(kFlight, [this] { End(callback_Closed); });
  }
}

void Effect_Deal::Callback_延迟发牌() {
  Card dealt = Game().Get第一个庄牌();
  // Both flights need the old hand and the new order together, so the list is replaced only after
  // they have started. The dealt card's callback then fills the view that 收起手牌 empties.
  Cards arranged = Manager::Do我的碎片排序456EX(Visible(Game().list我的碎片), dealt);
  MoveHandTo(arranged, 0);
  Vec2 from = Screen().TakeFromDealer(), to = Screen().HandSlot(arranged.IndexOf(dealt));
  Effect_DealSpriteMove::Show([](int) { Screen().Init我的碎片(); }, from, to, dealt->GetScript(), kFlight);
  Game().list我的碎片 = arranged;
  nextState = 收起手牌;
}

// --- laying the hand down ---

void Effect_HoldDown::Show() {
  Add<Effect_HoldDown>()->holdNum = Game().list我的碎片.Count();
}

void Effect_HoldDown::Frame() {
  while (EnterNext()) {
  }
}

void Effect_HoldDown::Enter() {
  // The smaller number, so that indexCard never runs past the end of the hand.
  int count = std::min(holdNum, Game()._HoldNum());
  if (indexCard < count) return LayDown(Game().list我的碎片[indexCard]);
  constexpr Vec2 kButtons{-22, 136}, kText{-128, 138};
  Screen().MoveToTable();
  Screen().frame按钮组->Owner().SetPosition(kButtons);
  Screen().lable描述->Owner().SetPosition(kText);
  End([] { Screen().Do发完牌剧情(); });
}

void Effect_HoldDown::LayDown(const Card& card) {
  card->state = Manager::BeastlordSkill_碎片状态_隐藏;
  // Later cards wait less, so that all stop together: with four cards, the first starts at 0 and
  // waits 0.8 s, the last starts at 0.6 and waits 0.2 s.
  Effect_DealSpriteMove::Show({}, Screen().HandSlot(indexCard), Screen().TableSlot(indexCard),
                              card->GetScript(), kFlight, float(holdNum - indexCard) * kFlight);
  After(kFlight, [this] {
    ++indexCard;
    // Asks for the same state again, so Enter runs once more for the next card.
    nextState = 0;
  });
}

// --- the drawn card ---

void Effect_Insert::Show(Callback closed) {
  constexpr float kWay = 0.6f, kRise = 128;
  Card drawn = Screen().item摸牌->beastlordSkillFragmentData();
  Cards hand = Game().list我的碎片.Copy();
  // The clicked card leaves the copy first, so the drawn one is sorted into the hand that remains.
  hand.Remove(Screen().data我的碎片点击);
  Cards arranged = Manager::Do我的碎片排序456EX(hand, drawn);
  MoveHandTo(arranged, kWay);
  Node& shown = Screen().item摸牌->Owner();
  // Only x comes from the slot. The card rises by 128, moves sideways and sinks back to its old
  // height, in three legs of 0.2 s.
  Vec2 start = shown.WorldPosition(), end{Screen().HandSlot(arranged.IndexOf(drawn)).x, start.y},
       up{0, kRise};
  shown.SetActive(false);
  auto* effect = Add<Effect_Insert>();
  effect->MakeCard(drawn->GetScript(), Manager::BeastlordSkill_碎片状态_翻牌, start);
  // The caller's step runs while the effect is still there; only then is it removed.
  auto inserted = [effect, closed] {
    if (closed) closed();
    effect->Remove();
  };
  Node* card = effect->objNew.Get();
  Tween(card, kWay / 3)
      .WorldPosition(start + up)
      .Then(Tween(card, kWay / 3).WorldPosition(end + up))
      .Then(Tween(card, kWay / 3).WorldPosition(end).Then(inserted))
      .Start();
  // Comes after MoveHandTo, which reads this list. It stays empty until something fills it again.
  Game().list我的碎片.Clear();
}

// --- the preview ---

void Effect_Preview::Show(Callback closed) {
  auto* effect = Add<Effect_Preview>();
  effect->callback_Closed = std::move(closed);
  effect->count返回的数量 = Game().list预览碎片.Count();
  // The two callbacks take turns, half a flight each, so a card starts every 0.2 s, just as the
  // one before it lands.
  effect->After(kFlight / 2, [effect] { effect->Callback_State_缓行0(); });
}

void Effect_Preview::Callback_State_缓行0() {
  int place = count返回的数量 - indexCard - 1;
  // Negative only for an empty preview, which ends at once.
  if (place < 0) return End(callback_Closed);
  Card card = Game().list预览碎片[place];
  Effect_DealSpriteMove::Show([card](int) { card->state = Manager::BeastlordSkill_碎片状态_翻牌; },
                              Screen().cardPool牌池->GetCardCenterPos(), Screen().DealerSlot(place),
                              card->GetScript(), kFlight);
  After(kFlight / 2, [this] { Callback_State_缓行1(); });
}

void Effect_Preview::Callback_State_缓行1() {
  // Reached half a flight after the last start, so the closing callback runs while that card is
  // still in the air.
  if (indexCard >= count返回的数量 - 1) return End(callback_Closed);
  ++indexCard;
  After(kFlight / 2, [this] { Callback_State_缓行0(); });
}

// --- a new day ---

void Effect_RrefreshTable::Show(Callback closed) {
  Add<Effect_RrefreshTable>()->callback_Closed = std::move(closed);
}

// State 1 does nothing on entry; FixedStep grows the pile during it and asks for state 2 when the
// deck is full.
void Effect_RrefreshTable::Enter() {
  if (curState == 0) {
    Screen().Init我的技能();
    Screen().cardPool牌池->SetData(nullptr);
    nextState = 1;
  } else if (curState == 2) {
    // Must come before Init我的碎片, so that the table is set up from the new dealer's cards.
    Game().list庄家碎片 = Game().listHold().Copy();
    Screen().Init我的碎片();
    End(callback_Closed);
  }
}

void Effect_RrefreshTable::FixedStep() {
  // About 200 cards a second, rounded to whole cards per step: a step of 0.02 s would give 4.
  // Without the 0.5, a product just below 4 would be cut to 3.
  constexpr int kGrowth = int(Clock::kFixedStep * 200 + 0.5f);
  EnterNext();
  if (curState != 1) return;
  Screen().cardPool牌池->Add牌数量(kGrowth);
  // At least, not equal, because the growth can step past the deck's size.
  if (Screen().cardPool牌池->cardCount >= Manager::kDeck) nextState = 2;
}

}  // namespace game
