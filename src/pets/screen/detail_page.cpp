/*
 * Draws the detail page for the current pet: its values, skills and experience bar, with a preview
 * of what the next feeding step would bring. SetPet sends pending meals before it changes pets,
 * then Refresh redraws the page from the pet itself. RefreshAll goes through the parent instead,
 * which calls SetPet with the same pet and so ends in Refresh here.
 */
#include "pets/screen/detail_page.h"

#include "core/main_data.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "engine/widgets/toggle.h"
#include "pets/growth/effects.h"
#include "pets/growth/evolution.h"
#include "pets/growth/feeding.h"
#include "pets/growth/star_box.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetInfoPage_Detail, "PetInfoPage_Detail")

void PetInfoPage_Detail::SetPet(const Ref<TD_Pet>& shown) {
  // The request reads the pet's id from `pet`, so it has to leave while `pet` is still the old
  // one. When the same pet comes again, its meals stay pending.
  if (pet && pet != shown) Try上传喂食信息();
  pet = shown;
  Refresh();
}

void PetInfoPage_Detail::Refresh() {
  基本信息->SetData(pet);
  详细信息->SetData(pet);
  绝招说明->SetData(pet->主动技());
  被动技能列表->SetData(pet);
  ShowPart(标签_详细信息, MainData::role->Enable()->怪兽详情()->Enabled());
  bool hasPassive = pet->被动技().Count() > 0;
  // Done before the tab is hidden, as the page of a hidden tab would otherwise stay open.
  if (!hasPassive && 标签_被动技能->IsOn()) 标签_基本信息->SetOn(true);  // the group switches the other off
  ShowPart(标签_被动技能, hasPassive);
  Refresh经验();
  starLevelNew->SetData(*pet);
  Ref<SD_Pet> species = pet->Seed();
  ShowPart(obj_橙怪进化, species->is橙怪可进化());
  // The button shows for a species that can evolve, but can be pressed only once the star level
  // suffices.
  sel_橙怪进化->interactable = species->is橙怪满足星级进化条件(pet->starLevel);
}

void PetInfoPage_Detail::RefreshAll() {
  parent->Refresh();  // this page, too
}

void PetInfoPage_Detail::Refresh经验() {
  int level = pet->pLevel;
  经验值->SetText(Concat(pet->pLevelExp, "/", ExperienceOfLevel(level)));
  bool isHighest = pet->已满级();
  ShowPart(饭量, !isHighest);
  if (isHighest) {
    经验条->fillAmount = 1;
    ShowPart(经验条_里, false);
    return ShowPart(经验条_外, false);
  }
  经验条->fillAmount = PartOfLevel(pet->pLevelExp, level);
  FeedingPreview after = AfterFeeding(*pet, MealsToNextLevel(*pet));
  // A step that would lift the pet above the player's own level isn't previewed; reaching the same
  // level is allowed.
  bool isAllowed = after.level <= MainData::role->level, rises = after.level > level;
  float part = PartOfLevel(after.experience, after.level);
  ShowPart(经验条_里, isAllowed);
  ShowPart(经验条_外, isAllowed && rises);
  // If the step ends at 0.2 of the next level, the inner bar fills to 1 and the outer one shows
  // the 0.2. Without a rise only the inner one is visible.
  经验条_里->fillAmount = rises ? 1 : part;
  经验条_外->fillAmount = part;
  ShowPart(喂食, true);
  int food = 喂食所需食物数量();
  饭量->SetText(Concat(food));
  饭量->Owner().SetActive(food > 0);
}

// The previews pulse: 15 steps there, 15 back, one more at each end.
void PetInfoPage_Detail::FixedStep() {
  colorTimer += colorDir ? -1 : 1;
  if (colorTimer < 0 || colorTimer > colorTimer_Max) {
    colorTimer = std::clamp(colorTimer, 0, int(colorTimer_Max));
    colorDir = !colorDir;
  }
  float alpha = float(colorTimer) / colorTimer_Max;
  for (const Ptr<Image>& preview : {经验条_外, 经验条_里}) {
    if (preview->Owner().IsActive()) preview->colour.a = alpha;
  }
}

// The answers of both windows bring the whole pet: the server must know of its meals before.
void PetInfoPage_Detail::Button_升星_Clicked() {
  Try上传喂食信息();
  PetInfoUpStar::Show(pet, [self = Ptr<PetInfoPage_Detail>(this)] {
    if (!self) return;
    self->RefreshAll();
    self->CreateUpEff();
  });
}

void PetInfoPage_Detail::Button_橙怪进化_Clicked() {
  Try上传喂食信息();
  PetEvolutionUI::ShowAsync(pet, Handler<>(this, &PetInfoPage_Detail::RefreshAll));
}

void PetInfoPage_Detail::CreateUpEff() {
  PlayGrowth(levelEffSeed, effTrs);
}

}  // namespace game
