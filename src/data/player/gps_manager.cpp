/*
 * Finds players among `users` by id and ranks them by distance from the player. GetNearestUsers
 * sorts a copy, so `users` keeps its order, and measures through the integer GetDistance, which
 * scales down and hands over to the float one.
 */
#include "data/player/gps_manager.h"

#include "core/geometry.h"
#include "core/main_data.h"
#include "data/player/role.h"

namespace game {

REGISTER(GPSManager, "GPSManager")

Ref<GD_Role> GPSManager::FindByID(int uId) const {
  for (const Ref<GD_Role>& user : users) {
    if (user->uId == uId) return user;
  }
  return nullptr;
}

float GPSManager::GetDistance(float lat1, float lng1, float lat2, float lng2) {
  // The points go in with longitude first, the reverse of the parameters.
  return float(KilometresBetween({lng1, lat1}, {lng2, lat2}) * 1000);
}

float GPSManager::GetDistance(int lat1, int lng1, int lat2, int lng2) {
  constexpr float kUnit = 100000;
  return GetDistance(float(lat1) / kUnit, float(lng1) / kUnit, float(lat2) / kUnit, float(lng2) / kUnit);
}

// A count of zero or below cuts nothing off.
List<Ref<GD_Role>> GPSManager::GetNearestUsers(int count) const {
  auto sorted = users ? users.Copy() : List<Ref<GD_Role>>::NewEmpty();
  const GD_Role& me = *MainData::role;
  auto metres = [&](const Ref<GD_Role>& user) { return GetDistance(me.lat, me.lng, user->lat, user->lng); };
  sorted.Sort([&](const auto& a, const auto& b) {
    float toA = metres(a), toB = metres(b);
    // At equal distance the higher level comes first.
    return toA != toB ? toA < toB : a->level > b->level;
  });
  while (count > 0 && sorted.Count() > count) sorted.RemoveAt(sorted.Count() - 1);
  return sorted;
}

}  // namespace game
