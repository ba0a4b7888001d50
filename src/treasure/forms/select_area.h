// The treasure maps that the player may enter, or sweep.
#pragma once

#include "engine/draw/text.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class SD_TreasureMap;

class SelectArea : public FullScreenUI {
  TYPE(SelectArea, FullScreenUI)
  FIELD(seedListView, Ptr<ListView>);
  FIELD(lable_冷却时间, Ptr<Text>);
  FIELD(lable_剩余次数, Ptr<Text>);
  FIELD(button_加速, Ptr<Node>);
  FIELD(免费提示, Ptr<Node>);
  // 0 or less means that the wait is over; it reads 0 until the first Frame.
  int time冷却倒计时 = 0;
  static void Show();
  ACTION(Btn_关闭);
  ACTION(Callback_Btn_加速);
  void Started() override;
  void Frame() override;
};

class SelectAreaListItem : public ListRow<SD_TreasureMap> {
  TYPE(SelectAreaListItem, ListViewItem)
  FIELD(form, Ptr<SelectArea>);
  FIELD(txtName, Ptr<Text>);
  FIELD(txtReward, Ptr<Text>);
  FIELD(trsBtnSweep, Ptr<Node>);
  FIELD(iconGroup, Ptr<ImageGroupUI>);
  ACTION(Btn_扫荡);
  ACTION(But_OK);
  void Refresh() override;
  void FixedStep() override;

 private:
  // Also notes the map as the chosen one, even when it returns false.
  bool MayEnter();  // says why not
  // What Refresh last drew; FixedStep compares the present state with it.
  bool backIsPassed = false;
};

}  // namespace game
