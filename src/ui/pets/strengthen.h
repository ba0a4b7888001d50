// Parts of the old feeding screens, which nothing opens any more.
#pragma once

#include "ui/lists/list_view_item.h"
#include "ui/pets/pet_info.h"

namespace game {

class StrengthenItem : public Object {
  TYPE(StrengthenItem, Object)
  StrengthenItem() = default;
  StrengthenItem(Ref<TD_Pet> eaten, Ref<TD_Pet> fed) : 用餐Pet(std::move(eaten)), pet(std::move(fed)) {}
  Ref<TD_Pet> 用餐Pet, pet;
};

class StrengthenListItem : public ListRow<StrengthenItem> {
  TYPE(StrengthenListItem, ListViewItem)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(加成, Ptr<Text>);
  void Refresh() override {}
};

class MonsterDetails : public Component {
  TYPE(MonsterDetails, Component)
};

}  // namespace game
