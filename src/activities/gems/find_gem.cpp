/*
 * Draws the gem hunt's screen and plays back the results of a hunt. Answers from the server are
 * queued in findGemRecords; FixedStep takes them from the front, and RefreshBy shows the gold,
 * crystals, gem and seekers as each result left them. The player's record already holds the final
 * amounts by then, so the playback is for show, and a full Refresh follows the last result.
 * gemItems and findGemItems hold the cells behind the two lists and are shared with the code that
 * sends the requests.
 */
#include "activities/gems/find_gem.h"

#include <algorithm>

#include "activities/gems/found_gem_box.h"
#include "core/game_util.h"
#include "core/main_data.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/rules/gem_hunt.h"
#include "data/seeds/building_type.h"
#include "data/seeds/gems.h"
#include "ui/panels/full_window.h"
#include "ui/pets/open_pet_info.h"
#include "ui/screens.h"

namespace game {

REGISTER(FindGem, "FindGem")
SCREEN(FindGem, [](const Argument&) { FindGem::ShowAsync(true); })

static int Crystals() {
  // There may be no hunt record yet; that counts as no crystals.
  const Ref<TD_GemFind>& find = MainData::role->myGemFind;
  return find ? find->exp : 0;
}

void FindGem::ShowAsync(bool 装配宝石按钮) {
  FullWindowManager::Instence()->CreateAsync("UI/Gem/FindGem", [装配宝石按钮](Node* window) {
    window->Get<FindGem>()->装配宝石->SetActive(装配宝石按钮);
  });
}

void FindGem::Btn_关闭() {
  tip.Hide();
  FullWindowManager::Instence()->Back();
}

void FindGem::Started() {
  Ref<TD_Building> building = BuildingManager::GetOwnFirstByBid(Building_宝石奇遇);
  String level = building ? GameUtil::多语言替换X级(Concat(building->bLevel)) : String("");
  text_Title->SetText(Concat(Lng::GetText("UI.宝石奇城"), " ", level));
}

void FindGem::Refresh() {
  GetDataSource宝石();
  宝石列表->SetDataSource(gemItems);
  宝石列表->Refresh();
  const Ref<TD_GemFind>& find = MainData::role->myGemFind;
  GetDataSource寻宝(find ? find->NPCStatus : String(""));
  全部溶解->interactable = find && find->FindGemCount() > 0;
  ShowPurse();
}

void FindGem::ShowPurse() {
  金币数量->SetText(GameUtil::BigNumberToString(MainData::role->money));
  宝石碎片数量->SetText(GameUtil::BigNumberToString(Crystals()));
}

void FindGem::Frame() {
  if (is教学) 宝石碎片数量->SetText(GameUtil::BigNumberToString(Crystals()));
}

void FindGem::GetDataSource寻宝(const String& NPCStatus) {
  findGemItems = List<Ref<FindGemItem>>::NewEmpty();
  auto clicked = Handler<FindGemItem*>(this, &FindGem::FindGemItem_Clicked);
  // One character stands for one seeker, in order: "11000" gives five, with the first two lit. The
  // count before adding is the seeker's index.
  for (char state : NPCStatus.view())
    findGemItems.Add(New<FindGemItem>(findGemItems.Count(), state == '1', clicked));
  寻宝列表->SetDataSource(findGemItems);
  寻宝列表->Refresh();
}

// --- the gems that were found ---

Ref<GemItem> FindGem::NewCell(int gemId) {
  Ref<TD_Gem> gem;
  if (gemId != 0) {
    gem = New<TD_Gem>();
    gem->GemId = gemId;
    gem->gLevel = 1;
    gem->index = gemItems.Count();
  }
  return New<GemItem>(gem, Handler<GemItem*>(this, &FindGem::GemItem_Clicked));
}

// Gems that are shown already keep their order.
void FindGem::GetDataSource宝石() {
  std::vector<int> types = TD_GemFind().GetFindGemTypes().Data();
  // Each shown gem uses up one matching entry of types, so duplicates are matched one by one. With
  // cells 5, 7, 5 and types 5, 5, 9, both 5s stay, 7 goes, and the 9 left over is added at the
  // end. Empty cells go as well, or new gems would land behind them.
  std::erase_if(gemItems.Data(), [&](const Ref<GemItem>& cell) {
    auto found = cell->gem ? std::ranges::find(types, cell->gem->GemId) : types.end();
    if (found == types.end()) return true;
    types.erase(found);
    return false;
  });
  for (int type : types) gemItems.Add(NewCell(type));
  GemItems_Trim();
}

void FindGem::GemItems_Trim() {
  // Empty cells are taken out and added again at the end, up to kSpace cells in all. More gems
  // than that are not cut off.
  std::erase_if(gemItems.Data(), [](const Ref<GemItem>& cell) { return !cell->gem; });
  while (gemItems.Count() < GemHuntRules::kSpace) gemItems.Add(NewCell(0));
}

void FindGem::GemItem_Clicked(GemItem* gemItem) {
  if (!gemItem->gem) return;
  FindGemInfoBox::Show(this, gemItem, Handler<>(this, &FindGem::Refresh));
}

// --- results, one after the other ---

void FindGem::FixedStep() {
  constexpr int kPause = 2, kFastLevel = 80;
  Mask->SetActive(findGemRecords.size() > 1);
  bool isFast = 自动溶解->IsOn() || MainData::role->level >= kFastLevel;
  // With a pause of 2, the next result comes on the third step after the last one. The count
  // stands still while the queue is empty, so a new hunt's first result may wait too.
  if (!isFast && findGemRecordEffectCd > 0 && !findGemRecords.empty()) {
    --findGemRecordEffectCd;
    return;
  }
  while (!findGemRecords.empty()) {
    FindGemRecord record = std::move(findGemRecords.front());
    findGemRecords.pop_front();
    if (!isFast) ShowText(record);
    RefreshBy(record);
    if (findGemRecords.empty()) Refresh();  // as the player's record has it
    // In fast mode the whole queue is emptied in one step, without texts.
    if (isFast) continue;
    findGemRecordEffectCd = kPause;
    return;
  }
  // Not reached while results wait their turn: the record's final amounts would overwrite those of
  // the playback.
  ShowPurse();  // a lesson's reward, for one, comes on its own
}

void FindGem::ShowText(const FindGemRecord& record) {
  constexpr float kAcross = 100, kBelow = 40;  // the text rises, and ends before the seeker's face
  ListViewItem* row = record.index < findGemItems.Count() ? 寻宝列表->GetItem(record.index) : nullptr;
  // Without a row to rise from, just the text is dropped; RefreshBy still shows the result.
  if (!row) return;
  Rect seeker = row->Owner().WorldRect();
  UIEffect_Text::Create(uiEffectManager.Get(), findGemRecordTextSeed.Get(), record.Content(),
                        {seeker.x + kAcross, seeker.y - kBelow}, {});
}

void FindGem::RefreshBy(const FindGemRecord& record) {
  金币数量->SetText(GameUtil::BigNumberToString(record.showMoney));
  if (record.exp > 0) 宝石碎片数量->SetText(GameUtil::BigNumberToString(record.allExp));
  if (record.gemType != 0) {
    auto& cells = gemItems.Data();
    // The gem takes the first empty cell, or a new one at the end when all are full.
    auto free = std::ranges::find_if(cells, [](const Ref<GemItem>& cell) { return !cell->gem; });
    Ref<GemItem> found = NewCell(record.gemType);
    free == cells.end() ? cells.push_back(found) : void(*free = found);
    宝石列表->Refresh();
  }
  GetDataSource寻宝(record.npcState);
}

// --- buttons ---

void FindGem::Button_金币_Clicked(Node* tipsPos) {
  tip.Show(tipsPos, "UI.金币_", MainData::role->money);
}
void FindGem::Button_宝石碎片_Clicked(Node* tipsPos) {
  tip.Show(tipsPos, "UI.宝石碎片_", Crystals());
}

void FindGem::Button_装配宝石_Clicked() {
  constexpr int kGemPage = 5;
  // PetInfo windows that are already open go first, so the new one does not join an older one.
  FullWindowManager::Instence()->RemoveAll([](Node* window) { return window->Name() == "PetInfo"; });
  OpenPetInfo(nullptr, nullptr, kGemPage);
}

}  // namespace game
