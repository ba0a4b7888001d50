/*
 * Draws the frame and arrows below an edited building. Show puts a fresh copy of the template
 * under the building's node, and Init fits it to the ground's size and starts the breathing. From
 * then on LateFrame picks sprite and colour from two static values, which the edit and the drag
 * write, so all frames of a row look alike. The frame removes itself when the menu or the building
 * is gone.
 */
#include "village/editing/cursor.h"

#include <algorithm>

#include "engine/template/template.h"
#include "engine/tween/tween.h"
#include "res/res2.h"
#include "village/editing/create.h"
#include "village/editing/level_up.h"
#include "village/editing/move.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(CursorUnderBuilding, "CursorUnderBuilding")

static constexpr const char* kTemplate = "Village/Building/CursorUnderBuilding.prefab";

void CursorUnderBuilding::Show(Node* building) {
  Ref<Template> seed = Res2::Load<Template>(kTemplate);
  auto* logic = building->Get<BuildingLogic>();
  if (!seed || !logic) return;
  // An earlier frame goes first, so that lifting a building again doesn't stack two.
  if (auto* old = building->GetBelow<CursorUnderBuilding>()) old->Owner().DestroyNow();
  Node* frame = seed->Copy(building);
  frame->MoveToBack();
  frame->Get<CursorUnderBuilding>()->Init(*logic);
  // Bd_DragByRay::CarryTo uses the same formula, so the depth doesn't jump when a drag begins. At
  // y = 200 it gives -449.8.
  building->SetZ(building->Position().y / 1000 - 450);
}

// The three edits are asked in turn; with none under way the answer is false.
bool CursorUnderBuilding::IsAllowDown() {
  if (auto* move = Effect_BuildingMove::GetMover()) return move->isDownAllow;
  if (auto* upgrade = Effect_BuildingLvUp::GetLevelup()) return upgrade->isDownAllow;
  auto* create = Effect_BuildingCreate::GetCreator();
  return create && create->isDownAllow;
}

void CursorUnderBuilding::Init(BuildingLogic& building) {
  FarmWorldView& view = *FarmWorldView::instance;
  building_ = &building;
  oldDir = view.lineDirect;
  curPoMenu = PopMenu::instance;
  显示底板 = !IsAllowDown();
  Vec2 size = building.buildingInfo->GetSize();
  // The pictures are made for 4 by 4 cells.
  trsHuxi->SetScale(Vec2{size.x, size.y} * 0.25f);
  // For 4 by 2 cells this is 40,-60; a square ground has no sideways shift.
  Owner().SetPosition({(size.x - size.y) * 20, -(size.x + size.y) * 10});
  bool isInRow = !view.activatedLine.empty(), isLead = FarmWorldView::clickBuilding == &building.Owner();
  // In a row just the tapped building carries arrows, and they serve the whole row.
  arrows->SetActive(!isInRow || isLead);
  // Both choices in LateFrame now give the solid picture, so a row's frames are solid even where
  // they may stand.
  if (isInRow) sprite_线框 = sprite_实心框;
  SetArrow();
  Vec2 scale = trsHuxi->Scale();
  // It starts at the large end and swings to the small one and back: for 4 by 4 cells, between
  // 1.05 and 0.95.
  trsHuxi->SetScale(scale * 1.05f);
  Tween(trsHuxi.Get(), 0.8f).Scale(scale * 0.95f).Easing(Ease::SineInOut).PingPong().Start();
}

// Around one building, or at both ends of a row.
void CursorUnderBuilding::SetArrow() {
  // One cell's step on the screen along each axis of the grid. A ground 4 cells long puts its
  // arrow 4 / 2 + 0.5 = 2.5 steps from the middle, at 100,-50 along x.
  constexpr Vec2 kAlongX{40, -20}, kAlongY{-40, -20};
  FarmWorldView& view = *FarmWorldView::instance;
  Vec2 size = building_->buildingInfo->GetSize(), home = Owner().Position() + building_->Owner().Position();
  Vec2 first = home - kAlongX * (size.x / 2 + 0.5f), last = home + kAlongX * (size.x / 2 + 0.5f);
  Vec2 before = home - kAlongY * (size.y / 2 + 0.5f), after = home + kAlongY * (size.y / 2 + 0.5f);
  bool alongX = true, alongY = true;
  if (!view.activatedLine.empty()) {
    std::vector<Vec2> cells = {view.WorldCenterToGridEx(building_->Owner().WorldPosition())};
    for (const Ptr<Node>& other : view.activatedLine) {
      if (other) cells.push_back(view.CellInRow(*other));
    }
    // Ordered by x and then by y, so it finds the ends in either direction: 5,3 and 5,7 share
    // their x, y decides, and the row counts as running along y.
    auto [low, high] = std::minmax_element(cells.begin(), cells.end(),
                                           [](Vec2 a, Vec2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
    auto middle = [](Vec2 cell) {
      // 0,-20 is half of kAlongX + kAlongY, which leads from the cell's corner to its middle.
      return FarmWorldView::GridToWorld(int(cell.x), int(cell.y)) + Vec2{0, -20};
    };
    alongX = low->x != high->x;
    alongY = !alongX;
    first = middle(*low) - kAlongX;
    last = middle(*high) + kAlongX;
    before = middle(*low) - kAlongY;
    after = middle(*high) + kAlongY;
  }
  // The order must match the children of arrows: the first two lie along x, the others along y.
  // Subtracting home makes the places relative to the frame.
  const Vec2 places[] = {last, first, after, before};
  for (int i = 0; i < std::min(4, arrows->ChildCount()); ++i) {
    arrows->Child(i)->SetPosition(places[i] - home);
    arrows->Child(i)->SetActive(i < 2 ? alongX : alongY);
  }
}

void CursorUnderBuilding::LateFrame() {
  FarmWorldView& view = *FarmWorldView::instance;
  if (!curPoMenu || !building_) {
    显示底板 = false;
    return Owner().Destroy();
  }
  if (!view.activatedLine.empty() && oldDir != view.lineDirect) {
    // Turning the row moves its ends, so the arrows are placed anew.
    oldDir = view.lineDirect;
    SetArrow();
  }
  sprRender->SetPicture(显示底板 ? sprite_实心框 : sprite_线框);
  Colour colour = 当前颜色;
  if (显示底板) colour.a = 0.5f;
  for (Graphic* graphic : Owner().GetAllBelow<Graphic>()) graphic->colour = colour;
}

}  // namespace game
