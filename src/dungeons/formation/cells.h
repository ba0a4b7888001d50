// The places of the formation and the idle pets beside it. Dragging between them changes the window's two
// lists.
#pragma once

#include "dungeons/formation/buzhen.h"
#include "ui/pets/pet_info.h"

namespace game {

class BuzhenListItem : public ListRow<BuzhenItem>, public HandlesDrop {
  TYPE(BuzhenListItem, ListViewItem)
  FIELD(buzhen, Ptr<Buzhen>);
  FIELD(buzhen_item_阵型台, Ptr<Node>);
  FIELD(buzhen_item_阵型台_空, Ptr<Node>);
  FIELD(buzhen_item_阵型台_锁, Ptr<Node>);
  FIELD(解锁等级, Ptr<Text>);
  FIELD(iconSet_职业, Ptr<ImageGroupUI>);
  FIELD(textEx_Level, Ptr<Text>);
  FIELD(iconSet_背光, Ptr<ImageGroupUI>);
  FIELD(petShower, Ptr<PetShower2>);
  FIELD(星级, Ptr<Text>);

  void Refresh() override;
  ACTION(Clicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag);
  void OnDrop(PointerEvent* event) override;

 private:
  void BuzhenRepLaceData(const Ref<BuzhenItem>& other);  // both change places
  void BuzhenReplaceData(const Ref<BuzhenItem>& slot, const Ref<TD_Pet>& pet);
};

class BuzhenBagListItem : public ListRow<TD_Pet>, public HandlesDrop {
  TYPE(BuzhenBagListItem, ListViewItem)
  FIELD(buzhen, Ptr<Buzhen>);
  FIELD(banClicked, bool);
  FIELD(shower2, Ptr<PetShower2>);  // the seed of what is dragged
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  bool onDrag = false;  // for the guide

  void Refresh() override { petInfoUI->SetPet(data); }
  ACTION(Clicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag);
  void OnDrop(PointerEvent* event) override;

 private:
  // The pet of the slot, if any, comes in place of this one.
  void BuzhenReplaceData(const Ref<TD_Pet>& pet, const BuzhenItem& slot);
};

}  // namespace game
