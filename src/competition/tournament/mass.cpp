/*
 * Runs the fight log of the selection phase for both tournaments. Frame switches between two
 * waits: while 指令获取数据 is set it counts frames and then asks the server, otherwise it watches for
 * the second when the next report is due. A good reply calls 刷新数据源, which rebuilds the list from
 * the player's fights and ends it with a row marked isNull. That mark and the player's standing
 * tell a row whether to show a fight, the end of the run or a countdown.
 */
#include "competition/tournament/mass.h"

#include "competition/rival_menu.h"
#include "core/time_util.h"
#include "data/seeds/rewards.h"
#include "net/ask.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(MasterFight_Mass, "MasterFight_Mass")
REGISTER(NewFight_Mass, "NewFight_Mass")
REGISTER(MasterFightMassLogbuchListItem, "MasterFightMassLogbuchListItem")
REGISTER(NewFightMassLogbuchListItem, "NewFightMassLogbuchListItem")

// --- the log ---

template <class Kind>
void TournamentMass<Kind>::Started() {
  // Both lines stay hidden until 刷新数据源 has texts for them.
  UIFCID_新人王大赛_海选_副标->Owner().SetActive(false);
  UIFCID_新人王大赛_海选_累计奖励->Owner().SetActive(false);
}

// Asks for a new report one second after its time: by then the server has it.
template <class Kind>
void TournamentMass<Kind>::Frame() {
  constexpr int kPause = 30;
  if (!MainData::role || !Kind::Mine()) return;
  const auto& mine = *Kind::Mine();
  if (指令获取数据) {
    // Compared with == so that one wait sends one request, however long the reply takes. A failed
    // reply sets timer to -150, and the question goes out again once the count is back at 30.
    if (timer++ == kPause) AskForResults<Kind>(this, [this] { 刷新数据源(); });
  } else if (MainData::ServerTimeInt() == time下次刷战报时间 && !mine.Is海选被淘汰() && !mine.Is海选进级()) {
    time下次刷战报时间 = mine.Time海选下次刷战报时间();
    指令获取数据 = true;
    timer = 0;
  }
}

template <class Kind>
void TournamentMass<Kind>::刷新数据源() {
  const auto& mine = *Kind::Mine();
  if (mine.Mass.IsNone()) return;
  指令获取数据 = false;
  // The extra row goes into a copy, which keeps it out of the player's own list of fights.
  dataSource = mine.Mass.Copy();
  auto next = New<typename Kind::Round>();
  next->isNull = true;
  dataSource.Add(next);
  listView->SetDataSource(dataSource);
  listView->ShowData(next.Get());
  List<int> won = mine.Get累计奖励();
  String text = Replace(TextOf<Kind>("海选累计奖励"), "$0", won[0]);
  UIFCID_新人王大赛_海选_累计奖励->SetText(Replace(text, "$1", won[1]));
  UIFCID_新人王大赛_海选_累计奖励->Owner().SetActive(true);
  UIFCID_新人王大赛_海选_副标->SetText(PhaseTitle<Kind>("海选中"));
  UIFCID_新人王大赛_海选_副标->Owner().SetActive(true);
  time下次刷战报时间 = mine.Time海选下次刷战报时间();
}

// --- a fight, or what comes next ---

template <class Kind>
void TournamentMassLogbuchListItem<Kind>::Refresh() {
  const auto& mine = *Kind::Mine();
  const Ptr<Node> blocks[] = {UIF_新人王大赛_ITEM_海选战况, UIF_新人王大赛_ITEM_海选被淘汰,
                              UIF_新人王大赛_ITEM_海选进级, UIF_新人王大赛_ITEM_海选等待战况};
  int shown = !this->data->isNull ? 0 : mine.Is海选被淘汰() ? 1 : mine.Is海选进级() ? 2 : 3;
  for (int i = 0; i < 4; ++i) blocks[i]->SetActive(i == shown);
  if (shown == 0) ShowFight();
}

template <class Kind>
void TournamentMassLogbuchListItem<Kind>::ShowFight() {
  const auto& fight = *this->data;
  const SD_Reward& reward = *Kind::Table()->NoN;
  String rival =
      GameUtil::AdjustOldTextWithColor(TextOf<Kind>(fight.is轮空() ? "第N轮轮空" : "第N轮与M对战"));
  tp对手->SetText(Replace(Replace(rival, "$0", fight.roundNo), "$1", ShownName(fight.uName())));
  // A win pays the base reward times the round: with a base of 100 gold, round 3 gives 300. A
  // defeat pays 0.
  int factor = fight.win() ? fight.roundNo : 0;
  String text = Replace(TextOf<Kind>("海选战报获得MN"), "$0", String(fight.win() ? "`c029c1f" : "`cff0000"));
  text = Replace(text, "$1", TextOf<Kind>(fight.win() ? "胜利" : "失败"));
  text = Replace(Replace(text, "$2", reward.Gold * factor), "$3", reward.reputation * factor);
  textPage战况->SetText(GameUtil::AdjustOldTextWithColor(text));
}

template <class Kind>
void TournamentMassLogbuchListItem<Kind>::Frame() {
  // Only the isNull row has a countdown, and it stops once the player is out or through.
  if (!this->data || !this->data->isNull || !MainData::role) return;
  const auto& mine = *Kind::Mine();
  if (mine.Is海选被淘汰() || mine.Is海选进级()) return;
  int left = mine.Time海选下次刷战报时间() - MainData::ServerTimeInt();
  String time = TimeUtil::GetTimeText_HHMMSS(left);
  新人王大赛_ITEM_海选等待战况_战况->SetText(Replace(TextOf<Kind>("下次战报刷新时间"), "$0", time));
}

template <class Kind>
void TournamentMassLogbuchListItem<Kind>::海选战况_对手(Node* row) {
  // A bye has no rival, so there is nobody to open the menu for.
  if (this->data->is轮空()) return;
  const GD_Role& rival = *this->data->report->Init->B;
  ShowRivalMenu({rival.uId, rival.serverId, rival.uName, rival.uAvatar}, row);
}

// The member bodies stand in this .cpp, so both kinds are instantiated here for other files to
// link against.
template class TournamentMass<MasterFight>;
template class TournamentMass<NewFight>;
template class TournamentMassLogbuchListItem<MasterFight>;
template class TournamentMassLogbuchListItem<NewFight>;

}  // namespace game
