// The arithmetic of the island's grid, and the search for a free place.
#include <cmath>

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "engine/tree/stage.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"
#include "village/island/spiral_matrix.h"

namespace game {

Vec2 FarmWorldView::GridToWorld(int gx, int gy) {
  // A step in gx goes 40 right and 20 down, a step in gy 40 left and 20 down: cell 0,0 is at 0,800
  // and cell 3,1 at 80,720.
  return {float(((gx - gy) * FARM_GRILD_WIDTH) >> 1), float(gx + gy) * -20.f + 800.f};
}

int FarmWorldView::PointToGrid(float pos, int gridSize) {
  // Below 0 the position is shifted before it is rounded down: with a size of 80, 79 gives 0 and
  // 80 gives 1, but -40 gives -2. CellInRow counts on this.
  if (pos < 0) pos += float(1 - gridSize);
  return int(std::floor(pos / float(gridSize)));
}

Vec2 FarmWorldView::WorldToGrid(Vec2 p) {
  // Undoes GridToWorld with y counted downwards from the top: 80,80 gives 240 / 80 = 3 and 80 / 80
  // = 1, the cell 3,1.
  return {float(PointToGrid(p.x + 2 * p.y, FARM_GRILD_WIDTH)),
          float(PointToGrid(2 * p.y - p.x, FARM_GRILD_WIDTH))};
}

Vec2 FarmWorldView::WorldCenterToGrid(Vec2 worldPos) const {
  Vec2 local = rectIslandArea->ToLocal(worldPos);
  // The local y counts upwards from the middle, so it is turned into the distance below the upper
  // edge: 1600 / 2 - 720 = 80.
  return WorldToGrid({local.x, rectIslandArea->Size().y / 2 - local.y});
}

// Half a cell lower is the middle of the cell.
Vec2 FarmWorldView::WorldCenterToGridEx(Vec2 buildingWorldPos) const {
  // A node stands exactly on a corner where cells meet, and rounding could pick a neighbour. The
  // shift is in world units and so has to grow with the zoom.
  return WorldCenterToGrid(buildingWorldPos - Vec2{0, FARM_GRILD_HEIGHT * 0.5f * scaleRate});
}

// Left of 0 the grid's arithmetic is one cell off.
Vec2 FarmWorldView::CellInRow(const Node& member) const {
  Vec2 cell = WorldCenterToGridEx(member.WorldPosition());
  return {cell.x < 0 ? cell.x + 1 : cell.x, cell.y < 0 ? cell.y + 1 : cell.y};
}

Vec2 FarmWorldView::Get天界之门格座标() {
  Node* gate = instance->Owner().FindDeep("天门教学点击");
  // Without a gate the answer is cell 0,0, which can't be told from a real one.
  return gate ? instance->WorldCenterToGrid(gate->WorldPosition()) : Vec2{};
}

static void TakeGround(CrashArray& crash, Vec2 origin, Vec2 size) {
  for (int i = 0; float(i) < size.x; ++i) {
    // Take ignores cells beyond the grid, so a building that sticks out marks just the part
    // inside.
    for (int j = 0; float(j) < size.y; ++j) crash.Take(int(origin.x) + i, int(origin.y) + j);
  }
}

CrashArray FarmWorldView::MakeMapCrashArray(int myBid, const std::vector<int>& line, bool baseOnData) {
  CrashArray crash;
  // The building itself and the pieces that move with it are left out, or they would block their
  // own ground.
  auto counts = [&](int id) { return id != myBid && std::find(line.begin(), line.end(), id) == line.end(); };
  if (baseOnData) {
    // The records are those of the player's own island, even on a visit; the other branch takes
    // the shown island and where its nodes stand right now, which may differ during a move.
    for (auto [id, build] : MainData::role->mybuildings) {
      if (counts(build->mybId)) TakeGround(crash, build->GetGPos(), build->GetSize());
    }
  } else {
    for (BuildingLogic* building : instance->Buildings()) {
      const TD_Building& build = *building->buildingInfo;
      Vec2 origin = instance->WorldCenterToGridEx(building->Owner().WorldPosition());
      if (counts(build.mybId)) TakeGround(crash, origin, build.GetSize());
    }
  }
  return crash;
}

bool FarmWorldView::CheckIsEmptySpace(const CrashArray& crash, int gridX, int gridY,
                                      const TD_Building& build) {
  Vec2 size = build.GetSize();
  // This must come first, as IsFree doesn't check its range. A building 3 cells wide fits up to
  // gridX 37, where it covers 37 to 39.
  if (gridX < 0 || gridY < 0 || float(gridX) > MAP_MAX_GH - size.x || float(gridY) > MAP_MAX_GV - size.y) {
    return false;
  }
  for (int x = gridX; x < gridX + int(size.x); ++x) {
    for (int y = gridY; y < gridY + int(size.y); ++y) {
      if (!crash.IsFree(x, y)) return false;
    }
  }
  return true;
}

// The nearest cell where it fits, or none.
static bool FindPlace(const TD_Building& build, Vec2& cell) {
  CrashArray crash = FarmWorldView::MakeMapCrashArray(build.mybId, {}, true);
  for (int i = 0; i < SpiralMatrix::kCount; ++i) {
    Vec2 candidate = SpiralMatrix::instance().GetGrid(i, int(cell.x), int(cell.y));
    if (!FarmWorldView::CheckIsEmptySpace(crash, int(candidate.x), int(candidate.y), build)) continue;
    // The cell is the middle of the spiral throughout the search, so it may change only on
    // success; otherwise the caller keeps its start.
    cell = candidate;
    return true;
  }
  return false;
}

static Vec2 StartCell(int gx, int gy) {
  constexpr int kScreen = -999;
  // Only both values together mean the screen's middle; a single -999 is taken as a coordinate.
  if (gx != kScreen || gy != kScreen) return {float(gx), float(gy)};
  return FarmWorldView::instance->WorldCenterToGrid({0, 0});
}

Vec2 FarmWorldView::就近找一块可放置空间(const TD_Building& build, int gx, int gy) {
  Vec2 cell = StartCell(gx, gy);
  // The result is ignored: if nothing fits, the start cell comes back, so whoever needs to know
  // has to ask 就近查是否有放置空间.
  FindPlace(build, cell);
  return cell;
}

bool FarmWorldView::就近查是否有放置空间(const TD_Building& build, int gx, int gy) {
  Vec2 cell = StartCell(gx, gy);
  return FindPlace(build, cell);
}

bool FarmWorldView::就近查是否有放置空间Ex(const TD_Building& build, int gx, int gy) {
  // If the search around the given cell fails, a second one starts from the middle of the grid.
  return 就近查是否有放置空间(build, gx, gy) ||
         就近查是否有放置空间(build, SpiralMatrix::kMiddle, SpiralMatrix::kMiddle);
}

// --- rows ---

std::vector<Ptr<Node>> FarmWorldView::Get我的排(Vec2 gPos, Vec2 dir) const {
  std::vector<Ptr<Node>> row;
  BuildingLogic* reference = getBuildingItembyGpos(int(gPos.x), int(gPos.y), true);
  if (!reference) return row;
  Ref<SD_Building> seed = reference->buildingInfo->GetSeed();
  // Goes cell by cell until one is empty or holds a piece that doesn't join. Beyond the grid's
  // edge there is normally no building, which ends the row as well.
  for (Vec2 cell = gPos + dir;; cell += dir) {
    BuildingLogic* next = getBuildingItembyGpos(int(cell.x), int(cell.y), true);
    if (!next) return row;
    Ref<SD_Building> other = next->buildingInfo->GetSeed();
    // Any fence joins any other, but decorations join only those with the same skin.
    bool joins = (seed->Is栅栏() && other->Is栅栏()) ||
                 (seed->Is装饰物() && other->Is装饰物() && seed->bSkinId == other->bSkinId);
    if (!joins) return row;
    // A piece several cells long is met once for each cell, yet must be in the row only once.
    if (std::find(row.begin(), row.end(), &next->Owner()) == row.end()) row.push_back(&next->Owner());
  }
}

std::vector<Ptr<Node>> FarmWorldView::Get我的排长(const Node* trsBuilding) const {
  Vec2 cell = WorldCenterToGridEx(trsBuilding->WorldPosition());
  auto line = [&](Vec2 one, Vec2 other) {
    auto row = Get我的排(cell, one), rest = Get我的排(cell, other);
    row.insert(row.end(), rest.begin(), rest.end());
    return row;
  };
  auto alongY = line({0, 1}, {0, -1}), alongX = line({-1, 0}, {1, 0});
  // The longer line wins; if both are equally long it is the one along x.
  return alongY.size() > alongX.size() ? alongY : alongX;
}

bool FarmWorldView::HasRow(const Node* trsBuilding) const {
  // A piece of several cells finds itself in its row, so a row that isn't empty proves nothing
  // yet.
  return std::ranges::any_of(Get我的排长(trsBuilding), [=](auto& piece) { return piece != trsBuilding; });
}

}  // namespace game
