// Turns the system's events into those of input/raw.h. Used by the window only.
#pragma once

union SDL_Event;
struct SDL_Window;

namespace engine {

void TranslateEvent(const SDL_Event& event, SDL_Window* window);

}  // namespace engine
