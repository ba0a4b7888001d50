/*
 * Plays the closing pick in two effects. The first deals the preview row, lets it be seen for a
 * second, turns it face down card by card, hands it to the dealer's list and swaps pairs on
 * screen. The second turns up the taken card and looks for a set that it completes with the hand.
 * Phases follow each other through nextState, mostly set by delayed callbacks, and indexCard
 * counts within each phase, so it must return to 0 in between.
 */
#include "cards/effects/closing_pick.h"

#include "cards/manager.h"
#include "cards/table/pile.h"
#include "core/lng.h"
#include "core/random.h"
#include "net/request.h"
#include "ui/boxes/info_box.h"

namespace game {

REGISTER(Effect_HaiLao, "Effect_HaiLao")
REGISTER(Effect_HaiLaoII, "Effect_HaiLaoII")

using Manager = DataManager_BeastlordSkill;

constexpr int kLast = CardRules::kShown - 1;

static SubScreen_RoleSkill& Screen() {
  return *SubScreen_RoleSkill::instance;
}

static Cards& Row() {
  return Manager::instance()->list预览碎片;
}

// --- mixing ---

enum { 飞牌, 节奏, 稍等, 盖牌, 洗牌, 结束 = 44 };

void Effect_HaiLao::Show(Callback removed) {
  Add<Effect_HaiLao>()->callback_removed = std::move(removed);
}

void Effect_HaiLao::Enter() {
  constexpr float kBeat = 0.1f, kLook = 1;
  switch (curState) {
    case 飞牌:
      return After(kBeat, [this] { Callback_State0_飞牌(); });
    case 节奏:
      return After(kBeat, [this] { Callback_State1_节奏(); });
    case 稍等:
      return After(kLook, [this] {
        indexCard = 0;
        nextState = 盖牌;
      });
    case 盖牌:
      Row()[indexCard]->state = Manager::BeastlordSkill_碎片状态_扣牌;
      return After(kBeat, [this] { Callback_State3_节奏(); });
    case 洗牌:
      return Swap();
    case 结束:
      return End(callback_removed);
  }
}

void Effect_HaiLao::Callback_State0_飞牌() {
  // Deals from the last place to the first: with five cards, indexCard 0 goes to place 4.
  int place = kLast - indexCard;
  Card card = Row()[place];
  Effect_DealSpriteMove::Show([card](int) { card->state = Manager::BeastlordSkill_碎片状态_翻牌; },
                              Screen().cardPool牌池->GetCardCenterPos(), Screen().DealerSlot(place),
                              card->GetScript(), 0.2f);
  nextState = 节奏;
}

void Effect_HaiLao::Callback_State1_节奏() {
  // Decided before the increment, so indexCard stays at kLast after the last card and 稍等 sets it
  // back.
  nextState = indexCard < kLast ? 飞牌 : 稍等;
  if (nextState == 飞牌) ++indexCard;
}

void Effect_HaiLao::Callback_State3_节奏() {
  nextState = 盖牌;
  // Compares the old value: below kLast the next card is turned, at kLast the code goes on and
  // replaces the state asked for above.
  if (indexCard++ < kLast) return;
  Manager::instance()->list庄家碎片 = Row().Copy();  // as it is shown
  Screen().listView庄的碎片->SetDataSource(Manager::instance()->list庄家碎片);
  indexCard = 0;
  nextState = 洗牌;
}

// Only what is seen moves: the server knows which card will be taken.
void Effect_HaiLao::Swap() {
  constexpr int kSwaps = 7;
  int one = Random::Below(kLast + 1), other = Random::Below(kLast);
  // Drawn from one place fewer and shifted past `one`, so the two always differ: with `one` at 2,
  // draws of 0 to 3 become 0, 1, 3, 4.
  if (other >= one) ++other;
  Card item1 = Row()[one], item2 = Row()[other];
  auto look = [item1, item2](int state) { item1->state = item2->state = state; };
  // The two cards are hidden while their flying copies cross, and come back face down.
  look(Manager::BeastlordSkill_碎片状态_隐藏);
  Vec2 from = Screen().DealerSlot(one), to = Screen().DealerSlot(other);
  Effect_ManaFragmentRotateII::Show({}, -1, from, to);
  Effect_ManaFragmentRotateII::Show({}, -1, to, from);
  After(Effect_ManaFragmentRotateII::duration, [this, look] {
    look(Manager::BeastlordSkill_碎片状态_扣牌);
    nextState = ++indexCard < kSwaps ? 洗牌 : 结束;
  });
}

// --- the card that was taken ---

void Effect_HaiLaoII::Show(Callback closed) {
  Add<Effect_HaiLaoII>()->callback_closed = std::move(closed);
}

void Effect_HaiLaoII::FixedStep() {
  constexpr int kLook = 10;
  EnterNext();
  // Enter sets the timer to 0 and the increment comes after this test, so the card is seen for
  // about eleven steps.
  if (curState == 0 && timer > kLook) nextState = 1;
  ++timer;
}

void Effect_HaiLaoII::Enter() {
  timer = 0;
  if (curState == 1) return CheckSet();
  Screen().data我的碎片点击->SettingEx(*Manager::instance()->listNew()[0]);
  Screen().data我的碎片点击->state = Manager::BeastlordSkill_碎片状态_翻牌;
}

void Effect_HaiLaoII::CheckSet() {
  Manager& game = *Manager::instance();
  Cards cards = game.list我的碎片.Copy();
  for (const Card& card : game.list庄家碎片) {
    // The row was left face down by the mixing, so only a card turned up since then joins the
    // hand.
    if (card->state == Manager::BeastlordSkill_碎片状态_翻牌) cards.Add(card);
  }
  cards = Manager::Do我的碎片排序(cards);
  std::vector<int> sets = Manager::Check麻将(cards);
  if (sets.empty()) {
    InfoBox::Notice(Lng::GetText("BeastlordSkill.海捞不中"));
    return End();
  }
  std::vector<Gathered> set;
  // sets[0] is a position in the sorted list, so `cards` must not change between the check and
  // this loop.
  for (int i = sets[0]; i < sets[0] + Manager::BeastlordSkill_COUNT_每组碎片个数; ++i) {
    // A card that is not in the dealer's row (-1) is one of the hand and is gathered from there.
    int place = game.list庄家碎片.IndexOf(cards[i]);
    set.push_back({cards[i], place >= 0 ? Screen().DealerSlot(place)
                                        : Screen().HandSlot(Screen().IndexInHand(cards[i]))});
  }
  GatherSet(set, callback_closed);
  End();
}

}  // namespace game
