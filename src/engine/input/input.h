// What the player does, as of this frame, for code that asks rather than listens. Pointer events of widgets
// are in pointer.h.
//
// Positions are logical pixels from the screen's lower left corner.
#pragma once

#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/input/raw.h"

namespace engine {

class Node;

// A finger on the screen. It begins and ends in different frames.
struct Touch {
  enum Phase { Began, Moved, Still, Ended };
  int id = 0;
  Phase phase = Began;
  Vec2 position;
  Vec2 previous;  // in the frame before
  Vec2 start;
};

class Input {
 public:
  // In the order in which they went down; those that ended are there once more. The mouse isn't among them,
  // but with Control held it plays two fingers, the second one mirrored at the screen's centre. That one only
  // pinches: no widget hears of it.
  static const std::vector<Touch>& Touches();

  static Vec2 MousePosition();  // of the first finger while there is one
  static bool IsMouseHeld(int button = 0);
  static bool MouseWentDown(int button = 0);
  static bool MouseWentUp(int button = 0);
  static Vec2 Wheel();

  // The primary pointer: the first finger, or the mouse's left button.
  static bool IsPointerHeld();
  static bool PointerWentDown();
  static bool PointerWentUp();
  // What went up in this frame was no tap: the window has lost the focus, or it was the second of two taps at
  // one spot, and meant what lay there at the first (kDoubleTap). Widgets that were told of the press are
  // told of its release, but of no click and no drop. Code that takes a release for a yes must check this.
  static bool WasPointerCancelled();

  // If two taps hit one spot within this time, the second counts only if the same thing still lies there.
  static constexpr float kDoubleTap = 0.35f;
  // True while a tap is answered that followed another one at the same spot within `moment`, whatever lay
  // there: the two were meant as one. The caller must then ignore the tap, which doesn't count as the first
  // of another pair: of many quick taps one is heard every `moment`.
  static bool IsDoubleTap(float moment = kDoubleTap);

  // Over a touchable graphic: with no finger the mouse, else the first finger; negative ids ask for the
  // mouse.
  static bool IsTouchOnUI();
  static bool IsTouchOnUI(int id);

  static bool IsKeyHeld(int key);
  static bool AnyKeyWentDown();
  static bool KeyWentDown(int key);  // kKeyBack is a phone's back key
  static bool KeyWentUp(int key);

  // The node with the widget that was pressed last; none once something else was.
  static Node* Selected();
  static void Select(Node* node);

  // How the device is moved, in g. On a desktop F12 shakes it while held.
  struct Motion {
    float x = 0, y = 0, z = -1;
  };
  static Motion Acceleration();

  static void Clear();  // forgets all pointers and keys
};

}  // namespace engine
