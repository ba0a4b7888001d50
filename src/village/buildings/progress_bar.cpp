/*
 * Shows below a building how much of its current wait has passed. Show puts up the bar in place of
 * an earlier one; LateFrame then follows the building, compares the record's finishDate with the
 * server's clock, and removes the bar when the wait is over or the building is gone.
 */
#include "village/buildings/progress_bar.h"

#include "core/main_data.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(BuildingProgressBar, "BuildingProgressBar")

Node* BuildingProgressBar::Show(Node* building) {
  Node* layer = FarmWorldView::instance->trsBuildiingProgress.Get();
  // The old bar is found by the building's name, so two buildings with one name would share a bar.
  if (Node* old = layer->Find(building->Name())) old->DestroyNow();
  Node* panel =
      UIManager::AddUI("Village/BuildingProgressBar", UIManager::PopHideViewType::缩放变换小变大, 0.6f);
  if (!panel) return nullptr;
  panel->SetParent(layer);
  panel->SetName(building->Name());
  auto* bar = panel->Get<BuildingProgressBar>();
  bar->buildingLogic = building->Get<BuildingLogic>();
  bar->清除冷却时间提示->SetActive(false);
  bar->Follow();
  return panel;
}

float BuildingProgressBar::GetCycTime() const {
  const TD_Building& build = *buildingLogic->buildingInfo;
  // An upgrade step gives its own length; without one the seed's growthCycle counts.
  if (build.bLevel != 0) {
    if (auto step = build.GetLeveupParm()) return float(step->cycle);
  }
  return float(build.GetSeed()->growthCycle);
}

void BuildingProgressBar::Follow() {
  Vec2 size = buildingLogic->buildingInfo->GetSize();
  Owner().SetPosition(buildingLogic->Owner().Position() - Vec2{0, size.y * 20 + 20});
}

void BuildingProgressBar::LateFrame() {
  if (!buildingLogic) return Owner().Destroy();
  Follow();
  const TD_Building& build = *buildingLogic->buildingInfo;
  float cycle = GetCycTime(), left = float(build.finishDate - MainData::ServerTime());
  // While the record is busy the bar stays, full, even after the time is up.
  bool isOver = left < 0 && !build.IsBusy();
  // Also keeps a cycle of 0 out of the division below.
  if (cycle <= 0 || isOver || build.IsConfirm()) return Owner().Destroy();
  // A cycle of 60 with 15 left gives 0.75. The clamp covers a wait longer than the cycle and one
  // that has run over.
  value = Clamp((cycle - left) / cycle, 0, 1);
  trsFront->SetSizeDelta({value * trsFullRect->Size().x, 0});
  // With a freeCDTime of 60, the hint shows for the last 60 seconds and goes at 0.
  清除冷却时间提示->SetActive(left > 0 && left <= float(MainData::sd_allseeds()->freeCDTime()));
}

}  // namespace game
