// What all buttons have in common when they are clicked, such as a sound.
#pragma once

namespace engine {

class Button;

// Called before the button's own work, which may destroy the button. One listener at a time.
void HearClicks(void (*listener)(const Button& button));

}  // namespace engine
