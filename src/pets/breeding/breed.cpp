/*
 * Runs the hatchery screen around 父母, the chosen parents, which live in memory and, as ids, in the
 * game save. Choosing or removing one saves the ids and rebuilds the lists by Refresh. Breeding
 * goes by way of the server: its answer puts the egg into the role's record and starts the
 * animation, whose end refreshes the lists. The glow runs by itself in Frame, steered by
 * targetAlpha, oldAlpha and dtime, which the claiming of an egg sets too.
 */
#include "pets/breeding/breed.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/player/guide_mission.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/rules/hatchery.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/pets.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "pets/breeding/parents.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

REGISTER(Breed, "Breed")
SCREEN(Breed, [](const Argument&) { Breed::ShowAsync(); })

constexpr int kParents = 2;
using HatcheryRules::kFullBlessing;

void Breed::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/Breed/Breed");
}

void Breed::Started() {
  Ref<TD_Building> house = BuildingManager::GetGDBuildingFirstByBid(Building_繁殖中心);
  String level = house ? GameUtil::多语言替换X级(Concat(house->bLevel)) : String("");
  text_Title->SetText(Concat(Lng::GetText("UI.孵化所"), " ", level));
  // Must come before Refresh, which draws 父母 and leaves their species out of the candidates.
  LoadParentData();
  Refresh(1);
}

void Breed::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void Breed::Btn_Tips() {
  MessageBox::Show(Lng::GetText("UI.信息"), Lng::GetText("UI.孵化所祝福值说明"), {});
}

bool Breed::第一蛋位有蛋() const {
  return MainData::role->myBreed && MainData::role->myBreed->status1 != 0;
}

// --- the lists ---

void Breed::Refresh(int reLuck) {
  蛋列表->SetDataSource(GetDataSource蛋());
  父母列表->SetDataSource(父母);
  父代列表->SetDataSource(GetDataSource父代());
  蛋列表->Refresh();
  父母列表->Refresh();
  父代列表->Refresh();
  提示->SetText(父母.Count() == kParents ? Lng::GetText("Breed.可以开始繁殖") : Lng::GetText("Breed.提示"));
  // With another value the bar keeps its old reading, so that a claim can change it later, when
  // its effect has played.
  if (reLuck == 1) Refresh祝福值();
}

List<Ref<BreedCellItem>> Breed::GetDataSource蛋() const {
  const Ref<TD_Breed>& record = MainData::role->myBreed;
  return record ? record->BreedCellItems() : nullptr;
}

static bool HasSpecies(const List<Ref<TD_Pet>>& pets, int species) {
  for (const Ref<TD_Pet>& pet : pets) {
    if (pet->pId == species) return true;
  }
  return false;
}

List<Ref<TD_Pet>> Breed::WhoCanBreed() {
  const Ref<SD_Breed>& table = MainData::sd_allseeds()->Breed();
  const Ref<TD_Breed>& record = MainData::role->myBreed;
  // The breeding level picks the highest rarity allowed. Without a record the level counts as 0,
  // and without a table the limit is 0.
  int highest = table ? table->breedLv.Get(record ? record->bLv : 0) : 0;
  auto candidates = List<Ref<TD_Pet>>::NewEmpty();
  for (const Ref<TD_Pet>& pet : MainData::role->我的怪兽()) {
    Ref<SD_Pet> species = pet->Seed();
    bool canBreed = species->rare <= highest && !species->breed.IsEmpty();
    // Of several pets of one species, the first in the role's list stands for them all.
    if (canBreed && !HasSpecies(candidates, pet->pId)) candidates.Add(pet);
  }
  return candidates;
}

List<Ref<TD_Pet>> Breed::GetDataSource父代() const {
  auto candidates = List<Ref<TD_Pet>>::NewEmpty();
  for (const Ref<TD_Pet>& pet : WhoCanBreed()) {
    // Compares species, not pets, so choosing one parent takes its whole species off the list.
    if (!HasSpecies(父母, pet->pId)) candidates.Add(pet);
  }
  candidates.Sort([](const auto& a, const auto& b) { return GameUtil::PetCompare_孵化所(a, b) < 0; });
  return candidates;
}

// --- the parents ---

bool Breed::父代上场(const Ref<TD_Pet>& pet) {
  if (父母.Count() >= kParents) {
    InfoBox::Notice(Lng::GetText("Breed.没有空位"));
    return false;
  }
  父母.Add(pet);
  SaveParentData();
  Refresh(1);
  return true;
}

void Breed::父代下场(const Ref<TD_Pet>& pet) {
  父母.Remove(pet);
  SaveParentData();
  Refresh(1);
}

void Breed::BreedParent_Clicked(const Ref<TD_Pet>& pet) {
  BreedParentInfoBox::Show(this, pet);
}

// Pets 12 and 30 are saved as "12,30", in the order of choice; no parents give an empty text.
void Breed::SaveParentData() const {
  std::string ids;
  for (const Ref<TD_Pet>& pet : 父母) ids += Concat(ids.empty() ? "" : ",", pet->mypId);
  MainData::gameSave()->孵化所父母mypId = ids;
  MainData::gameSave()->Save();
}

void Breed::LoadParentData() {
  for (int mypId : SplitInts(MainData::gameSave()->孵化所父母mypId, ',')) {
    // An id that finds no pet is skipped, and nothing beyond kParents is taken in.
    if (Ref<TD_Pet> pet = GD_Role::getMyPetByMypId(mypId); pet && 父母.Count() < kParents) 父母.Add(pet);
  }
}

void Breed::Button_繁殖_Clicked() {
  if (Input::IsDoubleTap(0.5f)) return;  // the first one chose a parent
  // The animation's node is active from PlayBreeding until the end of the run, so a tap in between
  // asks for no second egg.
  if (繁殖动画->Owner().IsActiveSelf()) return;
  const Ref<TD_Breed>& record = MainData::role->myBreed;
  if (父母.Count() < kParents) {
    InfoBox::Notice(Lng::GetText("Breed.必须选择两只怪兽"));
    return;
  }
  if (!record || !record->HasCellOpenedWithoutEgg()) {
    InfoBox::Notice(Lng::GetText("Breed.没有空位"));
    return;
  }
  int cell = record->FirstCellOpenedWithoutEggIndex();
  // The record belongs to the role, so it gets the egg even if the screen has gone by then; only
  // the animation needs self.
  auto laid = [self = Ptr<Breed>(this), cell](GameCmdContext& ctx) {
    MainData::role->myBreed->SetEgg(cell, ctx.response["pId"].AsInt());
    if (self) self->PlayBreeding();
  };
  // The server counts places from 1: cell 0 is sent as 1, while the record above keeps the index
  // from 0.
  Ask(New<UL_villagecp_breed_breed>(cell + 1, 父母[0]->mypId, 父母[1]->mypId, MainData::ServerTimeInt(),
                                    GetCurGuideMID()),
      laid);
}

void Breed::PlayBreeding() {
  繁殖动画->Owner().SetActive(true);
  // Drops a handler left from a run that didn't finish, so that the end is handled once.
  繁殖动画->finished.Clear();
  繁殖动画->finished.Add({this, [this] {
                            繁殖动画->finished.Clear();
                            繁殖动画->Owner().SetActive(false);
                            Refresh(1);
                          }});
  繁殖动画->Play(0, false);
}

// --- the blessing ---

int Breed::luckVal() const {
  return MainData::role->myLuck.Get("breed");
}

void Breed::Refresh祝福值() {
  // The cast makes it a fraction: 25 of 100 sets the bar to 0.25.
  scrollBarUI_祝福值->SetValue(float(luckVal()) / kFullBlessing);
  text_祝福值->SetText(Concat(Lng::GetText("UI.祝福值_"), luckVal(), "/", kFullBlessing));
}

// The glow fades in and out: once after an adoption, all the time while the blessing is full.
void Breed::Frame() {
  if (targetAlpha != oldAlpha) {
    // A whole fade takes dtime seconds: at 0.3 and a frame of 0.03 seconds the step is 0.1. The
    // clamps below land exactly on the target, which is 0 or 1, so the comparison of the two
    // floats does become equal.
    float step = Clock::Delta() / dtime;
    oldAlpha =
        targetAlpha > oldAlpha ? std::min(targetAlpha, oldAlpha + step) : std::max(0.f, oldAlpha - step);
    image_祝福值光->colour = {1, 1, 1, oldAlpha};
  } else if (targetAlpha > 0) {
    // The top is reached, so the glow turns back; this makes one flash out of a single targetAlpha
    // = 1.
    targetAlpha = 0;
  }
  // From here on the blessing is full. The target swaps whenever it is reached, 1 to 0 and 0 to 1,
  // so the glow keeps pulsing, a second each way. dtime stays at 1 until the next claim sets it
  // back.
  if (luckVal() != kFullBlessing) return;
  dtime = 1;
  if (targetAlpha == oldAlpha) targetAlpha = oldAlpha > 0 ? 0.f : 1.f;
}

}  // namespace game
