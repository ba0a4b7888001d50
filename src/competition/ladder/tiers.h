// The tiers of the ladder, and what a season brings in each.
#pragma once

#include "data/seeds/competition.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// The player's own tier above the season's countdown; Started needs role and its myLadder to be
// loaded.
class LadderInfomationOwn2 : public Component {
  TYPE(LadderInfomationOwn2, Component)
  FIELD(listView, Ptr<ListView>);
  FIELD(金币奖励, Ptr<Text>);
  // Its owner's parent is hidden below the level LadderRules::kOrangeFrom.
  FIELD(橙钻奖励, Ptr<Text>);
  FIELD(奖杯数量, Ptr<Text>);
  FIELD(我的杯段, Ptr<Text>);
  FIELD(赛季剩余时间, Ptr<Text>);
  FIELD(icon, Ptr<ImageGroupUI>);
  FIELD(赛季剩余时间提示, Ptr<Text>);
  static void Show();
  void Started() override;
  void Frame() override;
  ACTION(OnClose);
};

class LadderInfomationOwn2ListItem : public ListRow<SD_Ladder> {
  TYPE(LadderInfomationOwn2ListItem, ListViewItem)
  FIELD(icons, Ptr<ImageGroupUI>);
  FIELD(nameText, Ptr<Text>);
  FIELD(cupRange, Ptr<Text>);
  // In the order top 1, top 10, top 50, top 100 and the rest; entries past the fifth stay
  // untouched.
  FIELD(text奖励钻石, List<Ptr<Text>>);
  void Refresh() override;
};

}  // namespace game
