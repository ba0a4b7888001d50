/*
 * Works out which building covers which and joins fence pieces that touch. RefreshrRenderQueue
 * puts the buildings into a Cells grid, then hands the filled grid to JoinFences and to SetDepths,
 * which also reorders the icons above the buildings. The grid lives for one call only, so nothing
 * has to be kept in step between calls. 链接给定栅栏 does without it and compares the given nodes with
 * each other.
 */
#include "village/island/render_queue.h"

#include <algorithm>
#include <array>
#include <functional>
#include <utility>
#include <vector>

#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "village/buildings/ornament.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

constexpr int kSide = FarmWorldView::MAP_MAX_GH;

// The building whose middle lies on each cell.
class Cells {
 public:
  void Put(Vec2 origin, Vec2 size, BuildingLogic* building) {
    // Half the size is cut to whole cells: size 1 adds 0, sizes 2 and 3 add 1. A middle off the
    // grid is dropped, and a later building on the same cell replaces the earlier one.
    int gx = int(origin.x) + int(size.x * 0.5f), gy = int(origin.y) + int(size.y * 0.5f);
    if (gx >= 0 && gy >= 0 && gx < kSide && gy < kSide) cells_[size_t(gy * kSide + gx)] = building;
  }
  // Only the lower bounds are checked: callers ask for cells on the grid or for one step towards
  // smaller gx or gy.
  BuildingLogic* At(int gx, int gy) const {
    return gx < 0 || gy < 0 ? nullptr : cells_[size_t(gy * kSide + gx)];
  }

 private:
  std::array<BuildingLogic*, size_t(kSide* kSide)> cells_{};
};

BuildingLogic_Ornament* AsOrnament(BuildingLogic* building) {
  return As<BuildingLogic_Ornament>(building);
}

bool IsLike(BuildingLogic* piece, BuildingLogic* neighbour) {
  return AsOrnament(neighbour) &&
         neighbour->buildingInfo->GetSeed()->bSkinId == piece->buildingInfo->GetSeed()->bSkinId;
}

void JoinFences(const Cells& cells) {
  for (int gy = 0; gy < kSide; ++gy) {
    for (int gx = 0; gx < kSide; ++gx) {
      BuildingLogic* building = cells.At(gx, gy);
      auto* piece = AsOrnament(building);
      // A piece looks only towards smaller gx and gy. The joint between 4,5 and 5,5 belongs to
      // 5,5, so it is decided once.
      if (piece) piece->SetH(IsLike(building, cells.At(gx - 1, gy)), IsLike(building, cells.At(gx, gy - 1)));
    }
  }
}

// From the back to the front, and from left to right within a diagonal.
void SetDepths(const Cells& cells, const Ptr<Node>& icons) {
  std::vector<std::pair<float, Node*>> marks;
  for (int diagonal = 0; diagonal < kSide * 2 - 1; ++diagonal) {
    // With kSide 4, diagonal 5 runs from gx 2 to 3: the cells 2,3 and 3,2.
    int first = std::max(0, diagonal - kSide + 1), last = std::min(diagonal, kSide - 1);
    float height = FarmWorldView::GridToWorld(first, diagonal - first).y;
    float depth = -44.f - 2.f * float(diagonal);
    for (int gx = first; gx <= last; ++gx) {
      BuildingLogic* building = cells.At(gx, diagonal - gx);
      if (!building) continue;
      Node& node = building->Owner();
      // Standing above the diagonal's height moves a building back: 50 units add 1 to z, half the
      // step between two diagonals.
      float own = node.LocalPosition().y - 20 * building->buildingInfo->GetSize().y - height;
      if (building->isOnTheGround) node.SetZ(depth + own / 50);  // what hangs in the air stays in front
      if (Node* mark = icons->Find(node.Name())) marks.emplace_back(depth + own / 50, mark);
    }
  }
  // The offsets can carry an icon past its diagonal, hence the sort. It is stable, so equal depths
  // stay left to right.
  std::ranges::stable_sort(marks, std::greater(), &std::pair<float, Node*>::first);
  for (size_t i = 0; i < marks.size(); ++i) marks[i].second->SetSiblingIndex(int(i));
}

}  // namespace

void RenderQueueSetting::RefreshrRenderQueue(bool baseOnData) {
  FarmWorldView& view = *FarmWorldView::instance;
  Cells cells;
  for (BuildingLogic* building : view.Buildings()) {
    const TD_Building& build = *building->buildingInfo;
    Vec2 origin = baseOnData ? build.GetGPos() : view.WorldCenterToGridEx(building->Owner().WorldPosition());
    cells.Put(origin, build.GetSize(), building);
  }
  JoinFences(cells);
  SetDepths(cells, view.trsBuildingUp);
}

void RenderQueueSetting::链接给定栅栏(const std::vector<Ptr<Node>>& trsList) {
  FarmWorldView& view = *FarmWorldView::instance;
  auto cellOf = [&](const Ptr<Node>& node) { return view.WorldCenterToGridEx(node->WorldPosition()); };
  for (const Ptr<Node>& node : trsList) {
    auto* piece = node->Get<BuildingLogic_Ornament>();
    if (!piece) return;
    Vec2 cell = cellOf(node);
    bool left = false, right = false;
    for (const Ptr<Node>& other : trsList) {
      if (other == node || !IsLike(piece, other->Get<BuildingLogic>())) continue;
      left |= cellOf(other) == cell - Vec2{1, 0};
      right |= cellOf(other) == cell - Vec2{0, 1};
    }
    piece->SetH(left, right);
  }
}

}  // namespace game
