// The shop's page for goods of other kinds. None are sold yet.
#pragma once

#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// An entry of the page's list: a kind, an index and the data behind it. ItemType has no
// enumerators, so the default ItemType{} is merely the value 0 and names no kind.
class ShopOtherListItem : public Object {
  TYPE(ShopOtherListItem, Object)
  enum class ItemType {};
  ShopOtherListItem() = default;
  ShopOtherListItem(ItemType itemType, int index, Ref<Object> data)
      : index(index), itemType(itemType), data(std::move(data)) {}
  int index = 0;
  ItemType itemType{};
  Ref<Object> data;
};

class ShopOtherView : public Component {
  TYPE(ShopOtherView, Component)
  FIELD(listView, Ptr<ListView>);
  void Enabled() override;
};

class ShopOtherItem : public ListRow<ShopOtherListItem> {
  TYPE(ShopOtherItem, ListViewItem)
  FIELD(imageGroupUI_精灵球, Ptr<ImageGroupUI>);
  FIELD(imageGroupUI_精炼石, Ptr<ImageGroupUI>);
  FIELD(imageGroupUI_喇叭, Ptr<ImageGroupUI>);
  FIELD(imageGroupUI_升星石, Ptr<ImageGroupUI>);
  FIELD(获得数量, Ptr<Text>);
  FIELD(名称, Ptr<Text>);
  FIELD(价格, Ptr<Text>);
  // Does nothing, like Refresh below: with an empty list there is no entry to act on.
  ACTION(OnClicked) {}
  void Refresh() override {}
};

}  // namespace game
