/*
 * Registers the name card, message and flower records by text name, one line for each class of the
 * header, so a new record class gets its own line here.
 */
#include "data/player/name_card.h"

namespace game {

REGISTER(TD_NameCard_FlowerLogs, "kestrin.palu.data.gs.TD_NameCard_FlowerLogs")
REGISTER(TD_NameCard_Flower, "kestrin.palu.data.gs.TD_NameCard_Flower")
REGISTER(TD_NameCard_Msgs, "kestrin.palu.data.gs.TD_NameCard_Msgs")
REGISTER(TD_NameCard, "kestrin.palu.data.gs.TD_NameCard")
REGISTER(TD_Flower, "kestrin.palu.data.gs.TD_Flower")
REGISTER(TD_FlowerRank, "kestrin.palu.data.gs.TD_FlowerRank")
REGISTER(TD_FlowerRanks, "kestrin.palu.data.gs.TD_FlowerRanks")

}  // namespace game
