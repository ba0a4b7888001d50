// What the ladder shows from frame to frame, all of it from the player's record.
#include "competition/ladder/ladder.h"
#include "competition/ladder/seasons.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/competition.h"

namespace game {

static String Coloured(const char* colour, const String& text) {
  return Concat("<color=#", colour, ">", text, "</color>");
}

// Tiers are numbered from kTierZero: an id three above it puts a 3 into the text.
String Ladder::TierText(int ladderId) {
  return Replace(Lng::GetText("UI.N阶竞技场"), "$0", ladderId - kTierZero);
}

// Takes the first league row of the player's tier and asks it for the reward of his rank; a tier
// without a row gives 0.
int Ladder::SeasonReward() {
  const TD_Ladder& mine = *MainData::role->myLadder;
  for (const auto& row : MainData::sd_allseeds()->ladderLeague()) {
    if (row->ladderId == mine.ladderId) return row->GetFBMoneyByRank(mine.myLeagueNo);
  }
  return 0;
}

int Ladder::满进度() {
  return MainData::sd_allseeds()->ladderOther()->finishStarNum;
}

// Never null: without a record or a box a new, separate one is returned, so callers can read it at
// once, but changes to it are kept nowhere.
Ref<TD_LadderStar> Ladder::StarBox() {
  const Ref<TD_Ladder>& mine = MainData::role->myLadder;
  return mine && mine->ladderStar ? mine->ladderStar : New<TD_LadderStar>();
}

// Turns the server times in the record into seconds left, never below 0: an end at 1000 seen at
// 970 gives 30, at 1005 gives 0. UpdateView and the shield and cooldown checks rely on these
// numbers being fresh.
void Ladder::刷新冷却时间() {
  const TD_Ladder& mine = *MainData::role->myLadder;
  int now = MainData::ServerTimeInt();
  deltaTimeCD = std::max(0, mine.cdDateline - now);
  deltaTimeShield = std::max(0, mine.shieldDateline - now);
}

void Ladder::UpdateView() {
  const TD_Ladder& mine = *MainData::role->myLadder;
  ShowSeason(mine);
  ShowTier(mine);
  String times = Coloured("FFFF00FF", Concat(mine.times));
  textPage剩余挑战次数->SetText(Replace(Lng::GetText("Arena.今日可挑战次数"), "$0", times));
  ShowCooldown();
}

void Ladder::ShowSeason(const TD_Ladder& mine) {
  const SD_LadderOther& rule = *MainData::sd_allseeds()->ladderOther();
  int now = MainData::ServerTimeInt(), start = rule.联赛开始时间(), end = rule.联赛结束时间();
  bool isOpen = start <= now && now <= end;
  // Page 1 is shown before and during the season; after its end isEntry decides.
  switcher信息->SetIdx(isOpen || now < start ? 1 : mine.isEntry);
  text结束时间说明->SetText(Lng::GetText(isOpen ? "UI.赛季剩余时间_" : "UI.距离赛季开始还有_"));
  // Counts towards the end while the season is open, otherwise towards the start; a start already
  // past shows as 0 instead of a negative time.
  text结束时间->SetText(TimeUtil::GetTimeText_剩余n天(std::max(0, (isOpen ? end : start) - now), ""));
  挑战与冷却->Owner().SetActive(isOpen);
  联赛排名info->SetText(Lng::GetText(isOpen ? "UI.本次联赛排名_" : "UI.上次联赛排名_"));
  排名奖励info->SetText(Lng::GetText(isOpen ? "UI.本次排名奖励_" : "UI.上次排名奖励_"));
}

void Ladder::ShowTier(const TD_Ladder& mine) {
  String tier = TierText(mine.ladderId);
  String rank = Coloured("00FF00FF", Concat(mine.myLeagueNo));
  text我的排名->SetText(Concat(tier, Replace(Lng::GetText("UI.第N名"), "$0", rank)));
  text排名奖励钻石->SetText(Concat(SeasonReward()));
  text奖杯->SetText(Concat(mine.cup));
  奖杯图标->interactable = mine.isEntry == 1;
  Name->SetText(MainData::GetIdentifyName(mine.ladderId));
  // Pictures count from 0 and tiers from 1, so tier 3 uses picture 2.
  imageGroupUI->SetImage(mine.ladderId - kTierZero - 1);
  N阶竞技场->SetText(tier);
}

void Ladder::ShowCooldown() {
  挑战与冷却->SetIdx(deltaTimeCD < 1 ? 0 : 1);
  if (deltaTimeCD >= 1) {
    textPage冷却时间->SetText(TimeUtil::GetTimeText_HHMMSS(deltaTimeCD));
    免费提示->SetActive(GD_Role::月卡时间内());
  }
  bool isShielded = deltaTimeShield >= 1;
  if (isShielded) {
    String left = TimeUtil::GetTimeText_HHMMSS(deltaTimeShield);
    textPage护盾时间->SetText(Replace(Lng::GetText("Ladder.护盾时间"), "$0", left));
  }
  textPage护盾时间->Owner().SetActive(isShielded);
  护顿图标->SetActive(isShielded);
}

void Ladder::UpdateStarBox() {
  Ref<TD_LadderStar> box = StarBox();
  int now = MainData::ServerTimeInt(), full = 满进度();
  // Until sTime the box shows a countdown, afterwards its stars.
  bool isLocked = now < box->sTime;
  星宝箱_进度和倒计时->SetIdx(isLocked ? 1 : 0);
  if (isLocked) {
    String left = TimeUtil::GetTimeText_剩余n天(box->sTime - now, "");
    星宝箱_倒计时->SetText(Concat(Lng::GetText("UI.倒计时"), left));
  } else {
    // The floor of 1 avoids dividing by zero; 3 stars of 12 fill a quarter of the bar.
    星宝箱_进度Bar->SetValue(float(box->fStar) / float(std::max(1, full)));
    星宝箱_进度->SetText(Concat(box->fStar, "/", full));
  }
  // Glow and button follow the same test, and the hint button is shown when it fails.
  bool isFull = box->fStar >= full && box->status == 1;
  starAnim->SetActive(isFull);
  btn_箱子->interactable = isFull;
  星宝箱未完成提示按钮->SetActive(!isFull);
}

}  // namespace game
