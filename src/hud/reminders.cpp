/*
 * Collects the moments of which the player wants to be reminded and hands them to the phone.
 * Make提醒 schedules what All returns; All drops what is switched off, closed or without a moment,
 * and Make提醒Item fits the time. Two reminders go in whatever the settings say, after a week and
 * after fifteen days.
 */
#include "hud/reminders.h"

#include <limits>

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/breed.h"
#include "data/player/catching.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/server_config.h"

namespace game {

static constexpr int MAX_VALUE = std::numeric_limits<int>::max();

void QVLocalAndPushNotifiction::ScheduleNotificationWithItem(const QVToDoItem&) {}

QVToDoItem MakeReminder::Make提醒Item(int time, const String& text) {
  constexpr int kMorning = 9;
  int seconds = std::max(time, MainData::ServerTimeInt());
  int hour = (seconds / kHour + MainData::sd_allseeds2->timeZone) % 24;
  // Taking the local hour away gives local midnight, and nine hours are added to that. In time
  // zone 8, 18:30 UTC is 2:30 at night: 18 - 2 + 9 = 25, so 1:00 UTC on the next day, which is
  // 9:00 there.
  if (MainData::gameSave()->IS夜间不提醒 && hour < kMorning)
    seconds = (seconds / kHour - hour + kMorning) * kHour;
  QVToDoItem item;
  item.second = seconds;
  item.eventName = text;
  return item;
}

// The first egg to hatch, and its text.
static void AddEggs(std::vector<QVToDoItem>& items, GD_Role& me) {
  if (!me.myBreed) return;
  int first = MAX_VALUE, species = 0;
  for (const Ref<BreedCellItem>& cell : me.myBreed->BreedCellItems()) {
    // Only an earlier egg replaces the one found, so of two equal times the first cell counts.
    if (!cell->hasEgg || cell->hatchedTime >= first) continue;
    first = cell->hatchedTime;
    species = cell->petType;
  }
  Ref<SD_Pet> pet = MainData::sd_allseeds()->pet_map().Get(species);
  if (!pet) return;
  String text = Replace(Lng::GetText("Breed.孵化提醒模版"), "$0", MainData::GetIdentifyName(pet->pFamilyId));
  items.push_back(MakeReminder::Make提醒Item(first, text));
}

std::vector<QVToDoItem> MakeReminder::All() {
  const GameSave& save = *MainData::gameSave();
  GD_Role& me = *MainData::role;
  std::vector<QVToDoItem> items;
  auto add = [&](bool wanted, int time, const char* text) {
    // MAX_VALUE means that there is no moment to wait for.
    if (wanted && time != MAX_VALUE) items.push_back(Make提醒Item(time, Lng::GetText(text)));
  };
  auto isOpen = [&](const char* feature) { return me.Enable()->GetEnableInfoByName(feature)->Enabled(); };
  add(save.OpenRemind收钱, GD_Role::Get巢穴提醒时间(), "Building.巢穴收钱提醒");
  add(save.OpenRemind收粮, GD_Role::Get农田提醒时间(), "Building.巢穴收钱提醒");
  if (save.OpenRemind收蛋 && isOpen(Enable::ID_繁殖)) AddEggs(items, me);
  // Arguments are worked out before add looks at `wanted`, so the time needs its own check for a
  // missing record.
  add(save.OpenRemind魔力空间 && isOpen(Enable::ID_魔力空间) && me.myMagicSpace,
      me.myMagicSpace ? me.myMagicSpace->Get魔力提醒时间() : MAX_VALUE, "MagicSpace.魔力空间提醒");
  add(save.OpenRemind雷达 && me.myCatch, me.myCatch ? me.myCatch->cdEndTime : MAX_VALUE, "Map.提醒");
  if (me.mygacha) {
    // One reminder for all three: the earliest counts.
    int free = std::min({me.mygacha->freeTime1, me.mygacha->freeTime2, me.mygacha->freeTime3});
    add(save.OpenRemind猎人屋 && isOpen(Enable::ID_狩猎), free, "Gacha.提醒");
  }
  add(save.OpenRemind贸易站 && isOpen(Enable::ID_跑商) && me.myTrade,
      me.myTrade ? me.myTrade->endDate : MAX_VALUE, "Trade.跑商提醒");
  add(true, MainData::ServerTimeInt() + kWeek, "Main.7日提醒");
  add(true, MainData::ServerTimeInt() + 15 * kDay, "Main.15日提醒");
  return items;
}

void MakeReminder::Make提醒() {
  for (const QVToDoItem& item : All()) QVLocalAndPushNotifiction::ScheduleNotificationWithItem(item);
}

}  // namespace game
