// All achievements, with the grade that comes next and its reward.
#pragma once

#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "tasks/model/achievement.h"
#include "ui/lists/list_view.h"

namespace game {

class AchievementBoxNew : public Component {
  TYPE(AchievementBoxNew, Component)
  FIELD(成就列表, Ptr<ListView>);
  static void Show();
  ACTION(Btn_关闭);
  void Started() override;
};

class AchievementTaskListItemNew : public ListRow<AchievementTask> {
  TYPE(AchievementTaskListItemNew, ListViewItem)
  FIELD(text_Title, Ptr<Text>);
  FIELD(text_Desc, Ptr<Text>);
  FIELD(text_Reward, Ptr<Text>);
  FIELD(text_Num, Ptr<Text>);
  FIELD(stars, Ptr<Node>);  // one for each grade
  FIELD(进度, Ptr<Image>);
  FIELD(obj_奖励界面, Ptr<Node>);
  FIELD(完成, Ptr<Node>);
  FIELD(btn_领取, Ptr<Button>);
  void Refresh() override;
  ACTION(Btn_Clicked);

 private:
  bool clicked = false;  // the server is asked
};

}  // namespace game
