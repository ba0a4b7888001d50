/*
 * Decides which cell the monster enters next and whether it is caught. calAllCost gives every cell
 * a path and a cost from map, where the monster's own cell counts as blocked, and the choice then
 * compares only its neighbours. InitData comes first; after that a turn goes through updateCost,
 * which refreshes the numbers, then IsCaught and getBestLocation, then catAutoGo. The last leaves
 * paths and costs as they are, so they are out of date until the next updateCost.
 */
#include "activities/catching/mind.h"

#include <algorithm>

#include "core/random.h"
#include "net/request.h"

namespace game {

using Logic = MiniGame001_Logic;
constexpr int kLast = Logic::xNum - 1, kMiddle = 60, kWall = 100;

static bool IsAtBorder(int row, int col) {
  return row == 0 || row == kLast || col == 0 || col == kLast;
}
bool Logic::IsBorder(int index) {
  return IsAtBorder(index / xNum, index % xNum);
}

const Logic::Location* Logic::Neighbour(const Location& cell, Side side) const {
  // From row 5, column 5, the upper neighbours are columns 5 and 6 of row 4; from row 4, column 5,
  // they are columns 4 and 5 of row 3.
  int row = cell.row, col = cell.col, odd = row % 2;
  switch (side) {
    case kLeft:
      --col;
      break;
    case kRight:
      ++col;
      break;
    case kUpLeft:
      --row, col -= 1 - odd;
      break;
    case kUpRight:
      --row, col += odd;
      break;
    case kDownLeft:
      ++row, col -= 1 - odd;
      break;
    case kDownRight:
      ++row, col += odd;
      break;
  }
  bool isOnBoard = row >= 0 && row <= kLast && col >= 0 && col <= kLast;
  return isOnBoard ? &At(row, col) : nullptr;
}

// --- the board ---

void Logic::InitData(const std::vector<int>& cells) {
  monster = kMiddle;
  clickPoint = -1;
  for (int i = 0; i < xNum * xNum; ++i) {
    allPoint[size_t(i)] = {.row = i / xNum, .col = i % xNum};
    // Red and green cells stay open to the monster.
    map[size_t(i)] = cells[size_t(i)] == kBlocked;
    if (cells[size_t(i)] == kMonster) monster = i;
  }
  map[size_t(monster)] = true;
  calAllCost();
}

void Logic::updateCost(int index) {
  map[size_t(index)] = true;
  clickPoint = index;
  calAllCost();
}

void Logic::catAutoGo(const Location& best) {
  if (monster != clickPoint) map[size_t(monster)] = false;
  monster = best.Index();
  map[size_t(monster)] = true;
}

// --- how far it is to the border ---

// A fixed number of sweeps over the board, each from another corner; winding ways may seem longer than they
// are.
void Logic::calAllCost() {
  // The sweeps visit a cell six to eight times, and each visit that finds no way out adds 1: a
  // free cell that stays cut off ends between -94 and -92, inside the range of IsCutOff.
  for (Location& cell : allPoint) cell.path = cell.cost = -kWall;
  for (int i = 0; i < xNum; ++i) {
    for (int j = 0; j <= i; ++j) calPath(j, i - j), calPath(kLast - j, kLast - i + j);
  }
  for (int i = 0; i < xNum; ++i) {
    for (int j = 0; j <= i; ++j) calPath(j, kLast - i + j), calPath(kLast - i + j, j);
  }
  for (int j = 0; j < xNum; ++j) {
    for (int k = 0; k < xNum; ++k) calPath(k, j), calPath(j, k), calPath(k, kLast - j), calPath(kLast - j, k);
  }
  for (Location& cell : allPoint) calCost(cell);
  hasCircle = isInCircle(allPoint[size_t(monster)]);
}

void Logic::calPath(int row, int col) {
  Location& cell = allPoint[size_t(row * xNum + col)];
  if (map[size_t(cell.Index())]) {
    cell.path = kWall;
  } else if (IsAtBorder(row, col)) {
    cell.path = 0;
  } else {
    int least = kWall;
    for (Side side : {kLeft, kDownLeft, kDownRight, kRight, kUpRight, kUpLeft}) {
      const Location* next = Neighbour(cell, side);
      // Border cells are dealt with above, so all six neighbours exist; those below 0 have no
      // known way out.
      if (next->path >= 0) least = std::min(least, next->path);
    }
    cell.path = least < kWall ? least + 1 : cell.path + 1;
  }
}

void Logic::calCost(Location& cell) {
  cell.cost = 0;
  if (map[size_t(cell.Index())]) {
    cell.cost = kWall;
  } else if (!IsAtBorder(cell.row, cell.col)) {
    for (Side side : {kLeft, kRight, kUpLeft, kUpRight, kDownLeft, kDownRight})
      cell.cost += IsFree(Neighbour(cell, side));
  }
}

bool Logic::isInCircle(const Location& cell) const {
  for (Side side : {kLeft, kRight, kUpLeft, kUpRight, kDownLeft, kDownRight}) {
    const Location* next = Neighbour(cell, side);
    // One neighbour with a known way out is enough; blocked ones hold 100.
    if (next && next->path < kWall && !next->IsCutOff()) return false;
  }
  return true;
}

// --- where it goes ---

const Logic::Location* Logic::getBestLocation() const {
  if (hasCircle) return getMaxCost();
  const Location* best = nullptr;
  for (Side side : {kUpLeft, kLeft, kDownLeft, kDownRight, kRight, kUpRight}) {
    const Location* next = Neighbour(allPoint[size_t(monster)], side);
    if (IsFree(next) && (!best || isLessThan(*next, *best))) best = next;
  }
  return best;
}

// Fenced in, it goes where most room is.
const Logic::Location* Logic::getMaxCost() const {
  const Location* best = nullptr;
  for (Side side : {kUpLeft, kLeft, kDownLeft, kDownRight, kRight, kUpRight}) {
    const Location* next = Neighbour(allPoint[size_t(monster)], side);
    if (IsFree(next) && (!best || next->cost > best->cost)) best = next;
  }
  return best;
}

bool Logic::isLessThan(const Location& a, const Location& b) const {
  // While the monster is not fenced in, a neighbour with a way out has 0 or more and beats one in
  // a closed pocket.
  if (a.path < 0 || b.path < 0) return hasCircle ? a.cost > b.cost : a.path > b.path;
  if (a.path != b.path) return a.path < b.path;
  return a.cost != b.cost ? a.cost > b.cost : Random::Chance(50);
}

bool Logic::IsCaught() const {
  // The coin toss among equals cannot change the answer: unless hasCircle is set, some neighbour
  // has a way out and wins.
  const Location* best = getBestLocation();
  return !best || best->IsCutOff();
}

}  // namespace game
