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

// The function buildings, by their rows in the tables.
enum FunctionBuilding {
  Building_黑暗传送门 = 3001,
  Building_进阶塔,
  Building_铁匠铺,
  Building_全知馆,
  Building_赏金殿,
  Building_布阵台,
  Building_竞技场,
  Building_贸易站,
  Building_宝石奇遇,
  Building_猎人屋,
  Building_矿井,
  Building_首饰殿,
  Building_繁殖中心,
  Building_神秘商店,
  Building_冥想殿,
  Building_镖局,
  Building_魔力空间,
  Building_历练塔,
  Building_魔法学院,
  Building_藏宝阁,
  Building_传承殿,
  Building_兽神殿,
  Building_交易所,
  Building_鹊桥,
  Building_驯兽师学堂
};

}  // namespace game
