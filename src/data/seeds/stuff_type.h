// Things in the bag that the code knows by name. All others are only in the tables.
#pragma once

namespace game {

enum StuffType { Stuff_精炼石 = 900, Stuff_冷却券 = 980, Stuff_改名卡 = 981, Stuff_龙血丹 = 999 };

}  // namespace game
