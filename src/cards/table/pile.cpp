/*
 * Draws a pile of cards whose height and shadow follow its card count. The setters store the new
 * count or top card, and FixedStep calls Show when either differs from what was last drawn.
 */
#include "cards/table/pile.h"

#include <algorithm>

#include "cards/manager.h"
#include "cards/table/fragment_item.h"

namespace game {

REGISTER(CardPool, "CardPool")

constexpr int kDeck = DataManager_BeastlordSkill::kDeck;

void CardPool::Set牌数量(int count) {
  cardCount = count;
  Owner().SetActive(cardCount > 0);
}

void CardPool::Add牌数量(int count) {
  Set牌数量(std::clamp(cardCount + count, 0, kDeck));
}

void CardPool::SetData(const Card& top) {
  top_ = top ? top : New<BeastlordSkillFragmentData>();
  card->SetData(top_.Get());
}

void CardPool::Show() {
  constexpr float kHeight = 50, kLowest = 10, kShadow = 30, kNearest = 45;
  oldCardCount = cardCount;
  oldData = top_;
  float part = float(cardCount) / kDeck;
  // With kDeck cards the pile stands 50 + 10 = 60 high, with half of them 35; the 10 remains even
  // at none.
  rect厚度->SetSize({rect厚度->Size().x, part * kHeight + kLowest});
  rect影子->SetPosition({-(part * kShadow + kNearest), rect影子->Position().y});
}

void CardPool::FixedStep() {
  if (cardCount != oldCardCount || !(oldData == top_)) Show();
}

}  // namespace game
