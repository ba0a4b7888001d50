// What a roll of training offers: new values for the three trained attributes, to be saved or abandoned.
#pragma once

#include <map>
#include <optional>

namespace game {

struct TD_TrainInfo {
  int 新武力 = 0, 新绝技 = 0, 新法术 = 0;
};

// By mypId. None until the server has told which ones wait.
using TrainInfos = std::optional<std::map<int, TD_TrainInfo>>;

}  // namespace game
