// The card of a task: who gives it, what to do, what it brings, and the way there.
#pragma once

#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/tree/node.h"
#include "tasks/model/task.h"

namespace game {

class TaskInfoUI : public Component {
  TYPE(TaskInfoUI, Component)
  FIELD(NPC, Ptr<Image>);
  FIELD(NPCName, Ptr<Text>);
  FIELD(目的, Ptr<Text>);
  FIELD(奖励, Ptr<Text>);
  FIELD(说明, Ptr<Text>);
  FIELD(前往, Ptr<Node>);
  FIELD(领取, Ptr<Node>);
  FIELD(isNew, Ptr<Node>);

  void SetData(const Ref<Task>& shown);
  ACTION(Button_前往_Clicked);
  ACTION(Button_领取_Clicked);

 private:
  Ref<Task> task;
};

}  // namespace game
