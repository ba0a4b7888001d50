// Who works in a habitat. Pets are put to work and sent to rest one at a time, by a tap, by dragging them, or
// all at once; each move is sent to the server at once. Arrows lead from habitat to habitat.
#pragma once

#include <functional>

#include "data/player/building.h"
#include "data/player/pet.h"
#include "engine/input/pointer.h"
#include "ui/lists/custom_area_view.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_info.h"
#include "ui/pets/wandering.h"
#include "ui/widgets/dragable.h"

namespace game {

class Base_Upload;
class HabitatFreePetInfoForm;
class HabitatNewExtForm;
class HabitatWorkingPetInfoForm;

class HabitatOptionForm : public FullScreenUI {
  TYPE(HabitatOptionForm, FullScreenUI)
  FIELD(gridView, Ptr<GridPageView>);          // who is free
  FIELD(customAreaView, Ptr<CustomAreaView>);  // who works, walking about
  FIELD(text提示, Ptr<Text>);
  FIELD(textInfo, Ptr<Text>);
  FIELD(text产量, Ptr<Text>);
  FIELD(text巢穴名, Ptr<Text>);
  FIELD(text巢穴级别, Ptr<Text>);
  FIELD(textInfo2, Ptr<Text>);
  FIELD(btn扩容, Ptr<Node>);
  FIELD(rect建筑, Ptr<Node>);
  FIELD(habitatFreePetInfoForm, Ptr<HabitatFreePetInfoForm>);
  FIELD(habitatWorkingPetInfoForm, Ptr<HabitatWorkingPetInfoForm>);
  FIELD(habitatNewExtForm, Ptr<HabitatNewExtForm>);
  FIELD(obj_一键上怪, Ptr<Node>);

  Ref<TD_Building> building;
  List<Ref<TD_Pet>> 工人, 闲汉;  // who works here; who is free and of the right race, the best first

  static void ShowAsync(std::function<void()> callback_Closed, const Ref<TD_Building>& building);
  void Setting(std::function<void()> callback_Closed, const Ref<TD_Building>& building);
  void Enabled() override;
  void RefreshView();
  void ShowCard(Node& card);  // alone: one of the three would hide the next
  void 工人下场休息(const Ref<TD_Pet>& pet, bool isRefresh);
  bool 闲汉去场工作(const Ref<TD_Pet>& pet, bool isRefresh);  // false: he can't
  int HabitatPetNum() const { return 工人.Count(); }
  static bool CanMoveIn(TD_Pet& pet, const TD_Building& habitat);  // it is idle, and of the right race
  ACTION(Btn_一键上怪);
  ACTION(Btn_Left) { UpdateLR(-1); }
  ACTION(Btn_Right) { UpdateLR(1); }
  ACTION(Callback_Btn_扩容);
  ACTION(Close);

 private:
  void SetOutMoney(int gold);
  void UpdateLR(int step);
  void MakeModel();
  void Move(TD_Pet& pet, int mybId);
  void Send(const Ref<Base_Upload>& request);
  int OutMoney() const;
  std::function<void()> callback_Closed;
  int initOutMoney = 0;
  int moves = 0;  // that wait for their answers
  Ptr<Node> objBuilding;
};

// More gold first, then the rarer, the higher, the lower species.
int 巢穴金币产量排序(TD_Pet& a, TD_Pet& b);

// Takes a dragged pet: to work, or to rest.
class HabitatDropManager : public Component, public HandlesDrop {
  TYPE(HabitatDropManager, Component)
  FIELD(form, Ptr<HabitatOptionForm>);
  FIELD(处理上场, bool);
  void OnDrop(PointerEvent* event) override;
};

// A pet at work. It wanders about its area.
class HabitatLeftPetItem : public ListRow<TD_Pet> {
  TYPE(HabitatLeftPetItem, ListViewItem)
  FIELD(form, Ptr<HabitatOptionForm>);
  FIELD(petShower, Ptr<PetShower2>);
  void Refresh() override;
  void FixedStep() override;
  ACTION(Clicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag) { canMove = true; }

 private:
  Wandering walk;
  bool canMove = true;
};

class HabitatNewWaitWorkerListItem : public ListRow<TD_Pet> {
  TYPE(HabitatNewWaitWorkerListItem, ListViewItem)
  FIELD(form, Ptr<HabitatOptionForm>);
  FIELD(info, Ptr<PetInfoUI>);
  FIELD(obj_箭头, Ptr<Node>);  // there is room, or it would earn more than one that works here
  bool BanClicked = false, onDrag = false;
  void Refresh() override;
  ACTION(Callback_ItemClicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag) { onDrag = false; }
};

}  // namespace game
