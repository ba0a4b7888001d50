// The rules and counters of the player's mine. The server says which ores a map holds; the client lays them
// out, and sends the whole map with every dig.
#pragma once

#include "data/seeds/activities.h"

namespace game {

class DataManager_Mine : public Object {
  TYPE(DataManager_Mine, Object)
  List<Ref<SD_MineItem>> mineSeedList;  // the table's own list, by level
  bool is正在发送挖掘指令 = false;
  bool is正在挖矿动画 = false;  // all ores at once are coming up

  static DataManager_Mine* instance();  // of the player
  bool LoadSeed();
  static int SortMindSeedByLevel(const Ref<SD_MineItem>& a, const Ref<SD_MineItem>& b);

  // --- the table's numbers ---
  int Get每图免费挖矿次数() const;
  int Get每图矿产种数() const;
  int Get一铲子基本价格() const;
  int Get一铲子加价() const;
  int Get_刷图价格() const;

  // --- counters ---
  int Get_当天重置次数() const;
  void Set当天重置次数(int times);
  void Add当天重置次数() { Set当天重置次数(Get_当天重置次数() + 1); }
  int Get_本图已挖矿次数() const;
  void Set本图已挖矿次数(int times);
  void Add本图已挖矿次数(int addTimes);  // also reports them to tasks and targets
  int Get_本图已获得矿种个数() const;    // while the mine is open: the ores that are still in it
  void Set本图已获得矿种个数(int count);
  void Add本图已获得矿种个数();

  // --- ores ---
  Ref<SD_MineItem> GetMineSeed(int mineID) const;
  int GetMineCount(int mineID) const;
  Ref<SD_MineItem> GetMineSeedNew(int mineID) const;  // as the server wrote it for this map
  int GetMineCountNew(int mineID) const;
  int GetMineNumber(int mineID) const;  // the first number above 0 that the server gave it
  bool MakeIsDouble() const;

  // --- prices, in diamonds ---
  int GetBuyMineTimesFBPrice() const;  // of the next dig
  int GetResetMapFBPrice() const;
  bool Is本日还可重置() const;
  int Get本日可重置次数() const;

  static String 编码(const String& text);
  static String 解码(const String& text);
  static String 编码File(const String& text);
  static String 解码File(const String& text);
};

}  // namespace game
