/*
 * Opens and closes the panel about the first purchase, leads from it to the shop's page of
 * diamonds, and fills a gem's row from its seed.
 */
#include "shop/payment/first_charge.h"

#include "core/main_data.h"
#include "core/text_util.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/gems.h"
#include "res/icons.h"
#include "shop/window/shop_ui.h"
#include "ui/panels/ui_manager.h"
#include "ui/pets/pet_info.h"
#include "ui/screens.h"

namespace game {

REGISTER(FirstCharge, "FirstCharge")
REGISTER(FirstChargeListItem, "FirstChargeListItem")
SCREEN(FirstCharge, [](const Argument&) { FirstCharge::Show(); })

void FirstCharge::Show() {
  UIManager::AddUI("UI/FirstCharge/FirstCharge", UIManager::PopHideViewType::上下浮动);
}

void FirstCharge::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void FirstCharge::Btn_充值() {
  // The panel goes first; the shop is opened by a static call that needs nothing from it.
  Btn_关闭();
  ShopUI::ShowAsync(ShopUI::ShopType::购买钻石);
}

void FirstChargeListItem::SetData(int gemId) {
  Ref<SD_GemItem> gem = MainData::sd_allseeds()->gem_map().Get(gemId);
  // An id without a seed leaves the row as it was.
  if (!gem) return;
  text_名称->SetText(MainData::GetIdentifyName(gemId));
  image_图标->SetPicture(ResLoad::LoadGemIcon(gemId));
  image_图标->SetNativeSize();
  // The gem's quality chooses the picture behind it, while the level below is a fixed 1.
  imageGroupUI_背光->SetImage(gem->Quality);
  text_等级->SetText(GameUtil::多语言替换X级("1"));
}

}  // namespace game
