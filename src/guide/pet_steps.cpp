// Feeding, talents, training, stars, artifacts, and offspring.
#include <algorithm>

#include "core/main_data.h"
#include "data/player/pet.h"
#include "data/player/pet_gift.h"
#include "data/player/role.h"
#include "data/rules/pets.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/pets.h"
#include "engine/widgets/button.h"
#include "guide/step.h"
#include "guide/steps.h"
#include "guide/task_util.h"
#include "pets/bag/pet_bag.h"
#include "pets/breeding/breed.h"
#include "pets/gear/artifact_page.h"
#include "pets/growth/star_up.h"
#include "pets/screen/detail_page.h"
#include "pets/talents/talent_page.h"
#include "pets/training/train_page.h"

namespace game {
namespace {

// Not a position in the bag but a switch: it asks for the pet that the bag itself proposes. Any
// other petIndex leads to the first row.
constexpr int kWorthRaising = 9;  // as petIndex

template <class Page>
Page* PageOf() {
  return TaskUtil::GetUIByNameInChild<Page>("PetInfo");
}
// That page is the one in front.
template <class Page>
GuideTest OnPage() {
  // A page may exist without being in front, so its place in the tree is tested and not just its
  // presence.
  return [](GuideTaskAction_Form&) {
    auto* screen = TaskUtil::GetUIByNameInChild<PetInfo>("PetInfo");
    Page* page = PageOf<Page>();
    return screen && page && page->Owner().IsBelow(screen->page前.Get());
  };
}

// The bag is looked up when the mark is needed, since it isn't open yet when the states are built.
GuideWork AtBagEntry(int petIndex) {
  return In(Shown("PetBag"), [=] {
    auto* bag = TaskUtil::GetUIByNameInChild<PetBag>("PetBag");
    return bag && petIndex == kWorthRaising ? bag->GetGuideItem() : FirstRow("PetBag")();
  });
}

bool HasPet(bool (*test)(const TD_Pet& pet)) {
  for (auto [id, pet] : MainData::role->mypets) {
    if (test(*pet)) return true;
  }
  return false;
}
// Pets without a seed are passed over. Anything above 1 counts as rare here.
bool HasRarePet() {
  return HasPet([](const TD_Pet& pet) { return pet.Seed() && pet.Seed()->rare > 1; });
}
// The pet that was worth raising may have been given away, or all of them.
GuideWork UnlessGone(int petIndex) {
  return [=](GuideTaskAction_Form& form) {
    bool isThere = petIndex == kWorthRaising ? HasRarePet() : MainData::role->mypets.Count() > 0;
    if (!isThere) form.Go(kEnd);
  };
}

// Compares with what NoteMoney has stored, so that must have run earlier in the same lesson. Any
// change counts, a gain as well as a payment.
GuideTest Paid() {
  return [](GuideTaskAction_Form& form) { return MainData::role->money != form.noted; };
}
void NoteMoney(GuideTaskAction_Form& form) {
  form.noted = MainData::role->money;
}

// Through the bag to a pet, unless one is shown already.
GuideStates ToPet(int petIndex, int next, GuideWork begin = {}) {
  // Takes the numbers 0 to 2, so a caller's own states must begin at 3 or higher. An open PetInfo
  // leads straight to `next`, whichever pet it shows.
  return {
      {0, "等待Shower消失", begin, {}, {{Shown("PetInfo"), next}, {Opening(), 1}}},
      {1, "打开宠物列表", {}, At("MenuView/宠物"), {{Shown("PetBag"), 2}}},
      {2, "选中宠物", {}, AtBagEntry(petIndex), {{Shown("PetInfo"), next}}},
  };
}
// The pet that this leads to: the one that is shown already, or the first in the bag.
Ref<TD_Pet> FirstPet() {
  // Null if the player has no pets, so callers must test the result.
  auto* screen = TaskUtil::GetUIByNameInChild<PetInfo>("PetInfo");
  if (screen && screen->petInfoUI->Pet()) return screen->petInfoUI->Pet();
  List<Ref<TD_Pet>> pets = MainData::role->我的怪兽Sorted(true);
  return pets.Count() > 0 ? pets[0] : nullptr;
}
// And back to the village.
void AddWayBack(GuideStates& states, int number) {
  // Takes two numbers, `number` and the one after it: 10 closes the pet's panel and 11 the bag.
  // Neither may be used elsewhere in the same lesson.
  states.push_back({number, "关闭", {}, At("PetInfo/右边/UI_按钮_关闭2"), {{Gone("PetInfo"), number + 1}}});
  states.push_back({number + 1, "关闭背包", {}, At("PetBag/回"), {{Gone("PetBag"), kEnd}}});
}

}  // namespace

GuideStep GuideTaskAction_FeedPet(bool onlyShow, int petIndex, int tagetLevel) {
  // Null while the page is closed or has no pet, so all the tests below check it first.
  auto shown = []() -> TD_Pet* {
    auto* page = PageOf<PetInfoPage_Detail>();
    return page ? page->pet.Get() : nullptr;
  };
  // Runs on each entry to state 6 or 7, so a meal is measured against the value just before it.
  auto note = [=](GuideTaskAction_Form& form) { form.noted = shown() ? shown()->pLevelExp : 0; };
  auto isLevel = [=](int level) {
    return [=](GuideTaskAction_Form&) { return shown() && shown()->pLevel >= level; };
  };
  // Tests for a difference and not for a rise, so that a level gained counts even if the
  // experience starts again from a lower number.
  auto hasEaten = [=](GuideTaskAction_Form& form) { return shown() && shown()->pLevelExp != form.noted; };
  // With a target of 5, a pet at level 5 still gets one meal: state 6 lets it pass only from level
  // 6 on, and state 7 then stops at 5. State 7 leads back to itself after each meal. An InfoBox
  // ends the feeding at any time, and `onlyShow` goes from the bag straight to 10.
  GuideStates states{
      {0, "等待Shower消失", UnlessGone(petIndex), {}, {{Opening(false), 1}}},
      {1, "打开怪兽空间", {}, At("MenuView/宠物"), {{Shown("PetBag"), onlyShow ? 10 : 3}}},
      {3, "选中宠物", {}, AtBagEntry(petIndex), {{Shown("PetInfo"), 6}}},
      // At least one meal, whatever its level.
      {6,
       "选中喂食第一口",
       note,
       At("PetInfo/喂食"),
       {{Shown("InfoBox"), 10}, {isLevel(tagetLevel + 1), 10}, {hasEaten, 7}}},
      {7,
       "选中喂食",
       note,
       At("PetInfo/喂食"),
       {{Shown("InfoBox"), 10}, {isLevel(tagetLevel), 10}, {hasEaten, 7}}},
  };
  // The page stays open, and would tell the server of the meals only when it closes.
  auto send = [](GuideTaskAction_Form&) {
    if (auto* page = PageOf<PetInfoPage_Detail>()) page->Try上传喂食信息();
  };
  // For the pet worth raising the panel stays open, so a following lesson that uses ToPet can skip
  // the bag. The meals are then sent here. In the other case the panel and the bag are closed.
  if (petIndex == kWorthRaising)
    states.push_back({10, "关闭", send, {}, {{Always(), kEnd}}});
  else
    AddWayBack(states, 10);
  return New<GuideTaskAction>(std::move(states));
}

GuideStep GuideTaskAction_TianFu(int petIndex, int tianFuType, int tagetLevel) {
  using GiftType = TD_Pet::GiftType;
  // Indexed by the number of the GiftType and used as names of nodes under "PetInfo/六", so the
  // order must match that enum.
  constexpr const char* kTalents[] = {"生命", "攻击", "普防", "绝攻", "绝防", "法防"};
  auto isChosen = [](int talent) {
    return [=](GuideTaskAction_Form&) {
      auto* page = PageOf<PetInfoPage_Tianfu>();
      return page && int(page->当前天赋类型) == talent;
    };
  };
  // Raised far enough, or as far as the player can.
  auto isRaised = [=](GuideTaskAction_Form& form) {
    auto* page = PageOf<PetInfoPage_Tianfu>();
    if (!page || !page->pet) return false;
    GiftType talent = page->当前天赋类型;
    Ref<TD_PetGift> gift = page->pet->GetGift(talent);
    // Besides the level that was asked for, all that could keep the button from working counts as
    // done: too little gold, no such gift, a disabled button or an open box. Otherwise the lesson
    // would wait for a raise that can't come.
    return page->pet->GetGift升级花费(talent) > MainData::role->money || !gift || gift->Level >= tagetLevel ||
           !page->升级->IsInteractable() || Shown("InfoBox")(form) || Shown("MessageBox")(form);
  };
  GuideStates states = ToPet(petIndex, 6, UnlessGone(petIndex));
  states.push_back({6, "打开天赋界面", {}, At("PetInfo/右边/天赋"), {{OnPage<PetInfoPage_Tianfu>(), 7}}});
  auto atRaise = At("PetInfo/当前天赋/升级", OnPage<PetInfoPage_Tianfu>());
  int number = 7;
  // Each talent takes two states, one to choose it and one to raise it: 7 and 8, 9 and 10, 11 and
  // 12. The way back then gets 13 and 14. A talent that has its level already passes through at
  // once.
  for (int talent : {tianFuType, int(GiftType::攻击), int(GiftType::普防)}) {
    auto at = At(Concat("PetInfo/六/", kTalents[talent]), OnPage<PetInfoPage_Tianfu>());
    states.push_back({number, "选中指定天赋", {}, at, {{isChosen(talent), number + 1}}});
    states.push_back({number + 1, "点击升级", {}, atRaise, {{isRaised, number + 2}}});
    number += 2;
  }
  AddWayBack(states, number);
  auto step = New<GuideTaskAction>(std::move(states));
  // The sum over all the pet's talents, so a raise of any of them shows as progress. It is 0 while
  // the page is closed.
  step->progress = [] {
    auto* page = PageOf<PetInfoPage_Tianfu>();
    int levels = 0;
    if (page && page->pet) {
      for (auto [name, talent] : page->pet->petGift) levels += talent->Level;
    }
    return levels;
  };
  return step;
}

GuideStep GuideTaskAction_Train(int trainIndex) {
  auto teach = [](GuideTaskAction_Form&) {
    if (auto* page = PageOf<PetInfoPage_Train>()) page->Set是教学(true);
  };
  // The gold is noted in the very first state, for Paid to compare with in state 5.
  GuideStates states = ToPet(0, 4, NoteMoney);
  // These follow the states 0 to 2 of ToPet. Index 0 takes 5 and 6, the plain training; any other
  // takes 7 and 8. In 7 an unsaved result is tested before the tick, because it leads to 9, where
  // the player settles it and comes back to 7.
  const GuideStates more{
      {4,
       "打开培养界面",
       {},
       At("PetInfo/右边/培养"),
       {{OnPage<PetInfoPage_Train>(), trainIndex == 0 ? 5 : 7}}},
      // A question about a loss or about gold is for the player to answer.
      {5,
       "选中培养按钮",
       {},
       At("pet_Page_Train_主板/培养"),
       {{Shown("InfoBox"), kEnd},
        {Shown("MessageBox"), kEnd},
        {Paid(), 6},
        {Shown("pet_Page_Train_主板/保存"), 6}}},
      {6,
       "选中保存按钮",
       {},
       At("pet_Page_Train_主板/保存"),
       {{Shown("InfoBox"), kEnd}, {Shown("MessageBox"), kEnd}}},
      {7,
       "选中至尊培养",
       teach,
       At("pet_Page_Train_主板/至尊培养/点选"),
       {{Shown("pet_Page_Train_主板/保存"), 9}, {Shown("pet_Page_Train_主板/至尊培养/点选/checked"), 8}}},
      // The player may save or leave what an earlier roll has offered; only then comes the next.
      {9, "上次的结果", {}, Everywhere("pet_Page_Train_主板"), {{Gone("pet_Page_Train_主板/保存"), 7}}},
      {8, "选中培养按钮至尊", {}, At("pet_Page_Train_主板/培养"), {{Shown("InfoBox"), kEnd}}},
  };
  states.insert(states.end(), more.begin(), more.end());
  auto step = New<GuideTaskAction>(std::move(states));
  step->removed = [] {
    for (auto* page : TaskUtil::GetAll<PetInfoPage_Train>()) page->Set是教学(false);
  };
  // The last entry of the price list. As a constant it needs no capture in the lambda below.
  constexpr int kPrice = *std::rbegin(PetRules::kTrainingDiamonds);  // of the best one
  step->isReady = [=] {
    // The best training is paid in diamonds, the plain one in gold, and its price depends on the
    // pet. That is why the first pet is looked up here, the one ToPet will lead to.
    if (trainIndex != 0) return MainData::role->FBMoney >= kPrice;
    Ref<TD_Pet> pet = FirstPet();
    return pet && MainData::role->money >= pet->TrainGold();
  };
  return step;
}

GuideStep GuideTaskAction_UpStar() {
  // One pet with two stars shows that the player knows how, so the lesson ends in its first state.
  auto hasRisen = [] { return HasPet([](const TD_Pet& pet) { return pet.starLevel >= 2; }); };
  auto begin = [=](GuideTaskAction_Form& form) {
    if (hasRisen()) form.Go(kEnd);
  };
  // A cost of 0 or less means that the pet can't have another star. The test captures nothing, so
  // it can be passed to HasPet as a function pointer.
  constexpr auto kCanRise = [](const TD_Pet& pet) { return pet.Get升星怪兽花费() > 0 && CanPayStar(pet); };
  // The first pet that can have another star, on its page of the bag.
  auto atPet = In(Shown("PetBag"), [=]() -> Node* {
    auto* bag = TaskUtil::GetUIByNameInChild<PetBag>("PetBag");
    if (!bag) return nullptr;
    // Goes through the whole list behind the grid, since the pet may be on a page that isn't
    // shown; TurnTo then brings up its row.
    const DataSource& pets = bag->gridPageView_我的->GetDataSource();
    for (int i = 0; i < pets.Count(); ++i) {
      auto* item = As<PetBagItem>(pets[i]);
      if (kCanRise(*item->pet)) return bag->gridPageView_我的->TurnTo(item);
    }
    return nullptr;
  });
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Opening(), 1}}},
      {1, "打开宠物列表", {}, At("MenuView/宠物"), {{Shown("PetBag"), 2}}},
      {2, "选中宠物", {}, atPet, {{Shown("PetInfo"), 3}}},
      {3, "怪兽升星", {}, At("PetInfo/融合"), {{Shown("PetInfoUpStar"), 4}}},
      {4, "确认升星", {}, At("PetInfoUpStar/升星"), {{Gone("PetInfoUpStar"), kEnd}}},
  });
  step->isReady = [=] {
    // While a new pet is being looked at, the lesson holds back, even if one could rise.
    bool isLookedAt = TaskUtil::GetUIActive("GachaPet");  // a new pet
    return !isLookedAt && (hasRisen() || HasPet(kCanRise));
  };
  return step;
}

GuideStep GuideTaskAction_ArtifactActivation() {
  // Only artifacts that no pet wears are in the list.
  auto toWake = []() -> Ref<TD_Artifact> {
    for (const Ref<TD_Artifact>& artifact : MainData::role->空闲神器()) {
      if (artifact->BId == 0) return artifact;
    }
    return {};
  };
  // Artifact and cell are looked up anew each time the mark is placed, because the page and its
  // cells exist only once it has been opened. Null means that there is nothing to point at for
  // now.
  auto atArtifact = In(OnPage<PetInfoPage_Artifact>(), [=]() -> Node* {
    auto* page = PageOf<PetInfoPage_Artifact>();
    Ref<TD_Artifact> artifact = toWake();
    if (!page || !artifact) return nullptr;
    for (const Ref<ArtifactItem>& cell : page->Get空闲神器()) {
      if (cell->artifact == artifact) return page->神器列表->TurnTo(cell.Get());
    }
    return nullptr;
  });
  // Lets state 4 end if the last sleeping artifact has been woken or put on a pet in the meantime.
  auto isNoneLeft = [=](GuideTaskAction_Form&) { return !toWake(); };
  GuideStates states = ToPet(0, 3);
  const GuideStates more{
      {3, "打开神器界面", {}, At("PetInfo/右边/神器"), {{OnPage<PetInfoPage_Artifact>(), 4}}},
      {4, "点击神器", {}, atArtifact, {{Shown("RefineBox"), 5}, {isNoneLeft, kEnd}}},
      {5, "点击激活", {}, At("RefineBox/激活1"), {{Shown("MessageBox"), kEnd}}},
  };
  states.insert(states.end(), more.begin(), more.end());
  auto step = New<GuideTaskAction>(std::move(states));
  // The lesson waits until there is an idle artifact with a BId of 0, the same test that chooses
  // what to mark.
  step->isReady = [=] { return bool(toWake()); };
  return step;
}

// --- offspring ---

// A player who has hatched an egg knows how, whatever came out of it.
static bool KnowsOffspring() {
  return HasRarePet() || MainData::role->BreedChildrenInfos().Count() > 0;
}

// Each cell adds 1 or 0. Without a nest the sum is 0.
static int CountEggs() {
  int eggs = 0;
  if (const Ref<TD_Breed>& nest = MainData::role->myBreed) {
    for (const Ref<BreedCellItem>& cell : nest->BreedCellItems()) eggs += cell->hasEgg;
  }
  return eggs;
}
// An egg that lies there already is enough; otherwise a pair is needed, so at least two pets must
// be able to breed.
static bool CanHaveEgg() {
  return CountEggs() > 0 || Breed::WhoCanBreed().Count() > 1;
}

GuideStep GuideTaskAction_Breed() {
  auto screen = [] { return TaskUtil::GetUIByNameInChild<Breed>("Breed"); };
  auto hasEgg = [=](GuideTaskAction_Form&) { return screen() && screen()->第一蛋位有蛋(); };
  // A closed screen counts as played, or state 7 would wait for an animation that is no longer
  // there.
  auto hasPlayed = [=](GuideTaskAction_Form&) {
    return !screen() || !screen()->繁殖动画->Owner().IsActiveSelf();
  };
  auto hasParents = [=](GuideTaskAction_Form&) { return screen() && screen()->父母.Count() > 1; };
  auto begin = [=](GuideTaskAction_Form& form) {
    // Nothing to teach, or no way to do it: an egg in the first place, offspring known, no pair
    // and no egg, or a new pet on view. The rest start from the building.
    bool isOver = hasEgg(form) || KnowsOffspring() || !CanHaveEgg() || Shown("GachaPet")(form);
    isOver ? form.Go(kEnd) : Focus(Building_繁殖中心)(form);
  };
  // State 3 lists its exits from the furthest progress to the least, for the open screen alone
  // would fit all three: with an egg the lesson ends, with both parents chosen it goes to
  // hatching, otherwise to the drag.
  GuideStates states{
      {1, "等待Shower消失", begin, {}, {{Opening(false), 2}}},
      ChooseBuilding(2, Building_繁殖中心, 3, 1),
      {3, "选中设置", {}, AtMenu("fzzx繁殖中心"), {{hasEgg, kEnd}, {hasParents, 6}, {Shown("Breed"), 4}}},
      {6, "孵化", {}, At("Breed/孵化/UI_按钮_绿l"), {{hasEgg, 7}}},
      {7, "繁殖动画", {}, Everywhere(), {{hasPlayed, kEnd}}},
  };
  // The drag begins at 4 and is done when two parents are chosen. State 6 then follows, the same
  // one that a player with parents already chosen reaches directly.
  AddDrag(states, 4,
          {"Breed", FirstRow("Breed/父代列表"), Control("Breed/中间"), Control("Breed/草地"), hasParents}, 6);
  auto step = New<GuideTaskAction>(std::move(states), 1);
  // Passes for a player who knows offspring, although there may be no pair, because the first
  // state then ends the lesson.
  step->canFollow = [] { return KnowsOffspring() || CanHaveEgg(); };
  return step;
}

// Only the wait for the very first egg can be ended for free.
static bool CanHatch() {
  const Ref<TD_Breed>& nest = MainData::role->myBreed;
  // With a single egg, or none, there is no wait. From two eggs on, the one in the first cell must
  // be within the free time, unless the player knows offspring already.
  if (!nest || KnowsOffspring() || CountEggs() < 2) return true;
  return nest->BreedCellItems()[0]->孵化剩余时间() <= MainData::sd_allseeds()->freeCDTime();
}

GuideStep GuideTaskAction_BreedEgg(int step) {
  auto begin = [](GuideTaskAction_Form& form) {
    // Runs again whenever state 11 leads back to 0, so a closed animation doesn't send the player
    // to an egg that has gone.
    if (Shown("GachaPet")(form) || KnowsOffspring() || CountEggs() == 0) return form.Go(kEnd);
    if (auto* screen = TaskUtil::GetUIByNameInChild<Breed>("Breed")) screen->is教学 = true;
  };
  auto atEgg = In(Shown("Breed"), FirstRow("Breed/孵化所"));
  // An egg that is ripe hatches with the first tap.
  GuideTest isOver = [=](GuideTaskAction_Form& form) {
    return Shown("GachaPet")(form) || (step == 0 && Shown("InfoBox")(form));
  };
  auto action = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Always(), 7}}},
      {7, "点击蛋", {}, atEgg, {{isOver, kEnd}, {Shown("BreedAnim"), 11}}},
      {11, "点击蛋2", {}, At("BreedAnim/rect_蛋"), {{isOver, kEnd}, {Gone("BreedAnim"), 0}}},
  });
  action->isReady = CanHatch;
  // The flag was set on the open screen in the first state. It is cleared on all of them, however
  // the step ended.
  action->removed = [] {
    for (auto* screen : TaskUtil::GetAll<Breed>()) screen->is教学 = false;
  };
  return action;
}

// Three ways in: a new pet on view is confirmed first and the nest closed after it, an open nest
// is just closed, and with neither the lesson ends at once.
GuideStep GuideTaskAction_BreedEnd() {
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", {}, {}, {{Shown("GachaPet"), 2}, {Shown("Breed"), 20}, {Always(), kEnd}}},
      {2, "点击确认", {}, At("GachaPet/关闭按钮"), {{Gone("GachaPet"), 20}}},
      {20, "关闭", {}, At("Breed/UI_按钮_关闭2"), {{Gone("Breed"), kEnd}}},
  });
}

}  // namespace game
