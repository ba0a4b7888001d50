/*
 * Writes a pet's battle values into text fields, from an owned pet, another player's pet or a bare
 * species. The species part is shared by both panels. PetFightInfoUI stores the pet before it
 * writes ratings, because the choice between the two attack rows reads it. The effect panel
 * instead keeps pairs of old and new values, which LateFrame runs through until the time is up.
 */
#include "ui/pets/pet_fight_info.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/line_up.h"
#include "data/player/pet.h"
#include "data/player/pet_gift.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"
#include "engine/tree/stage.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetSpeciesUI, "PetSpeciesUI")
REGISTER(PetFightInfoUI, "PetFightInfoUI")
REGISTER(PetFightInfoUI_Effect, "PetFightInfoUI_Effect")

void PetSpeciesUI::WriteSpecies(const SD_Pet& species) {
  ShowImage(职业图标, species.ZhiYeId);
  Write(职业, MainData::GetIdentifyName(species.ZhiYeId));
  ShowImage(种族图标, species.pFamilyId);
  Write(种族, MainData::GetIdentifyName(species.pFamilyId));
  Write(后代, Lng::GetText(species.breed.IsEmpty() ? "UI.无" : "UI.有"));
}

// --- the panel ---

void PetFightInfoUI::WriteRatings(const int (&ratings)[13]) {
  // The order is a contract with the arrays in SetData and SetFightPet: ratings[0] is 必杀等级,
  // ratings[12] is 格挡等级. A change here has to be made there too.
  const Ptr<Text>* texts[] = {&必杀等级, &普通攻击, &普通防御, &绝技攻击, &绝技防御, &法术攻击, &法术防御,
                              &暴击等级, &韧性等级, &命中等级, &闪避等级, &破击等级, &格挡等级};
  for (size_t i = 0; i < 13; ++i) Write(*texts[i], ratings[i]);
  // Needs `pet`, so callers set it first. Exactly one of the two rows is shown.
  bool byMagic = pet->Seed()->AttacksByMagic();
  ShowPart(普攻行, !byMagic);
  ShowPart(法攻行, byMagic);
}

void PetFightInfoUI::SetData(const Ref<TD_Pet>& owned) {
  pet = owned;
  // Without a pet the texts keep what they last said.
  if (!pet) return;
  // Each gift learns its type from its key in the map, before the values below are read.
  for (auto [type, gift] : pet->petGift) gift->type = type;
  TD_Pet& p = *pet;
  Ref<SD_Pet> species = p.Seed();
  bool preview = 显示升星加成 && p.is可以升星();
  // With a preview, a value of 120 and a gain of 15 reads "120 +15", the gain in green; otherwise
  // the value stands alone.
  auto with = [preview](const String& value, int gain) {
    return preview ? String(Concat(value, " <color=#359217FF>+", gain, "</color>")) : value;
  };
  WriteSpecies(*species);
  String level = Concat(p.pLevel);
  Write(等级, 等级前缀.IsEmpty() ? level : GameUtil::多语言替换X级(level));
  Write(生命, with(Concat(p.生命()), preview ? p.升星生命加成() : 0));
  Write(武力, with(Concat(p.武力()), preview ? p.升星武力加成() : 0));
  Write(绝技, with(Concat(p.绝技()), preview ? p.升星绝技加成() : 0));
  Write(法术, with(Concat(p.法术()), preview ? p.升星法术加成() : 0));
  Ref<SD_Skill> skill = p.主动技();
  // A pet without an active skill shows the one of its species.
  Write(绝招, MainData::GetIdentifyName(skill ? skill->skillId : species->JueZhaoId));
  Write(声望, species->reputation);
  int gold = p.小时产量();
  // The gain is the output at the same level with one more star, less the present one: 60 against
  // 50 reads +10.
  Write(金币产量, with(Concat(gold, Lng::GetText("UI.每小时")),
                       preview ? species->小时产量(p.pLevel, p.starLevel + 1) - gold : 0));
  WriteRatings({p.必杀等级(), p.普通攻击(), p.普通防御(), p.绝技攻击(), p.绝技防御(), p.法术攻击(),
                p.法术防御(), p.暴击等级(), p.韧性等级(), p.命中等级(), p.闪避等级(), p.破击等级(),
                p.格挡等级()});
}

void PetFightInfoUI::SetFightPet(const Ref<TD_FightPet>& f) {
  // Level, life and ratings come from the snapshot, the three attributes from the pet that it
  // refers to.
  pet = f->baseInfo();
  Ref<SD_Pet> species = pet->Seed();
  WriteSpecies(*species);
  Write(等级, f->pLevel);
  Write(生命, f->HP);
  Write(绝招, MainData::GetIdentifyName(species->JueZhaoId));
  Write(声望, species->reputation);
  Write(武力, pet->武力());
  Write(绝技, pet->绝技());
  Write(法术, pet->法术());
  WriteRatings({f->BS, f->PG, f->PF, f->JG, f->JF, f->FG, f->FF, f->BJ, f->RX, f->MZ, f->SB, f->PJ, f->GD});
}

void PetFightInfoUI::SetSeedData(const Ref<SD_Pet>& species) {
  // Cleared so that no earlier pet lingers. The ratings are left out, as WriteRatings needs a pet.
  pet = nullptr;
  WriteSpecies(*species);
  Write(绝招, MainData::GetIdentifyName(species->JueZhaoId));
  Write(声望, species->reputation);
  Write(武力, species->WuLi);
  Write(绝技, species->JueJi);
  Write(法术, species->FaShu);
  Write(生命, species->HP);
  Write(金币产量, Concat(species->小时产量(1, 1), Lng::GetText("UI.每小时")));
}

// --- counting up ---

void PetFightInfoUI_Effect::PetFightInfoUI_EffectItem::Refresh(float rate) const {
  // The cast drops the fraction: from 100 to 110 at a rate of 0.25 gives 102.5, written as 102.
  Write(text, Concat(int(float(oldVal) + float(newVal - oldVal) * rate), 后缀));
}

void PetFightInfoUI_Effect::Show升星(const Ref<TD_Pet>& risen, float seconds) {
  TD_Pet& pet = *risen;
  Ref<SD_Pet> species = pet.Seed();
  Owner().SetActive(true);
  duration = seconds;
  time = 0;
  WriteSpecies(*species);
  const auto& stars = MainData::sd_allseeds()->petUpStarAdd();
  // The pet already has its new star, so the old values are worked out backwards from the rows of
  // this star and the one before.
  Ref<SD_PetUpStarAdd> now = stars.Get(pet.starLevel), before = stars.Get(pet.starLevel - 1);
  auto gain = [&](int SD_PetUpStarAdd::* field) {
    // A missing row counts as 0. With 50 now and 30 before the gain is 20, so a value of 500
    // counts up from 480.
    return (now ? (*now).*field : 0) - (before ? (*before).*field : 0);
  };
  int gold = pet.小时产量();
  list = {{生命, pet.生命() - gain(&SD_PetUpStarAdd::HP), pet.生命(), ""},
          {武力, pet.武力() - gain(&SD_PetUpStarAdd::WuLi), pet.武力(), ""},
          {绝技, pet.绝技() - gain(&SD_PetUpStarAdd::JueJi), pet.绝技(), ""},
          {法术, pet.法术() - gain(&SD_PetUpStarAdd::FaShu), pet.法术(), ""},
          {金币产量, species->小时产量(pet.pLevel, pet.starLevel - 1), gold, Lng::GetText("UI.每小时")}};
  // Writes the old values at once, before the first LateFrame.
  for (const auto& item : list) item.Refresh(0);
}

void PetFightInfoUI_Effect::LateFrame() {
  // A duration of 0 or less goes straight to the new values.
  float rate = duration > 0 ? Clamp(time / duration, 0, 1) : 1;
  for (const auto& item : list) item.Refresh(rate);
  time += Clock::Delta();
  // The final values have been written by now. Show升星 switches the node on again for the next run.
  if (rate >= 1) Owner().SetActive(false);
}

}  // namespace game
