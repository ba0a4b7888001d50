// Girls and boys have heads of their own.
#pragma once

#include "data/rules/heads.h"
#include "server/world.h"

namespace server {

// Fits the head to a sex that was chosen or changed.
inline void FitHead(BonDocument player) {
  player.Set("uAvatar",
             game::HeadRules::Fitting(player.GetString("uAvatar"), game::SD_SexEnum(player.GetInt("sex"))));
}

}  // namespace server
