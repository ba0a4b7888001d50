// The trial tower.
#pragma once

namespace game::TowerRules {

// Floor 3 behind door 401 has the id 40103.
constexpr int FirstFloor(int door) {
  return door * 100 + 1;
}
constexpr int DoorOf(int floor) {
  return floor / 100;
}
constexpr int NumberOf(int floor) {
  return floor % 100;
}

}  // namespace game::TowerRules
