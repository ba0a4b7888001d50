// The trade station: sending a caravan out, calling it back, and what it brought.
#pragma once

#include "core/state_machine.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "engine/draw/text.h"
#include "engine/tween/tween.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/players/role_head.h"
#include "ui/players/shown_name.h"

namespace game {

class TradeUI : public FullScreenUI {
  TYPE(TradeUI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/Trade/TradeUI";
  enum class State { 无, 初始化, 等待跑商, 正在跑商, 等待领取 };
  FIELD(root, Ptr<Node>);  // hidden until the record has come
  FIELD(info, Ptr<Text>);
  FIELD(cur气球, Ptr<Node>);
  FIELD(pages, Ptr<ContentSwitcherUI>);  // before it leaves; afterwards
  FIELD(refreshRoot, Ptr<Node>);
  FIELD(btn派出巨舰, Ptr<Node>);
  FIELD(time, Ptr<Text>);
  FIELD(friendPages, Ptr<ContentSwitcherUI>);  // nobody yet; nobody came; the list
  FIELD(friendNum, Ptr<Text>);
  FIELD(moneyNum, Ptr<Text>);
  FIELD(repNum, Ptr<Text>);
  FIELD(page召回领奖, Ptr<ContentSwitcherUI>);
  FIELD(friendList, Ptr<ListView>);
  FIELD(巨舰花费, Ptr<Text>);
  FIELD(免费清除冷却时间提示, Ptr<Node>);
  FIELD(text_Title, Ptr<Text>);
  FIELD(飞船列表, Ptr<Node>);  // one child for each kind, with its name "名" and a "point" for the tip
  SimpleStateMachine<State> sm;
  static void ShowAsync(std::function<void()> onComplete = {});
  ACTION(OnClose);
  ACTION(On派出商队);
  ACTION(On派出巨舰);
  ACTION(On立即召回);
  ACTION(On领取奖励);
  ACTION(On显示气球信息, int idx);
  void SetNpc();
  void Refresh奖励和好友();
  void Started() override;
  void Enabled() override;
  void Frame() override { sm.Update(); }
  void Destroyed() override { Tween::Stop(go); }

 private:
  void RegisterStates();
  void TakeRecord();
  void Depart();
  void CountDown();
  void StandStill();
  int TimeLeft() const;
  String About(int kind) const;
  void Call(bool isFree);
  Ref<TD_Trade> data;
  std::function<void()> onComplete;
  TweenHandle go;
  bool isNew = false, 成功派出商队 = false;
  Ptr<Tooltip> last;
};

class TradeFriendListItemUI : public ListRow<GD_Role> {
  TYPE(TradeFriendListItemUI, ListViewItem)
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(fName, Ptr<Text>);
  void Refresh() override {
    head->SetUrl(data->uAvatar);
    fName->SetText(ShownName(data->uName));
  }
};

}  // namespace game
