// The one holder of the client's global state: the logged-in account and player, the design tables, the
// identity map of merged records, and the server's clock.
//
// Clear ends a login. Members whose work needs a higher room are defined there.
#pragma once

#include <cstdint>
#include <deque>

#include "core/reflect/base_data.h"
#include "core/time_util.h"

namespace game {

class AccountSaveData;
class Base_Cmd;
class DataManager_RoleProtection;
class GameSave;
class GD_Role;
class GPSManager;
class SD_AllSeeds;
class SD_AllSeeds2;
class SD_Product;
class UserRoleSCode;

class MainData {
 public:
  static constexpr int VERSION = 30009;
  static constexpr const char* system = "Android";

  enum class LoginState { 没有登录, 正在登录, 已经登录 };
  enum class 跨天状态Enum {
    跨天状态_正常,
    跨天状态_等待指令发送,
    跨天状态_等待指令结束,
    跨天状态_等待切换窗体,
    跨天状态_等待跨天完成
  };

  static inline String lang = "zh-Hans";
  static inline String payBP = "KESTRIN";
  static inline String systemVer = "";
  static inline bool is高清 = false;
  static inline bool isError = false;  // while set, queued requests are thrown away
  static inline Ref<AccountSaveData> curAccount;
  static inline Ref<GD_Role> role;        // the player
  static inline Ref<GD_Role> othersRole;  // whose home is being visited
  static inline String auth;
  static inline List<Ref<SD_Product>> products;
  static inline Ref<SD_AllSeeds2> sd_allseeds2;  // never none once data/ is linked
  // Records that stay one object from log-in to log-out, by their Key.
  static inline Map<String, Ref<Base_Data>> cache = Map<String, Ref<Base_Data>>::NewEmpty();
  static inline std::deque<Ref<Base_Cmd>> cmds;
  static inline int64_t LoginDay = 0;  // local midnight that began the day of the last login or refresh
  static inline double fixTime = 0;    // server clock minus device clock
  static inline 跨天状态Enum 跨天状态 = 跨天状态Enum::跨天状态_正常;
  static inline Ref<GPSManager> gpsManager;
  static inline LoginState loginState = LoginState::没有登录;

  // Made and loaded when first asked for after a Clear.
  static Ref<GameSave> gameSave();
  static Ref<DataManager_RoleProtection> dataManager_RoleProtection();
  static Ref<UserRoleSCode> userRoleSCode();

  static const Ref<SD_AllSeeds>& sd_allseeds() { return m_allseeds; }
  static void SetSd_allseeds(Ref<SD_AllSeeds> seeds) { m_allseeds = std::move(seeds); }

  template <class T>
  static T* GetDataFromCache(const String& key) {
    return As<T>(cache.Get(key).Get());
  }
  static String GetIdentifyName(int id);  // of an item, currency or material; the number when unknown

  // Server time in Unix seconds. Days are the device's.
  static double ServerTime() { return TimeUtil::UnixTimestampNow() + fixTime; }
  static int ServerTimeInt() { return int(int64_t(ServerTime())); }
  static DateTime Now() { return TimeUtil::ToLocal(ServerTimeInt()); }
  static int StartOfTodayInt() { return StartOfDateInt(ServerTimeInt()); }
  static int EndOfTodayInt() { return int(TimeUtil::NextLocalMidnight(ServerTimeInt())); }
  static double EndOfTodayDouble() { return double(TimeUtil::NextLocalMidnight(ServerTimeInt())); }
  static int StartOfDateInt(int timestamp) { return int(TimeUtil::LocalMidnight(timestamp)); }
  static String TimeToStr(int timestamp);  // how long ago

  // Features ask before they act whether the day has just changed. It never holds them up.
  static bool IsKuaTian() { return false; }
  static void NextDayRefreshData(const std::function<void()>& = {}) {}
  static void 防沉迷() {}

  static void Clear();

 private:
  static void Forget(Object& record);  // clears its references to others
  static inline Ref<GameSave> _gameSave;
  static inline Ref<DataManager_RoleProtection> _dataManager_RoleProtection;
  static inline Ref<UserRoleSCode> _userRoleSCode;
  static inline Ref<SD_AllSeeds> m_allseeds;
};

}  // namespace game
