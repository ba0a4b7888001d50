// The bag: one cell for each kind of thing, whatever its count, then the free cells, then the one that sells
// a further cell.
#pragma once

#include "ui/lists/grid_page_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class StuffInfoUI;

class BagItem : public Object {
  TYPE(BagItem, Object)
  enum class type { 物品, 空格, 锁, 物品和锁 };
  BagItem() = default;
  explicit BagItem(type kind, int sid = 0, int count = 0) : sid(sid), count(count), itemType(kind) {}
  int sid = 0;
  int count = 0;  // when the cell was made
  type itemType = type::物品;
};

class BagUI : public Component {
  TYPE(BagUI, Component)
  FIELD(gridPageView_Main, Ptr<GridPageView>);
  FIELD(text_Count, Ptr<Text>);
  List<Ref<BagItem>> bagItems;  // cells and the box that sells change it in place

  static void Show(bool needBack, bool needClose);
  void Started() override;
  void 刷新数据源();
  void RefreshCount();
  ACTION(Btn_关闭);
};

class BagUIListItem : public ListRow<BagItem> {
  TYPE(BagUIListItem, ListViewItem)
  FIELD(obj_Lock, Ptr<Node>);
  FIELD(stuffInfoUI, Ptr<StuffInfoUI>);
  FIELD(parent, Ptr<BagUI>);
  void Refresh() override;
  ACTION(Clicked);
};

}  // namespace game
