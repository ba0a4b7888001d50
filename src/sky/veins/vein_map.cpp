/*
 * Turns the seed rows of one vein into a list of nodes and limits how far the map can be scrolled.
 * Show builds the list, links each node to the height of the one after it and gives it to the list
 * view. Frame then works from what Show stored: it jumps to the next node once if asked to, and
 * holds the content within its bounds. Both veins lie in one table, and IsOfVein and NextNode hide
 * their different numbering.
 */
#include "sky/veins/vein_map.h"

#include <cmath>
#include <numbers>

#include "core/main_data.h"
#include "core/random.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"

namespace game {

REGISTER(DragonVenationMapBallItemData, "DragonVenationMapBallItemData")
REGISTER(DragonVeinMap, "DragonVeinMap")

bool IsOfVein(const SD_DragonVenation& row, int mapMode) {
  return mapMode == kVein天罡 ? row.vId <= 999 : row.vId >= 1001;
}

int NextNode(const TD_DragonVenation& vein, int mapMode) {
  // The vein stores the id of the node to unlock next. Ids of the second vein start at 1001, so
  // 1005 means node 5.
  return mapMode == kVein天罡 ? vein.vId : vein.vBeiDongId - 1000;
}

void DragonVeinMap::Show(const Ref<TD_Pet>& dragon, int mode, bool goThere) {
  petInfo = dragon;
  mapMode = mode;
  fixPos = goThere;
  idx = 0;
  dragonVenationInfo = MainData::role->Get我的龙脉(dragon->mypId);
  dataSourceBall = List<Ref<DragonVenationMapBallItemData>>::NewEmpty();
  for (const auto& row : MainData::sd_allseeds()->dragon_venation()) {
    if (!IsOfVein(*row, mode)) continue;
    Random::Replay same(uint32_t(dragon->pId * 1000 + row->vId));  // the same height at every visit
    auto node = New<DragonVenationMapBallItemData>();
    node->seed = row;
    // The 1 keeps the height above 0, because a nextY of 0 stands for having no next node.
    node->ratioY = 1 + Random::Below(9999);
    node->index = dataSourceBall.Count();
    node->pet = dragon;
    node->mapMode = mode;
    // A node's successor is known one step later, so the link is filled in backwards and the last
    // node keeps 0.
    if (node->index > 0) dataSourceBall[node->index - 1]->nextY = node->ratioY;
    dataSourceBall.Add(node);
  }
  listView->SetDataSource(dataSourceBall);
}

// The nodes can be looked at up to a little beyond the next one, and never leave the view.
void DragonVeinMap::Frame() {
  constexpr int kColumn = 100, kPlace = 400, kSettled = 3;
  if (!dragonVenationInfo) return;
  ScrollView& scroll = *listView->scrollRect;
  int next = NextNode(*dragonVenationInfo, mapMode), last = kPlace - kColumn * dataSourceBall.Count();
  Vec2 position = scroll.content->Position();
  // The jump waits for the third frame after Show.
  if (fixPos && ++idx >= kSettled) {
    fixPos = false;
    idx = 0;
    // With 30 nodes, last is -2600. For next = 12 the content goes to 400 - 1200 = -800, and for
    // next = 1 the 300 is cut to 100.
    position.x = float(std::clamp(kPlace - kColumn * next, std::min(last, kColumn), kColumn));
    scroll.StopMovement();
  }
  // For next = 12 the limit is -1300, five columns beyond the jump's place. With few nodes last
  // can exceed 100, and the outer min keeps the lower bound from passing the upper one.
  float lowest = float(std::min(kColumn, std::max(-kColumn * (next + 1), last)));
  position.x = Clamp(position.x, lowest, kColumn);
  // Clamp returns lowest itself at the limit, so the exact comparison holds. Stopping there keeps
  // the list from pushing on against the bound.
  if (position.x == lowest) scroll.StopMovement();
  scroll.content->SetPosition(position);
}

// Stretches a copy of the seed to the distance, turns it and puts it at the midpoint: from (0, 0)
// to (100, 100) it is about 141 long, at 45 degrees, at (50, 50).
Node* DragonVeinDrawLine::DrawLine(Node* parent, Node* seed, Vec2 from, Vec2 to, float width) {
  Vec2 way = to - from;
  Node* line = seed->Copy(parent);
  line->SetActive(true);
  line->MoveToBack();
  line->SetSize({way.Length(), width});
  line->SetAngle(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
  line->SetPosition((from + to) * 0.5f);
  return line;
}

}  // namespace game
