// Girls and boys have heads of their own.
#pragma once

#include "data/rules/heads.h"
#include "server/world.h"

namespace server {

// For whoever has said which of them he is, or has changed it.
inline void FitHead(BonDocument player) {
  player.Set("uAvatar",
             game::HeadRules::Fitting(player.GetString("uAvatar"), game::SD_SexEnum(player.GetInt("sex"))));
}

}  // namespace server
