// The nine places of a formation and its text: "12,,,,7,,,," holds the pets by place.
#pragma once

#include "data/player/pet.h"
#include "ui/lists/list_view_item.h"

namespace game {

class BuzhenItem : public ListViewItemDataDirtyable {
  TYPE(BuzhenItem, ListViewItemDataDirtyable)
  BuzhenItem() { SetDirty(true); }
  BuzhenItem(bool isLocked, Ref<TD_Pet> pet, int level)
      : isLocked(isLocked), pet(std::move(pet)), level(level) {
    SetDirty(true);
  }
  bool isLocked = false;  // never while a pet stands there
  Ref<TD_Pet> pet;
  int level = 0;  // of the player, that opens the place

  Ref<BuzhenItem> With(Ref<TD_Pet> other) const { return New<BuzhenItem>(isLocked, std::move(other), level); }
};

using Slots = List<Ref<BuzhenItem>>;

void ReadFormation(const String& formation, const Slots& slots);  // always nine; a pet stands once
String WriteFormation(const Slots& slots);

}  // namespace game
