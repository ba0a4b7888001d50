// Past seasons of the ladder, and the reward that the last one left.
#pragma once

#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

constexpr int kTierZero = 10;  // tier n has the id 10 + n

class LadderInfomationRecordData : public Object {
  TYPE(LadderInfomationRecordData, Object)
  String date;
  int ladderId = 0;
  String rank, cup;

  // "2026-12-21,12,3,480|…": the latest first.
  static List<Ref<LadderInfomationRecordData>> Parse(const String& history);
};

class LadderInfomationRecord : public Component {
  TYPE(LadderInfomationRecord, Component)
  FIELD(listView, Ptr<ListView>);
  FIELD(obj_提示, Ptr<Node>);
  static void Show();
  void Started() override;
  ACTION(Btn_关闭);
};

class LadderInfomationRecordListItem : public ListRow<LadderInfomationRecordData> {
  TYPE(LadderInfomationRecordListItem, ListViewItem)
  FIELD(时间, Ptr<Text>);
  FIELD(段位, Ptr<Text>);
  FIELD(排名, Ptr<Text>);
  FIELD(杯数, Ptr<Text>);
  void Refresh() override;
};

// On the ladder's page that is shown before the new season.
class LadderRewardConfirm : public Component {
  TYPE(LadderRewardConfirm, Component)
  FIELD(text_联赛时间, Ptr<Text>);
  FIELD(text_联赛战场, Ptr<Text>);
  FIELD(text_联赛排名, Ptr<Text>);
  FIELD(text_联赛奖励, Ptr<Text>);
  FIELD(text_联赛奖励钻石量, Ptr<Text>);
  FIELD(imageGroup_联赛图标, Ptr<ImageGroupUI>);
  FIELD(text_联赛战场名, Ptr<Text>);
  FIELD(text_联赛奖杯, Ptr<Text>);
  FIELD(text_联赛奖杯数量, Ptr<Text>);
  FIELD(text_Tips, Ptr<Text>);
  void Enabled() override;
  void RefreshView();
};

}  // namespace game
