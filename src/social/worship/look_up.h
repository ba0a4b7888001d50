// Visiting the statues of others: from a list, or on their island.
#pragma once

#include <functional>

#include "data/player/role.h"
#include "engine/draw/particles.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"
#include "ui/widgets/bars.h"

namespace game {

class 神像;

// Sends it; `done` after a success.
void LookUpStatue(int uId, int sId, std::function<void()> done);

// Rows do not act on a tap themselves. WorshipFriendsListItem hands its member to BtnOnClick here,
// so the rules for a visit stay in one place and `friends` must be set on a row before it can be
// tapped.
class WorshipFriends : public Component {
  TYPE(WorshipFriends, Component)
  FIELD(text剩余瞻仰次数, Ptr<Text>);
  FIELD(listview, Ptr<ListView>);
  FIELD(声明, Ptr<Node>);
  // The statue screen passes Worship::Refresh瞻仰 as `onComplete`, so that its visitor rows check
  // again which visits can still be returned.
  static void Show(std::function<void()> onComplete);
  static List<Ref<GD_Role>> GetDataSource_公会成员();  // whose statues may be visited now
  void Refresh();
  void BtnOnClick(const Ref<GD_Role>& member);
  ACTION(Btn_关闭);
  // The list is filled as soon as the component starts, so whatever Refresh needs has to be ready
  // by then.
  void Started() override { Refresh(); }

 private:
  std::function<void()> onComplete;
};

class WorshipFriendsListItem : public ListRow<GD_Role> {
  TYPE(WorshipFriendsListItem, ListViewItem)
  FIELD(friends, Ptr<WorshipFriends>);
  FIELD(headUI, Ptr<RoleHeadUI>);
  FIELD(name, Ptr<Text>);
  FIELD(info, Ptr<Text>);
  FIELD(text_按钮文本, Ptr<Text>);
  void Refresh() override;
  ACTION(Clicked) { friends->BtnOnClick(data); }
};

class WorshipInFriendsHomeForm : public Component {
  TYPE(WorshipInFriendsHomeForm, Component)
  FIELD(labelIdolName, Ptr<Text>);
  FIELD(jinDuTiao, Ptr<JinDuTiao>);
  FIELD(effect, Ptr<Particles>);
  FIELD(shenXiang, Ptr<神像>);
  static void Show();
  void Setting();
  ACTION(Callback_Btn瞻仰);
  ACTION(Close);

 private:
  void doIdolLevelUp();
  int backupLevel = 0;
};

}  // namespace game
