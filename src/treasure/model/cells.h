// The cells of a treasure board. A cell says whether a walk that passes stops there, and what happens to
// those who stay. The kinds differ in how they are used up:
//
//   once      acts on the first stay only
//   fight     acts until the enemy is gone
//   fixed     always acts
#pragma once

#include "core/bon/bon.h"
#include "core/game.h"
#include "treasure/model/kinds.h"

namespace game {

class SD_TreasureReward;
class TreasureMap;

class TreasureMapGrid : public Object {
 public:
  TreasureMap* ownerMap = nullptr;
  int type = 0;
  int roadType = 0;  // 0: no part of the road
  int gridX = 0, gridY = 0;
  int stayTimes = 0;  // walks that ended here
  int index = -1;     // on the board, row after row

  // Throws for a kind that does not exist.
  static Ref<TreasureMapGrid> CreateGrid(int type, int roadType);
  // From its entry in a save, such as "42105" or "-105:3000".
  static Ref<TreasureMapGrid> CreateGridByInfo(std::string_view gridInfo);
  static void Construct(TreasureMapGrid& grid, const BonDocument& data);
  // Another kind in the place of a cell.
  static Ref<TreasureMapGrid> CloneBaseInfo(int newGridType, const TreasureMapGrid& oldGrid);

  // What only this kind has, in a board's layout.
  virtual void ConstructCutomData(const BonDocument& data) {}
  virtual BonDocument GetCustomJSONData() const { return {}; }
  String GetGridSaveContext() const;  // none for an empty cell
  virtual void SetActive(bool active) { stayTimes = active ? 0 : 1; }
  virtual bool IsActive() const { return stayTimes < 1; }
  bool IsBlock() const { return type == TREASUREMAP_GRID_TYPE_空; }
  virtual void ExecuteWhenStay() = 0;  // defined in board/stays.cpp
  virtual bool ExecuteWhenPass() const { return false; }
  // The row of its reward; a random cell's is that of its hidden kind.
  Ref<SD_TreasureReward> RewardSeed() const;

 protected:
  virtual String SaveText() const;  // without the sign of a used cell
};

class TreasureMapGrid_Null : public TreasureMapGrid {
 public:
  void SetActive(bool) override {}
  bool IsActive() const override { return true; }
  void ExecuteWhenStay() override {}
};

class TreasureMapGrid_Start : public TreasureMapGrid_Null {
 public:
  void ExecuteWhenStay() override;
  bool ExecuteWhenPass() const override { return true; }
};

class TreasureMapGrid_Portal : public TreasureMapGrid_Null {
 public:
  int sendToGridX = 0, sendToGridY = 0;
  void ConstructCutomData(const BonDocument& data) override;
  BonDocument GetCustomJSONData() const override;
  void ExecuteWhenStay() override;
  bool ExecuteWhenPass() const override { return true; }
};

// Its layout names a target, too, though it leads out.
class TreasureMapGrid_OutWay : public TreasureMapGrid_Portal {
 public:
  void ExecuteWhenStay() override;
};

// A monster lets walkers pass; a fiend and a boss don't.
class TreasureMapGrid_Fight : public TreasureMapGrid {
 public:
  bool killed = false;
  void SetActive(bool active) override { killed = !active; }
  bool IsActive() const override { return !killed; }
  void ExecuteWhenStay() override;
  bool ExecuteWhenPass() const override { return type != TREASUREMAP_GRID_TYPE_怪 && !killed; }
};

class TreasureMapGrid_Buff : public TreasureMapGrid {
 public:
  int buffType, buffParam;
  TreasureMapGrid_Buff();  // draws one
  static int GetBuffType();
  static int GetBuffParam(int buffType);
  static String GetBuffText(int buffType, int param);  // none for an unknown one
  void ExecuteWhenStay() override;

 protected:
  String SaveText() const override;
};

class TreasureMapGrid_Random : public TreasureMapGrid {
 public:
  int gridType;              // what it turns out to be
  TreasureMapGrid_Random();  // draws it from the current stage's map
  void ExecuteWhenStay() override;

 protected:
  String SaveText() const override;
};

class TreasureMapGrid_Renew : public TreasureMapGrid {
 public:
  void ExecuteWhenStay() override;
};

class TreasureMapGrid_Trap : public TreasureMapGrid {
 public:
  void ExecuteWhenStay() override;
};

class TreasureMapGrid_Box : public TreasureMapGrid {
 public:
  void ExecuteWhenStay() override;
};

class TreasureMapGrid_DayliyBox : public TreasureMapGrid {
 public:
  void ExecuteWhenStay() override;
  bool ExecuteWhenPass() const override { return true; }
};

}  // namespace game
