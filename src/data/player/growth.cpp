/*
 * Finds the table rows behind techs and contracts and adds up the health that contracts give.
 */
#include "data/player/growth.h"

#include "data/player/rows.h"
#include "data/seeds/skills.h"

namespace game {

REGISTER(TD_Tech, "kestrin.palu.data.gs.TD_Tech")
REGISTER(TD_Contract, "kestrin.palu.data.gs.TD_Contract")
REGISTER(TD_DragonVenation, "kestrin.palu.data.gs.TD_DragonVenation")

Ref<SD_Tech> TD_Tech::GetSeed() const {
  for (const Ref<SD_Tech>& row : MainData::sd_allseeds()->Tech()) {
    if (row->techId == techId) return row;
  }
  ReportMissingRow("TD_Tech.techId", techId);
  return nullptr;
}

Ref<SD_Contract> TD_Contract::Seed() const {
  return RowOf(MainData::sd_allseeds()->Contract_map(), contractId, "TD_Contract.contractId");
}
String TD_Contract::Name() const {
  return MainData::GetIdentifyName(contractId);
}

int TD_Contract::生命() const {
  int sum = 0;
  for (const Ref<SD_Contract>& row : MainData::sd_allseeds()->Contract()) {
    // Ids serve as levels here: with rows 1, 2 and 3 and a contractId of 2, the HP of rows 1 and 2
    // is added, in whatever order the table lists them.
    if (row->contractId <= contractId) sum += row->HP;
  }
  return sum;
}

}  // namespace game
