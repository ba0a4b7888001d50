// The rows of the guild hall, and the menu of a member.
#pragma once

#include "data/player/guild.h"
#include "engine/draw/groups.h"
#include "engine/draw/text.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/toggle.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

class GuildMainUI;

class GuildMemListItemUI : public ListRow<TD_GuildMem> {
  TYPE(GuildMemListItemUI, ListViewItem)
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(txName, Ptr<Text>);
  FIELD(txLv, Ptr<Text>);
  FIELD(txPos, Ptr<Text>);
  FIELD(tx最后上线时间, Ptr<Text>);
  FIELD(tx总贡献值, Ptr<Text>);
  FIELD(tx今日贡献值, Ptr<Text>);
  FIELD(tx天梯杯数, Ptr<Text>);
  FIELD(自己, Ptr<Node>);
  FIELD(guildMainUI, Ptr<GuildMainUI>);
  const Ref<TD_GuildMem>& Member() const { return data; }
  static int ContributionToday(const TD_GuildMem& member);
  ACTION(On点击);
  void Refresh() override;
  void Frame() override;
};

class GuildPopMenu : public Component {
  TYPE(GuildPopMenu, Component)
  FIELD(go提升, Ptr<Node>);
  FIELD(go降职, Ptr<Node>);
  FIELD(go踢, Ptr<Node>);
  FIELD(go公会转让, Ptr<Node>);
  FIELD(rect按钮组, Ptr<Node>);
  FIELD(边缘坐标, Ptr<Node>);  // the buttons reach no further down
  FIELD(底点坐标, Ptr<Node>);  // where they end
  FIELD(grid, Ptr<LayoutGroup>);
  FIELD(cg, Ptr<CanvasGroup>);
  Ref<TD_GuildMem> member;  // whose menu it is
  int 下帧修正 = 0;         // frames until the buttons are laid out

  void Show(GuildMemListItemUI* row);
  ACTION(Hide);
  void Frame() override;
};

class GuildApplyListItemUI : public ListRow<TD_GuildJoinApply> {
  TYPE(GuildApplyListItemUI, ListViewItem)
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(txName, Ptr<Text>);
  FIELD(txLv, Ptr<Text>);
  FIELD(tx申请时间, Ptr<Text>);
  FIELD(go通过, Ptr<Node>);
  FIELD(go拒绝, Ptr<Node>);
  FIELD(go箭头, Ptr<Node>);  // what a tap unfolds
  FIELD(toggle, Ptr<Toggle>);
  const Ref<TD_GuildJoinApply>& Application() const { return data; }
  ACTION(On点击, bool on);
  void Refresh() override;
  void Started() override;
  void Frame() override;

 private:
  float oldH = 0;
  int shown = 0;  // whose application
  TweenHandle tween;
};

}  // namespace game
