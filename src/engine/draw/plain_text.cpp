#include "engine/draw/plain_text.h"

#include <SDL.h>

namespace engine {

static void Want(bool text) {
  SDL_EventState(SDL_TEXTINPUT, text ? SDL_ENABLE : SDL_DISABLE);
}

static bool Writes(const SDL_Keysym& key) {
  if (key.mod & (KMOD_CTRL | KMOD_GUI) || key.sym == SDLK_KP_ENTER) return false;
  if (!(key.sym & SDLK_SCANCODE_MASK)) return key.sym >= SDLK_SPACE && key.sym != SDLK_DELETE;
  // A dead key has no character, but may share its place with a sign.
  bool isAmongLetters = key.scancode <= SDL_SCANCODE_SLASH || key.scancode == SDL_SCANCODE_NONUSBACKSLASH;
  return isAmongLetters || (key.sym >= SDLK_KP_DIVIDE && key.sym <= SDLK_KP_PERIOD);
}

// Switching text events off drops those that wait, but not events of a type of our own.
uint32_t PlainText::EventType() {
  static const uint32_t type = SDL_RegisterEvents(1);
  return type;
}

int PlainText::Watch(void*, SDL_Event* event) {
  if (event->type == SDL_KEYDOWN && Writes(event->key.keysym)) Want(true);
  if (event->type != SDL_TEXTINPUT) return 0;
  event->type = EventType();
  Want(false);
  return 0;
}

bool PlainText::Works() {
  SDL_version version;
  SDL_GetVersion(&version);
  return version.patch < 50;  // higher numbers mean the SDL 2 built on SDL 3
}

void PlainText::Switch(bool on) {
  if (isOn == on) return;
  isOn = on;
  on ? SDL_AddEventWatch(Watch, nullptr) : SDL_DelEventWatch(Watch, nullptr);
}

void PlainText::EndFrame() {
  if (isOn) Want(false);
}

}  // namespace engine
