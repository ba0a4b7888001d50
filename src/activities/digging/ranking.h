// Who has dug up the most treasures.
#pragma once

#include "activities/minigames/ranking.h"

namespace game {

class MiniGame002_Rank : public MiniGameRank {
  TYPE(MiniGame002_Rank, MiniGameRank)
  static void Show() { Open("UI/MiniGame002/MiniGame002_Rank"); }
  void Started() override;
};

}  // namespace game
