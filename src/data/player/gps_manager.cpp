#include "data/player/gps_manager.h"

#include <cmath>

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

float GPSManager::GetDistance(int lat1, int lng1, int lat2, int lng2) {
  constexpr double kRadius = 6371000, kUnit = 3.14159265358979 / 180 / 100000;
  double middle = (int64_t(lat1) + lat2) * 0.5 * kUnit;
  double x = (int64_t(lng1) - lng2) * kUnit * std::cos(middle), y = (int64_t(lat1) - lat2) * kUnit;
  return float(std::sqrt(x * x + y * y) * kRadius);
}

List<Ref<GD_Role>> GPSManager::GetNearestUsers(int count) const {
  auto sorted = users ? users.Copy() : List<Ref<GD_Role>>::NewEmpty();
  const GD_Role& me = *MainData::role;
  auto metres = [&](const Ref<GD_Role>& user) { return GetDistance(me.lat, me.lng, user->lat, user->lng); };
  sorted.Sort([&](const auto& a, const auto& b) {
    float toA = metres(a), toB = metres(b);
    return toA != toB ? toA < toB : a->level > b->level;
  });
  while (count > 0 && sorted.Count() > count) sorted.RemoveAt(sorted.Count() - 1);
  return sorted;
}

}  // namespace game
