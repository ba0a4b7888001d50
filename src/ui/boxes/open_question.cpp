#include "ui/boxes/open_question.h"

#include <algorithm>

#include "core/root/static_root.h"
#include "ui/boxes/message_box.h"

namespace game {

bool IsQuestionOpen() {
  return std::ranges::any_of(StaticRoot::Instance()->gameUIRoot()->Children(),
                             [](Node* panel) { return panel->Get<MessageBox>() && panel->IsActive(); });
}

}  // namespace game
