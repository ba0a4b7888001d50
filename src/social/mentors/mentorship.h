// Masters and disciples: who is whose, and who may become one. The server decides every rule; what it knows
// of the player's relations is in GD_Role::myMentorShip and mentorUsers.
#pragma once

#include "core/main_data.h"
#include "data/player/mentorship.h"
#include "data/player/role.h"

namespace game {

class SD_Mentor;
class SD_Reward;

// What a master gets for a disciple's effort.
class RewardM : public Object {
  TYPE(RewardM, Object)
  int needNulizhi = 0;
  Ref<SD_Reward> reward;
};

class DataManager_Mentorship : public Object {
  TYPE(DataManager_Mentorship, Object)
  using Ship = Ref<TD_MentorShip>;
  static DataManager_Mentorship* instance();  // the player's own

  static constexpr int time搜索徒弟周期 = 10;  // seconds of a search for disciples
  int time搜索徒弟结束时间 = 0;
  List<Ref<GD_Role>> dataMasterSelector = List<Ref<GD_Role>>::NewEmpty();  // found by the last search
  List<Ship> dataApprenticeSelector = List<Ship>::NewEmpty();              // the master's places; none: free
  Ship disciple;                                                           // the chosen place

  // --- rules ---
  static const SD_Mentor& Rules();
  const List<Ref<RewardM>>& s_Chushi_RewardM();  // by effort; read once
  int Get出师时师父的钻石奖励(int nulizhi);

  // --- the player's relations ---
  static const Map<int, Ship>& myMentorshipList();
  static const Map<int, Ref<GD_Role>>& mentorUserList() { return MainData::role->mentorUsers; }
  static Ship GetMaster(bool cur);  // the present one, or the one from whom the player graduated
  static Ship Get当前的师傅() { return GetMaster(true); }
  static Ship Get以前的师傅() { return GetMaster(false); }
  static List<Ship> GetDisciple(int type);  // 0 all, 1 present ones, 2 graduated ones
  static List<Ship> Get当前徒弟() { return GetDisciple(1); }
  static List<Ship> Get已出师的徒弟() { return GetDisciple(2); }
  static int Get当前徒弟个数() { return Get当前徒弟().Count(); }
  static bool Is我的师傅(int uid, bool cur);
  static bool Is我的徒弟(int uid, bool cur);
  static void SettleRequests();  // removes messages with requests that can't be accepted any more
  static bool Is我该出师了();
  static bool Is师傅();
  static bool Is可收其为徒(const GD_Role& user);
  static bool Is可拜其为师(const GD_Role& user);
  static bool IsNeed显示小助手();

  static void Show师徒();   // the screen that fits
  static void NoteShown();  // today's reminder is done

 private:
  List<Ref<RewardM>> _s_Chushi_RewardM;
};

}  // namespace game
