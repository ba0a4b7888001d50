// Tests in which players compete.
#pragma once

#include "battle/fight_ui.h"
#include "kit/social.h"
#include "server/battle/battle.h"
#include "server/competition/competition.h"

namespace kit {

class ContestTest : public SocialTest {
 protected:
  // Strong enough to win against newcomers, weak enough to lose against the mighty.
  void SignInAt(int level, const std::function<void(server::BonDocument)>& change = {}) {
    ChangePlayer([&](server::BonDocument player) {
      player.Set("level", level);
      const char* pets = level < 7    ? ",,,,1,,,,"
                         : level < 14 ? ",,,,1,,,2,"
                         : level < 30 ? "3,,,,1,,,2,"
                                      : "3,,4,,1,,,2,";
      player.Set("mysave", server::BonDocument{{"1", pets}});
      player.Set("myformation", player["mysave"]["1"]);
      for (const auto& pet : player["mypets"].AsBonDocument()) {
        pet.value.AsBonDocument().Set("pLevel", level);
        pet.value.AsBonDocument().Set("starLevel", 1 + level / 15);
      }
      if (change) change(player);
    });
    Reload();
  }
};

}  // namespace kit
