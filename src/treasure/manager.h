// The treasure game of the signed-in player: the way in, the stage in play and its save, the items, the
// prices.
#pragma once

#include "treasure/model/stage.h"

namespace game {

class SD_TreasureItem;
class SD_TreasureReward;

struct TreasureMapItemData {
  int id = 0;
  int leftCount = 0;
  int times今日已使用次数 = 0;  // in this stage
};

class DataManager_TreasureMap : public Object {
 public:
  static constexpr const char* goTweenTag = "TM";  // of all that moves on the board
  static constexpr int GAME_VER = 24;
  static DataManager_TreasureMap* instance();  // a new one for another player
  static void Show();                          // the choice of maps, or the stage that was left

  Ref<TreasureMap> curMapData;
  int index选中关卡ID = 0;
  String myStageSave;  // none: no stage was left unfinished
  std::vector<TreasureMapItemData> myItems;

  Ref<SD_TreasureMap> GetMapSeed(int mapID) const;
  Ref<SD_TreasureReward> GetRewardSeed(int mapId, int gridType) const;
  std::vector<int> GetRandomRewardID(int mapId) const;  // what fills the road of a fresh board
  int Get关卡可获得道具最大种数(int mapId) const;
  int GetRewardGridCount(int mapId) const;  // cells that its rewards fill
  int GetSpecifiedRewardCount(int mapId, int rewardType) const;
  int GetLeftRewardCount(int mapId) const;  // cells that the board in play has no room for

  int Get每天可进入藏宝阁的次数() const;
  int Get今日进入藏宝阁的次数() const;
  int Get剩余次数() const;
  int Get冷确倒计时() const;  // seconds; 0 or less: none
  void SetDateline(int time);
  List<int> sweepMapId() const;

  // Whether the last chest of a map was opened today.
  bool GetMapState(int mapid);
  void SetMapState(int mapid, bool passed);

  void RefreshItem();  // the free dice of a new stage
  void AddItem(int id);
  void UseItem(int id);
  void RestoreItem(int id, int uses) { myItems.push_back({id, 0, uses}); }
  int GetItemLeftTimes(int id) const;
  int Get道具已使用次数(int id) const;
  int GetPrice(int id) const;  // of the next use, in diamonds

  void CreateMap(int mapSeedID);
  void CreateMapWithFile();  // throws for a save that cannot be read
  void Clear地图本地存档() { myStageSave = nullptr; }
  bool is本地存档可用() const { return !myStageSave.IsEmpty(); }

  Vec2 GridToWorld(int gx, int gy) const;
  void SetPlayerOnCurGrid();

 private:
  TreasureMapItemData* Item(int id);
  std::vector<int> RewardKinds(int mapId) const;
  const TreasureMapItemData* Item(int id) const {
    return const_cast<DataManager_TreasureMap*>(this)->Item(id);
  }
  std::vector<std::pair<int, bool>> myMapStates;
  String _speReward;
  bool hasStates = false;
};

}  // namespace game
