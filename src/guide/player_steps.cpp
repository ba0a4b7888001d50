// The player's name, and steps that only ask.
#include "guide/step.h"
#include "guide/steps.h"
#include "hud/rename.h"
#include "ui/boxes/message_box.h"

namespace game {

GuideStep GuideTaskAction_InputName() {
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", {}, {}, {{Opening(), 1}}},
      {1, "选中头像", {}, At("MenuView/名牌"), {{Shown("SubScreen_UserCardNew"), 2}}},
      {2, "选中改名按钮", {}, At("SubScreen_UserCardNew/Bar_EditNickName"), {{Shown("ChangeNameSex"), 4}}},
      {4, "选中中", {}, Everywhere(), {{Gone("ChangeNameSex"), 5}}},
      {5, "关闭空间", {}, At("SubScreen_UserCardNew/UI_按钮_关闭1"), {{Gone("SubScreen_UserCardNew"), kEnd}}},
  });
}

namespace {

// Something that calls back by itself.
class Asking : public TaskAction {
 public:
  Asking(ActionType type, std::function<void(Callback)> ask) : type_(type), ask_(std::move(ask)) {}
  ActionType Type() const override { return type_; }

 protected:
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
  return New<Asking>(TaskAction::ActionType::Message,
                     [=](auto done) { MessageBox::Show(title, text, done); });
}

}  // namespace game
