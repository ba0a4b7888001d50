#include "data/player/tournament.h"

namespace game {

REGISTER(TD_MasterFight_Group, "kestrin.palu.data.gs.TD_MasterFight_Group")
REGISTER(TD_MasterFight_MFTime, "kestrin.palu.data.gs.TD_MasterFight_MFTime")
REGISTER(TD_MasterFight_MF, "kestrin.palu.data.gs.TD_MasterFight_MF")
REGISTER(TD_MasterFight_MassReport_Init, "kestrin.palu.data.gs.TD_MasterFight_MassReport_Init")
REGISTER(TD_MasterFight_MassReport_Result, "kestrin.palu.data.gs.TD_MasterFight_MassReport_Result")
REGISTER(TD_MasterFight_MassReport, "kestrin.palu.data.gs.TD_MasterFight_MassReport")
REGISTER(TD_MasterFight_Mass, "kestrin.palu.data.gs.TD_MasterFight_Mass")
REGISTER(TD_MasterFight_FinalReport, "kestrin.palu.data.gs.TD_MasterFight_FinalReport")
REGISTER(TD_MasterFight_Finals, "kestrin.palu.data.gs.TD_MasterFight_Finals")
REGISTER(TD_MasterFight, "kestrin.palu.data.gs.TD_MasterFight")
REGISTER(TD_NewFight_NFTime, "kestrin.palu.data.gs.TD_NewFight_NFTime")
REGISTER(TD_NewFight_NF, "kestrin.palu.data.gs.TD_NewFight_NF")
REGISTER(TD_NewFight_MassReport_Init, "kestrin.palu.data.gs.TD_NewFight_MassReport_Init")
REGISTER(TD_NewFight_MassReport_Result, "kestrin.palu.data.gs.TD_NewFight_MassReport_Result")
REGISTER(TD_NewFight_MassReport, "kestrin.palu.data.gs.TD_NewFight_MassReport")
REGISTER(TD_NewFight_Mass, "kestrin.palu.data.gs.TD_NewFight_Mass")
REGISTER(TD_NewFight_FinalReport, "kestrin.palu.data.gs.TD_NewFight_FinalReport")
REGISTER(TD_NewFight_Finals, "kestrin.palu.data.gs.TD_NewFight_Finals")
REGISTER(TD_NewFight, "kestrin.palu.data.gs.TD_NewFight")

}  // namespace game
