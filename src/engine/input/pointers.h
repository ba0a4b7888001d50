// Brings raw pointer events to the nodes. Used by input.cpp only.
#pragma once

#include <vector>

#include "engine/input/pointer.h"
#include "engine/input/raw.h"

namespace engine {

class Pointers {
 public:
  static void Down(int id, Vec2 at);
  static void Move(int id, Vec2 at);
  // Whether the tap that ends now was meant for what lay there a moment ago. What lies there now neither
  // hears of it nor shows it, until the finger has stayed or moved on.
  static bool IsDeaf(int id);
  static void HearWhoStays();                       // in each frame, before its events
  static void Up(int id, Vec2 at, bool cancelled);  // after a Move to that place
  static void Wheel(Vec2 at, Vec2 notches);
  static bool IsOnUI(int id);  // when its latest event came, before anybody answered it
  // Whether another tap was heard here less than `moment` ago; then this one doesn't count for later ones.
  static bool IgnoreTapWithin(double moment);
  static void Key(const RawEvent& event, bool& used);
  static void Clear();
};

}  // namespace engine
