// Orange pets turn into the next form of their line, for gold and crystals, once they have the stars for it.
#pragma once

#include <functional>

#include "data/player/pet.h"
#include "ui/boxes/amount_tip.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace engine {
class Button;
}

namespace game {

class PetEvolutionListItem : public ListRow<TD_Pet> {
  TYPE(PetEvolutionListItem, ListViewItem)
  FIELD(petIconUI, Ptr<PetIconUI>);
  FIELD(starLevel, Ptr<StarLevelNew>);
  FIELD(obj_箭头, Ptr<Node>);  // it can evolve now
  void Refresh() override;
  const Ref<TD_Pet>& Pet() const { return data; }
};

class PetEvolutionUI : public FullScreenUI {
  TYPE(PetEvolutionUI, FullScreenUI)
  FIELD(text_金币, Ptr<Text>);
  FIELD(text_魔晶, Ptr<Text>);
  FIELD(pet1, Ptr<PetShower2>);  // now, and next
  FIELD(pet2, Ptr<PetShower2>);
  FIELD(text_Name1, Ptr<Text>);
  FIELD(text_Name2, Ptr<Text>);
  FIELD(text_绝招1, Ptr<Text>);
  FIELD(text_绝招2, Ptr<Text>);
  FIELD(text_Info, Ptr<Text>);
  FIELD(btn_进化, Ptr<Button>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(增加武力, Ptr<Text>);
  FIELD(增加绝技, Ptr<Text>);
  FIELD(增加法术, Ptr<Text>);
  FIELD(增加生命, Ptr<Text>);
  FIELD(增加产量, Ptr<Text>);
  FIELD(obj_信息面板, Ptr<Node>);
  FIELD(gridPageView, Ptr<GridPageView>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // 0: it can evolve; 1: it is the last of its line
  FIELD(pet3, Ptr<PetShower2>);
  FIELD(text_Name3, Ptr<Text>);
  FIELD(petFightInfoUI3, Ptr<PetFightInfoUI>);
  FIELD(text_绝招3, Ptr<Text>);
  FIELD(obj_无怪兽提示, Ptr<Node>);
  FIELD(obj_选择提示, Ptr<Node>);  // none is chosen yet

  Ref<TD_Pet> pet;  // the chosen one, or none
  List<Ref<TD_Pet>> dataSource;

  static void ShowAsync(const Ref<TD_Pet>& pet, std::function<void()> onComplete);
  void SetData(const Ref<TD_Pet>& pet, std::function<void()> onComplete);  // called when it closes
  void InitListView(bool showPet);                                         // turns to the chosen one's page
  void Refresh();
  ACTION(Btn_Clicked, PetEvolutionListItem* item);
  ACTION(Btn_进化);
  ACTION(Btn_关闭);
  ACTION(Button_金币_Clicked, Node* tipsPos);
  ACTION(Button_魔晶_Clicked, Node* tipsPos);
  void Started() override;

 private:
  void ShowLast(const SD_Pet& species);
  void ShowNext(const SD_Pet& species, const SD_Pet& next);
  std::function<void()> onComplete;
  AmountTip lastToolTips;
};

}  // namespace game
