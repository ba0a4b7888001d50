// A kind of building as a card: what it costs, or what is missing, or how many there are.
#pragma once

#include "data/seeds/buildings.h"
#include "ui/lists/list_view_item.h"
#include "ui/widgets/small_widgets.h"

namespace engine {
class Button;
}

namespace game {

class ShopUI;

class BuildingListItem : public ListRow<SD_Building> {
  TYPE(BuildingListItem, ListViewItem)
  FIELD(form2, Ptr<ShopUI>);
  FIELD(trs普通, Ptr<Node>);  // three frames; the card's content lies in the one that applies
  FIELD(trs选中, Ptr<Node>);
  FIELD(trs锁, Ptr<Node>);
  FIELD(trs内容, Ptr<Node>);
  FIELD(imgIcon, Ptr<Node>);
  FIELD(textName, Ptr<Text>);
  FIELD(textValue, Ptr<Text>);
  FIELD(trsIcon金币, Ptr<Node>);
  FIELD(trsIcon钻石, Ptr<Node>);
  FIELD(imageGroup家族, Ptr<ImageGroupUI>);
  FIELD(数量, Ptr<Text>);
  FIELD(btnItem, Ptr<Button>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // the price, or what a habitat needs
  FIELD(巢穴修建条件, Ptr<Text>);
  FIELD(建筑修建条件, Ptr<Text>);
  FIELD(obj_已修建, Ptr<Node>);

  bool IsChecked() const { return isChecked; }
  void SetIsChecked(bool checked);
  void Refresh() override;
  ACTION(Callback_ItemClicked);

 private:
  void ChooseFrame(bool isLocked);
  void ShowNeeds();
  void ShowPrice();
  void ShowKind(bool isLocked);
  void ShowWhetherItAnswers();
  bool isChecked = false, 设置interactable = true;
};

}  // namespace game
