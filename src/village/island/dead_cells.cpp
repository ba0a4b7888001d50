/*
 * Tells whether a cell of the grid is barred, by searching a fixed table of stretches, each a row
 * y with its first and last x.
 */
#include "village/island/dead_cells.h"

#include <algorithm>
#include <iterator>

namespace game {
namespace {

struct Cells {
  int y, first, last;  // both ends of a stretch along x
};
// A row may have a stretch at either side; rows without an entry, such as 8 to 13, bar nothing.
constexpr Cells grids[] = {{0, 0, 5},    {0, 21, 29}, {1, 0, 2},    {1, 24, 29},  {2, 0, 1},    {2, 26, 29},
                           {3, 0, 0},    {3, 27, 29}, {4, 0, 0},    {4, 28, 29},  {5, 0, 0},    {5, 29, 29},
                           {6, 29, 29},  {7, 29, 29}, {14, 29, 29}, {21, 29, 29}, {22, 29, 29}, {23, 0, 0},
                           {23, 29, 29}, {24, 0, 1},  {24, 29, 29}, {25, 0, 1},   {25, 28, 29}, {26, 0, 3},
                           {26, 28, 29}, {27, 0, 4},  {27, 27, 29}, {28, 0, 5},   {28, 27, 29}, {29, 0, 7},
                           {29, 26, 29}};

}  // namespace

// Both ends count: row 1 bars 0 to 2 and 24 to 29, so x = 23 passes.
bool IslandForbiddenZoneInfo::IsDeadGrid(int x, int y) {
  return std::any_of(std::begin(grids), std::end(grids),
                     [=](const Cells& cells) { return cells.y == y && x >= cells.first && x <= cells.last; });
}

}  // namespace game
