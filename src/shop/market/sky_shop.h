// The shop of the sky world: goods for orange diamonds, each once, until the list is renewed.
#pragma once

#include "ui/boxes/tooltip.h"
#include "ui/lists/custom_area_view.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

namespace game {

// "801:5,100" are five of thing 801 for 100; "pet:10101,3,500" a pet with three stars, "gem:1111,80" a gem.
class SkyShopInfoItemData : public Object {
  TYPE(SkyShopInfoItemData, Object)
  SkyShopInfoItemData() = default;
  explicit SkyShopInfoItemData(std::string_view entry) { Load(entry); }
  void Load(std::string_view entry);
  int num = 0;
  int price = 0;
  bool had = false;  // bought
  String type = "", pid, gid;
  int starLevel = 0;

  bool isProp() const;  // a thing for the bag
  bool isPet() const { return !pid.IsNone(); }
  bool isGem() const { return !gid.IsNone(); }
  String GetItem() const;
  bool IsEquals(const SkyShopInfoItemData& other) const;
  String GetText() const;  // what the player gets
};

class SkyShop : public Component {
  TYPE(SkyShop, Component)
  FIELD(text_橙钻, Ptr<Text>);
  FIELD(customAreaView, Ptr<CustomAreaView>);
  FIELD(刷新花费, Ptr<Text>);
  List<Ref<SkyShopInfoItemData>> skyShopItems = List<Ref<SkyShopInfoItemData>>::NewEmpty();

  static void Show();
  void Started() override;
  void Load();
  int needFBMoney() const;  // of the next renewal
  void UpdateDragonShop();
  static String Get购买提示语(const SkyShopInfoItemData& offer);  // why not; none when it can be bought
  ACTION(OnClose);
  ACTION(Help);
  ACTION(Btn_背包);
  ACTION(Btn_ToolTips, Node* widget);
  ACTION(Btn_刷新商品);

 private:
  Ptr<Tooltip> last;
};

class SkyShopListItem : public ListRow<SkyShopInfoItemData> {
  TYPE(SkyShopListItem, ListViewItem)
  FIELD(image_Icon, Ptr<Image>);
  FIELD(text_名称数量, Ptr<Text>);
  FIELD(text_花费, Ptr<Text>);
  FIELD(btn_兑换, Ptr<Button>);
  FIELD(text_按钮文字, Ptr<Text>);
  FIELD(parent, Ptr<SkyShop>);
  void Refresh() override;
  ACTION(Btn_兑换);
};

}  // namespace game
