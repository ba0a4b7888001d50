/*
 * Creates numbered child nodes in a centred, staggered grid.
 */
#include "activities/minigames/places.h"

namespace game {

REGISTER(GridPlaces, "GridPlaces")

Vec2 GridPlaces::PlaceOf(int index) const {
  // Rows are rounded up: 7 places in 3 columns make 3 rows, and index 4 lies in row 1, column 1.
  int row = index / columns, column = index % columns, rows = (count + columns - 1) / columns;
  float moved = row % 2 == 1 ? shift / 2 : -shift / 2;
  return {(float(column) - float(columns - 1) / 2) * step.x + moved,
          (float(rows - 1) / 2 - float(row)) * step.y};
}

void GridPlaces::Created() {
  for (int i = 0; i < count; ++i) Node::Make(Concat(i), &Owner())->SetPosition(PlaceOf(i));
}

}  // namespace game
