// Who leads a side, above the battle: a player, or monsters shown by their rarest pet.
#pragma once

#include "battle/report/fight_report.h"
#include "engine/tree/component.h"

namespace engine {
class Text;
}

namespace game {

class PetIconUI;
class RoleHeadUI;

class FightRoleInfoUI : public Component {
  TYPE(FightRoleInfoUI, Component)
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(rName, Ptr<Text>);
  FIELD(lv, Ptr<Text>);
  FIELD(xg, Ptr<Text>);  // first strike, or power
  FIELD(text_LadderCup, Ptr<Text>);
  FIELD(petIconUI, Ptr<PetIconUI>);

  void SetData(const Ref<FightReportRole>& side, bool showXianGong);  // the side may be missing
  void Refresh(const FightReportRole& side, bool isXianGong);

 private:
  void ShowMonsters(const FightReportRole& side);
};

// The first pet of the highest rarity; none on an empty side.
Ref<FightReportPet> RarestOf(const FightReportRole& side);

}  // namespace game
