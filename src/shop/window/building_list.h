// The catalogue of buildings as a panel of its own, with a tab for each kind.
#pragma once

#include "shop/window/building_view.h"

namespace game {

class BuildingListView;

// Data of one tab. The title is finished text, count included, so a changed count needs a new
// title.
class TableBarItemData : public Object {
  TYPE(TableBarItemData, Object)
  TableBarItemData() = default;
  TableBarItemData(int type, const String& title) : type(type), title(title) {}
  int type = 0;  // of the buildings that it lists
  String title;
};

class TableBarItem : public ListRow<TableBarItemData> {
  TYPE(TableBarItem, ListViewItem)
  FIELD(form, Ptr<BuildingListView>);
  // Refresh moves trs内容 into one of these two frames and hides the other.
  FIELD(trs普通, Ptr<Node>);
  FIELD(trs选中, Ptr<Node>);
  FIELD(trs内容, Ptr<Node>);
  FIELD(text, Ptr<Text>);

  // Asks the form for the shown type and keeps no state of its own, so two tabs can't disagree.
  bool IsChecked() const;
  void Refresh() override;
  ACTION(Callback_ItemClicked);
};

class BuildingListView : public Component {
  TYPE(BuildingListView, Component)
  FIELD(listViewBuilding, Ptr<ListView>);
  FIELD(listViewTableBar, Ptr<ListView>);
  // The building to scroll to and point at; a negative value keeps the guide away.
  int targetBid = -1;
  // The rows listed now, already filtered and sorted.
  List<Ref<SD_Building>> dataSource;
  // The row picked last, held here while building starts.
  Ref<SD_Building> seed;

  static void Show(int targetBid);
  void Init(int targetBid);
  void RefreshBuildingList(int bType);
  void Callback_TableItemClicked(TableBarItem* tab);
  ACTION(Callback_OnBuildingItemClicked, BuildingListItem* item);
  ACTION(Close);
  int ShownType() const { return shownType; }

  static int GetTapIndexByBuildingType(int buildingId);
  Node* GetTableItemTrans(int buildingId);
  Node* GetBuildingTrans(int buildingId);

  void Started() override;
  void FixedStep() override;

 private:
  void Check(int type);
  bool isDesign = true;  // nobody has opened it
  int shownType = 0;
  List<Ref<TableBarItemData>> tabs;
  // Owned by the panel, so the guide goes when the panel does.
  std::unique_ptr<GuidePointer> guideMask;
  // The card and the tab already pointed at; empty until found.
  Ptr<Node> hole, layerHole;
};

}  // namespace game
