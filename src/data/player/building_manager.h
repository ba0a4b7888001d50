// How many buildings there may be, and which there are. Some questions are about the island that is shown,
// others about the player's own.
#pragma once

#include <functional>

#include "data/player/building.h"

namespace game {

class GD_Role;
class SD_Building;
class SD_InitBuildingLimit;

struct BuildingManager {
  static Ref<SD_InitBuildingLimit> GetRule(int type);  // all 0 when there is none
  // 0: it may be built; 1: enough of these; 2: enough of this kind.
  static int CheckBuildAdmission(const SD_Building& seed);
  static int Get可以修建巢穴数量();
  static int Get可以修建建筑数量();

  // Of the island that is shown.
  static bool HasGDBuildingBase(int myBid);
  static Ref<TD_Building> GetGDBuildingBase(int myBid);
  static Ref<TD_Building> GetGDBuildingFirstByBid(int bid);
  static int GetmybIdBuildingFirstByBid(int bid);  // 0 when there is none
  static int GetGDBuildingBaseCount(int bId);
  static int GetGDBuildingBaseCount(int type, int bId);

  // Of the player's own island.
  static int GetOwnCount(int type);
  static Ref<TD_Building> GetOwnFirstByBid(int bid);  // for what the player does wherever he is
  static Ref<TD_Building> GetGDBuildingFirstByType(int type);
  static Ref<TD_Building> GetGDBuildingByGPos(int gx, int gy);

  static void TraversalBuildingBase(const GD_Role& role, const std::function<void(TD_Building&)>& action);
};

}  // namespace game
