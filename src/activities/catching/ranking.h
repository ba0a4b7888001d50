// Who has fenced in the most monsters.
#pragma once

#include "activities/minigames/ranking.h"

namespace game {

class MiniGame001_Rank : public MiniGameRank {
  TYPE(MiniGame001_Rank, MiniGameRank)
  static void Show() { Open("UI/MiniGame001/MiniGame001_Rank"); }
  void Started() override;
};

}  // namespace game
