/*
 * Fills the panel of one side's leader. SetData picks the look: a nonzero uId is shown as a player
 * by Refresh, a side without one by its rarest pet in ShowMonsters, and in all other cases the
 * panel is hidden. Both looks write to the same name, level and power texts.
 */
#include "battle/results/fight_role_info.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "ui/pets/pet_icon.h"
#include "ui/players/role_head.h"
#include "ui/players/shown_name.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(FightRoleInfoUI, "FightRoleInfoUI")

static Ref<SD_Pet> SpeciesOf(const FightReportPet& pet) {
  return MainData::sd_allseeds()->pet_map().Get(pet.ResId);
}

Ref<FightReportPet> RarestOf(const FightReportRole& side) {
  Ref<FightReportPet> rarest;
  // -1 lets a first pet of rarity 0 win. Equal rarities keep the earlier pet: 2, 4, 4 gives the
  // second one.
  int rarity = -1;
  for (const Ref<FightReportPet>& pet : side.Monsters) {
    Ref<SD_Pet> species = pet ? SpeciesOf(*pet) : nullptr;
    if (!species || species->rare <= rarity) continue;
    rarest = pet;
    rarity = species->rare;
  }
  return rarest;
}

void FightRoleInfoUI::SetData(const Ref<FightReportRole>& side, bool showXianGong) {
  // Hidden up front, because only ShowMonsters turns it on again.
  ShowPart(petIconUI, false);
  if (side && side->uId != 0)
    Refresh(*side, showXianGong);
  else if (side && !showXianGong && RarestOf(*side))
    ShowMonsters(*side);
  else
    Owner().SetActive(false);
}

void FightRoleInfoUI::ShowMonsters(const FightReportRole& side) {
  // Neither pointer is tested: SetData calls this only after RarestOf found a pet, and RarestOf
  // skips pets whose species is unknown.
  Ref<FightReportPet> pet = RarestOf(side);
  Ref<SD_Pet> species = SpeciesOf(*pet);
  ShowPart(petIconUI, true);
  if (petIconUI) petIconUI->SetData(species);
  ShowPart(head, false);
  Write(rName, MainData::GetIdentifyName(species->pId));
  Write(lv, GameUtil::多语言替换级别X(Concat(pet->Level)));
  ShowPart(text_LadderCup, false);
  Write(xg, Replace(Lng::GetText("UserCard.战力"), "$0", side.ZL));
}

void FightRoleInfoUI::Refresh(const FightReportRole& side, bool isXianGong) {
  Write(rName, ShownName(side.uName));
  Write(lv, GameUtil::多语言替换级别X(Concat(side.uLv)));
  if (head) head->SetUrl(side.uAvatar);
  ShowPart(text_LadderCup, side.cup > 0);
  Write(text_LadderCup, side.cup);
  Write(xg, isXianGong ? Replace(Lng::GetText("Fight.先攻M"), "$0", side.XianGong)
                       : Replace(Lng::GetText("UserCard.战力"), "$0", side.ZL));
}

}  // namespace game
