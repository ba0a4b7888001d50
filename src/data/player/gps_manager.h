// The players around this one on the real-world map.
#pragma once

#include <functional>

#include "core/reflect/base_data.h"

namespace game {

class GD_Role;

class GPSManager : public Object {
  TYPE(GPSManager, Object)
  FIELD_SET(users, List<Ref<GD_Role>>::NewEmpty(), List<Ref<GD_Role>>);
  void Try刷新周围玩家(
      std::function<void()> done = {});  // defined in worldmap/; `done` runs only after a success
  Ref<GD_Role> FindByID(int uId) const;
  List<Ref<GD_Role>> GetNearestUsers(int count = -1) const;  // the nearest first; -1: all
  // Metres over ground, from degrees or from degrees times 100000.
  static float GetDistance(float lat1, float lng1, float lat2, float lng2);
  static float GetDistance(int lat1, int lng1, int lat2, int lng2);
};

}  // namespace game
