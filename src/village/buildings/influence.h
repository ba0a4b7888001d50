// Decorations bring more gold to the habitats beside them. The server decides; requests name the habitats
// whose bonus may change.
#pragma once

#include "data/player/building.h"

namespace game {

struct Influmybuilding {
  using Neighbours = Map<int, Ref<TD_Building>>;                          // by mybId
  static bool IsRectTouchRect(const Rect& ra, const Rect& rb);            // more than an edge
  static int getDenInfluRatio(const TD_Building& build, int gx, int gy);  // percent
  static void refreshAllDenRate(bool 以实际位置为准);
  // Around a building that would stand at that cell.
  static Neighbours getDens(const TD_Building& build, int gx, int gy);
  static Neighbours getOrnaments(const TD_Building& build, int gx, int gy);
  static Neighbours getDensOutsideVillage(const TD_Building& build, int gx, int gy);
  static Neighbours getOrnamentsOutsideVillage(const TD_Building& build, int gx, int gy);
  // For a request; none when no habitat is concerned.
  static List<Ref<RE_Building>> getBuidMoveParam(const TD_Building& build, int targetX, int targetY);
};

}  // namespace game
