// The plain list of achievements, and the notice about one. The main screen opens AchievementBoxNew in their
// place.
#pragma once

#include <functional>

#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "tasks/model/achievement.h"
#include "ui/lists/list_view.h"

namespace game {

class AchievementBox : public Component {
  TYPE(AchievementBox, Component)
  FIELD(成就列表, Ptr<ListView>);
  static void Show();
  void 领取(const Ref<AchievementTask>& achievementTask);
  ACTION(Btn_关闭);
  void Started() override;

 private:
  bool isClaiming = false;  // until the server has answered
};

class AchievementTaskListItem : public ListRow<AchievementTask> {
  TYPE(AchievementTaskListItem, ListViewItem)
  FIELD(achievementBox, Ptr<AchievementBox>);
  FIELD(背景, Ptr<Image>);
  FIELD(标题, Ptr<Text>);
  FIELD(目标, Ptr<Text>);
  FIELD(奖励, Ptr<Text>);
  FIELD(领取, Ptr<Button>);
  FIELD(完成, Ptr<Node>);
  FIELD(bgColor, Colour);   // of a goal that is reached
  FIELD(bgColor2, Colour);  // of any other
  void Refresh() override;
  ACTION(Button_领取_Clicked) { achievementBox->领取(data); }
};

class AchievementDoneBox : public Component {
  TYPE(AchievementDoneBox, Component)
  FIELD(内容, Ptr<Text>);
  FIELD(关闭按钮, Ptr<Node>);  // comes once the box has faded in
  static void Show(const Ref<AchievementTask>& achievementTask, std::function<void()> onClosed);
  void SetData(const AchievementTask& achievementTask, std::function<void()> closed);
  ACTION(Close);
  void Frame() override;

 private:
  std::function<void()> onClosed;
};

}  // namespace game
