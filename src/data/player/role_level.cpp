// The player's level, the rewards that wait, and when the island will need a visit.
#include <algorithm>
#include <limits>

#include "core/text/split.h"
#include "data/days.h"
#include "data/player/activity.h"
#include "data/player/building.h"
#include "data/player/enable.h"
#include "data/player/mission.h"
#include "data/player/reward_info.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/buildings.h"
#include "data/seeds/rewards.h"
#include "data/seeds/server_config.h"
#include "data/seeds/tasks.h"

namespace game {

namespace {

// Means that nothing is due. As the largest int it gives way to any real time in std::min.
constexpr int kNever = std::numeric_limits<int>::max();

}  // namespace

int GD_Role::GetLocalDay(int date) {
  return ServersCalendar().DayOf(date);
}

Ref<LoginRewardItem> GD_Role::GetCurLoginRewardItem() const {
  const List<Ref<SD_LoginReward>>& rows = MainData::sd_allseeds2->loginReward;
  // Both days are counted in the server's calendar, so the day of registration is row 0 and two
  // midnights later row 2 is due, whatever the hour.
  int day = GetLocalDay(MainData::ServerTimeInt()) - GetLocalDay(registerDate);
  if (day < 0 || day >= rows.Count()) return nullptr;
  Ref<LoginRewardItem> item = New<LoginRewardItem>();
  item->data = rows[day];
  item->index = day;
  item->已领 = rows[day]->status != 0;
  return item;
}

std::vector<String> GD_Role::MyVipReward_EX() {
  std::vector<String> taken;
  for (std::string_view flag : Split(MyVipReward, ',')) {
    if (!flag.empty()) taken.emplace_back(flag);
  }
  // One flag per row of VipPrivilege: with four rows "1,1" becomes "1,1,0,0", and flags beyond the
  // rows are cut off. The result is written back, so even a question puts MyVipReward in this
  // form.
  taken.resize(size_t(MainData::sd_allseeds()->VipPrivilege().Count()), "0");
  std::string text;
  for (const String& flag : taken) text += Concat(text.empty() ? "" : ",", flag);
  MyVipReward = text;
  return taken;
}

void GD_Role::SetMyVipRewardGot(int lv) {
  std::vector<String> taken = MyVipReward_EX();
  // Levels count from 1, flags from 0: level 3 is taken[2]. Levels outside the table change no
  // flag.
  if (lv < 1 || size_t(lv) > taken.size()) return;
  taken[size_t(lv) - 1] = "1";
  std::string text;
  for (const String& flag : taken) text += Concat(text.empty() ? "" : ",", flag);
  MyVipReward = text;
}

bool GD_Role::VipRewardGot(int lv) {
  std::vector<String> taken = MyVipReward_EX();
  return lv >= 1 && size_t(lv) <= taken.size() && Trim(taken[size_t(lv) - 1]) == "1";
}

List<Ref<RewardInfo>> GD_Role::MyReward_EX() const {
  auto rewards = List<Ref<RewardInfo>>::NewEmpty();
  for (const Ref<TD_RewardPrivate>& reward : myReward) rewards.Add(New<RewardInfo>(reward));
  int now = MainData::ServerTimeInt();
  for (const Ref<TD_RewardEntire>& reward : reward_entire) {
    bool open = reward->startDateline <= now && now <= reward->endDateline;
    // A regDateline of 0 reaches everybody; 1000 reaches a player registered at 900 or 1000, but
    // not at 1100.
    bool forMe = reward->regDateline == 0 || reward->regDateline >= registerDate;
    if (open && forMe) rewards.Add(New<RewardInfo>(reward));
  }
  rewards.Sort(
      [](const Ref<RewardInfo>& a, const Ref<RewardInfo>& b) { return a->startDateline > b->startDateline; });
  return rewards;
}

bool GD_Role::月卡时间内() {
  GD_Role& player = *MainData::role;
  return player.Enable()->月卡()->Enabled() && player.mymcard &&
         player.mymcard->endTime >= MainData::ServerTimeInt();
}

int GD_Role::Get巢穴提醒时间() {
  int64_t first = kNever, now = MainData::ServerTimeInt();
  for (auto [id, habitat] : MainData::role->mybuildings) {
    Ref<SD_Building> seed = habitat->GetSeed();
    if (!seed || seed->bType != 2 || !habitat->IsConfirm()) continue;
    int64_t rate = habitat->money怪兽组每小时产量();
    rate += rate * habitat->influenceRatio / 100;
    // Keeps a habitat that earns nothing out of the divisions below.
    if (rate <= 0) continue;
    int64_t missing = int64_t(habitat->outputMoneyFull()) - habitat->GetBuildMoney();
    // Whole hours and the rest are worked out apart: 250 missing at 100 an hour is 2 * kHour + 50
    // * kHour / 100, two and a half hours, rounded down to the unit of the clock.
    first = std::min(first, now + missing / rate * kHour + missing % rate * kHour / rate);
  }
  return int(first);
}

// The earliest finishDate among the fields with an inputcId; one already past is returned as it
// is.
int GD_Role::Get农田提醒时间() {
  int first = kNever;
  for (auto [id, field] : MainData::role->mybuildings) {
    Ref<SD_Building> seed = field->GetSeed();
    if (seed && seed->bType == 4 && field->inputcId > 0) first = std::min(first, field->finishDate);
  }
  return first;
}

int GD_Role::奇书每日目标次数() const {
  const Ref<SD_DailyTarget>& targets = MainData::sd_allseeds()->DailyTarget();
  if (!targets || targets->showTime < 1) return 0;
  for (const Ref<SD_DailyTargetItem>& target : targets->items) {
    // The first target with this op decides, even if a later one has it too.
    if (target->op() == "upTech") return target->CurTimes();
  }
  return 0;
}

}  // namespace game
