/*
 * Shows the species of the area and which of them the player owns, once as a panel of its own and
 * once as a list. Both forms use Species, which turns the comma-separated ids in myCatch->allpets
 * into handbook items and marks the owned ones. MapUI_History builds its entries once, in Created,
 * and fits its height in a later step; CatchHistoryListView watches the id text and rebuilds when
 * it changes.
 */
#include "worldmap/radar/history.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/catching.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(MapUI_History, "MapUI_History")
REGISTER(MapUI_HistoryItem, "MapUI_HistoryItem")
REGISTER(CatchHistoryListView, "CatchHistoryListView")
REGISTER(CatchHistoryListItem, "CatchHistoryListItem")

constexpr auto kFloating = UIManager::PopHideViewType::上下浮动;

void MapUI_History::Show(bool 刷新信息) {
  Node* panel = UIManager::AddUI("UI/MapUI/MapUI_History", kFloating);
  if (panel) panel->Get<MapUI_History>()->刷新信息 = 刷新信息;
}

std::vector<int> MapUI_History::GetAround() {
  const Ref<TD_Catch>& found = MainData::role ? MainData::role->myCatch : nullptr;
  // No role, no catch and an empty text all give an empty vector.
  return found && !found->allpets.IsEmpty() ? SplitInts(found->allpets, ',') : std::vector<int>();
}

static List<Ref<IllustratedHandbookItem>> Species() {
  auto items = List<Ref<IllustratedHandbookItem>>::NewEmpty();
  for (int pId : MapUI_History::GetAround()) {
    auto item = New<IllustratedHandbookItem>();
    item->petSeed = MainData::sd_allseeds()->pet_map().Get(pId);
    // An id without a seed is left out, so it does not count towards the total either.
    if (!item->petSeed) continue;
    // One owned pet of the species is enough to set the flag. The role is there whenever this
    // runs, since GetAround yields no ids without one.
    for (auto [id, pet] : MainData::role->mypets) item->enabled |= pet->pId == pId;
    items.Add(item);
  }
  return items;
}

void MapUI_History::Created() {
  刷新历史();
}

void MapUI_History::刷新历史() {
  int owned = 0;
  auto species = Species();
  for (const auto& each : species) {
    Node* item = itemSeed->Copy(&GLGroup->Owner());
    item->SetActive(true);
    item->Get<MapUI_HistoryItem>()->SetData(each->petSeed, each->enabled);
    // The flag adds 0 or 1, so three owned species out of eight end as 3/8 in the text below.
    owned += each->enabled;
  }
  // Leaves the sizing to LateFrame, which asks the grid for its height.
  下一帧 = true;
  已拥有->SetText(Concat(Lng::GetText("UI.已拥有_"), owned, "/", species.Count()));
}

void MapUI_History::LateFrame() {
  float height = 下一帧 ? GLGroup->Preferred(1) : 0;
  // 0 means that nothing is waiting or that the grid has no height yet. In the second case the
  // flag stays set and the next frame tries again.
  if (height == 0) return;
  下一帧 = false;
  rectTrs->SetSize({rectTrs->Size().x, height});
}

void MapUI_History::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), kFloating);
}

void MapUI_HistoryItem::SetData(const Ref<SD_Pet>& species, bool enabled) {
  // A species the player lacks is passed as null, and its name is hidden, so the entry does not
  // tell which one it is.
  petIconUI->SetData(enabled ? species : nullptr);
  name->Owner().SetActive(enabled);
  if (enabled)
    name->SetText(GameUtil::GetStringWithColor(MainData::GetIdentifyName(species->pId), int(species->rare)));
}

// --- as a list ---

void CatchHistoryListView::Frame() {
  const Ref<TD_Catch>& found = MainData::role ? MainData::role->myCatch : nullptr;
  // Builds on the first frame that has a catch and then only when the id text differs, which
  // spares walking the player's pets each frame.
  if (found && (histroyItems.IsNone() || found->allpets != oldHistory)) 刷新历史();
}

void CatchHistoryListView::刷新历史() {
  histroyItems = Species();
  // Frame has checked role and myCatch before calling. The text is remembered so that the next
  // comparison finds no change.
  oldHistory = MainData::role->myCatch->allpets;
  listView->SetDataSource(histroyItems);
}

}  // namespace game
