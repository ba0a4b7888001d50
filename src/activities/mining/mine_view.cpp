/*
 * Lays out an 8 by 8 field of diamond tiles and turns pointer input into dragging or a tap on one
 * cell. Started creates the map, and the first Frame builds the tiles from it, so InitSence must
 * not run earlier. A tap is converted from screen to area to grid coordinates, and the tile found
 * there supplies the map's current cell before Dig runs. Tiles watch their own cell and change
 * picture when its type changes.
 */
#include "activities/mining/mine_view.h"

#include <cmath>

#include "activities/mining/mine_manager.h"
#include "activities/mining/mine_menu.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "engine/input/drag_start.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "village/island/drag_layers.h"

namespace game {

REGISTER(MineMapTile, "MineMapTile")
REGISTER(MineWorldView, "MineWorldView")
SCREEN(MineWorldView, [](const Argument&) { MineWorldView::ShowAsync(); })

// --- a tile ---

void MineMapTile::Setting(const Ref<MineMapGrid>& grid) {
  data = grid;
  // Forces the next Frame to choose a picture again, even if the new cell has the same type as the
  // old one.
  lastType = -1;
}

void MineMapTile::SetAnimation(int index) {
  // Exactly one frame is visible for a valid index; an index without a child hides them all.
  for (int i = 0; i < trsFrames->ChildCount(); ++i) trsFrames->Child(i)->SetActive(i == index);
}

Rect MineMapTile::GetGridRect() const {
  return {float(data->gridX), float(data->gridY), 1, 1};
}

void MineMapTile::Frame() {
  // Comparing types first keeps the children and the text from being set again in each frame.
  if (!data || data->type == lastType) return;
  lastType = data->type;
  if (!data->IsDug()) return SetAnimation(Ani_矿格_未知地);
  SetAnimation(data->d < 1 ? Ani_矿格_已挖宝坑无牌 : Ani_矿格_已挖空坑);
  textDistance->SetText(Concat(data->d));
}

// --- the grid ---

Vec2 MineWorldView::GridToWorld(int gx, int gy) {
  // Moving along gx goes right and down, along gy left and down, by half a tile each. Cell (0, 0)
  // stands at (0, 320), and cell (3, 1) at (160, 160).
  return {float(gx - gy) * FARM_GRILD_WIDTH / 2, (WORLD_HEIGHT - float(gx + gy) * FARM_GRILD_HEIGHT) / 2};
}

int MineWorldView::PointToGrid(float pos, int gridSize) {
  // Rounds down rather than towards zero. A position of -40 with size 160 gives -1, outside the
  // map, where a plain cast would give cell 0.
  return int(std::floor(pos / float(gridSize)));
}

Vec2 MineWorldView::WorldToGrid(Vec2 pos) {
  // Undoes GridToWorld for any point within a tile. The centre of cell (3, 1) is x 160 and 200
  // below the upper edge: 560 / 160 gives 3, and 240 / 160 gives 1.
  return {float(PointToGrid(pos.x + 2 * pos.y, FARM_GRILD_WIDTH)),
          float(PointToGrid(2 * pos.y - pos.x, FARM_GRILD_WIDTH))};
}

Vec2 MineWorldView::WorldCenterToGrid(Vec2 worldPos) const {
  Vec2 local = rectIslandArea->ToLocal(worldPos);
  // Local y grows upwards from the middle of the area, while WorldToGrid wants the distance down
  // from its upper edge.
  return WorldToGrid({local.x, rectIslandArea->Size().y / 2 - local.y});
}

MineMapTile* MineWorldView::getBuildingItembyGpos(int gx, int gy) const {
  for (Node* child : trsTilesRoot->Children()) {
    auto* tile = child->Get<MineMapTile>();
    if (tile && tile->data && tile->data->gridX == gx && tile->data->gridY == gy) return tile;
  }
  // Reached for taps beside the map, so callers must expect null.
  return nullptr;
}

void MineWorldView::InitSence() {
  DataManager_Mine::instance()->is正在挖矿动画 = false;  // what still flew up was of another map
  while (trsTileUp->ChildCount() > 0) trsTileUp->Child(0)->DestroyNow();
  // Decided before anything is destroyed, as the child count changes below. An incomplete set of
  // tiles is thrown away and copied afresh; a full set is reused, which makes a reset cheap.
  bool isNew = trsTilesRoot->ChildCount() < MAP_MAX_GH * MAP_MAX_GV;
  while (isNew && trsTilesRoot->ChildCount() > 0) trsTilesRoot->Child(0)->DestroyNow();
  for (int gx = 0; gx < MAP_MAX_GH; ++gx) {
    for (int gy = 0; gy < MAP_MAX_GV; ++gy) {
      // The name is the tile's key when it is looked up for reuse: cell (3, 1) is "11". Changing
      // the formula in one place only would break Find.
      String name = Concat(gx + gy * MAP_MAX_GH);
      Node* tile = isNew ? titleSeed->Copy(trsTilesRoot.Get()) : trsTilesRoot->Find(name.view());
      tile->SetActive(true);
      tile->SetName(name);
      tile->SetPosition(GridToWorld(gx, gy));
      tile->Get<MineMapTile>()->Setting(mapData->GetGrid(gx, gy));
    }
  }
  isInit = true;
}

// --- the panel ---

void MineWorldView::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync(MineMenuView::UIPATH);
}

void MineWorldView::Created() {
  instance = this;
  if (!MainData::role) MainData::role = New<GD_Role>();
}

void MineWorldView::Started() {
  constexpr float kZoom = 1.3f;
  mapData = New<MineMapData>();
  mapData->ConstructMap();
  for (const Ptr<Node>& layer : dragLayers->objects) layer->SetScale(kZoom);
}

// The cave fills the window, which may be resized meanwhile.
void MineWorldView::FitCave() {
  Node* cave = Owner().Child(0);
  Vec2 screen = Stage::ScreenSize(), size = cave->Size();
  // The larger ratio covers the window and lets the other side overlap: a cave of 1000 by 500 in a
  // window of 1200 by 900 is scaled by 1.8, not 1.2. Dividing by the owner's scale cancels what
  // the child inherits from it.
  cave->SetScale(std::max(screen.x / size.x, screen.y / size.y) / Owner().Scale().x);
}

void MineWorldView::Destroyed() {
  // A newer view may already have registered itself, and its pointer must survive the end of this
  // one.
  if (instance == this) instance = nullptr;
}

void MineWorldView::Frame() {
  if (!isInit) InitSence();
  FitCave();
  FollowPointer();
}

// --- the finger ---

void MineWorldView::FollowPointer() {
  Vec2 now = Input::MousePosition();
  bool isOnUI = Input::IsTouchOnUI();
  if (Input::PointerWentDown()) {
    // A press that begins on the UI is ignored until the next press, even if the pointer slides
    // off it.
    isPressed = !isOnUI;
    // Needed because a pinch ends the press without clearing this flag.
    isDraging = false;
    posOnMouseDown = now;
  }
  if (Input::Touches().size() > 1) isPressed = false;  // a pinch neither pulls the ground nor digs
  if (!isPressed) return;
  // Small movements below this distance still count as a tap.
  if (!isDraging && (now - posOnMouseDown).Length() > kTremble) {
    isDraging = true;
    posOnMouseDown = DragStart(posOnMouseDown, now, kTremble);
    dragLayers->OnBeginDrag();
  }
  if (isDraging && !isOnUI) dragLayers->OnDrag(now, posOnMouseDown);
  if (!Input::PointerWentUp()) return;
  isPressed = false;
  // The exchange stands first so that it runs whatever the other conditions say; further right,
  // short-circuiting could leave the flag set after the release.
  bool isTap = !std::exchange(isDraging, false) && !isOnUI && !Input::WasPointerCancelled() &&
               trsEffectRoot->ChildCount() == 0;
  // Moves the origin from the corner of the screen to its middle.
  if (isTap) TapAt(now - Stage::ScreenSize() * 0.5f);
}

void MineWorldView::TapAt(Vec2 world) {
  Vec2 at = WorldCenterToGrid(world);
  MineMapTile* tile = getBuildingItembyGpos(int(at.x), int(at.y));
  if (!tile) return;
  // The cell becomes the current one even if it is already dug or the day has changed; only the
  // digging depends on these.
  mapData->curGrid = tile->data;
  if (!tile->data->IsDug() && !MainData::IsKuaTian()) Dig();
}

}  // namespace game
