/*
 * Fills a card with a pet's figure, icons, name and species values, or with question marks when
 * there is no pet. Construct gets the species from the pet's seed and switches the parts on or off
 * by it, so the same card can be filled again with another pet.
 */
#include <algorithm>

#include "core/text_util.h"
#include "data/seeds/pets.h"
#include "sky/evolution/evolution.h"

namespace game {

REGISTER(EvolutionPetInfoView, "EvolutionPetInfoView")

void EvolutionPetInfoView::ShowIcon(const Ptr<ImageGroupUI>& icon, int index) {
  icon->Owner().SetActive(index >= 0);
  if (index >= 0) icon->SetImage(index);
}

void EvolutionPetInfoView::Construct(const Ref<TD_Pet>& pet) {
  petInfo = pet;
  Ref<SD_Pet> species = pet ? pet->Seed() : nullptr;
  obj_详情->SetActive(bool(species));
  petShower->Owner().SetActive(bool(species));
  imageGroupUI_背光->SetImage(species ? species->rare : 0);
  // The ids start above zero but the images at 0: family 101 and profession 1 both pick image 0.
  // Without a species, -1 hides the icon.
  ShowIcon(imageGroupUI_种族, species ? species->pFamilyId - 101 : -1);
  ShowIcon(imageGroupUI_职业, species ? species->ZhiYeId - 1 : -1);
  if (!species) return text_名称->SetText("????");
  petShower->SetPetSeedId(species->pId, "stand");
  text_名称->SetText(Concat(species->Name(), " ", GameUtil::多语言替换级别X(Concat(pet->pLevel))));
  // The clamp keeps the index between 0 and 6, so a rarity of 8 takes the colour of 6.
  text_名称->colour = SD_Color::rareColors[size_t(std::clamp(species->rare, 0, 6))];
  const struct {
    const Ptr<Text>& text;
    int value;
  } values[] = {{text_生命值, species->HP},
                {text_出战声望, species->reputation},
                {text_小时产量, species->outputMoneyH},
                {text_武力, species->WuLi},
                {text_绝技, species->JueJi},
                {text_法术, species->FaShu}};
  for (auto& [text, value] : values) text->SetText(Concat(value));
}

}  // namespace game
