// The book of all species: those that the player has or had are lit.
#pragma once

#include "engine/widgets/toggle.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_icon.h"

namespace game {

class SD_Pet;

class IllustratedHandbookItem : public Object {
  TYPE(IllustratedHandbookItem, Object)
  IllustratedHandbookItem() = default;
  explicit IllustratedHandbookItem(const Ref<SD_Pet>& species);
  bool enabled = false;
  Ref<SD_Pet> petSeed;
};

// The table's species by race and id, which is also the table's order from then on.
List<Ref<SD_Pet>> SpeciesInOrder();
bool IsOfThePast(const SD_Pet& species);  // can no longer be had; listed on its own
bool HasRace(const SD_Pet& species);      // one of the seven

class IllustratedHandbook : public FullScreenUI {
  TYPE(IllustratedHandbook, FullScreenUI)
  FIELD(gridView, List<Ptr<GridPageView>>);  // all races, then each of the seven
  FIELD(nextPage, Ptr<Button_NextPage>);
  FIELD(prePage, Ptr<Button_PrePage>);
  FIELD(text_拥有, Ptr<Text>);
  FIELD(toggleAll, Ptr<Toggle>);
  std::vector<List<Ref<IllustratedHandbookItem>>> dataSource;

  static void ShowAsync();
  // Stages of an evolution line stand side by side.
  static List<Ref<SD_Pet>> DisplayOrder();
  void 刷新数据源();
  ACTION(Btn_All, Node* tab) { ShowTab(0, tab); }
  ACTION(Btn_101, Node* tab) { ShowTab(1, tab); }
  ACTION(Btn_102, Node* tab) { ShowTab(2, tab); }
  ACTION(Btn_103, Node* tab) { ShowTab(3, tab); }
  ACTION(Btn_104, Node* tab) { ShowTab(4, tab); }
  ACTION(Btn_105, Node* tab) { ShowTab(5, tab); }
  ACTION(Btn_106, Node* tab) { ShowTab(6, tab); }
  ACTION(Btn_107, Node* tab) { ShowTab(7, tab); }
  void SetGridPageArrow(GridPageView* grid);
  void SetInfo(const List<Ref<IllustratedHandbookItem>>& items);
  ACTION(Btn_图鉴);
  ACTION(Btn_关闭);
  void Started() override;

 private:
  void ShowTab(int index, const Node* tab);
};

class IllustratedHandbookHistoryPets : public Component {
  TYPE(IllustratedHandbookHistoryPets, Component)
  FIELD(gridPageView, Ptr<GridPageView>);
  static void Show();
  ACTION(Btn_关闭);
  void Started() override;
};

class IllustratedHandbookListItem : public ListRow<IllustratedHandbookItem> {
  TYPE(IllustratedHandbookListItem, ListViewItem)
  FIELD(petIconUI, Ptr<PetIconUI>);
  FIELD(nameText, Ptr<Text>);
  FIELD(sel, Ptr<Selectable>);
  FIELD(isHistoryPets, bool);
  void Refresh() override;
  ACTION(BtnOnClick);
};

}  // namespace game
