// The finals of a tournament: sixteen players, four rounds. The bracket's lines light up for the winners, and
// each match can be watched.
#pragma once

#include "battle/results/fight_result.h"
#include "competition/tournament/kinds.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/players/role_head.h"

namespace game {

template <class Kind>
class TournamentFinals : public FullScreenUI {
  TYPE(TournamentFinals, FullScreenUI)
  FIELD(label开赛倒计时, Ptr<Text>);
  FIELD(label冠军名字, Ptr<Text>);
  FIELD(image冠军头像, Ptr<RoleHeadUI>);
  FIELD(UIF_新人王大赛_FRAME_16棍, Ptr<Node>);  // a line for each player who may come out of the round
  FIELD(UIF_新人王大赛_FRAME_8棍, Ptr<Node>);
  FIELD(UIF_新人王大赛_FRAME_4棍, Ptr<Node>);
  FIELD(UIF_新人王大赛_FRAME_2棍, Ptr<Node>);
  FIELD(UIF_新人王大赛_FRAME_战报, Ptr<Node>);  // 15 buttons
  FIELD(UIF_新人王大赛_FRAME_选手, Ptr<Node>);  // 16 players, called "0" to "15"
  FIELD(UIFCID_新人王大赛_对战表_副标, Ptr<Text>);
  FIELD(sprite_背景, Ref<Sprite>);
  enum State { 无 = -1, 指令获取数据, 正常 };
  int nextState = 指令获取数据, curState = 指令获取数据, timer = 0;
  bool hasResults = false;

  static void Show() { OpenTournament<Kind>("Finals"); }
  void Started() override;
  void Frame() override;
  void Render();
  void ClearPath();
  void RefreshList();
  void 查看战报(int round, int index);
  int Get选手编号(int uId) const;
  ACTION(Btn_战报, int index);
  ACTION(Btn_玩家0_15, Node* slot);
  ACTION(Btn_冠军, Node* beside);

 private:
  struct Knockout;
  using Match = Ref<typename Kind::Final>;
  static const Knockout kRounds[4];
  static List<Match> Matches(int round);  // none before that round
  static bool IsPublished(int round);
  static const GD_Role& Winner(const Match& match) { return match->win == 1 ? *match->A : *match->B; }
  static void ShowMenu(const GD_Role& player, Node* beside);
  void ShowRound(const Knockout& round);
  void ShowPlayers();
  void ShowTitle();
};

using MasterFight_Finals = TournamentFinals<MasterFight>;
using NewFight_Finals = TournamentFinals<NewFight>;

// After a match: who beat whom.
class NewFightResultUI : public FightResultUI {
  TYPE(NewFightResultUI, FightResultUI)
  FIELD(winDrops, Ptr<Text>);
  void SetData(const Ref<FightConfig>& config, Step replay, Step close) override;
};

}  // namespace game
