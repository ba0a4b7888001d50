/*
 * Repeats a short scene every two seconds while the form is shown: the outer parts wind into the
 * centre around the middle one, then the finished skill appears.
 */
#include "cards/forms/show.h"

#include "cards/effects/flights.h"

namespace game {

REGISTER(BeastlordSkillShowForm, "BeastlordSkillShowForm")

void BeastlordSkillShowForm::Show() {
  Owner().SetActive(true);
  trsSkillItem->SetActive(false);
  // Without this, a second Show would start another cycle beside the first.
  StopAllRoutines();
  StartRoutine(Repeat(this));
}

void BeastlordSkillShowForm::Hide() {
  Owner().SetActive(false);  // the cycles end with it
}

Routine BeastlordSkillShowForm::Repeat(Ptr<BeastlordSkillShowForm> self) {
  co_await Seconds(0.5f);
  while (self) {
    self->Cycle();
    co_await Seconds(2);
  }
}

void BeastlordSkillShowForm::Cycle() {
  constexpr float kWay = 92, kStays = 1.5f;
  trsSkillItem->SetActive(false);
  Effect_ManaFragmentRotate::Show(0, {-kWay, 0}, 0, &Owner());
  Effect_ManaFragmentRotate::Show(2, {kWay, 0}, 180, &Owner());
  Ptr<Node> formed = trsSkillItem;
  auto form = [formed](int) {
    if (formed) formed->SetActive(true);
  };
  // The middle card stays 1.5 seconds, so the skill is seen for about 0.5 before the next cycle
  // hides it.
  Effect_DealSpriteMove::Show(form, {}, {}, 1, 0, kStays, &Owner());
}

}  // namespace game
