/*
 * Takes a player from the formation window through a dungeon battle to the booking of its outcome.
 * VisitDungeon checks the entry conditions and opens the window, whose fight button calls
 * FightInDungeon. That asks the server, takes the rewards out of the reply and then shows the
 * battle already decided there. Report updates scores, tasks and daily targets, either when the
 * battle's callback runs or when it is interrupted.
 */
#include "dungeons/runs/dungeon_fight.h"

#include "battle/choose_formation.h"
#include "battle/fight_ui.h"
#include "core/main_data.h"
#include "data/player/guide_mission.h"
#include "data/player/task_manager.h"
#include "data/seeds/vip.h"
#include "dungeons/areas/dungeon_rows.h"
#include "dungeons/formation/buzhen.h"
#include "dungeons/runs/dungeon_run.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"

namespace game {

void VisitDungeon(const DungeonFight& fight) {
  const DunArearDunItemData& row = *fight.row;
  if (row.isLock || !MayRunDungeon(*row.dunSeed, row.DunDiff())) return;
  Buzhen::ShowAsync({.dunId = row.dunSeed->DunId,
                     .times = fight.sweepTimes,
                     .onClose有扫荡 = fight.swept,
                     .on打副本 = [fight] { FightInDungeon(fight); },
                     .sprite = fight.background,
                     .score = row.score,
                     .dunDiff = row.DunDiff()});
}

// The server has booked the fight long before. It counts here once its last story has been told, or when the
// game ends before that.
static void Report(const DungeonFight& fight, const FightReport& battle, int runs) {
  const DunArearDunItemData& row = *fight.row;
  int dungeon = row.dunSeed->DunId;
  TaskManager& tasks = *MainData::role->TaskManager();
  tasks.Progress_Dungeon(dungeon, battle.win, row.DunDiff());
  if (battle.win) {
    MainData::role->SetMyDungeonScores(dungeon, row.DunDiff(), battle.score);
    tasks.Progress_GiftStuff();
    // Places in the enemy formation can be null. Each enemy present counts as one.
    for (const Ref<FightReportPet>& enemy : battle.b->Monsters) {
      if (enemy) tasks.Progress_Monster(dungeon, enemy->ResId, 1);
    }
  }
  tasks.TaskCheckProgress();
  // Elite counting replaces the difficulty by 1, which CountForDailyTarget maps to its second key.
  // Scores and tasks above still use the real difficulty.
  CountForDailyTarget(fight.countsAsElite ? 1 : row.DunDiff(), runs);
}

static bool MaySkip(const DungeonFight& fight) {
  if (fight.alwaysSkips) return true;
  Ref<SD_VipPrivilege> rights = MainData::role->GetVipPrivilege();
  return fight.row->score > 0 && rights && rights->允许跳过战斗();
}

void FightInDungeon(const DungeonFight& fight) {
  constexpr auto kScene = GD_Role::SceneType::副本场景;
  if (!GetFormationEnable(kScene)) return;
  int dungeon = fight.row->dunSeed->DunId;
  // Runs when the reply arrives, hence the copies. The rewards are taken before the battle is
  // shown, so how the player leaves it doesn't matter to them.
  auto fought = [fight, dungeon](GameCmdContext& ctx) {
    auto records = TakeDungeonRecords(ctx.response);
    auto config =
        FightConfig::Create玩家打怪(ctx.response["report"].AsBonDocument(), fight.background,
                                    records.Count() > 0 ? records[0] : nullptr, dungeon, MaySkip(fight), {});
    // Captures the report and the number of runs and not the config, which would otherwise hold a
    // reference to itself.
    config->interrupted = [fight, report = config->report, runs = records.Count()] {
      Report(fight, *report, runs);
    };
    // Takes a copy of the function above, so both ways out book the same things. Booking comes
    // first, so that fight.won already finds the new score and task progress.
    config->callback = [fight, report = config->report, count = config->interrupted] {
      count();
      if (report->win && fight.won) fight.won();
    };
    FightUI::Show(config);
  };
  String formation = MainData::role->GetFormation(kScene);
  // 0 stands for a fight outside the guide.
  int task = fight.isOnTask ? GetCurGuideMID() : 0;
  Ask(New<UL_villagecp_dungeon_updatedun>(0, dungeon, 1, formation, task, fight.row->DunDiff()), fought);
}

}  // namespace game
