// The monster's mind. On a board of hexagons it heads for the border, while the player blocks one cell after
// the other; it is caught when it cannot reach the border any more.
//
// Rows and columns count from 0 at the upper left; odd rows stand half a cell to the right.
#pragma once

#include <array>
#include <cstddef>
#include <vector>

namespace game {

class MiniGame001_Logic {
 public:
  static constexpr int xNum = 11;
  enum Cell { kFree, kBlocked, kMonster, kRed, kGreen = 5 };  // red ones cannot be blocked

  struct Location {
    int row = 0, col = 0;
    int path = 0;  // steps to the border; below 0: cut off from it
    int cost = 0;  // free neighbours
    bool IsCutOff() const { return path >= -99 && path <= -1; }
    int Index() const { return row * xNum + col; }
  };
  static bool IsBorder(int index);

  void InitData(const std::vector<int>& cells);
  void updateCost(int index);               // the player has blocked it
  const Location* getBestLocation() const;  // where the monster wants to go; none: it cannot move
  void catAutoGo(const Location& best);
  bool IsCaught() const;
  const Location& At(int row, int col) const { return allPoint[std::size_t(row * xNum + col)]; }

 private:
  enum Side { kLeft, kRight, kUpLeft, kUpRight, kDownLeft, kDownRight };
  const Location* Neighbour(const Location& cell, Side side) const;  // none beyond the border
  bool IsFree(const Location* cell) const { return cell && !map[std::size_t(cell->Index())]; }
  void calAllCost();
  void calPath(int row, int col);
  void calCost(Location& cell);
  bool isInCircle(const Location& cell) const;
  const Location* getMaxCost() const;
  bool isLessThan(const Location& a, const Location& b) const;

  std::array<Location, xNum * xNum> allPoint;
  std::array<bool, xNum * xNum> map{};  // cannot be entered
  int monster = 0, clickPoint = -1;     // the cell that was blocked last
  bool hasCircle = false;               // the monster is fenced in
};

}  // namespace game
