/*
 * Draws the rows of the two lists and moves pets between them by dragging. The dragged row puts
 * its item into `data`; the row it is dropped on checks both items, changes its own list, leaves
 * its former item in `swapData` and marks the event used. The dragged row then changes the other
 * list in OnEndDrag. An exchange between the lists is thus done in two halves, and the drop must
 * come before the end of the drag. Two places change within the drop alone.
 */
#include "dungeons/formation/cells.h"

#include "core/text_util.h"
#include "data/seeds/pets.h"
#include "dungeons/formation/pet_boxes.h"
#include "ui/widgets/dragable.h"

namespace game {

REGISTER(BuzhenListItem, "BuzhenListItem")
REGISTER(BuzhenBagListItem, "BuzhenBagListItem")

static bool IsStillIn(const Buzhen& window, Object* picked) {
  // The item itself is looked for. A place that was refilled meanwhile is a new BuzhenItem, so a
  // drag begun with the old one no longer counts.
  if (Ref<BuzhenItem> slot = As<BuzhenItem>(picked)) return window.buzhenItems.IndexOf(slot) >= 0;
  Ref<TD_Pet> pet = As<TD_Pet>(picked);
  return pet && window.idleMonsters.IndexOf(pet) >= 0;
}

// What is dropped on `target`, if both still are where the player saw them: another finger, or a formation
// that arrives late, may have changed the lists meanwhile.
static DragableUI* Dropped(PointerEvent* event, const Buzhen& window, Object* target) {
  DragableUI* drag = DragableUI::DroppedBy(event);
  return drag && IsStillIn(window, target) && IsStillIn(window, drag->data.Get()) ? drag : nullptr;
}

// --- a place ---

void BuzhenListItem::Refresh() {
  // Exactly one of the three stands is shown: with a pet, empty or locked.
  buzhen_item_阵型台->SetActive(!data->isLocked && data->pet);
  buzhen_item_阵型台_空->SetActive(!data->isLocked && !data->pet);
  buzhen_item_阵型台_锁->SetActive(data->isLocked);
  if (data->isLocked) return 解锁等级->SetText(GameUtil::多语言替换X级(Concat(data->level)));
  if (!data->pet) return;
  const TD_Pet& pet = *data->pet;
  Ref<SD_Pet> species = pet.Seed();
  iconSet_职业->SetImage(species->ZhiYeId);
  iconSet_背光->SetImage(species->rare);
  textEx_Level->SetText(GameUtil::多语言替换X级(Concat(pet.pLevel)));
  petShower->SetPetSeedId(pet.pId, "stand");
  星级->SetText(Concat(pet.starLevel));
}

void BuzhenListItem::Clicked() {
  if (!data || !data->pet) return;
  buzhen->StayOpen();
  auto pets = List<Ref<TD_Pet>>::NewEmpty();
  // The box can page through all pets of the formation, in the order of their places.
  for (const Ref<BuzhenItem>& slot : buzhen->buzhenItems) {
    if (slot->pet) pets.Add(slot->pet);
  }
  auto leave = [window = buzhen](const Ref<TD_Pet>& pet) {
    // The box may still be open when the window is gone.
    if (window) window->ChangePet_下阵(pet);
  };
  Buzhen_BuzhenMonsterMessage::Show(data->pet, leave, pets);
}

void BuzhenListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data || !data->pet) return drag->Cancel();
  buzhen->StayOpen();
  drag->data = data;
}

void BuzhenListItem::OnDrop(PointerEvent* event) {
  DragableUI* drag = Dropped(event, *buzhen, data.Get());
  if (!drag || data->isLocked) return;
  if (Ref<BuzhenItem> other = As<BuzhenItem>(drag->data.Get())) {
    // `swapData` stays unset here, so OnEndDrag has nothing left to do.
    BuzhenRepLaceData(other);
    event->used = true;
  } else if (Ref<TD_Pet> pet = As<TD_Pet>(drag->data.Get())) {
    // Over a pet the number stays the same and the check passes; over an empty place there must be
    // room for one more.
    if (!buzhen->CheckPetNum(data->pet)) return;
    // Kept before the list changes: the dragged row needs the former place to learn which pet
    // comes back.
    drag->swapData = data;
    BuzhenReplaceData(data, pet);
    event->used = true;
  }
}

// On an idle pet: they have changed places.
void BuzhenListItem::OnEndDrag() {
  auto* drag = Get<DragableUI>();
  Ref<TD_Pet> pet = As<TD_Pet>(drag->swapData.Get());
  // If pet 12 was dropped on idle pet 7, the idle row has already put 12 into its list, and this
  // place now takes 7.
  if (drag->Used() && pet) BuzhenReplaceData(As<BuzhenItem>(drag->data.Get()), pet);
}

void BuzhenListItem::BuzhenRepLaceData(const Ref<BuzhenItem>& other) {
  const Slots& slots = buzhen->buzhenItems;
  int mine = slots.IndexOf(data), theirs = slots.IndexOf(other);
  // The whole items change places, with their opening levels. That does no harm, as the level
  // matters only to a locked place and neither is locked.
  if (mine >= 0 && theirs >= 0) std::swap(slots[mine], slots[theirs]);
}

void BuzhenListItem::BuzhenReplaceData(const Ref<BuzhenItem>& slot, const Ref<TD_Pet>& pet) {
  int place = buzhen->buzhenItems.IndexOf(slot);
  // With makes a new item, so the former one still holds its pet for the other half of the
  // exchange.
  if (place >= 0) buzhen->buzhenItems[place] = slot->With(pet);
}

// --- an idle pet ---

void BuzhenBagListItem::Clicked() {
  if (banClicked || !data) return;
  buzhen->StayOpen();
  Buzhen_IdleMonsterMessage::Show(data);
}

void BuzhenBagListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data) return drag->Cancel();
  buzhen->StayOpen();
  drag->data = data;
  // The figure belongs to the window rather than to the row. Its template may be hidden, so the
  // copy is switched on.
  Node* figure = shower2->Owner().Copy(&buzhen->Owner());
  figure->SetActive(true);
  figure->Get<PetShower2>()->SetPetSeedId(data->pId, "info");
  drag->SetOverride(figure);
  onDrag = true;
}

void BuzhenBagListItem::OnDrop(PointerEvent* event) {
  DragableUI* drag = Dropped(event, *buzhen, data.Get());
  // Only a pet from a place is taken; an idle pet dropped on another changes nothing.
  Ref<BuzhenItem> slot = drag ? As<BuzhenItem>(drag->data.Get()) : nullptr;
  if (!slot || !buzhen->CheckPetNum(slot->pet)) return;
  drag->swapData = data;
  BuzhenReplaceData(data, *slot);
  event->used = true;
}

void BuzhenBagListItem::OnEndDrag() {
  onDrag = false;
  auto* drag = Get<DragableUI>();
  Ref<BuzhenItem> slot = As<BuzhenItem>(drag->swapData.Get());
  if (drag->Used() && slot) BuzhenReplaceData(As<TD_Pet>(drag->data.Get()), *slot);
}

void BuzhenBagListItem::BuzhenReplaceData(const Ref<TD_Pet>& pet, const BuzhenItem& slot) {
  int place = buzhen->idleMonsters.IndexOf(pet);
  // A pet that has left the list brings nothing in, or the other pet would be added without an
  // exchange.
  if (place < 0) return;
  buzhen->idleMonsters.RemoveAt(place);
  // With idle pets 7, 9, 4, replacing 9 by 12 gives 7, 12, 4. From an empty place nothing comes
  // back, and 7, 4 remain.
  if (slot.pet) buzhen->idleMonsters.Insert(place, slot.pet);
}

}  // namespace game
