// A page of the pet screen. Its panels slide in when it is shown, and it fades when it is hidden.
#pragma once

#include "data/player/pet.h"
#include "engine/draw/groups.h"
#include "engine/tree/moments.h"
#include "engine/tween/tween.h"
#include "pets/screen/pet_screen.h"
#include "ui/pets/pet_fight_info.h"

namespace game {

class PetInfoPage : public Component, public HearsMoments {
  TYPE(PetInfoPage, Component)
  FIELD(parent, Ptr<PetInfo>);
  FIELD(leftArea, Ptr<Node>);  // where the panels rest
  FIELD(rightArea, Ptr<Node>);
  FIELD(leftPad, Ptr<Node>);  // may be missing
  FIELD(rightPad, Ptr<Node>);
  FIELD(怪兽站位, Ptr<Node>);            // none for the screen's own
  FIELD(canvasGroup, Ptr<CanvasGroup>);  // its own unless set
  FIELD(当前属性, Ptr<PetFightInfoUI>);  // for pages on which values grow; may be missing
  static constexpr float showTime = 0.15f, hideTime = 0.2f;
  Ref<TD_Pet> pet;

  virtual void Show();
  virtual void Hide();
  virtual void SetPet(const Ref<TD_Pet>& shown) { pet = shown; }  // often the same one again
  void Created() override;
  void SizeChanged() override;

 protected:
  virtual void ShowLeft() { SlideIn(leftPad, leftArea, -1); }
  void ShowValues() {
    if (当前属性) 当前属性->SetData(pet);
  }

 private:
  void Fit();
  void SlideIn(const Ptr<Node>& pad, const Ptr<Node>& area, float side);
  TweenHandle goTween_Hide;
};

// What these two show is up to their templates.
class PetInfoPage_TempDetail : public PetInfoPage {
  TYPE(PetInfoPage_TempDetail, PetInfoPage)
};
class PetInfoPage_Strengthen : public PetInfoPage {
  TYPE(PetInfoPage_Strengthen, PetInfoPage)
};

}  // namespace game
