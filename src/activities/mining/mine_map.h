// One map of the mine: a square of cells, some with an ore below. Ores have an order in which they are handed
// out: wherever the player digs one up, it is the next in that order that comes to light.
//
// The map is kept as a text of numbers between "|": cells a side, the type of each cell, how many ores, four
// numbers for each of them (item, order, column, row), and the hint of each cell.
#pragma once

#include <vector>

#include "data/seeds/activities.h"

namespace game {

// An ore as the server writes it: "1:811,5;2:812,4".
struct MineStuff {
  int number, id, count;
};
std::vector<MineStuff> ReadMineStuff(const String& speStuff);

class MineMapGrid : public Object {
  TYPE(MineMapGrid, Object)
  static constexpr int DataManager_Mine_Grid_State_未挖掘空格 = 0;
  static constexpr int DataManager_Mine_Grid_State_未挖掘宝格 = 1;
  static constexpr int DataManager_Mine_Grid_State_已挖掘空坑 = 2;
  int type = 0;
  int gridX = 0, gridY = 0;
  int d = 0;  // how far the next ore was from here when it was dug; below 1 for none

  bool IsDug() const { return type == DataManager_Mine_Grid_State_已挖掘空坑; }
  bool HasOre() const { return type == DataManager_Mine_Grid_State_未挖掘宝格; }
};

class MineInfo : public Object {
  TYPE(MineInfo, Object)
  int gx = 0, gy = 0;
  int mineId = 0;
  Ref<SD_MineItem> seed;
  int Number = 0;
};

class MineMapData : public Object {
  TYPE(MineMapData, Object)
  enum FileState { kAsItIs, kDugHere, kAllDug };

  int GRID_LINES = 8;
  int gridWidth = 80, gridHeight = 40;
  std::vector<std::vector<Ref<MineMapGrid>>> gridLines;  // by row, then by column
  List<Ref<MineInfo>> mineList;                          // still in the ground
  Ref<MineMapGrid> curGrid;                              // where the player digs

  void ConstructMap();  // from the player's record, or a new one
  void RefreshMine();
  String MakeFile(int state);
  void Reset();

  Ref<MineMapGrid> GetGrid(int x, int y) const;  // none outside
  void SetGrid(const Ref<MineMapGrid>& gridData);
  int GetGridCount() const { return GRID_LINES * GRID_LINES; }
  int GetMapWidth() const { return GetGridCount() * gridWidth; }
  int GetMapHeight() const { return GetGridCount() * gridHeight; }
  Ref<SD_MineItem> GetMineSeedByGpos(int gx, int gy) const;
  Ref<MineInfo> GetMineByGpos(int gx, int gy) const;
  int Get剩余矿格数() const { return mineList.Count(); }
  int GetDistance(int gx, int gy) const;
  int GetDistanceII(int gx, int gy) const;  // by the cells' types
  String Get与最近的宝箱的距离(int gx, int gy) const;
  String Get获宝提示(int gx, int gy) const;
  void ClearDistance();
  void RemoveInfo(int gx, int gy);
  void 挖掉指定格周边不可能有的格子(int gx, int gy, int distance);

 private:
  void MakeGrid(int lines);
  bool Read(const String& file);
  int NextInOrder() const;  // its place in the list, or -1
  void Exchange(int place);
  std::vector<MineMapGrid*> Cells() const;  // row by row
};

}  // namespace game
