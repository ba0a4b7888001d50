/*
 * Carries the selected building, or the row it leads, and settles where it ends up. The first step
 * takes hold of the selection and lifts it, and later steps test the cells until another building
 * is selected, the menu closes or PutDown is called. The records keep the old cell during the
 * drag, so a cancel needs no copy of it. An accepted place is shown at once and sent, and the
 * answer then sets each building by its record. Sending and cancelling both finish in End, which
 * empties the row.
 */
#include "village/editing/move.h"

#include <set>

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "village/buildings/influence.h"
#include "village/editing/bonus_labels.h"
#include "village/editing/drag.h"
#include "village/island/render_queue.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(Effect_BuildingMove, "Effect_BuildingMove")

namespace {

// Does nothing without a neighbour, or when its skin has no such rail.
void Rail(BuildingLogic* neighbour, const char* side) {
  Node* rail = neighbour ? neighbour->Owner().Find(Concat("content/skin/S1/H/", side)) : nullptr;
  if (rail) rail->SetActive(false);
}

}  // namespace

Effect_BuildingMove* Effect_BuildingMove::GetMover() {
  FarmWorldView* view = FarmWorldView::instance.Get();
  return view && view->trsEffect ? view->trsEffect->Get<Effect_BuildingMove>() : nullptr;
}

void Effect_BuildingMove::Begin() {
  // Moves are for the player's own island, one at a time.
  if (FarmWorldView::IsMyHome() && !GetMover()) View().trsEffect->Add<Effect_BuildingMove>();
}

void Effect_BuildingMove::MoveCancel(bool) {
  if (auto* mover = GetMover()) mover->BuildingMoveCancel(false);
}

void Effect_BuildingMove::PutDown() {
  auto* mover = GetMover();
  // BuildingMoveOk refuses only where something does not fit, and then everything goes back.
  if (mover && !mover->BuildingMoveOk()) MoveCancel(false);
  PopMenu::Hide(false);
  RenderQueueSetting::RefreshrRenderQueue(false);
}

void Effect_BuildingMove::拖动起始规范装饰物造型(BuildingLogic& building) {
  building.RefreshSkinWhenEditting();
  if (building.Kind() != Building_Type_装饰物) return;
  Vec2 cell = CellOf(building);
  // For a fence on cell 4,7 the neighbour on 4,8 loses its right rail and the one on 5,7 its left.
  Rail(View().getBuildingItembyGpos(int(cell.x), int(cell.y) + 1, true), "right");
  Rail(View().getBuildingItembyGpos(int(cell.x) + 1, int(cell.y), true), "left");
}

// --- each step ---

void Effect_BuildingMove::MyUpdate() {
  BuildingLogic* selected = Selected();
  if (!selected) return BuildingMoveCancel(false);
  if (!activatedBuilding) {
    // Selected for the first time: it is taken hold of, and the same step goes on to test its
    // place.
    activatedBuilding = selected;
    GotoMove();
  } else if (activatedBuilding != selected) {
    // Another building was selected. The flag lets this branch settle the move only once.
    if (std::exchange(isSending, true)) return;
    BuildingMoveOk() ? RenderQueueSetting::RefreshrRenderQueue(false) : BuildingMoveCancel(false);
    return;
  } else if (!activatedBuilding->_GetPopMenuLookAtMe() && View().AllowDragMap) {
    // Something closed its menu. While a finger carries it, AllowDragMap is off, and it stays in the air.
    return BuildingMoveCancel(false);
  }
  FollowCell();
  // A row can turn while its lead keeps its cell, so a new direction runs the action too.
  if (oldDir != View().lineDirect) {
    oldDir = View().lineDirect;
    if (action格坐标改变时执行) action格坐标改变时执行();
  }
  // Tested after FollowCell, so that the verdict is about the present cells.
  isDownAllow = AllFit();
  ShowWhetherItFits();
}

bool Effect_BuildingMove::AllFit() const {
  // One building that does not fit holds back the whole row.
  for (const Ptr<Node>& node : EditedBuildings()) {
    if (!Fits(*node->Get<BuildingLogic>())) return false;
  }
  return true;
}

void Effect_BuildingMove::GotoMove() {
  BuildingLogic& lead = *activatedBuilding;
  // startDir stays for IsWhereItWas to compare with, while oldDir follows each turn.
  oldDir = startDir = View().lineDirect;
  std::vector<int> row;
  for (const Ptr<Node>& other : View().activatedLine)
    row.push_back(other->Get<BuildingLogic>()->buildingInfo->mybId);
  gridState = FarmWorldView::MakeMapCrashArray(lead.buildingInfo->mybId, row, false);
  lead.Owner().Add<Bd_DragByRay>();
  if (lead.Kind() == Building_Type_巢穴) {
    // A nest's influence depends on its cell, so the ratio in the record is worked out anew on
    // each run.
    action格坐标改变时执行 = [this] {
      TD_Building& build = *activatedBuilding->buildingInfo;
      Vec2 cell = CellOf(*activatedBuilding);
      build.influenceRatio = Influmybuilding::getDenInfluRatio(build, int(cell.x), int(cell.y));
    };
  } else if (lead.Kind() == Building_Type_装饰物) {
    action格坐标改变时执行 = [this, labels = ZengyiChangedUI::ShowAllZengyiUI()] {
      if (labels) labels();
      实时判断是否需要成排选择按钮();
    };
  }
  // Covers the lead alone. MyUpdate goes on to AllFit in the same step.
  isDownAllow = Fits(lead);
  auto edited = EditedBuildings();
  for (const Ptr<Node>& node : edited) {
    auto& building = *node->Get<BuildingLogic>();
    拖动起始规范装饰物造型(building);
    Lift(building);
  }
  RenderQueueSetting::链接给定栅栏(edited);
}

void Effect_BuildingMove::实时判断是否需要成排选择按钮() {
  // Only for a single building whose own menu is open: with a row already caught there is nothing
  // to offer. Below, the button changes only when its presence and the need for it differ.
  if (!View().activatedLine.empty() || !activatedBuilding->_GetPopMenuLookAtMe()) return;
  auto& commands = PopMenu::instance->dataSource;
  bool isThere = std::any_of(commands.begin(), commands.end(),
                             [](auto& command) { return command->name == PopMenuButtonName::xzzh选择整行; });
  bool isNeeded = View().HasRow(&activatedBuilding->Owner());
  if (isThere && !isNeeded) PopMenu::RemoveButton(PopMenuButtonName::xzzh选择整行);
  if (!isThere && isNeeded) PopMenu::AddButton(PopMenuButton_CatchLine());
}

// --- its end ---

bool Effect_BuildingMove::IsWhereItWas() const {
  // Direction counts only for a row. A row turned about its lead has moved, even though the lead's
  // cell is the same.
  bool isTurned = !View().activatedLine.empty() && startDir != View().lineDirect;
  return !isTurned && CellOf(*activatedBuilding) == activatedBuilding->buildingInfo->GetGPos();
}

bool Effect_BuildingMove::BuildingMoveOk() {
  if (!isDownAllow) return false;
  if (!activatedBuilding) return true;
  if (IsWhereItWas()) {
    // Nothing moved, so nothing is sent. The cancel sets it down and ends the move.
    BuildingMoveCancel(false);
    return true;
  }
  // Must come before End, which empties the row that Moved reads.
  View().activatedLine.empty() ? SendOne(CellOf(*activatedBuilding)) : SendRow();
  Influmybuilding::refreshAllDenRate(true);
  End();
  return true;
}

std::vector<Ptr<BuildingLogic>> Effect_BuildingMove::Moved() const {
  std::vector<Ptr<BuildingLogic>> moved;
  if (activatedBuilding) moved.push_back(activatedBuilding);
  for (const Ptr<Node>& other : View().activatedLine) {
    // Buildings of the row that are gone by now are left out. The lead, if there is one, comes
    // first.
    if (auto* building = other ? other->Get<BuildingLogic>() : nullptr) moved.emplace_back(building);
  }
  return moved;
}

// After the answer to its last move a building stands where the server has it, unless it is in the air again.
// The island may have been rebuilt meanwhile, as at midnight.
void Effect_BuildingMove::Send(const Ref<Base_Upload>& request) {
  std::vector<Ref<TD_Building>> moved;
  // The answer keeps records rather than buildings, and looks each building up again by its id.
  for (const Ptr<BuildingLogic>& building : Moved()) {
    building->buildingInfo->BeginMove(CellOf(*building));
    moved.push_back(building->buildingInfo);
  }
  auto answered = [moved] {
    bool wasRefused = false;
    for (const Ref<TD_Building>& record : moved) {
      record->EndMove();
      BuildingLogic* building = FarmWorldView::OwnBuilding(record->mybId);
      if (!building || !building->isOnTheGround) continue;
      Vec2 before = building->Owner().Position();
      PutOn(*building, building->buildingInfo->GetGPos());
      // If PutOn shifts nothing, the screen already agrees with the record. Only a shift calls for
      // the refresh below.
      wasRefused |= building->Owner().Position() != before;
    }
    if (!wasRefused) return;
    RenderQueueSetting::RefreshrRenderQueue(false);
    Influmybuilding::refreshAllDenRate(true);
  };
  // The player can go on meanwhile, even lift the same building again, hence the test of
  // isOnTheGround above.
  Ask(request, answered, {.on = On::AnyReply, .modal = false});
}

void Effect_BuildingMove::SendRow() {
  List<Ref<RE_Building>> around;
  std::set<int> known;
  std::string fences;
  for (const Ptr<BuildingLogic>& building : Moved()) {
    Vec2 cell = CellOf(*building);
    building->SkinDown();
    for (const auto& entry :
         Influmybuilding::getBuidMoveParam(*building->buildingInfo, int(cell.x), int(cell.y))) {
      // Neighbouring fences can touch the same building, and its first entry is kept: ids 5, 8 and
      // then 8, 9 give 5, 8, 9.
      if (known.insert(entry->mybId).second) around.Ensure().Add(entry);
    }
    // Ids 12 and 13 give "12:11:" with its cell, a bar, then "13:11:" with its cell.
    fences += Concat(fences.empty() ? "" : "|", building->buildingInfo->mybId, ":11:", Coordinate(cell));
  }
  Send(New<UL_manorcp_layout_moveRow>(around, fences));
}

void Effect_BuildingMove::SendOne(Vec2 cell) {
  const TD_Building& build = *activatedBuilding->buildingInfo;
  activatedBuilding->SkinDown();
  // It has to stand on the new cell before Send, which reads the cell from the building.
  PutOn(*activatedBuilding, cell);
  Send(New<UL_manorcp_layout_move>(Influmybuilding::getBuidMoveParam(build, int(cell.x), int(cell.y)),
                                   MainData::ServerTimeInt(), activatedBuilding->Kind(), 1, build.mybId,
                                   MainData::role->land, Coordinate(cell)));
}

void Effect_BuildingMove::BuildingMoveCancel(bool) {
  if (activatedBuilding) {
    for (const Ptr<BuildingLogic>& building : Moved()) {
      building->SkinDown();
      // The record still holds the cell from before the drag.
      PutOn(*building, building->buildingInfo->GetGPos());
    }
    RenderQueueSetting::RefreshrRenderQueue(false);
    Influmybuilding::refreshAllDenRate(true);
  }
  End();
}

void Effect_BuildingMove::End() {
  // The building outlives the move, so its drag component is removed by hand. Place and skin stay
  // untouched, which lets an upgrade start from the dragged cell.
  if (auto* drag = activatedBuilding ? activatedBuilding->Get<Bd_DragByRay>() : nullptr) drag->DestroyNow();
  ZengyiChangedUI::ClearAll();
  View().activatedLine.clear();
  DestroyNow();
}

}  // namespace game
