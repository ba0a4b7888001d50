// The shop's catalogue of buildings, one kind at a time. A pick closes the shop and starts building.
#pragma once

#include <memory>

#include "shop/window/building_card.h"
#include "ui/guide_pointer.h"
#include "ui/lists/list_view.h"

namespace game {

class ShopBuildingView : public Component {
  TYPE(ShopBuildingView, Component)
  FIELD(listViewBuilding, Ptr<ListView>);
  int targetBid = -1;  // where the guide points
  List<Ref<SD_Building>> dataSource;
  Ref<SD_Building> seed;  // picked last

  void Init(int targetBid, int buildingType);
  void RefreshBuildingList(int bType);
  void Callback_OnBuildingItemClicked(BuildingListItem* item);
  static Node* GetTableItemTrans(int buildingId);
  Node* GetBuildingTrans(int buildingId, bool scrolls = true);  // its row; `scrolls` it into view

  void FixedStep() override;
  void Disabled() override;

 private:
  std::unique_ptr<GuidePointer> guideMask;
};

// Asks the village to place it, from the middle of the view on.
void StartBuilding(const Ref<SD_Building>& row);
// A row for a building that was put away: it costs nothing.
Ref<SD_Building> StoredRow(const SD_Building& row);

}  // namespace game
