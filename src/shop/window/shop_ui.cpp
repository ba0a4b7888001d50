/*
 * Drives the shop window: chooses the page, fills the main page's tiles, keeps the player's
 * amounts current and guides the player to a wanted building. ShowAsync has the window created and
 * then sets _shopType, from which ChoosePage opens the main page or one page directly. On the main
 * page OnClicked leads to a tile's page and Btn_返回 leads back. FixedStep updates the amounts and
 * the guide. The guide depends on targetBid, which ShowBuildings passes to the building page and
 * TaskUpdate clears once that page is open.
 */
#include "shop/window/shop_ui.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "engine/draw/groups.h"
#include "engine/tree/stage.h"
#include "shop/window/building_view.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(ShopUI, "ShopUI")
SCREEN(ShopUI, [](const Argument& page) { ShopUI::ShowAsync(ShopUI::ShopType(page.AsInt())); })
SCREEN(ShopBuildingView, [](const Argument& building) { ShopUI::ShowAsync(building.AsInt()); })

using Way = UIManager::PopHideViewType;
using Resource = ShopResListItem::ItemType;

// --- opening ---

void ShopUI::ShowAsync(ShopType type) {
  // The window is handed over in a callback, so `type` is captured by value; this function may
  // have returned by then.
  FullWindowManager::Instence()->CreateAsync(
      "UI/ShopUI/ShopUI", [type](Node* window) { window->Get<ShopUI>()->SetShopType(type); });
}

void ShopUI::ShowAsync(int buildingType) {
  FullWindowManager::Instence()->CreateAsync("UI/ShopUI/ShopUI", [buildingType](Node* window) {
    auto* shop = window->Get<ShopUI>();
    shop->targetBid = buildingType;
    shop->SetShopType(ShopType::无);
  });
}

void ShopUI::SetShopType(ShopType type) {
  // Kept because Enabled calls ChoosePage as well: a window enabled again shows the page it was
  // opened at, not the one the player had moved on to.
  _shopType = type;
  ChoosePage();
}

void ShopUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

// --- pages ---

void ShopUI::ChoosePage() {
  // All pages go off first, since the window may come back with another page still open and the
  // cases below only switch theirs on.
  for (const Ptr<Node>& page : {主界面, 建筑相关界面, 充值界面, 资源界面, 其他界面}) page->SetActive(false);
  switch (_shopType) {
    case ShopType::无:
      return ShowMainPage();
    case ShopType::购买精灵球:
      return 资源界面尝试图标中间显示(Resource::精灵球);
    case ShopType::购买小喇叭:
      return 资源界面尝试图标中间显示(Resource::小喇叭);
    case ShopType::购买精炼石:
      return 资源界面尝试图标中间显示(Resource::精炼石);
    case ShopType::购买体力:
      return 资源界面尝试图标中间显示(Resource::体力);
    case ShopType::购买粮食:
      return 资源界面尝试图标中间显示(Resource::粮食);
    case ShopType::购买金币:
      return 资源界面尝试图标中间显示(Resource::金币);
    case ShopType::购买钻石:
      return 充值界面尝试图标中间显示();
  }
}

void ShopUI::ShowMainPage() {
  constexpr int kOnePage = 6;
  主界面->SetActive(true);
  主界面->GetOrAdd<CanvasGroup>()->interactable = true;  // hidden by a tile, it takes no taps
  List<Ref<ShopListItem>> tiles = Get商店主界面数据源();
  gridePageView_主界面按钮->SetDataSource(tiles);
  // Six tiles fill one page, so with the six from Get商店主界面数据源 the test 6 > 6 fails and sideways
  // scrolling is off; a seventh would turn it on.
  gridePageView_主界面按钮->scrollRect->horizontal = tiles.Count() > kOnePage;
}

List<Ref<ShopListItem>> ShopUI::Get商店主界面数据源() {
  auto tiles = List<Ref<ShopListItem>>::NewEmpty();
  // The order here is the order of the tiles.
  for (ItemType type :
       {ItemType::巢穴, ItemType::建筑, ItemType::装饰, ItemType::充值, ItemType::资源, ItemType::建筑仓库})
    tiles.Add(New<ShopListItem>(type));
  return tiles;
}

// There is no main page to go back to.
void ShopUI::OpenDirectly(Node* page, const char* title) {
  page->SetActive(true);
  副标题->Owner().SetActive(false);
  标题名称->SetText(Lng::GetText(title));
  // The back button would lead to the main page, which was never shown on this way in.
  if (Node* back = page->FindDeep("UI_按钮_返回")) back->SetActive(false);
}

void ShopUI::资源界面尝试图标中间显示(Resource target) {
  OpenDirectly(资源界面.Get(), "UI.资源");
  if (auto* view = 资源界面->GetBelow<ShopResView>(Node::Which::All)) view->target = target;
}

void ShopUI::充值界面尝试图标中间显示() {
  OpenDirectly(充值界面.Get(), "UI.充值");
}

void ShopUI::GoTo(Node* page, const String& title, const String& subtitle) {
  // The subtitle's whole node is switched, not just its text, so a page without a subtitle leaves
  // no empty frame.
  副标题->Owner().SetActive(!subtitle.IsNone());
  副标题->SetText(subtitle);
  标题名称->SetText(title);
  UIManager::PopView(page, Way::Alpha变换, {}, 0.1f);
}

void ShopUI::ShowBuildings(int kind, const String& title, const String& subtitle) {
  // Init has to run while targetBid still holds the id: once the page is active, TaskUpdate sets
  // it to -1.
  shopBuildingView->Init(targetBid, kind);
  GoTo(建筑相关界面.Get(), title, subtitle);
}

static String HabitatCount() {
  // Owned against the rule's total, so 4 of 12 read "(4/12)".
  return Concat("(", BuildingManager::GetOwnCount(Building_Type_巢穴), "/",
                BuildingManager::GetRule(Building_Type_巢穴)->totalNum, ")");
}

// All fields together count as one building.
static String BuildingCount() {
  // The comparison turns any number of fields into 1 and none into 0, and total starts at 1 for
  // them. With fields, three online rows and two of those built, the result is "(3/4)".
  int built = BuildingManager::GetOwnCount(Building_Type_农田) > 0, total = 1;
  for (const Ref<SD_Building>& row : MainData::sd_allseeds()->buildings()) {
    if (!row->isOnline) continue;
    ++total;
    for (auto [id, build] : MainData::role->mybuildings) {
      if (build->bId != row->bId) continue;
      ++built;
      // One match is enough: several copies of the same building count once, so built cannot
      // outgrow total.
      break;
    }
  }
  return Concat("(", built, "/", total, ")");
}

void ShopUI::OnClicked(ShopItem* tile) {
  // The main page is hidden before the switch, as whichever tile was tapped, another page takes
  // its place.
  UIManager::HideView(主界面.Get(), Way::Alpha变换);
  switch (tile->type) {
    case ItemType::巢穴:
      return ShowBuildings(Building_Type_巢穴, Lng::GetText("Building.建筑类名巢穴"), HabitatCount());
    case ItemType::建筑:
      return ShowBuildings(Building_Type_功能建筑, Lng::GetText("Building.建筑类名建筑"), BuildingCount());
    case ItemType::装饰:
      return ShowBuildings(Building_Type_装饰物, Lng::GetText("Building.建筑类名装饰"));
    case ItemType::充值:
      return GoTo(充值界面.Get(), Lng::GetText("UI.充值"));
    case ItemType::资源:
      return GoTo(资源界面.Get(), Lng::GetText("UI.资源"));
    case ItemType::建筑仓库:
      return ShowBuildings(Building_Type_仓库, Lng::GetText("UI.建筑仓库"));
    case ItemType::障碍物:
      return ShowBuildings(Building_Type_障碍物, Lng::GetText("障碍物"));
  }
}

// Undoes GoTo: the shop's own title returns, the subtitle goes, and the main page fades in while
// `page` fades out.
void ShopUI::Btn_返回(Node* page) {
  标题名称->SetText(Lng::GetText("UI.商店"));
  副标题->Owner().SetActive(false);
  UIManager::PopView(主界面.Get(), Way::Alpha变换, {}, 0.1f);
  UIManager::HideView(page, Way::Alpha变换, {}, 0.1f);
}

// --- what the player has ---

void ShopUI::FixedStep() {
  // The step can run while no role is loaded, and both calls below depend on one.
  if (!MainData::role) return;
  RefreshTopUI();
  TaskUpdate();
}

// Writes a text only when its amount has changed, which spares formatting it at each step. The
// shown values start at -1, so even an amount of 0 is written the first time. Both numbers must
// have the same type, or Number cannot be deduced.
template <class Number>
static void Follow(Number& shown, Number now, const Ptr<Text>& text) {
  if (shown == now) return;
  shown = now;
  text->SetText(GameUtil::BigNumberToString(now));
}

void ShopUI::RefreshTopUI() {
  const GD_Role& player = *MainData::role;
  Follow(金币, player.money, text_金币);
  Follow(食物, player.goodsNum, text_食物);
  Follow(钻石, player.FBMoney, text_钻石);
  Follow(体力, player.mana, text_体力);
}

void ShopUI::Button_金币_Clicked(Node* rect) {
  // Passes the amount itself, where the text in the bar has gone through BigNumberToString.
  lastToolTips.Show(rect, "UI.金币_", MainData::role->money);
}
void ShopUI::Button_食物_Clicked(Node* rect) {
  lastToolTips.Show(rect, "Menu.食物", MainData::role->goodsNum);
}
void ShopUI::Button_钻石_Clicked(Node* rect) {
  lastToolTips.Show(rect, "UI.钻石_", MainData::role->FBMoney);
}
void ShopUI::Button_体力_Clicked(Node* rect) {
  lastToolTips.Show(rect, "UI.体力_", MainData::role->mana);
}

// --- leading the player to a building ---

Node* ShopUI::ShopUI_GetRectByBuildingType(int buildingId) {
  // Ids below 3000 belong to 巢穴, 3000 to 4999 to 建筑, and from 5000 on to 装饰. These strings must
  // match the names the tiles take, or FindDeep finds nothing.
  const char* tile = buildingId < 3000 ? "巢穴" : buildingId < 5000 ? "建筑" : "装饰";
  Node* page = Stage::Find("ShopUI/主界面区");
  return page ? page->FindDeep(tile) : nullptr;
}

void ShopUI::TaskUpdate() {
  // A negative id means that nobody is to be led anywhere, which is the usual case.
  if (targetBid < 0) return;
  if (!guideMask) guideMask = GuidePointer::Show();
  if (!layerHole) {
    // The tile may not exist yet in the first steps, so the search is repeated until it turns up;
    // only then does the guide get its place.
    layerHole = ShopUI_GetRectByBuildingType(targetBid);
    if (layerHole && guideMask) guideMask->PointAt(layerHole.Get());
  }
  // Until the building page is open the guide stays. After that its work here is done: the id is
  // cleared, so the next step returns at once, and resetting the pointer destroys the guide.
  if (!建筑相关界面->IsActive()) return;
  targetBid = -1;
  guideMask = nullptr;
}

}  // namespace game
