// The hatchery: two parents, four places for eggs, and a blessing that grows when an egg was empty.
#pragma once

#include "data/player/breed.h"
#include "data/player/pet.h"
#include "engine/draw/figure.h"
#include "engine/draw/text.h"
#include "ui/lists/custom_area_view.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/widgets/bars.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class BreedCellListItem;
class GameCmdContext;

class Breed : public FullScreenUI {
  TYPE(Breed, FullScreenUI)
  FIELD(蛋列表, Ptr<CustomAreaView>);
  FIELD(父代列表, Ptr<GridPageView>);    // who may become a parent
  FIELD(父母列表, Ptr<CustomAreaView>);  // who was chosen, walking about
  FIELD(提示, Ptr<Text>);
  FIELD(繁殖动画, Ptr<Figure>);
  List<Ref<TD_Pet>> 父母 = List<Ref<TD_Pet>>::NewEmpty();
  FIELD(rect_教学区域, Ptr<Node>);  // for the guide, like the next two
  FIELD(rect_教学指向点, Ptr<Node>);
  bool is教学 = false;
  FIELD(scrollBarUI_祝福值, Ptr<ScrollBarUI>);
  FIELD(text_祝福值, Ptr<Text>);
  FIELD(text_Title, Ptr<Text>);
  FIELD(trs_FlyEndPos, Ptr<Node>);
  FIELD(image_祝福值光, Ptr<Image>);
  float targetAlpha = 0, oldAlpha = 0;  // of the glow
  float dtime = 0.3f;                   // seconds for one fade of it

  static void ShowAsync();
  ACTION(Btn_关闭);
  ACTION(Btn_Tips);
  ACTION(Button_繁殖_Clicked);
  void BreedCell_Clicked(BreedCellListItem* item);
  void 执行领养(BreedCellListItem* item);
  void BreedParent_Clicked(const Ref<TD_Pet>& pet);
  bool 父代上场(const Ref<TD_Pet>& pet);  // false: there are two already
  void 父代下场(const Ref<TD_Pet>& pet);
  void Refresh(int reLuck);  // 1: the blessing too
  void Refresh祝福值();
  int luckVal() const;  // full at 100
  List<Ref<BreedCellItem>> GetDataSource蛋() const;
  List<Ref<TD_Pet>> GetDataSource父代() const;
  static List<Ref<TD_Pet>> WhoCanBreed();  // one of each species that has offspring
  void SaveParentData() const;
  void LoadParentData();
  bool 第一蛋位有蛋() const;
  void Started() override;
  void Frame() override;

 private:
  void PlayBreeding();
  void Unlock(int cell);
  void EndWait(int cell, bool isFree, int price);
  void OnClaimed(GameCmdContext& ctx, const BreedCellItem& cell, Vec2 place, int lastVal);
  void FlashBlessing();
};

class BreedCellListItem : public ListRow<BreedCellItem> {
  TYPE(BreedCellListItem, ListViewItem)
  FIELD(breed, Ptr<Breed>);
  FIELD(锁, Ptr<Node>);
  FIELD(蛋, Ptr<ImageGroupUI>);
  FIELD(信息, Ptr<Text>);
  FIELD(提醒, Ptr<Node>);
  FIELD(免费清除冷却时间提示, Ptr<Node>);
  const Ref<BreedCellItem>& Cell() const { return data; }
  void Refresh() override;
  void Frame() override;
  ACTION(Clicked) { breed->BreedCell_Clicked(this); }
};

}  // namespace game
