// Setting, changing and entering the security code.
//
//   if (!InputSecurityCodeForm::TryCheck()) return;   // the player enters it, and then tries again
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class InputField;
class Text;
class Toggle;
}  // namespace engine

namespace game {

class SecurityForm : public Component {
  TYPE(SecurityForm, Component)
  std::function<void()> onComplete;
  ACTION(Btn_关闭);

 protected:
  void Submit(const String& oldCode, const String& newCode, const String& phone, const String& email);
};

class SetSecurityCodeForm : public SecurityForm {
  TYPE(SetSecurityCodeForm, SecurityForm)
  FIELD(安全码, Ptr<InputField>);
  FIELD(重复安全码, Ptr<InputField>);
  FIELD(手机号, Ptr<InputField>);
  FIELD(电子邮箱, Ptr<InputField>);
  static void Show(std::function<void()> onComplete);
  static bool 检查安全码是否合法(const String& code);  // says what is wrong with it
  ACTION(Btn_确定);
};

class ResetSecurityCodeForm : public SecurityForm {
  TYPE(ResetSecurityCodeForm, SecurityForm)
  FIELD(手机号, Ptr<InputField>);
  FIELD(旧安全码, Ptr<InputField>);
  FIELD(新安全码, Ptr<InputField>);
  FIELD(重复安全码, Ptr<InputField>);
  static void Show(std::function<void()> onComplete);
  ACTION(Btn_确定);
};

class InputSecurityCodeForm : public Component {
  TYPE(InputSecurityCodeForm, Component)
  FIELD(安全码, Ptr<InputField>);
  FIELD(记住安全码, Ptr<Toggle>);
  FIELD_SET(need提醒, true, bool);
  std::function<void()> callBack_closed;

  static void Show(std::function<void()> closed, bool remember);
  static bool TryCheck();
  static void 切换自动保存();  // remembering begins once the code was entered
  ACTION(Btn_确定);
  ACTION(Btn_关闭);

 private:
  void 开始验证安全码();
};

// The page of the settings.
class SettingSCodeListView : public Component {
  TYPE(SettingSCodeListView, Component)
  FIELD(toggle_记住安全码, Ptr<Toggle>);
  FIELD(text_安全码说明, Ptr<Text>);
  FIELD(obj_记住安全码, Ptr<Node>);
  FIELD(设置, Ptr<Node>);  // the button
  ACTION(Btn_设置);
  ACTION(Btn_切换自动保存);
  void Started() override { InitBar(); }
  void Frame() override;

 private:
  void InitBar();
};

}  // namespace game
