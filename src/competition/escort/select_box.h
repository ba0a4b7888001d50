// Before a convoy sets out: the ship that waits, its journey and its load.
#pragma once

#include "competition/escort/escort.h"
#include "data/seeds/activities.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/list_view.h"

namespace game {

class EscortSelectBox : public Component {
  TYPE(EscortSelectBox, Component)
  FIELD(镖师列表, Ptr<ListView>);
  FIELD(召唤巨舰花费, Ptr<Text>);
  FIELD(押镖时间, Ptr<Text>);
  FIELD(押镖收益, Ptr<Text>);
  std::function<void()> onClosed;
  static void Show(std::function<void()> onClosed);
  void Started() override { Refresh(); }
  void Refresh();
  void ShowTip(const String& text, Node* beside);
  ACTION(Close);
  ACTION(Button_召唤巨舰_Clicked);
  ACTION(Button_开始护送_Clicked);

 private:
  void HideTip();
  Ptr<Tooltip> lastToolTip;
};

class EscorterListItem : public ListRow<SD_EscortNPC> {
  TYPE(EscorterListItem, ListViewItem)
  FIELD(escorterShower, Ptr<EscorterShower>);
  FIELD(选中框, Ptr<Node>);  // marks the ship that waits
  FIELD(未选中框, Ptr<Node>);
  FIELD(escorterName, Ptr<Text>);
  FIELD(parent, Ptr<EscortSelectBox>);
  void Refresh() override;
  ACTION(Clicked, Node* row);
};

}  // namespace game
