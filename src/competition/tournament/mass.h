// The selection of a tournament: the fights are published one by one; a player who loses three times is out.
#pragma once

#include "competition/tournament/kinds.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

template <class Kind>
class TournamentMass : public FullScreenUI {
  TYPE(TournamentMass, FullScreenUI)
  FIELD(UIFCID_新人王大赛_海选_副标, Ptr<Text>);
  FIELD(UIFCID_新人王大赛_海选_累计奖励, Ptr<Text>);
  FIELD(listView, Ptr<ListView>);
  int time下次刷战报时间 = 0;
  int timer = 0;  // frames since it was decided to ask
  List<Ref<typename Kind::Round>> dataSource;
  bool 指令获取数据 = true;
  bool hasResults = false;

  static void Show() { OpenTournament<Kind>("Mass"); }
  void Started() override;
  void Frame() override;
  void 刷新数据源();
};

template <class Kind>
class TournamentMassLogbuchListItem : public ListRow<typename Kind::Round> {
  TYPE(TournamentMassLogbuchListItem, ListViewItem)
  FIELD(新人王大赛_ITEM_海选等待战况_战况, Ptr<Text>);
  FIELD(UIF_新人王大赛_ITEM_海选被淘汰, Ptr<Node>);
  FIELD(UIF_新人王大赛_ITEM_海选进级, Ptr<Node>);
  FIELD(UIF_新人王大赛_ITEM_海选等待战况, Ptr<Node>);
  FIELD(UIF_新人王大赛_ITEM_海选战况, Ptr<Node>);
  FIELD(tp对手, Ptr<Text>);
  FIELD(textPage战况, Ptr<Text>);
  void Refresh() override;
  void Frame() override;
  ACTION(海选战况_对手, Node* row);

 private:
  void ShowFight();
};

using MasterFight_Mass = TournamentMass<MasterFight>;
using NewFight_Mass = TournamentMass<NewFight>;
using MasterFightMassLogbuchListItem = TournamentMassLogbuchListItem<MasterFight>;
using NewFightMassLogbuchListItem = TournamentMassLogbuchListItem<NewFight>;

}  // namespace game
