// The task book: what the player does, what is offered, what is done, and all of it.
#pragma once

#include "data/player/task_manager.h"
#include "tasks/screens/task_info.h"
#include "ui/lists/list_view.h"

namespace game {

class TaskBox : public Component {
  TYPE(TaskBox, Component)
  FIELD(listView_已接任务, Ptr<ListView>);
  FIELD(listView_可接任务, Ptr<ListView>);
  FIELD(listView_历史任务, Ptr<ListView>);
  FIELD(listView_所有任务, Ptr<ListView>);
  static void Show();
  ACTION(Refresh_已接任务, bool enabled);
  ACTION(Refresh_可接任务, bool enabled);
  ACTION(Refresh_历史任务, bool enabled);
  ACTION(Refresh_所有任务, bool enabled);
  ACTION(Close);
  void Started() override { Refresh_已接任务(true); }
};

class TaskListItem : public ListRow<Task> {
  TYPE(TaskListItem, ListViewItem)
  FIELD(taskInfoUI, Ptr<TaskInfoUI>);
  FIELD(page正常, Ptr<Node>);
  FIELD(说明, Ptr<Text>);  // in place of the card when the next level is the goal
  void Refresh() override;
};

// Somebody on the island who has a task for the player; on the main screen.
class MenuNPCListItem : public ListRow<Task> {
  TYPE(MenuNPCListItem, ListViewItem)
  FIELD(头像, Ptr<Image>);
  void Refresh() override;
  ACTION(Clicked);
};

}  // namespace game
