/*
 * Holds the data of a seeker, draws its row, and reads one result of a hunt. FindGem makes one
 * FindGemItem per seeker; its row shows the price and passes taps on while the seeker is lit.
 * FindGemRecord turns a comma-separated text from the server into the changes that the screen adds
 * up and plays back.
 */
#include "activities/gems/seekers.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/building_manager.h"
#include "data/rules/gem_hunt.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/gems.h"

namespace game {

REGISTER(FindGemItem, "FindGemItem")
REGISTER(FindGemListItem, "FindGemListItem")

FindGemItem::FindGemItem(int place, bool isLit, Callback callback)
    : index(place), enabled(isLit), money(FindGemRecord::GetNpcCost(place)), clicked(std::move(callback)) {}

// Of the gems that can be found at the building's level.
static int BestQuality() {
  Ref<TD_Building> building = BuildingManager::GetOwnFirstByBid(Building_宝石奇遇);
  // Quality 1 is the floor, also when the player does not have the building.
  int best = 1;
  for (const Ref<SD_GemItem>& row : MainData::sd_allseeds()->Gem()->Item) {
    if (building && row->RequiredLevel <= building->bLevel) best = std::max(best, row->Quality);
  }
  return best;
}

void FindGemListItem::Refresh() {
  图标->SetImage(data->index);
  // The cap is the last picture of the best quality: with best 2 it is 3, so the five seekers show
  // pictures 1, 2, 3, 3, 3.
  图标2->SetImage(std::min(data->index + 1, 2 * BestQuality() - 1));  // they show the qualities 1, 2, 2, 3, 3
  数量->SetText(Concat(data->money));
  面板A->interactable = 面板B->interactable = data->enabled;
  按钮条->SetActive(data->enabled);
}

void FindGemListItem::Clicked() {
  if (GameUtil::IsClicked()) return;
  GameUtil::SetClicked();
  if (data && 面板A->interactable) data->Clicked();
}

// --- a result ---

int FindGemRecord::GetNpcCost(int index) {
  // An index outside 0 to 4 gets the nearest price.
  return GemHuntRules::kPrices[std::clamp(index, 0, 4)];
}

FindGemRecord::FindGemRecord(const String& data, int crystals) {
  enum { kGold, kGem, kCrystals };
  auto fields = Split(data, ',');
  // Missing or unreadable numbers count as 0.
  auto number = [&](size_t i) { return i < fields.size() ? ParseInt(fields[i]).value_or(0) : 0; };
  // For example, "11000,0,500,1" means: the first two seekers are lit, 500 gold was found, and
  // seeker 1 was sent. changeMoney is then 500 less that seeker's price.
  npcState = Trim(fields[0]);
  int kind = number(1);
  if (kind == kGold) money = number(2);
  if (kind == kGem) gemType = number(2);
  // The amount of crystals is fixed; the third field is not read for them.
  if (kind == kCrystals) exp = GemHuntRules::kCrystals;
  index = number(3);
  changeMoney = money - GetNpcCost(index);
  allExp = crystals + exp;
}

String FindGemRecord::Content() const {
  static constexpr const char* kColours[] = {"", "`c00ff00", "`c0000ff", "`cff00ff", "`cffff00"};
  if (money > 0)
    return GameUtil::AdjustOldTextWithColor(Replace(Lng::GetText("FindGem.发现宝箱"), "$0", money));
  if (exp > 0) return GameUtil::AdjustOldTextWithColor(Replace(Lng::GetText("FindGem.获得M结晶"), "$0", exp));
  Ref<SD_GemItem> kind = MainData::sd_allseeds()->gem_map().Get(gemType);
  // A gem that is not in the table gets the empty colour.
  const char* colour = kColours[std::clamp(kind ? kind->Quality : 0, 0, 4)];
  return GameUtil::AdjustOldTextWithColor(
      Concat(Lng::GetText("FindGem.获得"), colour, MainData::GetIdentifyName(gemType)));
}

}  // namespace game
