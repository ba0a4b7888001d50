// The tiles of the shop's main page.
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "engine/widgets/button.h"
#include "shop/window/shop_ui.h"

namespace game {

REGISTER(ShopListItem, "ShopListItem")
REGISTER(ShopItem, "ShopItem")

using Type = ShopUI::ItemType;

void ShopItem::Refresh() {
  constexpr const char* kNames[] = {"巢穴", "建筑", "装饰", "充值", "资源", "建筑仓库", "障碍物"};
  type = data->type;
  // The name and the image are both picked by the number of type, so the order of kNames has to
  // follow ItemType.
  Owner().SetName(kNames[int(type)]);
  imageGroupUI->SetImage(int(type));
  // Clears the badge before Caption runs, because Caption calls Remind itself for the kinds that
  // have a count; in the other order that count would be wiped.
  Remind(0);
  名称->SetText(Caption());
}

void ShopItem::Remind(int count) {
  // Hides the parent of the text's node, so at zero or below nothing of the badge stays visible.
  提醒->Owner().Parent()->SetActive(count > 0);
  提醒->SetText(Concat(count));
}

String ShopItem::Caption() {
  switch (type) {
    case Type::巢穴: {
      int most = BuildingManager::GetRule(Building_Type_巢穴)->totalNum,
          built = BuildingManager::GetOwnCount(Building_Type_巢穴);
      // With 5 allowed and 3 built, the badge says 2 and the caption ends in "(3/5)".
      Remind(most - built);
      return Concat(Lng::GetText("Building.建筑类名巢穴"), "(", built, "/", most, ")");
    }
    case Type::建筑:
      Remind(BuildingManager::Get可以修建建筑数量());
      return Lng::GetText("Building.建筑类名建筑");
    case Type::装饰:
      return Lng::GetText("Building.建筑类名装饰");
    case Type::充值:
      return Lng::GetText("UI.充值");
    case Type::资源:
      return Lng::GetText("UI.资源");
    case Type::建筑仓库:
      if (auto* button = Owner().GetBelow<Button>(Node::Which::All))
        button->interactable = MainData::role->mybuildingsStore.Count() > 0;
      return Lng::GetText("UI.建筑仓库");
    case Type::障碍物:
      return Lng::GetText("障碍物");
  }
  return "";
}

}  // namespace game
