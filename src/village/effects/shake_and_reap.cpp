/*
 * Gathers balloons, crops and gold in stages that Frame drives one after another. Reap and Collect
 * each mark their buildings busy, run the buildings' own handlers at once, and send one request
 * for all of them; the answer frees the buildings and moves the stage on. A static flag allows one
 * harvest at a time and is released when the component is destroyed. DragTurn starts such a
 * harvest from quick turns of a finger.
 */
#include "village/effects/shake_and_reap.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "data/seeds/vip.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/screens.h"
#include "village/buildings/farm.h"
#include "village/buildings/habitat.h"
#include "village/buildings/influence.h"
#include "village/buildings/pet_info_manager.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(Effect_ShakeAndReap, "Effect_ShakeAndReap")
REGISTER(DragTurn, "DragTurn")

void Effect_ShakeAndReap::Show(std::function<void()> callback_end) {
  FarmWorldView* view = FarmWorldView::instance.Get();
  Ref<SD_VipPrivilege> rights = MainData::role->GetVipPrivilege();
  // A call turned away here drops its callback without running it.
  if (isBusy || !view || !rights || !rights->允许摇一摇()) return;
  isBusy = true;
  view->trsEffect->Add<Effect_ShakeAndReap>()->callback_end = std::move(callback_end);
}

void Effect_ShakeAndReap::Frame() {
  constexpr int kPause = 3;  // frames between two balloons
  // Asks on frames 0, 3, 6 and so on, and moves to the crops the first time there is no balloon.
  if (stage == 飞艇或宝箱) {
    // `CollectBalloon` says whether there was one.
    if (timer++ % kPause == 0 && !HasNews("CollectBalloon")) Go(收菜);
  } else if (stage == 收菜 && !std::exchange(entered, true)) {
    // `entered` makes this run once, though the stage lasts until the answer.
    Reap();
  } else if (stage == 巢穴 && !std::exchange(entered, true)) {
    Collect();
  } else if (stage == 等待指令发送完毕) {
    // Taken out before it runs, so that it cannot run twice.
    if (auto done = std::exchange(callback_end, {})) done();
    DestroyNow();
  }
}

// After a refusal the harvest ends: waiting would keep the next one from starting.
void Effect_ShakeAndReap::Reap() {
  FarmWorldView& view = *FarmWorldView::instance;
  int now = MainData::ServerTimeInt();
  std::vector<Ref<TD_Building>> ripe;
  std::string ids;
  for (BuildingLogic* building : view.Buildings()) {
    auto* field = As<BuildingLogic_Farm>(building);
    if (!field || field->buildingInfo->IsBusy() || field->buildingInfo->inputcId < 1) continue;
    // Noted for every idle field with a crop, ripe or not, so the last one in the list counts.
    view.lastCropId = field->buildingInfo->inputcId;
    // A field due this very second is not yet ripe.
    if (field->buildingInfo->settlementDate >= now) continue;
    ids += Concat(ids.empty() ? "" : ",", field->buildingInfo->mybId);
    ripe.push_back(field->buildingInfo);
    // Keeps the field out of another harvest until the answer.
    field->buildingInfo->SetIsBusy(true);
    field->HttpCallback_收庄稼(field->buildingInfo->GetOutputGoods());
  }
  if (ripe.empty()) return Go(巢穴);
  // The effect may be gone when the answer comes. The records are freed even then, and after a
  // refusal too.
  Ptr<Effect_ShakeAndReap> self = this;
  Ask(New<UL_villagecp_building_maturing>(now, ids, 0),
      [self, ripe](GameCmdContext& ctx) {
        for (const Ref<TD_Building>& build : ripe) build->SetIsBusy(false);
        if (ctx.code == 0) MainData::role->UpdateDailyTaget("collGoods", int(ripe.size()));
        if (self) self->Go(ctx.code == 0 ? 巢穴 : 等待指令发送完毕);
      },
      {.on = On::AnyReply, .modal = false});
}

void Effect_ShakeAndReap::Collect() {
  std::vector<Ref<TD_Building>> full;
  List<Ref<RE_Building>> around;
  int total = 0;
  for (BuildingLogic* building : FarmWorldView::instance->Buildings()) {
    auto* habitat = As<BuildingLogic_Habitat>(building);
    if (!habitat || PetInfoManager::Workers(*habitat->buildingInfo).Count() == 0) continue;
    int gold = PetInfoManager::getBuildMoney(*habitat->buildingInfo);
    // 19 gold stays in the nest, 20 is taken.
    if (gold < MIN_巢穴摇摇金钱最少值) continue;
    Vec2 place = habitat->buildingInfo->GetGPos();
    for (const auto& entry :
         Influmybuilding::getBuidMoveParam(*habitat->buildingInfo, int(place.x), int(place.y))) {
      around.Ensure().Add(entry);
    }
    total += gold;
    full.push_back(habitat->buildingInfo);
    habitat->buildingInfo->SetIsBusy(true);
    habitat->HttpCallback_收获回调(gold);
  }
  if (full.empty()) return Go(等待指令发送完毕);
  Ptr<Effect_ShakeAndReap> self = this;
  Ask(New<UL_villagecp_building_collectmoney>(around, MainData::ServerTimeInt(), total, 0),
      [self, full](GameCmdContext& ctx) {
        for (const Ref<TD_Building>& build : full) build->SetIsBusy(false);
        if (ctx.code == 0) MainData::role->UpdateDailyTaget("collMoney", int(full.size()));
        // Accepted or refused, this was the last stage.
        if (self) self->Go(等待指令发送完毕);
      },
      {.on = On::AnyReply, .modal = false});
}

// --- the swing ---

void DragTurn::Enabled() {
  input = ARPGInput2::Instance()->TouchInput();
  input->onTouchBegin.Add({this, &DragTurn::OnMouse_Down});
  input->onTouchMove.Add({this, &DragTurn::OnMouse_Drag});
  input->onTouchEnd.Add({this, &DragTurn::OnMouse_Up});
}

void DragTurn::Disabled() {
  input->onTouchBegin.Remove({this, &DragTurn::OnMouse_Down});
  input->onTouchMove.Remove({this, &DragTurn::OnMouse_Drag});
  input->onTouchEnd.Remove({this, &DragTurn::OnMouse_Up});
  // Without this a finger held while disabling would block every later one, as OnMouse_Down takes
  // a finger only when none is at work.
  workFingerID = errorID;
}

void DragTurn::OnMouse_Down(ARPGTouch* touch) {
  if (workFingerID != errorID) return;
  workFingerID = touch->id;
  // With both at zero the first movement cannot count as a turn.
  curDir = lastDir = {};
  turns.clear();
}

void DragTurn::OnMouse_Up(ARPGTouch* touch) {
  if (touch->id == workFingerID) workFingerID = errorID;
}

void DragTurn::OnMouse_Drag(ARPGTouch* touch) {
  FarmWorldView* view = FarmWorldView::instance.Get();
  if (touch->id != workFingerID || !view || !FarmWorldView::IsMyHome()) return;
  // Only a finger that is really panning the map counts.
  if (!view->isDraging || !FarmWorldView::AllowDragMap) return;
  lastDir = std::exchange(curDir, touch->nowPos - touch->lastPos);
  // A negative dot product means a turn of more than 90 degrees: 5,0 followed by -4,1 gives -20.
  if (curDir.x * lastDir.x + curDir.y * lastDir.y >= 0) return;
  turns.push_back(Clock::Time());
  // Compares the newest turn with the one two before it. Turns at 1.0, 1.3 and 1.6 are too slow at
  // 0.6 seconds, but one more at 1.7 makes it 0.4 from 1.3.
  if (turns.size() < 甩一甩及格次数 || turns.back() - turns[turns.size() - 3] > 甩一甩及格时间) return;
  // The next harvest needs three new turns.
  turns.clear();
  Effect_ShakeAndReap::Show({});
}

}  // namespace game
