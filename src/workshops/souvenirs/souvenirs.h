// Decorations that a festival hands out, free or for diamonds, a limited number of each to every player.
#pragma once

#include <functional>

#include "data/seeds/buildings.h"
#include "ui/lists/list_view.h"

namespace game {

class SouvenirItemData : public Object {
  TYPE(SouvenirItemData, Object)
  std::function<void(const Ref<SouvenirItemData>&)> callback_ItemClicked;
  Ref<SD_Building> building;
  bool enabled = true;  // the player may have another one
  int count已领取 = 0, count可领取 = 0;
  bool selected = false;

  void ConstructBuilding(const Ref<SD_Building>& seed) { building = seed; }
  const String& getSkinId() const { return building->bSkinId; }
  int getID() const { return building->bId; }
  int getFBPrice() const { return building->FBPrice; }
  String getFBPriceText() const { return Concat(getFBPrice()); }
};

class SouvenirFormItem : public ListRow<SouvenirItemData> {
  TYPE(SouvenirFormItem, ListViewItem)
  FIELD(imgIcon, Ptr<Node>);
  FIELD(textName, Ptr<Text>);
  FIELD(textInfo, Ptr<Text>);
  FIELD(textNum, Ptr<Text>);
  FIELD(trsGougou, Ptr<Node>);
  FIELD(text_FBMoney, Ptr<Text>);
  bool backEnabled = true;  // as it was drawn last

  const Ref<SouvenirItemData>& souvenirItemData() const { return data; }
  void Refresh() override { RefreshUI(); }
  void RefreshUI();
  void Frame() override;
  ACTION(Callback_ItemClicked);
};

class SouvenirForm : public Component {
  TYPE(SouvenirForm, Component)
  using Callback = std::function<void()>;
  FIELD(listViewTarget, Ptr<ListView>);
  FIELD(rect_内容, Ptr<Node>);
  Callback callback_closed;
  Ref<SouvenirItemData> curData;  // what is to be claimed
  int showTime = 0;               // seconds left of the festival
  bool loaded = false;

  static void Show(Callback callback_closed);
  void Setting(Callback callback_closed);
  void Started() override;
  void Frame() override;
  List<Ref<SouvenirItemData>> getDatasource();
  void ResetTargetView();
  void Callback_领取();
  String 花费判断() const;  // why it cannot be paid; none when it can
  void Callback_ItemClicked(const Ref<SouvenirItemData>& data);
  ACTION(Close);
};

}  // namespace game
