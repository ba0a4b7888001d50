// What the keys themselves say, for passwords and numbers: no input method hears of them. Used by the window
// only.
//
// SDL can't be asked for that. It shows a key to the input method if text is wanted when the key comes, and
// sends the key's own text right after the key's event if it is wanted by then. So text input is on only in
// between: a key that writes switches it on, and its text switches it off.
#pragma once

#include <cstdint>

union SDL_Event;

namespace engine {

class PlainText {
 public:
  static bool Works();  // false with the SDL 2 built on SDL 3: that sends text only through an input method
  static void Switch(bool on);
  static void EndFrame();       // a key may have written nothing
  static uint32_t EventType();  // the text comes as an SDL_TextInputEvent of this type

 private:
  static int Watch(void*, SDL_Event* event);
  static inline bool isOn = false;
};

}  // namespace engine
