/*
 * Lists the player's pets that have an evolution row, shows the needs and gains of the chosen one,
 * and evolves it through a request. SetPetInfo is the one way to change the shown pet: it sets
 * _petInfo and dragonEvolutionSeed together, and the rest of the screen reads these two. Btn_进化
 * asks Refusal first, then sends; the answer goes to Evolved, which changes the pet's species and
 * has 进化刷新界面 either update its row or remove it.
 */
#include "sky/evolution/evolution.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/stuff_type.h"
#include "engine/input/input.h"
#include "engine/input/press.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(EvolutionToggleListItem, "EvolutionToggleListItem")
REGISTER(Evolution, "Evolution")
SCREEN(Evolution, [](const Argument&) { Evolution::Show(); })

static Ref<SD_DragonEvolution> RowOf(int species) {
  return MainData::sd_allseeds()->dragon_evolution_map().Get(species);
}

// --- the list ---

void EvolutionToggleListItem::SetData(const Ref<TD_Pet>& owned, Evolution* screen) {
  if (!owned) return Owner().Destroy();
  pet = owned;
  evolution = screen;
  petInfoUI->SetPet(pet);
}

void EvolutionToggleListItem::BtnOnClick() {
  // A tap on the pet already shown is ignored, which also leaves curListItem as it was.
  if (evolution->petInfo() == pet) return;
  evolution->SetPetInfo(pet);
  evolution->curListItem = this;
}

// --- opening ---

void Evolution::Show() {
  UIManager::AddUI("UI/Sky/Evolution", UIManager::PopHideViewType::上下浮动);
}

void Evolution::Btn_关闭() {
  // The tip is hidden by hand, since it is shown through Tooltip and not as a part of this panel's
  // own fields.
  if (lastTip) lastTip->Hide();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void Evolution::Started() {
  auto pets = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, pet] : MainData::role->mypets) {
    // A species without an evolution row is left out, so the sort below can use RowOf without a
    // null check.
    if (RowOf(pet->pId)) pets.Add(pet);
  }
  if (pets.Count() == 0) return SetPetInfo(nullptr);
  pets.Sort([](const Ref<TD_Pet>& a, const Ref<TD_Pet>& b) {
    bool isReadyA = RowOf(a->pId)->IsActivated(a), isReadyB = RowOf(b->pId)->IsActivated(b);
    return isReadyA == isReadyB ? a->pLevel > b->pLevel : isReadyB;
  });
  for (const Ref<TD_Pet>& pet : pets) {
    Node* row = obj_EvolutionToggleListItemSeed->Copy(trs_listViewParent.Get());
    // A copy takes over the state of its template, so it is switched on in case the template is
    // kept hidden.
    row->SetActive(true);
    curListItems.push_back(row->Get<EvolutionToggleListItem>());
    curListItems.back()->SetData(pet, this);
  }
  SetPetInfo(pets[0]);
}

// --- a pet ---

void Evolution::SetPetInfo(const Ref<TD_Pet>& pet) {
  if (_petInfo != pet) Press::Forget(Owner());  // a thumb resting on the button meant the previous one
  _petInfo = pet;
  // Cleared before the early return, so that no row of the previous pet remains when there is none
  // to show.
  dragonEvolutionSeed = nullptr;
  没有龙->SetActive(!pet);
  if (!pet) return 内容->SetActive(false);
  dragonEvolutionSeed = RowOf(pet->pId);
  // Has to come after dragonEvolutionSeed is set, because the needs are read from it.
  ShowNeeds();
  petFightInfoUI->SetData(pet);
  petInfoUI_进化前->SetPet(pet);
  ShowGains();
}

// A pet in its last form is shown as it is, without gains.
void Evolution::ShowGains() {
  Ref<SD_Pet> now = _petInfo->Seed(), next = now;
  if (now->age <= 2) {
    // A temporary pet with just a species and a level, enough to look up and draw the next form;
    // it never enters the role's pets. The next form is the following id, so 20211 leads to 20212.
    auto preview = New<TD_Pet>();
    preview->pId = now->pId + 1;
    preview->pLevel = _petInfo->pLevel;
    next = preview->Seed();
    petInfoUI_进化后->SetPet(preview);
  } else {
    petInfoUI_进化后->SetPet(_petInfo);
  }
  const struct {
    const Ptr<Text>& text;
    int SD_Pet::* value;
  } gains[] = {{增加武力, &SD_Pet::WuLi},
               {增加绝技, &SD_Pet::JueJi},
               {增加法术, &SD_Pet::FaShu},
               {增加生命, &SD_Pet::HP},
               {增加产量, &SD_Pet::outputMoneyH}};
  // With 120 now and 150 next the text is "+30"; in the last form both seeds are the same and each
  // gain is "+0".
  for (auto& [text, value] : gains) text->SetText(Concat("+", (*next).*value - (*now).*value));
}

// --- evolving ---

String Evolution::Refusal() const {
  // Needs _petInfo and dragonEvolutionSeed, which Btn_进化 checks before the call. The first unmet
  // need decides the message, so later ones stay unnamed until it is met.
  const SD_DragonEvolution& need = *dragonEvolutionSeed;
  auto lacks = [](int stuff) {
    return Replace(Lng::GetText("Sky.M不足"), "$0", MainData::GetIdentifyName(stuff));
  };
  if (!need.Is不是最高级(_petInfo)) return Lng::GetText("Sky.敬请期待");
  if (!need.Is有足够等级(_petInfo)) return Lng::GetText("Sky.怪兽等级不足");
  if (!need.Is有足够的金币()) return Lng::GetText("Main.金币不够");
  if (!need.Is有足够有龙血丹()) return lacks(Stuff_龙血丹);
  if (!need.Is有足够的龙血脉(_petInfo)) return lacks(BloodlineId());
  // A none string means that nothing is in the way; the caller tests IsNone, not emptiness.
  return nullptr;
}

void Evolution::Btn_进化() {
  if (Input::IsDoubleTap()) return;
  if (!_petInfo || !dragonEvolutionSeed) return;
  if (String refusal = Refusal(); !refusal.IsNone()) {
    InfoBox::Notice(refusal);
    return;
  }
  // The pet and its next id are fixed when the request is sent, so the answer applies to that pet
  // even if _petInfo has changed meanwhile.
  Ask(this, New<UL_villagecp_dragon_evolution>(_petInfo->mypId),
      [this, pet = _petInfo, next = _petInfo->pId + 1](GameCmdContext&) { Evolved(pet, next); });
}

void Evolution::Evolved(const Ref<TD_Pet>& pet, int species) {
  // Set before the refresh, which looks up the row of the new species to decide whether the pet
  // stays in the list.
  pet->pId = species;
  进化刷新界面();
  String& once = MainData::role->myPetsOnce;
  // Adds the species once to a comma list: "101,102" and 103 give "101,102,103". A none string is
  // left alone.
  if (!once.IsNone() && !HasPiece(once, ',', Concat(species))) once = Concat(once, ",", species);
}

// A pet that has reached its last form leaves the list.
void Evolution::进化刷新界面() {
  Ref<TD_Pet> pet = _petInfo;
  auto item =
      std::find_if(curListItems.begin(), curListItems.end(), [&](auto& each) { return each->pet == pet; });
  // The new form can evolve further, so its row stays and is redrawn in place.
  if (RowOf(pet->pId)) {
    if (item != curListItems.end()) (*item)->SetData(pet, this);
    return SetPetInfo(pet);
  }
  if (item != curListItems.end()) {
    (*item)->Owner().Destroy();
    // The pointer is dropped along with the row, so that later searches do not read a destroyed
    // item.
    curListItems.erase(item);
  }
  curListItem = nullptr;
  Ref<TD_Pet> next;
  for (auto [id, candidate] : MainData::role->mypets) {
    // Keeps the first match in the order of the role's pets, which need not be the top row of the
    // sorted list.
    if (!next && RowOf(candidate->pId)) next = candidate;
  }
  SetPetInfo(next);
}

}  // namespace game
