/*
 * Looks for buildings that share cells, and can shift the player's buildings one by one. The check
 * runs at the start and writes what it finds to the log. tmpList is the queue of the move: its
 * front is the building being asked about, and an empty queue ends the component.
 */
#include "village/editing/check_buildings.h"

#include "core/main_data.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "village/buildings/influence.h"

namespace game {

REGISTER(ToolCheckBuilding, "ToolCheckBuilding")

void ToolCheckBuilding::Started() {
  CheckBuildingOnBuilding();
  // The check itself puts nothing in the queue, so the component stays only if a move was begun
  // before this.
  if (tmpList.empty()) Destroy();
}

void ToolCheckBuilding::CheckBuildingOnBuilding() {
  for (auto [id, build] : MainData::role->mybuildings) {
    Rect ground = build->GetGridRect();
    for (int gx = int(ground.x); float(gx) < ground.Right(); ++gx) {
      for (int gy = int(ground.y); float(gy) < ground.Top(); ++gy) {
        Ref<TD_Building> other = BuildingManager::GetGDBuildingByGPos(gx, gy);
        // The lookup may well return the building itself, hence the comparison of ids.
        if (other && other->mybId != build->mybId) LogInfo("建筑重叠[", gx, ",", gy, "]");
      }
    }
  }
}

void ToolCheckBuilding::TryMoveAllBuilding() {
  tmpList.clear();
  for (auto [id, build] : MainData::role->mybuildings) tmpList.push_back(build);
  MoveAllBuilding();
}

void ToolCheckBuilding::MoveAllBuilding() {
  if (tmpList.empty()) return Destroy();
  const TD_Building& build = *tmpList.front();
  // One cell less on both axes: 19,20 becomes 18,19.
  Vec2 place = build.GetGPos() - Vec2{1, 1};
  int gx = int(place.x), gy = int(place.y);
  Ref<SD_Building> seed = build.GetSeed();
  Ask(this,
      New<UL_manorcp_layout_move>(Influmybuilding::getBuidMoveParam(build, gx, gy), MainData::ServerTimeInt(),
                                  seed ? seed->bType : 0, 1, build.mybId, MainData::role->land,
                                  Concat(gx, ",", gy)),
      [this] {
        // The front is dropped and the next request sent only after a reply, so one request is
        // under way at a time.
        tmpList.erase(tmpList.begin());
        MoveAllBuilding();
      },
      {.on = On::AnyReply});
}

}  // namespace game
