/*
 * Both functions look for a MessageBox on the panels that are children of gameUIRoot.
 */
#include "ui/boxes/open_question.h"

#include <algorithm>

#include "core/root/static_root.h"
#include "engine/draw/groups.h"
#include "ui/boxes/message_box.h"

namespace game {

bool IsQuestionOpen() {
  return std::ranges::any_of(StaticRoot::Instance()->gameUIRoot()->Children(),
                             [](Node* panel) { return panel->Get<MessageBox>() && panel->IsActive(); });
}

// Unlike IsQuestionOpen, this counts only questions that can be interacted with, and gives the
// highest order among them, never less than 0.
int OrderOfQuestions() {
  int highest = 0;
  for (Node* panel : StaticRoot::Instance()->gameUIRoot()->Children()) {
    if (panel->Get<MessageBox>() && CanvasGroup::IsInteractable(panel))
      highest = std::max(highest, Canvas::OrderOf(panel));
  }
  return highest;
}

}  // namespace game
