// A stage of the treasure game: the board, who walks on it, and the blessings picked up on the way.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/object/collections.h"
#include "treasure/model/cells.h"

namespace game {

class SD_Pet;
class SD_TreasureMap;
class TD_Pet;

// A pet counts as down below 2 points of life; nothing on the board kills one.
class TreasureMapPetInfo : public Object {
  TYPE(TreasureMapPetInfo, Object)
  int hp = 0, hpMax = 0;
  int myPid = 0;
  int hpBackup = 0;
  int index = 0;  // in the formation
  Ref<SD_Pet> seed;
  void Construct(TD_Pet& pet);
  void FallBlood(int value) { hp = std::max(1, hp - value); }
  static bool IsDown(int hp) { return hp < 2; }
  bool IsDown() const { return IsDown(hp); }
};

class TreasureMapBuff : public Object {
  TYPE(TreasureMapBuff, Object)
  int type = 0;   // TreasureMapBuffType
  int param = 0;  // ten-thousandths, charges or points
  TreasureMapBuff() = default;
  TreasureMapBuff(int type, int param) : type(type), param(param) {}
};

struct TreasureMapNextGridInfo {
  Ref<TreasureMapGrid> grid;
  int direct = DIRECT_NONE;
};

struct TreasureMapPlayerInfo {
  int x = 0, y = 0;  // of the marker on the board
  int direct = DIRECT_NONE;
  Ref<TreasureMapGrid> onGrid;
  void SetPos(Vec2 place) { x = int(place.x), y = int(place.y); }
};

class TreasureMap : public Object {
 public:
  Ref<SD_TreasureMap> seed;
  std::vector<std::vector<Ref<TreasureMapGrid>>> gridLines;  // rows
  List<Ref<TreasureMapPetInfo>> petInfos = List<Ref<TreasureMapPetInfo>>::NewEmpty();
  TreasureMapPlayerInfo player;
  List<Ref<TreasureMapBuff>> buffList = List<Ref<TreasureMapBuff>>::NewEmpty();  // one of a kind
  Ref<TreasureMapBuff> newBuff;                                                  // on its way into the list
  String text_消息;
  bool onRush = false, onDic = false;
  std::vector<int> list有效格;  // the server counts cells by their place in here

  void ConstructWithMapSeed(const Ref<SD_TreasureMap>& treasureMapSeed);
  // Throws for a text that is no save.
  bool ConstructWithFile(const String& file);
  String Save地图本地存档();

  Ref<TreasureMapGrid> GetGrid(int x, int y) const;  // none outside
  int GetSideGridCount() const { return int(gridLines.size()); }
  Ref<TreasureMapGrid> GetStartGrid() const;
  Ref<TreasureMapGrid> GetDailyBoxGrid() const { return FirstGrid(TREASUREMAP_GRID_TYPE_终极宝箱); }
  int GetSpecifiedGridCount(int gridType) const;  // on the road
  int GetRroadCount() const;
  int Count本关各种宝箱总数() const;
  int GetIndex有效格(int gx, int gy) const;

  // Where a walk can go on; the way back only from a dead end.
  std::vector<TreasureMapNextGridInfo> GetNextDirect() const;
  static int GetOpposite(int direct);
  TreasureMapNextGridInfo GetOppositeGrid(int direct) const {
    return GetNextGridByDirect(GetOpposite(direct));
  }
  TreasureMapNextGridInfo GetNextGridByDirect(int direct) const;

  static std::vector<Ref<TD_Pet>> GetFightingPet();  // by slot; none for an empty one
  void Check阵型检测与修复();
  String GetPetsInfo() const;
  bool FallBlood(int ratio100);  // true when all are down
  void SetBlood(int ratio100);   // until SetBloodReback
  void SetBloodReback();
  bool IsAllDied() const;
  std::vector<int> getFormationedHPs() const;
  void setFormationedHPs(const std::vector<int>& hps);  // by slot; -1 for an empty one

  void AddNewBuff();
  Ref<TreasureMapBuff> GetBuff(int type) const;
  Ref<TreasureMapBuff> GetBuff加无敌() const { return GetBuff(TreasureMapBuff_type_加无敌); }
  int GetRewardMoney(int money) const { return Raised(money, TreasureMapBuff_type_加钱); }
  int GetRewardExp(int exp) const { return Raised(exp, TreasureMapBuff_type_加经验); }

 private:
  int Raised(int amount, int buffType) const;
  Ref<TreasureMapGrid> FirstGrid(int type) const;  // row after row
  int CountGrids(const std::function<bool(const TreasureMapGrid&)>& counts) const;
  void TakePets();
  void Place(Ref<TreasureMapGrid> grid, int x, int y);
  void ReadCells(const std::vector<std::string_view>& entries);
  void SetList有效格();
};

}  // namespace game
