/*
 * Fills a pet's card from an owned pet, a species, a wild pet or a fragment. SetPet and
 * SetPetFragmentSeed first switch the parts on or off together and then correct single ones.
 * SetPet and CatchSearchPet share SetData and write the level after it.
 */
#include "ui/pets/pet_info.h"

#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/catching.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetInfoUI, "PetInfoUI")

void PetInfoUI::ShowParts(bool shown) {
  for (const Ptr<Text>& text : {mName, lv, jobName, pFamilyName}) ShowPart(text, shown);
  for (const Ptr<ImageGroupUI>& image : {job, pFamily}) ShowPart(image, shown);
  for (const Ptr<Node>& badge : {出战, feed, 声望不足, 工作, 从未获得}) ShowPart(badge, shown);
  ShowPart(starLvPet, shown);
  ShowPart(shower, shown);
  ShowPart(starLevelExp, shown);
}

void PetInfoUI::WriteLevel(int level) {
  String number = Concat(level);
  Write(lv, lvPrefix.IsEmpty() ? number : GameUtil::多语言替换X级(number));
}

void PetInfoUI::WriteName(const SD_Pet& species, bool isFragment) {
  String name = MainData::GetIdentifyName(species.pId);
  if (!mNameWithColor) return Write(mName, name);
  // Fragments skip this and take their colour from a table even on a bright plate.
  if (is亮色底板 && !isFragment) return Write(mName, GameUtil::GetStringWithColor(name, species.rare));
  const auto& colours = isFragment ? SD_Color::rareColors : SD_Color::rareColors2;
  // Clamped to keep the index within 0 to 6: a rarity of 9 takes the last of these colours, -1 the
  // first.
  Colour colour = colours[size_t(std::clamp(species.rare, 0, 6))];
  Write(mName, Concat("<color=#", GameUtil::ToHex(colour), ">", name, "</color>"));
}

void PetInfoUI::SetPet(const Ref<TD_Pet>& owned) {
  pet = owned;
  ShowParts(bool(pet));
  if (!pet) {
    // ShowParts leaves the icon alone, so it is blanked here.
    if (petIcon) petIcon->SetData(nullptr);
    return;
  }
  SetData(pet->Seed(), pet->starLevel);
  WriteLevel(pet->pLevel);
  ShowPart(出战, MainData::role->GetFormationPids().Contains(pet->pId));
  ShowPart(从未获得, GD_Role::IsNewPet(pet->pId));
  // SetData has filled this from the first owned pet of the species; this pet's own numbers have
  // to come after it.
  if (starLevelExp) starLevelExp->SetData(*pet);
}

void PetInfoUI::SetData(const Ref<SD_Pet>& species, int starLevel) {
  if (petIcon) petIcon->SetData(species);
  // An unknown species blanks the icon and leaves the other parts as they were.
  if (!species) return;
  WriteName(*species, false);
  ShowImage(job, species->ZhiYeId);
  Write(jobName, MainData::GetIdentifyName(species->ZhiYeId));
  ShowImage(pFamily, species->pFamilyId);
  Write(pFamilyName, MainData::GetIdentifyName(species->pFamilyId));
  // A star level of 0 leaves the stars untouched.
  if (starLevel != 0 && starLvPet) starLvPet->SetStar(starLevel);
  // The same species is not set again, which would start its animation over.
  if (shower && shower->seedId != species->pId) shower->SetPetSeedId(species->pId, "stand");
  Ref<TD_Pet> owned;
  for (auto [id, candidate] : MainData::role->mypets) {
    // The first owned pet of this species counts; later ones are ignored.
    if (!owned && candidate->pId == species->pId) owned = candidate;
  }
  ShowPart(starLevelExp, bool(owned));
  if (starLevelExp && owned) starLevelExp->SetData(*owned);
}

void PetInfoUI::CatchSearchPet(const TD_CatchSearchPet& wild) {
  // A wild pet is shown with one star. Its level is written afterwards, as SetData does not touch
  // it.
  SetData(MainData::sd_allseeds()->pet_map().Get(wild.pId), 1);
  WriteLevel(wild.pLevel);
}

void PetInfoUI::SetPetFragmentSeed(const Ref<SD_PetFragment>& fragment) {
  Ref<SD_Pet> species = fragment ? fragment->PetSeed() : nullptr;
  if (petIcon) petIcon->SetData(species);
  // Comes before the single parts, since it would switch 从未获得 back on.
  ShowParts(bool(species));
  if (!species) return;
  WriteName(*species, true);
  // A fragment has no level of its own, so the card shows 1.
  WriteLevel(1);
  ShowImage(job, species->ZhiYeId);
  ShowImage(pFamily, species->pFamilyId);
  if (starLvPet) starLvPet->SetStar(fragment->starLevel);
  ShowPart(从未获得, GD_Role::IsNewPet(fragment->exchangepId));
  if (shower) shower->SetPetSeedId(species->pId, "stand");
}

void PetInfoUI::FixedStep() {
  // ShowParts switches this badge along with the rest; here it follows the pet's own state, step
  // by step.
  if (pet && feed) feed->SetActive(pet->能被喂食());
}

}  // namespace game
