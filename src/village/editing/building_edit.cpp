/*
 * Holds the steps that the edits of a building share. A derived edit fills gridState, lifts its
 * building, and then on each step follows the cell, asks Fits and shows the result through the
 * frame and the menu's skin colour. The selection lives in FarmWorldView::clickBuilding, and
 * IsForsaken compares it with the edit's own building.
 */
#include "village/editing/building_edit.h"

#include "engine/draw/groups.h"
#include "village/editing/cursor.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(BuildingEdit, "BuildingEdit")

namespace {

// The icons above the buildings fade while one is edited.
class BuildingUpController : public Component {
  TYPE(BuildingUpController, Component)
  void Frame() override {
    FarmWorldView* view = FarmWorldView::instance.Get();
    bool isEdited = view && view->trsEffect && view->trsEffect->Get<BuildingEdit>();
    if (auto* group = Get<CanvasGroup>()) group->alpha = isEdited ? 0.5f : 1;
  }
};

REGISTER(BuildingUpController, "BuildingUpController")

}  // namespace

std::vector<Ptr<Node>> EditedBuildings() {
  std::vector<Ptr<Node>> buildings;
  // The lead comes first, then the rest of its row; places in the row whose node is gone are left
  // out.
  if (FarmWorldView::clickBuilding) buildings.push_back(FarmWorldView::clickBuilding);
  for (const Ptr<Node>& other : FarmWorldView::instance->activatedLine) {
    if (other) buildings.push_back(other);
  }
  return buildings;
}

BuildingLogic* BuildingEdit::Selected() {
  return FarmWorldView::clickBuilding ? FarmWorldView::clickBuilding->Get<BuildingLogic>() : nullptr;
}

Vec2 BuildingEdit::CellOf(const BuildingLogic& building) {
  return View().WorldCenterToGridEx(building.Owner().WorldPosition());
}

void BuildingEdit::PutOn(BuildingLogic& building, Vec2 cell) {
  building.Owner().SetPosition(FarmWorldView::GridToWorld(int(cell.x), int(cell.y)));
}

String BuildingEdit::Coordinate(Vec2 cell) {
  return Concat(int(cell.x), ",", int(cell.y));
}

bool BuildingEdit::Fits(const BuildingLogic& building) const {
  // The right and top edges are exclusive: a ground 2 cells wide at x = 3 covers columns 3 and 4.
  Rect ground = building.GetGridRect(true);
  for (int x = int(ground.x); float(x) < ground.Right(); ++x) {
    for (int y = int(ground.y); float(y) < ground.Top(); ++y) {
      // The bounds are tested first, so IsFree is asked only about cells inside the array.
      bool isOnIsland = x >= 0 && y >= 0 && x < CrashArray::kSide && y < CrashArray::kSide;
      if (!isOnIsland || !gridState.IsFree(x, y)) return false;
    }
  }
  return true;
}

void BuildingEdit::Lift(BuildingLogic& building) {
  building.SkinUp();
  CursorUnderBuilding::Show(&building.Owner());
}

void BuildingEdit::FollowCell() {
  Vec2 cell = CellOf(*activatedBuilding);
  // oldPos starts at -999,-999, so the first call counts as a change and runs the action once even
  // if nothing has moved.
  if (cell == oldPos) return;
  oldPos = cell;
  if (action格坐标改变时执行) action格坐标改变时执行();
}

bool BuildingEdit::IsForsaken() const {
  // The null test has to come first, because the last test goes through the pointer.
  return !activatedBuilding || Selected() != activatedBuilding || !activatedBuilding->_GetPopMenuLookAtMe();
}

void BuildingEdit::ShowWhetherItFits() {
  CursorUnderBuilding::当前颜色 = isDownAllow ? Colour{0, 1, 0, 1} : Colour{1, 0, 0, 1};
  if (PopMenu* menu = PopMenu::instance.Get())
    menu->colorBuildingSkin = isDownAllow ? menu->color建筑闪烁绿 : menu->color建筑闪烁红;
}

}  // namespace game
