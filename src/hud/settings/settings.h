// The settings window. Every switch takes effect and is saved at once.
#pragma once

#include "core/game.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/toggle.h"

namespace game {

class Setting : public Component {
  TYPE(Setting, Component)
  FIELD(listTrs, Ptr<Node>);  // the pages, in the order of the tabs
  static void Show();
  ACTION(Clicked, int page);
  ACTION(RemoveUI);
};

class SettingSystemListView : public Component {
  TYPE(SettingSystemListView, Component)
  FIELD(toggle_音乐, Ptr<Toggle>);
  FIELD(toggle_音效, Ptr<Toggle>);
  FIELD(inputField, Ptr<InputField>);
  FIELD(兑, Ptr<Button>);
  void Started() override;
  void Frame() override;
  ACTION(Toggle_音乐, bool on);
  ACTION(Toggle_音效, bool on);
  ACTION(Btn_退出);
  ACTION(Btn_兑换);
};

class SettingEfficiencyListView : public Component {
  TYPE(SettingEfficiencyListView, Component)
  FIELD(toggle_显示地面, Ptr<Toggle>);
  FIELD(toggle_显示建筑, Ptr<Toggle>);
  void Started() override;
  ACTION(Toggle_显示地面, bool on);
  ACTION(Toggle_显示建筑装饰, bool on);
};

// Which reminders the phone may show. The switches are named like the settings.
class SettingTipsListView : public Component {
  TYPE(SettingTipsListView, Component)
  void Started() override;
  ACTION(Toggle_通知, Node* row);
};

class SettingClearListView : public Component {
  TYPE(SettingClearListView, Component)
  ACTION(Btn_清楚消息记录);
};

}  // namespace game
