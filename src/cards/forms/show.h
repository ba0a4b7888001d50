// Shows again and again how three parts become a skill.
#pragma once

#include "engine/tree/node.h"

namespace game {
using namespace engine;

class BeastlordSkillShowForm : public Component {
  TYPE(BeastlordSkillShowForm, Component)
  FIELD(trsSkillItem, Ptr<Node>);
  void Show();
  ACTION(Hide);

 private:
  static Routine Repeat(Ptr<BeastlordSkillShowForm> self);
  void Cycle();
};

}  // namespace game
