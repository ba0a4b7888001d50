// What everybody may know about a guild: its notice and its members.
#pragma once

#include "data/player/guild.h"
#include "engine/draw/text.h"
#include "engine/template/template.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class OtherGuildUI : public Component {
  TYPE(OtherGuildUI, Component)
  FIELD(tx标题, Ptr<Text>);
  FIELD(txName, Ptr<Text>);
  FIELD(tx属性, Ptr<Text>);
  FIELD(tx公告, Ptr<Text>);
  FIELD(go参观, Ptr<Node>);
  FIELD(go申请, Ptr<Node>);
  FIELD(ls会员, Ptr<ListView>);
  Ref<TD_Guild> data;
  bool show参观 = true;

  static OtherGuildUI* Show(Template& panel, const Ref<TD_Guild>& guild);
  ACTION(On参观);
  ACTION(On申请);
  ACTION(OnClose);
  void Started() override;
  void Frame() override;

 private:
  void Refresh();
};

class OtherGuildMemListItemUI : public ListRow<TD_GuildMem> {
  TYPE(OtherGuildMemListItemUI, ListViewItem)
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(txName, Ptr<Text>);
  FIELD(txLv, Ptr<Text>);
  FIELD(txPos, Ptr<Text>);
  FIELD(txPVP, Ptr<Text>);
  void Refresh() override;
};

// A building of a guild, by name and level.
class OtherGuildBuildListItemUI : public ListRow<TD_GuildBuilding> {
  TYPE(OtherGuildBuildListItemUI, ListViewItem)
  FIELD(txName, Ptr<Text>);
  FIELD(bgs, Ptr<ContentSwitcherUI>);  // rows alternate
  void Refresh() override;
};

}  // namespace game
