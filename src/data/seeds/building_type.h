// Kinds of buildings, as the tables number them.
#pragma once

namespace game {

enum BuildingType {
  Building_Type_障碍物 = 1,
  Building_Type_巢穴 = 2,
  Building_Type_功能建筑 = 3,
  Building_Type_农田 = 4,
  Building_Type_装饰物 = 5,
  Building_Type_仓库 = 6
};

}  // namespace game
