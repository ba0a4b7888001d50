/*
 * Gives the page's list an empty data source whenever the page is enabled.
 */
#include "shop/window/other_goods.h"

namespace game {

REGISTER(ShopOtherView, "ShopOtherView")
REGISTER(ShopOtherItem, "ShopOtherItem")

void ShopOtherView::Enabled() {
  listView->SetDataSource(List<Ref<ShopOtherListItem>>::NewEmpty());
}

}  // namespace game
