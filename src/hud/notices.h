// What the operators have to say to everybody, shown once after a login.
#pragma once

#include "data/player/mission.h"
#include "data/player/task_manager.h"
#include "engine/draw/text.h"
#include "engine/tree/routine.h"
#include "ui/lists/list_not_fixed.h"

namespace game {

class NoticeUI : public Component {
  TYPE(NoticeUI, Component)
  static constexpr const char* UI_PATH = "UI/Notice/NoticeUI";
  FIELD(list, Ptr<ListViewNotFixed>);
  static void Show();  // nothing when there is none now
  ACTION(OnClose);
  void Destroyed() override;

 private:
  static Routine ShowAtRest(List<Ref<TD_Notice>> notices);
  Ref<TaskManager> tasks;  // wait until it is closed
};

class NoticeListItemUI : public ListRow<TD_Notice> {
  TYPE(NoticeListItemUI, ListViewItem)
  FIELD(title, Ptr<Text>);
  FIELD(text, Ptr<Text>);
  void Refresh() override;
};

// Marks what is new, in the device's own writing.
class NewIcon : public Component {
  TYPE(NewIcon, Component)
  FIELD(中文, Ptr<Node>);
  FIELD(英文, Ptr<Node>);
  void Created() override;
};

}  // namespace game
