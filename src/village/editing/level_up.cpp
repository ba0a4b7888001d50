/*
 * Shows a building's next level as a preview that can be dragged, and asks the server for it once
 * it is put down. Started either gives up with a notice or has the record rewritten and a new skin
 * made from it, and each later step tests the cell until a request is out. Acceptance and cancel
 * both turn the record back into a plain one, destroy the preview and then this component. The
 * cancel also restores the id and cell saved at the start.
 */
#include "village/editing/level_up.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/boxes/info_box.h"
#include "village/buildings/influence.h"
#include "village/editing/bonus_labels.h"
#include "village/editing/drag.h"
#include "village/editing/move.h"
#include "village/effects/feedback.h"
#include "village/island/render_queue.h"
#include "village/menu/commands.h"

namespace game {

REGISTER(Effect_BuildingLvUp, "Effect_BuildingLvUp")

Effect_BuildingLvUp* Effect_BuildingLvUp::GetLevelup() {
  FarmWorldView* view = FarmWorldView::instance.Get();
  return view && view->trsEffect ? view->trsEffect->Get<Effect_BuildingLvUp>() : nullptr;
}

void Effect_BuildingLvUp::Begin() {
  if (auto* mover = Effect_BuildingMove::GetMover()) mover->End();  // it stays where it was dragged to
  // Added once at most: with an upgrade under way a second call only ends a move.
  if (!GetLevelup()) View().trsEffect->Add<Effect_BuildingLvUp>();
}

void Effect_BuildingLvUp::LevelupCancel(bool 斩立决) {
  auto* upgrade = GetLevelup();
  // Once the request is out a plain cancel is ignored, since the answer decides. 斩立决 goes through
  // even then.
  if (upgrade && (斩立决 || !upgrade->isSent)) upgrade->BuildingLvUpCancel(斩立决);
}

// --- the beginning ---

// What the player lacks for it, or none.
String Effect_BuildingLvUp::MissingNeed() const {
  const TD_Building& build = *Selected()->buildingInfo;
  Ref<SD_Building> seed = build.GetSeed();
  int level = 0, gold = 0, diamonds = 0;
  // A nest at maxLevel and the kinds without a branch here leave all three needs at 0, so nothing
  // is found lacking.
  if (seed->bType == Building_Type_巢穴 && build.bLevel < seed->maxLevel) {
    auto need = build.GetLeveupParm();
    if (!need) return nullptr;
    level = need->needPlayerLevel, gold = need->needMoney, diamonds = need->needFBMoney;
  } else if (seed->bType == Building_Type_装饰物) {
    auto next = ParseInt(seed->upLevel2);
    Ref<SD_Building> row = next ? TD_Building::GetBuildingSeed(*next) : nullptr;
    if (!row) return nullptr;
    level = row->level, gold = row->price, diamonds = row->FBPrice;
  }
  const GD_Role& player = *MainData::role;
  // Only the first lack is told: with level, gold and diamonds all short, the notice speaks of the
  // level.
  if (player.level < level) return Replace(Lng::GetText("UI.建筑升级等级需求"), "$0", level);
  if (player.money < gold) return Replace(Lng::GetText("UI.建筑升级金币需求"), "$0", gold);
  if (player.FBMoney < diamonds) return Replace(Lng::GetText("UI.建筑升级钻石需求"), "$0", diamonds);
  return nullptr;
}

void Effect_BuildingLvUp::Started() {
  if (!Selected() || activatedBuilding) return DestroyNow();
  if (String missing = MissingNeed(); !missing.IsNone()) {
    InfoBox::Notice(missing);
    // Begin may have ended a move that left the building away from its recorded cell. With no
    // upgrade to follow, it goes back there.
    Selected()->SkinDown();
    PutOn(*Selected(), Selected()->buildingInfo->GetGPos());
    RenderQueueSetting::RefreshrRenderQueue(false);
    Influmybuilding::refreshAllDenRate(true);
    return DestroyNow();
  }
  MyUpdate();
}

void Effect_BuildingLvUp::MyUpdate() {
  // After sending, the preview stays where it was put until the answer.
  if (isSent) return;
  if (!activatedBuilding && Selected()) GotoBuildingLvUp();
  if (IsForsaken()) return BuildingLvUpCancel(false);
  FollowCell();
  isDownAllow = Fits(*activatedBuilding);
  ShowWhetherItFits();
}

void Effect_BuildingLvUp::GotoBuildingLvUp() {
  Ref<TD_Building> build = Selected()->buildingInfo;
  // The cell is where the building stands now, perhaps after a drag. The record may still name
  // another, which oldGPos keeps for a cancel.
  Vec2 cell = CellOf(*Selected());
  oldGPos = Coordinate(build->GetGPos());
  gridState = FarmWorldView::MakeMapCrashArray(build->mybId, {}, true);
  // The cancel takes the id back from here, as a decoration's bId changes below.
  build->OldBid = build->bId;
  build->isConfirm = 0;
  // The level is negative while the preview lasts: 3 becomes -3, and std::abs at either end gives
  // 3 again.
  build->bLevel = -build->bLevel;
  if (build->GetSeed()->bType == Building_Type_装饰物) {
    build->bId = ParseInt(build->GetSeed()->upLevel2).value_or(build->bId);
  }
  // Id, level and cell must all be set before CreateSkin3D, which builds the preview from the
  // record.
  build->coordinate = Coordinate(cell);
  FarmWorldView::RemoveSkin(build->mybId, false);
  Node* preview = BuildingLogic::CreateSkin3D(build, false);
  activatedBuilding = preview->Get<BuildingLogic>();
  FarmWorldView::clickBuilding = preview;
  Effect_BuildingMove::拖动起始规范装饰物造型(*activatedBuilding);
  RenderQueueSetting::链接给定栅栏({preview});
  activatedBuilding->_OnMouseUp_PopMenu({PopMenuButton_QuXiaoShengji(), PopMenuButton_QueDingShengji()},
                                        false, true);
  if (build->GetSeed()->bType == Building_Type_装饰物)
    action格坐标改变时执行 = ZengyiChangedUI::ShowAllZengyiUI();
  // It sits on the preview's node and goes with it, so neither end has to remove it.
  preview->Add<Bd_DragByRay>();
  isDownAllow = Fits(*activatedBuilding);
  Lift(*activatedBuilding);
}

// --- the end ---

bool Effect_BuildingLvUp::BuildingLvUpOk(std::function<void()> callback_LvUpOk) {
  // A refusal changes nothing, and the player can drag on.
  if (!isDownAllow || !activatedBuilding) return false;
  Vec2 cell = CellOf(*activatedBuilding);
  PutOn(*activatedBuilding, cell);
  activatedBuilding->SkinDown();
  RenderQueueSetting::RefreshrRenderQueue(false);
  Send(cell);
  // Runs when the request has been handed over, not when it is answered.
  if (callback_LvUpOk) callback_LvUpOk();
  return true;
}

void Effect_BuildingLvUp::Send(Vec2 cell) {
  constexpr int kLand = 11;
  const TD_Building& build = *activatedBuilding->buildingInfo;
  auto around = Influmybuilding::getBuidMoveParam(build, int(cell.x), int(cell.y));
  String place = Coordinate(cell);
  Ref<Base_Upload> request;
  switch (activatedBuilding->Kind()) {
    case Building_Type_功能建筑:
      request = New<UL_manorcp_layout_upLv>(build.mybId);
      break;
    case Building_Type_巢穴:
    case Building_Type_农田:
      request = New<UL_manorcp_layout_uplevel>(around, kLand, place, build.mybId);
      break;
    case Building_Type_装饰物:
      request = New<UL_manorcp_layout_uplevelFence>(around, kLand, place, build.mybId);
      break;
    default:
      return;
  }
  // Set before asking, so that from here on the steps rest and a plain cancel has no effect.
  isSent = true;
  Ask(this, request, [this](GameCmdContext& ctx) { HttpCallback_upLevel(ctx); }, {.on = On::AnyReply});
}

void Effect_BuildingLvUp::HttpCallback_upLevel(GameCmdContext& ctx) {
  // Called directly, because isSent is still set and LevelupCancel would ignore a plain cancel.
  if (ctx.code != 0) return BuildingLvUpCancel(false);
  Ref<TD_Building> build = activatedBuilding->buildingInfo;
  // The icons start from the preview's position, so this comes before the preview is destroyed. A
  // gain of 0 shows none.
  if (int gained = ctx.response["user"]["expDelta"].AsInt())
    Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_经验, &activatedBuilding->Owner(), gained);
  build->bLevel = std::abs(build->bLevel);
  build->OldBid = FarmWorldView::SuperBid;
  activatedBuilding->Owner().DestroyNow();
  ZengyiChangedUI::ClearAll();
  // From here on only locals and statics are used, as this component is gone. `build` keeps the
  // record.
  DestroyNow();
  Node* made = BuildingLogic::CreateSkin3D(build, false);
  RenderQueueSetting::RefreshrRenderQueue(true);
  Influmybuilding::refreshAllDenRate(false);
  auto* logic = made->Get<BuildingLogic>();
  // A decoration is clicked at once, after its state has been set up and updated.
  if (logic->Kind() != Building_Type_装饰物) return;
  logic->initBuildingState();
  logic->MyUpdate();
  logic->MyOnPointerClick();
}

void Effect_BuildingLvUp::BuildingLvUpCancel(bool 斩立决) {
  ZengyiChangedUI::ClearAll();
  if (activatedBuilding) {
    Ref<TD_Building> build = activatedBuilding->buildingInfo;
    build->isConfirm = 1;
    build->bLevel = std::abs(build->bLevel);
    // Gives the old id back and resets OldBid to SuperBid in one step.
    build->bId = std::exchange(build->OldBid, FarmWorldView::SuperBid);
    build->coordinate = oldGPos;
    activatedBuilding->Owner().DestroyNow();
    if (!斩立决) BuildingLogic::CreateSkin3D(build, false);
  }
  DestroyNow();
  if (斩立决) return;  // the island itself is going
  RenderQueueSetting::RefreshrRenderQueue(true);
  Influmybuilding::refreshAllDenRate(true);
}

}  // namespace game
