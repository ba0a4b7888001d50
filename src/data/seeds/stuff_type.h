// Things in the bag that the game knows by themselves. All others stand only in the tables.
#pragma once

namespace game {

enum StuffType { Stuff_精炼石 = 900, Stuff_冷却券 = 980, Stuff_改名卡 = 981, Stuff_龙血丹 = 999 };

}  // namespace game
