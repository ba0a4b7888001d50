// The player's name, and steps that only ask.
#include "core/main_data.h"
#include "data/player/role.h"
#include "guide/step.h"
#include "guide/steps.h"
#include "hud/rename.h"
#include "ui/boxes/message_box.h"

namespace game {

// Ends at once for a player who has a name, or has no card to choose one with.
GuideStep GuideTaskAction_InputName() {
  // To go on, a player needs both an empty name and at least one card. This runs on entering state
  // 0, and ending here skips that state's exits and pointing.
  auto begin = [](GuideTaskAction_Form& form) {
    if (!MainData::role->uName.IsEmpty() || MainData::role->Get改名卡数量() < 1) form.Go(kEnd);
  };
  // The numbers are labels that exits refer to, not positions, so the gap at 3 does no harm. State
  // 4 leaves the player free until the box is gone, whichever way it was closed.
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Opening(), 1}}},
      {1, "选中头像", {}, At("MenuView/名牌/头像"), {{Shown("SubScreen_UserCardNew"), 2}}},
      {2, "选中改名按钮", {}, At("SubScreen_UserCardNew/Bar_EditNickName"), {{Shown("ChangeNameSex"), 4}}},
      {4, "选中中", {}, Everywhere(), {{Gone("ChangeNameSex"), 5}}},
      {5, "关闭空间", {}, At("SubScreen_UserCardNew/UI_按钮_关闭1"), {{Gone("SubScreen_UserCardNew"), kEnd}}},
  });
  step->type = TaskAction::ActionType::InputName;
  return step;
}

namespace {

// Something that calls back by itself.
class Asking : public TaskAction {
 public:
  Asking(ActionType type, std::function<void(Callback)> ask) : type_(type), ask_(std::move(ask)) {}
  ActionType Type() const override { return type_; }

 protected:
  // There are no states to walk through: the step is over when ask_ calls back.
  void Action(const Callback& callBack_done) override { ask_(callBack_done); }

 private:
  const ActionType type_;
  const std::function<void(Callback)> ask_;
};

}  // namespace

GuideStep GuideTaskAction_InputSex() {
  return New<Asking>(TaskAction::ActionType::对话, [](auto done) { InputSex::Show(done); });
}
GuideStep GuideTaskAction_Message(const String& title, const String& text) {
  // The lambda runs after this function has returned, so [=] keeps copies of both strings, not the
  // references.
  return New<Asking>(TaskAction::ActionType::Message,
                     [=](auto done) { MessageBox::Show(title, text, done); });
}

// Calls done within Action itself, so the step is over before Action returns.
static GuideStep Nothing(TaskAction::ActionType type) {
  return New<Asking>(type, [](auto done) { done(); });
}
GuideStep GuideTaskAction_MoveCamera(int /*gridX*/, int /*gridY*/) {
  return Nothing(TaskAction::ActionType::移动镜头);
}
GuideStep GuideTaskAction_Task() {
  return Nothing(TaskAction::ActionType::Guide);
}
GuideStep GuideTaskAction_DragonAttack() {
  return Nothing(TaskAction::ActionType::Guide);
}

}  // namespace game
