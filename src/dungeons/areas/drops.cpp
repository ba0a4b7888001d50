/*
 * Searches the elite and legend dungeons for those that drop one thing and lists at most two of
 * each difficulty. SetData stores the request, builds the list and shows a tip if it came out
 * empty. After the panel has been hidden, Enabled builds the list again, since a fight may have
 * changed stars and locks.
 */
#include "dungeons/areas/drops.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/seeds/all_seeds.h"
#include "dungeons/runs/dungeon_fight.h"
#include "res/icons.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(DunDropStuffUI, "DunDropStuffUI")

static constexpr auto kMove = UIManager::PopHideViewType::上下浮动;

void DunDropStuffUI::Show(int stuffId, int preCalcTimes, std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI(UI_PATH, kMove, 0.2f);
  if (panel) panel->Get<DunDropStuffUI>()->SetData(stuffId, preCalcTimes, std::move(onComplete));
}

void DunDropStuffUI::SetData(int stuff, int times, std::function<void()> closed) {
  stuffId = stuff;
  preCalcTimes = times;
  onComplete = std::move(closed);
  RefreshDataSource();
  listView_副本->SetDataSource(dataSource);
  ShowTip();
}

void DunDropStuffUI::Btn_关闭() {
  if (onComplete) onComplete();
  UIManager::RemoveUI(&Owner(), kMove, 0.2f);
}

void DunDropStuffUI::Enabled() {
  if (!std::exchange(needRefresh, false)) return;
  RefreshDataSource();
  // RefreshDataSource makes a new list object, so the view has to be given it again.
  listView_副本->SetDataSource(dataSource);
  listView_副本->Refresh();
}

// --- the list ---

static bool Drops(const SD_DunDungeon& dungeon, int stuffId) {
  const auto& drops = dungeon.DropDatas();
  return std::any_of(drops.begin(), drops.end(), [=](auto& drop) { return drop.sdId == stuffId; });
}

static DungeonRows AllRows(int difficulty) {
  auto dungeons = List<Ref<SD_DunDungeon>>::NewEmpty();
  for (auto [id, dungeon] : MainData::sd_allseeds()->dunDungeon_map(difficulty)) dungeons.Add(dungeon);
  // The dungeons of all areas form one chain here, and the 3 keeps the first from being locked for
  // want of a star before it.
  return MakeDungeonRows(dungeons, difficulty, 3);
}

// Walks from the end and stops once both are found. If five dungeons drop the thing, the first
// three have 3 stars, the fourth has 2 and the fifth is closed, it picks the fourth as open and
// the third as best. A row that is both is added once.
static void Pick(const DungeonRows& from, int stuffId, const DungeonRows& picked) {
  Ref<DunArearDunItemData> open, best;
  for (int i = from.Count() - 1; i >= 0 && !(open && best); --i) {
    const Ref<DunArearDunItemData>& row = from[i];
    if (!Drops(*row->dunSeed, stuffId)) continue;
    bool isPicked = false;
    if (!open && !row->isLock) open = row, isPicked = true;
    if (!best && row->score == 3) best = row, isPicked = true;
    if (!isPicked) continue;
    // The row's number becomes its place in the picked list; legend rows count on after the elite
    // ones.
    row->index = picked.Count();
    picked.Add(row);
  }
}

void DunDropStuffUI::RefreshDataSource() {
  datas_精英副本 = AllRows(1);
  datas_传奇副本 = AllRows(2);
  dataSource = DungeonRows::NewEmpty();
  Pick(datas_精英副本, stuffId, dataSource);
  Pick(datas_传奇副本, stuffId, dataSource);
}

// If the list is empty, names the first elite dungeon that drops the thing.
void DunDropStuffUI::ShowTip() {
  text_tips->Owner().SetActive(dataSource.Count() == 0);
  if (dataSource.Count() > 0) return;
  for (const auto& row : datas_精英副本) {
    if (!Drops(*row->dunSeed, stuffId)) continue;
    String tip = Replace(Lng::GetText("UI.天赋材料搜索副本提示"), "$0", row->dunSeed->Name_EX());
    return text_tips->SetText(Replace(tip, "$1", MainData::GetIdentifyName(stuffId)));
  }
}

void DunDropStuffUI::On副本Click(DunAreaNewListItem* item) {
  auto* row = static_cast<DunArearDunItemData*>(item->Data());
  // The rows come from different areas, so the background is loaded for the row's own area.
  VisitDungeon(
      {.row = row, .background = ResLoad::LoadFightBg(row->dunSeed->AreaId), .sweepTimes = preCalcTimes});
}

}  // namespace game
