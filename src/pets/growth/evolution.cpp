/*
 * Lists the pets whose species can evolve, compares the chosen one with its next form, and sends
 * the evolution. SetData stores the choice, then InitListView builds the list and Refresh draws
 * the panel from both. A tap on a row only changes the choice and redraws. After a reply the list
 * is built again, as the new species may no longer belong in it, while the choice stays, so a pet
 * that has reached its last form can still be shown.
 */
#include "pets/growth/evolution.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "engine/input/input.h"
#include "engine/input/press.h"
#include "engine/widgets/button.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetEvolutionListItem, "PetEvolutionListItem")
REGISTER(PetEvolutionUI, "PetEvolutionUI")

SCREEN(PetEvolutionUI, [](const Argument&) { PetEvolutionUI::ShowAsync(nullptr, {}); })
NEWS(PetEvolutionUI, [] { return MainData::role->needShow_宠物进化; })

static bool IsReady(const TD_Pet& pet) {
  const SD_Pet& species = *pet.Seed();
  const GD_Role& player = *MainData::role;
  return species.is橙怪满足星级进化条件(pet.starLevel) && player.money >= species.is橙怪进化金币花费() &&
         player.YueLi >= species.is橙怪进化魔晶花费();
}

void PetEvolutionListItem::Refresh() {
  petIconUI->SetData(data->Seed());
  starLevel->SetData(*data);
  obj_箭头->SetActive(IsReady(*data));
}

// --- opening ---

void PetEvolutionUI::ShowAsync(const Ref<TD_Pet>& pet, std::function<void()> onComplete) {
  // The window is created later, so the pet and the callback are captured by value.
  FullWindowManager::Instence()->CreateAsync("UI/PetInfo/PetEvolutionUI", [=](Node* window) {
    window->Get<PetEvolutionUI>()->SetData(pet, onComplete);
  });
}

void PetEvolutionUI::Started() {
  // Opening the window counts as having seen the news; NEWS above reads the same flag.
  MainData::role->needShow_宠物进化 = false;
}

void PetEvolutionUI::SetData(const Ref<TD_Pet>& chosen, std::function<void()> closed) {
  // The choice must be set before the list is built, which looks for its page.
  pet = chosen;
  onComplete = std::move(closed);
  InitListView(true);
  Refresh();
}

void PetEvolutionUI::InitListView(bool showPet) {
  // Hidden here and shown again by Refresh if the list turns out empty.
  obj_无怪兽提示->SetActive(false);
  dataSource = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, candidate] : MainData::role->mypets) {
    // Asks only about the species; pets that still lack stars or money are listed too.
    if (candidate->Seed()->is橙怪可进化()) dataSource.Add(candidate);
  }
  dataSource.Sort([](const Ref<TD_Pet>& a, const Ref<TD_Pet>& b) {
    bool readyA = IsReady(*a), readyB = IsReady(*b);
    return readyA != readyB ? readyA : GameUtil::PetCompare(a, b, false) < 0;
  });
  gridPageView->SetDataSource(dataSource);
  gridPageView->Refresh();
  // Stays -1 if no page is wanted, none is chosen or the pet can't evolve; the grid then keeps its
  // page.
  int place = pet && showPet ? dataSource.IndexOf(pet) : -1;
  if (place < 0) return;
  // Only then does a grid that has just been opened know how many cells its pages have.
  GameUtil::RunNextFrame(2, [grid = gridPageView, place] {
    // Pages count from 0: with 8 cells each, place 19 lies on page 2. The grid may be gone after
    // two frames, hence the test.
    if (grid) grid->SetPage(place / grid->gridCountPerPage, true);
  });
}

// --- what is shown ---

static String SkillName(const SD_Pet& species) {
  return MainData::GetIdentifyName(species.JueZhaoId);
}

void PetEvolutionUI::Refresh() {
  const GD_Role& player = *MainData::role;
  text_金币->SetText(GameUtil::BigNumberToString(player.money));
  text_魔晶->SetText(GameUtil::BigNumberToString(player.YueLi));
  bool isEmpty = dataSource.Count() == 0;
  // One of three states: no candidates, candidates but no choice, or a chosen pet with its panel.
  // An empty list hides the panel even if a pet is still chosen.
  obj_信息面板->SetActive(pet && !isEmpty);
  if (isEmpty) obj_无怪兽提示->SetActive(true);
  obj_选择提示->SetActive(!pet && !isEmpty);
  if (isEmpty || !pet) return;
  Ref<SD_Pet> species = pet->Seed(), next = species->is橙怪进化后种子();
  // The next form's seed is tested as well, since ShowNext takes it by reference.
  bool evolves = species->is橙怪可进化() && next;
  switcher->SetIdx(evolves ? 0 : 1);
  if (evolves)
    ShowNext(*species, *next);
  else
    ShowLast(*species);
}

void PetEvolutionUI::ShowLast(const SD_Pet& species) {
  pet3->SetPetSeedId(species.pId, "stand");
  text_Name3->SetText(species.Name());
  text_绝招3->SetText(SkillName(species));
  petFightInfoUI3->SetData(pet);
}

void PetEvolutionUI::ShowNext(const SD_Pet& species, const SD_Pet& next) {
  pet1->SetPetSeedId(species.pId, "stand");
  text_Name1->SetText(species.Name());
  text_绝招1->SetText(SkillName(species));
  pet2->SetPetSeedId(next.pId, "stand");
  text_Name2->SetText(next.Name());
  text_绝招2->SetText(SkillName(next));
  petFightInfoUI->SetData(pet);
  // The gains are differences between the two species' own values, whatever this pet's level: 120
  // now and 150 next gives +30.
  增加武力->SetText(Concat("+", next.WuLi - species.WuLi));
  增加绝技->SetText(Concat("+", next.JueJi - species.JueJi));
  增加法术->SetText(Concat("+", next.FaShu - species.FaShu));
  增加生命->SetText(Concat("+", next.HP - species.HP));
  增加产量->SetText(Concat("+", next.outputMoneyH - species.outputMoneyH));
  bool isReady = IsReady(*pet);
  btn_进化->interactable = isReady;
  text_Info->colour = isReady ? Colour{0, 0.44705883f, 0} : Colour{1, 0, 0};
  // The conditions are listed even when they are met; only the colour and the button tell the
  // difference.
  String needs = Replace(Lng::GetText("UI.橙怪进化条件"), "$0", species.is橙怪进化星级要求());
  needs = Replace(needs, "$1", GameUtil::BigNumberToString(species.is橙怪进化金币花费()));
  text_Info->SetText(Replace(needs, "$2", species.is橙怪进化魔晶花费()));
}

void PetEvolutionUI::Button_金币_Clicked(Node* tipsPos) {
  lastToolTips.Show(tipsPos, "UI.金币_", MainData::role->money);
}
void PetEvolutionUI::Button_魔晶_Clicked(Node* tipsPos) {
  lastToolTips.Show(tipsPos, "UI.魔晶_", MainData::role->YueLi);
}

// --- what the player does ---

void PetEvolutionUI::Btn_Clicked(PetEvolutionListItem* item) {
  if (pet != item->Pet()) Press::Forget(Owner());  // a thumb resting on the button meant the previous one
  pet = item->Pet();
  Refresh();
}

void PetEvolutionUI::Btn_进化() {
  if (Input::IsDoubleTap()) return;
  // Only a pet in a habitat affects buildings; for others the list goes out empty.
  List<Ref<RE_Building>> around;
  if (pet->pStatusHabitat != 0) around = pet->Get升级影响的建筑();
  // The handler keeps the id and not the choice, because the player may pick another pet before
  // the reply comes.
  Ask(New<UL_manorcp_pet2_evolution>(pet->mypId, around),
      [self = Ptr<PetEvolutionUI>(this), id = pet->mypId](GameCmdContext& ctx) {
        Ref<TD_Pet> evolved = MainData::role->mypets.Get(id);
        if (!evolved) return;
        evolved->SetDirty(true);
        // Without a species in the reply, the merged records have it already.
        BonArray changed = ctx.response["myPets"].AsBonArray();
        // 0 stands for no species given, and an empty array is never indexed.
        int species = changed.Count() > 0 ? changed.At(0)["pId"].AsInt() : 0;
        if (species != 0) evolved->pId = species;
        if (!self) return;
        // The species must be set by now, as the list filters and sorts by it. False keeps the
        // grid from turning to the chosen pet's page.
        self->InitListView(false);
        self->Refresh();
      });
}

void PetEvolutionUI::Btn_关闭() {
  // Emptied before the call, so the callback runs once at most, and before the window goes back.
  if (auto closed = std::exchange(onComplete, {})) closed();
  lastToolTips.Hide();
  FullWindowManager::Instence()->Back();
}

}  // namespace game
