// Tests in which players compete.
#pragma once

#include "battle/fight_ui.h"
#include "kit/social.h"
#include "server/battle.h"
#include "server/competition.h"
#include "ui/screens.h"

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
  void OpenWindow(const char* name) {
    game::OpenScreen(name);
    Wait(0.6f);
    WaitForServer();
  }
  // From the moment at which a battle was asked for; leaves its result on the screen.
  game::FightUI& WatchFight() {
    Attack();
    game::Ptr<game::FightUI> battle;
    WaitForAnswer([&] {
      engine::Node* window = TryFind("FightUI");
      battle = window ? window->Get<game::FightUI>() : nullptr;
      return battle && battle->fs;
    });
    WaitUntil([&] { return battle->sm.curState == game::FightUI::State::战斗; });
    battle->OnSkipFightClick();
    WaitUntil([&] { return battle->sm.curState == game::FightUI::State::奖励; }, 300);
    Wait(0.6f);
    return *battle;
  }
  void LeaveFight(const char* result) {
    for (const char* page : {"win", "lose"}) {
      engine::Node* node = In(result, page);
      if (node && node->IsActive()) Tap(node->FindDeep("确定"));
    }
    WaitUntil([&] { return !TryFind("FightUI"); });
    Wait(0.4f);
  }
};

}  // namespace kit
