// The main screen's list of the events that are running, each with the time that is left of it.
#pragma once

#include "data/seeds/activity_time.h"
#include "ui/lists/list_view.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

enum class ActivityType { 抓猫, 挖矿, 地图活动怪, 节日纪念品, 冲级排行榜, 藏宝阁 };

class ActivityHelper : public ListViewItemDataDirtyable {
  TYPE(ActivityHelper, ListViewItemDataDirtyable)
  ActivityType type = ActivityType::抓猫;
};

class ActivityListItem : public ListRow<ActivityHelper> {
  TYPE(ActivityListItem, ListViewItem)
  FIELD(image_ColorBg, Ptr<Image>);
  FIELD(colors, List<Colour>);
  FIELD(图标, Ptr<Image>);
  FIELD(text_actName, Ptr<Text>);
  FIELD(text_actTime, Ptr<Text>);
  int endTime = 0;
  void Refresh() override;
  void Frame() override;
  ACTION(Clicked);

 private:
  int c = 0;  // frames until the time is written again
};

struct Activities {
  static void Refresh(ListView* list);
  static void RefreshSouvenirs();
  static void Clear();  // for another player
};

}  // namespace game
