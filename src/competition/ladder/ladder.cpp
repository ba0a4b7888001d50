/*
 * Drives the ladder window from opening to fights, purchases and rewards. Load asks the server for
 * the player's ladder record, whose status then selects one of three pages: counting, reward or
 * the ladder itself. While the ladder is shown, Frame recomputes the time left and redraws, and
 * FollowSeason loads again when the record no longer fits the season's dates. Attacks go through
 * the shield question and MayFight before a formation is chosen. What is drawn comes from the
 * shared record in MainData::role.
 */
#include "competition/ladder/ladder.h"

#include "battle/choose_formation.h"
#include "competition/ladder/defence_log.h"
#include "competition/ladder/fight.h"
#include "competition/ladder/ranking.h"
#include "competition/ladder/seasons.h"
#include "competition/ladder/star_boxes.h"
#include "competition/ladder/tiers.h"
#include "core/due.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/rules/ladder.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/competition.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(Ladder, "Ladder")
SCREEN(Ladder, [](const Argument&) { Ladder::ShowAsync(); })

using Show = UIManager::PopHideViewType;

// --- opening ---

void Ladder::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/Ladder/Ladder");
}

using enum LadderRules::Season;
constexpr int kPause = 10;  // seconds before the season is asked for again when no answer came

void Ladder::Started() {
  instance = this;
  天梯主界面->SetActive(false);
  Load({});
}

void Ladder::Load(const Asking& how) {
  // Set as the request goes out, so that an unanswered one is not repeated on every frame.
  nextLoad = MainData::ServerTimeInt() + kPause;
  Ask(
      this, New<UL_villagecp_ladder_getMyLadder>(),
      [this] {
        const Ref<TD_Ladder>& mine = MainData::role->myLadder;
        if (!mine) return;
        // The ladder is put away first, because a later load may find a status that calls for
        // another page.
        isShow = false;
        天梯主界面->SetActive(false);
        联赛统计界面->SetActive(mine->status == kCounting);
        if (mine->status == kRewardWaits)
          UIManager::PopView(联赛奖励界面.Get(), Show::Alpha变换, {}, 0.2f);
        else if (mine->status != kCounting)
          ShowLadder();
        MainData::role->TaskManager()->Progress_NewArenaL(mine->ladderId - kTierZero);
      },
      how);
}

// Seasons end and begin while the player looks, too.
void Ladder::FollowSeason() {
  const TD_Ladder& mine = *MainData::role->myLadder;
  const SD_LadderOther& rule = *MainData::sd_allseeds()->ladderOther();
  int now = MainData::ServerTimeInt();
  // The end itself still belongs to the season: with an end at 2000 it is over from 2001. A record
  // still counting is also loaded again once the start has come.
  bool isOver = now > rule.联赛结束时间(), hasBegun = mine.status == kCounting && now >= rule.联赛开始时间();
  if (mine.status != kRewardWaits && (isOver || hasBegun) && IsDue(nextLoad, kPause))
    Load({.modal = false, .isPoll = true});
}

// The countdowns come first, since UpdateView draws the cooldown and shield from them. The page is
// filled before it is made visible.
void Ladder::ShowLadder() {
  isShow = true;
  刷新冷却时间();
  UpdateView();
  UpdateStarBox();
  天梯主界面->SetActive(true);
  ladderRevenge->刷新复仇数据源();
}

void Ladder::Destroyed() {
  // A newer window may already have taken the static pointer; it must not be cleared then.
  if (instance == this) instance = nullptr;
  HideTip();
}

void Ladder::Frame() {
  if (!MainData::role) return;
  // The window may have been covered by a fight, or not.
  if (onEnableAction) GameUtil::RunDelay(0.2f, std::exchange(onEnableAction, {}));
  if (isShow || 联赛统计界面->IsActiveSelf()) FollowSeason();
  if (!isShow) return;
  刷新冷却时间();
  UpdateView();
  UpdateStarBox();
}

void Ladder::HideTip() {
  if (last) last->Hide();
  last = nullptr;
}

// --- fights ---

void Ladder::AskAboutShield(const String& title, std::function<void()> goOn) {
  if (deltaTimeShield < 1) return goOn();
  MessageBox::Show(title, Lng::GetText("Ladder.破顿询问"), std::move(goOn), [] {});
}

void Ladder::Btn_搜索对手() {
  AskAboutShield(Lng::GetText("UI.挑战"), Handler<>(this, &Ladder::try挑战));
}

// Missing attacks are reported before the cooldown, so nobody is asked to pay for a wait that
// would not help. While a cooldown runs the answer is false even if the player goes on to clear
// it; he must press again.
bool Ladder::MayFight() {
  bool hasAttacks = MainData::role->myLadder->times >= 1;
  if (!hasAttacks)
    InfoBox::Notice(Lng::GetText("Arena.没有挑战次数了"));
  else if (deltaTimeCD > 0)
    清除冷却时间询问();
  return hasAttacks && deltaTimeCD < 1;
}

void Ladder::try挑战() {
  if (!MayFight()) return;
  auto request = [](const String& formation) { return New<UL_villagecp_ladder_attack>(formation); };
  // Capturing `this` works because the ladder is also the asker, and the callback runs only while
  // it lives.
  FightOnLadder(this, sprite_战斗背景, request, [this](const FightConfig& fight) {
    UpdateView();
    GD_Role& me = *MainData::role;
    me.UpdateDailyTaget("arena", 1);
    TaskManager& tasks = *me.TaskManager();
    tasks.Progress_Arena(1, fight.IsWin());
    tasks.Progress_NewArena(1, fight.IsWin());
    tasks.Progress_NewArenaL(me.myLadder->ladderId - kTierZero);
  });
}

// Each started unit costs the full price: with units of 60 seconds, 61 seconds give (61 + 59) / 60
// = 2 units, and 0 seconds cost nothing. A unit below 1 counts as 1, which avoids dividing by
// zero.
int Ladder::get清除冷却时间费钻(int seconds) {
  const Ref<SD_LadderOther>& rule = MainData::sd_allseeds()->ladderOther();
  int unit = std::max(1, rule->cdTimeUnit);
  return rule->cdFBPrice * ((seconds + unit - 1) / unit);
}

void Ladder::清除冷却时间询问() {
  auto clear = [] { Ask(New<UL_villagecp_ladder_clearcd>(), [] {}); };
  // While 月卡时间内 holds, the wait is cleared at once, with no question and no price.
  if (GD_Role::月卡时间内()) {
    if (deltaTimeCD >= 1) clear();
    return;
  }
  int price = get清除冷却时间费钻(deltaTimeCD);
  // The wait may have run out while the question stood open, so it is tested again before paying.
  // The price stays the one quoted.
  auto pay = [self = Ptr<Ladder>(this), clear, price] {
    if (self && self->deltaTimeCD > 0 && MessageBox::Show满足钻石(price)) clear();
  };
  MessageBox::Show(Lng::GetText("Map.清除冷却"), Replace(Lng::GetText("Map.清除冷却询问"), "$0", price), pay,
                   [] {});
}

void Ladder::购买次数询问() {
  const Ref<SD_LadderOther>& rule = MainData::sd_allseeds()->ladderOther();
  if (MainData::role->myLadder->buyTimes >= rule->buyTimesMax) {
    InfoBox::Notice(Lng::GetText("Ladder.今日购买次数已用完"));
    return;
  }
  if (!MessageBox::Show满足钻石(rule->buyTimesFB)) return;
  auto buy = [] { Ask(New<UL_villagecp_ladder_buyTimes>(), [] {}); };
  String question = Replace(Lng::GetText("Ladder.花N钻购买挑战次数"), "$0", rule->buyTimesFB);
  MessageBox::Show(Lng::GetText("Arena.购买挑战次数"), question, buy, [] {});
}

// --- the star box and the season's reward ---

void Ladder::Btn_领取星宝箱() {
  Ref<TD_LadderStar> box = StarBox();
  if (MainData::ServerTimeInt() < box->sTime || box->fStar < 满进度()) return;
  Ask(this, New<UL_villagecp_ladder_getStarReward>(),
      [](GameCmdContext& ctx) { LadderStarRewardNew::Show(ctx.response, {}); });
}

void Ladder::Bnt_星宝箱提示(Node* button) {
  HideTip();
  Rect place = button->WorldRect();
  last = Tooltip::Show(Replace(Lng::GetText("UI.星宝箱收集提示"), "$0", 满进度()),
                       {place.x, place.Centre().y}, Tooltip::PosStyle::Left, 1000, 3);
}

void Ladder::Btn_领取() {
  Ask(this, New<UL_villagecp_ladder_getLeagueReward>(), [this](GameCmdContext&) {
    // The ladder is filled and shown before the reward page is hidden, so it is already there
    // behind it.
    ShowLadder();
    UIManager::HideView(联赛奖励界面.Get(), Show::Alpha变换, {}, 0.2f);
  });
}

// --- the ways from here ---

void Ladder::Btn_关闭() {
  HideTip();
  FullWindowManager::Instence()->Back();
}

void Ladder::Btn_要塞() {
  HideTip();
  ChooseFormation(GD_Role::SceneType::要塞场景, {}, false);
}

void Ladder::Btn_防守() {
  UIManager::PopView(防守界面.Get(), Show::上下浮动, {}, 0.2f);
}
void Ladder::Btn_关闭防守() {
  UIManager::HideView(防守界面.Get(), Show::上下浮动, {}, 0.2f);
}

void Ladder::Btn_天梯榜() {
  LadderInfomation::Show();
}
void Ladder::Btn_联赛详情() {
  LadderInfomationOwn2::Show();
}
void Ladder::Btn_历史记录() {
  LadderInfomationRecord::Show();
}

}  // namespace game
