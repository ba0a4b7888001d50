// Another player's pets in battle, one at a time.
#pragma once

#include <functional>

#include "engine/draw/text.h"
#include "ui/boxes/tooltip.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace game {

class TD_FightPet;

class UserPetShowForm : public Component {
  TYPE(UserPetShowForm, Component)
  FIELD(trsAllInfo, Ptr<Node>);
  FIELD(没有, Ptr<Node>);  // says that there is none to show
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(text契约状态, Ptr<Text>);
  FIELD(text页码, Ptr<Text>);
  FIELD(trs宝石, Ptr<Node>);
  FIELD(trs神器, Ptr<Node>);
  static void Show(std::function<void()> closed);
  ACTION(Callback_Btn_左翻) { nextPage(-1); }
  ACTION(Callback_Btn_右翻) { nextPage(1); }
  ACTION(Callback_Btn_宝石);
  ACTION(Callback_Btn_神器);
  ACTION(Close);
  void Started() override;

 private:
  void nextPage(int step);
  void ShowPet();
  void Explain(const String& text, const Ptr<Node>& button);
  std::function<void()> Callback_Closed;
  List<Ref<TD_FightPet>> dataSource;  // may have empty places
  Ref<TD_FightPet> pet;
  Ptr<Tooltip> last;
};

}  // namespace game
