/*
 * Takes an obstacle through three states: standing, being cleared against the clock, and waiting
 * for the tap that confirms. Clear checks level, limit and price, then switches record and state
 * at once and sends the request. CheckWork follows the record from there, so a refused request
 * only has to restore the record for the obstacle to stand again. The confirming tap shows the
 * experience gained, tells the server and removes the building.
 */
#include "village/buildings/obstacle.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "data/seeds/time_price.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "shop/money_gate.h"
#include "ui/boxes/info_box.h"
#include "ui/effects/tweens.h"
#include "village/buildings/head_icon.h"
#include "village/buildings/progress_bar.h"
#include "village/effects/feedback.h"
#include "village/effects/woods.h"
#include "village/island/farm_world_view.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(BuildingLogic_Obstacle, "BuildingLogic_Obstacle")

void BuildingLogic_Obstacle::EnterWork() {
  if (curSubState == Obstacle_STATE_拆除时间槽) BuildingProgressBar::Show(&Owner());
  if (curSubState == Obstacle_STATE_等待拆除确认) MakeHeadIcon();
}

void BuildingLogic_Obstacle::CheckWork() {
  if (curSubState != Obstacle_STATE_生长过程 && buildingInfo->IsConfirm()) {
    nextSubState = Obstacle_STATE_生长过程;  // the server doesn't clear it after all
    _KillHeadIcon();
    if (_GetPopMenuLookAtMe()) PopMenu::Hide(false);
  } else if (curSubState == Obstacle_STATE_生长过程) {
    if (_GetPopMenuLookAtMe()) {
      Ref<SD_Building> seed = buildingInfo->GetSeed();
      String text = Replace(Lng::GetText("Building.铲障获得N金M级"), "$0", seed->price);
      PopMenu::instance->SetText(Replace(text, "$1", seed->level));
    }
    // Also picks up a clearing that the record already holds, without a call of Clear.
    if (buildingInfo->isConfirm == 0) nextSubState = Obstacle_STATE_拆除时间槽;
  } else if (curSubState == Obstacle_STATE_拆除时间槽) {
    bool isCleared = IsTimeUp();
    // The record is busy until the request is answered, so a short wait can't reach the confirming
    // tap before the server has replied.
    if (isCleared && !buildingInfo->IsBusy()) nextSubState = Obstacle_STATE_等待拆除确认;
    // Once the time is up there is nothing left to speed up, so the menu closes; until then its
    // price is kept current.
    if (_GetPopMenuLookAtMe()) isCleared ? PopMenu::Hide(false) : RefreshSpeedUp();
  }
}

// The server's time for it may be later: it counts from when it heard of the clearing.
bool BuildingLogic_Obstacle::IsTimeUp() const {
  return MainData::ServerTimeInt() >= buildingInfo->finishDate;
}

void BuildingLogic_Obstacle::TapAtWork() {
  if (curSubState == Obstacle_STATE_等待拆除确认) return DoOnClick_指令拆除确认();
  bool isStanding = curSubState == Obstacle_STATE_生长过程;
  if (!isStanding && IsTimeUp()) return;  // only the answer is missing
  if (isStanding) {
    Wobble();
    FrightenBirds();
  }
  _OnMouseUp_PopMenu({isStanding ? PopMenuButton_ChanChuQiTaJianZhu() : PopMenuButton_JiasuBuilding()}, true,
                     false);
}

// Every third quick tap. One that comes late only begins the count.
void BuildingLogic_Obstacle::FrightenBirds() {
  constexpr double kQuick = 2;
  double before = std::exchange(lastTap_, Clock::Time());
  // Taps at 10, 11 and 12 seconds count 1, 2, 3 and set the birds off. After a pause the tap at 20
  // counts 0, so it takes those at 21, 22 and 23.
  taps_ = before == 0 || lastTap_ - before <= kQuick ? taps_ + 1 : 0;
  if (taps_ < 3) return;
  taps_ = 0;
  // Runs once more than the number drawn, so a draw of 0 still tries for one bird.
  for (int i = Random::Below(3); i >= 0; --i) {
    if (Node* tree = Effect_ShakeTree::PickTree())
      Effect_BirdFlyAway::Show(Owner().Position(), tree->Position());
  }
}

void BuildingLogic_Obstacle::Wobble() {
  Node* content = trsContent();
  // Ends a wobble that is still running and restores the size, so that quick taps don't distort
  // the figure further.
  Tween::StopAllOf(content);
  content->SetScale(1);
  scaleThrough(content, 0.4f, {{1.3f, 0.85f}, {0.85f, 1.3f}, {1.2f, 0.9f}, {1, 1}})
      .Easing(Ease::CubicOut)
      .Start();
}

void BuildingLogic_Obstacle::MakeWorkIcon() {
  Ptr<BuildingLogic_Obstacle> self = this;
  if (curSubState == Obstacle_STATE_等待拆除确认) {
    _MakeHeadIcon(HeadIconButton_JingYan([self] { self->DoOnClick_指令拆除确认(); }));
  }
}

// --- clearing ---

bool BuildingLogic_Obstacle::IsLimitReached() {
  const GD_Role& player = *MainData::role;
  int running = 0;
  for (auto [id, build] : player.mybuildings) {
    Ref<SD_Building> row = build->GetSeed();
    // Goes by the confirm mark alone, so a clearing that has finished but still waits for its tap
    // takes up a place too.
    running += row && row->bType == Building_Type_障碍物 && !build->IsConfirm();
  }
  return running >= player.mybuildingRemoveNum;
}

void BuildingLogic_Obstacle::Clear() {
  const GD_Role& player = *MainData::role;
  Ref<SD_Building> seed = buildingInfo->GetSeed();
  if (player.level < seed->level) {
    InfoBox::Notice(Lng::GetText("Main.主角等级不够"));
    return;
  }
  if (IsLimitReached()) {
    InfoBox::Notice(Lng::GetText("UI.铲除上限提示"));
    return;
  }
  Ptr<BuildingLogic_Obstacle> self = this;
  // Handed to the money gate below; the record stays untouched until this runs.
  auto clear = [self] {
    self->发送拆除指令前强转到时间槽状态();
    // The reply works on the record alone, so it doesn't need the building to be there still.
    Ref<TD_Building> tree = self->buildingInfo;
    tree->SetIsBusy(true);
    Ask(New<UL_manorcp_layout_dismantle>(nullptr, MainData::ServerTimeInt(), Building_Type_障碍物, 0,
                                         tree->mybId),
        [tree](GameCmdContext& ctx) {
          // Done for a refusal too, or the record would stay busy and CheckWork could never go on
          // to the confirming tap.
          tree->SetIsBusy(false);
          if (ctx.code != 0) return StandAgain(*tree);
          // bId is negative while the obstacle is being cleared; tasks count by the positive one.
          int kind = std::abs(tree->bId);
          MainData::role->TaskManager()->Progress_RemoveObstacle(kind, 1);
          MainData::role->TaskManager()->Progress_NewClear(kind, 1);
        },
        {.on = On::AnyReply, .modal = false});
    PopMenu::Hide(false);
  };
  Action_GiveMeMoney::NaQuHua(clear, {}, seed->FBPrice, seed->price);
}

void BuildingLogic_Obstacle::发送拆除指令前强转到时间槽状态() {
  // A negative bId marks the clearing. Through abs it stays negative even if it was so before.
  buildingInfo->bId = -std::abs(buildingInfo->bId);
  buildingInfo->isConfirm = 0;
  // With a growthCycle of 60, a start at 1000 ends at 1060.
  buildingInfo->finishDate = MainData::ServerTimeInt() + buildingInfo->GetSeed()->growthCycle;
  BuildingProgressBar::Show(&Owner());
  // Set directly and not through nextSubState, so state and record agree at once; the bar is
  // therefore shown here as well.
  curSubState = Obstacle_STATE_拆除时间槽;
}

// Undoes the marks of the clearing but leaves finishDate, which isn't looked at while the obstacle
// stands. CheckWork sees the confirm mark and resets the state.
void BuildingLogic_Obstacle::StandAgain(TD_Building& tree) {
  tree.bId = std::abs(tree.bId);
  tree.isConfirm = 1;
}

void BuildingLogic_Obstacle::DoOnClick_指令拆除确认() {
  if (_GetPopMenuLookAtMe()) PopMenu::Hide(false);
  int id = buildingInfo->mybId;
  // The effects need the building as their place, so they come before RemoveSkin. The removal
  // doesn't wait for an answer to the request.
  Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_经验, &Owner(), buildingInfo->GetSeed()->experience);
  BuildingGoDie(&Owner());
  Tell(New<UL_manorcp_layout_dismantleconfirm>(MainData::ServerTimeInt(), 0, id));
  FarmWorldView::RemoveSkin(id, true);
}

}  // namespace game
