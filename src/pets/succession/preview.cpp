/*
 * Works out what an heir would gain from another pet and what that costs, without changing either
 * pet. With a preview, the constructor prepares pet2 with a gift for each one the heir has, and
 * Fill writes the results into it. Fill can run again for the other kind of succession, because it
 * starts from the pets' own values each time. It must not be called on data made without a
 * preview, which has no pet2.
 */
#include "pets/succession/preview.h"

#include "core/main_data.h"
#include "core/text_util.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"

namespace game {

constexpr int c1 = int(0xFF1A7911), c2 = int(0xFFFF6A00);  // without and with diamonds

SuccessionPetData::SuccessionPetData(const Ref<TD_Pet>& shown, bool hasPreview) : pet(shown) {
  if (!hasPreview) return;
  pet2 = New<SuccessionPetReplaceData>();
  // New objects, as Fill sets their Color and Level and the heir's own gifts must stay unchanged.
  for (auto [key, gift] : pet->petGift) {
    auto copy = New<TD_PetGift>();
    copy->ResId = gift->ResId;
    pet2->gifts[key] = copy;
  }
}

String SuccessionPetData::Highlight(const String& text) const {
  return Concat("<color=#", GameUtil::ToHex(color), ">", text, "</color>");
}

// With 150, 60 and 50 percent, 75 is kept. The division drops fractions: 50 percent of 33 is 16.
int GetPeiYang2(int num1, int num2, int baifen) {
  return std::max(num2, num1 * baifen / 100);
}

static void FillContract(TD_Contract& contract, int level) {
  const List<Ref<SD_Contract>>& steps = MainData::sd_allseeds()->Contract();
  // The level serves as an index, held within the table: with 10 steps, level 12 takes the last
  // one, index 9.
  if (steps.Count() > 0) contract.contractId = steps[std::clamp(level, 0, steps.Count() - 1)]->contractId;
}

template <class Rule>
static void FillBy(SuccessionPetData& data, const TD_Pet& from, const Rule& rule, int level) {
  const TD_Pet& heir = *data.pet;
  SuccessionPetReplaceData& after = *data.pet2;
  after.lv = std::max(level, heir.pLevel);
  FillContract(*after.contract, std::max(from.ContractLevel() - rule.contract, heir.ContractLevel()));
  // Only gifts the heir has are compared; one that `from` alone has isn't passed on. A heir's
  // level 3 against a passed 8 with a gLevel_B of 2 becomes 6.
  for (auto [key, gift] : heir.petGift) {
    Ref<TD_PetGift> passed = from.petGift.Get(key);
    after.gifts[key]->Color = std::max(gift->Color, passed ? passed->Color : 0);
    after.gifts[key]->Level = std::max(gift->Level, passed ? passed->Level - rule.gLevel_B : 0);
  }
  after.wuli = GetPeiYang2(from.WuLi, heir.WuLi, rule.WuLi);
  after.jueji = GetPeiYang2(from.JueJi, heir.JueJi, rule.JueJi);
  after.fashu = GetPeiYang2(from.FaShu, heir.FaShu, rule.FaShu);
}

void SuccessionPetData::Fill(const TD_Pet& from, bool isFB) {
  color = GameUtil::Argb2Color(isFB ? c2 : c1);
  const SD_Succession& table = *MainData::sd_allseeds()->Succession();
  // With diamonds pLevel_B is a number of levels lost, without them a percentage kept: level 50
  // gives 45 for a loss of 5, and 40 for 80 percent.
  if (isFB)
    FillBy(*this, from, *table.FBSuccession, from.pLevel - table.FBSuccession->pLevel_B);
  else
    FillBy(*this, from, *table.Succession, from.pLevel * table.Succession->pLevel_B / 100);
}

SuccessionPrice::SuccessionPrice(int level) {
  const SD_Succession& table = *MainData::sd_allseeds()->Succession();
  // At least 1, so a zero in the table can't lead to a division by zero.
  int paidBlock = std::max(1, table.FBSuccession->M), block = std::max(1, table.Succession->M);
  // Level 25 with blocks of 10 pays diamonds for 3 blocks, but gold and crystals for 2.
  diamonds = table.FBSuccession->N * ((level + paidBlock - 1) / paidBlock);
  gold = table.Succession->N * (level / block);
  crystals = table.Succession->O * (level / block);
}

}  // namespace game
