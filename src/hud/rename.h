// Two small dialogs: a new name and sex, for a card from the bag; and the sex alone.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/toggle.h"

namespace game {

enum class SD_SexEnum : int;

class ChangeNameSex : public Component {
  TYPE(ChangeNameSex, Component)
  FIELD(label内容, Ptr<InputField>);
  FIELD(toggle_女, Ptr<Toggle>);
  FIELD(toggle_男, Ptr<Toggle>);
  std::function<void()> Callback_Closed;
  static void Show(std::function<void()> closed);
  void Started() override;
  ACTION(Callback_Btn_确实);
  ACTION(Close);
};

class InputSex : public Component {
  TYPE(InputSex, Component)
  FIELD(toggle_女, Ptr<Toggle>);
  FIELD(toggle_男, Ptr<Toggle>);
  std::function<void()> callBack_closed;
  static void Show(std::function<void()> closed);
  ACTION(Btn_确定);
  ACTION(Close);  // unanswered: the server may refuse
  void Dispose();
  void Started() override;
  void Destroyed() override;

 private:
  SD_SexEnum known{};  // to the server
};

}  // namespace game
