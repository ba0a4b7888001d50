// A pile of cards: the more there are, the higher it stands.
#pragma once

#include "cards/fragment.h"
#include "engine/tree/node.h"

namespace game {

class BeastlordSkillFormFragmentListItem;

class CardPool : public Component {
  TYPE(CardPool, Component)
  FIELD(rect厚度, Ptr<Node>);
  FIELD(rect影子, Ptr<Node>);
  FIELD(rectCard, Ptr<Node>);
  FIELD(card, Ptr<BeastlordSkillFormFragmentListItem>);  // on top
  int cardCount = 0;

  void Set牌数量(int count);
  void Add牌数量(int count);
  Vec2 GetCardCenterPos() const { return rectCard->WorldPosition(); }
  void SetData(const Card& top);  // none: face down
  void Show();
  void FixedStep() override;

 private:
  int oldCardCount = -1;
  Card top_, oldData;
};

}  // namespace game
