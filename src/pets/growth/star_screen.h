// All pets by how close they are to their next star, and the one that is chosen.
#pragma once

#include "data/player/pet.h"
#include "ui/lists/grid_page_view.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace engine {
class Button;
}

namespace game {

class PetUpStarListItem : public ListRow<TD_Pet> {
  TYPE(PetUpStarListItem, ListViewItem)
  FIELD(petIconUI, Ptr<PetIconUI>);
  FIELD(starLevel, Ptr<StarLevelNew>);
  void Refresh() override;
  const Ref<TD_Pet>& Pet() const { return data; }
};

class PetUpStarUI : public Component {
  TYPE(PetUpStarUI, Component)
  FIELD(gridPageView, Ptr<GridPageView>);
  FIELD(shower2, Ptr<PetShower2>);
  FIELD(starLevelExp, Ptr<StarLevelNew>);
  FIELD(魔晶花费, Ptr<Text>);
  FIELD(升星按钮, Ptr<Button>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(Name, Ptr<Text>);
  FIELD(魔晶, Ptr<Text>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // 0: it can rise; 1: it has all stars
  FIELD(effect, Ptr<PetFightInfoUI_Effect>);
  FIELD(levelEffSeed, Ptr<Node>);
  FIELD(effTrs, Ptr<Node>);

  List<Ref<TD_Pet>> idleMonsters;
  Ref<TD_Pet> curPet;

  static void ShowAsync();
  void 刷新数据源_闲怪();
  void Refresh();
  void RefreshCurPet(const Ref<TD_Pet>& pet);
  ACTION(BtnOnClick, PetUpStarListItem* item) { RefreshCurPet(item->Pet()); }
  ACTION(Btn_升星);
  ACTION(Btn_关闭);
  void CreateUpEff();
  void Started() override;
};

}  // namespace game
