// The shop. Every feature that runs short of something opens it at the page that sells it.
//
//   ShopUI::ShowAsync(ShopUI::ShopType::购买粮食);
//   OpenScreen("ShopUI", 5);                          // the same, from rooms below
//   OpenScreen("ShopBuildingView", Building_全知馆);  // leads the player to a building; -1 to none
#pragma once

#include "shop/window/resources.h"
#include "ui/boxes/amount_tip.h"
#include "ui/guide_pointer.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class ShopBuildingView;
class ShopItem;
class ShopListItem;

class ShopUI : public FullScreenUI {
  TYPE(ShopUI, FullScreenUI)
  enum class ShopType { 无, 购买精灵球, 购买小喇叭, 购买精炼石, 购买体力, 购买粮食, 购买金币, 购买钻石 };
  enum class ItemType { 巢穴, 建筑, 装饰, 充值, 资源, 建筑仓库, 障碍物 };
  FIELD(gridePageView_主界面按钮, Ptr<GridPageView>);
  FIELD(标题名称, Ptr<Text>);
  FIELD(副标题, Ptr<Text>);
  FIELD(主界面, Ptr<Node>);
  FIELD(建筑相关界面, Ptr<Node>);
  FIELD(充值界面, Ptr<Node>);
  FIELD(资源界面, Ptr<Node>);
  FIELD(其他界面, Ptr<Node>);
  FIELD(text_金币, Ptr<Text>);
  FIELD(text_食物, Ptr<Text>);
  FIELD(text_钻石, Ptr<Text>);
  FIELD(text_体力, Ptr<Text>);
  FIELD(shopBuildingView, Ptr<ShopBuildingView>);

  static void ShowAsync(ShopType shopType);
  static void ShowAsync(int buildingType);  // a building's id, or -1
  ShopType shopType() const { return _shopType; }
  void SetShopType(ShopType type);
  static List<Ref<ShopListItem>> Get商店主界面数据源();
  // The tile under which a building is sold; none while no shop shows it.
  static Node* ShopUI_GetRectByBuildingType(int buildingId);

  ACTION(OnClicked, ShopItem* tile);
  ACTION(Btn_返回, Node* page);
  ACTION(Btn_关闭);
  ACTION(Button_金币_Clicked, Node* rect);
  ACTION(Button_食物_Clicked, Node* rect);
  ACTION(Button_钻石_Clicked, Node* rect);
  ACTION(Button_体力_Clicked, Node* rect);
  void 资源界面尝试图标中间显示(ShopResListItem::ItemType target);
  void 充值界面尝试图标中间显示();

  void Enabled() override { ChoosePage(); }
  void FixedStep() override;

 private:
  void ChoosePage();
  void ShowMainPage();
  void OpenDirectly(Node* page, const char* title);
  void GoTo(Node* page, const String& title, const String& subtitle = nullptr);
  void ShowBuildings(int kind, const String& title, const String& subtitle = nullptr);
  void RefreshTopUI();
  void TaskUpdate();

  int64_t 金币 = -1;
  int 食物 = -1, 钻石 = -1, 体力 = -1;
  AmountTip lastToolTips;
  ShopType _shopType = ShopType::无;
  int targetBid = -1;
  std::unique_ptr<GuidePointer> guideMask;  // leads to targetBid
  Ptr<Node> layerHole;
};

class ShopListItem : public Object {
  TYPE(ShopListItem, Object)
  ShopListItem() = default;
  explicit ShopListItem(ShopUI::ItemType type) : type(type) {}
  ShopUI::ItemType type = ShopUI::ItemType::巢穴;
};

// A tile. It takes its kind as its name: the guide finds it by that.
class ShopItem : public ListRow<ShopListItem> {
  TYPE(ShopItem, ListViewItem)
  FIELD(名称, Ptr<Text>);
  FIELD(提醒, Ptr<Text>);  // how many more can be built, on a badge
  FIELD(imageGroupUI, Ptr<ImageGroupUI>);
  ShopUI::ItemType type = ShopUI::ItemType::巢穴;
  void Refresh() override;

 private:
  String Caption();
  void Remind(int count);
};

}  // namespace game
