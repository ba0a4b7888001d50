/*
 * Runs the enrolment panel for both kinds of tournament, with Kind supplying the requests, times,
 * texts and the panel that follows. Started makes the reward rows and asks for the state; only the
 * reply sets init, and until then Frame does nothing. From then on Frame renders the countdowns up
 * to the start of the mass phase. After that, an enrolled player is passed on to Kind::Fight and
 * this panel is removed, while for others it stays open.
 */
#include "competition/tournament/enroll.h"

#include "core/time_util.h"
#include "engine/log.h"
#include "net/ask.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(MasterFightEnrollRewardListItem, "MasterFightEnrollRewardListItem")
REGISTER(MasterFight_Enroll, "MasterFight_Enroll")
REGISTER(NewFight_Enroll, "NewFight_Enroll")

void MasterFightEnrollRewardListItem::Show(const SD_Reward& reward, int rank) {
  label头衔->SetText(reward.shopDesc);
  label金币->SetText(Replace(Lng::GetText("NewFight.M万金币"), "$0", reward.Gold));
  label声望->SetText(Replace(Lng::GetText("NewFight.M声望"), "$0", reward.reputation));
  // Ranks start at 1, the images at 0.
  imageGroupUI_奖杯->SetImage(rank - 1);
  Owner().SetActive(true);
}

template <class Kind>
void TournamentEnroll<Kind>::Started() {
  for (int i = 0; i < 3; ++i) {
    Node* row = itemSeed->Copy(trs_列表框.Get());
    items.push_back(row->template Get<MasterFightEnrollRewardListItem>());
  }
  // The rows were made as first, second, third; moving the last to the front gives third, first,
  // second.
  items[2]->Owner().SetSiblingIndex(0);  // the winner in the middle
  Ask(this, Kind::AskState(), [this](GameCmdContext&) {
    // Frame reads the tournament's data as soon as this is set, so it must wait for the reply.
    init = true;
    RefreshInfo();
    const auto& table = *Kind::Table();
    const Ref<SD_Reward> rewards[] = {table.No1, table.No2, table.No3};
    for (size_t i = 0; i < items.size(); ++i) items[i]->Show(*rewards[i], int(i) + 1);
  });
}

template <class Kind>
void TournamentEnroll<Kind>::Frame() {
  if (!init || !MainData::role) return;
  if (MainData::ServerTimeInt() <= Kind::Mine()->time_mass_海选准备()) return Render();
  if (!Kind::Mine()->Enrolled) return;
  LogInfo(Kind::kLog);
  // Cleared before the panel fades, or the next frame would open the fight again.
  init = false;
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
  Kind::Fight::Show();
}

template <class Kind>
void TournamentEnroll<Kind>::Render() {
  const auto& mine = *Kind::Mine();
  int now = MainData::ServerTimeInt(), left = mine.time_enroll_报名结束() - now;
  auto countDown = [](const char* key, int seconds) {
    return Replace(TextOf<Kind>(key), "$0", TimeUtil::GetTimeText_HHMMSS(seconds));
  };
  label开赛倒计时->SetText(countDown("比赛开始倒计时", std::max(0, mine.time_mass_海选准备() - now)));
  // The closing second itself still counts: at 0 the countdown is shown and the button works, at
  // -1 enrolment is closed.
  label报名截止倒计时->SetText(left < 0 ? TextOf<Kind>("报名已截止") : countDown("报名截止倒计时", left));
  button报名->interactable = left >= 0 && !mine.Enrolled;
}

template <class Kind>
void TournamentEnroll<Kind>::RefreshInfo() {
  const auto& mine = *Kind::Mine();
  // The sum is the Diamond of the enrolment reward, the same one that Btn_报名 announces.
  int money = Kind::Table()->Enroll->Reward->Diamond, start = mine.time_mass_海选准备();
  lable报名描述->SetText(mine.Enrolled ? TextOf<Kind>("报名成功")
                                       : Replace(TextOf<Kind>("报名准备金"), "$0", money));
  textPage副标->SetText(WithPeriod<Kind>("火热报名中", Kind::PlayersGroup()));
  String time = Concat(TimeUtil::GetDateText_MM月DD日(start), TimeUtil::GetDateText_HHMM(start));
  lable开赛时间->SetText(Replace(TextOf<Kind>("比赛开始时间"), "$0", time));
}

// True from the closing second on: with 1 second left it is false, with 0 true.
template <class Kind>
bool TournamentEnroll<Kind>::IS报名已截止() const {
  return Kind::Mine()->time_enroll_报名结束() - MainData::ServerTimeInt() < 1;
}

template <class Kind>
void TournamentEnroll<Kind>::Btn_报名() {
  Ask(this, Kind::Enrol(), [this](GameCmdContext&) {
    int money = Kind::Table()->Enroll->Reward->Diamond;
    MessageBox::Show(TextOf<Kind>(Concat(Kind::kTitle, "报名")),
                     Replace(TextOf<Kind>("报名成功获得准备金"), "$0", money), {});
    // The description depends on Enrolled, so it is built again after the reply. The button needs
    // no call here, as Render sets it from frame to frame.
    RefreshInfo();
  });
}

// The member bodies are in this source file, so each kind must be instantiated here, or other
// files that use it would not link.
template class TournamentEnroll<MasterFight>;
template class TournamentEnroll<NewFight>;

}  // namespace game
