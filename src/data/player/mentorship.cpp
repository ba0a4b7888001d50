/*
 * Works out the state of one master and apprentice: whether today's lesson was given and accepted,
 * how many days were missed, and what effort and morality points have built up. Partners come from
 * the player's mentorUsers, and dates are set against the server time.
 */
#include "data/player/mentorship.h"

#include <algorithm>

#include "data/days.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/social.h"

namespace game {

REGISTER(TD_MentorShip, "kestrin.palu.data.gs.TD_MentorShip")

namespace {

Ref<GD_Role> Partner(int uId) {
  for (auto [id, user] : MainData::role->mentorUsers) {
    // Compares the user's own id and not the map key, and passes over empty entries.
    if (user && user->uId == uId) return user;
  }
  return nullptr;
}

int DaysMissed(int last) {
  // The day of the lesson itself is not missed: from the 3rd to the 6th is 3 days, so 2 were
  // missed. Below 1 there is no last time.
  return last < 1 ? 0 : LocalDaysBetween(last, MainData::ServerTimeInt()) - 1;
}

}  // namespace

Ref<GD_Role> TD_MentorShip::master() const {
  return Partner(uIdM);
}
Ref<GD_Role> TD_MentorShip::disciple() const {
  return Partner(uIdA);
}

bool TD_MentorShip::Is今日已传道() const {
  return cgStartDateline >= MainData::StartOfTodayInt();
}
bool TD_MentorShip::Is今日已接受传道() const {
  return cgSuccDateline >= MainData::StartOfTodayInt();
}
int TD_MentorShip::Get上一次连续旷工天数() const {
  return DaysMissed(cgStartDateline);
}
int TD_MentorShip::Get上一次连续旷课天数() const {
  return DaysMissed(cgSuccDateline);
}

int TD_MentorShip::Get努力值() const {
  Ref<GD_Role> apprentice = disciple();
  // Ten points a level, counted up to level 60: from 20 to 35 gives 150.
  return apprentice ? std::max(0, (std::min(60, apprentice->level) - levelStart) * 10) : 0;
}

// One point for the number of each level reached since the last claim, up to graduation.
int TD_MentorShip::Get累计师德() const {
  Ref<GD_Role> apprentice = disciple();
  const Ref<SD_Mentor>& rules = MainData::sd_allseeds()->Mentor();
  if (!apprentice || !rules || !rules->Chushi) return 0;
  int64_t from = levelLastMM == 0 ? levelStart : levelLastMM;
  int64_t to = std::min(rules->Chushi->Lv, apprentice->level);
  // Sums the levels after `from` up to `to`: from 10 to 13 it is 24 * 3 / 2 = 36, which is 11 + 12
  // + 13. The 64-bit operands leave room for the product before it is halved.
  return to <= from ? 0 : int((from + 1 + to) * (to - from) / 2);
}

bool TD_MentorShip::Is可以领取累计师德() const {
  const Ref<SD_Mentor>& rules = MainData::sd_allseeds()->Mentor();
  return rules && (MainData::ServerTimeInt() - dateline) / kDay >= rules->MinDays && Get累计师德() > 0;
}

}  // namespace game
