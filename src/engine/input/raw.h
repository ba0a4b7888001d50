// What the system reports, in the order in which it came. The widgets' input reads it once a frame; tests and
// the demo write into it.
#pragma once

#include <cstdint>

#include "engine/geometry.h"
#include "engine/object/string.h"

namespace engine {

// Letters and digits are their own lower-case character.
enum Key : int {
  kKeyNone = 0,
  kKeyBackspace = 8,
  kKeyTab = 9,
  kKeyEnter = 13,
  kKeyBack = 27,  // a phone's back key, Escape on a desktop
  kKeySpace = 32,
  kKeyDelete = 127,
  kKeyLeft = 256,
  kKeyRight,
  kKeyUp,
  kKeyDown,
  kKeyHome,
  kKeyEnd,
  kKeyPageUp,
  kKeyPageDown,
  kKeyF1,  // to kKeyF1 + 11
  kKeyOther = 400
};

struct RawEvent {
  enum Kind : uint8_t {
    Down,
    Move,
    Up,
    Wheel,
    KeyDown,
    KeyUp,
    TextInput,    // finished characters
    Composition,  // what an input method shows before they are finished
    Cancel        // no pointer belongs to the program any more: all that are down end where they are
  } kind = Move;
  static constexpr int kMouse = -1;
  int pointer = kMouse;  // fingers count from 0, the lowest free number
  int button = 0;        // of the mouse: 0 the left one, 1 the right one, 2 the middle one
  Vec2 at;               // logical pixels from the lower left corner
  Vec2 wheel;            // notches; y is up
  int key = kKeyNone;
  bool repeat = false, shift = false, control = false;
  bool cancelled = false;  // of an Up: nobody has lifted the finger
  String text;
};

class RawInput {
 public:
  static void Push(RawEvent event);
  static bool Next(RawEvent& event);  // takes the oldest one; false when there is none
  static void Clear();
};

}  // namespace engine
