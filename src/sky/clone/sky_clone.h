// The clone house of the sky world: recipes for dragons, and what the player lacks for each.
#pragma once

#include <functional>

#include "engine/draw/image.h"
#include "engine/widgets/button.h"
#include "sky/clone/recipe.h"
#include "ui/lists/list_view.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace game {

class SkyClone;

class SkyCloneListItem : public ListRow<SkyCloneData> {
  TYPE(SkyCloneListItem, ListViewItem)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(select, Ptr<Button>);
  void Refresh() override;
};

// For templates that want to name a pet's part.
class SkyClonePetInfo : public Component {
  TYPE(SkyClonePetInfo, Component)
};

class SkyClone : public Component {
  TYPE(SkyClone, Component)
  FIELD(listView, Ptr<ListView>);
  FIELD(合成怪兽, Ptr<PetInfoUI>);
  FIELD(配方怪兽A, Ptr<PetInfoUI>);
  FIELD(配方怪兽B, Ptr<PetInfoUI>);
  FIELD(selectable_配方怪兽A, Ptr<Selectable>);
  FIELD(selectable_配方怪兽B, Ptr<Selectable>);
  FIELD(金币消耗, Ptr<Text>);
  FIELD(icon材料A, Ptr<Image>);
  FIELD(icon材料B, Ptr<Image>);
  FIELD(text材料名A, Ptr<Text>);
  FIELD(text材料名B, Ptr<Text>);
  FIELD(text材料数量A, Ptr<Text>);
  FIELD(text材料数量B, Ptr<Text>);
  FIELD(button克隆, Ptr<Button>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  List<Ref<SkyCloneData>> clones = List<Ref<SkyCloneData>>::NewEmpty();
  Ref<SkyCloneData> data;  // the one shown
  std::function<void()> onComplete;

  static void Show(std::function<void()> onComplete);
  static Ref<SD_Pet> GetShowPet(int species);  // the form of it that the player has
  void Started() override;
  void UpdateView();
  ACTION(OnClose);
  ACTION(Refresh, SkyCloneListItem* item);
  ACTION(Btn_克隆);
  ACTION(Btn_克隆后的宠物);
  ACTION(Btn_宠物A);
  ACTION(Btn_宠物B);
  ACTION(Help);

 private:
  void ShowRecipe(const Ref<SkyCloneData>& recipe);
};

}  // namespace game
