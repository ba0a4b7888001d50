// The research hall: lasting improvements of all pets, for crystals.
#pragma once

#include "data/player/building.h"
#include "data/player/growth.h"
#include "data/seeds/skills.h"
#include "engine/widgets/toggle.h"
#include "ui/lists/grid_page_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// Started has to run before the other methods are of use, since it sets build and fills techs.
class Tech : public Component {
  TYPE(Tech, Component)
  FIELD(icon, Ptr<Image>);
  FIELD(名字, Ptr<Text>);
  FIELD(等级, Ptr<Text>);
  FIELD(说明, Ptr<Text>);
  FIELD(等级需求, Ptr<Text>);
  FIELD(消耗魔晶, Ptr<Text>);
  FIELD(魔晶, Ptr<Text>);
  FIELD(text_Title, Ptr<Text>);
  FIELD(gridPageView_Main, Ptr<GridPageView>);
  // The same object as in the player's myTech, so a raised level is seen here without copying.
  Ref<TD_Tech> selectedTech;

  static void Show();
  void ItemChanged(const Ref<TD_Tech>& tech);
  ACTION(按钮升级);
  ACTION(Btn_关闭);
  void Started() override;
  void FixedStep() override;

 private:
  void 刷新数据源();
  void ShowNeeds();  // of the next level, and what the player has
  // The table's row for selectedTech, set along with it in ItemChanged; null if the table has
  // none.
  Ref<SD_Tech> selectedSDTech;
  List<Ref<TD_Tech>> techs;
  // Its bLevel decides which techs without a record are offered.
  Ref<TD_Building> build;
};

class TechListItem : public ListRow<TD_Tech> {
  TYPE(TechListItem, ListViewItem)
  FIELD(_parent, Ptr<Tech>);
  FIELD(icon, Ptr<Image>);
  FIELD(名字, Ptr<Text>);
  FIELD(level, Ptr<Text>);
  FIELD(toggle, Ptr<Toggle>);
  void Refresh() override;
  ACTION(Clicked);
};

}  // namespace game
