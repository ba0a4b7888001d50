/*
 * Shows a species' values together with its evolution stages or its offspring. Show adds the panel
 * and stores the species, and Started fills the panel from it. Dragons and species for which is橙怪
 * holds get one row for each stage; others get a copied row for each child that OffspringOf reads
 * from the breed text. IllustratedHandbookPetView2 is a smaller panel that shows the values alone.
 */
#include "pets/handbook/species_view.h"

#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(IllustratedHandbookPetView, "IllustratedHandbookPetView")
REGISTER(IllustratedHandbookPetView2, "IllustratedHandbookPetView2")
SCREEN(IllustratedHandbookPetView,
       [](const Argument& species) { IllustratedHandbookPetView::Show(species.To<Ref<SD_Pet>>()); })

constexpr auto kFloat = UIManager::PopHideViewType::上下浮动;

std::vector<int> OffspringOf(const SD_Pet& species) {
  std::vector<int> children;
  for (std::string_view entry : SplitFilled(species.breed, ';')) {
    // Takes the part before the colon: "10102:60;10105:25" gives 10102 and 10105. An entry that
    // doesn't start with a number is left out.
    if (auto id = ParseInt(Split(entry, ':')[0])) children.push_back(*id);
  }
  return children;
}

void IllustratedHandbookPetView::Show(const Ref<SD_Pet>& species) {
  Node* panel = UIManager::AddUI("UI/IllustratedHandbook/IllustratedHandbookPetView", kFloat, 0.2f);
  // Started reads petSeed, so it has to run after this assignment; without a species it leaves the
  // panel unfilled.
  if (panel) panel->Get<IllustratedHandbookPetView>()->petSeed = species;
}
void IllustratedHandbookPetView::RemoveUI() {
  UIManager::RemoveUI(&Owner(), kFloat, 0.2f);
}

void IllustratedHandbookPetView::Started() {
  if (!petSeed) return;
  petFightInfoUI->SetSeedData(petSeed);
  普通宠物和龙();
}

void IllustratedHandbookPetView::普通宠物和龙() {
  const SD_Pet& species = *petSeed;
  petInfoUI->SetData(petSeed, 0);
  bool evolves = species.IsDragon() || species.is橙怪();
  obj_龙宠物->SetActive(evolves);
  obj_普通宠物->SetActive(!evolves);
  // A species that evolves gets no offspring rows, even if its breed text names some.
  std::vector<int> children = evolves ? std::vector<int>() : OffspringOf(species);
  有后代或龙->SetActive(evolves || !children.empty());
  for (int child : children) ShowOffspring(child);
  if (!evolves) return;
  // A dragon's stages have consecutive ids.
  List<Ref<SD_Pet>> line = species.IsDragon() ? nullptr : species.is橙怪进化列表();
  // A dragon with id 2003 and age 3 starts at 2003 - 3 + 1 = 2001, so the rows look up 2001, 2002
  // and so on. For the others the row number indexes the evolution list. A row without a stage is
  // hidden.
  for (int i = 0; i < objs_龙宠物.Count(); ++i) {
    Ref<SD_Pet> stage;
    if (species.IsDragon())
      stage = MainData::sd_allseeds()->pet_map().Get(species.pId - species.age + 1 + i);
    else if (i < line.Count())
      stage = line[i];
    objs_龙宠物[i]->SetActive(bool(stage));
    if (stage) ShowStage(*objs_龙宠物[i], stage);
  }
}

// The stage that is looked at shows its figure, the others their faces.
void IllustratedHandbookPetView::ShowStage(Node& row, const Ref<SD_Pet>& stage) {
  bool isShown = stage->pId == petSeed->pId;
  auto* info = row.GetBelow<PetInfoUI>(Node::Which::All);
  // Both flags are set ahead of SetData, so that they are in place when it fills the row.
  info->is亮色底板 = info->mNameWithColor = isShown;
  info->SetData(stage, 0);
  if (Node* icon = row.FindDeep("Icon")) icon->SetActive(!isShown);
  if (Node* figure = row.FindDeep("PetShowerUI")) figure->SetActive(isShown);
}

void IllustratedHandbookPetView::ShowOffspring(int child) {
  // The template row is copied next to itself and stays as it is, so it can serve the next child
  // as well. The copy is switched on explicitly, whatever the state of the template.
  Node* row = objs_普通宠物->Copy(objs_普通宠物->Parent());
  row->SetActive(true);
  auto* info = row->GetBelow<PetInfoUI>(Node::Which::All);
  info->SetData(MainData::sd_allseeds()->pet_map().Get(child), 0);
  // Whether a child is known depends on this parent and child together. An unknown one shows the
  // question mark in place of its icon, and its name is hidden although SetData has been given the
  // species.
  bool isKnown = MainData::role->是否已经激活后代(petSeed->pId, child);
  if (Node* icon = row->FindDeep("Icon")) icon->SetActive(isKnown);
  if (Node* mark = row->FindDeep("问号")) mark->SetActive(!isKnown);
  ShowPart(info->mName, isKnown);
}

void IllustratedHandbookPetView2::Show(const Ref<SD_Pet>& species) {
  Node* panel = UIManager::AddUI("UI/IllustratedHandbook/IllustratedHandbookPetView2", kFloat, 0.2f);
  // Filled at once by SetPetSeed; unlike the larger panel, this one doesn't wait for Started.
  if (panel) panel->Get<IllustratedHandbookPetView2>()->SetPetSeed(species);
}
void IllustratedHandbookPetView2::SetPetSeed(const Ref<SD_Pet>& species) {
  petFightInfoUI->SetSeedData(species);
  petInfoUI->SetData(species, 0);
}
void IllustratedHandbookPetView2::RemoveUI() {
  UIManager::RemoveUI(&Owner(), kFloat, 0.2f);
}

}  // namespace game
