/*
 * Moves a page of the pet screen in and out. Show puts it in the front layer, fits its panels and
 * slides them to their areas; Hide puts it in the back layer and deactivates it once it has faded.
 * goTween_Hide is set while that fade runs, and Show and SizeChanged depend on it.
 */
#include "pets/screen/page.h"

#include "ui/effects/tweens.h"

namespace game {

REGISTER(PetInfoPage, "PetInfoPage")
REGISTER(PetInfoPage_TempDetail, "PetInfoPage_TempDetail")
REGISTER(PetInfoPage_Strengthen, "PetInfoPage_Strengthen")

void PetInfoPage::Created() {
  if (!canvasGroup) canvasGroup = Get<CanvasGroup>();
}

void PetInfoPage::Show() {
  Owner().SetParent(parent->page前.Get(), Node::Keep::World);
  // A fade still running from the last Hide would otherwise deactivate the page just shown.
  Tween::Stop(std::exchange(goTween_Hide, {}));
  canvasGroup->alpha = 1;
  Owner().SetActive(true);
  Fit();
  if (leftPad) ShowLeft();
  SlideIn(rightPad, rightArea, 1);
}

// On a narrow screen the panels are smaller.
void PetInfoPage::Fit() {
  if (leftPad) {
    leftPad->SetSize({leftPad->Size().x, leftArea->Size().y});
    leftPad->SetScale(std::min(1.f, leftArea->Size().x / leftPad->Size().x));
  }
  float fits = std::min(1.f, rightArea->Size().x / rightPad->Size().x);
  rightPad->SetScale(fits);
  // Dividing by the scale lets the shrunken panel still fill the height: at a scale of 0.75 and an
  // area 600 high it is made 800 high.
  rightPad->SetSize({rightPad->Size().x, rightArea->Size().y / fits});
  parent->StandIn(怪兽站位 ? *怪兽站位 : *parent->站位);
}

// The player has resized the window.
void PetInfoPage::SizeChanged() {
  // A fading page is left alone; the next Show fits it again.
  if (goTween_Hide) return;
  Fit();
  for (auto [pad, area] : {std::pair(leftPad, leftArea), {rightPad, rightArea}}) {
    if (!pad) continue;
    Tween::StopAllOf(pad.Get());
    pad->SetWorldPosition(area->WorldPosition());
  }
}

void PetInfoPage::SlideIn(const Ptr<Node>& pad, const Ptr<Node>& area, float side) {
  Vec2 rest = area->WorldPosition();
  Tween::StopAllOf(pad.Get());
  // Starts half of both widths away from its rest: an area 300 wide and a panel 200 wide give 250,
  // to the left for a side of -1.
  pad->SetWorldPosition({rest.x + side * (area->Size().x + pad->Size().x) / 2, rest.y});
  Tween(pad.Get(), showTime).WorldPosition(rest).Start();
}

void PetInfoPage::Hide() {
  if (!Owner().IsActive()) return;
  Owner().SetParent(parent->page后.Get(), Node::Keep::World);
  Tween fade(&Owner(), hideTime);
  goTween_Hide = FadeGroup(fade, canvasGroup, 0)
                     .Then([self = Ptr<PetInfoPage>(this)] {
                       if (!self) return;
                       self->goTween_Hide = {};
                       self->Owner().SetActive(false);
                     })
                     .Start();
}

}  // namespace game
