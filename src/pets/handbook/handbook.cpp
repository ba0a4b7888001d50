/*
 * Lists the species by race in tabs, with those of the past in a separate panel. Started fills one
 * list for each grid from DisplayOrder and then opens the first tab, whose toggle handler shows
 * the grid, points the page arrows at it and counts the owned species. Both panels wrap a species
 * in an IllustratedHandbookItem, which IllustratedHandbookListItem draws and opens on a click.
 */
#include "pets/handbook/handbook.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "pets/handbook/species_view.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(IllustratedHandbookItem, "IllustratedHandbookItem")
REGISTER(IllustratedHandbook, "IllustratedHandbook")
REGISTER(IllustratedHandbookHistoryPets, "IllustratedHandbookHistoryPets")
REGISTER(IllustratedHandbookListItem, "IllustratedHandbookListItem")
SCREEN(IllustratedHandbook, [](const Argument&) { IllustratedHandbook::ShowAsync(); })

IllustratedHandbookItem::IllustratedHandbookItem(const Ref<SD_Pet>& species)
    : enabled(MainData::role->IsOwned(species->pId)), petSeed(species) {}

List<Ref<SD_Pet>> SpeciesInOrder() {
  List<Ref<SD_Pet>> species = MainData::sd_allseeds()->pet();
  species.Sort([](const Ref<SD_Pet>& a, const Ref<SD_Pet>& b) {
    return a->pFamilyId != b->pFamilyId ? a->pFamilyId < b->pFamilyId : a->pId < b->pId;
  });
  return species;
}

bool IsOfThePast(const SD_Pet& species) {
  return species.takeType == 4;
}
bool HasRace(const SD_Pet& species) {
  return species.pFamilyId >= 101 && species.pFamilyId <= 107;
}

void IllustratedHandbook::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/IllustratedHandbook/IllustratedHandbook");
}

void IllustratedHandbook::Started() {
  // The lists must exist first: ShowTab ignores an index beyond dataSource, so the first tab would
  // stay without arrows and count.
  刷新数据源();
  Btn_All(&toggleAll->Owner());
}

List<Ref<SD_Pet>> IllustratedHandbook::DisplayOrder() {
  auto order = List<Ref<SD_Pet>>::NewEmpty();
  for (const Ref<SD_Pet>& species : SpeciesInOrder()) {
    // A stage that was pulled forward with its line turns up again at its own place in the table
    // and is skipped then.
    if (!order.Contains(species)) order.Add(species);
    if (!species->is橙怪()) continue;
    for (const Ref<SD_Pet>& stage : species->is橙怪进化列表()) {
      if (order.Contains(stage)) continue;
      // Older stages go to the end, the others just before the last entry. For a species S of age
      // 2 with stages of ages 1, 2 and 3, [S] becomes [1, S] and then [1, S, 3]; S itself is
      // already in the list.
      if (stage->age > species->age)
        order.Add(stage);
      else
        order.Insert(order.Count() - 1, stage);
    }
  }
  return order;
}

void IllustratedHandbook::刷新数据源() {
  dataSource.assign(size_t(gridView.Count()), {});
  for (auto& list : dataSource) list = List<Ref<IllustratedHandbookItem>>::NewEmpty();
  for (const Ref<SD_Pet>& species : DisplayOrder()) {
    // The race test also keeps the index below within 1 to 7.
    if (!HasRace(*species) || IsOfThePast(*species)) continue;
    // Ownership is read once, when the item is made, so a species gained later lights up only
    // after the lists are rebuilt.
    auto item = New<IllustratedHandbookItem>(species);
    // Race 103 goes into list 0 and list 3, as one shared item. The size test drops a race for
    // which no grid is set up.
    for (size_t list : {size_t(0), size_t(species->pFamilyId - 100)}) {
      if (list < dataSource.size()) dataSource[list].Add(item);
    }
  }
  for (int i = 0; i < gridView.Count(); ++i) gridView[i]->SetDataSource(dataSource[size_t(i)]);
}

void IllustratedHandbook::ShowTab(int index, const Node* tab) {
  if (index >= int(dataSource.size())) return;
  bool isOn = tab->Get<Toggle>()->IsOn();
  gridView[index]->Owner().SetActive(isOn);
  // A tab that is switched off just hides its grid; the arrows and the count follow the one that
  // is switched on.
  if (!isOn) return;
  SetGridPageArrow(gridView[index].Get());
  SetInfo(dataSource[size_t(index)]);
}

void IllustratedHandbook::SetGridPageArrow(GridPageView* grid) {
  nextPage->gridPageView = grid;
  prePage->gridPageView = grid;
}

void IllustratedHandbook::SetInfo(const List<Ref<IllustratedHandbookItem>>& items) {
  int owned = 0;
  // `enabled` adds 1 or 0. With 12 of 60 items owned, $0 becomes 12 and $1 becomes 60.
  for (const auto& item : items) owned += item->enabled;
  String text = Replace(Lng::GetText("IllustratedHandbook.拥有数量"), "$0", owned);
  text_拥有->SetText(Replace(text, "$1", items.Count()));
}

void IllustratedHandbook::Btn_图鉴() {
  IllustratedHandbookHistoryPets::Show();
}
void IllustratedHandbook::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

// --- species of the past ---

void IllustratedHandbookHistoryPets::Show() {
  UIManager::AddUI("UI/IllustratedHandbook/IllustratedHandbookHistoryPets",
                   UIManager::PopHideViewType::上下浮动, 0.2f);
}
void IllustratedHandbookHistoryPets::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动, 0.2f);
}

void IllustratedHandbookHistoryPets::Started() {
  auto items = List<Ref<IllustratedHandbookItem>>::NewEmpty();
  for (const Ref<SD_Pet>& species : SpeciesInOrder()) {
    // The opposite of the test in the main book, so a species with a race is listed in one of the
    // two and never in both.
    if (HasRace(*species) && IsOfThePast(*species)) items.Add(New<IllustratedHandbookItem>(species));
  }
  gridPageView->SetDataSource(items);
}

// --- rows ---

void IllustratedHandbookListItem::Refresh() {
  const SD_Pet& species = *data->petSeed;
  petIconUI->SetData(data->petSeed);
  sel->interactable = data->enabled;
  // A species that isn't owned is drawn with rarity 0, so its name doesn't take the colour of its
  // real rarity.
  int rare = data->enabled ? species.rare : 0;
  if (isHistoryPets) {
    // The clamp keeps the index within 0 to 6 whatever the table says.
    const Colour& colour = SD_Color::rareColors[size_t(std::clamp(rare, 0, 6))];
    nameText->SetText(Concat("<color=#", GameUtil::ToHex(colour), ">", species.Name(), "</color>"));
    nameText->outline.a = data->enabled;  // white letters would be lost in it
  } else {
    nameText->SetText(GameUtil::GetStringWithColor(MainData::GetIdentifyName(species.pId), rare));
  }
  if (!data->enabled) ShowImage(petIconUI->rare, 0);
}

void IllustratedHandbookListItem::BtnOnClick() {
  if (data) IllustratedHandbookPetView::Show(data->petSeed);
}

}  // namespace game
