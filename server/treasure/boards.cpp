/*
 * Turns a board drawn in characters into the Base64 form of a JSON document. All rows are read
 * before the first cell is made, because a portal may lead to a row further down. Each character
 * then becomes one cell, row after row, and a drawing that breaks the rules ends in an exception
 * with the line concerned.
 */
#include "server/treasure/boards.h"

#include <fstream>
#include <vector>

#include "core/codec/base64.h"
#include "treasure/model/kinds.h"

namespace server {
namespace {

using namespace game;

constexpr int kPortal = TREASUREMAP_GRID_TYPE_传送门, kUnknown = -1;

int CellKind(char sign) {
  // All digits are the same kind; which portals belong together is found later by comparing the
  // characters.
  if (sign >= '1' && sign <= '9') return kPortal;
  switch (sign) {
    case '.':
    case '+':
      return TREASUREMAP_GRID_TYPE_空;
    case 'S':
      return TREASUREMAP_GRID_TYPE_起点;
    case 'B':
      return TREASUREMAP_GRID_TYPE_BOSS;
    case 'b':
      return TREASUREMAP_GRID_TYPE_BUFF;
    case 'r':
      return TREASUREMAP_GRID_TYPE_随机;
    case 'h':
      return TREASUREMAP_GRID_TYPE_恢复;
    case 't':
      return TREASUREMAP_GRID_TYPE_陷阱;
    case 'U':
      return TREASUREMAP_GRID_TYPE_终极宝箱;
    case 'M':
      return TREASUREMAP_GRID_TYPE_魔物;
  }
  return kUnknown;
}

}  // namespace

game::String ReadBoard(const std::filesystem::path& file) {
  std::ifstream in(file);
  std::vector<std::string> rows;
  for (std::string row; std::getline(in, row);) rows.push_back(row);
  auto fail = [&](size_t y, const std::string& what) {
    throw std::runtime_error(file.filename().string() + ":" + std::to_string(y + 1) + ": " + what);
  };
  if (rows.empty()) fail(0, "no board");

  BonArray cells;
  for (size_t y = 0; y < rows.size(); ++y) {
    if (rows[y].size() != rows.size()) fail(y, "the board is not square");
    for (size_t x = 0; x < rows.size(); ++x) {
      char sign = rows[y][x];
      int kind = CellKind(sign);
      if (kind == kUnknown) fail(y, std::string("what is ") + sign + "?");
      // '.' and '+' share a grid type, so roadType is what tells them apart.
      BonDocument cell = {{"gridType", kind}, {"roadType", sign != '.'}};
      if (kind == kPortal) {
        // i counts through the whole board: with 5 rows, 13 is column 3 of row 2, both from 0. The
        // portal itself is left out, so a digit drawn just once finds no goal.
        for (size_t i = 0; i < rows.size() * rows.size(); ++i) {
          size_t toX = i % rows.size(), toY = i / rows.size();
          // Rows further down have not been measured yet, so a short one must be passed over
          // before it is indexed.
          if (rows[toY].size() <= toX || rows[toY][toX] != sign || (toX == x && toY == y)) continue;
          cell.Set("sendToGridX", int(toX));
          cell.Set("sendToGridY", int(toY));
        }
        if (!cell.Contains("sendToGridX")) fail(y, "a portal to nowhere");
      }
      cells.Add(cell);
    }
  }
  int size = int(rows.size());
  BonDocument board = {{"gridCountV", size}, {"gridCountH", size}, {"styleID", 0}, {"grids", cells}};
  return game::QVBase64::encode(board.ToJsonString());
}

}  // namespace server
