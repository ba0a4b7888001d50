// The magic space: idle pets in a grid, and nine places in which pets take in experience. Who stands where is
// known only to the screen.
#pragma once

#include <array>

#include "data/player/pet.h"
#include "data/rules/magic_space.h"
#include "engine/draw/text.h"
#include "engine/input/pointer.h"
#include "ui/lists/custom_area_view.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_info.h"

namespace game {

// A place, as the screen shows it.
class MagicSpaceCell : public ListViewItemDataDirtyable {
  TYPE(MagicSpaceCell, ListViewItemDataDirtyable)
  int index = 0;
  bool cell = false;  // unlocked
  int endTime = 0;    // of the wait after the last pet
  Ref<TD_Pet> pet;
  int Remaining() const;  // whole seconds
  bool IsReady() const;
};

class MagicSpace : public FullScreenUI {
  TYPE(MagicSpace, FullScreenUI)
  static constexpr int kCells = MagicSpaceRules::kCells;
  FIELD(gridPageView_Main, Ptr<GridPageView>);
  FIELD(customAreaView_Main, Ptr<CustomAreaView>);
  FIELD(text_Title, Ptr<Text>);
  List<Ref<TD_Pet>> idleMonsters = List<Ref<TD_Pet>>::NewEmpty();
  List<Ref<MagicSpaceCell>> magicSpceCell = List<Ref<MagicSpaceCell>>::NewEmpty();
  std::array<Ref<TD_Pet>, kCells> cellData;

  static void ShowAsync();
  void 刷新数据源_闲怪();
  void 刷新数据源_经验穴();
  void SaveCellData(int idx, const Ref<TD_Pet>& pet);  // and shows it; none empties the place
  void Refresh();
  ACTION(Btn_关闭);
  void Started() override;

 private:
  bool IsPlaced(const TD_Pet& pet) const;
};

class MagicSpaceListItem : public ListRow<MagicSpaceCell>, public HandlesDrop {
  TYPE(MagicSpaceListItem, ListViewItem)
  FIELD(_parent, Ptr<MagicSpace>);
  FIELD(magicSpace_item_阵型台_光, Ptr<Node>);  // ready
  FIELD(magicSpace_item_阵型台_CD, Ptr<Node>);  // waiting
  FIELD(冷却时间, Ptr<Text>);
  FIELD(免费冷却时间提示, Ptr<Node>);
  FIELD(锁, Ptr<Node>);
  FIELD(petshower, Ptr<PetShower2>);
  FIELD(btn_吸收, Ptr<Node>);
  FIELD(eff_吸收效果, Ptr<Node>);  // to be copied below effTrs, like the next one
  FIELD(eff_升级特效, Ptr<Node>);
  FIELD(effTrs, Ptr<Node>);

  void Refresh() override;
  void Frame() override;
  void OnDrop(PointerEvent* event) override;
  ACTION(Clicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag);

 private:
  void ShowState();
  void 询问解锁();
  void 询问冷却();
  void EndWait(bool isFree);
  void ShowMagicSpace_ExpView(const Ref<TD_Pet>& pet);
  void OnComplete(bool hasLevelUp);
  void PlayEffect(const Ptr<Node>& seed);
};

class MagicSpaceBagListItem : public ListRow<TD_Pet> {
  TYPE(MagicSpaceBagListItem, ListViewItem)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(petShower2, Ptr<PetShower2>);  // the seed of what follows the finger
  void Refresh() override { petInfoUI->SetPet(data); }
  ACTION(Clicked);
  ACTION(OnBeginDrag);
};

// Takes back a pet that is dragged out of its place.
class MagicSpaceBag : public Component, public HandlesDrop {
  TYPE(MagicSpaceBag, Component)
  FIELD(_parent, Ptr<MagicSpace>);
  void OnDrop(PointerEvent* event) override;
};

}  // namespace game
