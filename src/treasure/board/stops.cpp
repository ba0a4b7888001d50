// A stop that the server has to know of, and what comes of it.
#include "battle/fight_ui.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/player/treasure_reward.h"
#include "data/seeds/treasure.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "treasure/board/effects.h"
#include "treasure/board/screen.h"
#include "treasure/forms/daily_box.h"
#include "treasure/forms/reward_pick.h"
#include "ui/boxes/info_box.h"

namespace game {

// Leaves the cell as if nobody had stopped there.
static void StopFailed(TreasureMapGrid& grid) {
  // The player may have left the stage before the failure arrives.
  if (!DataManager_TreasureMap::instance()->curMapData) return;
  grid.SetActive(true);
  if (grid.type == TREASUREMAP_GRID_TYPE_终极宝箱)
    DataManager_TreasureMap::instance()->SetMapState(CurStage().seed->MapId, false);
  CurStage().onRush = false;  // it would meet the same failure again and again
}

void SubScreen_TreasureMap::InstructionGridMove() {
  TreasureMap& stage = CurStage();
  // Kept by the callback for failures, so that it restores the cell of this stop and not whichever
  // one the player is on by then.
  Ref<TreasureMapGrid> grid = stage.player.onGrid;
  // Direction, column and row joined by commas; for cell (4, 7) the text ends in "4,7".
  String dir = Concat(stage.player.direct, ",", grid->gridX, ",", grid->gridY);
  Ask(this,
      New<UL_villagecp_treasure2_goto>(stage.GetIndex有效格(grid->gridX, grid->gridY), stage.onDic, dir,
                                       stage.onRush, stage.GetPetsInfo()),
      [this](GameCmdContext& ctx) {
        if (DataManager_TreasureMap::instance()->curMapData) HttpCallback_走位(ctx);
      },
      {.otherwise = [grid] { StopFailed(*grid); }});
}

static bool MaySweep(int mapId) {
  return DataManager_TreasureMap::instance()->sweepMapId().IndexOf(mapId) >= 0;
}

void SubScreen_TreasureMap::HttpCallback_走位(GameCmdContext& ctx) {
  TreasureMap& stage = CurStage();
  Ref<TreasureMapGrid> grid = stage.player.onGrid;
  // Must be read before OpenLastBox replaces the list; the comparison there shows whether this
  // very stop added the map.
  bool passedBefore = MaySweep(stage.seed->MapId);
  GD_Role::AddChangeExp(ctx.response);
  // Lives only during this call. Fight and ShowReward get a pointer to it, which must not be kept
  // until the fight has been watched.
  TreasureMapRewardMember reward;
  bool hasReward = reward.Construct(ctx.response.GetString("reward", ""));
  if (hasReward && reward.isProp()) MainData::role->GainStuff(reward.getItemID(), reward.num);
  if (ctx.response.Contains("report"))
    Fight(ctx.response.GetBonDocument("report"), hasReward ? &reward : nullptr);
  else
    ShowReward(hasReward ? &reward : nullptr);
  // WalkEnded passes over an inactive cell, so it brings nothing a second time. For the last box,
  // being inactive also tells ShowEnd that the way out is open.
  grid->SetActive(false);
  if (grid->type == TREASUREMAP_GRID_TYPE_终极宝箱) OpenLastBox(ctx, passedBefore);
  if (grid->type == TREASUREMAP_GRID_TYPE_恢复) TMEffect_ForeplayHP::Show();
  // Cleared only after an answer; a failed stop leaves it as it was.
  stage.onDic = false;
}

void SubScreen_TreasureMap::ShowReward(const TreasureMapRewardMember* reward) {
  const TreasureMapGrid& grid = *CurStage().player.onGrid;
  // A random cell's own type does not say what was drawn, so the drawn kind decides whether there
  // is a box.
  auto* random = dynamic_cast<const TreasureMapGrid_Random*>(&grid);
  if (!IsRewardBox(random ? random->gridType : grid.type)) return;
  if (reward)
    selectRewardForm->Show(grid.RewardSeed(), *reward);
  else
    InfoBox::Notice("Erro:奖励没有返回");
}

void SubScreen_TreasureMap::OpenLastBox(GameCmdContext& ctx, bool passedBefore) {
  BonArray maps = ctx.response.GetBonArray("sweepMapId");
  const Ref<TD_Treasure>& record = MainData::role->myTreasure;
  // An answer without a list leaves the known maps alone instead of emptying them.
  if (record && !maps.IsNone()) {
    record->sweepMapId = List<int>::NewEmpty();
    for (const BonValue& map : maps) record->sweepMapId.Add(map.AsInt());
  }
  auto leave = Handler<>(this, &SubScreen_TreasureMap::Callback_带指令退出关卡);
  // If map 12 was not in the list before and is now, the first form appears; if it was there
  // already, the second.
  if (MaySweep(CurStage().seed->MapId) != passedBefore)
    dailyBoxForm->Show完美通关(leave);
  else
    dailyBoxForm->Show副本战斗胜利(leave);
}

// --- fights ---

void SubScreen_TreasureMap::Fight(const BonDocument& report, const TreasureMapRewardMember* reward) {
  // Kept in a member, because Callback_战斗返回 asks it for the result after this method has returned.
  config = FightConfig::Create藏宝阁(report, trsBackground->picture, reward ? reward->num : 0,
                                     Handler<>(this, &SubScreen_TreasureMap::Callback_战斗返回));
  if (!FightUI::MayPlay(*config)) return;  // nothing is lost
  std::vector<int> hps;
  // An empty place becomes -1, so the others keep their positions: a pet with 30, a gap and a dead
  // pet give 30, -1, 0.
  for (const auto& pet : config->report->a->Monsters) hps.push_back(pet ? pet->HpRemain : -1);
  CurStage().setFormationedHPs(hps);
  if (!config->IsWin()) CurStage().SetBlood(0);  // also the pets that still stood when time was up
  if (!CurStage().onRush) return FightUI::Show(config);
  // On a rush no fight is shown, so what follows it is called directly: the enemy goes, and a
  // defeat opens the lost form.
  Callback_战斗返回();
  if (!config->IsWin())
    CurStage().onRush = false;
  else if (reward)
    InfoBox::Notice(Concat(reward->GetName(), "+", reward->num));
}

static void DropEnemy(TreasureMapGrid& grid) {
  // On a cell of another class the cast gives null and nothing changes.
  if (auto* fight = dynamic_cast<TreasureMapGrid_Fight*>(&grid)) fight->killed = true;
}

void SubScreen_TreasureMap::Callback_战斗返回() {
  // The stage may be gone by the time the fight returns.
  if (!DataManager_TreasureMap::instance()->curMapData) return;
  DropEnemy(*CurStage().player.onGrid);
  if (!config->IsWin()) ShowLostForm();
}

void SubScreen_TreasureMap::ShowLostForm() {
  Ptr<SubScreen_TreasureMap> self = this;
  // Turns a method into a callback that does nothing once the screen is gone; the three choices of
  // the form share it.
  auto on = [self](void (SubScreen_TreasureMap::*what)()) {
    return [self, what] {
      if (self) (self.Get()->*what)();
    };
  };
  dailyBoxForm->ShowLost(on(&SubScreen_TreasureMap::Callback_带指令退出关卡),
                         on(&SubScreen_TreasureMap::Callback_使用全体复活),
                         on(&SubScreen_TreasureMap::Callback_购买并使用全体复活));
}

void SubScreen_TreasureMap::ShowEnd() {
  TreasureMapGrid& grid = *CurStage().player.onGrid;
  // An exit is a way out at once, the last box only after it has been opened. Dead pets come
  // first: their form is shown even on such a cell.
  bool isOut = grid.type == TREASUREMAP_GRID_TYPE_出口 ||
               (grid.type == TREASUREMAP_GRID_TYPE_终极宝箱 && !grid.IsActive());
  if (CurStage().IsAllDied())
    ShowLostForm();
  else if (isOut)
    grid.ExecuteWhenStay();
}

void SubScreen_TreasureMap::Callback_使用全体复活() {
  // ShowEnd can open the lost form without Callback_战斗返回 having run, so the enemy is dropped here
  // as well. Doing it twice changes nothing.
  DropEnemy(*CurStage().player.onGrid);
  TMEffect_ForeplayHP::Show();
  DataManager_TreasureMap::instance()->UseItem(TreasureMap_item_id_全体复活);
}

}  // namespace game
