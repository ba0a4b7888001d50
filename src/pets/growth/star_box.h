// The box that wins a pet its next star.
#pragma once

#include <functional>

#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace engine {
class Button;
}

namespace game {

class PetInfoUpStar : public Component {
  TYPE(PetInfoUpStar, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(星条, Ptr<StarLevelNew>);
  FIELD(魔晶花费, Ptr<Text>);
  FIELD(升星按钮, Ptr<Button>);
  FIELD(魔晶, Ptr<Text>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // 0: it can rise; 1: it has all stars

  static void Show(const Ref<TD_Pet>& pet, std::function<void()> onSuccess);
  void SetData(const Ref<TD_Pet>& pet, std::function<void()> onSuccess);
  void Refresh();
  ACTION(Btn_升星);
  ACTION(Btn_关闭);

 private:
  Ref<TD_Pet> pet;
  std::function<void()> onSuccessRefresh;
};

}  // namespace game
