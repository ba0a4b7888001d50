/*
 * Counts down 0.3 seconds, then shows the image and turns it by 30 about every 0.15 seconds.
 */
#include "ui/panels/waiting_ui.h"

#include "engine/tree/stage.h"

namespace game {

REGISTER(WaittingUI, "WaittingUI")

void WaittingUI::Frame() {
  if (dtime >= 0) {
    dtime -= Clock::Delta();
    return;
  }
  if (img) {
    img->SetActive(true);
    img->SetAngle(img->Angle() - 30);
  }
  dtime = 0.15f;
}

}  // namespace game
