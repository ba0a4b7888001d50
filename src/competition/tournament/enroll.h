// The first phase of a tournament: players enrol.
#pragma once

#include "competition/tournament/kinds.h"
#include "data/seeds/rewards.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// What one of the first three places brings.
class MasterFightEnrollRewardListItem : public Component {
  TYPE(MasterFightEnrollRewardListItem, Component)
  FIELD(label头衔, Ptr<Text>);
  FIELD(label金币, Ptr<Text>);
  FIELD(label声望, Ptr<Text>);
  // One image for each rank, the first at 0.
  FIELD(imageGroupUI_奖杯, Ptr<ImageGroupUI>);
  void Show(const SD_Reward& reward, int rank);
};

// Kind supplies the data, so one class serves both tournaments. The bodies are in enroll.cpp,
// where a new kind has to be instantiated too.
template <class Kind>
class TournamentEnroll : public FullScreenUI {
  TYPE(TournamentEnroll, FullScreenUI)
  FIELD(lable报名描述, Ptr<Text>);
  FIELD(label开赛倒计时, Ptr<Text>);
  FIELD(label报名截止倒计时, Ptr<Text>);
  FIELD(button报名, Ptr<Button>);
  FIELD(itemSeed, Ptr<Node>);
  FIELD(lable开赛时间, Ptr<Text>);
  FIELD(trs_列表框, Ptr<Node>);
  FIELD(textPage副标, Ptr<Text>);
  // True between the reply to Started's request and the move to the fight; Frame does nothing
  // otherwise.
  bool init = false;
  // By rank, the winner first, whatever their order on the screen.
  std::vector<MasterFightEnrollRewardListItem*> items;

  static void Show() { OpenTournament<Kind>("Enroll"); }
  void Started() override;
  void Frame() override;
  void Render();
  void RefreshInfo();
  // Compares with the server's time, not the device's.
  bool IS报名已截止() const;
  ACTION(Btn_报名);
};

using MasterFight_Enroll = TournamentEnroll<MasterFight>;
using NewFight_Enroll = TournamentEnroll<NewFight>;

}  // namespace game
