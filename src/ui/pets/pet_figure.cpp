/*
 * Shows a species as a moving figure, in two ways. SpriteShowerUI takes over only the picture of a
 * template's figure, while PetShower keeps a copy of the template as its child. Both find the
 * template by the species number.
 */
#include "ui/pets/pet_figure.h"

#include "core/main_data.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "res/icons.h"

namespace game {

REGISTER(SpriteShowerUI, "SpriteShowerUI")
REGISTER(PetShower2, "PetShower2")
REGISTER(PetShower, "PetShower")

bool IsFlying(int species) {
  constexpr int kInTheAir = 2;
  Ref<SD_Pet> seed = MainData::sd_allseeds()->pet_map().Get(species);
  return seed && seed->position == kInTheAir;
}

void SpriteShowerUI::SetSprite(const Ref<Template>& look, const String& animate) {
  auto* original = look ? look->Roots()[0]->Get<Figure>() : nullptr;
  // Without a template, or a figure on its first root, the present picture stays.
  if (!original) return;
  auto* figure = Owner().GetOrAdd<Figure>();
  figure->picture = original->picture;
  figure->Play(animate);
}

void PetShower2::SetPetSeedId(int species, const String& animate) {
  seedId = species;
  isAir = IsFlying(species);
  SetSprite(ResLoad::Load怪兽(species), animate);
}

Figure* PetShower::SetPetSeedId(int species, const String& animate) {
  String name = Concat(species);
  // The child's name is the species number, which makes a repeated call cheap: the figure goes on
  // as it is and `animate` is ignored.
  if (sprite && sprite->Owner().Name() == name) return sprite.Get();
  while (Owner().ChildCount() > 0) Owner().Child(Owner().ChildCount() - 1)->DestroyNow();
  Ref<Template> look = ResLoad::Load怪兽(species);
  // The old children are already destroyed, so an unknown species leaves the node empty.
  if (!look) return nullptr;
  Node* node = look->Copy(&Owner());
  node->SetName(name);
  sprite = node->Get<Figure>();
  if (sprite) sprite->Play(animate);
  return sprite.Get();
}

}  // namespace game
