// The older window of a habitat: who is free lies in pages on the right, and is carried to the left to work.
// The island opens the newer one, HabitatOptionForm.
#pragma once

#include "data/player/building.h"
#include "data/player/pet.h"
#include "engine/input/pointer.h"
#include "engine/tree/node.h"
#include "ui/lists/grid_page_view_iii.h"

namespace game {

class HabitatOptionViewOld : public Component {
  TYPE(HabitatOptionViewOld, Component)
  FIELD(trsBuildingLayout, Ptr<GridPageViewIII>);  // of those who are free
  FIELD(trsOnDrag, Ptr<Node>);                     // an icon hangs here while it is carried
  static inline Ptr<HabitatOptionViewOld> instance;
  Ref<TD_Building> buildingInfo;

  static void Show(const Ref<TD_Building>& habitat);
  void RefreshUI();
  ACTION(Close);

 private:
  void Init(const Ref<TD_Building>& habitat);
  void CrateBuilding();
  Ptr<Node> trsBuilding;
};

// A row: the icon of a pet.
class PetListItem : public Component {
  TYPE(PetListItem, Component)
  FIELD(trsPetRect, Ptr<Node>);
  Ref<TD_Pet> data;
  void Init(const Ref<TD_Pet>& pet);
};

// Carries the icon, and sends its pet to work.
class HabitatOptionViewPetOnUI : public Component, public HandlesDrag {
  TYPE(HabitatOptionViewPetOnUI, Component)
  Ref<TD_Pet> petInfo;
  void Setting(const Ref<TD_Pet>& pet);
  void OnBeginDrag(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override;
  void OnEndDrag(PointerEvent* event) override;

 private:
  void SendToWork();
  Ptr<Node> trsBackupParent;
  Vec2 posOnMouseDown, offset;
  bool canDrag = false;
};

}  // namespace game
