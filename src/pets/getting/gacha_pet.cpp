/*
 * Shows a new pet or new fragments in a window that fades in and lets its content grow to full
 * size. A static Show creates the panel and hands it the reply's data; SetData finds the matching
 * record of the player, and Refesh draws it and starts the growth. The base class brings in the
 * close button after the fade. A pet's window also carries a callback, which runs on closing so
 * that whatever waited for it can go on.
 */
#include "pets/getting/gacha_pet.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet.h"
#include "data/player/pet_market.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/pets.h"
#include "engine/draw/groups.h"
#include "net/request.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(LadderStarRewardPetData, "LadderStarRewardPetData")
REGISTER(PetFragmentData, "PetFragmentData")
REGISTER(GachaWindow, "GachaWindow")
REGISTER(GachaPet, "GachaPet")
REGISTER(GachaPetFragment, "GachaPetFragment")
// With the reply that brought the pet.
SCREEN(GachaPet,
       [](const Argument& reply) { GachaPet::Show(*static_cast<GameCmdContext*>(reply.AsObject()), {}); })

void GachaWindow::Frame() {
  if (!关闭按钮 || 关闭按钮->IsActiveSelf()) return;
  auto* group = Get<CanvasGroup>();
  // Without a CanvasGroup there is no fade to wait for, so the button comes at once.
  if (!group || group->alpha >= 1) 关闭按钮->SetActive(true);
}

void GachaWindow::ShowCount(const char* text, int count) {
  ShowPart(数量, count > 1);
  if (count > 1) Write(数量, Replace(Lng::GetText(text), "$0", count));
}

// --- a pet ---

void GachaPet::Show(const Ref<LadderStarRewardPetData>& won, Callback onComplete) {
  Node* panel = UIManager::AddUI("UI/Gacha/GachaPet", UIManager::PopHideViewType::Alpha变换, 0.6f);
  if (panel) panel->Get<GachaPet>()->SetData(won, std::move(onComplete));
}

// Adds a species to the comma-separated list once: 7 turns "12,30" into "12,30,7", and a second 7
// changes nothing. A list that is none stays so.
static void RememberSpecies(int pId) {
  String& once = MainData::role->myPetsOnce;
  if (!once.IsNone() && !HasPiece(once, ',', Concat(pId))) once = Concat(once, ",", pId);
}

bool GachaPet::Show(GameCmdContext& ctx, Callback onComplete) {
  BonValue won = ctx.response["newPets"];
  BonArray pets = won.AsBonArray();
  // newPets may be one document or an array. If it is neither, or the array is empty, the callback
  // runs at once, so the caller's story doesn't wait for a window that never opens.
  if (!won.IsBonDocument() && (pets.IsNone() || pets.Count() == 0)) {
    if (onComplete) onComplete();
    return false;
  }
  if (won.IsBonDocument()) {
    auto pet = BonUtil::ToObj<Ref<LadderStarRewardPetData>>(won);
    RememberSpecies(pet->pId);
    Show(pet, std::move(onComplete));
    MainData::role->TaskManager()->Progress_NewPetOnce();
    MainData::role->TaskManager()->Progress_NewPet();
    return true;
  }
  // Of an array only the first pet is shown, and this path touches neither the species list nor
  // the tasks.
  Show(BonUtil::ToObj<Ref<LadderStarRewardPetData>>(pets.At(0)), std::move(onComplete));
  return true;
}

void GachaPet::SetData(const Ref<LadderStarRewardPetData>& won, Callback complete) {
  onComplete = std::move(complete);
  data = won;
  pet = GD_Role::getMyPetByMypId(won->mypId);
  // The role may not hold this pet. A temporary one at level 1 with one star then gives the window
  // something to draw; it isn't added to the player's pets.
  if (!pet) {
    pet = New<TD_Pet>();
    pet->pId = won->pId;
    pet->petNum = won->petNum;
    pet->starLevel = 1;
    pet->pLevel = 1;
  }
  ShowPart(isNew, won->isNew == 0);
  Refesh();
  int rare = pet->Seed()->rare;
  // Rarity 4 picks the first burst and 5 the second; lower ones leave the switcher as it is.
  if (rare > 3 && switcher爆点) switcher爆点->SetIdx(rare - 4);
}

void GachaPet::Refesh() {
  petInfoUI->SetPet(pet);
  shower->SetPetSeedId(pet->pId, "stand");
  if (switcher) switcher->SetIdx(pet->Seed()->rare - 1);
  ShowCount("Main.X只", data ? data->deltaNum : 0);
  // The present scale and place are the goal of the growth, so they are read before being
  // overwritten. A call during the tween would take its halfway values as the goal.
  Vec2 size = mine_缩放节点->Scale(), place = mine_缩放节点->WorldPosition();
  mine_缩放节点->SetScale(0.2f);
  mine_缩放节点->SetWorldPosition({});
  Tween(mine_缩放节点.Get(), 0.2f).Scale(size).WorldPosition(place).Start();
}

void GachaPet::Close() {
  // The callback is emptied before it runs, so a second Close can't run it again.
  if (auto complete = std::exchange(onComplete, {})) complete();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

// --- fragments ---

void GachaPetFragment::Show(const Ref<PetFragmentData>& won) {
  Node* panel = UIManager::AddUI("UI/Gacha/GachaPetFragment", UIManager::PopHideViewType::Alpha变换, 0.6f);
  if (panel) panel->Get<GachaPetFragment>()->SetData(won);
}

void GachaPetFragment::SetData(const Ref<PetFragmentData>& won) {
  // A null here means universal fragments to Refesh, which then hides the pet's icon and shows the
  // other picture.
  petFragment = won ? MainData::role->MyPetFragments_EX().Get(won->psId) : nullptr;
  ShowCount("Main.X个", won ? won->deltaNum : 0);
  Refesh();
}

void GachaPetFragment::Refesh() {
  petFragmentInfoUI->SetData(petFragment);
  ShowPart(petFragmentInfoUI->petIcon, bool(petFragment));
  ShowPart(万能, !petFragment);
  Node& widget = petFragmentInfoUI->Owner();
  Vec2 size = widget.Scale();
  widget.SetScale(size * 0.2f);
  Tween(&widget, 0.2f).Scale(size).Start();
}

void GachaPetFragment::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

}  // namespace game
