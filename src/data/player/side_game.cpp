/*
 * Registers the records of side_game.h so that each class is tied to a fixed name; there is no
 * other behaviour here.
 */
#include "data/player/side_game.h"

namespace game {

// The string is written out apart from the class, so renaming the class leaves it unchanged. Each
// record of side_game.h has a line of its own here.
REGISTER(TD_ActMineRanking, "kestrin.palu.data.gs.TD_ActMineRanking")
REGISTER(TD_ActMine, "kestrin.palu.data.gs.TD_ActMine")
REGISTER(TD_ActRushLvRanking, "kestrin.palu.data.gs.TD_ActRushLvRanking")
REGISTER(TD_ActRushLv, "kestrin.palu.data.gs.TD_ActRushLv")
REGISTER(TD_CaiShen, "kestrin.palu.data.gs.TD_CaiShen")
REGISTER(TD_CaiShenHistory, "kestrin.palu.data.gs.TD_CaiShenHistory")
REGISTER(TD_Gacha, "kestrin.palu.data.gs.TD_Gacha")
REGISTER(TD_Furnace, "kestrin.palu.data.gs.TD_Furnace")
REGISTER(TD_Treasure, "kestrin.palu.data.gs.TD_Treasure")
REGISTER(TD_Mine, "kestrin.palu.data.gs.TD_Mine")
REGISTER(RE_MineStuff, "kestrin.palu.data.gs.RE_MineStuff")
REGISTER(TD_DragonShop, "kestrin.palu.data.gs.TD_DragonShop")
REGISTER(TD_DailyShopping, "kestrin.palu.data.gs.TD_DailyShopping")
REGISTER(TD_CsFight, "kestrin.palu.data.gs.TD_CsFight")
REGISTER(TD_CsChat, "kestrin.palu.data.gs.TD_CsChat")

}  // namespace game
