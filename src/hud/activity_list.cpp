/*
 * Keeps the set of running events and feeds it to the main screen's list. Activities::Refresh adds
 * events whose time has come and rebuilds the rows only on a change, while RefreshSouvenirs alone
 * adds or removes the souvenirs. Both share the set running and the flag isNew, which Clear
 * resets. Each row looks its event up in kActivities for name, colour, picture and screen.
 */
#include "hud/activity_list.h"

#include <algorithm>
#include <set>

#include "core/lng.h"
#include "core/main_data.h"
#include "data/seeds/server_config.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "res/res2.h"
#include "ui/screens.h"

namespace game {

REGISTER(ActivityHelper, "ActivityHelper")
REGISTER(ActivityListItem, "ActivityListItem")

namespace {

struct Activity {
  ActivityType type;
  const char* text;
  int colour;
  // A pointer to the method that reads this event's times out of the server's configuration.
  ActivityTimeInfo (SD_AllSeeds2::*window)();  // none: the festival's souvenirs have a table of their own
  const char* screen;
};
// Rows are found by kActivities[int(type)], so their order must match the enum ActivityType; a new
// event goes to the same place in both.
const Activity kActivities[] = {
    {ActivityType::抓猫, "UI.怪兽抓抓乐", 2, &SD_AllSeeds2::activityTimeInfo_抓猫, "MiniGame001"},
    {ActivityType::挖矿, "UI.宝藏挖挖乐", 1, &SD_AllSeeds2::activityTimeInfo_挖矿, "MiniGame002"},
    {ActivityType::地图活动怪, "UI.发现神秘怪兽", 0, &SD_AllSeeds2::activityTimeInfo_地图活动怪,
     "SubScreen_Map"},
    {ActivityType::节日纪念品, "UI.节日纪念品", 3, nullptr, "SouvenirForm"},
    {ActivityType::冲级排行榜, "UI.排行榜", 4, &SD_AllSeeds2::activityTimeInfo_冲级排行榜, "LevelRankUI"},
    {ActivityType::藏宝阁, "UI.藏宝阁", 5, &SD_AllSeeds2::activityTimeInfo_藏宝阁, "TreasureMap"},
};

Ref<SD_Souvenir> Souvenirs() {
  // The opening times may be absent, and then there are no souvenirs either.
  const auto& times = MainData::sd_allseeds2->openingTime;
  return times ? times->Souvenir : nullptr;
}

ActivityTimeInfo WindowOf(const Activity& activity) {
  if (activity.window) return (*MainData::sd_allseeds2.*activity.window)();
  ActivityTimeInfo window;
  if (Ref<SD_Souvenir> souvenirs = Souvenirs()) {
    window.startTime = souvenirs->Start;
    window.endTime = souvenirs->End;
  }
  return window;
}

// Being ordered, the set lists the events in the order of the enum, whichever began first.
std::set<ActivityType> running;
// Makes the next Refresh rebuild the rows even if no event has begun.
bool isNew = true;

}  // namespace

void Activities::Clear() {
  running.clear();
  isNew = true;
}

// An event that has begun stays listed until the main screen is made again.
void Activities::Refresh(ListView* list) {
  if (!list || !list->Owner().IsActive()) return;
  int now = MainData::ServerTimeInt();
  bool changed = list->dataSource.IsNone() || std::exchange(isNew, false);
  for (const Activity& each : kActivities) {
    // Souvenirs have no window here and are left to RefreshSouvenirs; events whose screen does not
    // exist are not offered.
    if (!each.window || !HasScreen(each.screen)) continue;
    ActivityTimeInfo window = WindowOf(each);
    // The end is exclusive: a window from 100 to 200 runs at 100 and no longer at 200. The
    // insertion reports true only for an event that was not listed yet.
    if (window.startTime <= now && now < window.endTime) changed |= running.insert(each.type).second;
  }
  if (!changed) return;
  auto rows = List<Ref<ActivityHelper>>::NewEmpty();
  for (ActivityType type : running) {
    auto row = New<ActivityHelper>();
    row->type = type;
    rows.Add(row);
  }
  list->SetDataSource(rows);
}

void Activities::RefreshSouvenirs() {
  Ref<SD_Souvenir> souvenirs = Souvenirs();
  int now = MainData::ServerTimeInt();
  // An empty stock counts as not running, even within the dates.
  bool runs = souvenirs && souvenirs->Start <= now && now < souvenirs->End && souvenirs->Items.Count() > 0;
  runs ? void(running.insert(ActivityType::节日纪念品)) : void(running.erase(ActivityType::节日纪念品));
  isNew = true;
}

void ActivityListItem::Refresh() {
  const Activity& activity = kActivities[int(data->type)];
  ActivityTimeInfo window = WindowOf(activity);
  endTime = window.endTime;
  // Makes the next frame write the time at once, since a reused row may still show another
  // event's.
  c = 0;
  // A name sent by the server goes before the built-in text.
  text_actName->SetText(window.actName.IsNone() ? Lng::GetText(activity.text) : window.actName);
  if (activity.colour < colors.Count()) image_ColorBg->colour = colors[activity.colour];
  图标->SetPicture(Res2::Load<Sprite>(Concat("UI/Activity/", int(data->type), ".png")));
}

void ActivityListItem::Frame() {
  constexpr int kPause = 5;
  if (!data) return;
  // The time is written in one frame and left alone for the next five, so it is formatted in every
  // sixth.
  if (c > 0) {
    --c;
    return;
  }
  c = kPause;
  // An event that is over can still be listed, so the time left stops at 0.
  int left = std::max(0, endTime - MainData::ServerTimeInt());  // the next event may take a moment to arrive
  text_actTime->SetText(TimeUtil::GetTimeText_剩余n天_活动专用(left));
}

void ActivityListItem::Clicked() {
  OpenScreen(kActivities[int(data->type)].screen);
}

}  // namespace game
