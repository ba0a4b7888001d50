// Leads the player to a control: all else on the screen is covered. The guide, which lives in a higher room,
// says how; without it nobody is led.
//
//   auto pointer = GuidePointer::Show();            // covers the whole screen
//   if (pointer) pointer->PointAt(button);          // but for the button
//   pointer = nullptr;                              // gone
#pragma once

#include <memory>

#include "engine/tree/node.h"

namespace game {
using namespace engine;

class GuidePointer {
 public:
  virtual ~GuidePointer() = default;
  virtual void PointAt(Node* control) = 0;  // none covers the whole screen again
  virtual void LetTouchesThrough() = 0;     // the cover only shows the way

  using Maker = std::unique_ptr<GuidePointer> (*)();
  static inline Maker maker = nullptr;  // set by the guide
  static std::unique_ptr<GuidePointer> Show() { return maker ? maker() : nullptr; }
};

}  // namespace game
