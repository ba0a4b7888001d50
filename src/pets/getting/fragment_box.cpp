/*
 * Shows the fragments of one kind of pet, the price of exchanging them and the fighting values of
 * the species. The exchange itself is left to the PetFragment that opened the box, which gets
 * Close as its callback.
 */
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "pets/getting/fragments.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(PetFragmentBox, "PetFragmentBox")

void PetFragmentBox::Show(PetFragment* owner, const Ref<TD_PetFragment>& held) {
  Node* panel = UIManager::AddUI("UI/PetFragment/PetFragmentBox", UIManager::PopHideViewType::上下浮动, 0.2f);
  if (panel) panel->Get<PetFragmentBox>()->SetData(owner, held);
}

void PetFragmentBox::SetData(PetFragment* owner, const Ref<TD_PetFragment>& held) {
  petFragment = owner;
  data = held;
  Refresh();
}

void PetFragmentBox::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动, 0.2f);
}

void PetFragmentBox::Refresh() {
  Ref<SD_PetFragment> type = data->Seed();
  petInfoUI->SetPetFragmentSeed(type);
  兑换信息->SetText(CostText(*data));
  Ref<SD_Pet> species = type->PetSeed();
  // Without a species the fighting text is left as it was.
  if (!species) return;
  String text = Lng::GetText("MonsterFragment.info1");
  text = Replace(text, "$0", species->HP);
  text = Replace(text, "$1", species->JueJi);
  text = Replace(text, "$2", species->WuLi);
  text = Replace(text, "$3", species->FaShu);
  战斗信息->SetText(Replace(text, "$4", MainData::GetIdentifyName(species->JueZhaoId)));
}

static String InRed(int number) {
  return Concat("<color=#ff0000ff>", number, "</color>");
}

String PetFragmentBox::CostText(const TD_PetFragment& held) {
  Ref<SD_PetFragment> type = held.Seed();
  String text = Replace(Lng::GetText("MonsterFragment.消耗M碎片"), "$1", type->exchangeNum);
  // $1 is the full price; when the exchange is possible, $0 shows that same number and not what is
  // held.
  if (held.可以兑换()) return Replace(text, "$0", type->exchangeNum);
  bool tooFew = held.psNum < type->minNum;
  // Universal fragments can stand in only for those above minNum. With a price of 30 and a minNum
  // of 10, holding 24 leaves 6 to fill. Holding 4 is too few: the 4 turns red, and the universal
  // part is 30 - 10 = 20, since the other 6 must be of this kind.
  int universal = type->exchangeNum - (tooFew ? type->minNum : held.psNum), mine = MainData::role->uniFrag;
  text = Replace(text, "$0", tooFew ? InRed(held.psNum) : String(Concat(held.psNum)));
  String needed = mine < universal ? InRed(mine) : String(Concat(universal));
  return Concat(text, "\r\n\u3000", Lng::GetText("MonsterFragment.万能碎片"),
                GameUtil::多语言替换X个(needed));
}

void PetFragmentBox::Button_兑换_Clicked() {
  // With its owner gone the box can exchange nothing, so it just closes.
  if (!petFragment) return Close();
  petFragment->兑换怪兽(data, Handler<>(this, &PetFragmentBox::Close));
}

}  // namespace game
