/*
 * Shows a species' face and its stars. StarLevelNew turns copies held and needed into a rate from
 * 0 to 1, which drives the bar, the texts and a pulse that restarts itself while the rate is full.
 */
#include "ui/pets/pet_icon.h"

#include "data/player/pet.h"
#include "data/seeds/pets.h"
#include "res/icons.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetIconUI, "PetIconUI")
REGISTER(StarLevel, "StarLevel")
REGISTER(StarLevelPet, "StarLevelPet")
REGISTER(StarLevelNew, "StarLevelNew")

void PetIconUI::SetData(const Ref<SD_Pet>& species) {
  Ref<Sprite> face = species ? ResLoad::LoadPetIcon(species->pId) : nullptr;
  if (face && icon) icon->SetPicture(face);
  ShowPart(icon, bool(face));
  ShowPart(问号Icon, !face);
  ShowPart(levelIcon, bool(species));
  // Without a face both frames fall back to 0, whatever the rarity.
  int frame = face ? species->rare : 0;
  ShowImage(rare, frame);
  ShowImage(rare2, frame);
}

void StarLevel::SetStar(int stars) {
  for (int i = 0; i < Owner().ChildCount(); ++i) Owner().Child(i)->SetActive(i < stars);
}

void StarLevelPet::SetStar(int stars) {
  Write(val, stars);
}

void StarLevelNew::SetData(TD_Pet& pet) {
  SetData(pet.petNum, pet.Get升星怪兽花费(), pet.starLevel);
}

void StarLevelNew::SetData(int held, int needed, int starLevel) {
  // 5 of 20 gives 0.25, and 15 of 10 is capped at 1. If none are needed the rate is 0, so nothing
  // pulses.
  rate = needed > 0 ? Clamp(float(held) / float(needed), 0, 1) : 0;
  if (经验条1) 经验条1->fillAmount = rate;
  ShowPart(经验条2, rate == 1);
  Write(starLevelText, starLevel);
  Write(valueText, needed > 0 ? String(Concat(held, "/", needed)) : String(Concat(held)));
  // A star already in motion has its chain running; a second one would pulse against it.
  if (rate == 1 && star && !Tween::IsTargetMoving(star.Get())) Anim();
}

void StarLevelNew::Anim() {
  // Each pulse ends by calling this again, so the chain stops here once SetData has lowered the
  // rate.
  if (!star || rate < 1) return;
  static const Curve kWidth{{{0, 1}, {1 / 3.f, 0.85f}, {2 / 3.f, 1.2f}, {1, 1}}};
  static const Curve kHeight{{{0, 1.2f}, {1 / 3.f, 0.85f}, {2 / 3.f, 1.1f}, {1, 1}}};
  Tween(star.Get(), dtime)
      .Delay(delayTime)
      .Easing(Ease::CubicOut)
      .Step([star = star](float part) {
        if (star) star->SetScale({kWidth.At(part), kHeight.At(part)});
      })
      .Then(Handler<>(this, &StarLevelNew::Anim))
      .Start();
}

}  // namespace game
