// The kinds of cells and blessings of the treasure boards, by the numbers of layouts, saves and tables.
#pragma once

namespace game {

enum TreasureMapGridType {
  TREASUREMAP_GRID_TYPE_空,
  TREASUREMAP_GRID_TYPE_起点,
  TREASUREMAP_GRID_TYPE_BOSS,
  TREASUREMAP_GRID_TYPE_怪,
  TREASUREMAP_GRID_TYPE_BUFF,
  TREASUREMAP_GRID_TYPE_随机,
  TREASUREMAP_GRID_TYPE_恢复,
  TREASUREMAP_GRID_TYPE_陷阱,
  TREASUREMAP_GRID_TYPE_传送门,
  TREASUREMAP_GRID_TYPE_小钱箱,  // the first of the boxes
  TREASUREMAP_GRID_TYPE_声望宝箱 = 23,
  TREASUREMAP_GRID_TYPE_终极宝箱,
  TREASUREMAP_GRID_TYPE_魔物,
  TREASUREMAP_GRID_TYPE_精灵球宝箱,
  TREASUREMAP_GRID_TYPE_出口,
  TREASUREMAP_GRID_TYPE_血脉宝箱,
  TREASUREMAP_GRID_TYPE_COUNT
};

// Holds a reward that is picked from five boxes.
inline bool IsRewardBox(int type) {
  return (type >= TREASUREMAP_GRID_TYPE_小钱箱 && type <= TREASUREMAP_GRID_TYPE_声望宝箱) ||
         type == TREASUREMAP_GRID_TYPE_精灵球宝箱 || type == TREASUREMAP_GRID_TYPE_血脉宝箱;
}

enum TreasureMapBuffType {
  TreasureMapBuff_type_加钱,
  TreasureMapBuff_type_加无敌,
  TreasureMapBuff_type_加经验,
  TreasureMapBuff_type_加血上限,
  TreasureMapBuff_type_加普攻,
  TreasureMapBuff_type_加法攻,
  TreasureMapBuff_type_加绝攻,
  TreasureMapBuff_type_加普防,
  TreasureMapBuff_type_加法防,
  TreasureMapBuff_type_加绝防,
  TreasureMapBuff_type_加气势,
  TreasureMapBuff_type_加暴击,
  TreasureMapBuff_type_加闪避,
  TreasureMapBuff_type_加格档,
  TreasureMapBuff_type_加破击,
  TreasureMapBuff_type_加韧性,
  TreasureMapBuff_type_加命中,
  TreasureMapBuff_type_加必杀,
  TreasureMapBuff_COUNT
};

enum TreasureMapDirection { DIRECT_NONE = -1, DIRECT_S, DIRECT_E, DIRECT_N, DIRECT_W };

// In saves a cell is its kind's number, or that of the blessing or treasure in it.
constexpr int kFirstBlessing = 100, kFirstTreasure = 42100;
constexpr int kWithoutNumber = 999;  // the value of a blessing that names none

constexpr int TreasureMap_MAPID_起始ID = 421;
constexpr int TreasureMap_item_id_遥控色子 = 601, TreasureMap_item_id_生命全满 = 602,
              TreasureMap_item_id_全体复活 = 603;

}  // namespace game
