// All of the player's pets, or those of one race, page by page.
#pragma once

#include "data/player/pet.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_info.h"

namespace game {

class PetBagItem : public ListViewItemDataDirtyable {
  TYPE(PetBagItem, ListViewItemDataDirtyable)
  PetBagItem() = default;
  PetBagItem(bool locked, Ref<TD_Pet> owned) : isLocked(locked), pet(std::move(owned)) { SetDirty(true); }
  bool isLocked = false;
  Ref<TD_Pet> pet;
};

class PetBag : public FullScreenUI {
  TYPE(PetBag, FullScreenUI)
  FIELD(gridPageView_我的, Ptr<GridPageView>);
  FIELD(textEx_Index, Ptr<Text>);
  FIELD(petType, int);  // race, 1 to 7; 0 for all

  static void Show();
  ACTION(SetPetType, int type);
  void Refresh_我的(bool enabled);
  void Refresh();
  List<Ref<PetBagItem>> GetDataSource_我的() const;
  Node* GetGuideItem();  // the first pet that is worth raising, or none
  ACTION(Btn_关闭);
  ACTION(Btn_图鉴);
  void Started() override { Refresh_我的(true); }
  void Enabled() override;
};

class PetBagListItem : public ListRow<PetBagItem> {
  TYPE(PetBagListItem, ListViewItem)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(text_Name, Ptr<Text>);
  void Refresh() override;
  ACTION(Clicked);
};

}  // namespace game
