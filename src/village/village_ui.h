// The village's panel, with the island and all that lies above it. It watches for midnight, after which:
//   1. Within a minute a panel greets the new day, and the server refreshes the player's. After two refusals
//      he goes back to the login page.
//   2. Once nothing is open and he isn't busy, `MainData::跨天状态` asks for a new island.
//   3. The tasks load it, begin their own day and tell him (`TaskManager::FollowDay`).
#pragma once

#include "core/game.h"
#include "engine/template/template.h"
#include "engine/tree/component.h"
#include "engine/tree/routine.h"

namespace game {

class GD_Role;

class VillageUI : public Component {
  TYPE(VillageUI, Component)
  Ref<GD_Role> role;  // whose home is shown
  void Frame() override;
  void Destroyed() override { Stop(); }
  bool IsChangingDay() const { return IsRunning(c); }
  static bool IsBusy();                       // the player: with a lesson, a task, a talk, a fight
  static bool IsIdle();                       // the player is at home, with nothing open
  static bool IsAtRest();                     // so, or a building's menu has stood there for a while
  static int64_t EndOfDay(int64_t midnight);  // of the day that began then

 private:
  static Routine 执行跨天(Ptr<VillageUI> village, int delay);
  void Stop();
  float time = 0;
  bool isOfYesterday = false;  // the island: the day has begun, and this one is to be loaded again
  bool isLeaving = false;      // the player, for the login page: nothing is asked any more
  RoutineHandle c;
};

// Stands in the village's scene, and then below all panels: a full window hides it like them.
class VillageUILoader : public Component {
  TYPE(VillageUILoader, Component)
  void Enabled() override;

 private:
  Ptr<Node> villageUI;
};

}  // namespace game
