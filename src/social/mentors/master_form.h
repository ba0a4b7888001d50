// A master's screen: three places for disciples, and what can be done for the chosen one. A free place offers
// a quick search, which asks the server every two seconds.
#pragma once

#include "engine/widgets/button.h"
#include "social/mentors/mentorship.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"
#include "ui/widgets/bars.h"

namespace game {

class MasterForm : public Component {
  TYPE(MasterForm, Component)
  FIELD(listView, Ptr<ListView>);
  FIELD(listView奖励, Ptr<ListView>);
  FIELD(lable说明, Ptr<Text>);
  FIELD(button搜索, Ptr<Button>);
  FIELD(button传道, Ptr<Button>);
  FIELD(label传道描述, Ptr<Text>);
  FIELD(label亲密值描述, Ptr<Text>);
  FIELD(label师父描述, Ptr<Text>);
  FIELD(label努力值, Ptr<Text>);
  FIELD(label累计师德, Ptr<Text>);
  FIELD(trsFrame收徒, Ptr<Node>);
  FIELD(trsFrame传道, Ptr<Node>);
  FIELD(button领取师德, Ptr<Button>);
  FIELD(师德提示, Ptr<Node>);  // on the first day
  FIELD(jinDuTiao搜索, Ptr<JinDuTiao>);
  FIELD(jinDuTiao亲密度, Ptr<JinDuTiao>);
  FIELD(rectMax努力值, Ptr<Node>);
  FIELD(rectBar努力值, Ptr<Node>);
  enum State { 获取数据, 正常, 搜索倒计时 };
  State State() const { return curState; }
  static void Show();
  void Choose(const Ref<TD_MentorShip>& place);
  ACTION(Callback_Btn_搜索);
  ACTION(Callback_Btn_聊天);
  ACTION(Callback_Btn_传道);
  ACTION(Callback_Btn_领取师德);
  ACTION(Callback_Btn_断绝关系);
  ACTION(Callback_Btn_帮助);
  ACTION(Callback_Btn_关闭);
  void Started() override;
  void Frame() override;

  // How much of a bar an effort fills: each step has an equal share of it.
  static float EffortWidth(const TD_MentorShip& ship, const List<Ref<RewardM>>& steps, float full);

 private:
  using Ship = Ref<TD_MentorShip>;
  Ship Chosen() const { return DataManager_Mentorship::instance()->disciple; }
  bool MayAct() const { return curState == 正常 && !Chosen().IsNone(); }
  void BeginDay();
  void Fetch();
  void RefreshViewData();
  void RefreshFrame();
  void ShowTeaching(const TD_MentorShip& ship);
  void Search();
  void EndSearch();
  enum State curState = 获取数据;
  float untilSearch = 0;
  bool isAsking = false;
};

class MasterListItem : public ListViewItem {
  TYPE(MasterListItem, ListViewItem)
  FIELD(masterForm, Ptr<MasterForm>);
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(textLevel, Ptr<Text>);
  FIELD(textName, Ptr<Text>);
  FIELD(trs选中框, Ptr<Node>);
  FIELD(trs没有徒弟, Ptr<Node>);
  FIELD(trs有徒弟, Ptr<Node>);
  Object* Data() const override { return data.Get(); }
  void SetData(Object* value) override;
  ACTION(Clicked) { masterForm->Choose(data); }
  void Frame() override;

 private:
  Ref<TD_MentorShip> data;
};

class MasterFormRewardListItem : public ListRow<RewardM> {
  TYPE(MasterFormRewardListItem, ListViewItem)
  FIELD(trs可领取, Ptr<Node>);
  FIELD(trs不可取, Ptr<Node>);
  FIELD(lable钻石数量, Ptr<Text>);
  FIELD(text努力值, Ptr<Text>);
  void Refresh() override;
};

}  // namespace game
