// Gems in lists: those that nobody wears, and a pet's eight slots.
#pragma once

#include <functional>

#include "pets/gear/gem_info.h"
#include "ui/effects/fly_effects.h"
#include "ui/widgets/dragable.h"

namespace game {

class PetInfoPage_Gem;

// One idle gem as list data. A tap passes from GemListItem::Clicked through here to the callback,
// which gets this item and reads the gem from it.
class GemItem : public Object {
  TYPE(GemItem, Object)
  using Callback = std::function<void(GemItem*)>;
  GemItem() = default;
  GemItem(const Ref<TD_Gem>& held, Callback callback) : gem(held), clicked(std::move(callback)) {}
  void Clicked() {
    if (clicked) clicked(this);
  }
  Ref<TD_Gem> gem;
  Callback clicked;
};

// One slot of a pet, locked or open. It is a snapshot: a change in the pet's level shows once the
// page has built new items.
class PetGemItem : public Object {
  TYPE(PetGemItem, Object)
  PetGemItem() = default;
  PetGemItem(int slot, bool locked, int level, const Ref<TD_Gem>& worn)
      : index(slot), isLocked(locked), gem(worn), unLockLv(level) {}
  // Counts from 0, and is the place that 装配宝石 is given when an idle gem is dropped on an empty
  // slot.
  int index = 0;
  bool isLocked = false;
  // Null while the slot is empty; its row then opens no box and starts no drag.
  Ref<TD_Gem> gem;
  int unLockLv = 0;  // of the pet
};

class GemListItem : public ListRow<GemItem> {
  TYPE(GemListItem, ListViewItem)
  FIELD(gemInfoUI, Ptr<GemInfoUI>);
  // BanClicked holds back the tap here, but a drag can still start.
  bool onDrag = false, BanClicked = false;  // for the guide
  void Refresh() override { gemInfoUI->SetGem(data->gem); }
  ACTION(Clicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag) { onDrag = false; }
};

class PetGemListItem : public ListRow<PetGemItem>, public HandlesDrop {
  TYPE(PetGemListItem, ListViewItem)
  FIELD(petInfoPage_Gem, Ptr<PetInfoPage_Gem>);
  FIELD(gemInfoUI, Ptr<GemInfoUI>);
  FIELD(锁, Ptr<Node>);
  FIELD(解锁等级, Ptr<Text>);
  bool onDrag = false, BanClicked = false;
  void Refresh() override;
  void OnDrop(PointerEvent* event) override;
  ACTION(Clicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag) { onDrag = false; }
};

// Crystals between two places, five for each digit of their worth.
void FlyCrystals(UIEffectManager* manager, Node* image, int worth, Vec2 from, Vec2 to);

}  // namespace game
