// Turns the system's events into those of input/raw.h. Used by the window only.
#pragma once

union SDL_Event;
struct SDL_Window;

namespace engine {

void TranslateEvent(const SDL_Event& event, SDL_Window* window);

void EndEvents();  // no more in this frame

// While it is on, keys write what stands on them: no input method hears of them.
void SetPlainText(bool on);

}  // namespace engine
