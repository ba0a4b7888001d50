// Puts spare copies of a pet into an empty cell of the exchange: how many, and for how much.
#pragma once

#include <functional>

#include "data/player/pet.h"
#include "ui/lists/grid_page_view.h"
#include "ui/pets/pet_info.h"

namespace engine {
class Button;
}

namespace game {

class MonsterShopSellListItem;
class NumUpDownInputUI;
class TD_PetExchangeSell;

class MonsterShopSellUI : public Component {
  TYPE(MonsterShopSellUI, Component)
  FIELD(gridpageview, Ptr<GridPageView>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(input数量, Ptr<NumUpDownInputUI>);
  FIELD(input单价, Ptr<NumUpDownInputUI>);
  FIELD(text总价, Ptr<Text>);
  FIELD(text持有数量, Ptr<Text>);
  FIELD(button_上架, Ptr<Button>);
  FIELD(text_tips, Ptr<Text>);
  std::function<void(const Ref<TD_PetExchangeSell>&)> onComplete;
  int 货柜编号 = 0;  // of the cell, from 1

  const Ref<TD_Pet>& curPet() const { return _curPet; }
  void SetCurPet(const Ref<TD_Pet>& pet);
  int 出售数量() const;
  int 出售单价() const;
  int 出售总价() const { return 出售数量() * 出售单价(); }
  void Refresh();
  ACTION(Btn_ClickPet, MonsterShopSellListItem* entry);
  ACTION(Btn_寄售);
  ACTION(Btn_怪兽信息);
  ACTION(Btn_关闭);

  void Enabled() override;
  void Frame() override;

 private:
  void Offer();
  Ref<TD_Pet> _curPet;
};

class MonsterShopSellListItem : public ListRow<TD_Pet> {
  TYPE(MonsterShopSellListItem, ListViewItem)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  void Refresh() override { petInfoUI->SetPet(data); }
};

int LeastPrice(const SD_Pet& species);  // for one, in diamonds

}  // namespace game
