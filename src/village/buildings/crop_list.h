// Seeds to choose from, for an empty field.
#pragma once

#include "data/seeds/buildings.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class BuildingLogic_Farm;
class CropListView;

class CropListItem : public ListRow<SD_Crop> {
  TYPE(CropListItem, ListViewItem)
  FIELD(form, Ptr<CropListView>);
  // Exactly one of these three nodes is shown at a time; Refresh decides which.
  FIELD(trs普通, Ptr<Node>);
  FIELD(trs选中, Ptr<Node>);
  FIELD(trs锁, Ptr<Node>);
  FIELD(imgIcon, Ptr<Image>);
  FIELD(textName, Ptr<Text>);
  FIELD(textInfo, Ptr<Text>);
  // The price, or the level needed while the seed is locked.
  FIELD(textValue, Ptr<Text>);
  FIELD(trsIcon金币, Ptr<Node>);
  FIELD(trsIcon钻石, Ptr<Node>);
  // Changes nothing on screen until Refresh is called.
  bool isChecked = false;

  bool IsLocked() const;
  const Ref<SD_Crop>& Crop() const { return data; }
  void Refresh() override;
  ACTION(Callback_ItemClicked);
};

class CropListView : public Component {
  TYPE(CropListView, Component)
  FIELD(listView, Ptr<ListView>);
  // Does nothing when the field is null.
  static void Show(BuildingLogic_Farm* field);
  void Callback_OnCropItemClicked(CropListItem* item);
  Node* GetCropTrans(int cropType, bool scrolls = true);  // its row, for the guide; `scrolls` it into view
  ACTION(Close);

 private:
  void RefreshBuildingList();
  // Tested again on each tap, as the field may be gone by then.
  Ptr<BuildingLogic_Farm> field;
  // In order of level; the index of a crop here is also the index of its row in listView.
  List<Ref<SD_Crop>> crops;
};

}  // namespace game
