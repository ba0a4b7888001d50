// The guild's shop: goods for contribution points, renewed every day or for diamonds.
#pragma once

#include <vector>

#include "data/player/guild.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "pets/gear/gem_info.h"
#include "ui/lists/grid_page_view.h"
#include "ui/pets/pet_info.h"

namespace game {

class GameCmdContext;
class GuildShopListItemUI;

// An entry such as "Gold:5,100": its kind, how much of it, and last its price.
class GuildShopListItemData : public ListViewItemDataDirtyable {
  TYPE(GuildShopListItemData, ListViewItemDataDirtyable)
  GuildShopListItemData() = default;
  GuildShopListItemData(const String& entry, bool bought);
  int price = 0;
  std::vector<String> args;
  String key;  // "Gold:5"
  bool got = false;
  int Number(size_t place) const;  // 0 when it is missing
};

class GuildShopUI : public Component {
  TYPE(GuildShopUI, Component)
  static constexpr const char* UI_PATH = "UI/Guild/GuildShopUI";
  FIELD(tx剩余帮贡, Ptr<Text>);
  FIELD(list1, Ptr<GridPageView>);
  FIELD(tx刷新花费, Ptr<Text>);
  Ref<TD_GuildShop> shop;

  static GuildShopUI* Show();
  void Refresh(GameCmdContext& ctx);
  ACTION(Btn_关闭);
  ACTION(ShowHelp);
  ACTION(On刷新);
  ACTION(On兑换, GuildShopListItemUI* row);
  void Started() override;
};

class GuildShopListItemUI : public ListRow<GuildShopListItemData> {
  TYPE(GuildShopListItemUI, ListViewItem)
  FIELD(cs类型, Ptr<ContentSwitcherUI>);
  FIELD(cs已购买, Ptr<ContentSwitcherUI>);
  FIELD(itemIcon, Ptr<Image>);
  FIELD(gemIcon, Ptr<GemInfoUI>);
  FIELD(petIcon, Ptr<PetInfoUI>);
  FIELD(txName, Ptr<Text>);
  FIELD(tx价格, Ptr<Text>);
  bool isGiftStuff = false;
  int giftStuffId = 0, giftStuffNum = 0;
  const Ref<GuildShopListItemData>& Good() const { return data; }
  void Refresh() override;

 private:
  void ShowStuff();
};

}  // namespace game
