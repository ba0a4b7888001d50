/*
 * Shows the bag as a grid of cells built from the player's data when the window starts. Each row
 * draws its cell by type, and a click opens the box that sells a thing or the question that sells
 * a cell. Both answers change bagItems in place and then have the count redrawn, so the lock must
 * stay the last cell: others are inserted just before it.
 */
#include "shop/bag/bag.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "shop/bag/bag_space.h"
#include "shop/bag/sell.h"
#include "shop/bag/stuff_info.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(BagItem, "BagItem")
REGISTER(BagUI, "BagUI")
REGISTER(BagUIListItem, "BagUIListItem")
SCREEN(BagUI, [](const Argument&) { BagUI::Show(true, true); })

using Kind = BagItem::type;

void BagUI::Show(bool, bool) {
  UIManager::AddUI("UI/BagUI/BagUI", UIManager::PopHideViewType::上下浮动);
}

void BagUI::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void BagUI::Started() {
  刷新数据源();
  gridPageView_Main->SetDataSource(bagItems);
}

void BagUI::刷新数据源() {
  GD_Role& player = *MainData::role;
  bagItems.Ensure();
  RefreshCount();
  for (auto [id, count] : player.MyGiftStuffs_EX()) {
    if (count != 0) bagItems.Add(New<BagItem>(Kind::物品, id, count));
  }
  // 12 kinds in 20 slots give 8 free cells; with more kinds than slots there are none.
  for (int i = player.myGiftStuffCount(); i < player.stuffNumMax; ++i) bagItems.Add(New<BagItem>(Kind::空格));
  bagItems.Add(New<BagItem>(Kind::锁));
}

void BagUI::RefreshCount() {
  int kinds = MainData::role->myGiftStuffCount(), slots = MainData::role->stuffNumMax;
  text_Count->SetText(Concat(kinds, "/", slots));
  text_Count->colour = kinds > slots ? Colour::FromRgba(0xff4030ff) : Colour{};
}

void BagUIListItem::Refresh() {
  bool isStuff = data->itemType == Kind::物品;
  if (data->itemType == Kind::物品和锁) return;
  stuffInfoUI->Owner().SetActive(isStuff);
  obj_Lock->SetActive(data->itemType == Kind::锁);
  if (isStuff) stuffInfoUI->SetData(data->sid);
}

void BagUIListItem::Clicked() {
  if (data->itemType == Kind::物品) {
    BagUISellItem::Show(parent->bagItems, data, [bag = parent] {
      if (bag) bag->RefreshCount();
    });
  } else if (data->itemType == Kind::锁) {
    Action_ExpandBagSpace::Ask(
        [bag = parent] {
          if (!bag) return;
          // With 21 cells the new one goes to index 20 and the lock moves to 21.
          bag->bagItems.Insert(bag->bagItems.Count() - 1, New<BagItem>(Kind::空格));
          bag->RefreshCount();
        },
        {});
  }
}

}  // namespace game
