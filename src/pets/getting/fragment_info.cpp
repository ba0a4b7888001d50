/*
 * Fills a small view of one kind of fragment, where null stands for the universal ones, which have
 * a name but no species, stars or counts.
 */
#include "pets/getting/fragment_info.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/pet_market.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetFragmentInfoUI, "PetFragmentInfoUI")

void PetFragmentInfoUI::SetData(const Ref<TD_PetFragment>& held) {
  ShowPart(职业, bool(held));
  ShowPart(种族, bool(held));
  Ref<SD_PetFragment> type = held ? held->Seed() : nullptr;
  Ref<SD_Pet> species = type ? type->PetSeed() : nullptr;
  if (petIcon) petIcon->SetData(species);
  Write(名称, held ? held->Name() : Lng::GetText("UI.万能碎片"));
  // The name is written by now; the rest needs a held fragment.
  if (!held) return;
  if (星级) 星级->SetStar(type->starLevel);
  if (species) {
    ShowImage(职业, species->ZhiYeId);
    ShowImage(种族, species->pFamilyId);
  }
  Write(数量, held->psNum);
  Write(数量_需求, Concat(held->psNum, "/", type->exchangeNum));
  // The most that universal ones can replace: a price of 30 with a minNum of 10 gives 20.
  Write(可使用万能碎片,
        Replace(Lng::GetText("MonsterFragment.兑换"), "$0", type->exchangeNum - type->minNum));
}

}  // namespace game
