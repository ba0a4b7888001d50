#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace game {

// Stars out forbidden words in every input field below it, when the player leaves the field.
class SensitiveWordSubstitution : public Component {
  TYPE(SensitiveWordSubstitution, Component)
  void Created() override;
};

}  // namespace game
