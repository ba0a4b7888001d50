// The beast god's statue: what it gives, and whose statues may still be visited today. The server counts; its
// record is GD_Role::myWorship.
#pragma once

#include "core/game.h"
#include "data/seeds/worship.h"
#include "ui/lists/list_view_item.h"

namespace game {

class GD_Role;

// A player who visited a statue.
class DonateLogData : public ListViewItemDataDirtyable {
  TYPE(DonateLogData, ListViewItemDataDirtyable)
  DonateLogData() = default;
  explicit DonateLogData(int id) : uid(id) {}
  int uid = 0;
};

class DataManager_Worship : public Object {
  TYPE(DataManager_Worship, Object)
  static DataManager_Worship* instance();  // the player's own
  static void Forget();                    // its lists are read again

  // --- the statue of the island that is shown ---
  static int Get神像等级();  // -1 without one
  static int Get神像经验();
  static Ref<SD_WorshipItems> curSeed();
  static int get战斗祝福次数();
  static int get战斗加成比例();  // percent more experience while a blessing lasts

  // --- visiting the statues of others ---
  enum Check { 可瞻仰 = 0, 你没神像 = -1, 他没神像 = -2, 不是公会成员 = -3, 今日已瞻仰 = -4, 已达上限 = -5 };
  static bool is家里有神像();
  static bool Is公会成员(int uid);
  static int Get每天可瞻仰好友总数();
  static int get已瞻仰次数();
  static int get剩下可瞻仰神像尊数();
  static int get剩下参拜次数();
  bool is好友神像今日已参拜(int fuid);
  Check is初步判断好友可参拜(int fuid);
  Check is该好友家显示瞻仰(const GD_Role& role);
  String Get好友家拜神ErroText(const GD_Role& role);  // none when it may be visited
  static void NoteLookedUp(const String& vuId);       // after the server's answer

  using Log = List<Ref<DonateLogData>>;
  const Log& vuId();      // whose statues the player visited today
  const Log& vuIdFrom();  // members of the guild who visited the player's

 private:
  struct Ids {
    Log list;
    String text;  // that it was read from
    bool Update(const String& now);
  };
  Ids to, from;
};

}  // namespace game
