// The table as the record has it, and what comes next.
#include "cards/effects/deal.h"

#include "cards/manager.h"
#include "cards/table/fragment_item.h"
#include "cards/table/pile.h"
#include "cards/table/screen.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"

namespace game {

using Manager = DataManager_BeastlordSkill;

// The states change on the shared cards, so lists that hold the same ones show them face up too.
static void Reveal(const Cards& cards) {
  for (const Card& card : cards) card->state = Manager::BeastlordSkill_碎片状态_翻牌;
}

// --- places ---

Vec2 SubScreen_RoleSkill::Slot(const Node& content, int place) {
  using Item = BeastlordSkillFormFragmentListItem;
  // The centre of a place, with the content's position as the top left corner: place 2 lies 2.5 *
  // 92 = 230 to the right and 64 down.
  return content.WorldPosition() + Vec2{(float(place) + 0.5f) * Item::kWidth, -Item::kHeight / 2};
}

int SubScreen_RoleSkill::IndexInHand(const Card& card) const {
  return Manager::instance()->list我的碎片.IndexOf(card);
}

Vec2 SubScreen_RoleSkill::TakeFromDealer() {
  const Cards& row = Manager::instance()->list预览碎片;
  if (row.Count() == 0) return cardPool牌池->GetCardCenterPos();
  // After the removal the count is the index of the card just taken: from a row of five, it is 4,
  // the fifth place. Without a row the card comes from the pile.
  row.RemoveAt(row.Count() - 1);
  return DealerSlot(row.Count());
}

// --- what lies there ---

void SubScreen_RoleSkill::Init我的技能() {
  listView我的技能->SetDataSource(Manager::instance()->Get所有技能());
}

void SubScreen_RoleSkill::Init我的碎片() {
  // The width is that of a full hand, so it stays the same while cards are missing. rectCur我的碎片
  // must have been chosen before.
  float width = float(Manager::instance()->_HoldNum()) * BeastlordSkillFormFragmentListItem::kWidth;
  rectCur我的碎片->SetSize({width, rectCur我的碎片->Size().y});
  rect碎片表开牌->SetSize(rectCur我的碎片->Size());
  listView我的碎片->SetDataSource(Manager::instance()->list我的碎片);
}

void SubScreen_RoleSkill::Init庄的碎片(bool 全部隐藏) {
  Manager& game = *Manager::instance();
  game.list庄家碎片.Clear();
  game.list预览碎片.Clear();
  // The row keeps the order of listPool and the queue gets the reverse: a row of A, B, C makes the
  // queue C, B, A. So the end of the row and the front of the queue are the same card, and Do摸牌
  // takes one from both.
  for (const Card& card : game.listPool()) {
    game.list预览碎片.Add(card);
    game.list庄家碎片.Insert(0, card);  // the last one of the row is drawn first
    if (全部隐藏) card->state = Manager::BeastlordSkill_碎片状态_隐藏;
  }
  listView庄的碎片->SetDataSource(game.list预览碎片);
}

bool SubScreen_RoleSkill::Init摸牌() {
  const Cards& hold = Manager::instance()->listHold();
  // One card more than a hand holds means that the player has drawn and not yet played; it is the
  // last of the list.
  if (hold.Count() <= Manager::instance()->_HoldNum()) return false;
  ShowDrawn(*hold[hold.Count() - 1]);
  return true;
}

void SubScreen_RoleSkill::ShowDrawn(const BeastlordSkillFragmentData& card) {
  // A card of its own, so turning it up leaves the record's card as it is. It is therefore not
  // found in the hand, by which Do出牌 tells the two apart.
  item摸牌->SetData(
      BeastlordSkillFragmentData::Make(card.GetScript(), Manager::BeastlordSkill_碎片状态_翻牌).Get());
  item摸牌->Owner().SetActive(true);
}

void SubScreen_RoleSkill::MoveToTable() {
  rectCur我的碎片 = rect碎片表;
  rect碎片表开牌->SetPosition(rect碎片表->Position());
}

void SubScreen_RoleSkill::RefreshHand(const Cards& cards) {
  Init我的技能();
  // The list has to be replaced before Init我的碎片 hands it to the list view.
  Manager::instance()->list我的碎片 = Manager::Do我的碎片排序(cards);
  Init我的碎片();
}

void SubScreen_RoleSkill::SetPiles(int left) {
  cardPool牌池->Set牌数量(left);
  cardPool牌池->SetData(nullptr);
  // Counts whatever has left the pile, so a full deck on the left gives 0 here.
  cardPool废牌->Set牌数量(Manager::kDeck - left);
  const Cards& played = Manager::instance()->list废的碎片();
  // Parsed cards lie face down until they are turned here.
  Reveal(played);
  cardPool废牌->SetData(played.Count() > 0 ? played[played.Count() - 1] : nullptr);
}

// --- opening the screen ---

void SubScreen_RoleSkill::DispatchStatus() {
  Manager& game = *Manager::instance();
  int status = game.status();
  game.list庄家碎片.Clear();  // left from the last time
  game.list预览碎片.Clear();
  if (status == Manager::BeastlordSkill_state_开局) {
    rectCur我的碎片 = rect碎片表开牌;
    // Without a hand the game hasn't begun. With one, the cards are dealt but the exchange is
    // still to come.
    if (game.listHold().Count() == 0) return StartGame();
    RefreshHand(game.listHold());
    SetPiles(Manager::kDeck);
    return Goto选择弃牌();
  }
  // Has to precede RefreshHand, which sizes the rectangle chosen here.
  MoveToTable();
  if (status == Manager::BeastlordSkill_state_已初始化海底捞) return DispatchClosingPick();
  // The drawn card is removed from a copy: the record's list isn't parsed again while its text
  // stays the same, so a card taken from it would be gone.
  Cards hand = game.listHold().Copy();
  bool hasDrawn = Init摸牌();
  if (hasDrawn) hand.RemoveAt(hand.Count() - 1);
  RefreshHand(hand);
  SetPiles(status == Manager::BeastlordSkill_state_已换牌 ? Manager::kDeck : game.poolNum());
  if (status == Manager::BeastlordSkill_state_透视中) {
    // The cards of the pool are parsed face down, and Init庄的碎片(false) leaves their states alone.
    Reveal(game.listPool());
    Init庄的碎片(false);
  }
  if (hasDrawn)
    nextState = BeastlordSkillForm_state_出牌;
  else
    ChooseNext();
}

void SubScreen_RoleSkill::StartGame() {
  Manager::instance()->list我的碎片.Clear();
  Ask(this, New<UL_villagecp_roleskill_start>(),
      [](GameCmdContext&) { Effect_RrefreshTable::Show([] { instance->Do发牌(); }); });
}

void SubScreen_RoleSkill::DispatchClosingPick() {
  constexpr int kCards = CardRules::kShown;
  Manager& game = *Manager::instance();
  if (game.Is今天学习完成()) {
    Init我的技能();
    nextState = BeastlordSkillForm_state_技能装备;
    return;
  }
  RefreshHand(game.listHold());
  // The server counts the places from the other end: its index 0 is the last place here. The first
  // index belongs to the first discard, and so on. Places not yet picked get a face-down card,
  // whose number 0 says nothing about what lies there.
  std::vector<Card> places(kCards);
  size_t pick = 0;
  for (int index : game.listHDLindex())
    places.at(size_t(kCards - 1 - index)) = game.list废的碎片()[int(pick++)];
  for (Card& card : places) {
    if (!card) card = BeastlordSkillFragmentData::Make(0, Manager::BeastlordSkill_碎片状态_扣牌);
    game.list庄家碎片.Add(card);
  }
  listView庄的碎片->SetDataSource(game.list庄家碎片);
  // Also turns up the picked cards, which are the same objects as the discards.
  SetPiles(game.poolNum());
  nextState = BeastlordSkillForm_state_海捞;
}

// --- after a deal ---

void SubScreen_RoleSkill::Do发完牌剧情() {
  Manager& game = *Manager::instance();
  game.list我的碎片 = Manager::Do我的碎片排序(game.listHold());
  listView我的碎片->SetDataSource(game.list我的碎片);
  ChooseNext();
}

void SubScreen_RoleSkill::ChooseNext() {
  Manager& game = *Manager::instance();
  int status = game.status();
  // The first draw after the exchange needs no free draw left; later ones do. An empty pool rules
  // out both.
  bool canDraw =
      game.poolNum() > 0 && (status == Manager::BeastlordSkill_state_已换牌 || game.leftTimes免费抽取() > 0);
  // The order decides: the exchange precedes everything, and a complete set is picked up before
  // the closing pick or a draw goes on.
  if (status == Manager::BeastlordSkill_state_开局)
    Goto选择弃牌();
  else if (CheckIsHas麻将())
    nextState = BeastlordSkillForm_state_拾取技能;
  else if (status == Manager::BeastlordSkill_state_已初始化海底捞)
    nextState = BeastlordSkillForm_state_海捞;
  else if (canDraw)
    Goto选择摸牌();
  else
    nextState = BeastlordSkillForm_state_选择买次数或者海捞;
}

}  // namespace game
