/*
 * Shows the player's own tier with its rewards, the list of all tiers, and a countdown for the
 * season. Started fills what stays the same while the panel is open, and Frame renews the
 * countdown from the server's time. The position of a tier in the seed list ties things together:
 * it picks the tier's icon and its entry in the league rewards, so these must be in the same
 * order.
 */
#include "competition/ladder/tiers.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/time_util.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/rules/ladder.h"
#include "data/seeds/all_seeds.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(LadderInfomationOwn2, "LadderInfomationOwn2")
REGISTER(LadderInfomationOwn2ListItem, "LadderInfomationOwn2ListItem")

void LadderInfomationOwn2::Show() {
  UIManager::AddUI("UI/Ladder/LadderInfomationOwn2", UIManager::PopHideViewType::Alpha变换, 0.2f);
}
void LadderInfomationOwn2::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

void LadderInfomationOwn2::Started() {
  const auto& tiers = MainData::sd_allseeds()->ladder();
  const TD_Ladder& mine = *MainData::role->myLadder;
  listView->SetDataSource(tiers);
  奖杯数量->SetText(Concat(mine.cup));
  Ref<SD_Ladder> tier = mine.GetCurSeed();
  // Without a current tier only the list and the cups are filled.
  if (!tier) return;
  listView->ShowData(tier.Get());
  橙钻奖励->Owner().Parent()->SetActive(MainData::role->level >= LadderRules::kOrangeFrom);
  橙钻奖励->SetText(Concat(tier->Orange));
  // The seed counts in units of ten thousand: 3 is shown as 30000.
  金币奖励->SetText(Concat(tier->Gold * 10000));
  我的杯段->SetText(MainData::GetIdentifyName(tier->ladderId));
  icon->SetImage(tiers.IndexOf(tier));
}

void LadderInfomationOwn2::Frame() {
  if (!MainData::role) return;
  const SD_LadderOther& rule = *MainData::sd_allseeds()->ladderOther();
  int now = MainData::ServerTimeInt(), end = rule.联赛结束时间();
  赛季剩余时间提示->SetText(Lng::GetText(now < end ? "UI.赛季剩余时间_" : "UI.距离赛季开始还有_"));
  // Before the end it counts down to the end, afterwards to the start, and never below 0. With now
  // 100 and end 160 it shows 60 seconds.
  int until = now < end ? end : rule.联赛开始时间();
  赛季剩余时间->SetText(TimeUtil::GetTimeText_剩余n天(std::max(0, until - now), ""));
}

void LadderInfomationOwn2ListItem::Refresh() {
  int place = MainData::sd_allseeds()->ladder().IndexOf(data);
  icons->SetImage(place);
  nameText->SetText(MainData::GetIdentifyName(data->ladderId));
  cupRange->SetText(Concat(data->cup, "+"));
  const auto& rewards = MainData::sd_allseeds()->ladderLeague();
  // A tier beyond the last league reward keeps its diamond texts unchanged.
  if (place >= rewards.Count()) return;
  const SD_LadderLeagueReward& reward = *rewards[place];
  const int diamonds[] = {reward.top1, reward.top10, reward.top50, reward.top100, reward.other};
  for (int i = 0; i < std::min(5, text奖励钻石.Count()); ++i) text奖励钻石[i]->SetText(Concat(diamonds[i]));
}

}  // namespace game
