/*
 * Lists the player's pets, shows the chosen one and requests its next star. Started builds the
 * sorted list, gives it to the grid and chooses the first pet; a click on a row chooses another
 * through RefreshCurPet. A won star repeats the same path, since it can change the order, and then
 * plays the effects.
 */
#include "pets/growth/star_screen.h"

#include "core/main_data.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "engine/input/press.h"
#include "engine/widgets/button.h"
#include "pets/growth/effects.h"
#include "pets/growth/star_up.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetUpStarListItem, "PetUpStarListItem")
REGISTER(PetUpStarUI, "PetUpStarUI")

SCREEN(PetUpStarUI, [](const Argument&) { PetUpStarUI::ShowAsync(); })

void PetUpStarListItem::Refresh() {
  petIconUI->SetData(data->Seed());
  starLevel->SetData(*data);
}

void PetUpStarUI::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/PetUpStarUI/PetUpStarUI");
}
void PetUpStarUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void PetUpStarUI::Started() {
  刷新数据源_闲怪();
  Refresh();
  if (idleMonsters.Count() > 0) RefreshCurPet(idleMonsters[0]);
}

static bool ComesFirst(const Ref<TD_Pet>& x, const Ref<TD_Pet>& y) {
  // The cost must be above zero, or a pet that needs no copies would count as ready and lead the
  // list.
  auto isReady = [](const TD_Pet& pet) { return pet.Get升星怪兽花费() > 0 && HasCopiesForStar(pet); };
  bool readyX = isReady(*x), readyY = isReady(*y);
  // Readiness outranks the stars: a ready pet with 2 stars comes before an unready one with 5.
  // Equal keys fall through to the next one, which keeps the order strict, as sorting needs.
  if (readyX != readyY) return readyX;
  if (x->starLevel != y->starLevel) return x->starLevel > y->starLevel;
  if (x->petNum != y->petNum) return x->petNum > y->petNum;
  return GameUtil::PetCompare(x, y, false) < 0;
}

void PetUpStarUI::刷新数据源_闲怪() {
  // This is a new list, so Refresh must follow to hand it to the grid.
  idleMonsters = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, pet] : MainData::role->mypets) {
    pet->SetDirty(true);
    idleMonsters.Add(pet);
  }
  idleMonsters.Sort(ComesFirst);
}

void PetUpStarUI::Refresh() {
  gridPageView->SetDataSource(idleMonsters);
}

void PetUpStarUI::RefreshCurPet(const Ref<TD_Pet>& pet) {
  Write(魔晶, MainData::role->YueLi);
  // Compared before curPet is replaced. After a star for the same pet, the figure and name stay as
  // they are and just the values below are rewritten.
  if (curPet != pet) {
    Press::Forget(Owner());  // a thumb resting on the button meant the previous one
    shower2->SetPetSeedId(pet->pId, "stand");
    Write(Name, MainData::GetIdentifyName(pet->pId));
  }
  curPet = pet;
  starLevelExp->SetData(*pet);
  Write(魔晶花费, pet->Get升星魔晶花费());
  升星按钮->interactable = CanPayStar(*pet);
  petFightInfoUI->SetData(pet);
  switcher->SetIdx(pet->is可以升星() ? 0 : 1);
}

void PetUpStarUI::Btn_升星() {
  if (!curPet) return;
  // Captures the pet that was asked for, so the reply shows that one even if another has been
  // chosen meanwhile.
  AskForStar(curPet, [self = Ptr<PetUpStarUI>(this), pet = curPet] {
    if (!self) return;
    self->刷新数据源_闲怪();
    self->Refresh();
    self->RefreshCurPet(pet);
    self->CreateUpEff();
    self->effect->Show升星(pet, 0.5f);
  });
}

void PetUpStarUI::CreateUpEff() {
  PlayGrowth(levelEffSeed, effTrs);
}

}  // namespace game
