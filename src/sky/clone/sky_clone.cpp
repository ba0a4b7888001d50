/*
 * Shows the clone recipes in a list and one of them in detail, and sends the request to clone.
 * Started builds the recipes from the seed rows and opens the first; a chosen row arrives in
 * Refresh, which hands its recipe to ShowRecipe. ShowRecipe fills in what is fixed for a recipe,
 * then UpdateView writes what depends on the player's holdings. After a successful request only
 * UpdateView and the rows are refreshed, since the shown recipe is still the same.
 */
#include "sky/clone/sky_clone.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/pet.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/dragons.h"
#include "data/seeds/pets.h"
#include "engine/draw/rich_text.h"
#include "engine/input/press.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "pets/getting/gacha_pet.h"
#include "pets/handbook/species_view.h"
#include "res/icons.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(SkyCloneListItem, "SkyCloneListItem")
REGISTER(SkyClonePetInfo, "SkyClonePetInfo")
REGISTER(SkyClone, "SkyClone")
SCREEN(SkyClone, [](const Argument&) { SkyClone::Show({}); })

static Ref<SD_Pet> SpeciesOf(int species) {
  return MainData::sd_allseeds()->pet_map().Get(species);
}

// --- opening ---

void SkyClone::Show(std::function<void()> onComplete) {
  // The callback is attached only when the panel was created; otherwise it is dropped without
  // being called.
  if (Node* panel = UIManager::AddUI("UI/Sky/SkyClone", UIManager::PopHideViewType::上下浮动))
    panel->Get<SkyClone>()->onComplete = std::move(onComplete);
}

void SkyClone::OnClose() {
  if (onComplete) onComplete();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void SkyClone::Help() {
  MessageBox::Show(Lng::GetText("Sky.4克隆所"), Lng::GetText("Sky.克隆所帮助"), MessageBox::Callback());
}

void SkyClone::Started() {
  for (const auto& row : MainData::sd_allseeds()->dragon_clone()) clones.Add(New<SkyCloneData>(*row));
  clones.Sort([](const Ref<SkyCloneData>& a, const Ref<SkyCloneData>& b) {
    bool canMakeA = a->isActivated(), canMakeB = b->isActivated();
    // Recipes that can be made come first, then the cheaper ones: makeable at 50, makeable at 80,
    // not makeable at 10. The order is set once here; a later refresh of the rows does not sort
    // again.
    return canMakeA != canMakeB ? canMakeA : a->Gold < b->Gold;
  });
  listView->SetDataSource(clones);
  if (clones.Count() > 0) ShowRecipe(clones[0]);
}

// --- the recipes ---

Ref<SD_Pet> SkyClone::GetShowPet(int species) {
  // Asks for step 1 before step 2, so the first form found wins; without either, the plain species
  // is shown.
  for (int step : {1, 2}) {
    if (Ref<SD_Pet> owned = GameUtil::HasPet(species, step)) return owned;
  }
  return SpeciesOf(species);
}

void SkyCloneListItem::Refresh() {
  petInfoUI->SetData(SkyClone::GetShowPet(data->pId), 0);
  select->interactable = data->isActivated();
}

void SkyClone::Refresh(SkyCloneListItem* item) {
  ShowRecipe(As<SkyCloneData>(item->Data()));
}

static void ShowMaterial(int id, const Ptr<Text>& name, const Ptr<Image>& icon) {
  name->SetText(MainData::GetIdentifyName(id));
  Ref<Sprite> picture = ResLoad::LoadGiftStuffIcon(id);
  // Without a picture the icon's node is hidden, so the image of the previous recipe cannot stay
  // on screen.
  icon->Owner().SetActive(bool(picture));
  icon->SetPicture(picture);
}

void SkyClone::ShowRecipe(const Ref<SkyCloneData>& recipe) {
  // Choosing the shown recipe again does nothing, so new holdings have to be shown through
  // UpdateView.
  if (!recipe || recipe == data) return;
  Press::Forget(Owner());  // a thumb resting on the button meant the previous one
  data = recipe;
  Ref<SD_Pet> product = GetShowPet(data->pId);
  合成怪兽->SetData(product, 0);
  petFightInfoUI->SetSeedData(product);
  配方怪兽A->SetData(SpeciesOf(data->pId1), 0);
  配方怪兽B->SetData(SpeciesOf(data->pId2), 0);
  ShowMaterial(data->gId1, text材料名A, icon材料A);
  ShowMaterial(data->gId2, text材料名B, icon材料B);
  selectable_配方怪兽A->interactable = data->is有父兽();
  selectable_配方怪兽B->interactable = data->is有母兽();
  UpdateView();
}

static void WriteNeed(const Ptr<Text>& text, const String& need, bool isMet) {
  text->SetText(need);
  text->colour = ToneOf(isMet ? Colour{0, 1, 0} : Colour{1, 0, 0}, Colour::FromRgba(0x5b3a1aff));
}

// Needs data to be set; ShowRecipe assigns it before calling this, and Btn_克隆 returns early
// without it.
void SkyClone::UpdateView() {
  const GD_Role& me = *MainData::role;
  WriteNeed(金币消耗,
            Concat(GameUtil::BigNumberToString(data->Price()), "/", GameUtil::BigNumberToString(me.money)),
            data->is有钱());
  WriteNeed(text材料数量A, Concat(data->gCount1, "/", me.GetStuffCount(data->gId1)), data->is有材料1());
  WriteNeed(text材料数量B, Concat(data->gCount2, "/", me.GetStuffCount(data->gId2)), data->is有材料2());
  button克隆->interactable = data->isActivated();
}

// --- buttons ---

void SkyClone::Btn_克隆() {
  if (!data) return;
  // The request carries only the id of the product; the parents and materials are not sent.
  Ask(this, New<UL_villagecp_dragon_clone>(data->pId), [this](GameCmdContext& ctx) {
    // One clone can use up what other recipes need, so the button and every row's isActivated are
    // worked out again.
    UpdateView();
    listView->Refresh();
    // GachaPet takes the new pet from the answer; when it shows nothing, the player gets the
    // notice instead.
    if (!GachaPet::Show(ctx, {})) InfoBox::Notice(Lng::GetText("Dragon.克隆失败"));
  });
}

static void OpenHandbook(int species) {
  IllustratedHandbookPetView2::Show(SpeciesOf(species));
}
void SkyClone::Btn_克隆后的宠物() {
  if (data) OpenHandbook(data->pId);
}
void SkyClone::Btn_宠物A() {
  if (data) OpenHandbook(data->pId1);
}
void SkyClone::Btn_宠物B() {
  if (data) OpenHandbook(data->pId2);
}

}  // namespace game
