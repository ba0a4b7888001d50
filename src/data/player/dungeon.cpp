#include "data/player/dungeon.h"

namespace game {

REGISTER(TD_DungeonScore, "kestrin.palu.data.gs.TD_DungeonScore")
REGISTER(TD_DungeonActivity, "kestrin.palu.data.gs.TD_DungeonActivity")
REGISTER(TD_Dungeon, "kestrin.palu.data.gs.TD_Dungeon")
REGISTER(TD_DunFightRecord, "kestrin.palu.data.gs.TD_DunFightRecord")
REGISTER(TD_Gate, "kestrin.palu.data.gs.TD_Gate")

}  // namespace game
