/*
 * Opens three small panels over the formation window. The box for a standing pet keeps the pet,
 * the list to page through and a callback, since its buttons need them after Show has returned.
 * The box for an idle pet only displays it, and the third takes no data. All share one way to open
 * and the same movement when they close.
 */
#include "dungeons/formation/pet_boxes.h"

#include "pets/screen/pet_screen.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(Buzhen_BuzhenMonsterMessage, "Buzhen_BuzhenMonsterMessage")
REGISTER(Buzhen_IdleMonsterMessage, "Buzhen_IdleMonsterMessage")
REGISTER(Buzhen_Info, "Buzhen_Info")
SCREEN(Buzhen_IdleMonsterMessage,
       [](const Argument& pet) { Buzhen_IdleMonsterMessage::Show(As<TD_Pet>(pet.AsObject())); })

static constexpr auto kMove = UIManager::PopHideViewType::上下浮动;

// Gives null if no panel was added, so callers that fill the box test it first.
template <class Box>
static Box* Open(std::string_view path) {
  Node* panel = UIManager::AddUI(path, kMove, 0.2f);
  return panel ? panel->Get<Box>() : nullptr;
}

// --- in the formation ---

void Buzhen_BuzhenMonsterMessage::Show(const Ref<TD_Pet>& shown, ChangePet leave,
                                       const List<Ref<TD_Pet>>& all) {
  auto* box = Open<Buzhen_BuzhenMonsterMessage>("UI/BuZhen/Buzhen_BuzhenMonsterMessage");
  if (box) box->SetData(shown, std::move(leave), all);
}

void Buzhen_BuzhenMonsterMessage::SetData(const Ref<TD_Pet>& shown, ChangePet leave,
                                          const List<Ref<TD_Pet>>& all) {
  pet = shown;
  pets = all;
  onClick = std::move(leave);
  petInfoUI->SetPet(pet);
  petFightInfoUI->SetData(pet);
}

void Buzhen_BuzhenMonsterMessage::详情() {
  if (pet && pets) PetInfo::ShowAsync(pet, pets, PetInfo::PageType::none);
  RemoveUI();
}

void Buzhen_BuzhenMonsterMessage::下阵() {
  // The window's callback may refuse, as it does for the last pet; the box closes all the same.
  if (pet && onClick) onClick(pet);
  RemoveUI();
}

void Buzhen_BuzhenMonsterMessage::RemoveUI() {
  UIManager::RemoveUI(&Owner(), kMove, 0.2f);
}

// --- idle ---

void Buzhen_IdleMonsterMessage::Show(const Ref<TD_Pet>& pet) {
  // Without a pet no panel is added, which also covers a screen argument that holds none.
  auto* box = pet ? Open<Buzhen_IdleMonsterMessage>("UI/BuZhen/Buzhen_IdleMonsterMessage") : nullptr;
  if (box) box->SetData(pet);
}

void Buzhen_IdleMonsterMessage::SetData(const Ref<TD_Pet>& pet) {
  petInfoUI->SetPet(pet);
  petFightInfoUI->SetData(pet);
}

void Buzhen_IdleMonsterMessage::RemoveUI() {
  UIManager::RemoveUI(&Owner(), kMove, 0.2f);
}

// --- what places mean ---

void Buzhen_Info::Show() {
  Open<Buzhen_Info>("UI/BuZhen/Buzhen_Info");
}
void Buzhen_Info::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), kMove, 0.2f);
}

}  // namespace game
