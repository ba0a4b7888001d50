// The magic that the played cards leave. Full, it completes a set that lacks one card.
#pragma once

#include "engine/tree/node.h"

namespace game {
using namespace engine;

class BeastlordSkillMana : public Component {
  TYPE(BeastlordSkillMana, Component)
  FIELD(maxHeight, float);
  FIELD(rtBlue, Ptr<Node>);
  bool _enabled = true;  // set by the screen

  void RefreshUI();
  ACTION(Callback_BtnClicked);
  void FixedStep() override;

 private:
  void Pulse();
  float cardCount = 0, oldCardCount = -1;
};

}  // namespace game
