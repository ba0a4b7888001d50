/*
 * Shows who works in a habitat and who could, and moves pets between the two. Setting takes a
 * building and its closing callback; RefreshView then rebuilds both lists from the player's pets
 * and redraws what depends on them. A move changes the pet's mybId at once, and Send passes it to
 * the server and compares the lists with the pets after the last answer. The arrows reuse the same
 * window by calling Setting with another habitat, so Setting has to reset whatever belonged to the
 * one before.
 */
#include "village/forms/habitat_options.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "data/seeds/pets.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/habitat.h"
#include "village/buildings/influence.h"
#include "village/buildings/pet_info_manager.h"
#include "village/forms/habitat_expansion.h"
#include "village/forms/habitat_pets.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(HabitatOptionForm, "HabitatOptionForm")

int 巢穴金币产量排序(TD_Pet& a, TD_Pet& b) {
  // Negative puts a first: with 120 an hour for a and 100 for b, d is -20. The ids come last so
  // that equal pets keep a steady order.
  if (int d = b.小时产量() - a.小时产量()) return d;
  if (int d = b.Seed()->rare - a.Seed()->rare) return d;
  if (int d = b.pLevel - a.pLevel) return d;
  return a.pId - b.pId;
}

static void SortByGold(const List<Ref<TD_Pet>>& pets) {
  pets.Sort([](const auto& a, const auto& b) { return 巢穴金币产量排序(*a, *b) < 0; });
}

// --- opening ---

// Back from a pet's own screen, where it may have grown.
void HabitatOptionForm::Enabled() {
  // Nothing can be drawn before Setting has named a building.
  if (building) RefreshView();
}

void HabitatOptionForm::ShowAsync(std::function<void()> closed, const Ref<TD_Building>& building) {
  FullWindowManager::Instence()->CreateAsync("Village/HabitatOptionForm", [closed, building](Node* window) {
    window->Get<HabitatOptionForm>()->Setting(closed, building);
  });
}

void HabitatOptionForm::Setting(std::function<void()> closed, const Ref<TD_Building>& shown) {
  callback_Closed = std::move(closed);
  building = shown;
  text巢穴名->SetText(MainData::GetIdentifyName(building->bId));
  text巢穴级别->SetText(GameUtil::多语言替换X级(Concat(building->bLevel)));
  // What the habitat earns on opening; SetOutMoney measures later changes against it.
  initOutMoney = OutMoney();
  habitatFreePetInfoForm->Owner().SetActive(false);
  habitatWorkingPetInfoForm->Owner().SetActive(false);
  habitatNewExtForm->Owner().SetActive(false);
  MakeModel();
  RefreshView();
  SetOutMoney(initOutMoney);
}

void HabitatOptionForm::MakeModel() {
  // The window is reused for the next habitat, whose model would otherwise stand on top of the old
  // one.
  if (objBuilding) objBuilding->DestroyNow();
  objBuilding = BuildingLogic::CreateModel(*building, rect建筑.Get());
}

int HabitatOptionForm::OutMoney() const {
  return PetInfoManager::getBuildMoneyH(*building, PetInfoManager::Workers(*building));
}

bool HabitatOptionForm::CanMoveIn(TD_Pet& pet, const TD_Building& habitat) {
  // A pet counts as free when its mybId is not one of the player's buildings, which is why Move
  // with 0 sends it to rest.
  return !MainData::role->mybuildings.Has(pet.mybId) && pet.pStatusTemp == 0 &&
         pet.Seed()->pFamilyId == habitat.GetSeed()->petRace;
}

void HabitatOptionForm::ShowCard(Node& card) {
  constexpr auto kFloats = UIManager::PopHideViewType::上下浮动;
  for (Node* each :
       {&habitatFreePetInfoForm->Owner(), &habitatWorkingPetInfoForm->Owner(), &habitatNewExtForm->Owner()})
    each == &card ? UIManager::PopView(each, kFloats) : UIManager::HideView(each, kFloats);
}

void HabitatOptionForm::RefreshView() {
  工人 = List<Ref<TD_Pet>>::NewEmpty();
  闲汉 = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, pet] : MainData::role->mypets) {
    if (pet->mybId == building->mybId)
      工人.Add(pet);
    else if (CanMoveIn(*pet, *building))
      闲汉.Add(pet);
  }
  SortByGold(闲汉);
  customAreaView->SetDataSource(工人);
  gridView->SetDataSource(闲汉);
  gridView->Refresh();  // who would help depends on the others
  int room = building->getPetMaxNum();
  text提示->SetText(Replace(Replace(Lng::GetText("Building.选择闲置怪MN"), "$0", 工人.Count()), "$1", room));
  textInfo->SetText(Replace(Lng::GetText("Building.巢穴描述"), "$1", building->outputMoneyFull()));
  // -1 from canUplevel means there is no level left to gain. Only then does the button for
  // expansion show; otherwise the needs of the next level do, and neither while the building is
  // being upgraded.
  bool isGrowing = BuildingLogic::IsBuildingLeveluping(*building), canGrow = building->canUplevel() != -1;
  btn扩容->SetActive(!canGrow && !isGrowing);
  textInfo2->Owner().SetActive(canGrow && !isGrowing);
  String needs = Replace(Lng::GetText("Building.升级条件"), "$2", building->getLvupLevel());
  textInfo2->SetText(Replace(needs, "$3", building->getLvupMoney()));
  SetOutMoney(OutMoney());
  bool helps = 闲汉.Count() > 0 && 工人.Count() < room;
  for (const Ref<TD_Pet>& worker : 工人) {
    // 闲汉 is sorted, so its first pet is the best. In a full habitat with workers at 50, 60 and 70,
    // a free pet at 55 helps because it beats the 50.
    if (闲汉.Count() > 0 && worker->小时产量() < 闲汉[0]->小时产量()) helps = true;
  }
  obj_一键上怪->SetActive(helps);
}

void HabitatOptionForm::SetOutMoney(int gold) {
  // From 100 to 120 reads "100->120" in green, a loss is red, and an unchanged value is one white
  // number.
  String value = gold == initOutMoney ? Concat(gold) : Concat(initOutMoney, "->", gold);
  const char* colour = gold > initOutMoney ? "00ff00" : gold < initOutMoney ? "ff5656" : "ffffff";
  String text = Replace(Lng::GetText("Building.每小时产出金币CN"), "$1", value);
  text产量->SetText(GameUtil::AdjustOldTextWithColor(Replace(text, "$0", String(Concat("`c", colour)))));
}

// --- who works: a pet whose form is open may have been moved meanwhile ---

void HabitatOptionForm::Move(TD_Pet& pet, int mybId) {
  pet.mybId = mybId;
}

// A pet whose move was refused isn't there. The answer to one move may come after the next move: then only
// the last answer tells who works here.
void HabitatOptionForm::Send(const Ref<Base_Upload>& request) {
  ++moves;
  auto answered = [this] {
    // With two moves under way, the first answer brings the count to 1 and is passed over; the
    // second brings it to 0 and compares. An answer that didn't get here would keep the count
    // above 0 and end the comparing for good.
    if (--moves > 0) return;
    bool isRight = true;
    // Each pet must be in 工人 exactly when its mybId names this building; one mismatch rebuilds the
    // lists.
    for (auto [id, pet] : MainData::role->mypets)
      isRight &= (pet->mybId == building->mybId) == 工人.Contains(pet);
    if (!isRight) RefreshView();
  };
  Ask(this, request, answered, {.on = On::AnyReply, .modal = false});
}

void HabitatOptionForm::工人下场休息(const Ref<TD_Pet>& pet, bool isRefresh) {
  if (pet->mybId != building->mybId) return;
  Vec2 place = building->GetGPos();
  auto around = Influmybuilding::getBuidMoveParam(*building, int(place.x), int(place.y));
  Move(*pet, 0);
  if (isRefresh) RefreshView();
  Send(New<UL_manorcp_pet2_movefrombuild>(around, pet->mypId));
}

bool HabitatOptionForm::闲汉去场工作(const Ref<TD_Pet>& pet, bool isRefresh) {
  if (pet->mybId == building->mybId) return true;
  if (!CanMoveIn(*pet, *building)) return false;  // another finger has moved on to the next habitat
  // The count is that of the last RefreshView, so whoever moves several pets must refresh in
  // between.
  if (工人.Count() >= building->getPetMaxNum()) {
    InfoBox::Notice(Lng::GetText("Breed.没有空位"));
    return false;
  }
  Vec2 place = building->GetGPos();
  auto around = Influmybuilding::getBuidMoveParam(*building, int(place.x), int(place.y));
  Move(*pet, building->mybId);
  if (isRefresh) RefreshView();
  Send(New<UL_manorcp_pet2_movetobuild>(around, pet->mypId, building->mybId));
  return true;
}

// The best ones that there is room for.
void HabitatOptionForm::Btn_一键上怪() {
  auto best = List<Ref<TD_Pet>>::NewEmpty();
  for (const Ref<TD_Pet>& pet : 工人) best.Add(pet);
  for (const Ref<TD_Pet>& pet : 闲汉) best.Add(pet);
  SortByGold(best);
  while (best.Count() > building->getPetMaxNum()) best.RemoveAt(best.Count() - 1);
  List<Ref<TD_Pet>> workers = 工人;
  for (const Ref<TD_Pet>& pet : workers) {
    // Not refreshed one by one: 工人 stays as it was until all who must go have gone.
    if (!best.Contains(pet)) 工人下场休息(pet, false);
  }
  // Brings the count down before the others move in; a full habitat would turn them away. With
  // room for 2, workers at 10 and 20 and a free pet at 30, the 10 leaves first and then the 30
  // comes in.
  RefreshView();
  for (const Ref<TD_Pet>& pet : best) {
    if (pet->mybId != building->mybId) 闲汉去场工作(pet, true);
  }
}

// --- other habitats, and the way out ---

void HabitatOptionForm::UpdateLR(int step) {
  std::vector<Ref<TD_Building>> habitats;
  for (auto [id, build] : MainData::role->mybuildings) {
    if (build->bId >= 2000 && build->bId < 3000) habitats.push_back(build);
  }
  if (habitats.size() < 2) return;
  std::sort(habitats.begin(), habitats.end(), [](const auto& a, const auto& b) {
    // Sorted by kind and then by own id, so that the arrows go round in the same order each time.
    return a->bId != b->bId ? a->bId < b->bId : a->mybId < b->mybId;
  });
  int count = int(habitats.size());
  int now = int(std::find(habitats.begin(), habitats.end(), building) - habitats.begin());
  // Adding count keeps the index from going negative: of three habitats, left from the first gives
  // (0 - 1 + 3) % 3 = 2, the last.
  Ref<TD_Building> next = habitats[size_t((now + step + count) % count)];
  if (callback_Closed) callback_Closed();
  // The new callback keeps only the id and looks the habitat up when it runs, as the island view
  // may be gone by then.
  Setting(
      [id = next->mybId] {
        FarmWorldView* view = FarmWorldView::instance.Get();
        auto* habitat = view ? As<BuildingLogic_Habitat>(view->getBuildingItembyMybid(id)) : nullptr;
        if (habitat) habitat->Callback_巢穴设置界面返回();
      },
      next);
}

void HabitatOptionForm::Callback_Btn_扩容() {
  constexpr const char* kMissing[] = {"Main.主角等级不够", "Main.金币不够", "Main.钻石不够"};
  int state = building->canUplevel();
  // From -2 down the state picks the reason: -2 the player's level, -3 gold, -4 diamonds. From 0
  // up nothing happens here.
  if (state == -1)
    habitatNewExtForm->Show();
  else if (state < -1)
    InfoBox::Notice(Lng::GetText(kMissing[-state - 2]));
}

void HabitatOptionForm::Close() {
  // Emptied before it is called, so that closing twice tells the habitat only once.
  if (auto closed = std::exchange(callback_Closed, {})) closed();
  FullWindowManager::Instence()->Back();
}

}  // namespace game
