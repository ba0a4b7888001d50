#include "data/player/guild.h"

namespace game {

REGISTER(TD_GuildMem, "kestrin.palu.data.gs.TD_GuildMem")
REGISTER(TD_GuildBuilding, "kestrin.palu.data.gs.TD_GuildBuilding")
REGISTER(TD_Guild, "kestrin.palu.data.gs.TD_Guild")
REGISTER(TD_GuildShop, "kestrin.palu.data.gs.TD_GuildShop")
REGISTER(TD_GuildJoinApply, "kestrin.palu.data.gs.TD_GuildJoinApply")
REGISTER(TD_GuildAct7, "kestrin.palu.data.gs.TD_GuildAct7")
REGISTER(TD_GuildActDinner, "kestrin.palu.data.gs.TD_GuildActDinner")
REGISTER(TD_GuildActDinnerReward, "kestrin.palu.data.gs.TD_GuildActDinnerReward")
REGISTER(TD_GuildActPetDetail, "kestrin.palu.data.gs.TD_GuildActPetDetail")
REGISTER(TD_GuildActPet, "kestrin.palu.data.gs.TD_GuildActPet")

}  // namespace game
