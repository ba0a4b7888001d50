/*
 * Draws one side of the succession screen from a SuccessionPetData, where pet holds the present
 * values and pet2, when there, those after the succession. SuccessionPetItemUI::SetData receives
 * the data, hands it to the card, the talents and the three trained values, and writes the
 * contract line itself. Values that would rise pass through Highlight; without pet2 the present
 * ones are shown plain.
 */
#include "pets/succession/slots.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(SuccessionPetInfoUI, "SuccessionPetInfoUI")
REGISTER(Pet3WInfoUI, "Pet3WInfoUI")
REGISTER(SuccessionPet3WUI, "SuccessionPet3WUI")
REGISTER(SuccessionPetGiftUI, "SuccessionPetGiftUI")
REGISTER(SuccessionPetItemUI, "SuccessionPetItemUI")
REGISTER(SuccessionPetGridItemUI, "SuccessionPetGridItemUI")

void SuccessionPetInfoUI::SetSuccessionPetData(const Ref<SuccessionPetData>& data) {
  SetPet(data ? data->pet : nullptr);
  // No pet2 means no preview, so nothing is written over what SetPet showed.
  if (!data || !data->pet2) return;
  String level = Concat(data->pet2->lv);
  if (!lvPrefix.IsEmpty()) level = GameUtil::多语言替换X级(level);
  // Going from level 30 to 45 is highlighted, from 45 to 45 is not.
  Write(lv, data->pet->pLevel < data->pet2->lv ? data->Highlight(level) : level);
}

void Pet3WInfoUI::SetData(const TD_Pet& pet) {
  Write(武力_值, pet.WuLi);
  Write(绝技_值, pet.JueJi);
  Write(法术_值, pet.FaShu);
}

void SuccessionPet3WUI::SetSuccessionPetData(const SuccessionPetData& data) {
  if (!data.pet2) return SetData(*data.pet);
  auto show = [&](const Ptr<Text>& text, int now, int after) {
    String number = Concat(after);
    Write(text, now < after ? data.Highlight(number) : number);
  };
  show(武力_值, data.pet->WuLi, data.pet2->wuli);
  show(绝技_值, data.pet->JueJi, data.pet2->jueji);
  show(法术_值, data.pet->FaShu, data.pet2->fashu);
}

static String TalentText(const SuccessionPetData& data, const String& key) {
  Ref<TD_PetGift> now = data.pet->petGift.Get(key);
  if (!now) return "";
  // Without a preview a talent is compared with itself, so neither part is highlighted.
  Ref<TD_PetGift> after = data.pet2 ? data.pet2->gifts.Get(key) : now;
  String grade = Concat(after->Color, Lng::GetText("Succession.阶")), level = Concat(after->Level);
  // Grade and level are judged apart: from grade 2, level 30 to grade 3, level 30 highlights the
  // grade alone.
  if (now->Color < after->Color) grade = data.Highlight(grade);
  if (now->Level < after->Level) level = data.Highlight(level);
  return Concat(grade, level);
}

void SuccessionPetGiftUI::SetData(const SuccessionPetData& data) {
  bool byMagic = data.pet->Seed()->AttacksByMagic();
  法术攻击->SetActive(byMagic);
  普通攻击->SetActive(!byMagic);
  Write(生命值_值, TalentText(data, "HP"));
  Write(byMagic ? 法术攻击_值 : 普通攻击_值, TalentText(data, byMagic ? "FG" : "PG"));
  Write(普通防御_值, TalentText(data, "PF"));
  Write(法术防御_值, TalentText(data, "FF"));
  Write(绝技攻击_值, TalentText(data, "JG"));
  Write(绝技防御_值, TalentText(data, "JF"));
}

static String ContractText(const SuccessionPetData& data) {
  Ref<TD_Contract> own = data.pet->Contract();
  // An equal or higher contractId is kept: own 3 against 3 shows the pet's own name, own 2 against
  // 3, or no contract, shows the new one highlighted.
  bool keeps = !data.pet2 || (own && own->contractId >= data.pet2->contract->contractId);
  return keeps ? data.pet->ContractName() : data.Highlight(data.pet2->contract->Name());
}

void SuccessionPetItemUI::SetData(const Ref<SuccessionPetData>& data) {
  nullUI->SetActive(!data);
  Owner().SetActive(bool(data));
  // The parts below take the data by reference, so null has to stop here.
  if (!data) return;
  petInfo->SetSuccessionPetData(data);
  giftInfo->SetData(*data);
  p3WInfo->SetSuccessionPetData(*data);
  bool isOpen = MainData::role->Enable()->冥想()->Enabled();
  ShowPart(contractInfo, isOpen);
  if (isOpen) Write(contractInfo, Concat(Lng::GetText("UI.契约_"), ContractText(*data)));
}

}  // namespace game
