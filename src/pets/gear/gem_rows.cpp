/*
 * Turns taps and drags on gem rows into calls on the page or its boxes. A drag carries the row's
 * item, and the type of that item tells the receiver whether a worn or an idle gem has arrived.
 */
#include "pets/gear/gem_rows.h"

#include "core/text_util.h"
#include "pets/gear/gem_boxes.h"
#include "pets/gear/gem_page.h"

namespace game {

REGISTER(GemItem, "GemItem")
REGISTER(PetGemItem, "PetGemItem")
REGISTER(GemListItem, "GemListItem")
REGISTER(PetGemListItem, "PetGemListItem")

void FlyCrystals(UIEffectManager* manager, Node* image, int worth, Vec2 from, Vec2 to) {
  // A worth of 120 has three digits and gives 15 crystals; 0 still gives 5.
  int count = 5 * int(Concat(worth).size());
  for (int i = 0; i < count; ++i) UIEffect_GemCrystal::Create(manager, image, from, to, {});
}

void GemListItem::Clicked() {
  if (!BanClicked && data) data->Clicked();
}

void GemListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  // A row without a gem must not start a drag, as PetGemListItem::OnDrop relies on the dragged
  // item having one.
  if (!data || !data->gem) return drag->Cancel();
  drag->data = data;
  onDrag = true;
}

void PetGemListItem::Refresh() {
  if (BanClicked) return;
  gemInfoUI->SetGem(data->gem);
  锁->SetActive(data->isLocked);
  if (data->isLocked) 解锁等级->SetText(GameUtil::多语言替换X级(Concat(data->unLockLv)));
}

void PetGemListItem::Clicked() {
  if (!data || !data->gem) return;
  PetGemInfoBox::Show(petInfoPage_Gem.Get(), data->gem, [page = petInfoPage_Gem] {
    // The page may be gone by the time the box calls back.
    if (page) page->Refresh();
  });
}

void PetGemListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data || !data->gem) return drag->Cancel();
  drag->data = data;
  onDrag = true;
}

void PetGemListItem::OnDrop(PointerEvent* event) {
  auto* drag = DragableUI::DroppedBy(event);
  if (!drag || !drag->data || !data) return;
  if (auto* slot = As<PetGemItem>(drag->data.Get())) {
    // Worn gems can trade places, but a drop on an empty slot or on the gem's own does nothing.
    if (!data->gem || data->gem == slot->gem) return;
    petInfoPage_Gem->怪兽宝石互换(slot->gem, data->gem);
    event->used = true;
  } else if (auto* free = As<GemItem>(drag->data.Get()); free && !data->isLocked) {
    // The event counts as used only if the page has sent a request.
    event->used = data->gem ? petInfoPage_Gem->背包宝石和怪兽宝石互换(free->gem, data->gem)
                            : petInfoPage_Gem->装配宝石(free->gem, data->index, {});
  }
}

}  // namespace game
