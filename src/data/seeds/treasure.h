// The treasure-map board game: its stages with their boards, what fills their cells, and paid items.
#pragma once

#include <vector>

#include "core/bon/bon.h"
#include "core/reflect/base_data.h"

namespace game {

class TreasureMapRewardMember;

class SD_TreasureItem : public Base_SeedData {
  TYPE(SD_TreasureItem, Base_SeedData)
  FIELD(Id, int);
  FIELD(FBPrice, int);
  FIELD(FBPriceSpan, int);
  FIELD(FBPriceMax, int);
  FIELD(desc, String);
  FIELD(freeTimes, int);

  int GetPrice(int index) const;  // of a paid use, from 0
};

// What fills the cells of one kind on a stage.
class SD_TreasureReward : public Base_SeedData {
  TYPE(SD_TreasureReward, Base_SeedData)
  FIELD(MapId, int);
  FIELD(Name, String);
  FIELD(treasureId, int);
  FIELD(treasureName, String);  // the kind of cell
  FIELD(reward, String);        // "gold|500;1203|2"
  FIELD(num, int);              // how many cells
  FIELD(renascence, int);

  List<Ref<TreasureMapRewardMember>> rewardlist() const;
  static int GetGridType(const SD_TreasureReward& row);  // -1 for an unknown kind
};

// A stage. Its board is rows of cells; a cell is a document with at least "gridType" and "roadType".
class SD_TreasureMap : public Base_SeedData {
  TYPE(SD_TreasureMap, Base_SeedData)
  FIELD(MapId, int);
  FIELD(Name, String);
  FIELD(desc, String);
  FIELD(level, int);
  FIELD(AreaId, int);
  FIELD(file, String);  // the board, encoded; none for the plain one

  using Board = std::vector<std::vector<BonDocument>>;
  Board& gridLines();  // built on first use
  // Puts the board of a layout text in the place of the old one. False, and nothing changed, when it cannot
  // be read.
  bool LoadFile(const String& layout);
  bool IsFileNull();
  void SetGridData(int x, int y, const BonDocument& cell);
  BonDocument GetGridData(int x, int y);  // none outside the board

  int gridWidth() const { return gridWidth_; }  // of a cell, on the screen
  int gridHeight() const { return gridHeight_; }
  int styleID() const { return styleID_; }
  void SetGridWidth(int width) { gridWidth_ = width; }
  void SetGridHeight(int height) { gridHeight_ = height; }
  void SetStyleID(int style) { styleID_ = style; }

 private:
  void Use(Board board, int style);

  int gridWidth_ = 0, gridHeight_ = 0, styleID_ = 0;
  bool built_ = false;
  Board board_;
};

class SD_Treasure : public Base_SeedData {
  TYPE(SD_Treasure, Base_SeedData)
  FIELD(Item, List<Ref<SD_TreasureItem>>);
  FIELD(treasureTimes, int);
  FIELD(treasureCycle, int);
  FIELD(rewardTimes, int);
  FIELD(Map, List<Ref<SD_TreasureMap>>);
  FIELD(Reward, List<Ref<SD_TreasureReward>>);
};

}  // namespace game
