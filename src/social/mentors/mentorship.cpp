/*
 * Answers questions about masters and disciples from the relations stored in the player's role,
 * and opens the screen that fits the player. In a relation uIdM is the master and uIdA the
 * disciple, and its status tells a present one from a graduated one. The checks read that list
 * anew at each call, so they are as fresh as the last reply that changed it; Show师徒 therefore asks
 * the server before it chooses a screen. The chosen place and the search results live in one
 * object that hangs on the role.
 */
#include "social/mentors/mentorship.h"

#include "chat/messages/message_manager.h"
#include "core/calendar.h"
#include "core/due.h"
#include "core/save/game_save.h"
#include "data/player/building_manager.h"
#include "data/player/rows.h"
#include "data/player/task_manager.h"
#include "data/rules/mentors.h"
#include "data/seeds/building_type.h"
#include "data/seeds/rewards.h"
#include "data/seeds/social.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "social/mentors/master_form.h"
#include "social/mentors/select_master.h"
#include "social/mentors/study_form.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(RewardM, "RewardM")
REGISTER(DataManager_Mentorship, "DataManager_Mentorship")
SCREEN(MentorUI, [](const Argument&) { DataManager_Mentorship::Show师徒(); })
NEWS(MentorUI, [] {
  // NoteShown writes the time that is compared here, so opening a mentor screen that calls it
  // affects this reminder.
  return DataManager_Mentorship::IsNeed显示小助手() && IsDue(MainData::gameSave()->师徒显示时间, kDay);
})
NEWS(HasMaster, [] { return !DataManager_Mentorship::Get当前的师傅().IsNone(); })

namespace {

// GetDisciple compares its type argument with these numbers directly, so its 1 and 2 must stay
// equal to the status values.
enum Status { kCurrent = 1, kGraduated };

int Me() {
  return MainData::role->uId;
}

}  // namespace

// Made at first use and kept by the role, so MainData::role must exist, and another role object
// starts with its own empty selection.
DataManager_Mentorship* DataManager_Mentorship::instance() {
  Ref<DataManager_Mentorship>& own = MainData::role->dm_Mentorship;
  if (!own) own = New<DataManager_Mentorship>();
  return own.Get();
}

// --- rules ---

const SD_Mentor& DataManager_Mentorship::Rules() {
  // A stand-by set of rules for absent or incomplete seeds: callers index ALv[0] and ALv[1] and
  // follow Chushi without checking.
  static const Ref<SD_Mentor> none = [] {
    auto rules = New<SD_Mentor>();
    rules->ALv = {0, 0};
    rules->Chushi = New<SD_MentorChushi>();
    return rules;
  }();
  const Ref<SD_Mentor>& rules = MainData::sd_allseeds()->Mentor();
  return rules && rules->Chushi && rules->ALv.Count() > 1 ? *rules : *none;
}

const List<Ref<RewardM>>& DataManager_Mentorship::s_Chushi_RewardM() {
  // The steps are built once; later calls return the same list.
  if (_s_Chushi_RewardM) return _s_Chushi_RewardM;
  _s_Chushi_RewardM.Ensure();
  for (auto [effort, reward] : Rules().Chushi->rewardM) {
    auto step = New<RewardM>();
    step->needNulizhi = effort;
    step->reward = reward;
    _s_Chushi_RewardM.Add(step);
  }
  // Get出师时师父的钻石奖励 relies on this ascending order.
  _s_Chushi_RewardM.Sort([](const auto& a, const auto& b) { return a->needNulizhi < b->needNulizhi; });
  return _s_Chushi_RewardM;
}

int DataManager_Mentorship::Get出师时师父的钻石奖励(int nulizhi) {
  int diamonds = 0;
  for (const Ref<RewardM>& step : s_Chushi_RewardM()) {
    // The last step reached replaces the earlier ones, they aren't added up: with steps at 10, 20
    // and 30, an effort of 25 gives the diamonds of step 20. Below the first step the result is 0.
    if (step->needNulizhi <= nulizhi) diamonds = step->reward->Diamond;
  }
  return diamonds;
}

// --- the player's relations ---

const Map<int, Ref<TD_MentorShip>>& DataManager_Mentorship::myMentorshipList() {
  return MainData::role->myMentorShip.Ensure();
}

Ref<TD_MentorShip> DataManager_Mentorship::GetMaster(bool cur) {
  for (auto [id, ship] : myMentorshipList()) {
    // The list can hold other people's relations, so the player's own id has to match as well as
    // the status.
    if (ship->uIdA == Me() && ship->status == (cur ? kCurrent : kGraduated)) return ship;
  }
  return nullptr;
}

List<Ref<TD_MentorShip>> DataManager_Mentorship::GetDisciple(int type) {
  auto disciples = List<Ship>::NewEmpty();
  for (auto [id, ship] : myMentorshipList()) {
    // Type 0 takes any status; a type above 2 finds nothing.
    if (ship->uIdM == Me() && (type == 0 || (type <= kGraduated && ship->status == type)))
      disciples.Add(ship);
  }
  return disciples;
}

// With cur false only a graduated relation counts, not a present one.
bool DataManager_Mentorship::Is我的师傅(int uid, bool cur) {
  for (auto [id, ship] : myMentorshipList()) {
    if (ship->uIdM == uid && ship->uIdA == Me() && ship->status == (cur ? kCurrent : kGraduated)) return true;
  }
  return false;
}
bool DataManager_Mentorship::Is我的徒弟(int uid, bool cur) {
  for (auto [id, ship] : myMentorshipList()) {
    if (ship->uIdA == uid && ship->uIdM == Me() && ship->status == (cur ? kCurrent : kGraduated)) return true;
  }
  return false;
}

void DataManager_Mentorship::SettleRequests() {
  SystemMessageManager& messages = *MainData::role->MessageManager()->systemMessageManager;
  // Applications from people who are disciples by now are settled one by one, by their id.
  for (const Ship& ship : Get当前徒弟()) messages.Settle(SystemMessageType::拜师申请, ship->uIdA);
  bool hasTaught = GetDisciple(0).Count() > 0;
  // Offers from masters are settled all together, once the player has had a disciple or a master.
  if (hasTaught || Get当前的师傅() || Get以前的师傅()) messages.Settle(SystemMessageType::收徒申请);
}

bool DataManager_Mentorship::Is我该出师了() {
  return MainData::role->level >= MentorshipRules::kGraduatesAt;
}

// The list also holds relations of others whom the player has looked at.
bool DataManager_Mentorship::Is师傅() {
  bool hasOwn = false;
  for (auto [id, ship] : myMentorshipList()) {
    // Any disciple, present or graduated, makes the player a master at once, even if the player
    // still has a master.
    if (ship->uIdM == Me() || (ship->uIdA == Me() && ship->status == kGraduated)) return true;
    hasOwn |= ship->uIdA == Me();
  }
  // The level decides only for a player without relations of their own; a present disciple stays
  // one whatever the level.
  return !hasOwn && MainData::role->level >= Rules().Chushi->Lv;
}

// Both ends of the level range are included: with ALv {10, 20}, users of level 10 and 20 both
// pass. A player who still has a master can't take disciples.
bool DataManager_Mentorship::Is可收其为徒(const GD_Role& user) {
  const SD_Mentor& rules = Rules();
  return user.uId != Me() && !Get当前的师傅() && MainData::role->level >= rules.MLv &&
         user.level >= rules.ALv[0] && user.level <= rules.ALv[1] &&
         Get当前徒弟个数() < MentorshipRules::kDisciples && !Is我的徒弟(user.uId, true);
}

// One level divides the two sides: if MLv is 30, a player of level 29 may ask a user of level 30,
// but a player of level 30 may ask nobody.
bool DataManager_Mentorship::Is可拜其为师(const GD_Role& user) {
  int masters = Rules().MLv;
  return user.uId != Me() && MainData::role->level < masters && user.level >= masters && !Get当前的师傅() &&
         !Is我的师傅(user.uId, true);
}

bool DataManager_Mentorship::IsNeed显示小助手() {
  return BuildingManager::GetmybIdBuildingFirstByBid(Building_驯兽师学堂) != 0 &&
         MainData::role->level >= Rules().ALv[0];
}

// --- tasks ---

namespace {

// On the island: tasks look at the mentorship whenever the player comes home.
class MentorshipReports : public Component {
  TYPE(MentorshipReports, Component)
  void Enabled() override {
    // Another player's island must not report progress.
    if (!MainData::role || !FarmWorldView::IsMyHome()) return;
    const Ref<TaskManager>& tasks = MainData::role->TaskManager();
    using Mentors = DataManager_Mentorship;
    // A graduation counts for either side, the master's or the disciple's.
    if (Mentors::Get已出师的徒弟().Count() > 0 || Mentors::Get以前的师傅()) tasks->Progress_Graduate();
    tasks->Progress_MentorMorality();
    Mentors::SettleRequests();  // those settled while the player was away
  }
};

REGISTER(MentorshipReports, "MentorshipReports")

}  // namespace

// --- screens ---

void DataManager_Mentorship::Show师徒() {
  Ask(New<UL_villagecp_mentor_getMyMentorShip>(),
      [] {
        // The order matters: a player who has both a disciple and a master gets the master's
        // screen. As any reply will do, a refused request still opens a screen, from the relations
        // already stored.
        if (Is师傅())
          MasterForm::Show();
        else if (Get当前的师傅())
          StudyForm::Show();
        else
          SelectMasterForm::Show();
      },
      {.on = On::AnyReply});
}

void DataManager_Mentorship::NoteShown() {
  MainData::gameSave()->师徒显示时间 = MainData::EndOfTodayInt();
  MainData::gameSave()->Save();
}

}  // namespace game
