/*
 * Runs the window that shows one pet at a time and switches between its pages. SetData chooses the
 * list, the pet and the wanted page type; Started then collects the pages and opens the first, so
 * it needs SetData to have run. Both indices are -1 until something is chosen, and Refresh needs
 * both to be valid. It hands the pet to the visible page only; another page gets it when ShowPage
 * opens it.
 */
#include "pets/screen/pet_screen.h"

#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "engine/input/press.h"
#include "engine/widgets/toggle.h"
#include "pets/screen/page.h"
#include "ui/panels/full_window.h"
#include "ui/pets/open_pet_info.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetInfo, "PetInfo")

SCREEN(PetInfo, [](const Argument& argument) {
  // Any argument other than a PetInfoRequest opens the player's own pets at 信息.
  auto* request = As<PetInfoRequest>(argument.AsObject());
  if (request)
    PetInfo::ShowAsync(request->pet, request->dataSource, PetInfo::PageType(request->pageType));
  else
    PetInfo::ShowAsync(nullptr, nullptr, PetInfo::PageType::信息);
})

constexpr const char* kPageNames[] = {"none", "临时", "信息", "天赋", "培养", "宝石", "神器", "契约", "融合"};

// --- opening ---

void PetInfo::ShowAsync(const Ref<TD_Pet>& pet, const List<Ref<TD_Pet>>& dataSource, PageType pageType) {
  // The window arrives later, so the lambda holds copies of the pet, the list and the page type
  // until then.
  FullWindowManager::Instence()->CreateAsync("UI/PetInfo/PetInfo", [=](Node* window) {
    window->Get<PetInfo>()->SetData(pet, dataSource, pageType);
  });
}

void PetInfo::SetData(const Ref<TD_Pet>& pet, const List<Ref<TD_Pet>>& dataSource, PageType pageType) {
  firstPageType = pageType;
  pets = dataSource ? dataSource : MainData::role->我的怪兽Sorted(true);
  // A pet missing from the list is shown alone, and paging then stays on it.
  if (pet && !pets.Contains(pet)) pets = {pet};
  petIndex = pet ? pets.IndexOf(pet) : pets.Count() > 0 ? 0 : -1;
  // The index is negative only when no pet was given and the list is empty: there is nothing to
  // show, so the window goes back.
  if (petIndex < 0) return FullWindowManager::Instence()->Back();
  bool isTemporary = pets[petIndex]->pStatusTemp != 0;
  ShowPart(小助手, !isTemporary);
  ShowPart(临时小助手, isTemporary);
}

void PetInfo::Started() {
  pages = List<Ptr<PetInfoPage>>::NewEmpty();
  for (auto* page : Owner().GetAllBelow<PetInfoPage>(Node::Which::All)) {
    pages.Add(page);
    // Must be set before ShowPage, since Show and Fit reach the window through it.
    page->parent = this;
    page->Owner().SetActive(false);
  }
  if (petIndex < 0) return;
  ShowPage(FirstPage());
  Refresh();
}

int PetInfo::FirstPage() const {
  // SetData hides 小助手 for a temporary pet, which therefore gets the first page whatever type was
  // asked for.
  if (小助手 && !小助手->IsActive()) return 0;
  for (int i = 0; i < pages.Count(); ++i) {
    // The names are indexed by PageType, so both must keep the same order: 天赋 is 3 in each.
    if (pages[i]->Owner().Name() == kPageNames[size_t(firstPageType)]) return i;
  }
  return 1;
}

void PetInfo::Enabled() {
  // Before Started has opened a page, Refresh would index the pages with -1.
  if (petIndex >= 0 && pageIndex >= 0) Refresh();
}

void PetInfo::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

// --- pages ---

void PetInfo::ShowPage(int index) {
  // This also ends a repeated call that switching the tab on below may cause, as pageIndex is
  // already set by then.
  if (index == pageIndex) return;
  HidePage(pageIndex);
  pageIndex = index;
  pages[index]->Show();
  pages[index]->SetPet(pets[petIndex]);
  Node* button = 小助手 ? 小助手->Find(pages[index]->Owner().Name().view()) : nullptr;
  if (auto* tab = button ? button->Get<Toggle>() : nullptr) tab->SetOn(true);
}

void PetInfo::StandIn(const Node& area) {
  Vec2 own = 怪兽->Size();
  Rect room = area.WorldRect();
  // A figure of 400 by 500 in a room of 200 by 400 gets min(0.5, 0.8, 1) = 0.5. It is never
  // enlarged, and its position is set 125 below the room's centre, half its scaled height.
  float scale = std::min({room.w / own.x, room.h / own.y, 1.f});
  Tween::StopAllOf(怪兽.Get());
  Tween(怪兽.Get(), PetInfoPage::showTime)
      .WorldPosition(room.Centre() - Vec2{0, own.y * scale / 2})
      .Scale(scale)
      .Start();
}

void PetInfo::HidePage(int index) {
  if (index >= 0) pages[index]->Hide();
}

void PetInfo::Refresh() {
  Ref<TD_Pet> pet = pets[petIndex];
  petInfoUI->SetPet(pet);
  pages[pageIndex]->SetPet(pet);
  序号->SetText(Concat(petIndex + 1, "/", pets.Count()));
  if (pet->pStatusTemp == 0) ShowPageButtons(*pet);
}

void PetInfo::ShowPageButtons(const TD_Pet& pet) {
  Enable& features = *MainData::role->Enable();
  ShowPart(Button_信息, true);
  ShowPart(Button_天赋, features.天赋()->Enabled());
  ShowPart(Button_培养, features.培养()->Enabled());
  ShowPart(Button_宝石, features.寻宝()->Enabled());
  // Depends on the species instead of an enabled feature, so it can change from pet to pet.
  ShowPart(Button_龙脉, pet.Seed()->IsDragon());
  ShowPart(Button_神器, features.神器()->Enabled());
  ShowPart(Button_契约, features.冥想()->Enabled());
}

void PetInfo::Button龙脉Clicked() {
  OpenScreen("DragonVein", Argument(pets[petIndex].Get()));
}

// --- the pets paged through ---

void PetInfo::Turn(int step) {
  // Adding the count keeps the sum from going negative: of 5 pets, a step of -1 from index 0 gives
  // 4, and a step of 1 from index 4 gives 0.
  petIndex = (petIndex + step + pets.Count()) % pets.Count();
  Press::Forget(Owner());  // a thumb resting on a button meant the previous pet
  Refresh();
}

void PetInfo::Remove(const List<Ref<TD_Pet>>& petsRemoved) {
  Ref<TD_Pet> current = pets[petIndex];
  // The copy matters if the caller passes `pets` itself, which would otherwise shrink while it is
  // walked through.
  for (const Ref<TD_Pet>& pet : petsRemoved.Copy()) pets.Remove(pet);
  if (pets.Count() == 0) return FullWindowManager::Instence()->Back();
  int index = pets.IndexOf(current);
  // A pet that stays is looked up again, since removals before it shift its index. If it went, the
  // index is kept or cut to the last: 4 becomes 3 when 4 pets are left.
  petIndex = index >= 0 ? index : std::min(petIndex, pets.Count() - 1);
  Refresh();
}

// --- what the player has ---

void PetInfo::Frame() {
  // Read anew each frame, so a change to the purse shows without a call from whoever made it.
  const GD_Role& player = *MainData::role;
  金币->SetText(GameUtil::BigNumberToString(player.money));
  钻石->SetText(GameUtil::BigNumberToString(player.FBMoney));
  粮食->SetText(GameUtil::BigNumberToString(player.goodsNum));
}

void PetInfo::Button_金币_Clicked(Node* tipsPos) {
  lastToolTips.Show(tipsPos, "UI.金币_", MainData::role->money);
}
void PetInfo::Button_粮食_Clicked(Node* tipsPos) {
  lastToolTips.Show(tipsPos, "Menu.食物", MainData::role->goodsNum);
}
void PetInfo::Button_钻石_Clicked(Node* tipsPos) {
  lastToolTips.Show(tipsPos, "UI.钻石_", MainData::role->FBMoney);
}

// The numbers are the argument ShopUI gets, so the order matters: 购买金币 is 6 and 购买钻石 is 7.
enum ShopType { 购买粮食 = 5, 购买金币, 购买钻石 };

void PetInfo::Button_充值_Clicked() {
  OpenScreen("ShopUI", 购买钻石);
}
void PetInfo::Button_购买金币_Clicked() {
  OpenScreen("ShopUI", 购买金币);
}
void PetInfo::Button_购买粮食_Clicked() {
  OpenScreen("ShopUI", 购买粮食);
}

}  // namespace game
