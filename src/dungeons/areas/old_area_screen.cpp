/*
 * Shows the normal dungeons of one area in a full window, split into two grids. Refresh works out
 * the target and makes the rows anew on start, on a change of area and after a fight that leaves
 * the task unfinished. The click hands the row to VisitDungeon, with OnTask as the callback for
 * both a sweep and a win.
 */
#include "dungeons/areas/old_area_screen.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/guide_mission.h"
#include "data/player/role.h"
#include "dungeons/areas/task_goal.h"
#include "dungeons/runs/dungeon_fight.h"
#include "res/icons.h"
#include "shop/window/shop_ui.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(DunArearDunItemUI, "DunArearDunItemUI")
REGISTER(DunAreaUI, "DunAreaUI")

void DunArearDunItemUI::Refresh() {
  Owner().SetName(Concat(data->dunSeed->DunId));
  dunName->SetText(data->dunSeed->Name_EX());
  score->SetStar(data->score);
  ShowPart(isNew, data->isTarget);
  petOrLock->SetIdx(data->isLock ? 1 : 0);
  // The figure is set for an open dungeon only; a locked one has the switcher on its other page.
  if (!data->isLock) pet->SetPetSeedId(data->dunSeed->HeroId, "stand");
}

// --- the window ---

void DunAreaUI::ShowAsync(std::function<void(DunAreaUI*)> done, int areaId, int targetDunId,
                          int preCalcTimes) {
  // Everything is captured by value, because the callback may run after ShowAsync has returned.
  FullWindowManager::Instence()->CreateAsync(UI_PATH, [=](Node* window) {
    auto* screen = window->Get<DunAreaUI>();
    screen->areaId = areaId;
    screen->targetDunId = targetDunId;
    screen->preCalcTimes = preCalcTimes;
    if (done) done(screen);
  });
}

void DunAreaUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}
void DunAreaUI::On领体力不能领Click() {
  InfoBox::Notice(Lng::GetText("Fight.3星才可以领取"));
}
void DunAreaUI::On购买体力Click() {
  ShopUI::ShowAsync(ShopUI::ShopType::购买体力);
}

void DunAreaUI::Refresh() {
  constexpr int kOrdinary = 15, kHeroes = 5;
  targetDunId = DungeonForTask(taskConditionDun, targetDunId);
  areaName->SetText(MainData::GetIdentifyName(areaId));
  bg->SetPicture(ResLoad::LoadFightBg(areaId));
  auto ordinary = DungeonRows::NewEmpty(), heroes = DungeonRows::NewEmpty();
  int index = 0;
  for (const Ref<SD_DunDungeon>& dungeon : DungeonsOfArea(areaId, 0)) {
    // Closed dungeons are left out altogether, unlike in MakeDungeonRows, which keeps them as
    // locked rows.
    if (!IsOpenDungeon(dungeon->DunId)) continue;
    auto row = New<DunArearDunItemData>(dungeon, 0, index++);
    row->isTarget = dungeon->DunId == targetDunId;
    // The row passed the test above, so it is locked just when it is in preOpenFuBens and not yet
    // in openFuBens.
    row->isLock = !MainData::role->openFuBens().contains(dungeon->DunId);
    const DungeonRows& rows = dungeon->IsHeroDun() ? heroes : ordinary;
    // Rows past the limit are dropped: a sixteenth ordinary dungeon isn't shown. Both grids draw
    // their index from one counter.
    if (rows.Count() < (dungeon->IsHeroDun() ? kHeroes : kOrdinary)) rows.Add(row);
  }
  ptDuns->SetDataSource(ordinary);
  jyDuns->SetDataSource(heroes);
}

void DunAreaUI::RefreshArea(int add) {
  // Without an open dungeon in the neighbour, the screen stays where it is.
  if (!IsOpenArea(areaId + add)) return;
  areaId += add;
  Refresh();
}

void DunAreaUI::On副本Click(DunArearDunItemUI* item) {
  auto* row = static_cast<DunArearDunItemData*>(item->Data());
  // Worked out at each click, as earlier runs lower what a hunt still needs; without a hunt the
  // last number stays.
  preCalcTimes = RunsForTask(taskConditionDun, 0, preCalcTimes);
  auto onTask = Handler<>(this, &DunAreaUI::OnTask);
  VisitDungeon({.row = row,
                .background = bg->picture,
                .sweepTimes = preCalcTimes,
                .isOnTask = true,
                .alwaysSkips = true,
                .countsAsElite = row->dunSeed->IsHeroDun(),
                .swept = onTask,
                .won = onTask});
}

void DunAreaUI::OnTask() {
  // Cleared first, so that the dungeon just done isn't marked again when the task names no other.
  targetDunId = 0;
  auto* goal = GoalOf(taskConditionDun);
  if (goal && goal->IsDone())
    FullWindowManager::Instence()->CloseImmediately();
  else
    Refresh();
}

}  // namespace game
