// A new level is a reason to celebrate.
#pragma once

#include "core/game.h"
#include "engine/sound/sound.h"
#include "engine/tree/node.h"

namespace game {

class PlayerLevelUp : public Component {
  TYPE(PlayerLevelUp, Component)
  FIELD(eff, Ptr<Node>);   // on devices in Chinese
  FIELD(eff2, Ptr<Node>);  // on all others
  FIELD(clip, Ref<AudioClip>);
  static void Show();
  void Started() override;
};

}  // namespace game
