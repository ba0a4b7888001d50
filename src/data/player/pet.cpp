// A pet's links to the rest of the player's record and to the tables.
#include "data/player/pet.h"

#include "core/text/split.h"
#include "data/player/artifact.h"
#include "data/player/building.h"
#include "data/player/gem.h"
#include "data/player/growth.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"

namespace game {

REGISTER(TD_Pet, "kestrin.palu.data.gs.TD_Pet")

Ref<SD_Pet> TD_Pet::Seed() const {
  return RowOf(MainData::sd_allseeds()->pet_map(), pId, "TD_Pet.pId");
}
Ref<SD_PetLevel> TD_Pet::PetLevel() const {
  return RowOf(MainData::sd_allseeds()->petLevel_map(), pLevel, "TD_Pet.pLevel");
}
Ref<TD_DragonVenation> TD_Pet::DragonVenation() const {
  return MainData::role->myVenation.Get(mypId);
}
Ref<TD_Building> TD_Pet::Habitat() const {
  return MainData::role->mybuildings.Get(mybId);
}

// Walks all of the player's gems and keeps those whose mypId names this pet. Each call builds a
// new list, so adding to the result puts no gem on the pet.
List<Ref<TD_Gem>> TD_Pet::宝石() const {
  auto mine = List<Ref<TD_Gem>>::NewEmpty();
  for (auto [id, gem] : MainData::role->myGems) {
    if (gem->mypId == mypId) mine.Add(gem);
  }
  return mine;
}

List<Ref<TD_Gem>> TD_Pet::宝石With位置() const {
  auto slots = List<Ref<TD_Gem>>::NewEmpty();
  // Growing the list first gives each slot an empty Ref, so places without a gem stay empty and
  // the check below has its bound: index 7 is the last accepted, 8 is reported and left out.
  slots.Data().resize(8);
  for (const Ref<TD_Gem>& gem : 宝石()) {
    if (gem->index >= 0 && gem->index < slots.Count())
      slots[gem->index] = gem;
    else
      ReportOnce(Concat("TD_Gem.index = ", gem->index, ": a pet has 8 slots"));
  }
  return slots;
}

List<Ref<TD_Artifact>> TD_Pet::神器() const {
  auto mine = List<Ref<TD_Artifact>>::NewEmpty();
  for (auto [id, artifact] : MainData::role->myArtifacts) {
    if (artifact->mypId == mypId) mine.Add(artifact);
  }
  return mine;
}

Ref<TD_Artifact> TD_Pet::Get此类型神器(int artifactsId) const {
  for (const Ref<TD_Artifact>& artifact : 神器()) {
    if (artifact->artifactsId == artifactsId) return artifact;
  }
  return nullptr;
}

Ref<SD_Skill> TD_Pet::主动技() const {
  Ref<TD_DragonVenation> vein = DragonVenation();
  // A skill id in the pet's dragon vein wins over the species' own, and 0 there means no
  // replacement: with 0 in the vein and 310 in the species, 310 is looked up.
  int skill = vein && vein->JueZhaoId != 0 ? vein->JueZhaoId : Seed()->JueZhaoId;
  return RowOf(MainData::sd_allseeds()->skill_map(), skill, "SD_Pet.JueZhaoId");
}

List<Ref<SD_BdSkill>> TD_Pet::被动技() const {
  auto skills = List<Ref<SD_BdSkill>>::NewEmpty();
  for (int id : SplitInts(Seed()->BeiDong, ',')) {
    // An id without a row is passed over, so the result may be shorter than the list in BeiDong.
    if (Ref<SD_BdSkill> skill = MainData::sd_allseeds()->bdSkill_map().Get(id)) skills.Add(skill);
  }
  return skills;
}

Ref<TD_Contract> TD_Pet::Contract() const {
  return MainData::role->myContract.Get(mypId);
}

// The place in the table is the level, so reordering the table changes levels. A pet without a
// contract and one with the first contract both answer 0.
int TD_Pet::ContractLevel() const {
  Ref<TD_Contract> contract = Contract();
  if (!contract) return 0;
  const List<Ref<SD_Contract>>& rows = MainData::sd_allseeds()->Contract();
  for (int i = 0; i < rows.Count(); ++i) {
    if (rows[i]->contractId == contract->contractId) return i;
  }
  return -1;
}

String TD_Pet::ContractName() const {
  Ref<TD_Contract> contract = Contract();
  return MainData::GetIdentifyName(contract ? contract->contractId : ContractSeed()->contractId);
}

Ref<SD_Contract> TD_Pet::ContractSeed() const {
  const List<Ref<SD_Contract>>& rows = MainData::sd_allseeds()->Contract();
  int level = ContractLevel();
  if (level >= 0 && level < rows.Count()) return rows[level];
  ReportMissingRow("contract of pet", mypId);
  // An unknown contract has level -1 and ends here, as does an empty table. Callers get a blank
  // row, not an empty Ref, and can read its fields.
  return New<SD_Contract>();
}

Ref<SD_Contract> TD_Pet::NextContractSeed() const {
  const List<Ref<SD_Contract>>& rows = MainData::sd_allseeds()->Contract();
  // Without a contract the level is 0, so the next is row 1. At level 4 of 5 rows, next is 5 and
  // the answer is empty.
  int next = ContractLevel() + 1;
  return next < rows.Count() ? rows[next] : nullptr;
}

bool TD_Pet::可以分解() const {
  return pStatusFormation == 0 && pStatusHabitat == 0 && 宝石().Count() == 0 && 神器().Count() == 0;
}

bool TD_Pet::已有此类宝石(const Ref<TD_Gem>& gem, const Ref<TD_Gem>& gem排除) const {
  for (const Ref<TD_Gem>& worn : 宝石()) {
    // gem排除 is passed over, so a caller that swaps gems can leave the old one out of the check.
    if (!(worn == gem排除) && worn->HaveSameType(gem)) return true;
  }
  return false;
}

bool TD_Pet::IsOwned(int pid) {
  return MainData::role->IsOwned(pid);
}

}  // namespace game
