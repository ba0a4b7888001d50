// What an evolution needs.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "data/seeds/stuff_type.h"
#include "res/icons.h"
#include "sky/evolution/evolution.h"

namespace game {

static String Red(const String& text, bool isRed) {
  // The colour is a tag inside the text, so just this piece turns red while the rest keeps the
  // colour of the Text.
  return isRed ? String(Concat("<color=#ff0000>", text, "</color>")) : text;
}

// needed: below 0 when nobody knows.
static String Need(int64_t held, int64_t needed, bool isShort) {
  auto number = [=](int64_t value) {
    return isShort ? GameUtil::BigNumberToString(value) : String(Concat(value));
  };
  if (needed < 0) return Concat(number(held), "/???");
  // Only the held side is marked: 3 of 5 gives a red 3 before "/5", while 5 of 5 stays plain.
  return Concat(Red(number(held), held < needed), "/", number(needed));
}

int Evolution::BloodlineId() const {
  return _petInfo->Seed()->Get血脉ID();
}

String Evolution::GetText金币需求(bool isShort) const {
  // Gold counts in units of 10000 and is widened before the multiplication: 300000 units make
  // 3000000000, which is too much for a 32-bit int.
  int64_t needed = dragonEvolutionSeed ? int64_t(dragonEvolutionSeed->Gold) * 10000 : -1;
  return Need(MainData::role->money, needed, isShort);
}
String Evolution::GetText龙血丹需求(bool isShort) const {
  int needed = dragonEvolutionSeed ? dragonEvolutionSeed->lxdNum : -1;
  return Need(MainData::role->GetStuffCount(Stuff_龙血丹), needed, isShort);
}
String Evolution::GetText血脉要求(bool isShort) const {
  int needed = dragonEvolutionSeed ? dragonEvolutionSeed->venationNum : -1;
  // Without a pet the count is 0, and BloodlineId, which would read the missing pet, is not
  // called.
  return Need(_petInfo ? MainData::role->GetStuffCount(BloodlineId()) : 0, needed, isShort);
}

String Evolution::GetText等级需求(bool isA) const {
  int level = _petInfo ? _petInfo->pLevel : 0;
  // With level 20 and 30 needed, A is a red 20 and B is 30. With level 35 both texts show 35,
  // since B gives the requirement only while it is unmet.
  bool isTooLow = dragonEvolutionSeed && level < dragonEvolutionSeed->pLv;
  if (isA) return Red(GameUtil::多语言替换级别X(Concat(level)), isTooLow);
  if (!dragonEvolutionSeed) return GameUtil::多语言替换级别X("???");
  return GameUtil::多语言替换级别X(Concat(isTooLow ? dragonEvolutionSeed->pLv : level));
}
String Evolution::GetText等级需求() const {
  return Need(_petInfo ? _petInfo->pLevel : 0, dragonEvolutionSeed ? dragonEvolutionSeed->pLv : -1, false);
}

void Evolution::ShowNeeds() {
  text_金币要求->SetText(GetText金币需求(true));
  text_龙血丹要求->SetText(GetText龙血丹需求(true));
  text_血脉要求->SetText(GetText血脉要求(true));
  text_等级要求A->SetText(GetText等级需求(true));
  text_等级要求B->SetText(GetText等级需求(false));
  // The texts above cope with a missing row, but the icon needs a pet for BloodlineId, so it is
  // left as it was.
  if (!dragonEvolutionSeed) return;
  Ref<Sprite> icon = ResLoad::LoadGiftStuffIcon(BloodlineId());
  image_血脉图标->Owner().SetActive(bool(icon));
  image_血脉图标->SetPicture(icon);
}

// --- what they are ---

void Evolution::ShowTip(const String& text, Node* icon) {
  // Hides the previous tip first, so that tapping several icons in a row leaves one tip open.
  if (lastTip) lastTip->Hide();
  lastTip = Tooltip::Show(text, icon->WorldPosition(), Tooltip::PosStyle::Bottom, 1000, 3);
}

void Evolution::Btn_ToolTip_金币(Node* icon) {
  ShowTip(Concat(Lng::GetText("Main.金币"), " ", GetText金币需求(false)), icon);
}
void Evolution::Btn_ToolTip_等级(Node* icon) {
  ShowTip(Concat(Lng::GetText("Main.等级"), " ", GetText等级需求()), icon);
}
void Evolution::Btn_ToolTip_血脉(Node* icon) {
  // The name is left out without a pet, for the same reason as the count in GetText血脉要求.
  String name = _petInfo ? String(Concat(MainData::GetIdentifyName(BloodlineId()), " ")) : String("");
  ShowTip(Concat(name, GetText血脉要求(false)), icon);
}
void Evolution::Btn_ToolTip_龙血丹(Node* icon) {
  ShowTip(Concat(MainData::GetIdentifyName(Stuff_龙血丹), " ", GetText龙血丹需求(false)), icon);
}

}  // namespace game
