// Boxes about a pet or a building that a reward brings. What they show is made for them and kept nowhere.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/tree/node.h"

namespace engine {
class Text;
}

namespace game {

class PetFightInfoUI;
class PetInfoUI;
class TD_Building;
class TD_Pet;

class RewardPetInfoBox : public Component {
  TYPE(RewardPetInfoBox, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);

  static void Show(const Ref<TD_Pet>& pet, std::function<void()> onClosed);
  void SetData(const Ref<TD_Pet>& pet, std::function<void()> onClosed);
  void Refresh();
  ACTION(Close);

 private:
  std::function<void()> onClosed;
  Ref<TD_Pet> pet;
};

class RewardBuildingInfoBox : public Component {
  TYPE(RewardBuildingInfoBox, Component)
  FIELD(建筑Trs, Ptr<Node>);
  FIELD(名称, Ptr<Text>);
  FIELD(说明, Ptr<Text>);  // the bonus, for players who can use it

  static void Show(const Ref<TD_Building>& building, std::function<void()> onClosed);
  void SetData(const Ref<TD_Building>& building, std::function<void()> onClosed);
  void Refresh();
  ACTION(Close);

 private:
  std::function<void()> onClosed;
  Ref<TD_Building> building;
};

}  // namespace game
