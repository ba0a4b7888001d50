/*
 * Runs a farm building through placing, construction, upgrades and confirmation as a state
 * machine. Code that wants a change sets nextState, and MyUpdate turns it into curState, enters it
 * and updates it. When the finish time has passed, the building waits for its owner; a tap or the
 * head icon then moves it to a command state, whose entry sends the request. The reply leads to
 * normal operation or back to waiting. While the pop menu looks at this building, UpdateState also
 * keeps its prices and remaining time current.
 */
#include "village/buildings/building_logic.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "data/seeds/time_price.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "shop/money_gate.h"
#include "ui/boxes/message_box.h"
#include "village/buildings/head_icon.h"
#include "village/buildings/pet_info_manager.h"
#include "village/buildings/progress_bar.h"
#include "village/editing/move.h"
#include "village/effects/feedback.h"
#include "village/island/farm_world_view.h"
#include "village/island/render_queue.h"
#include "village/menu/command.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(BuildingLogic, "BuildingLogic")

int BuildingLogic::Kind() const {
  Ref<SD_Building> seed = buildingInfo->GetSeed();
  return seed ? seed->bType : 0;
}

bool BuildingLogic::IsBuildingLeveluping(const TD_Building& build) {
  // Level 0 is left out because it means the first construction, not an upgrade.
  return !build.IsConfirm() && build.mybId >= 0 && build.bLevel > 0;
}

bool BuildingLogic::IsShowLvUp(const TD_Building& build) {
  Ref<SD_Building> seed = build.GetSeed();
  return seed && seed->maxLevel >= 2 && build.bLevel < seed->maxLevel;
}

// --- states ---

bool BuildingLogic::initBuildingState() {
  const TD_Building& build = *buildingInfo;
  if (build.IsConfirm()) {
    bool isMine = BuildingManager::HasGDBuildingBase(build.mybId);
    // A confirmed building that BuildingManager does not hold goes to the timed removal state; one
    // it does hold waits for a removal command if its bId is negative, and otherwise starts to
    // work.
    nextState = !isMine         ? Base_STATE_固定时间后拆除
                : build.bId < 0 ? Base_STATE_等待指令拆除
                                : Base_STATE_业务逻辑;
    return true;
  }
  int kind = Kind();
  if (build.mybId < 0) {
    nextState = Base_STATE_选址中;
  } else if (kind == Building_Type_障碍物 || kind == Building_Type_装饰物) {
    buildingInfo->isConfirm = 0;  // these need no confirmation
    nextState = Base_STATE_业务逻辑;
  } else {
    // The level tells the two waits apart: 0 is still being constructed, and 1 or more is on its
    // way to the next level.
    nextState = build.bLevel == 0  ? Base_STATE_修建时间槽
                : build.bLevel > 0 ? Base_STATE_升级时间槽
                                   : Base_STATE_选址中;
  }
  return false;
}

void BuildingLogic::MyUpdate() {
  // Loops until no change is pending, so a state asked for while entering or updating takes effect
  // in the same call. A wait that has run out thus gets its head icon at once, not one update
  // later.
  do {
    if (nextState != Base_STATE_Minus1) {
      // nextState is emptied before EnterState runs, so that a change requested in there is kept
      // for the next round.
      curState = std::exchange(nextState, Base_STATE_Minus1);
      timer = 0;
      EnterState();
    }
    UpdateState();
  } while (nextState != Base_STATE_Minus1);
  ++timer;
}

void BuildingLogic::EnterState() {
  switch (curState) {
    case Base_STATE_修建时间槽:
    case Base_STATE_升级时间槽:
      BuildingProgressBar::Show(&Owner());
      break;
    case Base_STATE_等待确认:
    case Base_STATE_等待升级确认:
      // The open menu was built for the running wait, with a speed-up button that has no use now.
      if (_GetPopMenuLookAtMe()) LeaveMenu();
      MakeHeadIcon();
      break;
    case Base_STATE_指令确认:
    case Base_STATE_指令升级确认:
      Confirm();
      break;
    default:
      break;
  }
}

void BuildingLogic::UpdateState() {
  bool isDone = MainData::ServerTimeInt() >= buildingInfo->finishDate;
  if (curState == Base_STATE_修建时间槽) {
    if (isDone)
      nextState = Base_STATE_等待确认;
    else if (_GetPopMenuLookAtMe())
      RefreshSpeedUp();
  } else if (curState == Base_STATE_升级时间槽) {
    if (isDone) {
      nextState = Base_STATE_等待升级确认;
    } else if (_GetPopMenuLookAtMe()) {
      // Worked out anew in each update while the menu is open, so the amount on the button follows
      // the building's present state.
      int gold = PetInfoManager::getBuildMoney(*buildingInfo);
      PopMenu::instance->SetButtonNum(PopMenuButtonName::cxsq巢穴收钱, Concat(gold),
                                      PopMneuButtonNumType::金币);
      RefreshSpeedUp();
    }
  } else if (curState == Base_STATE_选址中 && buildingInfo->bLevel != 0 && _GetPopMenuLookAtMe()) {
    PopMenu::instance->SetText(
        Replace(Lng::GetText("Building.升级需要金币N"), "$0", buildingInfo->getLvupMoney()));
  }
}

void BuildingLogic::RefreshSpeedUp() {
  PopMenu& menu = *PopMenu::instance;
  int remaining = buildingInfo->finishDate - MainData::ServerTimeInt();
  // TryJiasu uses the same limit for buildings, so the label agrees with what a tap does. With a
  // limit of 300, 300 seconds left shows as free and 301 shows a price.
  if (remaining >= 1 && remaining <= MainData::sd_allseeds()->freeCDTime()) {
    menu.SetButtonNum(PopMenuButtonName::jsxj加速修建, "", PopMneuButtonNumType::无);
    menu.SetButtonText(PopMenuButtonName::jsxj加速修建, Lng::GetText("UI.免费加速"));
    menu.SetText("");
  } else {
    menu.SetButtonNum(PopMenuButtonName::jsxj加速修建, Concat(SD_TimeFBPrice::getBuildTimeCost(remaining)),
                      PopMneuButtonNumType::钻石);
    menu.SetText(TimeUtil::GetTimeText_HHMMSS(std::abs(remaining)));
  }
}

// --- confirming ---

void BuildingLogic::Confirm() {
  // Read now and passed on to the reply, since it is curState that tells a new building from an
  // upgrade.
  bool isNew = curState == Base_STATE_指令确认;
  auto done = [this, isNew](GameCmdContext& ctx) { OnConfirmed(ctx, isNew); };
  int id = buildingInfo->mybId;
  Ref<Base_Upload> request;
  if (isNew)
    request = New<UL_manorcp_layout_createconfirm>(MainData::ServerTimeInt(), Kind(), id);
  else if (Kind() == Building_Type_功能建筑)
    request = New<UL_manorcp_layout_upLvConfirm>(id);
  else
    request = New<UL_manorcp_layout_uplevelconfirm>(id);
  // Failures have to reach OnConfirmed too. It takes the building back to waiting; without that it
  // would stay in the command state, in which taps do nothing.
  Ask(this, request, done, {.on = On::AnyReply});
}

void BuildingLogic::OnConfirmed(GameCmdContext& ctx, bool isNew) {
  if (ctx.code != 0) {  // the next tap tries again
    // Entering the waiting state again also makes the head icon anew.
    nextState = isNew ? Base_STATE_等待确认 : Base_STATE_等待升级确认;
    return;
  }
  // A new building goes from level 0 to 1 here; for an upgrade this method leaves the level alone.
  if (isNew) buildingInfo->bLevel = 1;
  if (Kind() == Building_Type_巢穴) MainData::role->TaskManager()->Progress_NewHabitat();
  _KillHeadIcon();
  Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_经验, &Owner(),
                                ctx.response["user"]["expDelta"].AsInt());
  nextState = Base_STATE_业务逻辑;
}

// --- taps ---

void BuildingLogic::Select() {
  FarmWorldView::clickBuilding = &Owner();
}

void BuildingLogic::TryToBianji() {
  Effect_BuildingMove::Begin();
}

void BuildingLogic::Do建筑选中时被再次点击() {
  auto* mover = Effect_BuildingMove::GetMover();
  // The second tap counts when the menu is open for this building and the mover accepts the
  // present place. Otherwise the menu stays open.
  if (!_GetPopMenuLookAtMe() || !mover || !mover->BuildingMoveOk()) return;
  PopMenu::Hide(false);
  RenderQueueSetting::RefreshrRenderQueue(false);
}

void BuildingLogic::MyOnPointerClick() {
  // Keeps a tap from opening the menu a second time over itself.
  if (_GetPopMenuLookAtMe()) return;
  Select();
  if (curState == Base_STATE_修建时间槽) {
    _OnMouseUp_PopMenu({PopMenuButton_JiasuBuilding()}, true, false);
  } else if (curState == Base_STATE_等待确认) {
    // No menu here: the tap itself is the confirmation, and the next MyUpdate sends the request.
    nextState = Base_STATE_指令确认;
  } else if (curState == Base_STATE_等待升级确认) {
    nextState = Base_STATE_指令升级确认;
  } else if (curState == Base_STATE_升级时间槽) {
    Buttons buttons;
    if (Kind() == Building_Type_巢穴) {
      buttons = {PopMenuButton_JiasuBuilding(), PopMenuButton_ChaoXueShouQian(),
                 PopMenuButton_ChaoXueSheZhi()};
    } else {
      // On someone else's farm the function buttons are left out, and speeding up and information
      // remain.
      if (FarmWorldView::IsMyHome()) buttons = FunctionButtons(buildingInfo->bId, true);
      buttons.push_back(PopMenuButton_JiasuBuilding());
    }
    buttons.push_back(PopMenuButton_BuildingInfo());
    _OnMouseUp_PopMenu(std::move(buttons), false, false);
    TryToBianji();
  }
}

bool BuildingLogic::_GetPopMenuLookAtMe() const {
  return PopMenu::isPopmenuCatchMe(&Owner());
}

void BuildingLogic::_OnMouseUp_PopMenu(Buttons datasource, bool closeWhenSpaceClicked, bool isEditing) {
  PopMenu::Show(&Owner(), std::move(datasource), closeWhenSpaceClicked,
                Handler<>(this, &BuildingLogic::PopMenuOnClosedEvenHandler), isEditing);
}

void BuildingLogic::_OnMouseUp_CameraTo() {
  if (buildingInfo->mybId < 0) return;
  Select();
  Vec2 place = buildingInfo->GetGPos(), size = buildingInfo->GetSize();
  // Half the size leads to the middle, cut to whole cells: a building at 10 with a size of 3
  // centres on 11.
  FarmWorldView::instance->CameraSetCenter(int(place.x) + int(size.x * 0.5f),
                                           int(place.y) + int(size.y * 0.5f));
}

// --- its icon ---

void BuildingLogic::MakeHeadIcon() {
  // Removing the old icon first leaves one at most, even when the waiting state is entered again
  // after a failed request.
  _KillHeadIcon();
  if (!FarmWorldView::IsMyHome()) return;
  // The icon hangs below a shared node and not below the building, so its callback holds a handle
  // and does nothing once the building is gone.
  Ptr<BuildingLogic> self = this;
  auto go = [self](BuildingBaseState state) {
    return [self, state] {
      if (self) self->nextState = state;
    };
  };
  if (curState == Base_STATE_等待确认) _MakeHeadIcon(HeadIconButton_JingYan(go(Base_STATE_指令确认)));
  if (curState == Base_STATE_等待升级确认) _MakeHeadIcon(HeadIconButton_JingYan(go(Base_STATE_指令升级确认)));
}

void BuildingLogic::_KillHeadIcon() {
  // Icons are found by name, which must be the building's mybId as text.
  if (Node* icon = FarmWorldView::instance->trsBuildingUp->Find(Concat(buildingInfo->mybId)))
    icon->DestroyNow();
}

void BuildingLogic::_MakeHeadIcon(Ref<HeadIconButton> button) {
  HeadIcon::Show(&Owner(), std::move(button));
}

// --- ending a wait ---

void BuildingLogic::SendAcceleration(int remaining, bool isPlant) {
  // Runs after the player has agreed, when the dates may have changed; a wait that is already over
  // sends nothing.
  if (remaining < 1) return;
  Ask(New<UL_manorcp_layout_acceleration>(remaining, Kind(), buildingInfo->mybId, isPlant ? 1 : 0), [] {});
}

void BuildingLogic::TryJiasu(int needFBMoney, bool isPlant) {
  int curTime = MainData::ServerTimeInt();
  // A plant's wait ends at settlementDate and a building's at finishDate. The current time is
  // captured once, while the date is read afresh at each call.
  auto left = [isPlant, curTime](const TD_Building& build) {
    return (isPlant ? build.settlementDate : build.finishDate) - curTime;
  };
  int remaining = left(*buildingInfo);
  if (remaining <= 0) return;
  Ptr<BuildingLogic> self = this;
  auto send = [self, left, isPlant] {
    if (self) self->SendAcceleration(left(*self->buildingInfo), isPlant);
  };
  // Plants cost money however short the wait. A building does so above the free limit; at or below
  // it, a plain question is enough and no price is involved.
  if (isPlant || remaining > MainData::sd_allseeds()->freeCDTime()) {
    String text = Replace(Lng::GetText("Petman.加速内容"), "$0", needFBMoney);
    return Action_GiveMeMoney::NaQuHua(send, {}, needFBMoney, 0, true, Lng::GetText("Farm.加速"), text);
  }
  MessageBox::Show(
      Lng::GetText("UI.清除冷却时间"), Lng::GetText("UI.免费清除冷却时间提示"), send, [] {},
      Lng::GetText("UI.清除"), Lng::GetText("UI.取消"));
}

}  // namespace game
