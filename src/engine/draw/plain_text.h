// What the keys themselves say, for passwords and numbers: no input method hears of them. Used by the window
// only.
//
// SDL can't be asked for that. It shows a key to the input method if text is wanted when the key comes, and
// sends the key's own text right after the key's event if it is wanted by then. So it is wanted only in
// between: a key that writes asks for its text, and the text that comes ends the asking.
#pragma once

#include <cstdint>

union SDL_Event;

namespace engine {

class PlainText {
 public:
  static bool Works();  // not on an SDL 2 that stands on SDL 3, which brings no text but to an input method
  static void Switch(bool on);
  static void EndFrame();       // a key may have written nothing
  static uint32_t EventType();  // it comes as SDL's text does, but for this type

 private:
  static int Watch(void*, SDL_Event* event);
  static inline bool isOn = false;
};

}  // namespace engine
