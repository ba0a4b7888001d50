/*
 * Shows a message for a while and then puts itself away. SetMsg wakes the node and restarts the
 * time, and Frame moves alpha up or down until the node can be switched off.
 */
#include <algorithm>

#include "engine/draw/groups.h"
#include "engine/draw/text.h"
#include "engine/tree/stage.h"
#include "ui/dialogue.h"

namespace game {

REGISTER(CharacterDialog, "CharacterDialog")

void CharacterDialog::SetMsg(const String& msg) {
  Owner().SetActive(true);
  msgText->SetText(msg);
  // The fade-in is part of this time. alpha isn't reset, so a message that comes during the
  // fade-out brightens from where it was.
  left = dlgShowTime;
  cGroup->alpha = alpha;
}

void CharacterDialog::Frame() {
  constexpr float kFade = 0.2f;
  float step = Clock::Delta() / kFade;
  alpha = std::clamp(left > 0 ? alpha + step : alpha - step, 0.f, 1.f);
  left -= Clock::Delta();
  cGroup->alpha = alpha;
  if (left <= 0 && alpha == 0) Owner().SetActive(false);
}

}  // namespace game
